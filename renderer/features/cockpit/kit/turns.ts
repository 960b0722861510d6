import { flushSync } from 'react-dom'

interface Turn {
  place: Element
  fill(): void
}

const LONGEST_WAIT_MS = 100

/** The places that have come and are still empty. */
const waiting = new Set<Turn>()
let isLookPlanned = false
let isNextPlanned = false

function isInSight({ place }: Turn) {
  const { top, bottom } = place.getBoundingClientRect()
  return top <= window.innerHeight && bottom >= 0
}

function fill(turns: readonly Turn[]) {
  for (const turn of turns) waiting.delete(turn)
  flushSync(() => {
    for (const turn of turns) turn.fill()
  })
  if (!waiting.size || isNextPlanned) return
  isNextPlanned = true
  requestIdleCallback(
    () => {
      isNextPlanned = false
      // Somebody may have scrolled meanwhile.
      const next = [...waiting].find(isInSight) ?? [...waiting][0]
      if (next) fill([next])
    },
    { timeout: LONGEST_WAIT_MS },
  )
}

/**
 * Has a place filled: before the next frame if it is in sight, else when the page has nothing else to do, one place
 * after another. Returns how to give up the turn.
 */
export function takeTurn(place: Element, fillIt: () => void) {
  const turn = { place, fill: fillIt }
  waiting.add(turn)
  if (!isLookPlanned) {
    isLookPlanned = true
    // By then all that comes with it is there, and scrolled to where it was left.
    queueMicrotask(() => {
      isLookPlanned = false
      fill([...waiting].filter(isInSight))
    })
  }
  return () => void waiting.delete(turn)
}
