/*
 * Draws gestures that swing to and fro. Each takes its progress `p`, where 0 is the start and 1
 * the end, and adds sine waves to the pose it is given, so a mood already there shows through.
 * Most waves are scaled by `envelope` or by what is left of the gesture, because a wave that isn't
 * at zero at either end would make her jump. Some also read the chance `v`, which settles how
 * often and how strongly they swing.
 */
import { fraction, strengthOf } from '../easing.ts'
import { abs, act, add, addAll, alternate, ARMS, envelope, max, PI, sin, TURN, type FairyAct } from './act.ts'

/**
 * Zero at both ends when `cycles` is a whole or half number; other counts need a fade at the end.
 */
const waves = (p: number, cycles: number) => sin(TURN * p * cycles)
/** As often as the chance says. */
const times = (v: number, least: number) => least + Math.round(fraction(v * 5))

export const OSCILLATIONS = {
  shiver: act('frisson', 2, (p, pose) => {
    const left = 1 - p
    // `entries` gives the arm first, so arm 0 shivers 11 times and arm 3 12 times, out of step
    // with each other.
    for (const [arm, cycles] of [11, 13, 9, 12].entries()) add(pose, 'armFold', arm, 0.16 * left * waves(p, cycles))
    pose.roll += 0.06 * left * waves(p, 7)
    pose.closeness -= 0.04 * left * envelope(p, 0.1, 0.1)
  }),
  'frisson-queue': act('le frisson de queue', 2.5, (p, pose) => {
    const env = envelope(p, 0.1, 0.3)
    for (const arm of [2, 3]) add(pose, 'armFold', arm, 0.2 * env * waves(p, 10))
    addAll(pose, 'trails', 0.4 * env)
    pose.shimmer = max(pose.shimmer, 0.7 * env)
  }),
  flap: act('battement alterné', 5, (p, pose) => {
    const env = envelope(p, 0.1, 0.1)
    // Odd arms run half a cycle behind and `max` cuts the lower half, so one pair beats while the
    // other rests.
    addAll(pose, 'arms', (arm) => 0.6 * env * max(0, sin(TURN * p * 4 + (arm % 2 ? PI : 0))))
    pose.closeness += 0.08 * env * abs(waves(p, 4))
  }),
  lost: act('elle se sent perdue', 9, (p, pose) => {
    const env = envelope(p, 0.1, 0.12)
    // After 2.2 cycles the sine still stands at about 0.95, so only the envelope can bring her
    // head back.
    pose.yaw += 0.62 * env * waves(p, 2.2)
    addAll(pose, 'arms', -0.14 * env)
    pose.pitch += 0.1 * env
  }),
  nod: act('elle acquiesce', 2.5, (p, pose, v) => {
    pose.pitch += 0.46 * strengthOf(v) * envelope(p, 0.12, 0.2) * max(0, waves(p, times(v, 2)))
  }),
  shake: act('elle fait non', 2.5, (p, pose, v) => {
    // For `v` = 0.6 this makes 2.5 swings: the half one ends at zero too, on the side where she
    // began.
    pose.yaw += 0.6 * strengthOf(v) * envelope(p, 0.12, 0.2) * waves(p, times(v, 2) + 0.5)
  }),
  applaudissement: act('l’applaudissement', 3, (p, pose) => {
    const clap = max(0, waves(p, 5)) ** 4 * envelope(p, 0.08, 0.12)
    for (const arm of [0, 1]) {
      add(pose, 'arms', arm, 0.4 * envelope(p, 0.08, 0.12))
      add(pose, 'armFold', arm, 0.5 * clap * alternate(arm))
    }
    pose.shimmer = max(pose.shimmer, clap)
  }),
  typing: act('posture d’écriture', 8, (p, pose) => {
    const env = envelope(p, 0.08, 0.1)
    for (const arm of [0, 1]) add(pose, 'arms', arm, 0.34 * env * abs(sin(TURN * p * 9 + (arm * PI) / 2)))
    pose.pitch += 0.42 * env
  }),
  ruban: act(
    'le ruban de gymnaste',
    8,
    (p, pose) => {
      const env = envelope(p, 0.12, 0.14)
      addAll(pose, 'trails', 1.2 * env)
      for (const arm of ARMS) add(pose, 'arms', arm, 0.3 * env * sin(TURN * p * 2 + (arm * PI) / 2))
      pose.roll += 0.3 * env * waves(p, 2)
    },
    (p, width, height) => {
      // The cosine below starts at 1, so the radius must grow from 0 and shrink back to it. In a
      // window of 1180 by 760 it reaches about 129 halfway.
      const radius = 0.17 * Math.min(width, height) * sin(PI * p)
      return { dx: radius * waves(p, 2), dy: 0.72 * radius * Math.cos(TURN * p * 2) }
    },
  ),
} satisfies Record<string, FairyAct>
