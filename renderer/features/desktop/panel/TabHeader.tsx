import type { ReactNode } from 'react'

interface Props {
  title: string
  detail?: ReactNode
  /** At the end: a figure, or small buttons. */
  children?: ReactNode
}

/** Begins a tab of the panel: what it shows and how it stands. */
export const TabHeader = ({ title, detail, children }: Props) => (
  <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
    <div className="min-w-[min(100%,14rem)] flex-1">
      <h3 className="leading-5 font-semibold">{title}</h3>
      {detail && <p className="text-xs leading-4 text-muted">{detail}</p>}
    </div>
    {children && <div className="flex shrink-0 items-center gap-1.5">{children}</div>}
  </div>
)
