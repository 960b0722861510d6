/*
 * Draws a label, with a preview and a failure mark if given, on one line. With children the line
 * is a button that shows and hides them, else a plain paragraph, so the keyboard doesn't stop at a
 * line that can't open.
 */
import { ChevronRight, CircleAlert } from 'lucide-react'
import { useState, type ReactNode } from 'react'

interface LineProps {
  label: string
  preview?: string
  isFailure?: boolean
  /** Shown on demand. */
  children?: ReactNode
}

/** One line of what happened, that may open. */
export function OpeningLine({ label, preview, isFailure, children }: LineProps) {
  // Starts closed. Children are mounted while it is open, so closing drops whatever state they
  // hold.
  const [isOpen, setOpen] = useState(false)
  const look = 'flex min-h-6 max-w-full items-center gap-1.5 text-left text-xs leading-4.5 text-muted'
  const line = (
    <>
      {children && (
        <ChevronRight size={12} aria-hidden className={`shrink-0 text-faint transition ${isOpen ? 'rotate-90' : ''}`} />
      )}
      <span className="shrink-0 font-medium">{label}</span>
      {isFailure && <CircleAlert size={12} aria-hidden className="shrink-0 text-error" />}
      {preview && <span className="min-w-0 truncate text-faint">{preview}</span>}
    </>
  )
  if (!children) return <p className={look}>{line}</p>
  return (
    <div>
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
        className={`${look} -ml-1.5 rounded-sm px-1.5 transition hover:bg-hover hover:text-ink`}
      >
        {line}
      </button>
      {isOpen && <div className="pt-0.5 pb-1.5 pl-3 text-xs leading-4.5 text-muted select-text">{children}</div>}
    </div>
  )
}
