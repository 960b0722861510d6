import type { ReactNode } from 'react'

export const Surface = ({ className = '', children }: { className?: string; children?: ReactNode }) => (
  <div
    className={`rounded-quillon-lg border border-quillon-border bg-quillon-surface shadow-quillon-elevation ${className}`}
  >
    {children}
  </div>
)
