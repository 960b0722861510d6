const ALL_MS = 600
const ONE_MS = 220
const STEP_MS = 30
/** More at once would each take a layer of the graphics memory. */
const MOST = 60

const KEYFRAMES = [{ opacity: 0, translate: '0 4px' }, {}]
const CURVE = 'cubic-bezier(0.2, 0.8, 0.2, 1)'

/**
 * Rows, cards or dots that come into sight one after the other, all within 600 ms however many they are:
 *
 *     <ul ref={fadeIn}>{rows}</ul>
 *
 * Only those that are there from the start: what scrolling or an event brings later is there at once. Whatever else has
 * taken their place gets a key of its own to fade in again.
 */
export function fadeIn(holder: Element | null) {
  if (!holder || matchMedia('(prefers-reduced-motion: reduce)').matches) return
  const parts = holder.childElementCount > MOST ? [holder] : [...holder.children]
  const step = Math.min(STEP_MS, (ALL_MS - ONE_MS) / parts.length)
  for (const [at, part] of parts.entries())
    part.animate(KEYFRAMES, { duration: ONE_MS, delay: at * step, easing: CURVE, fill: 'backwards' })
}
