/*
 * Chooses the one mood that counts and works it into the pose of the frame. currentMood takes the
 * first that applies, from the running task down to the idle mood. showMood then changes the pose
 * in place and, for the first 300 ms of a new mood, eases it out of the pose kept when the mood
 * changed.
 */
import { turnBetween } from '../figure/vectors.ts'
import { smoothstep } from '../motion/easing.ts'
import { applyMoodToPose, fairyMoodById, isMood, type MoodId } from '../motion/moods.ts'
import { copyFairyPose, FAIRY_BEAT, type FairyPose } from '../motion/pose.ts'
import { holds, type SceneState } from './state.ts'

const BLEND_MS = 300
const NEAR_POINTER = 190

/** What matters most right now shows. */
export function currentMood(state: SceneState, taskMood: MoodId | undefined): string {
  // The order of the chain below is the ranking: a mood that has run out gives undefined and lets
  // the next one speak.
  const { now, point, pointer } = state
  const isWatched = point && pointer && Math.hypot(pointer.x - point.x, pointer.y - point.y) < NEAR_POINTER
  const onPage = state.stop?.el.closest<HTMLElement>('[data-pell-mood]')?.dataset['pellMood']
  return (
    taskMood ??
    (state.isThinking ? 'thinking' : undefined) ??
    holds(state.flash, now) ??
    holds(state.afterAct, now) ??
    holds(state.pageMood, now) ??
    (holds(state.typing, now) ? 'listening' : undefined) ??
    (isWatched ? 'curious' : undefined) ??
    (isMood(onPage) ? onPage : undefined) ??
    state.idleMood.value
  )
}

/** Eases out of the pose before: otherwise the arms would jump with each new mood. */
function blend(pose: FairyPose, before: FairyPose, share: number) {
  const mix = (a: number, b: number) => a + (b - a) * share
  for (const name of ['arms', 'armLift', 'armFold', 'trails'] as const)
    pose[name] = pose[name].map((value, arm) => mix(before[name][arm]!, value))
  // Spins are angles, so the way between them comes from turnBetween and not from the plain
  // difference that mix takes.
  pose.armSpin = pose.armSpin.map((value, arm) => {
    const from = before.armSpin[arm]!
    return from + turnBetween(from, value) * share
  })
  pose.spread = mix(before.spread, pose.spread)
  pose.heart = mix(before.heart, pose.heart)
}

/** Blends the mood into this frame's pose. */
export function showMood(state: SceneState, mood: string) {
  const { pose, now } = state
  if (mood !== state.lastMood) {
    // Kept as a copy, because the lines below go on changing the pose itself.
    state.before = copyFairyPose(pose)
    state.lastMood = mood
    state.moodSince = now
  }
  const { spread, closeness, roll } = fairyMoodById(mood)
  pose.spread += spread
  pose.closeness *= closeness
  pose.roll += roll
  applyMoodToPose(mood, now / 1000 / FAIRY_BEAT, pose)
  // 150 ms after the change the share is 0.5 before easing; from 300 ms on the new mood stands
  // alone.
  const share = (now - state.moodSince) / BLEND_MS
  if (share < 1) blend(pose, state.before, smoothstep(Math.max(0, share)))
}
