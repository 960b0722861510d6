/*
 * Turns the status, priority and time of a comment into what people read. The name functions are
 * plain functions and subscribe to nothing, so the components here call `useText` themselves to be
 * drawn again when the language changes.
 */
import { textFor, useText } from '../../core/i18n.ts'
import { Badge, type BadgeVariant } from '../../ui/Badge.tsx'
import { formatDateTime } from '../../ui/format/date-format.ts'

/**
 * Statuses that are missing here, unknown ones included, get the `default` look.
 */
const LOOKS: Record<string, BadgeVariant> = { in_progress: 'accent', resolved: 'success' }

/** A newer cloud has words that this version doesn't know: they show as they are. */
export const statusName = (status: string) => textFor(`feedback.status.${status}`, status)
export const priorityName = (priority: string) => textFor(`feedback.priority.${priority}`, priority)

export function FeedbackStatusBadge({ status }: { status: string }) {
  // Drawn anew in another language.
  useText()
  return (
    <span data-status={status} className="inline-flex">
      <Badge variant={LOOKS[status] ?? 'default'} className="py-0.5">
        <span aria-hidden className="size-1.5 rounded-full bg-current" />
        {statusName(status)}
      </Badge>
    </span>
  )
}

export function FeedbackTime({ time, className }: { time: string; className?: string }) {
  useText()
  return (
    <time dateTime={time} className={className}>
      {formatDateTime(time, { dateStyle: 'medium', timeStyle: 'short' })}
    </time>
  )
}
