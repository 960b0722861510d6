/*
 * Moves a point along one of three curves: a figure eight around an element, a waving line across
 * a stop, or a swung hop between two points. chooseFigure picks at most one and returns a closure
 * that keeps its own progress. Its holder calls step with the seconds since the last frame and
 * gets a viewport point, or undefined once the flight has ended. A step may also add to the pose
 * it is given, on top of what is already there.
 */
import { easeInOutQuad } from '../motion/easing.ts'
import type { FairyPose } from '../motion/pose.ts'
import type { FlightPath } from './decks.ts'
import type { Point, SceneState } from './state.ts'
import type { FairyStop } from './stops.ts'

const { cos, hypot, max, min, PI, random, sin } = Math

/** A way that she flies: answers where she is, or nothing once it has ended. */
export interface Figure {
  kind: 'orbite' | 'serpentin' | 'bond'
  /** Another stop waits: she hurries. */
  rush?(): void
  step(dt: number, goal: Point, pose: FairyPose): Point | undefined
}

const LAP_SECONDS = 4.6
const HURRY = 3.4
const ENTRY_SECONDS = 0.62

function orbit(el: HTMLElement, from: Point): Figure {
  let angle = 0
  let seconds = 0
  // Infinity stands for not being hurried: until rush is called she circles on, as long as the
  // element stays in the page.
  let leaveAt = Number.POSITIVE_INFINITY
  return {
    kind: 'orbite',
    // Only the first call counts. At angle 1.0 the sum 1.7 rounds up to one turn, so she leaves at
    // 6.28; at 5.8 the sum 6.5 needs a second turn, so she leaves at 12.57.
    rush() {
      // At least a good part of a turn more, and out where she came in.
      if (leaveAt === Number.POSITIVE_INFINITY) leaveAt = Math.ceil((angle + 0.7) / (2 * PI)) * 2 * PI
    },
    step(dt, _, pose) {
      seconds += dt
      angle += (dt / LAP_SECONDS) * 2 * PI * (leaveAt < Number.POSITIVE_INFINITY ? HURRY : 1)
      // A detached element measures as all zeros, which would pull her to the corner of the
      // window.
      if (angle >= leaveAt || !el.isConnected) return undefined
      const { left, top, width, height } = el.getBoundingClientRect()
      // The doubled angle in y makes the loop a lying eight. It is measured anew at each step, so
      // it follows the element when the page scrolls.
      const on = {
        x: left + width / 2 + cos(angle) * (width / 2 + 42),
        y: top + height / 2 + sin(2 * angle) * (0.85 * height + 14),
      }
      pose.depth += 0.6 * sin(angle)
      // Blends from where she was onto the moving curve, fast at first: halfway through the 0.62
      // seconds she is already 87.5% there.
      const entered = 1 - (1 - min(1, seconds / ENTRY_SECONDS)) ** 3
      return { x: from.x + (on.x - from.x) * entered, y: from.y + (on.y - from.y) * entered }
    },
  }
}

function serpentine({ left, width }: FairyStop, centre: number, from: Point): Figure {
  // Gives 2.5, 3 or 3.5 turns, which take 3.05, 3.18 or 3.31 seconds unless she is hurried.
  const turns = 2.5 + Math.floor(random() * 3) / 2
  const seconds = (2400 + 260 * turns) / 1000
  const sense = random() < 0.5 ? 1 : -1
  const ends = [max(24, left - 34), min(window.innerWidth - 28, left + width + 30)] as const
  const [start, end] = sense > 0 ? ends : [ends[1], ends[0]]
  const amplitude = min(84, max(22, width * 0.12))
  let progress = 0
  let pace = 1
  return {
    kind: 'serpentin',
    rush: () => void (pace = HURRY),
    step(dt) {
      progress += (dt / seconds) * pace
      if (progress >= 1) return undefined
      const along = easeInOutQuad(progress)
      // The sine factor is 0 at both ends, so the wave grows out of the centre line and dies away
      // on it.
      const on = {
        x: start + (end - start) * along,
        y: centre - cos(along * turns * 2 * PI) * amplitude * sin(PI * along),
      }
      const entered = min(1, progress * 6)
      return { x: from.x + (on.x - from.x) * entered, y: from.y + (on.y - from.y) * entered }
    },
  }
}

function bound(path: FlightPath, from: Point, to: Point): Figure {
  const distance = hypot(to.x - from.x, to.y - from.y)
  // A hop of 450 pixels takes 1.05 seconds before path.dur scales it; from 540 pixels on it stays
  // at 1.15.
  const seconds = min(1.15, 0.55 + distance / 900) * path.dur
  const side = random() < 0.5 ? 1 : -1
  const [dx, dy] = [side * min(190, 0.35 * distance), -min(150, 60 + 0.18 * distance)]
  let t = 0
  return {
    kind: 'bond',
    // The end of the curve is the goal of this very step, so a stop that moves is still met.
    // Duration and swing stay as they were at the start.
    step(dt, goal, pose) {
      t += dt / seconds
      if (t >= 1) return undefined
      const u = 1 - t
      // A cubic Bézier curve whose inner points lie at a quarter and three quarters of the way,
      // pushed aside by the swing.
      const curve = (a: number, b: number, swing: number) =>
        a * u ** 3 +
        3 * (a + (b - a) / 4 + path.n1 * swing) * t * u * u +
        3 * (a + (b - a) * 0.75 + path.n2 * swing) * t * t * u +
        b * t ** 3
      pose.closeness += 0.9 * path.up * sin(PI * t)
      if (path.vrille) pose.roll += side * 2 * PI * t
      return { x: curve(from.x, goal.x, dx), y: curve(from.y, goal.y, dy) }
    },
  }
}

/** How she gets to a new stop. The chances are drawn once for each. */
export function chooseFigure(state: SceneState, stop: FairyStop, goal: Point, dealPath: () => FlightPath) {
  // Callers must have given her a point before; there is no flight from nowhere.
  const from = state.point!
  const rate = state.persona.figures
  const distance = hypot(goal.x - from.x, goal.y - from.y)
  if (stop.el.hasAttribute('data-fairy-orbit')) return orbit(stop.el, from)
  const hasRoom = stop.width > 260 && goal.y >= 130 && goal.y <= window.innerHeight - 130
  // lastSerpentine begins at the start of the scene, so the first six seconds have none either.
  if (hasRoom && state.now - state.lastSerpentine > 6000 && random() < 0.32 * rate) {
    state.lastSerpentine = state.now
    return serpentine(stop, goal.y, from)
  }
  return distance > 240 && random() < 0.8 * rate ? bound(dealPath(), from, goal) : undefined
}
