/*
 * Turns a touch into an offset that follows the finger and, when the touch ends, into a dismissal
 * or a return to zero. The owner attaches the returned start handler; that handler puts the move
 * and end listeners on the window, where they live until the gesture ends.
 */
import { useRef, useState, type TouchEvent as ReactTouchEvent } from 'react'

interface Options {
  axis: 'x' | 'y'
  /** The length of the way out, in pixels; a drag past `threshold` of it dismisses. */
  distance: number
  threshold?: number
  onDismiss(): void
  enabled?: boolean
}

const DEAD_ZONE = 6

/** Lets a sheet be dragged away with a finger, downwards or to the right. Its owner moves it by `offset`. */
export function useSwipeDismiss({ axis, distance, threshold = 0.3, onDismiss, enabled = true }: Options) {
  const [offset, setOffset] = useState(0)
  const [dragging, setDragging] = useState(false)
  const last = useRef(0)

  const onTouchStart = (event: ReactTouchEvent) => {
    const start = event.touches[0]
    if (!enabled || !start) return
    const { clientX: startX, clientY: startY } = start
    const gesture = new AbortController()
    let decided: 'dismiss' | 'other' | undefined

    const onMove = (move: TouchEvent) => {
      const point = move.touches[0]
      if (!point || decided === 'other') return
      const [dx, dy] = [point.clientX - startX, point.clientY - startY]
      const [along, across] = axis === 'x' ? [dx, dy] : [dy, dx]
      if (!decided) {
        if (Math.abs(along) < DEAD_ZONE && Math.abs(across) < DEAD_ZONE) return
        // A tie goes to the other direction, and so does a drag backwards: 10 pixels along with 10
        // across leaves the touch to scrolling.
        decided = along > Math.abs(across) ? 'dismiss' : 'other'
        if (decided === 'other') return
        setDragging(true)
      }
      move.preventDefault()
      last.current = Math.max(0, along)
      setOffset(last.current)
    }
    const onEnd = () => {
      gesture.abort()
      if (decided !== 'dismiss') return
      setDragging(false)
      // Read from the ref, as this closure still has the offset of the render in which the touch
      // began. With a distance of 400 and the default threshold, the drag must exceed 120 pixels.
      if (last.current > distance * threshold) onDismiss()
      last.current = 0
      setOffset(0)
    }
    // A passive listener could not prevent the scroll.
    window.addEventListener('touchmove', onMove, { passive: false, signal: gesture.signal })
    window.addEventListener('touchend', onEnd, { signal: gesture.signal })
    window.addEventListener('touchcancel', onEnd, { signal: gesture.signal })
  }
  return { offset, dragging, onTouchStart }
}
