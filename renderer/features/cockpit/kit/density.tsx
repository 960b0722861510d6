import { createContext, use, useLayoutEffect, useRef, useState, type ReactNode } from 'react'

/** How much room a widget has; the dimension that is shorter of it decides. */
export type WidgetDensity = 'xs' | 'sm' | 'md' | 'lg'

interface WidgetSize {
  density: WidgetDensity
  isShort: boolean
  height: number
  width: number
}

const SHORT_WIDGET_HEIGHT = 270

export function densityFromSize(width: number, height: number): WidgetDensity {
  if (width <= 230 || height <= 150) return 'xs'
  if (width <= 380 || height <= 230) return 'sm'
  return width <= 560 || height <= 340 ? 'md' : 'lg'
}

export const isXsDensity = (density: WidgetDensity) => density === 'xs'
export const isCompactDensity = (density: WidgetDensity) => density === 'xs' || density === 'sm'

const UNMEASURED: WidgetSize = { density: 'md', isShort: false, height: 0, width: 0 }
const WidgetSizeContext = createContext(UNMEASURED)

const sizeOf = (width: number, height: number): WidgetSize => ({
  density: densityFromSize(width, height),
  isShort: height <= SHORT_WIDGET_HEIGHT,
  height,
  width,
})

/** Fills the body of a widget, and tells everything in it how much room there is. */
export function WidgetDensityProvider({ children }: { children: ReactNode }) {
  const body = useRef<HTMLDivElement>(null)
  const [size, setSize] = useState(UNMEASURED)
  useLayoutEffect(() => {
    const element = body.current
    if (!element || typeof ResizeObserver === 'undefined') return
    const measure = () => {
      const next = sizeOf(element.clientWidth, element.clientHeight)
      setSize((before) => (before.width === next.width && before.height === next.height ? before : next))
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    return () => observer.disconnect()
  }, [])
  return (
    <WidgetSizeContext value={size}>
      <div
        ref={body}
        data-density={size.density}
        data-short={size.isShort ? '' : undefined}
        className="cockpit-widget-content relative flex min-h-0 flex-1 flex-col"
      >
        {children}
      </div>
    </WidgetSizeContext>
  )
}

export const useWidgetDensity = () => use(WidgetSizeContext).density
export const useWidgetHeight = () => use(WidgetSizeContext).height
export const useWidgetWidth = () => use(WidgetSizeContext).width
