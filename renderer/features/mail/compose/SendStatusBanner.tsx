import { Check, CircleAlert, Clock, Send, X } from 'lucide-react'
import { useState } from 'react'
import type { MailOutboxItem } from '../../../api/mail-records.ts'
import { useText } from '../../../core/i18n.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatDate } from '../../../ui/format/date-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { Sending } from '../view/sending.ts'
import { isWaiting, useMail } from '../view/useMail.ts'

export const formatSendTime = (time: string) =>
  formatDate(new Date(time), { weekday: 'long', day: 'numeric', month: 'long', hour: '2-digit', minute: '2-digit' })

function UndoSendCountdown({ undoUntil }: { undoUntil: string | null | undefined }) {
  const t = useText()
  const now = useNow('second')
  const end = Date.parse(undoUntil ?? '')
  if (Number.isNaN(end)) return t('mail.sendQueued')
  return (
    <>
      <span aria-hidden>{t('mail.sendUndoable', { seconds: Math.max(0, Math.ceil((end - now) / 1000)) })}</span>
      <span className="sr-only">{t('mail.sendUndoableAnnounced')}</span>
    </>
  )
}

function Words({ item }: { item: MailOutboxItem }) {
  const t = useText()
  if (isWaiting(item)) return t('mail.sendScheduled', { date: formatSendTime(item.scheduledFor!) })
  switch (item.status) {
    case 'undoable':
      return <UndoSendCountdown undoUntil={item.undoUntil} />
    case 'needsVerification':
      return t('mail.sendNeedsVerification')
    case 'sent':
      return t('mail.sent')
    case 'failed':
      return (
        <>
          <span className="font-semibold">{t('mail.sendFailed')}</span>
          <span className="block text-xs text-muted">{t('mail.sendFailedHint')}</span>
        </>
      )
    case 'cancelled':
      return t('mail.sendCancelled')
    default:
      return t('mail.sendQueued')
  }
}

const ICONS = { sent: Check, failed: CircleAlert, needsVerification: CircleAlert } as const
const TINTS = { sent: 'text-success', failed: 'text-error', needsVerification: 'text-warning' } as const

/** What becomes of the mail that was sent last, with a way back while there is one. */
export function SendStatusBanner({ sending }: { sending: Sending }) {
  const t = useText()
  const { writing } = useMail()
  const { sent, busy } = sending
  const [detailsOf, setDetailsOf] = useState('')
  if (!sent) return null
  const { item } = sent
  const { id, status, lastError } = item
  const isLater = isWaiting(item)
  const Icon = isLater ? Clock : (ICONS[status as keyof typeof ICONS] ?? Send)
  const hasFailed = status === 'failed'
  const canUndo = status === 'queued' || status === 'undoable'
  return (
    // Above the buttons of what is being written next.
    <div
      className={`pointer-events-none absolute inset-x-4 z-20 flex justify-center ${writing ? 'bottom-28' : 'bottom-4'}`}
    >
      <div
        role="status"
        className="pointer-events-auto flex max-w-xl flex-wrap items-center gap-x-3 gap-y-2 rounded-xl border border-line-strong bg-overlay py-2 pr-2 pl-4 shadow-float"
      >
        <Icon size={16} aria-hidden className={`shrink-0 ${TINTS[status as keyof typeof TINTS] ?? 'text-accent'}`} />
        <p className="min-w-0 flex-1 py-1 last:pr-2">
          <Words item={item} />
        </p>
        {canUndo && (
          <Button variant="secondary" size="sm" disabled={busy === 'undo'} onClick={() => void sending.undo()}>
            {t(busy === 'undo' ? 'common.loading' : 'mail.undoSend')}
          </Button>
        )}
        {hasFailed && (
          <>
            {lastError && (
              <Button
                variant="ghost"
                size="sm"
                aria-expanded={detailsOf === id}
                onClick={() => setDetailsOf(detailsOf === id ? '' : id)}
              >
                {t('mail.sendErrorDetails')}
              </Button>
            )}
            {sending.canReopen && (
              <Button variant="ghost" size="sm" onClick={() => void sending.reopen()}>
                {t('mail.openFailedDraft')}
              </Button>
            )}
            <Button variant="secondary" size="sm" disabled={busy === 'retry'} onClick={() => void sending.retry()}>
              {busy === 'retry' && <Spinner />}
              {t('common.retry')}
            </Button>
          </>
        )}
        {(hasFailed || isLater || status === 'needsVerification') && (
          <IconButton size="sm" icon={<X />} label={t('common.close')} onClick={sending.close} />
        )}
        {hasFailed && lastError && detailsOf === id && (
          <p className="basis-full pb-1 font-mono text-3xs wrap-anywhere text-muted select-text">{lastError}</p>
        )}
      </div>
    </div>
  )
}
