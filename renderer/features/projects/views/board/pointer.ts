import { useEffect, useEffectEvent, useRef } from 'react'
import { columnKey } from './lanes.ts'

interface Point {
  x: number
  y: number
}

/** How near to an edge the dragged thing starts to scroll what lies there, and how fast at the edge itself. */
const ZONE = 90
const PIXELS_A_SECOND = 2400
const LONGEST_FRAME_MS = 100

/** From -1 at the one edge to 1 at the other; nothing between them. */
function pull(at: number, from: number, to: number) {
  const near = (distance: number) => (Math.min(ZONE, Math.max(0, ZONE - distance)) / ZONE) ** 2
  return near(to - at) - near(at - from)
}

/** Scrolls by time, so that a slow computer comes as far as a fast one. */
function scrollAtEdges({ x, y }: Point, under: Element | null, ms: number) {
  const way = (PIXELS_A_SECOND * Math.min(ms, LONGEST_FRAME_MS)) / 1000
  const list = under?.closest('[data-lane]')
  const board = under?.closest('[data-board]')
  if (list) {
    const { top, bottom } = list.getBoundingClientRect()
    list.scrollTop += way * pull(y, top, bottom)
  }
  if (board) {
    const { left, right } = board.getBoundingClientRect()
    board.scrollLeft += way * pull(x, left, right)
  }
}

/** The dragged tile itself lets the look through. */
const elementAt = ({ x, y }: Point) => document.elementFromPoint(x, y)

function keyOf(element: Element | null) {
  const cardId = element?.closest<HTMLElement>('[data-card]')?.dataset['card']
  const columnId = element?.closest<HTMLElement>('[data-column]')?.dataset['column']
  return cardId ?? (columnId === undefined ? null : columnKey(columnId))
}

/**
 * Looks under the pointer once a frame while something is dragged: also scrolling brings other cards there. Thousands of
 * measured drop targets would take far longer. Answers what lies there at this moment: whoever lets go on a slow computer
 * has moved on since the last frame.
 */
export function useDragPointer(isDragging: boolean, onOver: (key: string | null) => void) {
  const tell = useEffectEvent(onOver)
  const at = useRef<Point>(undefined)
  useEffect(() => {
    if (!isDragging) return
    at.current = undefined
    let last = performance.now()
    const look = (now: number) => {
      if (at.current) {
        const under = elementAt(at.current)
        scrollAtEdges(at.current, under, now - last)
        tell(keyOf(under))
      }
      last = now
      frame = requestAnimationFrame(look)
    }
    let frame = requestAnimationFrame(look)
    const listening = new AbortController()
    const options = { capture: true, signal: listening.signal }
    const see = ({ clientX, clientY }: Pick<Touch, 'clientX' | 'clientY'>) => {
      at.current = { x: clientX, y: clientY }
    }
    window.addEventListener('mousemove', see, options)
    window.addEventListener('touchmove', ({ touches }) => touches[0] && see(touches[0]), options)
    return () => {
      cancelAnimationFrame(frame)
      listening.abort()
    }
  }, [isDragging])
  return () => (at.current ? keyOf(elementAt(at.current)) : null)
}
