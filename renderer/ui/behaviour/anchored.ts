import { useEffect, useEffectEvent, useLayoutEffect, useState, type RefObject } from 'react'

/** Pixels; what is undefined is left open. */
type Place = Partial<Record<'left' | 'top' | 'bottom' | 'width' | 'maxHeight', number | undefined>>

function moveTo(element: HTMLElement, place: Place) {
  for (const [name, px] of Object.entries(place)) element.style[name as keyof Place] = px === undefined ? '' : `${px}px`
}

/**
 * Keeps what floats beside its anchor, also after scrolling and resizing. It writes the style itself: a long list
 * is not drawn again for each step of a scroll.
 */
export function useAnchored(
  floating: RefObject<HTMLElement | null>,
  anchor: RefObject<HTMLElement | null>,
  placeBeside: (anchor: DOMRect, floating: HTMLElement) => Place,
) {
  const update = useEffectEvent(() => {
    if (!anchor.current || !floating.current) return
    moveTo(floating.current, placeBeside(anchor.current.getBoundingClientRect(), floating.current))
  })
  useLayoutEffect(() => {
    update()
    const listening = new AbortController()
    const options = { capture: true, passive: true, signal: listening.signal }
    window.addEventListener('scroll', () => update(), options)
    window.addEventListener('resize', () => update(), options)
    // The dialog that holds the anchor may still be growing into its place.
    window.addEventListener('animationend', () => update(), options)
    return () => listening.abort()
  }, [])
}

/** The classes of a dropdown: it opens from the frame after it was drawn, so that its transition runs. */
export function useDropdownClass(closing = false) {
  const [entered, setEntered] = useState(false)
  useEffect(() => {
    const frame = requestAnimationFrame(() => setEntered(true))
    return () => cancelAnimationFrame(frame)
  }, [])
  return `quillon-dropdown ${entered && !closing ? 'quillon-dropdown-open' : 'quillon-dropdown-closed'}`
}

/** Calls `onPress` for a press that lands on none of the given elements. */
export function useOutsidePress(inside: RefObject<HTMLElement | null>[], onPress: () => void) {
  const press = useEffectEvent((event: Event) => {
    if (!inside.some(({ current }) => current?.contains(event.target as Node))) onPress()
  })
  useEffect(() => {
    const listener = (event: Event) => press(event)
    document.addEventListener('pointerdown', listener, { capture: true })
    return () => document.removeEventListener('pointerdown', listener, { capture: true })
  }, [])
}
