import { useLayoutEffect, type RefObject } from 'react'

const OFFSET = '--quillon-action-toast-offset'

/** Keeps the toasts above a bar at the bottom of the window, so that they never cover its buttons. */
export function useToastsAbove(bar: RefObject<HTMLElement | null>, isShown: boolean) {
  useLayoutEffect(() => {
    const element = bar.current
    if (!isShown || !element) return
    const { style } = document.documentElement
    const measure = () => {
      const { top, height } = element.getBoundingClientRect()
      style.setProperty(OFFSET, `${height ? Math.max(0, window.innerHeight - top) : 0}px`)
    }
    measure()
    const sizes = new ResizeObserver(measure)
    sizes.observe(element)
    if (element.previousElementSibling) sizes.observe(element.previousElementSibling)
    window.addEventListener('resize', measure)
    return () => {
      sizes.disconnect()
      window.removeEventListener('resize', measure)
      style.removeProperty(OFFSET)
    }
  }, [bar, isShown])
}
