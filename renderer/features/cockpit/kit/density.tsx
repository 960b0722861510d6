import { createContext, use, useLayoutEffect, useRef, useState, type ReactNode } from 'react'
import { takeTurn } from './turns.ts'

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

/** Also where nothing can be measured: in a part of the page that isn't shown. */
const UNMEASURED: WidgetSize = { density: 'md', isShort: false, height: 0, width: 0 }
/** What the widget around is called, for whoever must say that it failed. */
export const WidgetNameContext = createContext('')
/** Whether the frame around says the name already, as it does while it is arranged: once is enough. */
export const IsWidgetNamedContext = createContext(false)

const WidgetSizeContext = createContext(UNMEASURED)

const sizeOf = ({ clientWidth: width, clientHeight: height }: HTMLElement): WidgetSize =>
  width || height
    ? { density: densityFromSize(width, height), isShort: height <= SHORT_WIDGET_HEIGHT, height, width }
    : UNMEASURED

/**
 * Fills the body of a widget when its turn comes, and tells everything in it how much room there is. That is known
 * before anything is drawn in it: else most widgets would be made twice.
 */
export function WidgetDensityProvider({ children }: { children: ReactNode }) {
  const body = useRef<HTMLDivElement>(null)
  const [size, setSize] = useState<WidgetSize>()
  useLayoutEffect(() => {
    const element = body.current!
    const measure = () => {
      const next = sizeOf(element)
      setSize((before) => (before?.width === next.width && before.height === next.height ? before : next))
    }
    const observer = new ResizeObserver(measure)
    const leave = takeTurn(element, () => {
      measure()
      observer.observe(element)
    })
    return () => {
      leave()
      observer.disconnect()
    }
  }, [])
  return (
    <WidgetSizeContext value={size ?? UNMEASURED}>
      <div
        ref={body}
        data-density={size?.density}
        data-short={size?.isShort ? '' : undefined}
        className="cockpit-widget-content relative flex min-h-0 flex-1 flex-col"
      >
        {size && children}
      </div>
    </WidgetSizeContext>
  )
}

export const useWidgetDensity = () => use(WidgetSizeContext).density
export const useWidgetHeight = () => use(WidgetSizeContext).height
export const useWidgetWidth = () => use(WidgetSizeContext).width
