import { ChevronRight } from 'lucide-react'

/** Stands in the button that folds something, and points at it once it is open. */
export const FoldMark = ({ isOpen }: { isOpen: boolean }) => (
  <ChevronRight
    size={14}
    aria-hidden
    className={`shrink-0 text-faint transition-transform ${isOpen ? 'rotate-90' : ''}`}
  />
)
