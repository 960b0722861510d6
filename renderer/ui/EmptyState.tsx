/*
 * Draws a centred block for a place with nothing in it: an icon, a title and, when given, a
 * description and an action.
 */
import { Inbox } from 'lucide-react'
import type { ElementType, ReactNode } from 'react'

interface Props {
  title: ReactNode
  description?: ReactNode
  action?: ReactNode
  icon?: ReactNode
  className?: string
  /**
   * With the default `p` the title is no heading for screen readers; pass `h2` or the like where
   * the page's outline needs one.
   */
  titleAs?: ElementType
}

/** Stands among other blocks of a page. What fills a pane needs no frame: `PaneEmpty`. */
export function EmptyState({ title, description, action, icon, className = '', titleAs: Title = 'p' }: Props) {
  // Only a null or undefined icon falls back to the inbox.
  return (
    <div
      className={`flex animate-fade-up flex-col items-center rounded-lg border border-line bg-surface px-8 py-14 text-center ${className}`}
    >
      <span className="mb-4 grid size-12 animate-float place-items-center rounded-lg border border-line bg-elevated text-muted">
        {icon ?? <Inbox size={20} strokeWidth={1.75} aria-hidden />}
      </span>
      <Title className="text-md leading-5 font-semibold">{title}</Title>
      {description && <p className="mt-1 max-w-80 text-xs leading-4.5 text-muted">{description}</p>}
      {action && <div className="mt-5">{action}</div>}
    </div>
  )
}
