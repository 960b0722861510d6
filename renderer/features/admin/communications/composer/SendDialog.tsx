/*
 * Asks for confirmation before a campaign is sent, naming its channels, the number of mail readers
 * and the texts still empty. Opening the dialog starts a count of the audience, and the confirm
 * button stays disabled until that count has ended. Empty texts only bring a warning; they don't
 * hold back the sending.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { ConfirmDialog } from '../../../../ui/ConfirmDialog.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import type { AudienceCount } from '../data/use-audience-count.ts'
import { channelsOf, emptyTextsOf, type CampaignDraft } from '../logic/campaign-draft.ts'

interface Props {
  isOpen: boolean
  draft: CampaignDraft
  audience: AudienceCount
  isSaving: boolean
  /** Some of it has gone out before. */
  isAgain?: boolean
  onConfirm(): Promise<unknown>
  onClose(): void
}

/** Says to whom it goes and what is still empty, before it goes out for good. */
export function SendDialog({ isOpen, draft, audience, isSaving, isAgain = false, onConfirm, onClose }: Props) {
  const t = useText()
  // Means that the count has ended, not that it brought a number: with `audience.total` still
  // undefined the words change from counting to unknown, and sending becomes possible.
  const [isCounted, setCounted] = useState(false)
  const hasMail = draft.isOn.email
  // Without mail this resolves to false at once, which frees the button. As an effect event it
  // reads the newest draft and audience without making them reasons to count again.
  const count = useEffectEvent(async () => hasMail && audience.count())
  useEffect(() => {
    if (!isOpen) return
    // Closing before the answer sets this, so a late count can't free the button of the next
    // opening, which waits for its own.
    let isOver = false
    void count().then(() => !isOver && setCounted(true))
    return () => {
      isOver = true
      setCounted(false)
    }
  }, [isOpen])

  const empty = emptyTextsOf(draft).map(({ text, language }) => {
    const name = t(`admin.communications.composer.empty.${text}`)
    return language ? t(`admin.communications.composer.emptyIn.${language}`, { text: name }) : name
  })
  const channels = channelsOf(draft).map((channel) => t(`admin.communications.composer.${channel}`))
  const readers =
    audience.total === undefined
      ? t(isCounted ? 'admin.communications.composer.readersUnknown' : 'admin.communications.composer.readersCounting')
      : t(isAgain ? 'admin.communications.list.retryReaders' : 'admin.communications.composer.readers', {
          count: audience.total,
        })
  return (
    <ConfirmDialog
      isOpen={isOpen}
      danger
      title={t(isAgain ? 'admin.communications.list.retryTitle' : 'admin.communications.composer.confirmSendTitle')}
      message={t(
        isAgain ? 'admin.communications.list.retryMessage' : 'admin.communications.composer.confirmSendDescription',
      )}
      confirmLabel={t('admin.communications.composer.sendNow')}
      confirmDisabled={isSaving || !isCounted}
      onConfirm={onConfirm}
      onCancel={onClose}
    >
      <div className="grid gap-2">
        <p className="font-semibold">{channels.join(' · ')}</p>
        {hasMail && <p role="status">{readers}</p>}
        {empty.length > 0 && (
          <Callout tone="warning">{t('admin.communications.composer.stillEmpty', { texts: empty.join(', ') })}</Callout>
        )}
      </div>
    </ConfirmDialog>
  )
}
