import { useLayoutEffect, type RefObject } from 'react'

const OFFSET = '--quillon-action-toast-offset'

/** The room that each bar takes at the bottom of the window: a panel with buttons may lie over a screen with some. */
const bars = new Map<Element, number>()

function apply() {
  // On the root it would have the style of the whole page worked out anew.
  const { style } = document.querySelector<HTMLElement>('[data-toasts]') ?? document.documentElement
  if (bars.size) style.setProperty(OFFSET, `${Math.max(...bars.values())}px`)
  else style.removeProperty(OFFSET)
}

/** Keeps the toasts above a bar at the bottom of the window, so that they never cover its buttons. */
export function useToastsAbove(bar: RefObject<HTMLElement | null>, isShown: boolean) {
  useLayoutEffect(() => {
    const element = bar.current
    if (!isShown || !element) return
    const measure = () => {
      const { top, height } = element.getBoundingClientRect()
      bars.set(element, height ? Math.max(0, window.innerHeight - top) : 0)
      apply()
    }
    // It tells of the first size too, as soon as the page has been laid out.
    const sizes = new ResizeObserver(measure)
    sizes.observe(element)
    if (element.previousElementSibling) sizes.observe(element.previousElementSibling)
    window.addEventListener('resize', measure)
    return () => {
      sizes.disconnect()
      window.removeEventListener('resize', measure)
      bars.delete(element)
      apply()
    }
  }, [bar, isShown])
}
