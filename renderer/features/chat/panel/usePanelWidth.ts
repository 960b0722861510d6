import { useEffect, useRef, useState } from 'react'

/** Where the panel changes its shape. */
const STEPS = [360, 390, 430, 560]

/** Tells how wide the panel is, in steps: between them nothing is drawn anew. Unmeasured it has room for all. */
export function usePanelWidth() {
  const ref = useRef<HTMLDivElement>(null)
  const [least, setLeast] = useState<number>()
  useEffect(() => {
    const { current } = ref
    if (!current) return
    const observer = new ResizeObserver(([entry]) => {
      const width = Math.round(entry!.contentRect.width)
      if (width > 0) setLeast(STEPS.findLast((step) => width >= step) ?? 1)
    })
    observer.observe(current)
    return () => observer.disconnect()
  }, [])
  return { ref, isBelow: (width: (typeof STEPS)[number]) => least !== undefined && least < width }
}
