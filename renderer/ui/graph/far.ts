import { createContext, use, useState } from 'react'

/** Whether a canvas shows its nodes from so far that only their names can be read. */
export const FarContext = createContext(false)

/** How high the nodes of steps, cards and the like were when they were last measured. */
export const drawnHeights = new WeakMap<object, number>()

/**
 * Most of what a canvas takes to open is drawing what nobody can read from afar. A node that is first seen from there, and
 * of which the height is known, needs only its name: this answers that height then. Seen from near it is drawn whole, and
 * stays so.
 */
export function useSketchedHeight(subject: object): number | undefined {
  const [isWhole, setWhole] = useState(false)
  const height = isWhole ? undefined : drawnHeights.get(subject)
  const isSketched = height !== undefined && use(FarContext)
  if (!isWhole && !isSketched) setWhole(true)
  return isSketched ? height : undefined
}
