import { useLayoutEffect, useState } from 'react'

/** The widest gap between what stands side by side in a bar: the room that nothing takes. */
function freeRoom(bar: Element) {
  const places = [...bar.children].map((part) => part.getBoundingClientRect()).filter(({ width }) => width > 0)
  return Math.max(0, ...places.slice(1).map(({ left }, at) => left - places[at]!.right))
}

/** What a part takes besides its own width: without it the part would come and go for ever. */
const AROUND = 24

/**
 * Whether a window's bar has that much room for one more part. The part goes before the names and tools beside it get
 * narrower: `own` is it, which takes of the room while it shows.
 */
export function useBarRoom(bar: Element | null, own: { current: HTMLElement | null }, wanted: number) {
  const [hasRoom, setHasRoom] = useState(false)
  useLayoutEffect(() => {
    if (!bar) return
    const measure = () =>
      setHasRoom((had) => freeRoom(bar) + (own.current?.offsetWidth ?? 0) >= (had ? wanted - AROUND : wanted))
    const sizes = new ResizeObserver(measure)
    const watch = () => {
      sizes.observe(bar)
      for (const part of bar.children) sizes.observe(part)
    }
    const parts = new MutationObserver(watch)
    parts.observe(bar, { childList: true })
    watch()
    return () => {
      sizes.disconnect()
      parts.disconnect()
    }
  }, [bar, own, wanted])
  return hasRoom
}
