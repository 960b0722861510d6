import type { Body, Dust } from './figures.ts'

export interface Point {
  x: number
  y: number
}

/** The rates below are given for so many pictures a second. */
const FRAMES_PER_S = 60
const PULL_REACH = 350
const PULL = 55

/** Where a body is at a moment: it wanders around its place, leans towards the pointer and breathes. */
export function poseOf({ kind, drift, pulse, ...body }: Body, seconds: number, pointer: Point, scale: number) {
  const isOrb = kind === 'orb'
  const x = body.x + Math.sin(seconds * drift.speedX) * drift.reachX
  const y = body.y + Math.cos(seconds * drift.speedY) * drift.reachY
  const distance = Math.hypot(pointer.x - x, pointer.y - y)
  const nearness = Math.max(0, 1 - distance / (PULL_REACH * scale * (isOrb ? 0.7 : 1)))
  // Never past the pointer, or it would tremble around it.
  const lean = distance && Math.min(nearness ** 2 * PULL * (isOrb ? 0.8 : 1), distance) / distance
  const breath = Math.sin(seconds * pulse.speed + pulse.phase)
  const size = isOrb ? 0.9 + Math.sin(seconds * pulse.speed * 0.7 + pulse.phase) * 0.15 : 1 + breath * 0.12
  return {
    x: x + (pointer.x - x) * lean,
    y: y + (pointer.y - y) * lean,
    size: body.size * size,
    opacity: isOrb ? body.opacity * (0.7 + breath * 0.3) : Math.min(body.opacity, 0.35),
  }
}

/** Moves the dust on; what leaves the panel comes back at the other side. */
export function driftDust({ points }: Dust, seconds: number, width: number, height: number) {
  const wrap = (value: number, edge: number) => (value > edge ? -edge : value < -edge ? edge : value)
  for (const point of points) {
    point.x = wrap(point.x + point.speedX * seconds * FRAMES_PER_S, width * 0.56)
    point.y = wrap(point.y + point.speedY * seconds * FRAMES_PER_S, height * 0.56)
  }
}

/** How much of the way to its aim something has gone after a while, when each picture takes it a share further. */
export const easedShare = (share: number, seconds: number) => 1 - (1 - share) ** (seconds * FRAMES_PER_S)
