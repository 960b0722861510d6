/*
 * Lays out one list row for a piece of AI work from plain values, so callers with different kinds
 * of data can share it. It keeps no state: the position decides the row's style and class through
 * appearance, and parts without a value are left out. Following the link both navigates and calls
 * onFollow, which lets the caller close what holds the row.
 */
import { ArrowRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { formatDateTime, formatTimeAgo } from '../../ui/format/date-format.ts'
import { ProgressBar } from '../../ui/ProgressBar.tsx'
import { appearance, ROW_ACTIONS } from '../activity/rows.ts'

interface Props {
  icon: ReactNode
  /**
   * Class names for the icon's background and colour, such as 'bg-violet/12 text-violet'.
   */
  tint: string
  title: string
  subtitle: string
  isUnread?: boolean
  /** In percent, while it runs. */
  progress: number | undefined
  /**
   * A date string, also used as the machine-readable dateTime value. An empty string hides the
   * time just as undefined does.
   */
  time: string | undefined
  /**
   * Screen readers hear the row's title after the label, which tells apart links that share a
   * label.
   */
  link: { to: string; label: string } | undefined
  position: number
  actions?: ReactNode
  children?: ReactNode
  onFollow(): void
}

/** One piece of AI work: what it is about, how far it is and where it leads. */
export function TaskRow({ icon, tint, title, subtitle, isUnread = false, progress, time, link, ...row }: Props) {
  // The rest object holds position, actions, children and onFollow. Further down, progress is
  // compared with undefined and not tested for truth, so a progress of 0 still draws an empty bar.
  const { className, style } = appearance(row.position)
  return (
    <li
      style={style}
      className={`group relative flex items-start gap-3 border-b border-line px-4 py-3 last:border-b-0 ${isUnread ? 'bg-accent/4' : ''} ${className}`}
    >
      {isUnread && <span aria-hidden className="absolute top-6.25 left-1.5 size-1.5 rounded-full bg-accent" />}
      <span className={`grid size-8 shrink-0 place-items-center rounded-md ${tint}`}>{icon}</span>
      <div className="min-w-0 flex-1">
        <div className="flex items-start gap-1">
          <div className="min-w-0 flex-1 leading-5">
            <p className="truncate font-medium">{title}</p>
            {subtitle && <p className="truncate text-xs leading-4 text-muted">{subtitle}</p>}
          </div>
          {row.actions && <div className={ROW_ACTIONS}>{row.actions}</div>}
        </div>
        {progress !== undefined && (
          <ProgressBar done={progress} total={100} showCount={false} fillClassName="bg-violet" className="mt-2" />
        )}
        {row.children}
        <p className="mt-1.5 flex items-center gap-1.5 text-2xs leading-4 text-faint">
          {time && (
            <time dateTime={time} title={formatDateTime(time)}>
              {formatTimeAgo(time)}
            </time>
          )}
          {time && link && <span aria-hidden>–</span>}
          {link && (
            <Link
              to={link.to}
              onClick={row.onFollow}
              className="inline-flex items-center gap-1 rounded-xs font-medium text-accent-text hover:underline"
            >
              {link.label} <span className="sr-only">{title}</span>
              <ArrowRight size={11} aria-hidden />
            </Link>
          )}
        </p>
      </div>
    </li>
  )
}
