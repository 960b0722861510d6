import type { ReactNode } from 'react'
import { hueStyle, type Hue } from '../../../../ui/format/hues.ts'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import { OpensMark } from '../../kit/OpensMark.tsx'

interface Props {
  /** The colour of its weight, at its edge. */
  hue: Hue
  icon?: ReactNode
  title: string
  /** A click anywhere on the row. */
  onOpen?: (() => void) | undefined
  /** At the end of its first line. */
  end?: ReactNode
  children?: ReactNode
}

/** Something that holds work up: a coloured edge, its name, and below it what has to be known or decided. */
export const RailRow = ({ hue, icon, title, onOpen, end, children }: Props) => (
  <li
    style={hueStyle(hue)}
    className={`group relative grid gap-1 rounded-lg border border-line bg-elevated/40 py-2 pr-3 pl-4 ${onOpen ? 'transition hover:border-line-strong hover:bg-hover' : ''}`}
  >
    <i aria-hidden className="absolute inset-y-2 left-1.5 w-0.75 rounded-full bg-(--hue)" />
    <div className="flex min-w-0 items-center gap-2">
      {icon && <span className="shrink-0 text-(--hue)">{icon}</span>}
      <Tooltip text={title} onlyWhenTruncated className="flex min-w-0 flex-1">
        {onOpen ? (
          <button
            type="button"
            onClick={onOpen}
            className="truncate text-left font-medium before:absolute before:inset-0 before:rounded-lg"
          >
            {title}
          </button>
        ) : (
          <span className="truncate font-medium">{title}</span>
        )}
      </Tooltip>
      {end}
    </div>
    {children}
    {onOpen && <OpensMark className="absolute top-3 right-0" />}
  </li>
)
