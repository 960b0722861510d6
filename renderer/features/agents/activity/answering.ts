import { approveProposal, rejectProposal, type ToolProposal } from '../../../api/missions.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import type { Answer } from '../../../ui/approval/answers.ts'

/** Decides what an agent asks for, and then reads its work again. A refusal is said beside the question. */
export function useProposalAnswer(orgSlug: string, wsSlug: string, refresh: () => void) {
  const t = useText()
  const { addNotification } = useNotifications()
  return async ({ id }: ToolProposal, answer: Answer) => {
    const isApproved = answer === 'approve'
    await (isApproved ? approveProposal : rejectProposal)(orgSlug, wsSlug, id).finally(refresh)
    addNotification({
      type: isApproved ? 'success' : 'info',
      message: t(isApproved ? 'aiActivity.notification.proposalApproved' : 'aiActivity.notification.proposalRejected'),
    })
  }
}
export type AnswerProposal = ReturnType<typeof useProposalAnswer>
