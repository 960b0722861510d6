import type { ReactNode } from 'react'
import { Surface } from '../../../ui/Surface.tsx'

interface Props {
  title?: string | undefined
  /** Stands at the right of the title. */
  aside?: ReactNode
  /** Nothing to draw: says so in as many pixels. */
  empty?: { text: string; height?: number } | false
  children?: ReactNode
}

/** What the charts and lists of figures have in common. */
export const ChartFrame = ({ title, aside, empty, children }: Props) => (
  <Surface className="flex min-w-0 flex-col gap-3 p-4">
    {(title || aside) && (
      <div className="flex min-h-5 items-center gap-3">
        <h4 className="min-w-0 flex-1 truncate font-semibold">{title}</h4>
        {aside}
      </div>
    )}
    {empty ? (
      <p className="grid place-items-center py-6 text-center text-muted" style={{ minHeight: empty.height }}>
        {empty.text}
      </p>
    ) : (
      children
    )}
  </Surface>
)
