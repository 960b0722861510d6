/*
 * Gestures that swell, hold and fade. Every change to the pose is multiplied by an `envelope`,
 * which is 0 at both ends, so a gesture blends into the mood and leaves nothing behind; sines
 * inside it give waving, shaking or swaying. The chance `v` picks arm, side or strength and must
 * stay the same through all frames, or she would change arms midway. Where a gesture also moves
 * her on the screen, that path returns to 0 by itself.
 */
import { armOf, fraction, sideOf, strengthOf } from '../easing.ts'
import { act, add, addAll, alternate, ARMS, envelope, max, min, PI, sin, TURN, type FairyAct } from './act.ts'

/** One arm is at work, the others draw in a little. */
const others = (arm: number, value: (other: number) => number) => (other: number) => (other === arm ? 0 : value(other))
/** The arm in front, at her left or right. */
const frontArm = (variant: number) => (variant < 0.5 ? 0 : 1)

export const ENVELOPES = {
  wave: act('coucou', 4, (p, pose, v) => {
    // Full strength from p = 0.18 to 0.82.
    const [env, arm] = [envelope(p, 0.18, 0.18), armOf(v)]
    add(pose, 'armLift', arm, strengthOf(v) * env)
    // `Math.round` keeps the number of swings whole, so that the sine is at 0 again at the end. If
    // `fraction` gives 0.5, the arm swings 3 + 1 = 4 times.
    add(pose, 'armFold', arm, 0.42 * env * sin(TURN * p * (3 + Math.round(2 * fraction(13 * v)))))
    add(pose, 'arms', arm, 0.4 * env)
    addAll(
      pose,
      'arms',
      others(arm, (other) => (other % 2 ? 0.04 : -0.05) * env),
    )
    pose.roll += 0.1 * env * sideOf(v)
    pose.closeness += 0.12 * env
  }),
  point: act('elle désigne', 4, (p, pose, v) => {
    const [env, arm] = [envelope(p, 0.14, 0.2), frontArm(v)]
    add(pose, 'arms', arm, 0.85 * env)
    add(pose, 'armLift', arm, 0.22 * env * strengthOf(v))
    // The other three draw in, which makes the pointing arm stand out.
    addAll(
      pose,
      'arms',
      others(arm, () => -0.12 * env),
    )
    pose.yaw += 0.22 * env * sideOf(v)
    pose.pitch += 0.08 * env
  }),
  comeclose: act('elle vient te regarder', 8, (p, pose, v) => {
    const env = envelope(p, 0.2, 0.22)
    // Closeness and depth both enlarge her in the rig: from 1 and 0 they lead to 1.62 · 1.023,
    // about 1.66 times the size.
    pose.closeness += 0.62 * env
    pose.depth += 0.5 * env
    pose.roll += 0.16 * env * sin(TURN * p * 1.5) * sideOf(v)
    pose.pitch += 0.1 * env
    addAll(pose, 'arms', 0.14 * env)
  }),
  invite: act('elle t’invite', 4, (p, pose, v) => {
    const [env, arm] = [envelope(p, 0.15, 0.15), frontArm(v)]
    // The lower half of the sine is cut off, which leaves three beckoning moves with a pause after
    // each.
    const beckon = max(0, sin(TURN * p * 3))
    add(pose, 'arms', arm, (0.55 + 0.2 * beckon) * env)
    add(pose, 'armFold', arm, -0.3 * beckon * env * sideOf(v))
    pose.roll += 0.12 * env * sideOf(v)
    pose.closeness += 0.08 * env
  }),
  aurevoir: act('au revoir', 4, (p, pose, v) => {
    const [env, arm] = [envelope(p, 0.2, 0.2), armOf(v)]
    add(pose, 'armLift', arm, 0.7 * env)
    add(pose, 'arms', arm, 0.4 * env)
    add(pose, 'armFold', arm, 0.34 * env * sin(TURN * p * 4))
    // Less closeness: she shrinks away while waving, where 'wave' brings her nearer.
    pose.closeness -= 0.16 * env
    pose.yaw += 0.18 * env * sideOf(v)
  }),
  gratte: act('elle se gratte la tête', 5, (p, pose, v) => {
    const [env, arm] = [envelope(p, 0.18, 0.18), armOf(v)]
    add(pose, 'armLift', arm, 0.9 * env)
    // The arm stays bent around 0.5 and quivers between 0.36 and 0.64, nine times; without the
    // constant part it would swing through to the other side.
    add(pose, 'armFold', arm, (0.5 + 0.14 * sin(TURN * p * 9)) * env * sideOf(v))
    pose.roll += 0.2 * env * sideOf(v)
    pose.pitch += 0.06 * env
  }),
  pianote: act('elle pianote', 4, (p, pose, v) => {
    const env = envelope(p, 0.12, 0.12)
    // Each arm runs a quarter of a cycle behind the one before: arm 0 peaks first at p = 1/16, arm
    // 1 at 1/8. The cube narrows the peaks to taps, a sine of 0.5 leaving 0.125, and `max` comes
    // before it because a negative cube would pull the arm in.
    for (const arm of ARMS) add(pose, 'arms', arm, 0.34 * env * max(0, sin(TURN * p * 4 - (arm * PI) / 2)) ** 3)
    pose.roll += 0.06 * env * sideOf(v)
  }),
  pinceau: act(
    'le pinceau',
    6,
    (p, pose, v) => {
      // Works with arm 2 or 3, not with the pair that `frontArm` chooses from.
      const [env, arm] = [envelope(p, 0.12, 0.14), v < 0.5 ? 2 : 3]
      add(pose, 'arms', arm, 0.6 * env)
      add(pose, 'armFold', arm, 0.22 * env * sin(TURN * p * 5))
      pose.roll += 0.2 * env * sideOf(v)
      pose.pitch += 0.12 * env
    },
    (p, width, _, v) => {
      const reach = min(150, 0.11 * width) * sideOf(v)
      // A slow stroke over 72 % of the time and a quick way back in the rest. At a width of 1000
      // it spans 110 pixels, and from about 1364 on the limit of 150 holds. During the return `dy`
      // lifts her by up to 26 pixels, at p = 0.86.
      const along = p < 0.72 ? p / 0.72 : 1 - (p - 0.72) / 0.28
      return { dx: reach * along, dy: p < 0.72 ? 0 : -26 * sin((PI * (p - 0.72)) / 0.28) }
    },
  ),
  loupe: act('la loupe', 5, (p, pose, v) => {
    const [env, arm] = [envelope(p, 0.2, 0.15), frontArm(v)]
    add(pose, 'arms', arm, 0.5 * env)
    add(pose, 'armSpin', arm, 0.3 * env * sin(TURN * p))
    pose.pitch += 0.32 * env
    pose.closeness += 0.2 * env
    pose.yaw += 0.14 * env * sin(TURN * p * 1.5)
  }),
  cape: act('la cape', 6, (p, pose) => {
    const env = envelope(p, 0.2, 0.25)
    // Neighbouring arms fold towards each other, as `alternate` gives them opposite signs.
    addAll(pose, 'armFold', (arm) => 0.42 * env * alternate(arm))
    addAll(pose, 'arms', -0.16 * env)
    addAll(pose, 'trails', 0.7 * env)
    pose.yaw += 0.3 * env * sin(TURN * p)
  }),
  balancier: act(
    'le balancier',
    7,
    (p, pose) => {
      const env = envelope(p, 0.14, 0.2)
      pose.roll += 0.34 * env * sin(TURN * p * 2)
      addAll(pose, 'arms', (arm) => 0.12 * env * sin(TURN * p * 2 + (arm * PI) / 2))
    },
    (p, width, _, v) => {
      // The same frequency and envelope as the roll above: if one of them changes alone, leaning
      // and shifting fall out of step.
      const swing = sin(TURN * p * 2) * envelope(p, 0.14, 0.2)
      // `abs` raises her at both ends of the swing and leaves her lowest in the middle, as a
      // pendulum goes.
      return { dx: min(56, 0.04 * width) * sideOf(v) * swing, dy: -8 * Math.abs(swing) }
    },
  ),
  ebroue: act('elle s’ébroue', 3, (p, pose) => {
    const env = envelope(p, 0.1, 0.24)
    pose.roll += 0.2 * env * sin(TURN * p * 7)
    // Eight shakes against seven of the roll, and a phase for each arm, so that body and arms do
    // not move as one block.
    addAll(pose, 'armFold', (arm) => 0.3 * env * sin(TURN * p * 8 + arm))
    pose.shimmer = max(pose.shimmer, env)
  }),
  stretch: act('étirement', 5, (p, pose) => {
    const env = envelope(p, 0.35, 0.25)
    // From 0.7 for arm 0 to 1 for arm 3, so the stretch is uneven.
    addAll(pose, 'arms', (arm) => (0.7 + 0.1 * arm) * env)
    pose.pitch -= 0.26 * env
    pose.closeness += 0.06 * env
  }),
  peek: act('elle jette un œil', 4, (p, pose, v) => {
    const env = envelope(p, 0.2, 0.2)
    pose.yaw += 0.42 * env * sideOf(v)
    pose.roll += 0.26 * env * sideOf(v)
    pose.closeness += 0.1 * env
    add(pose, 'arms', frontArm(v), 0.2 * env)
  }),
  bow: act('révérence', 4, (p, pose, v) => {
    const env = envelope(p, 0.3, 0.3)
    pose.pitch += 0.6 * env
    add(pose, 'armFold', frontArm(v), 0.5 * env * sideOf(v))
    addAll(pose, 'arms', 0.18 * env)
  }),
  yawn: act('bâillement', 5, (p, pose) => {
    const env = envelope(p, 0.45, 0.3)
    pose.pitch -= 0.3 * env
    addAll(pose, 'arms', 0.42 * env)
    addAll(pose, 'armLift', -0.2 * env)
    pose.closeness += 0.06 * env
  }),
  eventail: act('l’éventail', 6, (p, pose) => {
    const env = envelope(p, 0.25, 0.25)
    // Spread evenly about the middle: -0.33, -0.11, 0.11 and 0.33 for the four arms.
    addAll(pose, 'armFold', (arm) => (arm - 1.5) * 0.22 * env)
    // Each arm follows the one before by 0.7 radians, so a wave runs through the open fan.
    addAll(pose, 'arms', (arm) => (0.4 + 0.16 * sin(TURN * p * 3 - arm * 0.7)) * env)
    pose.shimmer = max(pose.shimmer, 0.6 * env)
  }),
  compte: act('elle compte', 5, (p, pose) => {
    // One arm after the other, and all of them at the end.
    for (const arm of ARMS)
      add(pose, 'arms', arm, 0.55 * envelope(max(0, (p - arm * 0.16) / (1 - arm * 0.16)), 0.12, 0.14))
    // The nod spans the whole gesture, whereas each arm has its own stretch of it: arm 3 starts at
    // p = 0.48, and all of them end at 1.
    pose.pitch += 0.08 * envelope(p, 0.1, 0.1)
  }),
} satisfies Record<string, FairyAct>
