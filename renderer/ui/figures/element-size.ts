import { useEffect, useState } from 'react'

/** The inner size of an element, for what is drawn to measure. The first value goes to its `ref`. */
export function useElementSize<Watched extends HTMLElement = HTMLDivElement>() {
  const [element, attach] = useState<Watched | null>(null)
  const [size, setSize] = useState({ w: 0, h: 0 })
  useEffect(() => {
    if (!element || typeof ResizeObserver === 'undefined') return
    const measure = () => {
      const next = { w: element.clientWidth, h: element.clientHeight }
      setSize((before) => (before.w === next.w && before.h === next.h ? before : next))
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    return () => observer.disconnect()
  }, [element])
  return [attach, size, element] as const
}
