import { useRef, type MouseEvent, type PointerEvent } from 'react'

const SAME_PLACE = 5

/**
 * Some systems ask for the context menu when the right button goes down, which is also how people begin to move the
 * canvas. What counts here is the release, in the same place.
 */
export function useRightClick(open: (point: { x: number; y: number }) => void) {
  const pressed = useRef<{ x: number; y: number } | null>(null)
  return {
    onContextMenu: (event: MouseEvent) => event.preventDefault(),
    onPointerDownCapture(event: PointerEvent) {
      pressed.current = event.button === 2 ? { x: event.clientX, y: event.clientY } : null
    },
    onPointerUpCapture({ button, clientX: x, clientY: y }: PointerEvent) {
      const from = pressed.current
      pressed.current = null
      if (button === 2 && from && Math.abs(x - from.x) <= SAME_PLACE && Math.abs(y - from.y) <= SAME_PLACE)
        open({ x, y })
    },
  }
}
