import { LoaderCircle } from 'lucide-react'

/** Stands before the words of a busy control. */
export const Spinner = ({ size = 14 }: { size?: number }) => (
  <LoaderCircle size={size} className="shrink-0 animate-spin" aria-hidden />
)
