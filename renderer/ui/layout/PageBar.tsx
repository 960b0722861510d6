import { ChevronLeft, ChevronRight } from 'lucide-react'
import type { ReactElement } from 'react'
import { IconButton } from '../IconButton.tsx'

interface Props {
  page: number
  pages: number
  /** What there is on all pages together; stands at the other end. */
  summary?: string
  /** "2 of 3". */
  label: string
  previous: string
  next: string
  isLoading: boolean
  /** Shows where there is one page too, for its summary. */
  isAlways?: boolean
  onChange(page: number): void
}

/** Leads through a list that comes a page at a time; nothing where there is only one. */
export function PageBar({ page, pages, summary, label, previous, next, isLoading, isAlways, onChange }: Props) {
  if (pages <= 1 && !isAlways) return null
  const step = (icon: ReactElement, name: string, to: number) => {
    const isOff = isLoading || to < 1 || to > pages
    return (
      <IconButton
        icon={icon}
        label={name}
        size="sm"
        // A button that is switched off under the hand that pressed it would lose the focus.
        aria-disabled={isOff}
        className="aria-disabled:opacity-40"
        onClick={() => !isOff && onChange(to)}
      />
    )
  }
  return (
    <footer className="flex min-h-10 shrink-0 items-center justify-end gap-1 border-t border-line px-4 text-xs text-muted tabular-nums">
      {summary && <span className="mr-auto">{summary}</span>}
      {step(<ChevronLeft />, previous, page - 1)}
      <span>{label}</span>
      {step(<ChevronRight />, next, page + 1)}
    </footer>
  )
}
