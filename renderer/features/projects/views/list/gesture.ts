interface Point {
  x: number
  y: number
}

/** How far a press has to move before it drags. */
const SLOP = 8
/** How near to the edge of the rows it scrolls them, and how fast at the edge itself. */
const ZONE = 40
const HEAD = 32
const PIXELS_A_SECOND = 1800
const LONGEST_FRAME_MS = 100

interface Drag {
  /** The part of the list that scrolls. */
  scroller: HTMLElement
  onStart(): void
  /** Once a frame: also scrolling brings other rows under the pointer. */
  onFrame(point: Point): void
  onDrop(): void
  /** After a drop too, and when nothing was dragged. */
  onEnd(): void
}

function scrollAtEdge(scroller: HTMLElement, y: number, ms: number) {
  const { top, bottom } = scroller.getBoundingClientRect()
  const near = (distance: number) => (Math.min(ZONE, Math.max(0, ZONE - distance)) / ZONE) ** 2
  scroller.scrollTop +=
    ((near(bottom - y) - near(y - top - HEAD)) * PIXELS_A_SECOND * Math.min(ms, LONGEST_FRAME_MS)) / 1000
}

/** The click that ends a drag opens nothing. */
function dropClick() {
  const listening = new AbortController()
  addEventListener('click', (event) => event.stopImmediatePropagation(), { capture: true, signal: listening.signal })
  setTimeout(() => listening.abort())
}

/** Follows a press on a handle until it is let go. Escape, and whatever takes the pointer away, call it off. */
export function followDrag(press: { clientX: number; clientY: number }, drag: Drag) {
  const from = { x: press.clientX, y: press.clientY }
  let at = from
  let last = 0
  let frame = 0
  const listening = new AbortController()
  const options = { capture: true, signal: listening.signal }
  const end = () => {
    listening.abort()
    cancelAnimationFrame(frame)
    drag.onEnd()
  }
  const look = (now: number) => {
    if (last) scrollAtEdge(drag.scroller, at.y, now - last)
    last = now
    drag.onFrame(at)
    frame = requestAnimationFrame(look)
  }
  const move = ({ clientX, clientY }: PointerEvent) => {
    at = { x: clientX, y: clientY }
    if (frame || Math.hypot(at.x - from.x, at.y - from.y) < SLOP) return
    drag.onStart()
    frame = requestAnimationFrame(look)
  }
  addEventListener('pointermove', move, options)
  addEventListener(
    'pointerup',
    (event) => {
      if (frame) {
        dropClick()
        // The last frame may be a while ago.
        drag.onFrame({ x: event.clientX, y: event.clientY })
        drag.onDrop()
      }
      end()
    },
    options,
  )
  addEventListener('pointercancel', end, options)
  addEventListener('blur', ({ target }) => target === window && end(), options)
  addEventListener(
    'keydown',
    (event) => {
      if (event.key !== 'Escape') return
      event.preventDefault()
      event.stopImmediatePropagation()
      end()
    },
    options,
  )
}
