import type { ReactNode } from 'react'

const LOOKS = {
  default: 'border-line bg-elevated text-muted',
  accent: 'border-accent/40 bg-accent/15 text-accent-text',
  success: 'border-success/40 bg-success/15 text-success',
  warning: 'border-warning/40 bg-warning/15 text-warning',
  error: 'border-error/40 bg-error/15 text-error',
  ai: 'border-ai/40 bg-ai/15 text-ai-text',
}

export type BadgeVariant = keyof typeof LOOKS

interface Props {
  variant?: BadgeVariant
  className?: string
  /** Words, after an icon where the colour alone would tell. */
  children: ReactNode
}

/** Says how a thing stands; a `Tag` says what it is. */
export function Badge({ variant = 'default', className = '', children }: Props) {
  return (
    <span
      className={`inline-flex items-center gap-1.5 rounded-sm border px-2 py-1 text-xs leading-3 font-medium whitespace-nowrap [&>svg]:size-3 [&>svg]:shrink-0 ${LOOKS[variant]} ${className}`}
    >
      {children}
    </span>
  )
}
