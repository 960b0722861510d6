import type { ReactNode } from 'react'
import { hueStyle, type Hue } from '../../../ui/format/hues.ts'

interface Props {
  label: string
  children: ReactNode
  className?: string
}

/** Rows that nobody presses, and that the keyboard can scroll all the same. */
export const ScrollList = ({ label, children, className = '' }: Props) => (
  <ul
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard scrolls it
    tabIndex={0}
    aria-label={label}
    className={`min-h-0 flex-1 overflow-y-auto rounded-sm -outline-offset-2 ${className}`}
  >
    {children}
  </ul>
)

interface RowProps {
  hue?: Hue
  title: string
  sub?: string | undefined
  lead: ReactNode
  chip: ReactNode
  onClick?: (() => void) | undefined
  /** What a press does. */
  description?: string | undefined
}

const ROW = 'flex w-full items-center gap-2.5 rounded-md px-2 py-1.5 text-left'

/** A thing with its place below and one figure beside it. Without anything to open it is no button. */
export function OpenRow({ hue = 'slate', title, sub, lead, chip, onClick, description }: RowProps) {
  const content = (
    <>
      {lead}
      <span className="grid min-w-0 flex-1">
        <span className="truncate">{title}</span>
        {sub && <span className="truncate text-xs text-muted">{sub}</span>}
      </span>
      {chip}
    </>
  )
  return (
    <li style={hueStyle(hue)}>
      {onClick ? (
        <button type="button" title={description} onClick={onClick} className={`${ROW} transition hover:bg-hover`}>
          {content}
        </button>
      ) : (
        <div className={ROW}>{content}</div>
      )}
    </li>
  )
}

export const HueDot = () => <i aria-hidden className="size-2 shrink-0 rounded-full bg-(--hue)" />
export const HueChip = ({ children }: { children: ReactNode }) => (
  <span className="shrink-0 rounded-full bg-(--hue)/12 px-2 py-0.5 text-xs text-(--hue) tabular-nums">{children}</span>
)
