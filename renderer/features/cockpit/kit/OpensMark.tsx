import { ChevronRight } from 'lucide-react'

/** Says of a row that is pointed at that it opens something. The row is a `group`. */
export const OpensMark = ({ className = '' }: { className?: string }) => (
  <ChevronRight
    size={12}
    aria-hidden
    className={`shrink-0 text-faint opacity-0 transition-opacity group-hover:opacity-100 ${className}`}
  />
)
