import { Link2, Paperclip, Pencil } from 'lucide-react'
import type { MailDraft, MailPreferences, MailThread } from '../../../api/mail-records.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { formatDate, formatTime } from '../../../ui/format/date-format.ts'
import { asWritten, isBegun } from '../drafts/kept-draft.ts'
import { mailThreadHasAttachments } from '../logic/threads.ts'
import { isPlanned, statusOf, type Send } from '../sends/sends.ts'

const EDGES = 14
const SUBJECT = 18
const LINE = 16
export const rowHeightOf = (density: MailPreferences['density'] | undefined) =>
  EDGES + SUBJECT + LINE * (density === 'comfortable' ? 3 : 2) + (density === 'comfortable' ? 4 : 0)

/** The hour of what came today, else the day; nothing for what is no date. */
export function formatMailListDate(value: string | null | undefined, now: number) {
  const time = Date.parse(value ?? '')
  if (Number.isNaN(time)) return ''
  const date = new Date(time)
  return date.toDateString() === new Date(now).toDateString()
    ? formatTime(date, { hour: '2-digit', minute: '2-digit' })
    : formatDate(date, { day: '2-digit', month: 'short' })
}

const TIME = 'quillon-entry-time shrink-0 text-2xs text-faint tabular-nums'
const textOf = (isTall: boolean) => `min-w-0 flex-1 text-muted ${isTall ? 'line-clamp-2' : 'truncate'}`

/** How a draft stands: one that was to go out and didn't must not lie there like any other. */
function markOf({ syncStatus }: MailDraft, send: Send | undefined): TextKey | null {
  if (send && statusOf(send) === 'failed') return 'mail.draftFailed'
  if (send && isPlanned(send)) return 'mail.draftPlanned'
  return syncStatus === 'error' || syncStatus === 'offline' ? 'mail.draftNotSynced' : null
}

function DraftMark({ words }: { words: TextKey }) {
  const t = useText()
  return (
    <Badge
      variant={words === 'mail.draftFailed' ? 'error' : 'warning'}
      className="self-start px-1! py-0! text-3xs! leading-3.5!"
    >
      {t(words)}
    </Badge>
  )
}

interface ThreadProps {
  thread: MailThread
  projectId: string
  /** The answer that was begun. */
  draft: MailDraft | undefined
  /** What became of it. */
  send: Send | undefined
  isTall: boolean
  /** Whether it can be chosen with a box. */
  canChoose: boolean
  now: number
}

export function ThreadRow({ thread, projectId, draft: stored, send, isTall, canChoose, now }: ThreadProps) {
  const t = useText()
  const { subject, participants, messages, lastMessageAt, unreadCount, primaryProject } = thread
  const people = participants.flatMap(({ name, email }) => name || email || []).join(', ')
  const isUnread = unreadCount > 0
  const draft = stored && isBegun(stored) ? asWritten(stored) : null
  return (
    <div className="flex min-w-0 gap-2 text-xs leading-4">
      <span
        data-choose={canChoose || undefined}
        className={`mail-row-mark ${canChoose ? 'quillon-row-mark' : ''}`}
        data-unread={isUnread || undefined}
      />
      <div className="min-w-0 flex-1">
        <div className="flex items-baseline gap-2">
          {isUnread && <span className="sr-only">{t('mail.unreadCount', { count: unreadCount })}</span>}
          <span className={`min-w-0 flex-1 truncate text-sm leading-4.5 ${isUnread ? 'font-semibold' : ''}`}>
            {subject || t('mail.noSubject')}
          </span>
          <time className={TIME}>{formatMailListDate(lastMessageAt, now)}</time>
        </div>
        <p className="truncate">{people || t('mail.unknownSender')}</p>
        <div className="flex items-end gap-1.5">
          {draft && <DraftMark words={markOf(draft, send) ?? 'mail.draftBadge'} />}
          <span className={textOf(isTall)}>
            {draft?.bodyText || messages.at(-1)?.preview || t('mail.previewUnavailable')}
          </span>
          {mailThreadHasAttachments(thread) && (
            <Paperclip
              size={12}
              role="img"
              aria-label={t('mail.hasAttachments')}
              className="mb-0.5 shrink-0 text-faint"
            />
          )}
          {unreadCount > 1 && (
            <span aria-hidden className="shrink-0 text-2xs font-medium text-accent-text tabular-nums">
              {unreadCount}
            </span>
          )}
          {primaryProject?.id === projectId && (
            <Link2
              size={12}
              role="img"
              aria-label={t('mail.linkedToCase')}
              className="mb-0.5 shrink-0 text-accent-text"
            />
          )}
          {primaryProject && primaryProject.id !== projectId && (
            <span className="shrink-0 text-2xs text-faint">{t('mail.otherCase')}</span>
          )}
        </div>
      </div>
    </div>
  )
}

interface DraftProps extends Pick<ThreadProps, 'send' | 'isTall' | 'now'> {
  draft: MailDraft
}

export function DraftRow({ draft, send, isTall, now }: DraftProps) {
  const t = useText()
  const { subject, to, bodyText, updatedAt } = asWritten(draft)
  const mark = markOf(draft, send)
  return (
    <div className="flex min-w-0 gap-2 text-xs leading-4">
      <span className="mail-row-mark text-faint">
        <Pencil size={12} aria-hidden />
      </span>
      <div className="min-w-0 flex-1">
        <div className="flex items-baseline gap-2">
          <span className="min-w-0 flex-1 truncate text-sm leading-4.5">{subject || t('mail.noSubject')}</span>
          <time className={TIME}>{formatMailListDate(updatedAt, now)}</time>
        </div>
        <p className="truncate">{t('mail.toRecipients', { recipients: to.join(', ') || t('mail.noRecipient') })}</p>
        <div className="flex items-end gap-1.5">
          {mark && <DraftMark words={mark} />}
          <p className={textOf(isTall)}>{bodyText || t('mail.bodyPlaceholder')}</p>
        </div>
      </div>
    </div>
  )
}
