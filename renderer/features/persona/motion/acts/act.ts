import type { FairyPose } from '../pose.ts'
import { smoothstep } from '../easing.ts'

/** A short gesture over the mood. Its chance, from 0 to 1, stays the same for all of its frames. */
export interface FairyAct {
  label: string
  beats: number
  apply(progress: number, pose: FairyPose, variant: number): void
  /** Moves her on the screen, in pixels. */
  offset?(progress: number, width: number, height: number, variant: number): { dx: number; dy: number }
}

export const { abs, cos, exp, max, min, PI, sin } = Math
export const TURN = 2 * PI
export const ARMS = [0, 1, 2, 3] as const

/** Rises over the first part of a gesture and falls over the last. */
export const envelope = (p: number, rise: number, fall: number) =>
  smoothstep(min(1, p / rise)) * smoothstep(min(1, (1 - p) / fall))

type Lists = 'arms' | 'armSpin' | 'armLift' | 'armFold' | 'trails'
export const add = (pose: FairyPose, name: Lists, arm: number, value: number) =>
  void (pose[name][arm] = (pose[name][arm] ?? 0) + value)
export const addAll = (pose: FairyPose, name: Lists, value: number | ((arm: number) => number)) => {
  for (const arm of ARMS) add(pose, name, arm, typeof value === 'number' ? value : value(arm))
}
/** Even arms one way, odd ones the other. */
export const alternate = (arm: number) => (arm % 2 ? -1 : 1)

export const act = (label: string, beats: number, apply: FairyAct['apply'], offset?: FairyAct['offset']): FairyAct => ({
  label,
  beats,
  apply,
  ...(offset && { offset }),
})
