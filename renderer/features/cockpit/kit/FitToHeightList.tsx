import { Children, useLayoutEffect, useRef, useState, type ReactNode } from 'react'
import { useWidgetHeight } from './density.tsx'

interface Props {
  /** Each draws one element. */
  children: ReactNode
  as?: 'ul' | 'div'
  className?: string
}

const SAME_LINE = 4
const SLACK = 2
/** Hardly a row is lower: so many are drawn to see which of them fit, however long the list is. */
const LOW_ROW = 32

/** How many of the elements stand wholly in sight; the first line always does. */
function countFitting(list: HTMLElement, height: number): number {
  const top = list.getBoundingClientRect().top
  let fitting = 0
  let line: { top: number; bottom: number; count: number } | undefined
  for (const child of list.children) {
    const box = child.getBoundingClientRect()
    const [start, end] = [box.top - top, box.bottom - top]
    if (line && Math.abs(start - line.top) < SAME_LINE) {
      line = { ...line, bottom: Math.max(line.bottom, end), count: line.count + 1 }
      continue
    }
    if (line && fitting > 0 && line.bottom > height + SLACK) return fitting
    fitting += line?.count ?? 0
    line = { top: start, bottom: end, count: 1 }
  }
  if (!line) return 0
  return fitting === 0 || line.bottom <= height + SLACK ? fitting + line.count : fitting
}

const sizeOf = ({ clientWidth, clientHeight }: HTMLElement) => `${clientWidth}x${clientHeight}`

/** A list that shows whole rows only: those that find room in the widget. */
export function FitToHeightList({ children, as: List = 'div', className = '' }: Props) {
  const rows = Children.toArray(children)
  const room = useRef<HTMLDivElement>(null)
  const list = useRef<HTMLElement>(null)
  const few = Math.ceil(useWidgetHeight() / LOW_ROW) + 1
  /** Where the rows were last counted. */
  const size = useRef('')
  /** How many are drawn of a list of that length; until it is known that no more fit, it is an attempt. */
  const [fit, setFit] = useState({ of: -1, count: 0, isKnown: false })
  const { count, isKnown } = fit.of === rows.length ? fit : { count: few, isKnown: false }

  useLayoutEffect(() => {
    if (isKnown) return
    size.current = sizeOf(room.current!)
    const fitting = countFitting(list.current!, room.current!.clientHeight)
    const isAttempt = fitting >= count && count < rows.length
    setFit({ of: rows.length, count: isAttempt ? count * 2 : fitting, isKnown: !isAttempt })
  }, [isKnown, count, rows.length])
  useLayoutEffect(() => {
    const element = room.current!
    const observer = new ResizeObserver(() => {
      if (sizeOf(element) !== size.current) setFit({ of: -1, count: 0, isKnown: false })
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [])

  return (
    <div ref={room} className="min-h-0 flex-1 overflow-hidden">
      <List ref={list as never} className={className}>
        {rows.slice(0, count)}
      </List>
    </div>
  )
}
