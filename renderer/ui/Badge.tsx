import type { ReactNode } from 'react'

const LOOKS = {
  default: 'border-line bg-elevated text-muted',
  accent: 'border-accent/40 bg-accent/15 text-accent-text',
  success: 'border-success/40 bg-success/15 text-success',
  error: 'border-error/40 bg-error/15 text-error',
}

interface Props {
  variant?: keyof typeof LOOKS
  className?: string
  children: ReactNode
}

export function Badge({ variant = 'default', className = '', children }: Props) {
  return (
    <span
      className={`inline-flex items-center gap-1 rounded-sm border px-2 py-1 text-xs leading-3 font-medium whitespace-nowrap ${LOOKS[variant]} ${className}`}
    >
      {children}
    </span>
  )
}
