import { ChevronLeft, ChevronRight } from 'lucide-react'
import { IconButton } from '../IconButton.tsx'

interface Props {
  page: number
  pages: number
  /** "2 of 3". */
  label: string
  previous: string
  next: string
  isLoading: boolean
  onChange(page: number): void
}

/** Leads through a list that comes a page at a time; nothing where there is only one. */
export function PageBar({ page, pages, label, previous, next, isLoading, onChange }: Props) {
  if (pages <= 1) return null
  return (
    <footer className="flex min-h-10 shrink-0 items-center justify-end gap-1 border-t border-line px-4 text-xs text-muted tabular-nums">
      <IconButton
        icon={<ChevronLeft />}
        label={previous}
        size="sm"
        disabled={page <= 1 || isLoading}
        onClick={() => onChange(page - 1)}
      />
      <span>{label}</span>
      <IconButton
        icon={<ChevronRight />}
        label={next}
        size="sm"
        disabled={page >= pages || isLoading}
        onClick={() => onChange(page + 1)}
      />
    </footer>
  )
}
