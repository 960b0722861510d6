import { ChevronDown } from 'lucide-react'
import type { ReactNode } from 'react'

interface Props {
  title: ReactNode
  /** 14 px. */
  icon?: ReactNode
  /** How many there are: `4`, or "1/3". */
  count?: ReactNode
  level?: 2 | 3 | 4
  /** Leads the eye to the tools at the end. */
  hasLine?: boolean
  id?: string
  /** Given, the whole line opens and closes the section. */
  isCollapsed?: boolean
  onToggle?(): void
  /** Small buttons, or how the section stands. */
  children?: ReactNode
}

/** Begins a part of a page, a panel or a card; 32 px high. */
export function SectionHeading({ title, icon, count, level = 2, hasLine = false, id, ...rest }: Props) {
  const { isCollapsed = false, onToggle, children } = rest
  const Heading = `h${level}` as const
  return (
    <div className="relative flex min-h-8 items-center gap-2">
      {icon && <span className="shrink-0 text-faint [&_svg]:size-3.5">{icon}</span>}
      <Heading id={id} className="min-w-0 leading-5 font-semibold">
        {onToggle ? (
          <button
            type="button"
            aria-expanded={!isCollapsed}
            className="text-left after:absolute after:inset-0 after:rounded-sm after:transition hover:after:bg-hover"
            onClick={onToggle}
          >
            {title}
          </button>
        ) : (
          title
        )}
      </Heading>
      {count !== undefined && <span className="shrink-0 text-faint tabular-nums">{count}</span>}
      {hasLine && <hr className="min-w-4 flex-1 border-line" />}
      {children && <div className="relative ml-auto flex shrink-0 items-center gap-1">{children}</div>}
      {onToggle && (
        <ChevronDown
          size={14}
          aria-hidden
          className={`shrink-0 text-faint transition-transform ${isCollapsed ? '' : 'rotate-180'} ${children || hasLine ? '' : 'ml-auto'}`}
        />
      )}
    </div>
  )
}
