/*
 * Shows the title bar of the composer with its buttons for leaving, testing, saving, scheduling
 * and sending. It holds no state: what is running comes from `actions`, and whether saving is
 * possible from `isLocked`. Testing, saving and scheduling call the actions directly, while
 * leaving and sending go back to the parent, which can ask a question first.
 */
import { ArrowLeft } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { dropSecondClick } from '../../../../ui/behaviour/double-click.ts'
import { Button } from '../../../../ui/Button.tsx'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { ScreenHeader } from '../../../../ui/layout/ScreenHeader.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import type { CampaignActions } from '../data/use-campaign-actions.ts'
import type { CampaignDraft } from '../logic/campaign-draft.ts'

interface Props {
  draft: CampaignDraft
  /**
   * Only chooses between the titles for a new and an existing campaign.
   */
  isNew: boolean
  actions: CampaignActions
  /** It can't be saved now: something is on its way, or nothing would send it. */
  isLocked: boolean
  onBack(): void
  /**
   * Asks for sending but doesn't start it; the parent opens its dialog.
   */
  onSend(): void
}

export function ComposerHeader({ draft, isNew, actions, isLocked, onBack, onSend }: Props) {
  const t = useText()
  // A test is held back only by a save or another test, not by `isLocked`, so it can be started
  // while an image is still uploading. Its button shows only with mail or announcement switched
  // on. Scheduling needs a date on top of an unlocked draft.
  const { isSaving, isTesting, carry, test } = actions
  return (
    <ScreenHeader
      level={2}
      icon={<IconButton icon={<ArrowLeft />} label={t('admin.communications.composer.back')} onClick={onBack} />}
      title={t(isNew ? 'admin.communications.composer.title' : 'admin.communications.composer.editTitle')}
      detail={t('admin.communications.composer.pageDesc')}
    >
      {/* Where its room is needed, the arrow does the same. */}
      <Button variant="ghost" className="@max-4xl:hidden" onClick={onBack}>
        {t('common.cancel')}
      </Button>
      {(draft.isOn.email || draft.isOn.announcement) && (
        <Button
          variant="ghost"
          disabled={isSaving || isTesting}
          onClick={() => {
            dropSecondClick()
            // `void` marks the promise as deliberately not awaited; progress shows through
            // `isTesting`.
            void test()
          }}
        >
          {isTesting && <Spinner />}
          {t('admin.communications.composer.sendTest')}
        </Button>
      )}
      <Button variant="secondary" disabled={isLocked} onClick={() => void carry('draft')}>
        {isSaving && <Spinner />}
        {t('common.save')}
      </Button>
      <Button variant="secondary" disabled={isLocked || !draft.scheduleDate} onClick={() => void carry('schedule')}>
        {t('admin.communications.composer.schedule')}
      </Button>
      <Button disabled={isLocked} onClick={onSend}>
        {t('admin.communications.composer.sendNow')}
      </Button>
    </ScreenHeader>
  )
}
