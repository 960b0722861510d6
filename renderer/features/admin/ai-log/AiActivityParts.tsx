import { textFor } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { AI_ACTIVITY_ISSUE_STATUSES } from './kinds.ts'

/** How something that the AI did ended; a word that a newer cloud has shows as it is. */
export const AiActivityStatusBadge = ({ status }: { status: string }) => (
  <Badge variant={AI_ACTIVITY_ISSUE_STATUSES.has(status) ? 'warning' : 'default'} className="py-0.5 text-2xs">
    {textFor(`admin.aiActivity.status.${status}`, status)}
  </Badge>
)

/** What went in or came out, word for word. */
export function AiActivityContentBlock({ label, value }: { label: string; value: unknown }) {
  if (value === undefined || value === null || value === '') return null
  return (
    <div>
      {label && <p className="text-xs leading-6 font-semibold text-muted">{label}</p>}
      <pre
        // The keyboard scrolls it.
        role={'region'}
        tabIndex={0}
        aria-label={label || undefined}
        className="max-h-60 overflow-auto rounded-md border border-line bg-floor p-2.5 font-mono text-xs leading-4.5 wrap-anywhere whitespace-pre-wrap select-text"
      >
        {typeof value === 'string' ? value : JSON.stringify(value, null, 2)}
      </pre>
    </div>
  )
}
