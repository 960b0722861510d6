import { useEffect, useEffectEvent, useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { pause } from '../../../../core/pause.ts'
import { ConfirmDialog } from '../../../../ui/ConfirmDialog.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import type { AudienceCount } from '../data/use-audience-count.ts'
import { channelsOf, emptyTextsOf, type CampaignDraft } from '../logic/campaign-draft.ts'

interface Props {
  isOpen: boolean
  draft: CampaignDraft
  audience: AudienceCount
  isSaving: boolean
  onConfirm(): Promise<void>
  onClose(): void
}

/** A key that is still held down from opening the question must not answer it. */
const SETTLE_MS = 500

/** Says to whom it goes and what is still empty, before it goes out for good. */
export function SendDialog({ isOpen, draft, audience, isSaving, onConfirm, onClose }: Props) {
  const t = useText()
  const [isReady, setReady] = useState(false)
  const hasMail = draft.isOn.email
  const look = useEffectEvent(() => Promise.all([pause(SETTLE_MS), hasMail ? audience.count() : undefined]))
  useEffect(() => {
    if (!isOpen) return
    let isOver = false
    void look().then(() => !isOver && setReady(true))
    return () => {
      isOver = true
      setReady(false)
    }
  }, [isOpen])

  const empty = emptyTextsOf(draft).map(({ text, language }) => {
    const name = t(`admin.communications.composer.empty.${text}`)
    return language ? t(`admin.communications.composer.emptyIn.${language}`, { text: name }) : name
  })
  const channels = channelsOf(draft).map((channel) => t(`admin.communications.composer.${channel}`))
  const readers =
    audience.total === undefined
      ? t(isReady ? 'admin.communications.composer.readersUnknown' : 'admin.communications.composer.readersCounting')
      : t('admin.communications.composer.readers', { count: audience.total })
  return (
    <ConfirmDialog
      isOpen={isOpen}
      title={t('admin.communications.composer.confirmSendTitle')}
      message={t('admin.communications.composer.confirmSendDescription')}
      confirmLabel={t('admin.communications.composer.sendNow')}
      confirmDisabled={isSaving || !isReady}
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
