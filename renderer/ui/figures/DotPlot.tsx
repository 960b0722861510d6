import { useEffect, useState, type PointerEvent, type ReactNode } from 'react'
import { hueStyle, type Hue } from '../format/hues.ts'
import { ChartTooltip } from './ChartTooltip.tsx'
import { tokenColour, withAlpha } from './colours.ts'
import { useElementSize } from './element-size.ts'

export interface PlotDot {
  id: string
  /** In percent of the plot. */
  left: number
  top: number
  hue: Hue
  /** Larger, and with a ring. */
  isMarked: boolean
}

const REACH = 36

/** The dot that a pointer means: the nearest, unless none is near. */
export function nearestDot<Dot extends PlotDot>(dots: readonly Dot[], w: number, h: number, x: number, y: number) {
  let found: Dot | null = null
  let least = REACH ** 2 + 0.001
  for (const dot of dots) {
    const distance = ((dot.left / 100) * w - x) ** 2 + ((dot.top / 100) * h - y) ** 2
    if (distance < least) {
      found = dot
      least = distance
    }
  }
  return found
}

function draw(canvas: HTMLCanvasElement, dots: readonly PlotDot[], w: number, h: number) {
  const scale = window.devicePixelRatio || 1
  canvas.width = Math.round(w * scale)
  canvas.height = Math.round(h * scale)
  const context = canvas.getContext('2d')
  if (!context) return
  context.scale(scale, scale)
  const disc = (x: number, y: number, radius: number, colour: string) => {
    context.beginPath()
    context.arc(x, y, radius, 0, 2 * Math.PI)
    context.fillStyle = colour
    context.fill()
  }
  for (const { left, top, hue, isMarked } of dots) {
    const [x, y, colour] = [(left / 100) * w, (top / 100) * h, tokenColour(hue)]
    if (isMarked) disc(x, y, 6, withAlpha(colour, 0.25))
    disc(x, y, isMarked ? 4 : 3, withAlpha(colour, isMarked ? 1 : 0.7))
  }
}

interface Props<Dot> {
  label: string
  /** Later ones lie on top. */
  dots: readonly Dot[]
  tipOf(dot: Dot): { title: string; value: string; sub?: string }
  /** Lines and bands behind the dots. */
  children?: ReactNode
}

/** As many dots as there are, on one canvas: as elements a thousand stop the pointer. */
export function DotPlot<Dot extends PlotDot>({ label, dots, tipOf, children }: Props<Dot>) {
  const [attach, { w, h }] = useElementSize()
  const [canvas, setCanvas] = useState<HTMLCanvasElement | null>(null)
  const [pointed, setPointed] = useState<Dot | null>(null)
  useEffect(() => {
    if (canvas && w > 0 && h > 0) draw(canvas, dots, w, h)
  }, [canvas, dots, w, h])
  const point = (event: PointerEvent<HTMLElement>) => {
    const { left, top } = event.currentTarget.getBoundingClientRect()
    if (w > 0 && h > 0) setPointed(nearestDot(dots, w, h, event.clientX - left, event.clientY - top))
  }
  // Another answer may lack the dot.
  const shown = pointed && dots.includes(pointed) ? pointed : null
  const [x, y] = shown ? [(shown.left / 100) * w, (shown.top / 100) * h] : [0, 0]
  return (
    <div
      ref={attach}
      role="img"
      aria-label={label}
      onPointerMove={point}
      onPointerLeave={() => setPointed(null)}
      className="relative min-h-16 flex-1 animate-fade-in rounded-sm border border-line"
    >
      {children}
      <canvas
        ref={setCanvas}
        className={`absolute inset-0 size-full transition-opacity ${shown ? 'opacity-30' : ''}`}
      />
      {shown && (
        <>
          <i className="absolute inset-y-0 border-l border-dashed border-line-strong" style={{ left: x }} />
          <i className="absolute inset-x-0 border-t border-dashed border-line-strong" style={{ top: y }} />
          <i
            className="absolute size-3 -translate-1/2 rounded-full bg-(--hue) ring-3 ring-(--hue)/30"
            style={{ ...hueStyle(shown.hue), left: x, top: y }}
          />
          <ChartTooltip tip={{ x, y, ...tipOf(shown) }} frameW={w} clampWidth={200} />
        </>
      )}
    </div>
  )
}

interface MarkProps {
  hue: Hue
  label: string
  /** In percent, from the left or from the top. */
  at: number
  isVertical?: boolean
}

const held = (at: number) => Math.min(94, Math.max(6, at))

/** A dashed line with its name, which never leaves the plot. */
export const PlotMark = ({ hue, label, at, isVertical = false }: MarkProps) => (
  <span style={hueStyle(hue)} className="text-2xs leading-3 text-(--hue)">
    <i
      className={`absolute border-dashed border-(--hue)/60 ${isVertical ? 'inset-y-0 border-l-2' : 'inset-x-0 border-t-2'}`}
      style={isVertical ? { left: `${at}%` } : { top: `${at}%` }}
    />
    <span
      className={`absolute z-1 rounded-xs bg-surface/90 px-1 ${isVertical ? 'top-0.5 -translate-x-1/2' : 'right-0.5 -translate-y-1/2'}`}
      style={isVertical ? { left: `${held(at)}%` } : { top: `${held(at)}%` }}
    >
      {label}
    </span>
  </span>
)
