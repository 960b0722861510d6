import type { ReactNode } from 'react'
import { Surface } from '../../../ui/Surface.tsx'

interface Props {
  title?: string | undefined
  /** Of the heading; 3 where no section stands around it. */
  level?: 3 | 4
  /** Stands at the right of the title. */
  aside?: ReactNode
  /** Nothing to draw: says so in as many pixels. */
  empty?: { text: string; height?: number } | false
  children?: ReactNode
}

/** What the charts and lists of figures have in common. */
export function ChartFrame({ title, level = 4, aside, empty, children }: Props) {
  const Heading = `h${level}` as const
  return (
    <Surface className="flex min-w-0 flex-col gap-3 p-4 [contain-intrinsic-size:auto_19.5rem] [content-visibility:auto]">
      {(title || aside) && (
        <div className="flex min-h-5 items-center gap-3">
          <Heading className="min-w-0 flex-1 truncate font-semibold">{title}</Heading>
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
}
