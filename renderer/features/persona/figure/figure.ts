import type { FairyMesh } from './mesh.ts'
import { fairyMesh } from './mesh.ts'
import { apply, IDENTITY, plus, rgbOf, times, unit, type Matrix, type Rgb, type Vec } from './vectors.ts'

export interface Quality {
  frontAlpha: number
  backAlpha: number
  darken: number
  contour: boolean
  creases: boolean
  grid: boolean
  gridAlpha: number
  spec: boolean
  wave: boolean
  heartThrough: boolean
  fillFloorPx: number
  edgeFloorPx: number
  /** Pixels of the drawing for each of the page; 0 asks the screen. */
  scale: number
  debugDepth: boolean
}

const QUALITY: Quality = {
  frontAlpha: 0.95,
  backAlpha: 0.7,
  darken: 0.66,
  contour: true,
  creases: true,
  grid: true,
  gridAlpha: 0.3,
  spec: false,
  wave: true,
  heartThrough: true,
  fillFloorPx: 1,
  edgeFloorPx: 1.1,
  scale: 0,
  debugDepth: false,
}

export const CYAN_LIGHT = unit([-4.5, -1.2, -3.2])
export const VIOLET_LIGHT = unit([4.6, 2.2, -3.6])
export const SKY_LIGHT = unit([-1, 2.2, 0.8])

const { atan2, cos, PI, sin, tan } = Math

/** From where she is seen, always the same. */
const EDIR: Vec = [sin(1.24) * sin(0.3), cos(1.24), sin(1.24) * cos(0.3)]
const FWD = times(EDIR, -1)
const RIGHT = unit([-FWD[2], 0, FWD[0]])
const UP: Vec = [-RIGHT[2] * FWD[1], RIGHT[2] * FWD[0] - RIGHT[0] * FWD[2], RIGHT[0] * FWD[1]]
export const VIEW = { fwd: FWD, right: RIGHT, up: UP, half: unit(plus(unit([-2.6, 3.6, 4.2]), EDIR)) }
export const TAN_H = tan(PI / 12)

const reals = (length: number) => new Float64Array(length)

/** The figure in one frame: where its points are, how its faces stand to the light, in which order they are painted. */
export class Figure {
  readonly mesh: FairyMesh = fairyMesh()
  readonly quality: Quality = { ...QUALITY }
  readonly distance = (this.mesh.R * 1.16) / (0.72 * TAN_H)
  readonly eye = times(EDIR, this.distance)

  size = 120
  /** Its clock, in seconds, and how much of it this frame covers. */
  t = 0
  dt = 0
  scale = 1
  centre = { x: 0, y: 0 }
  armL: Matrix[] = [IDENTITY, IDENTITY, IDENTITY, IDENTITY]
  armT: Vec[] = [0, 1, 2, 3].map(() => [0, 0, 0])

  /** By vertex: on the screen, in the room, and how far away. */
  readonly px = reals(this.mesh.verts.length)
  readonly py = reals(this.mesh.verts.length)
  readonly world: Vec[] = this.mesh.verts.map(() => [0, 0, 0])
  readonly vd = reals(this.mesh.verts.length)

  /** By face. A positive cosine looks away from us. */
  readonly normals: Vec[] = this.mesh.faces.map(() => [0, 0, 0])
  readonly faceCos = reals(this.mesh.faces.length)
  readonly faceFres = reals(this.mesh.faces.length)
  readonly faceDepth = reals(this.mesh.faces.length)
  readonly area = reals(this.mesh.faces.length)
  readonly faceTheta = this.mesh.faces.map((face) => {
    const [a, b, c] = face.map((at) => this.mesh.verts[at]!) as [Vec, Vec, Vec]
    return atan2(a[1] + b[1] + c[1], a[0] + b[0] + c[0])
  })

  /** Faces from behind to the front, among them the heart, which has the number after the last face. */
  lastOrder: number[] = []
  readonly lastRank = new Int32Array(this.mesh.faces.length).fill(-1)
  /** Each edge is painted with the nearer one of its faces. */
  readonly edgesOf: number[][] = this.mesh.faces.map(() => [])

  readonly edgeOpS = reals(this.mesh.edges.length)
  /** The light on each edge: cyan, violet, sky. */
  readonly edgeLit = reals(this.mesh.edges.length * 3)
  readonly edgeTheta = this.mesh.edges.map(([a, b]) => {
    const [from, to] = [this.mesh.verts[a]!, this.mesh.verts[b]!]
    return atan2(from[1] + to[1], from[0] + to[0])
  })
  readonly edgeColour: readonly Rgb[] = this.mesh.edgeStroke.map(rgbOf)
  brightEdges: number[] = []
  lastCounts = { faces: 0, contours: 0, creases: 0, grid: 0, specs: 0 }

  private darkened = Number.NaN
  private tints: { front: readonly Rgb[]; back: readonly Rgb[] } = { front: [], back: [] }

  get heartNumber() {
    return this.mesh.faces.length
  }
  /** Pixels of a length of 1 in the middle of the figure. */
  get pixelsPerUnit() {
    return (this.scale / (this.distance * TAN_H)) * (this.size / 2)
  }
  get heartRadius() {
    return this.mesh.heartR * this.pixelsPerUnit
  }

  tintOf(face: number, isBack: boolean): Rgb {
    const { darken } = this.quality
    if (darken !== this.darkened) {
      const dark = (hex: string) => {
        const colour = rgbOf(hex)
        const mean = (colour[0] + colour[1] + colour[2]) / 3
        return colour.map((value) => (value + (mean - value) * 0.1) * darken) as unknown as Rgb
      }
      this.tints = { front: this.mesh.faceFill.map(dark), back: this.mesh.faceFillBack.map(dark) }
      this.darkened = darken
    }
    return (isBack ? this.tints.back : this.tints.front)[face]!
  }

  /** From an arm's own coordinates into the room. */
  place(arm: number, vert: Vec): Vec {
    return plus(apply(this.armL[arm]!, vert), this.armT[arm]!)
  }

  /** From the room to the screen, with the distance. */
  screen([x, y, z]: Vec): Vec {
    const [ex, ey, ez] = this.eye
    const [dx, dy, dz] = [x - ex, y - ey, z - ez]
    const { fwd, right, up } = VIEW
    const depth = dx * fwd[0] + dy * fwd[1] + dz * fwd[2]
    const zoom = this.size / 2 / (depth * TAN_H)
    return [
      this.centre.x + (dx * right[0] + dz * right[2]) * zoom,
      this.centre.y - (dx * up[0] + dy * up[1] + dz * up[2]) * zoom,
      depth,
    ]
  }
}
