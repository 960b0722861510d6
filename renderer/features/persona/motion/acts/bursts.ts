/*
 * Gestures that strike suddenly and die away: a quick rise over a small part of the progress, then
 * an exponential decay. Each one adds its strength to the pose it is given, and `v` chooses arm or
 * side. Some also shift her on the screen through a second function, which sees the same progress
 * and so has to keep time with the first.
 */
import { share, sideOf, smoothstep } from '../easing.ts'
import { abs, act, add, addAll, alternate, ARMS, envelope, exp, max, min, PI, sin, TURN, type FairyAct } from './act.ts'

/** Two hiccups, the second one weaker. */
const hiccups = (p: number) =>
  [
    [0.08, 1],
    [0.46, 0.72],
  ].reduce((sum, [at = 0, size = 0]) => sum + (p < at ? 0 : size * exp(-14 * (p - at)) * sin(46 * (p - at))), 0)

/**
 * Zero before `at`, then a short rise and a decay; 0.1 of progress later about 41 % is left.
 */
const flick = (p: number, at: number) => (p < at ? 0 : exp(-9 * (p - at)) * share(p, at, at + 0.04))
/** Where the whip has been wound up, and what is left of its crack; the one leads over into the other. */
const WOUND = 0.16
const whip = (p: number) => {
  // Progress counted afresh from the crack: 0 at `WOUND`, 1 at the end. At 0.1, `wound` is down to
  // 0.11 while the decay of `crack` still stands at 0.58.
  const q = max(0, p - WOUND) / (1 - WOUND)
  return {
    wound: p < WOUND ? smoothstep(p / WOUND) : exp(-22 * q),
    crack: p < WOUND ? 0 : exp(-5.5 * q) * share(q, 0, 0.05),
  }
}
const LEAD_SECONDS = 0.08
/**
 * The 3 repeats the beats of 'fouet-claque' below; whoever changes one must change the other, or
 * the lead lasts longer or shorter than `LEAD_SECONDS`.
 */
const WHIP_SECONDS = 3 * 0.62

