import { safeErrorMessage } from '../../core/errors.ts'
import { text } from '../../core/i18n.ts'
import { createStore, useStore } from '../../core/store.ts'

export type Answer = 'approve' | 'reject'

interface Given {
  answer: Answer
  state: 'on its way' | 'taken' | 'refused'
  /** Why it was refused. */
  error?: string
}

/** The answers given in this window, by proposal: one that stands on two screens is answered on both. */
const given = createStore<ReadonlyMap<string, Given>>(new Map())
const note = (id: string, answer: Given) => given.set((before) => new Map(before).set(id, answer))

/**
 * Sends one answer to a proposal, however often a button is pressed; after a failure it can be given again. Settles with
 * why it was refused, if it was.
 */
export async function giveAnswer(
  id: string,
  answer: Answer,
  send: () => Promise<unknown>,
): Promise<string | undefined> {
  const before = given.get().get(id)
  if (before && before.state !== 'refused') return undefined
  note(id, { answer, state: 'on its way' })
  try {
    await send()
    note(id, { answer, state: 'taken' })
    return undefined
  } catch (failure) {
    const error = safeErrorMessage(failure, text('approval.failed'))
    note(id, { answer, state: 'refused', error })
    return error
  }
}

export const useGivenAnswer = (id: string) => useStore(given).get(id)

/** The proposals that still wait: those decided in this window are gone before the cloud's next list says so. */
export function useWaiting<Proposal extends { id: string }>(proposals: readonly Proposal[]): Proposal[] {
  const answers = useStore(given)
  return proposals.filter(({ id }) => answers.get(id)?.state !== 'taken')
}
