/*
 * Draws a row that leads to another record, as a link when it has an address and as a button
 * otherwise. Both share one look and one content, so they differ only in what a press does.
 */
import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'

interface Props {
  icon: ReactNode
  title: ReactNode
  detail?: ReactNode
  /** One of the two: an address, or what a press does. */
  to?: string
  onOpen?(): void
}

const LOOK =
  'flex min-h-12 w-full items-center gap-3 rounded-lg border border-line px-3 py-2 text-left transition hover:border-line-strong hover:bg-hover'

/** Leads from a record to another one. */
export function DetailLink({ icon, title, detail, to, onOpen }: Props) {
  const content = (
    <>
      <span className="shrink-0 text-muted [&_svg]:size-4">{icon}</span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{title}</span>
        {detail && <span className="line-clamp-2 text-xs leading-4 text-muted">{detail}</span>}
      </span>
      <ChevronRight size={14} aria-hidden className="shrink-0 text-faint" />
    </>
  )
  // The address wins if both are given, and onOpen is then not called. An empty address counts as
  // none.
  if (to)
    return (
      <Link to={to} className={LOOK}>
        {content}
      </Link>
    )
  // The explicit type matters inside a form, where a plain button would submit it.
  return (
    <button type="button" onClick={onOpen} className={LOOK}>
      {content}
    </button>
  )
}
