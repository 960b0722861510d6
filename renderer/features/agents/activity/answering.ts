import type { ToolProposal } from '../../../api/missions.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { DELEGATION_REFRESH_EVENT } from '../../../shell/delegation/delegation-count.ts'
import type { Answer } from '../../../ui/approval/answers.ts'
import { approveOnce, rejectOnce, toastOnceGone } from '../../../shell/delegation/answer-proposal.ts'

/** Decides what an agent asks for, and then reads its work again. A refusal is said beside the question. */
export function useProposalAnswer(orgSlug: string, wsSlug: string, refresh: () => void) {
  const t = useText()
  const { addNotification } = useNotifications()
  const readAgain = () => {
    refresh()
    window.dispatchEvent(new Event(DELEGATION_REFRESH_EVENT))
  }
  return async ({ id }: ToolProposal, answer: Answer) => {
    const isApproved = answer === 'approve'
    try {
      await (isApproved ? approveOnce : rejectOnce)(orgSlug, wsSlug, id).finally(readAgain)
    } catch (failure) {
      const toast = toastOnceGone(failure, t('aiActivity.notification.proposalDecided'))
      if (!toast) throw failure
      addNotification(toast)
      return
    }
    addNotification({
      type: isApproved ? 'success' : 'info',
      message: t(isApproved ? 'aiActivity.notification.proposalApproved' : 'aiActivity.notification.proposalRejected'),
    })
  }
}
export type AnswerProposal = ReturnType<typeof useProposalAnswer>
