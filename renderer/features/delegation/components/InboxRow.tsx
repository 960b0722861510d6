import type { ReactNode } from 'react'
import { formatDateTime, formatShortDate } from '../../../ui/date-format.ts'
import { referenceAttributes } from '../../../ui/references/references.ts'

interface Props {
  id: string
  /** The address that opens it here. */
  path: string
  isCurrent: boolean
  /** It is the one that the address names. */
  isNamed: boolean
  takesFocus: boolean
  icon: ReactNode
  overline: string
  time: string
  title: string
  project: string
  /** At the end of the last line. */
  state?: ReactNode
  onSelect(): void
}

/** One line of the list: what it is, what it is about, and where it belongs. */
export const InboxRow = ({
  id,
  path,
  isCurrent,
  isNamed,
  takesFocus,
  icon,
  overline,
  time,
  title,
  project,
  state,
  onSelect,
}: Props) => (
  <li>
    <button
      // Whoever comes from a notification sees where in the list it stands.
      ref={(row) => {
        if (isNamed) row?.scrollIntoView({ block: 'nearest' })
        if (takesFocus) row?.focus()
      }}
      type="button"
      {...referenceAttributes({ kind: 'screen', id, name: title, path })}
      aria-pressed={isCurrent}
      onClick={onSelect}
      className={`flex w-full scroll-my-10 items-start gap-3 rounded-lg px-3 py-2.5 text-left transition focus-visible:-outline-offset-2 ${isCurrent ? 'bg-press' : 'hover:bg-hover'}`}
    >
      {icon}
      <span className="min-w-0 flex-1">
        <span className="flex items-baseline gap-2 text-2xs leading-4 text-faint">
          <span className="min-w-0 flex-1 truncate font-medium text-muted">{overline}</span>
          <time dateTime={time} title={formatDateTime(time)} className="shrink-0">
            {formatShortDate(time)}
          </time>
        </span>
        <span className="mt-0.5 line-clamp-2 leading-4.5 font-medium">{title}</span>
        <span className="mt-1 flex items-center gap-2 text-2xs leading-4 text-faint">
          <span className="min-w-0 flex-1 truncate">{project}</span>
          {state}
        </span>
      </span>
    </button>
  </li>
)
