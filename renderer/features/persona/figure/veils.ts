import type { FairyPose } from '../motion/pose.ts'
import { clamp, css, type Rgb } from './vectors.ts'
import type { Brush } from './brush.ts'
import type { Figure } from './figure.ts'

type Point = readonly [x: number, y: number]

const POINTS = 192
/** In seconds. */
const SLOW_FRAME = 1 / 40
const STRANDS = 9
const SAMPLES = 27
const COLOURS: readonly Rgb[] = [
  [56, 189, 248],
  [110, 168, 251],
  [155, 140, 249],
  [192, 132, 252],
]
const VIOLET: Rgb = [192, 132, 252]
const { abs, exp, hypot, max, min, sin } = Math

interface Mote {
  x: number
  y: number
  vx: number
  vy: number
  age: number
  life: number
  rest: number
}

const emptyVeil = () => ({
  /** Newest first. */
  motes: [] as Mote[],
  travel: 0,
  wake: 0,
  flow: 0,
  trail: 1,
  root: undefined as Point | undefined,
  /** How far the root went in the frame before. */
  step: [0, 0] as Point,
})
type Veil = ReturnType<typeof emptyVeil>

/** A chain as points at equal distances, along a smooth curve. */
function resample(chain: readonly Point[]): Point[] {
  const lengths = [0]
  for (let at = 1; at < chain.length; at++)
    lengths.push(lengths[at - 1]! + hypot(chain[at]![0] - chain[at - 1]![0], chain[at]![1] - chain[at - 1]![1]))
  const whole = lengths.at(-1) || 1
  let at = 0
  return Array.from({ length: SAMPLES }, (_, sample) => {
    const along = (whole * sample) / (SAMPLES - 1)
    while (at < chain.length - 2 && lengths[at + 1]! < along) at++
    const t = clamp((along - lengths[at]!) / (lengths[at + 1]! - lengths[at]! || 1), 0, 1)
    const [before, from, to, after] = [
      chain[max(0, at - 1)]!,
      chain[at]!,
      chain[at + 1]!,
      chain[min(chain.length - 1, at + 2)]!,
    ]
    const curve = (axis: 0 | 1) =>
      0.5 *
      (2 * from[axis] +
        (to[axis] - before[axis]) * t +
        (2 * before[axis] - 5 * from[axis] + 4 * to[axis] - after[axis]) * t * t +
        (3 * from[axis] - before[axis] - 3 * to[axis] + after[axis]) * t ** 3)
    return [curve(0), curve(1)]
  })
}

/** Between two frames the root went along a curve, which the step before and their own tell. */
function between(from: number, before: number, step: number, share: number) {
  const [square, cube] = [share ** 2, share ** 3]
  return from + (cube - 2 * square + share) * before + (3 * square - 2 * cube) * step + (cube - square) * step
}

/** At few frames a second the root jumps; its corners soften as the veil settles. */
function soften(motes: readonly Mote[], dt: number) {
  if (dt < SLOW_FRAME) return
  const pull = 1 - exp(-9 * dt)
  for (let at = 1; at < motes.length - 1; at++) {
    const [newer, mote, older] = [motes[at - 1]!, motes[at]!, motes[at + 1]!]
    mote.x += ((newer.x + older.x) / 2 - mote.x) * pull
    mote.y += ((newer.y + older.y) / 2 - mote.y) * pull
  }
}

/** Light that trails from the roots of the arms when she moves. */
export class Veils {
  private readonly figure: Figure
  private phase = 0
  private veils: Veil[] = [emptyVeil(), emptyVeil(), emptyVeil(), emptyVeil()]

  constructor(figure: Figure) {
    this.figure = figure
  }

  clear() {
    this.veils = this.veils.map(emptyVeil)
  }

  snapTo({ trails }: FairyPose) {
    for (const [arm, veil] of this.veils.entries()) veil.trail = trails[arm]!
  }

  /** Tells how far from her middle the veils reach, in pixels. */
  paint(brush: Brush, pose: FairyPose, mood: Rgb): number {
    const { figure } = this
    const unit = figure.pixelsPerUnit * 2.79
    this.phase += figure.dt * (2.1 + 6 * pose.shimmer)
    let reach = 0
    for (const [arm, veil] of this.veils.entries()) {
      veil.trail += (pose.trails[arm]! - veil.trail) * (1 - 0.991 ** (120 * figure.dt))
      const roots = figure.mesh.armRoot[arm]!.map((vert) => figure.screen(figure.place(arm, vert)))
      const mean = (axis: 0 | 1) => roots.reduce((sum, point) => sum + point[axis], 0) / roots.length
      this.move(veil, [mean(0), mean(1)], unit, pose.acting)
      const chain = this.chainOf(veil, unit)
      if (chain.length < 3 || veil.wake < 0.01) continue
      const points = resample(chain)
      for (const [x, y] of points) reach = max(reach, hypot(x - figure.centre.x, y - figure.centre.y))
      this.paintStrands(brush, arm, veil, points, roots, unit, mood)
    }
    return reach
  }

