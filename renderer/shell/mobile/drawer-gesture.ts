import { useRef, useState, type TouchEvent } from 'react'
import { triggerHaptic } from './device.ts'
import { followTouch } from './touch.ts'

const WIDEST = 360
const SHARE = 0.85

/** From the edge a swipe opens the drawer, on the drawer it closes it. */
type Swipe = 'edge' | 'panel'

const START: Record<Swipe, number> = { edge: 0, panel: 1 }
/** How far open the drawer must be at the end to stay. */
const STAYS_FROM: Record<Swipe, number> = { edge: 0.33, panel: 0.66 }

export const drawerProgress = (swipe: Swipe, travel: number, width: number) =>
  Math.min(1, Math.max(0, START[swipe] + travel / width))
export const staysOpen = (swipe: Swipe, progress: number) => progress > STAYS_FROM[swipe]

/** How far the drawer is open, from 0 to 1, and the ways to move it. */
export function useDrawerGesture() {
  const [progress, setProgress] = useState(0)
  const [isDragging, setDragging] = useState(false)
  const latest = useRef(0)
  const move = (next: number) => {
    latest.current = next
    setProgress(next)
  }
  const startSwipe = (swipe: Swipe) => (event: TouchEvent) => {
    const width = Math.min(window.innerWidth * SHARE, WIDEST)
    followTouch(event, {
      isMeant: (dx, dy) => Math.abs(dx) > Math.abs(dy),
      onStart: () => setDragging(true),
      onMove: (dx) => move(drawerProgress(swipe, dx, width)),
      onEnd() {
        setDragging(false)
        move(Number(staysOpen(swipe, latest.current)))
        triggerHaptic()
      },
    })
  }
  return {
    progress,
    isDragging,
    open() {
      move(1)
      triggerHaptic()
    },
    close: () => move(0),
    startEdgeSwipe: startSwipe('edge'),
    startPanelSwipe: startSwipe('panel'),
  }
}

export type DrawerGesture = ReturnType<typeof useDrawerGesture>
