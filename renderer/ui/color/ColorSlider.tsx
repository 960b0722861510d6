import type { CSSProperties, KeyboardEvent, PointerEvent } from 'react'

interface Props {
  label: string
  now: number
  max: number
  className: string
  style?: CSSProperties
  /** Where the thumb stands, from 0 to 1, and its colour. */
  x: number
  y?: number
  color: string
  /** Gets the point of a press or drag, from 0 to 1 on both axes. */
  onPoint(x: number, y: number): void
  /** Gets what an arrow key moves, from -1 to 1 on both axes. */
  onStep(x: number, y: number): void
}

const STEPS: Record<string, [number, number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

const within = (at: number, start: number, length: number) => Math.min(1, Math.max(0, (at - start) / length))

/** An area in which one point is dragged, or moved with the arrow keys: ten times as far with Shift. */
export function ColorSlider({ label, now, max, className, style, x, y = 0.5, color, onPoint, onStep }: Props) {
  const drag = (event: PointerEvent<HTMLElement>) => {
    event.preventDefault()
    const area = event.currentTarget
    area.focus()
    area.setPointerCapture(event.pointerId)
    const point = ({ clientX, clientY }: { clientX: number; clientY: number }) => {
      const { left, top, width, height } = area.getBoundingClientRect()
      onPoint(within(clientX, left, width), within(clientY, top, height))
    }
    point(event)
    const dragging = new AbortController()
    window.addEventListener('pointermove', point, { signal: dragging.signal })
    window.addEventListener('pointerup', () => dragging.abort(), { once: true })
  }
  const step = (event: KeyboardEvent) => {
    const direction = STEPS[event.key]
    if (!direction) return
    event.preventDefault()
    const far = event.shiftKey ? 0.1 : 0.01
    onStep(direction[0] * far, direction[1] * far)
  }
  return (
    <div
      role="slider"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={max}
      aria-valuenow={Math.round(now)}
      className={`relative touch-none ${className}`}
      style={style}
      onPointerDown={drag}
      onKeyDown={step}
    >
      <span className="quillon-color-thumb" style={{ left: `${x * 100}%`, top: `${y * 100}%`, background: color }} />
    </div>
  )
}
