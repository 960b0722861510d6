/*
 * Plays gestures and moods frame by frame, as they would run at 60 frames a second, and measures
 * how far the picture moves. `apart` gives the largest single difference between two poses, with
 * angles and lengths measured in their own ways. Every sample starts from a fresh pose, so one
 * frame can't leak into the next. The last test checks the easing curve and the loader run on
 * their own.
 */
import { expect, it } from 'vitest'
import { turnBetween } from '../figure/vectors.ts'
import { cubicBezierEasing } from './easing.ts'
import { FAIRY_ACTS, fairyAct, type ActId } from './fairy-acts.ts'
import { applyMoodToPose, FAIRY_MOODS } from './moods.ts'
import { createFairyPose, FAIRY_BEAT, type FairyPose } from './pose.ts'
import { LOADER_SECONDS, sampleSpinKeyframe } from './spin.ts'

const ACTS = Object.keys(FAIRY_ACTS) as ActId[]
/**
 * Two on either side of 0.5, so both directions occur, and one in each quarter, so `armOf` gives
 * all four arms.
 */
const VARIANTS = [0.1, 0.35, 0.6, 0.9]
const FRAME = 1 / 60

/** All that the picture follows: angles by the shorter way round. */
const angles = ({ roll, pitch, yaw, armSpin }: FairyPose) => [roll, pitch, yaw, ...armSpin]
const lengths = ({ arms, armLift, armFold, closeness, depth }: FairyPose) => [
  ...arms,
  ...armLift,
  ...armFold,
  closeness,
  depth,
]
const apart = (a: FairyPose, b: FairyPose) =>
  Math.max(
    ...angles(a).map((angle, at) => Math.abs(turnBetween(angle, angles(b)[at]!))),
    ...lengths(a).map((length, at) => Math.abs(length - lengths(b)[at]!)),
  )

function poseAt(id: ActId, progress: number, variant: number) {
  const pose = createFairyPose()
  fairyAct(id).apply(progress, pose, variant)
  return pose
}

it('has 49 gestures, each of which begins and ends where she was, without a jump', () => {
  expect(ACTS).toHaveLength(49)
  const rest = createFairyPose()
  for (const id of ACTS)
    for (const variant of VARIANTS) {
      const { beats, offset } = fairyAct(id)
      // The progress made in one frame: a gesture of 5 beats lasts 3.1 seconds, or 186 frames, so
      // about 0.0054.
      const step = FRAME / (beats * FAIRY_BEAT)
      const place = (p: number) => offset?.(p, 1180, 760, variant) ?? { dx: 0, dy: 0 }
      expect(apart(poseAt(id, 0, variant), rest), `${id} begins`).toBeLessThan(0.02)
      expect(apart(poseAt(id, 1, variant), rest), `${id} ends`).toBeLessThan(0.05)
      for (const end of [0, 1]) expect(Math.hypot(place(end).dx, place(end).dy), `${id} stays`).toBeLessThan(1)
      // Stops one step early, so `p + step` doesn't run past the end.
      for (let p = 0; p < 1 - step; p += step) {
        const [from, to] = [place(p), place(p + step)]
        expect(Math.hypot(to.dx - from.dx, to.dy - from.dy), `${id} at ${p}`).toBeLessThan(26)
      }
    }
})

it('moves in every mood without trembling, and takes an unknown one for calm', () => {
  // Nineteen beats cover all three dances of `happy`, 18 beats together, and the return to the
  // first.
  for (const id of Object.keys(FAIRY_MOODS))
    for (let beats = 0; beats < 19; beats += FRAME / FAIRY_BEAT) {
      const [from, to] = [beats, beats + FRAME / FAIRY_BEAT].map((at) => applyMoodToPose(id, at, createFairyPose()))
      // A new dance of `happy` may start with the arms elsewhere, so that one frame is let off.
      const isNewSection = id === 'happy' && Math.floor(beats / 6) !== Math.floor((beats + FRAME / FAIRY_BEAT) / 6)
      if (!isNewSection) expect(apart(from!, to!), `${id} at ${beats}`).toBeLessThan(0.25)
    }
  const unknown = applyMoodToPose('smug', 3.3, createFairyPose())
  expect({ ...unknown, mood: 'calm' }).toEqual(applyMoodToPose('calm', 3.3, createFairyPose()))
  expect(unknown.mood).toBe('smug')
})

it('eases from exactly 0 to exactly 1 and never back, also where the quick way to solve it fails', () => {
  // Halfway along this curve the slope of x is only 0.075, so a step of the quick method lands far
  // outside and halving has to find the value.
  const ease = cubicBezierEasing(0.95, 0, 0.05, 1)
  const values = Array.from({ length: 101 }, (_, at) => ease(at / 100))
  expect([values[0], values[100]]).toEqual([0, 1])
  expect(values.every((value, at) => at === 0 || value >= values[at - 1]! - 1e-6)).toBe(true)
  // The fourth arm sets off after 0.24 seconds, so at 0.2 it is still at rest.
  expect(sampleSpinKeyframe(0.2, 3)).toEqual({ spin: 0, out: 0, scale: 1 })
  expect(sampleSpinKeyframe(LOADER_SECONDS, 3).spin).toBeCloseTo(-6 * Math.PI)
})
