/*
 * Puts a question before a campaign is sent again or cancelled, with one dialog for each act. Both
 * dialogs read `asked`, so at most one is open, and confirming either runs `carryOut`. That picks
 * the API call by the act and hands it to `changeOnce`, with a way to read the campaign afresh and
 * two tests that compare it with the one asked about. The outcome is shown as a notice, then the
 * list is reloaded and the question closed.
 */
import { useState } from 'react'
import {
  cancelCommsCampaign,
  retryCommsCampaign,
  type CommunicationCampaign,
} from '../../../../api/admin-communications.ts'
import { useNotifications } from '../../../../contexts/notifications.tsx'
import { useText } from '../../../../core/i18n.ts'
import { ConfirmDialog } from '../../../../ui/ConfirmDialog.tsx'
import { changeOnce } from '../../../../ui/forms/change-once.ts'
import { SendDialog } from '../composer/SendDialog.tsx'
import { useAudienceCount } from '../data/use-audience-count.ts'
import { useFailureNotice } from '../data/use-campaign-actions.ts'
import { newestCampaigns } from '../data/use-communications.ts'
import { draftOf, hasGoneOut } from '../logic/campaign-draft.ts'

type CampaignAct = 'retry' | 'cancel'

interface Props {
  /** Which of them is to be sent again, or cancelled. */
  asked: { campaign: CommunicationCampaign; act: CampaignAct } | null
  reload(): Promise<unknown>
  onClose(): void
}

/** What has been done about a campaign since it showed in this state. */
function actSince(then: CommunicationCampaign, now: CommunicationCampaign | undefined): CampaignAct | undefined {
  // A campaign that is missing from the fresh read counts the same as one whose status hasn't
  // changed: nothing is known to have been done. Only a changed status is looked at further, and
  // one that is neither cancelled nor gone out gives undefined too.
  if (!now || now.status === then.status) return undefined
  if (now.status === 'cancelled') return 'cancel'
  return hasGoneOut(now) ? 'retry' : undefined
}
/**
 * Keyed by what was found to have happened, not by what was asked.
 */
const MEANWHILE = {
  cancel: 'admin.communications.list.cancelledMeanwhile',
  retry: 'admin.communications.list.sentMeanwhile',
} as const

/** Asks before a campaign goes out to many people once more, and before one goes out to nobody. */
export function CampaignQuestions({ asked, reload, onClose }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const tellFailure = useFailureNotice()
  /** Until a question has closed it shows what it asked. */
  const [last, setLast] = useState(asked)
  // Setting state while rendering makes React render again at once, before the dialogs are drawn
  // with the old campaign. When `asked` turns null, `last` stays, so the title doesn't vanish from
  // a dialog that is closing.
  if (asked && asked !== last) setLast(asked)
  const draft = draftOf(last?.campaign ?? null)
  const audience = useAudienceCount(draft, tellFailure)

  const carryOut = async () => {
    // A confirmation that comes once the question is withdrawn has no campaign to act on.
    if (!asked) return
    const { act, campaign } = asked
    try {
      await changeOnce(() => (act === 'retry' ? retryCommsCampaign : cancelCommsCampaign)(campaign.id), {
        read: async () => (await newestCampaigns()).find(({ id }) => id === campaign.id),
        // Done means that the very act asked for shows in the status. When a cancel was asked and
        // the campaign has gone out instead, `actSince` gives 'retry', so this is false and
        // `overtakenBy` supplies the text for "sent meanwhile".
        isDone: (now) => actSince(campaign, now) === act,
        overtakenBy(now) {
          const done = actSince(campaign, now)
          return done && t(MEANWHILE[done])
        },
      })
      addNotification({ type: 'success', message: t(`admin.communications.list.${act}Ok`) })
    } catch (failure) {
      tellFailure(failure)
    }
    // Reached after a failure as well, because the list may be out of date either way.
    await reload()
    onClose()
  }
  return (
    <>
      <SendDialog
        isOpen={asked?.act === 'retry'}
        draft={draft}
        audience={audience}
        isSaving={false}
        isAgain
        onConfirm={carryOut}
        onClose={onClose}
      />
      <ConfirmDialog
        isOpen={asked?.act === 'cancel'}
        danger
        title={t('admin.communications.list.cancelTitle')}
        message={t('admin.communications.list.cancelMessage', {
          title: last?.campaign.title || t('admin.communications.list.untitled'),
        })}
        confirmLabel={t('admin.communications.list.cancelConfirm')}
        cancelLabel={t('common.back')}
        onConfirm={carryOut}
        onCancel={onClose}
      />
    </>
  )
}