export const BURSTS = {
  land: act('atterrissage', 3, (p, pose) => {
    for (const arm of ARMS)
      add(pose, 'arms', arm, p < arm * 0.05 ? 0 : 0.7 * exp(-7 * (p - arm * 0.05)) * min(1, p * 20))
    // The factor `p * 20` lets the nod grow over the first 5 % of the gesture; without it she
    // would jump by 0.3 in the first frame.
    pose.pitch += 0.3 * exp(-7 * p) * min(1, p * 20)
  }),
  startle: act('sursaut', 3, (p, pose, v) => {
    // She draws in first, down to -0.2 at p = 0.12, and only then bursts outwards.
    const burst = p < 0.12 ? -0.2 * (p / 0.12) : exp(-4.5 * (p - 0.12)) * share(p, 0.12, 0.18)
    addAll(pose, 'arms', 0.9 * burst)
    // Only the burst moves her back, not the drawing in before it.
    pose.depth -= 0.5 * max(0, burst)
    pose.roll += 0.2 * burst * sideOf(v)
  }),
  celebrate: act('elle exulte', 3.5, (p, pose) => {
    const joy = exp(-3.4 * p) * min(1, p * 12)
    addAll(pose, 'arms', (arm) => joy * (0.9 + 0.3 * sin(TURN * p * 4 + arm)))
    addAll(pose, 'trails', 0.8 * joy)
    // `max`, not a sum: a heart already brighter stays as it is, and two sources do not pile up.
    pose.heart = max(pose.heart, joy)
    pose.shimmer = max(pose.shimmer, 1.2 * joy)
    pose.closeness += 0.2 * joy
    // The whole turn is done at p = 0.7 and then held. When the gesture ends the angle drops by a
    // full turn, which `turnBetween` in the rig takes for no way at all.
    pose.yaw += TURN * smoothstep(min(1, p / 0.7))
  }),
  'fouet-claque': act(
    'le fouet claqué',
    3,
    (p, pose, v) => {
      const { wound, crack } = whip(p)
      const arm = v < 0.5 ? 0 : 1
      add(pose, 'arms', arm, 0.95 * crack - 0.25 * wound)
      add(pose, 'armFold', arm, (0.6 * wound - 0.5 * crack) * sideOf(v))
      pose.roll += (0.2 * wound - 0.26 * crack) * sideOf(v)
      addAll(pose, 'trails', 0.9 * crack)
    },
    (p) => {
      // Ends at 22 and -4.4, just where the second part takes over.
      if (p < WOUND) return { dx: (22 * p) / WOUND, dy: (-4.4 * p) / WOUND }
      const q = (p - WOUND) / (1 - WOUND)
      // The last factor reaches 0 at q = 1, so she is back in her place when the gesture ends.
      const thrown = (22 * exp(-3.5 * q) - 80 * exp(-6 * q)) * (1 - q ** 3)
      // Without the lead she would be 80 px away in one frame.
      const lead = smoothstep(share((p - WOUND) * WHIP_SECONDS, 0, LEAD_SECONDS))
      const dx = 22 * (1 - lead) + thrown * lead
      // The same slope as in the winding up: -0.2 · 22 = -4.4.
      return { dx, dy: -0.2 * dx }
    },
  ),
  tap: act(
    'le tap',
    2.5,
    (p, pose, v) => {
      const hit = p < 0.34 ? -0.2 * smoothstep(p / 0.34) : exp(-8 * (p - 0.34)) * share(p, 0.34, 0.4)
      add(pose, 'arms', v < 0.5 ? 0 : 1, 0.8 * hit)
      pose.pitch += 0.24 * hit
    },
    (p, _, __, v) => {
      const dx = 6 * sideOf(v) * sin(PI * p)
      // Up to -14 at p = 0.34, down to 20 at 0.6, and back to 0 at the end; the two branches meet
      // at -14.
      return {
        dx,
        dy:
          p < 0.34
            ? -14 * sin((PI * p) / 0.68)
            : -14 + 34 * sin((PI * share(p, 0.34, 0.6)) / 2) - 20 * smoothstep(share(p, 0.6, 1)),
      }
    },
  ),
  'coup-de-queue': act('le coup de queue', 3, (p, pose, v) => {
    // The second stroke has 0.6 of the strength; by then the first has decayed to under 2 %.
    const hit = flick(p, 0.12) + 0.6 * flick(p, 0.58)
    add(pose, 'armFold', 2, 0.7 * hit * sideOf(v))
    add(pose, 'armFold', 3, 0.7 * hit * sideOf(v))
    pose.roll -= 0.18 * hit * sideOf(v)
    addAll(pose, 'trails', 0.6 * hit)
  }),
  hoquet: act(
    'le hoquet',
    3,
    (p, pose) => {
      const jolt = hiccups(p)
      // The jolt swings both ways, but the arms only go outwards.
      addAll(pose, 'arms', 0.3 * abs(jolt))
      pose.pitch -= 0.2 * jolt
    },
    (p) => ({ dx: 0, dy: -16 * hiccups(p) }),
  ),
  dodge: act('esquive', 2, (p, pose, v) => {
    const away = exp(-5 * p) * min(1, p * 14)
    pose.roll += 0.5 * away * sideOf(v)
    addAll(pose, 'arms', (arm) => 0.4 * away * alternate(arm))
    pose.depth -= 0.3 * away
  }),
  comete: act(
    'la comète',
    4,
    (p, pose) => {
      const env = envelope(p, 0.2, 0.3)
      addAll(pose, 'trails', 1.4 * env)
      addAll(pose, 'arms', -0.2 * env)
      pose.pitch -= 0.2 * env
      pose.heart = max(pose.heart, env)
    },
    (p, width, _, v) => {
      const back = min(340, 0.24 * width) * sideOf(v)
      // Both sines are 0 at the start and at the end, so the wide loop closes where it began.
      return {
        dx: -back * sin(PI * smoothstep(p)) * (1 - 0.2 * p),
        dy: -0.16 * back * sideOf(v) * sin(TURN * p) * (1 - p),
      }
    },
  ),
} satisfies Record<string, FairyAct>
