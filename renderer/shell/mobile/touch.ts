import type { TouchEvent as ReactTouchEvent } from 'react'

const SLOP = 6

interface Gesture {
  /** Whether the finger does what this is about; asked once, when it has clearly moved. */
  isMeant(dx: number, dy: number): boolean
  onStart(): void
  onMove(dx: number, dy: number): void
  /** Called only after a drag that was meant. */
  onEnd(): void
}

/** Follows the first finger of a touch until it leaves. Other movements stay the page's. */
export function followTouch(event: ReactTouchEvent, gesture: Gesture) {
  const start = event.touches[0]
  if (!start) return
  const { clientX, clientY } = start
  const following = new AbortController()
  const { signal } = following
  let isDragging = false

  const onMove = (move: TouchEvent) => {
    const point = move.touches[0]
    if (!point) return
    const [dx, dy] = [point.clientX - clientX, point.clientY - clientY]
    if (!isDragging) {
      if (Math.abs(dx) < SLOP && Math.abs(dy) < SLOP) return
      if (!gesture.isMeant(dx, dy)) return following.abort()
      isDragging = true
      gesture.onStart()
    }
    move.preventDefault()
    gesture.onMove(dx, dy)
  }
  const onEnd = () => {
    following.abort()
    if (isDragging) gesture.onEnd()
  }
  // Not passive: a drag must not scroll the page as well.
  window.addEventListener('touchmove', onMove, { passive: false, signal })
  window.addEventListener('touchend', onEnd, { signal })
  window.addEventListener('touchcancel', onEnd, { signal })
}