  private move(veil: Veil, root: Point, unit: number, isActing: boolean) {
    const { dt, centre } = this.figure
    const [lastX, lastY] = veil.root ?? root
    const [mx, my] = [root[0] - lastX, root[1] - lastY]
    const moved = hypot(mx, my)
    const [beforeX, beforeY] = veil.step
    veil.root = root
    veil.step = [mx, my]
    // The one frame of a still pose takes no time, and has no speed.
    const perSecond = dt > 0 ? 1 / dt : 0
    veil.flow += (moved * perSecond - veil.flow) * (1 - exp(-5 * dt))
    veil.wake += (Number(isActing) - veil.wake) * (1 - exp(-(isActing ? 7 : 2.2) * dt))
    veil.travel += moved
    const slowing = exp(-1.7 * dt)
    for (const mote of veil.motes) {
      mote.age += dt
      mote.x += mote.vx * dt
      mote.y += mote.vy * dt
      mote.vx *= slowing
      mote.vy *= slowing
    }
    soften(veil.motes, dt)
    const hurry = min(1, veil.flow / (0.8 * unit))
    const spacing = 0.075 * unit * (0.25 + 0.75 * hurry)
    if (veil.travel < spacing || veil.wake <= 0.05) return
    const [ox, oy] = [root[0] - centre.x, root[1] - centre.y]
    const push = (0.11 * unit * (1 - hurry)) / (hypot(ox, oy) || 1)
    // At few frames a second the way between two of them is long: without points on it the veil would kink.
    const count = min(8, max(1, Math.floor(veil.travel / spacing)))
    // After a sudden stop the curve would shoot past her, and come back.
    const momentum = min(1, (2 * moved) / (hypot(beforeX, beforeY) || 1))
    for (let step = 1; step <= count; step++) {
      const share = step / count
      veil.motes.unshift({
        x: between(lastX, beforeX * momentum, mx, share),
        y: between(lastY, beforeY * momentum, my, share),
        age: 0,
        life: 4.2 * veil.trail,
        rest: veil.travel / count,
        // None goes on in her direction: when she slows down it would overtake the next, and the veil lie over itself.
        vx: ox * push,
        vy: oy * push,
      })
    }
    veil.motes.length = min(veil.motes.length, POINTS)
    veil.travel = 0
  }

  /** From the root back, as long as it holds together. */
  private chainOf(veil: Veil, unit: number): Point[] {
    const chain: Point[] = [veil.root!]
    let length = 0
    for (const [at, mote] of veil.motes.entries()) {
      const last = chain.at(-1)!
      const [dx, dy] = [mote.x - last[0], mote.y - last[1]]
      const longest = (mote.rest || 0.075 * unit) * 1.6
      const apart = hypot(dx, dy)
      if (apart > longest) {
        mote.x = last[0] + (dx / apart) * longest
        mote.y = last[1] + (dy / apart) * longest
      }
      length += min(apart, longest)
      if (mote.age >= mote.life || length > 11 * unit) {
        veil.motes.length = at
        break
      }
      chain.push([mote.x, mote.y])
    }
    return chain
  }

  private paintStrands(
    { g, stroke }: Brush,
    arm: number,
    veil: Veil,
    points: readonly Point[],
    roots: readonly (readonly [number, number, number])[],
    unit: number,
    mood: Rgb,
  ) {
    const [gap, amplitude] = [0.023 * unit, 0.055 * unit]
    const [start, end] = [points[0]!, points.at(-1)!]
    for (let strand = 0; strand < STRANDS; strand++) {
      const alpha = 0.85 * veil.wake * (1 - abs(strand - 4) / 7)
      const style = g.createLinearGradient(start[0], start[1], end[0], end[1])
      style.addColorStop(0, css(COLOURS[arm]!, alpha))
      style.addColorStop(0.55, css(VIOLET, alpha * 0.7))
      style.addColorStop(1, css(mood, 0))
      g.beginPath()
      for (const [at, [x, y]] of points.entries()) {
        const along = at / (SAMPLES - 1)
        const [a, b] = [points[max(0, at - 1)]!, points[min(SAMPLES - 1, at + 1)]!]
        const [tx, ty] = [b[0] - a[0], b[1] - a[1]]
        const side =
          ((strand - 4) * gap + sin(15 * along - this.phase + 1.7 * arm) * amplitude * along) / (hypot(tx, ty) || 1)
        const root = roots[strand]!
        const away = min(1, along * 6)
        g.lineTo(root[0] + (x - ty * side - root[0]) * away, root[1] + (y + tx * side - root[1]) * away)
      }
      stroke(style, 0.35, gap * 2.2, true)
      stroke(style, 1, max(0.5, gap * 0.7), true)
    }
  }
}
