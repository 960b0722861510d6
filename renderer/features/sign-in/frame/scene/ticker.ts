import { easedShare } from './motion.ts'

const LONGEST_STEP_S = 0.1
const AWAKE_MS = 20_000
const SIGNS_OF_LIFE = ['pointermove', 'pointerdown', 'keydown', 'focus'] as const

/**
 * Calls for a new picture while somebody is there. Without a sign of life the motion comes to rest, and a hidden page
 * has none: then nothing runs at all.
 */
export function startTicker(draw: (seconds: number) => void, framesPerSecond: number) {
  let timer: number | undefined
  let last = 0
  let lastSign = 0
  /** From 0, at rest, to 1. */
  let pace = 0

  // The screen's own rhythm would wake the page far more often than these slow lights need.
  const plan = () => (timer = window.setTimeout(tick, 1000 / framesPerSecond))
  const tick = () => {
    const now = performance.now()
    const seconds = Math.min((now - last) / 1000, LONGEST_STEP_S)
    last = now
    const isAwake = now - lastSign < AWAKE_MS
    pace += ((isAwake ? 1 : 0) - pace) * easedShare(0.03, seconds)
    draw(seconds * pace)
    if (isAwake || pace > 0.01) plan()
    else timer = undefined
  }
  const rest = () => {
    clearTimeout(timer)
    timer = undefined
  }
  const wake = () => {
    lastSign = performance.now()
    if (timer !== undefined || document.hidden) return
    last = lastSign
    plan()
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
