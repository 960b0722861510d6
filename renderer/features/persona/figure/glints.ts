/*
 * Moves a fixed pool of 22 sparks along lit edges and paints them face by face. In a frame `move`
 * runs once and hands sparks that are done, or whose edge went dark, a new edge; `paint` then runs
 * for one face at a time. Both read the shared figure, so its projection, order and edge lights
 * must be up to date.
 */
import { paintDisc, type Brush } from './brush.ts'
import type { Figure } from './figure.ts'

const MOST = 22
const { max, min, PI, random, round, sin } = Math

interface Glint {
  edge: number
  t: number
  fade: number
  speed: number
  size: number
  phase: number
}

/** Sparks that run along the bright edges. */
export class Glints {
  private readonly figure: Figure
  private counter = 0
  private readonly glints: Glint[] = Array.from({ length: MOST }, () => ({
    edge: -1,
    t: 1,
    fade: 0,
    speed: 0.16 + 0.26 * random(),
    size: 2.2 + 4.2 * random(),
    phase: 2 * PI * random(),
  }))

  constructor(figure: Figure) {
    this.figure = figure
  }

  /** Once the order is known: those whose edge has gone dark take another. */
  move() {
    const { brightEdges, dt, edgeOpS, size } = this.figure
    // At size 160 this is round(22 * 0.5) = 11 sparks; a small figure keeps at least 5.
    const shown = min(MOST, max(5, round(MOST * min(1, size / 320))))
    for (const [at, glint] of this.glints.entries()) {
      const isAlive = at < shown && glint.edge >= 0 && edgeOpS[glint.edge]! >= 0.1 && glint.t < 1
      // The gap to the target shrinks to 5 % in a twelfth of a second, whatever the frame rate.
      glint.fade += (Number(isAlive) - glint.fade) * (1 - 0.05 ** (12 * dt))
      if (isAlive) glint.t += glint.speed * dt
      else if (glint.fade < 0.05 && at < shown && brightEdges.length) {
        // Taken once the old spark has faded, so that none is seen to jump. Steps of 7 spread
        // them: with 20 bright edges they take 3, 10, 17, then 24 % 20 = 4.
        glint.edge = brightEdges[(7 * this.counter++ + 3) % brightEdges.length]!
        glint.t = 0
      }
    }
  }

  paint(brush: Brush, face: number) {
    const { mesh, px, py, size, t, edgesOf } = this.figure
    for (const glint of this.glints) {
      // An edge stands in the list of one face, the later painted, so a spark isn't drawn twice.
      if (glint.edge < 0 || !edgesOf[face]!.includes(glint.edge)) continue
      const [a, b] = mesh.edges[glint.edge]!
      const flicker = 0.75 + 0.25 * sin(9 * t + glint.phase)
      const radius = max(0.7, 0.0055 * size, (glint.size * flicker * sin(PI * min(1, glint.t)) * size) / 390)
      const [x, y] = [px[a]! + (px[b]! - px[a]!) * glint.t, py[a]! + (py[b]! - py[a]!) * glint.t]
      const halo = [
        [0, `rgba(160,215,255,${0.5 * glint.fade})`],
        [1, 'rgba(160,215,255,0)'],
      ] as const
      paintDisc(brush, [x, y, 5.5 * radius], halo, true)
      brush.g.beginPath()
      brush.g.arc(x, y, radius, 0, 2 * PI)
      brush.fill('#e3f2ff', glint.fade, true)
    }
  }
}
