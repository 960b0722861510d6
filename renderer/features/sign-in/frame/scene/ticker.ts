import { easedShare } from './motion.ts'

const FRAME_MS = 1000 / 30
const LONGEST_STEP_S = 0.05
const AWAKE_MS = 20_000
const SIGNS_OF_LIFE = ['pointermove', 'pointerdown', 'keydown', 'focus'] as const

/**
 * Calls for a new picture while somebody is there. Without a sign of life the motion comes to rest, and a hidden page
 * has none: then nothing runs at all.
 */
export function startTicker(draw: (seconds: number) => void) {
  let frame = 0
  let last = 0
  let lastSign = performance.now()
  /** From 0, at rest, to 1. */
  let pace = 0

  const tick = (now: number) => {
    frame = requestAnimationFrame(tick)
    if (now - last < FRAME_MS - 4) return
    const seconds = Math.min((now - last) / 1000, LONGEST_STEP_S)
    last = now
    const isAwake = now - lastSign < AWAKE_MS
    pace += ((isAwake ? 1 : 0) - pace) * easedShare(0.03, seconds)
    draw(seconds * pace)
    if (!isAwake && pace < 0.01) rest()
  }
  const rest = () => {
    cancelAnimationFrame(frame)
    frame = 0
  }
  const wake = () => {
    lastSign = performance.now()
    if (frame || document.hidden) return
    last = lastSign
    frame = requestAnimationFrame(tick)
  }
  const followVisibility = () => (document.hidden ? rest() : wake())

  for (const sign of SIGNS_OF_LIFE) window.addEventListener(sign, wake, { passive: true })
  document.addEventListener('visibilitychange', followVisibility)
  wake()
  return () => {
    rest()
    for (const sign of SIGNS_OF_LIFE) window.removeEventListener(sign, wake)
    document.removeEventListener('visibilitychange', followVisibility)
  }
}
