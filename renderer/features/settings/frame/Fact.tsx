import type { ReactNode } from 'react'

interface Props {
  label: string
  /** A word that addresses and programs use. */
  isCode?: boolean
  children: ReactNode
}

/** Something that stands beside fields and can't be changed there. */
export const Fact = ({ label, isCode = false, children }: Props) => (
  <div className="flex min-w-0 flex-col gap-1.5">
    <span className="flex h-5 items-center text-xs leading-4 font-semibold text-muted">{label}</span>
    <span className={`flex min-h-8 items-center wrap-anywhere select-text ${isCode ? 'font-mono text-xs' : ''}`}>
      {children || '—'}
    </span>
  </div>
)
