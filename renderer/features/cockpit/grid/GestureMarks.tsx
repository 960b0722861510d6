/*
 * Turns a gesture into the guide lines it meets and draws them over the canvas, in canvas pixels.
 */
import { computeAlignGuides, boxOf, type Guides } from '../logic/guides.ts'
import type { GridLayoutItem } from '../logic/layout.ts'
import type { Gesture } from './grid-props.ts'

export interface Marks extends Guides {
  intent: Gesture['intent']
  item: Pick<GridLayoutItem, 'i' | 'x' | 'y' | 'w' | 'h'>
}

/**
 * The widget in hand is left out of the others, else it would align with itself. Only five fields
 * of the item are kept, so the grid can compare old and new marks and skip a render when neither
 * cell nor lines changed.
 */
export function marksOf({ intent, item, layout, ...box }: Gesture, width: number, columns: number): Marks {
  const others = layout.filter(({ i }) => i !== item.i).map((other) => boxOf(other, width, columns, 10))
  const { i, x, y, w, h } = item
  return { intent, item: { i, x, y, w, h }, ...computeAlignGuides(box, others) }
}

/** The lines of other widgets that the one in hand meets. */
export function GestureMarks({ xs, ys }: Guides) {
  return (
    <div aria-hidden>
      {xs.map((left) => (
        <i
          key={`x${left}`}
          className="cockpit-guide cockpit-guide-across"
          style={{ transform: `translateX(${left}px)` }}
        />
      ))}
      {ys.map((top) => (
        <i key={`y${top}`} className="cockpit-guide" style={{ transform: `translateY(${top}px)` }} />
      ))}
    </div>
  )
}
