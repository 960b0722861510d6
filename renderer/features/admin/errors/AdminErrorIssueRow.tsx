/*
 * Lays out one error as a row of the list: its marks, message and place on the left, then how
 * often it occurred, whom it reached and when it was last seen. The row is its own size container,
 * so columns drop out by the width of the row and not of the window: first the two reach figures,
 * then the time. It handles no clicks itself; opening is up to the list around it.
 */
import { ChevronRight, Layers, Users } from 'lucide-react'
import type { ReactNode } from 'react'
import type { AdminErrorIssue } from '../../../api/error-issues.ts'
import { useText } from '../../../core/i18n.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { formatDateTime, formatTimeAgo } from '../../../ui/format/date-format.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { ErrorMarks } from './ErrorMarks.tsx'

interface FigureProps {
  label: string
  count: number
  children: ReactNode
}

/**
 * The label is there twice on purpose: as a tooltip for the pointer and as hidden text for screen
 * readers, since the icon passed as `children` is hidden from them. That icon must be a direct
 * `svg` child to get its size, and the fixed width keeps the numbers of all rows in line.
 */
const Figure = ({ label, count, children }: FigureProps) => (
  <Tooltip text={label}>
    <span className="flex w-14 items-center justify-end gap-1.5 text-xs text-muted tabular-nums [&>svg]:size-3.5">
      <span className="sr-only">{label}</span>
      {children}
      {formatNumber(count)}
    </span>
  </Tooltip>
)

/** One error with what tells it from the others, and whom it reached. */
export function AdminErrorIssueRow({ issue }: { issue: AdminErrorIssue }) {
  const t = useText()
  // One clock for both relative times, so first seen and last seen are reckoned from the same
  // moment.
  const now = useNow('minute')
  const { toolId, route, occurrenceCount, lastSeenAt } = issue
  return (
    <div className="@container">
      <div className="flex items-center gap-4 py-2.5">
        <div className="grid min-w-0 flex-1 gap-1">
          <ErrorMarks issue={issue} hidesOpen />
          <p className="line-clamp-2 leading-4.5 wrap-anywhere">{issue.sampleMessage}</p>
          <p className="truncate text-2xs leading-4 text-faint">
            {[toolId, route].map((place) => place && <span key={place} className="font-mono">{`${place} · `}</span>)}
            {t('admin.errors.firstSeen', { date: formatTimeAgo(issue.firstSeenAt, now) })}
          </p>
        </div>
        <Tooltip text={t('admin.errors.occurrences')}>
          <span className="grid w-12 justify-items-end leading-4 tabular-nums">
            <span className="font-semibold">{formatNumber(occurrenceCount)}</span>
            <span className="text-2xs text-faint">{t('admin.errors.occurrencesShort')}</span>
          </span>
        </Tooltip>
        <span className="flex gap-2 @max-2xl:hidden">
          <Figure label={t('admin.errors.affectedUsers')} count={issue.affectedUserCount}>
            <Users aria-hidden />
          </Figure>
          <Figure label={t('admin.errors.affectedWorkspaces')} count={issue.affectedWorkspaceCount}>
            <Layers aria-hidden />
          </Figure>
        </span>
        <Tooltip text={formatDateTime(lastSeenAt)}>
          <time dateTime={lastSeenAt} className="w-24 text-right text-xs text-muted @max-lg:hidden">
            {formatTimeAgo(lastSeenAt, now)}
          </time>
        </Tooltip>
        <ChevronRight size={14} aria-hidden className="shrink-0 text-faint" />
      </div>
    </div>
  )
}
