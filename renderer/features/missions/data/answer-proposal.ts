import { approveProposal, listProposals, rejectProposal, type ToolProposal } from '../../../api/missions.ts'
import { meaningOf, messageKeyOfCode, UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import type { NewToast } from '../../../core/toasts.ts'
import { changeOnce } from '../../../ui/forms/change-once.ts'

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

export const approveOnce = (...at: At) =>
  changeOnce(() => approveProposal(...at), after(at, ['running', 'approving', 'executing', 'approved']))
export const rejectOnce = (...at: At) => changeOnce(() => rejectProposal(...at), after(at, ['rejected']))

/** For an answer after which nobody is asked any more: the question leaves the screen, with what is said beside it. */
export function toastOnceGone(failure: unknown, settled: string): NewToast | undefined {
  if (failure instanceof UserFacingError) return { type: 'error', message: failure.message }
  return ['overtaken', 'gone'].includes(meaningOf(failure)) ? { type: 'info', message: settled } : undefined
}
