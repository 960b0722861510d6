import { createStore } from '../../core/store.ts'
import { warnFailure } from '../../core/warnings.ts'
import { forgetPieces } from './pieces.ts'
import { readDocuments, readEveryProject, readMembers, type MentionPlace, type Read } from './read.ts'

export interface Reading {
  read: Read
  loading: boolean
  /** Documents could not be read; the rest may be there. */
  error: boolean
}

const NOTHING: Reading = { read: {}, loading: false, error: false }

/** Reads what references can name in one place, step by step, for as long as somebody wants it. */
export function createMentionReader(place: MentionPlace, hasDocuments: boolean) {
  const state = createStore(NOTHING)
  const runs: Partial<Record<'@' | '#', Promise<void>>> = {}
  let isOver = false
  let waiting = 0
  const add = (read: Read) => {
    if (!isOver) state.set((now) => ({ ...now, read: { ...now.read, ...read } }))
  }

  const readDocumentsToo = async () => {
    if (hasDocuments) return
    try {
      add(await readDocuments(place))
    } catch (error) {
      warnFailure('reference mention documents load', error)
      if (!isOver) state.set((now) => ({ ...now, error: true }))
    }
  }
  const steps = {
    '@': async () => add({ members: await readMembers(place) }),
    '#': async () => {
      await Promise.all([readDocumentsToo(), readEveryProject(place, add, () => !isOver && waiting > 0)])
    },
  }
  const start = (trigger: '@' | '#') => {
    if (!place.orgSlug || !place.wsSlug) return Promise.resolve()
    state.set((now) => ({ ...now, loading: true, error: false }))
    const run = steps[trigger]().finally(() => {
      delete runs[trigger]
      if (!isOver && Object.keys(runs).length === 0) state.set((now) => ({ ...now, loading: false }))
    })
    runs[trigger] = run
    return run
  }
  return {
    state,
    /**
     * Reads until the returned `stop` is called, unless somebody else still waits. What was read a moment ago costs
     * nothing to ask for again.
     */
    load(trigger: '@' | '#') {
      waiting++
      let isWaiting = true
      const stop = () => {
        if (isWaiting) waiting--
        isWaiting = false
      }
      return { isDone: (runs[trigger] ?? start(trigger)).finally(stop), stop }
    },
    refresh() {
      forgetPieces(`${place.orgSlug}/${place.wsSlug}/`)
      const { read } = state.get()
      if (read.members) void this.load('@')
      if (read.projects) void this.load('#')
    },
    wake() {
      isOver = false
    },
    end() {
      isOver = true
    },
  }
}
