import { approveProposal, listProposals, rejectProposal, type ToolProposal } from '../../api/missions.ts'
import { meaningOf, messageKeyOfCode, UserFacingError } from '../../core/errors.ts'
import { text } from '../../core/i18n.ts'
import { lookBriefly, pause } from '../../core/pause.ts'
import type { NewToast } from '../../core/toasts.ts'
import { changeOnce } from '../../ui/forms/change-once.ts'

type At = readonly [orgSlug: string, wsSlug: string, id: string]

/** Whether an agent has this answer, also where only ours got lost or a colleague has given the same before. */
const after = ([orgSlug, wsSlug, id]: At, answered: readonly ToolProposal['status'][]) => ({
  read: () => listProposals(orgSlug, wsSlug),
  isDone: (all: readonly ToolProposal[]) => all.some((one) => one.id === id && answered.includes(one.status)),
  overtakenBy(all: readonly ToolProposal[]) {
    const failed = all.find((one) => one.id === id && one.status === 'failed')
    return failed && text(messageKeyOfCode(failed.errorCode) ?? 'api.agents.proposalNotDone')
  },
})

const UNDER_WAY: readonly ToolProposal['status'][] = ['running', 'approving', 'executing']
const LOOK_EVERY_MS = 1000
const MOST_LOOKS = 300

/**
 * Settles once the tool has done it, also where a colleague has approved it a moment before (then it `isOvertaken`), or
 * only the answer got lost.
 */
export async function approveOnce(...at: At) {
  const [orgSlug, wsSlug, id] = at
  const known = after(at, [...UNDER_WAY, 'approved'])
  let isOvertaken = false
  const approve = () =>
    approveProposal(...at).catch((failure: unknown) => {
      isOvertaken = meaningOf(failure) === 'overtaken'
      throw failure
    })
  let now = await changeOnce(approve, known)
  for (let looks = 0; looks < MOST_LOOKS && !('success' in now); looks++) {
    if (!now.some((one) => one.id === id && UNDER_WAY.includes(one.status))) break
    // oxlint-disable-next-line no-await-in-loop -- it takes as long as the tool
    await pause(LOOK_EVERY_MS)
    // oxlint-disable-next-line no-await-in-loop -- as above
    now = (await lookBriefly(listProposals(orgSlug, wsSlug))) ?? now
  }
  if ('success' in now) return now
  const problem = known.overtakenBy(now)
  if (problem) throw new UserFacingError(problem)
  return { isOvertaken }
}
export const rejectOnce = (...at: At) => changeOnce(() => rejectProposal(...at), after(at, ['rejected']))

/** For an answer after which nobody is asked any more: the question leaves the screen, with what is said beside it. */
export function toastOnceGone(failure: unknown, settled: string): NewToast | undefined {
  if (failure instanceof UserFacingError) return { type: 'error', message: failure.message }
  return ['overtaken', 'gone'].includes(meaningOf(failure)) ? { type: 'info', message: settled } : undefined
}
