import { createStore, useStore } from '../../../core/store.ts'
import { focusHeirOf } from '../../../ui/behaviour/focus-heir.ts'

interface Row {
  id: string
}
interface Lock {
  decision: string
  /** The row as it was then. */
  row: Row
  isOnItsWay: boolean
}

/** The decisions taken on rows of any widget, until the data of the row says so too. */
const locks = createStore<ReadonlyMap<string, Lock>>(new Map())

/** Data that is still the same by then was changed back by somebody. */
const UNCHANGED_MS = 10_000

const decisionIn = (all: ReadonlyMap<string, Lock>, row: Row) => {
  const lock = all.get(row.id)
  return lock && (lock.isOnItsWay || lock.row === row) ? lock.decision : undefined
}

function unlock(lock: Lock) {
  locks.set((all) => (all.get(lock.row.id) === lock ? new Map([...all].filter(([, one]) => one !== lock)) : all))
}

/** Sends one decision on a row, however often its buttons are pressed; a failure frees them. */
export async function decideOn(row: Row, decision: string, send: () => Promise<unknown>): Promise<void> {
  if (decisionIn(locks.get(), row)) return
  focusHeirOf(document.activeElement).watch()
  const sent = { decision, row, isOnItsWay: true }
  locks.set((all) => new Map(all).set(row.id, sent))
  try {
    await send()
  } catch {
    // Whoever sends it has said so.
    return unlock(sent)
  }
  const taken = { ...sent, isOnItsWay: false }
  locks.set((all) => new Map(all).set(row.id, taken))
  setTimeout(() => unlock(taken), UNCHANGED_MS)
}

/**
 * What was decided on a row and does not show yet: until then none of its buttons does anything. The pressed one says so
 * with `aria-busy` and is not disabled: it would lose the focus.
 */
export function useRowLocks() {
  const all = useStore(locks)
  return (row: Row) => decisionIn(all, row)
}
