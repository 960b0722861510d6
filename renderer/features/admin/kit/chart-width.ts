import { useState } from 'react'

/**
 * How wide a chart may be drawn; 0 while it is out of sight, since its frame leaves out what nobody sees. Asked for its
 * width, the browser would lay it out all the same: it tells by itself.
 */
export function useChartWidth() {
  const [width, setWidth] = useState(0)
  const attach = (element: HTMLElement | null) => {
    if (!element) return
    const sizes = new ResizeObserver(([entry]) => setWidth(entry!.contentRect.width))
    sizes.observe(element)
    return () => sizes.disconnect()
  }
  return [attach, width] as const
}
