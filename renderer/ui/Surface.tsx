import type { ReactNode } from 'react'

interface Props {
  className?: string
  /** What all in it is about, where several alike stand beside each other. */
  label?: string
  children?: ReactNode
}

export const Surface = ({ className = '', label, children }: Props) => (
  <div
    role={label && 'group'}
    aria-label={label}
    className={`rounded-quillon-lg border border-quillon-border bg-quillon-surface shadow-quillon-elevation ${className}`}
  >
    {children}
  </div>
)
