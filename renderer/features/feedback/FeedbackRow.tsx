import type { FeedbackListItem } from '../../api/feedback-talk.ts'
import { useText } from '../../core/i18n.ts'
import { FeedbackStatusBadge, FeedbackTime, priorityName } from './marks.tsx'

const TONES: Record<string, string> = { high: 'text-warning', urgent: 'text-error' }

export const authorOf = ({ user }: Pick<FeedbackListItem, 'user'>) => user?.name || user?.email || '—'

/** What tells one comment from another, in a list. */
export function FeedbackRow({ item, admin }: { item: FeedbackListItem; admin: boolean }) {
  const t = useText()
  const { preview, status, updatedAt, priority = 'normal' } = item
  const isUnread = admin ? item.unreadByAdmin : item.unreadByUser
  return (
    <div className="grid gap-1.5 py-2.5 leading-4.5">
      <div className="flex items-center gap-2">
        <span className={`min-w-0 truncate ${isUnread ? 'font-semibold' : 'font-medium'}`}>
          {admin ? authorOf(item) : t('feedback.comment')}
        </span>
        {isUnread && (
          <span className="size-1.5 shrink-0 rounded-full bg-accent">
            <span className="sr-only">{t('feedback.unread')}</span>
          </span>
        )}
      </div>
      <p className="line-clamp-3 text-xs leading-4.5 wrap-anywhere text-muted">{preview}</p>
      <div className="flex flex-wrap items-center gap-x-2.5 gap-y-1 text-2xs text-faint">
        <FeedbackStatusBadge status={status} />
        <FeedbackTime time={updatedAt} />
        {admin && priority !== 'normal' && (
          <span className={`font-semibold ${TONES[priority] ?? ''}`}>{priorityName(priority)}</span>
        )}
      </div>
    </div>
  )
}
