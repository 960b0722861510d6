import { useReactFlow, useReactFlowStoreApi } from '@xyflow/react'
import type { Positions } from '../model/layout.ts'

const MINDMAP_FIT_VIEW = { margin: 0.12, least: 0.24, most: 1.16, duration: 420 }
/** The size is the most that a tree takes; a smaller window has all of it, too. */
const CENTRE = { width: 980, height: 620, least: 0.48, most: 1.02, duration: 520 }
/** Room for the card whose corner is the last one. */
const CARD = { width: 318, height: 132 }

function boundsOf(positions: Positions, ids?: ReadonlySet<string>) {
  const points = [...positions].flatMap(([id, point]) => (!ids || ids.has(id) ? [point] : []))
  if (!points.length) return null
  // Thousands of arguments would be too many for one call.
  const least = (axis: 'x' | 'y') => points.reduce((value, point) => Math.min(value, point[axis]), Infinity)
  const most = (axis: 'x' | 'y') => points.reduce((value, point) => Math.max(value, point[axis]), -Infinity)
  return { left: least('x'), right: most('x'), top: least('y'), bottom: most('y') }
}

const within = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value))

/** Moves the view by the places of all cards: the canvas itself knows only those near what is seen. */
export function useCamera() {
  const { setViewport, setCenter, getZoom } = useReactFlow()
  const { viewportStore } = useReactFlowStoreApi()
  return {
    getZoom,
    setCenter,
    fit(positions: Positions, isSmooth = true) {
      const bounds = boundsOf(positions)
      const { width, height } = viewportStore.getState()
      if (!bounds || !width) return
      const [wide, high] = [bounds.right - bounds.left + CARD.width, bounds.bottom - bounds.top + CARD.height]
      const room = 1 - 2 * MINDMAP_FIT_VIEW.margin
      const zoom = within(
        Math.min((width * room) / wide, (height * room) / high),
        MINDMAP_FIT_VIEW.least,
        MINDMAP_FIT_VIEW.most,
      )
      // What is longer than the window is read from its top.
      const y = high * zoom > height ? 32 - bounds.top * zoom : (height - high * zoom) / 2 - bounds.top * zoom
      const x = (width - wide * zoom) / 2 - bounds.left * zoom
      void setViewport({ x, y, zoom }, isSmooth ? { duration: MINDMAP_FIT_VIEW.duration } : {})
    },
    centre(positions: Positions, ids: ReadonlySet<string>) {
      const bounds = boundsOf(positions, ids)
      const { width, height } = viewportStore.getState()
      if (!bounds || !width) return
      const [wide, high] = [bounds.right - bounds.left, bounds.bottom - bounds.top]
      const zoom = within(
        Math.min(Math.min(CENTRE.width, width) / (wide + 340), Math.min(CENTRE.height, height) / (high + 180)),
        CENTRE.least,
        CENTRE.most,
      )
      void setCenter((bounds.left + bounds.right) / 2 + 112, (bounds.top + bounds.bottom) / 2 + 44, {
        zoom,
        duration: CENTRE.duration,
      })
    },
  }
}
