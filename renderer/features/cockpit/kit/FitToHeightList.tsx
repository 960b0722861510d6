import { Children, useLayoutEffect, useRef, useState, type ReactNode } from 'react'

interface Props {
  /** Each draws one element. */
  children: ReactNode
  as?: 'ul' | 'div'
  className?: string
}

const SAME_LINE = 4
const SLACK = 2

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

/** A list that shows whole rows only: those that find room in the widget. */
export function FitToHeightList({ children, as: List = 'div', className = '' }: Props) {
  const rows = Children.toArray(children)
  const room = useRef<HTMLDivElement>(null)
  const list = useRef<HTMLElement>(null)
  const [size, setSize] = useState('')
  /** Under which circumstances the rows were counted; under others they are counted anew. */
  const [fit, setFit] = useState({ of: '', count: Infinity })
  const now = `${rows.length} ${size}`
  const isMeasuring = fit.of !== now

  useLayoutEffect(() => {
    const element = room.current
    if (!element || typeof ResizeObserver === 'undefined') return
    const observer = new ResizeObserver(() => setSize(`${element.clientWidth}x${element.clientHeight}`))
    observer.observe(element)
    return () => observer.disconnect()
  }, [])
  useLayoutEffect(() => {
    if (!isMeasuring || !room.current || !list.current) return
    const height = room.current.clientHeight
    setFit({ of: now, count: height > 0 ? countFitting(list.current, height) : Infinity })
  }, [isMeasuring, now])

  return (
    <div ref={room} className="min-h-0 flex-1 overflow-hidden">
      <List ref={list as never} className={className}>
        {isMeasuring ? rows : rows.slice(0, fit.count)}
      </List>
    </div>
  )
}
