/*
 * Works out where an arm is at a given second of the loading run. The time is shifted by the arm's
 * delay, turned into a share of the run and looked up between two key frames, whose values are
 * blended with the easing of the earlier one. Before its start an arm is at rest, and after its
 * end it keeps the last frame.
 */
import { cubicBezierEasing } from './easing.ts'

const start = cubicBezierEasing(0.22, 0.9, 0.3, 1)
const cruise = cubicBezierEasing(0.45, 0.04, 0.55, 0.96)
const linear = (t: number) => t

interface Key {
  at: number
  /** Degrees. */
  rot: number
  out: number
  scale: number
  ease: (t: number) => number
}

/** Three turns around the heart, as the program's own loading sign makes them. */
const FAIRY_SPIN_KEYFRAMES: readonly Key[] = [
  { at: 0, rot: 0, out: 0, scale: 1, ease: start },
  { at: 0.02, rot: 0, out: 0, scale: 1, ease: start },
  { at: 0.14, rot: -32, out: 1, scale: 1.032, ease: cubicBezierEasing(0.42, 0, 0.58, 1) },
  { at: 0.3, rot: -302, out: 1, scale: 1.028, ease: cruise },
  { at: 0.46, rot: -578, out: 1, scale: 1.024, ease: cruise },
  { at: 0.62, rot: -832, out: 1, scale: 1.018, ease: cubicBezierEasing(0.38, 0, 0.32, 1) },
  { at: 0.78, rot: -1004, out: 0.38, scale: 1.01, ease: cubicBezierEasing(0.24, 0.78, 0.32, 1) },
  { at: 0.9, rot: -1054, out: 0.16, scale: 1.004, ease: cubicBezierEasing(0.18, 0.88, 0.24, 1) },
  { at: 1, rot: -1080, out: 0, scale: 1, ease: linear },
]
const RUN_SECONDS = 3.72
const ARM_DELAY = 0.08
/**
 * The last arm starts 0.24 seconds late, so all four are done after 3.96.
 */
export const LOADER_SECONDS = RUN_SECONDS + 3 * ARM_DELAY

/** Where one arm is in the run; each starts a little after the one before. */
export function sampleSpinKeyframe(seconds: number, arm: number) {
  const local = seconds - arm * ARM_DELAY
  if (local <= 0) return { spin: 0, out: 0, scale: 1 }
  const along = Math.min(1, local / RUN_SECONDS)
  // Skipping row 0 means there is always a row before the one found, and as `along` is at most 1,
  // the last row always matches. Arm 1 at 2 seconds is at 1.92 / 3.72, about 0.516, between the
  // rows at 0.46 and 0.62.
  const next = FAIRY_SPIN_KEYFRAMES.findIndex(({ at }, row) => row > 0 && along <= at)
  const [from, to] = [FAIRY_SPIN_KEYFRAMES[next - 1]!, FAIRY_SPIN_KEYFRAMES[next]!]
  const eased = from.ease((along - from.at) / (to.at - from.at))
  const between = (name: 'rot' | 'out' | 'scale') => from[name] + (to[name] - from[name]) * eased
  return { spin: (between('rot') * Math.PI) / 180, out: between('out'), scale: between('scale') }
}
