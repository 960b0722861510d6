/*
 * Places her at the dock and carries her there along an arc. startLeaving records where and when
 * the way begins, and stepDocked then sets point and pose in each frame until the share it returns
 * reaches 1; the caller clears leaving.
 */
import { follow, smoothstep } from '../motion/easing.ts'
import type { Point, SceneState } from './state.ts'

const ARC = 48
const FROM_EDGE = 58
const LEAST_BOTTOM = 24

/** The room that another bar takes at the bottom of the window. */
const bottomOffset = () =>
  Number.parseFloat(getComputedStyle(document.documentElement).getPropertyValue('--quillon-cookie-offset')) ||
  LEAST_BOTTOM

/** Her place in the chat. */
export function dockPoint({ dock }: SceneState): Point {
  const bottom = dock?.bottom ?? bottomOffset()
  return { x: dock?.x ?? window.innerWidth - FROM_EDGE, y: dock?.y ?? window.innerHeight - bottom - 34 }
}

export function startLeaving(state: SceneState) {
  const from = state.point ?? dockPoint(state)
  const to = dockPoint(state)
  const distance = Math.hypot(to.x - from.x, to.y - from.y)
  // Time grows with distance within limits: 1200 pixels take 780 ms, while 400 would take 260 and
  // are raised to 560.
  state.leaving = { from, since: state.now, ms: Math.max(560, Math.min(1000, 0.65 * distance)) }
  state.figure = undefined
}

/** Keeps her at her place, or on the way there. Tells how far the way is done. */
export function stepDocked(state: SceneState, dt: number): number {
  const { leaving, pose, now } = state
  // Worked out anew in each frame, so the way still ends at the dock if that moves meanwhile.
  const to = dockPoint(state)
  const isGiven = state.dock?.x !== undefined
  const share = leaving ? Math.min(1, (now - leaving.since) / leaving.ms) : 1
  if (leaving) {
    const eased = smoothstep(share)
    // Zero at both ends and 48 pixels at the middle, so the arc meets start and dock without a
    // jump.
    const lift = ARC * Math.sin(Math.PI * eased)
    state.point = {
      x: leaving.from.x + (to.x - leaving.from.x) * eased,
      y: leaving.from.y + (to.y - leaving.from.y) * eased - lift,
    }
  } else {
    const k = follow(7.5, dt)
    state.point = state.point
      ? { x: state.point.x + (to.x - state.point.x) * k, y: state.point.y + (to.y - state.point.y) * k }
      : to
  }
  pose.spread += leaving ? 0.5 + 0.22 * Math.sin(Math.PI * share) : 0.52
  pose.closeness = isGiven ? 0.98 : 1.08
  pose.depth = 0.8
  pose.trails.fill(leaving ? 0.5 : isGiven ? 0.25 : 0.7)
  return share
}
