import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { approveOnce, rejectOnce } from '../../missions/public.ts'

interface Place {
  orgSlug: string
  wsSlug: string
}

/** The answers to what an agent asks to do. What fails is said where it was asked, beside the buttons. */
export function useProposalAnswers({ orgSlug, wsSlug }: Place, refresh: () => void) {
  const t = useText()
  const { addNotification } = useNotifications()
  return {
    async onApproveProposal(id: string) {
      await approveOnce(orgSlug, wsSlug, id)
      addNotification({ type: 'success', message: t('aiActivity.notification.proposalApproved') })
      refresh()
    },
    async onRejectProposal(id: string) {
      await rejectOnce(orgSlug, wsSlug, id)
      addNotification({ type: 'info', message: t('aiActivity.notification.proposalRejected') })
      refresh()
    },
  }
}
