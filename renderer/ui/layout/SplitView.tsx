import type { CSSProperties, ReactNode } from 'react'
import { PHONE_WIDTH, useMediaQuery } from '../behaviour/useMediaQuery.ts'

interface Props {
  /** Fixed parts above, then one that scrolls: a `List`, which keeps its place by itself, or a `ScrollArea`. */
  list: ReactNode
  listLabel: string
  /** The open record, put together in the same way. */
  children: ReactNode
  detailLabel: string
  /** Where only one side has room, this one shows. */
  isDetailOpen: boolean
  /** Whether only one side has room; on a phone unless said. */
  isNarrow?: boolean
  /** Of the list. */
  width?: number
}

/** A list and what is open of it. Each side scrolls by itself. */
export function SplitView({ list, listLabel, children, detailLabel, isDetailOpen, width = 352, ...props }: Props) {
  const isPhone = useMediaQuery(PHONE_WIDTH)
  const { isNarrow = isPhone } = props
  const showsList = !isNarrow || !isDetailOpen
  const side = 'flex min-h-0 min-w-0 flex-col overflow-hidden'
  return (
    <div className="flex min-h-0 flex-1">
      {showsList && (
        <section
          aria-label={listLabel}
          style={{ '--width': `${width}px` } as CSSProperties}
          className={`${side} ${isNarrow ? 'flex-1' : 'w-(--width) max-w-[45%] shrink-0 border-r border-line'}`}
        >
          {list}
        </section>
      )}
      {(!isNarrow || isDetailOpen) && (
        <section aria-label={detailLabel} className={`${side} flex-1`}>
          {children}
        </section>
      )}
    </div>
  )
}
