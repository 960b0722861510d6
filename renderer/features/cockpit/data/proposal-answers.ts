import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { approveOnce, rejectOnce, toastOnceGone } from '../../../shell/delegation/answer-proposal.ts'

interface Place {
  orgSlug: string
  wsSlug: string
}

/** The answers to what an agent asks to do. What fails is said where it was asked, beside the buttons. */
export function useProposalAnswers({ orgSlug, wsSlug }: Place, refresh: () => void) {
  const t = useText()
  const { addNotification } = useNotifications()
  /** The question leaves the screen, with what is said beside it. */
  const tellGone = (failure: unknown) => {
    const toast = toastOnceGone(failure, t('aiActivity.notification.proposalDecided'))
    if (toast) addNotification(toast)
    refresh()
    throw failure
  }
  return {
    async onApproveProposal(id: string) {
      await approveOnce(orgSlug, wsSlug, id).catch(tellGone)
      addNotification({ type: 'success', message: t('aiActivity.notification.proposalApproved') })
      refresh()
    },
    async onRejectProposal(id: string) {
      await rejectOnce(orgSlug, wsSlug, id).catch(tellGone)
      addNotification({ type: 'info', message: t('aiActivity.notification.proposalRejected') })
      refresh()
    },
  }
}
