import type { PointerEvent as ReactPointerEvent } from 'react'

/** From the parent to the pointer, in pixels of the window. */
export interface MindmapDragLine {
  fromX: number
  fromY: number
  toX: number
  toY: number
}

const STILL = 3
const REACH = { part: 0.42, least: 58, most: 142 }

export function dragLinePath({ fromX, fromY, toX, toY }: MindmapDragLine): string {
  const way = toX >= fromX ? 1 : -1
  const reach = Math.min(REACH.most, Math.max(REACH.least, REACH.part * Math.abs(toX - fromX)))
  return `M${fromX},${fromY} C${fromX + way * reach},${fromY} ${toX - way * reach},${toY} ${toX},${toY}`
}

const centreOf = (element: Element) => {
  const { left, top, width, height } = element.getBoundingClientRect()
  return { x: left + width / 2, y: top + height / 2 }
}

const cardIdAtPoint = (x: number, y: number) =>
  document
    .elementsFromPoint(x, y)
    .map((element) => element.closest<HTMLElement>('.react-flow__node')?.dataset['id'])
    .find((id) => id !== undefined)

const swallow = (event: Event) => event.stopPropagation()

interface Drag {
  /** Where the line begins, if it is drawn. */
  parentEnd: Element | null | undefined
  onLine(line: MindmapDragLine | null): void
  /** Gets the card under the pointer, if there is one. A press that hardly moved drops nothing. */
  onDrop(cardId: string | null): void
}

/** Follows a pointer that was pressed on a card's end, until it is released. Answers how to end that earlier. */
export function followPointer(event: ReactPointerEvent, { parentEnd, onLine, onDrop }: Drag): () => void {
  const { pointerId, clientX, clientY } = event
  const from = centreOf(parentEnd ?? event.currentTarget)
  const lineTo = (x: number, y: number) => onLine({ fromX: from.x, fromY: from.y, toX: x, toY: y })
  lineTo(clientX, clientY)

  const listening = new AbortController()
  const { signal } = listening
  const stop = () => {
    if (signal.aborted) return
    listening.abort()
    onLine(null)
  }
  let hasMoved = false
  const options = { signal }
  window.addEventListener(
    'pointermove',
    ({ pointerId: id, clientX: x, clientY: y }) => {
      if (id !== pointerId) return
      hasMoved ||= Math.abs(x - clientX) > STILL || Math.abs(y - clientY) > STILL
      lineTo(x, y)
    },
    options,
  )
  window.addEventListener(
    'pointerup',
    ({ pointerId: id, clientX: x, clientY: y }) => {
      if (id !== pointerId) return
      stop()
      if (!hasMoved) return
      // Where it ends on the card itself the browser tells of a click, too.
      window.addEventListener('click', swallow, true)
      setTimeout(() => window.removeEventListener('click', swallow, true))
      onDrop(cardIdAtPoint(x, y) ?? null)
    },
    options,
  )
  window.addEventListener('pointercancel', stop, options)
  window.addEventListener('blur', stop, options)
  return stop
}
