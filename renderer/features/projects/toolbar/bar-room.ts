import { useLayoutEffect, useState } from 'react'

/** The widest gap between what stands side by side in a bar: the room that nothing takes. */
function freeRoom(bar: Element) {
  const places = [...bar.children].map((part) => part.getBoundingClientRect()).filter(({ width }) => width > 0)
  return Math.max(0, ...places.slice(1).map(({ left }, at) => left - places[at]!.right))
}

/** How much of the names beside it is cut off: they would need the room. */
const cutOff = (bar: Element) =>
  [...bar.querySelectorAll('.truncate')].reduce((sum, name) => sum + name.scrollWidth - name.clientWidth, 0)

/**
 * Whether a window's bar has that much room for one more part. The part goes before the names and tools beside it get
 * narrower: `own` is it, which takes of the room while it shows.
 */
export function useBarRoom(bar: Element | null, own: { current: HTMLElement | null }, wanted: number) {
  const [hasRoom, setHasRoom] = useState(false)
  useLayoutEffect(() => {
    if (!bar) return
    /** A name that is too long for any bar is cut off without the part too. */
    let cutAnyway = 0
    /** Room that once wasn't enough won't be tried again: the part would come and go for ever. */
    let tooLittle = wanted - 1
    let room = 0
    let width = 0
    const measure = () => {
      // In a wider window it may be enough.
      if (bar.clientWidth > width) tooLittle = wanted - 1
      width = bar.clientWidth
      if (own.current) {
        if (cutOff(bar) <= cutAnyway) return
        tooLittle = Math.max(tooLittle, room)
        return setHasRoom(false)
      }
      cutAnyway = cutOff(bar)
      room = freeRoom(bar)
      setHasRoom(room > tooLittle)
    }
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
