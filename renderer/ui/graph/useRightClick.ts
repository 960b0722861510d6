import { useRef, type MouseEvent, type PointerEvent } from 'react'

interface Point {
  x: number
  y: number
}

const SAME_PLACE = 5

/**
 * Some systems ask for the context menu when the right button goes down, which is also how people begin to move the
 * canvas. What counts here is the release, in the same place.
 */
export function useRightClick(open: (point: Point, element: Element) => void) {
  const pressed = useRef<Point | null>(null)
  return {
    onContextMenu: (event: MouseEvent) => event.preventDefault(),
    onPointerDownCapture(event: PointerEvent) {
      pressed.current = event.button === 2 ? { x: event.clientX, y: event.clientY } : null
    },
    onPointerUpCapture({ button, clientX: x, clientY: y, target }: PointerEvent) {
      const from = pressed.current
      pressed.current = null
      if (button === 2 && from && Math.abs(x - from.x) <= SAME_PLACE && Math.abs(y - from.y) <= SAME_PLACE)
        open({ x, y }, target as Element)
    },
  }
}
