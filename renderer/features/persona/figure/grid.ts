/*
 * Draws a swaying lattice on the crystal's faces. The lines are cut once, in the mesh's own
 * coordinates, when the grid is constructed. In each frame `prepare` works out the line spacing in
 * pixels, the gradient and one projection per arm; `paint` then projects and strokes the lines of
 * a single face. Until `prepare` has run the density is 0, so `paint` draws nothing and returns
 * false.
 */
import type { Brush } from './brush.ts'
import { TAN_H, VIEW, type Figure } from './figure.ts'
import { apply, clamp, dot, minus, type Vec } from './vectors.ts'

const DENSITY = 6.5
const { ceil, floor, max, min, sin, sqrt } = Math

/** Where the planes of the lattice cut a face, as pairs of ends with the phase of their sway: seven numbers a line. */
function slicesOf(corners: readonly Vec[]): Float64Array {
  const lines: number[] = []
  for (const axis of [0, 1, 2] as const) {
    const values = corners.map((corner) => corner[axis])
    // Planes stand 1 / 6.5 apart. Corner values from 0.1 to 0.5 give k from ceil(0.65) = 1 to
    // floor(3.25) = 3, so three planes cut the face.
    for (let k = ceil(min(...values) * DENSITY); k <= floor(max(...values) * DENSITY); k++) {
      const plane = k / DENSITY
      const ends = corners.flatMap((a, at) => {
        const b = corners[(at + 1) % 3]!
        // A positive product means that both ends lie on one side. Edges parallel to the plane are
        // left out, which also keeps the division below from being by zero.
        if (a[axis] === b[axis] || (a[axis] - plane) * (b[axis] - plane) > 0) return []
        const t = (plane - a[axis]) / (b[axis] - a[axis])
        return [a.map((value, c) => value + (b[c as 0] - value) * t) as unknown as Vec]
      })
      const [from, to] = ends
      if (from && to) lines.push(...from, ...to, 3.7 * from[0] + 2.9 * from[1] + 3.3 * from[2])
    }
  }
  return Float64Array.from(lines)
}

/** The lattice inside the crystal. */
export class SliceGrid {
  private readonly figure: Figure
  private readonly slices: readonly Float64Array[]
  private density = 0
  private gradient: CanvasGradient | undefined
  /** From an arm's coordinates to the screen in twelve numbers: thousands of points go through it in a frame. */
  private lenses: number[][] = []

  constructor(figure: Figure) {
    this.figure = figure
    const { faces, verts } = figure.mesh
    this.slices = faces.map((face) => slicesOf(face.map((at) => verts[at]!)))
  }

  prepare({ g }: Brush) {
    const { centre, size, eye, armL, armT } = this.figure
    // Pixels between neighbouring planes. `strength` is 0 up to 0.35 of them and full from 0.9 on.
    this.density = this.figure.pixelsPerUnit / DENSITY
    const [dx, dy] = [0.4 * size, 0.45 * size]
    this.gradient = g.createLinearGradient(centre.x - dx, centre.y - dy, centre.x + dx, centre.y + dy)
    this.gradient.addColorStop(0, '#00cfff')
    this.gradient.addColorStop(0.5, '#5468ff')
    this.gradient.addColorStop(1, '#ab4cff')
    const zoom = size / 2 / TAN_H
    this.lenses = armL.map((turn, arm) => {
      const from = minus(armT[arm]!, eye)
      const columns = (
        [
          [1, 0, 0],
          [0, 1, 0],
          [0, 0, 1],
        ] as const
      ).map((unitVector) => apply(turn, unitVector))
      // Three factors and an offset, so that a mesh point is turned, moved and seen from the eye
      // in one step. The forward row has no zoom, since it is the depth by which `paint` divides
      // the other two.
      const row = (way: Vec, by: number) => [...columns.map((column) => dot(way, column) * by), dot(way, from) * by]
      return [...row(VIEW.right, zoom), ...row(VIEW.up, zoom), ...row(VIEW.fwd, 1)]
    })
  }

  get strength() {
    return clamp((this.density - 0.35) / 0.55, 0, 1)
  }

  paint({ g, stroke }: Brush, face: number, isBack: boolean) {
    const { faceFres, mesh, quality, centre, t } = this.figure
    const fresnel = faceFres[face]!
    const shown = fresnel < 0.12 ? 0.85 : fresnel < 0.4 ? 0.95 : 0.55
    const alpha = quality.gridAlpha * this.strength * shown * (isBack ? 0.4 : 1)
    if (alpha < 0.01) return false
    const lines = this.slices[face]!
    const lens = this.lenses[mesh.faceArm[face]!]!
    const onto = (row: 0 | 4 | 8, at: number) =>
      lens[row]! * lines[at]! + lens[row + 1]! * lines[at + 1]! + lens[row + 2]! * lines[at + 2]! + lens[row + 3]!
    g.beginPath()
    for (let at = 0; at < lines.length; at += 7) {
      const [near, far] = [onto(8, at), onto(8, at + 3)]
      const [ax, ay] = [centre.x + onto(0, at) / near, centre.y - onto(4, at) / near]
      const [bx, by] = [centre.x + onto(0, at + 3) / far, centre.y - onto(4, at + 3) / far]
      const [dx, dy] = [bx - ax, by - ay]
      const length = sqrt(dx * dx + dy * dy) || 1
      const phase = lines[at + 6]!
      const sway = sin(phase + 3.3 * t) + 0.45 * sin(2.3 * phase - 5.7 * t)
      // Sideways shift per pixel of length: on a 10 px line the control point moves by 3 * 0.8 *
      // sway = 2.4 * sway px, and from 15 px on the cap of 4.5 holds.
      const bend = (min(4.5, 0.3 * length) * sway * 0.8) / length
      g.moveTo(ax, ay)
      g.quadraticCurveTo((ax + bx) / 2 - dy * bend, (ay + by) / 2 + dx * bend, bx, by)
    }
    const width = clamp(0.115 * this.density, 0.5, 0.72)
    // The wider, fainter stroke goes first, so that the gradient line lies on top of it; both use
    // the same path.
    if (this.density > 2.4 && !isBack) stroke('#7d8cff', 0.26 * alpha, width + 0.9, true)
    stroke(this.gradient!, min(1, 1.9 * alpha), width, true)
    return true
  }
}
