import { useRef, type KeyboardEvent, type PointerEvent } from 'react'

interface Props {
  label: string
  /** The way it moves: `x` for a line between left and right. */
  axis: 'x' | 'y'
  /** Missing where there is no size yet to tell. */
  value?: { now: number; min: number; max: number }
  /** The pointer goes down here, on the axis. */
  onStart(at: number): void
  onDrag(at: number): void
  onEnd?(at: number): void
  /** Takes the keys that change the size; tells whether it knew one. */
  onKey(key: string): boolean
  onReset(): void
  className?: string
}

/** A line that can be dragged, moved with the arrows, and set back with a double click. */
export function ResizeHandle({ label, axis, value, onStart, onDrag, onEnd, onKey, onReset, className = '' }: Props) {
  const isDragging = useRef(false)
  const at = (event: PointerEvent) => (axis === 'x' ? event.clientX : event.clientY)
  const end = (event: PointerEvent) => {
    if (!isDragging.current) return
    isDragging.current = false
    onEnd?.(at(event))
  }
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- a separator that can be moved is a control
    <div
      role="separator"
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- and so it is reached with Tab
      tabIndex={0}
      aria-label={label}
      aria-orientation={axis === 'x' ? 'vertical' : 'horizontal'}
      aria-valuenow={value?.now}
      aria-valuemin={value?.min}
      aria-valuemax={value?.max}
      onPointerDown={(event) => {
        if (event.button !== 0) return
        event.preventDefault()
        event.currentTarget.focus()
        // Whatever lies under the pointer meanwhile neither hears of it nor changes the cursor.
        event.currentTarget.setPointerCapture(event.pointerId)
        isDragging.current = true
        onStart(at(event))
      }}
      onPointerMove={(event) => {
        if (isDragging.current) onDrag(at(event))
      }}
      onPointerUp={end}
      onLostPointerCapture={end}
      onDoubleClick={onReset}
      onKeyDown={(event: KeyboardEvent) => {
        if (!onKey(event.key)) return
        event.preventDefault()
        event.stopPropagation()
      }}
      className={`relative z-1 shrink-0 touch-none bg-line transition-colors duration-100 before:absolute hover:bg-accent focus-visible:bg-accent ${axis === 'x' ? 'w-px cursor-col-resize before:-inset-x-1 before:inset-y-0' : 'h-px cursor-row-resize before:inset-x-0 before:-inset-y-1'} ${className}`}
    />
  )
}
