import type { ReactNode } from 'react'
import { MainRegion } from './MainRegion.tsx'

interface Props {
  icon?: ReactNode
  title: string
  text: string
  /** What can be done about it. */
  children?: ReactNode
  /** Screen readers tell of it as soon as it shows. */
  announced?: boolean
}

/** Stands in place of a screen that can't be shown: what is so, and what to do next. */
export const Notice = ({ icon, title, text, children, announced }: Props) => (
  <MainRegion className="grid h-full place-content-center p-8">
    <div className="grid justify-items-center gap-1 text-center" role={announced ? 'status' : undefined}>
      {icon && (
        <span className="mb-3 grid size-12 place-items-center rounded-lg border border-line bg-elevated text-muted">
          {icon}
        </span>
      )}
      <h1 className="text-lg font-semibold">{title}</h1>
      <p className="max-w-96 text-muted">{text}</p>
      {children && <div className="mt-4 flex flex-wrap justify-center gap-2">{children}</div>}
    </div>
  </MainRegion>
)
