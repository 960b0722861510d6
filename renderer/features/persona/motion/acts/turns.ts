/*
 * Turns, tumbles and small scenes, each a function of progress from 0 to 1 that changes the pose
 * of the current frame. They come back to rest in two ways: by a whole turn, which looks the same
 * as none, or by a factor that falls to zero. Longer scenes are cut into phases with `share`,
 * which stays at 0 before its span and at 1 after it, so `smoothstep` gets no value outside its
 * range. Some gestures also move her across the page through a second function, which has to run
 * in time with the first.
 */
import { easeInOutQuad, share, sideOf, smoothstep } from '../easing.ts'
import { LOADER_SECONDS, sampleSpinKeyframe } from '../spin.ts'
import { FAIRY_BEAT } from '../pose.ts'
import { abs, act, add, addAll, ARMS, envelope, exp, max, min, PI, sin, TURN, type FairyAct } from './act.ts'

/** Dozing off three times, each time deeper; she wakes faster than she falls asleep. */
const nods = (p: number) =>
  [
    [0.05, 0.28, 0.5, 8],
    [0.36, 0.3, 0.66, 12],
    [0.7, 0.28, 0.82, 16],
  ].map(([at = 0, width = 1, peak = 0, drop = 0]) => {
    // She sinks for 78% of the width and wakes in the rest. The first nod starts at 0.05, is
    // deepest near 0.27 and is over at 0.33, before the next begins at 0.36.
    const along = share(p, at, at + width)
    return { peak, drop, depth: along < 0.78 ? smoothstep(along / 0.78) : 1 - smoothstep((along - 0.78) / 0.22) }
  })

export const TURNS = {
  spin: act('pirouette', 3, (p, pose, v) => {
    pose.yaw += easeInOutQuad(p) * TURN * sideOf(v)
    addAll(pose, 'arms', 0.3 * sin(PI * p))
  }),
  barrel: act('tonneau (le secret)', 5, (p, pose, v) => {
    pose.roll += easeInOutQuad(p) * TURN * sideOf(v)
    addAll(pose, 'trails', 0.8 * sin(PI * p))
  }),
  culbute: act(
    'la culbute',
    4,
    (p, pose) => {
      // One whole turn and no more, or she would end lying on her side.
      pose.pitch += TURN * min(1, (p / 0.72) ** 1.35)
      // Without the limit the sine would turn negative after 0.8 and throw the arms the other way.
      addAll(pose, 'arms', -0.2 * sin(PI * min(1, p / 0.8)))
    },
    (p) => ({ dx: 0, dy: -26 * sin(PI * min(1, p / 0.86)) }),
  ),
  retourne: act('elle se retourne', 4, (p, pose, v) => {
    pose.yaw += 2.4 * envelope(p, 0.3, 0.3) * sideOf(v)
  }),
  loader: act('la rafale du loader', LOADER_SECONDS / FAIRY_BEAT, (p, pose) => {
    // This replaces the arms instead of adding to them. The length in beats is derived from
    // LOADER_SECONDS, so `p` times those seconds plays the run at its own speed.
    for (const arm of ARMS) {
      const { out, spin } = sampleSpinKeyframe(p * LOADER_SECONDS, arm)
      pose.arms[arm] = 0.9 * out
      pose.armSpin[arm] = spin
    }
  }),
  soupir: act('le soupir', 5, (p, pose) => {
    // The breath is full from 0.35 to 0.45, then let go while `out` takes over. At 0.4 the arms
    // are raised by 0.24; at 0.75 they hang about 0.1 below where they were.
    const held = smoothstep(share(p, 0, 0.35)) * (1 - smoothstep(share(p, 0.45, 1)))
    const out = smoothstep(share(p, 0.45, 0.7)) * (1 - smoothstep(share(p, 0.8, 1)))
    addAll(pose, 'arms', 0.24 * held - 0.2 * out)
    pose.pitch += 0.3 * out - 0.12 * held
    pose.closeness += 0.05 * held - 0.06 * out
  }),
  'toupie-ratee': act('la toupie ratée', 5, (p, pose, v) => {
    // The turn grows dizzy, and what is left of it is a wobble.
    pose.yaw += TURN * smoothstep(share(p, 0, 0.5)) * sideOf(v)
    // The wobble sets in at 0.4, before the turn ends at 0.5, so there is no still moment between
    // them.
    const wobble = share(p, 0.4, 0.5) * (1 - smoothstep(share(p, 0.74, 1)))
    pose.roll += 0.5 * wobble * sin(TURN * p * 6)
    pose.pitch += 0.2 * wobble * sin(TURN * p * 5 + 1)
    addAll(pose, 'arms', (arm) => 0.3 * wobble * sin(TURN * p * 4 + arm))
  }),
  'porte-carte': act('elle porte une carte', 4, (p, pose) => {
    const taken = smoothstep(share(p, 0, 0.3))
    const carried = taken * (1 - smoothstep(share(p, 0.88, 1)))
    for (const arm of [2, 3]) add(pose, 'arms', arm, 0.5 * carried)
    for (const arm of [2, 3]) add(pose, 'armFold', arm, (arm === 2 ? 0.3 : -0.3) * carried)
    pose.pitch += 0.16 * envelope(share(p, 0.3, 0.42), 0.5, 0.5) + 0.08 * carried
  }),
  depot: act('elle pose la bulle', 2, (p, pose) => {
    const gathered = smoothstep(share(p, 0, 0.46)) * (p < 0.46 ? 1 : 0)
    // It starts at 1, just where `gathered` arrives, so the heart doesn't dim at the throw. The
    // decay alone would leave about 0.16 at the end, hence the second fade.
    const thrown = p < 0.46 ? 0 : exp(-3.4 * (p - 0.46)) * (1 - smoothstep(share(p, 0.85, 1)))
    addAll(pose, 'arms', -0.22 * gathered + 0.8 * thrown * share(p, 0.46, 0.54))
    pose.heart = max(pose.heart, gathered, thrown)
  }),
  'ecrit-champ': act('elle écrit dans le champ', 6, (p, pose, v) => {
    const [env, arm] = [envelope(p, 0.08, 0.08), v < 0.5 ? 2 : 3]
    add(pose, 'arms', arm, (0.46 + 0.08 * sin(TURN * p * 26)) * env)
    add(pose, 'armFold', arm, 0.12 * sin(TURN * p * 17) * env)
    pose.pitch += 0.2 * env
  }),
  chuchote: act('elle chuchote', 5, (p, pose, v) => {
    const env = min(1, p / 0.22) ** 0.8 * smoothstep(min(1, (1 - p) / 0.2))
    pose.closeness += 0.42 * env
    // Most of the yaw she already has is taken away before the new one is added, so she turns to
    // her listener whatever her mood does: 0.24 becomes 0.072 + 0.16 at full strength.
    pose.yaw = pose.yaw * (1 - 0.7 * env) + 0.16 * env * sideOf(v)
    add(pose, 'armFold', v < 0.5 ? 0 : 1, 0.5 * env * sideOf(v))
  }),
  epoussette: act('elle lisse ses voiles', 5, (p, pose, v) => {
    const [env, arm] = [envelope(p, 0.14, 0.16), v < 0.5 ? 0 : 1]
    const stroke = abs(sin(PI * p * 3))
    add(pose, 'armFold', arm, 0.6 * stroke * env * sideOf(v))
    add(pose, 'armLift', arm, -0.3 * env)
    pose.roll += 0.16 * env * sideOf(v)
    addAll(pose, 'trails', 0.4 * env * stroke)
  }),
  'pique-du-nez': act(
    'elle pique du nez',
    8,
    (p, pose) => {
      // The three spans don't overlap, so one nod at most counts at a time. The drop below reads
      // the same rows and stays in step with her head.
      for (const { peak, depth } of nods(p)) {
        pose.pitch += peak * depth
        addAll(pose, 'arms', -0.1 * depth)
      }
    },
    (p) => ({ dx: 0, dy: nods(p).reduce((sum, { drop, depth }) => sum + drop * depth, 0) }),
  ),
} satisfies Record<string, FairyAct>
