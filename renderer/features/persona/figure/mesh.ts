/*
 * Generates the crystal's fixed geometry with its colours and edge data. Each arm is laid out on
 * its own, with indices counted from 0; `build` then joins the four, shifts the indices, turns the
 * faces outwards and derives normals, colours and edges. The facets between ridge and border are
 * found in a flat layout, whose points must stand in the same sequence as the arm's. The mesh is
 * built on first demand and the same object goes to later callers, so none of them may change it.
 */
import { cross, dot, minus, plus, times, unit, type Vec } from './vectors.ts'

/**
 * A crystal of four arms. Each arm is a shell from pole to pole, with a thin bright ridge in its middle and facets on both
 * sides; within stand shards that touch it in corners only and catch light through it.
 */
export interface FairyMesh {
  verts: readonly Vec[]
  /**
   * Here a `Vec` holds three indices into `verts`, not coordinates. The lists named `face...` run
   * parallel to this one, as those named `edge...` do to `edges`.
   */
  faces: readonly Vec[]
  faceFill: readonly string[]
  faceFillBack: readonly string[]
  /** Thin and long, so they shine. */
  faceChamfer: readonly boolean[]
  faceArm: readonly number[]
  vertArm: readonly number[]
  edges: readonly (readonly [from: number, to: number])[]
  /** The second face is -1 at a border. */
  edgeFaces: readonly (readonly [number, number])[]
  edgeStroke: readonly string[]
  edgeN: readonly Vec[]
  /** How flat its faces lie to each other. */
  edgeDot: readonly number[]
  armDir: readonly Vec[]
  armShoulder: readonly Vec[]
  armLiftAxis: readonly Vec[]
  /** Where the veils begin. */
  armRoot: readonly (readonly Vec[])[]
  R: number
  heartR: number
}

type Flat = readonly [number, number]
const { abs, cos, min, PI, sin } = Math
const polar = (angle: number, radius: number, z: number): Vec => [cos(angle) * radius, sin(angle) * radius, z]

/** The triangles between points in a plane of which no other point lies in a triangle's circle. */
function triangulate(points: readonly Flat[]): Vec[] {
  const found: Vec[] = []
  for (const [a, [ax, ay]] of points.entries())
    for (let b = a + 1; b < points.length; b++)
      for (let c = b + 1; c < points.length; c++) {
        const [[bx, by], [cx, cy]] = [points[b]!, points[c]!]
        // Four times the signed area. Near zero the three points lie in a line and have no circle;
        // otherwise the sign tells which way they turn, and below two corners are swapped to give
        // the triangles one winding.
        const d = 2 * (ax * (by - cy) + bx * (cy - ay) + cx * (ay - by))
        if (abs(d) < 1e-9) continue
        const [a2, b2, c2] = [ax * ax + ay * ay, bx * bx + by * by, cx * cx + cy * cy]
        const ux = (a2 * (by - cy) + b2 * (cy - ay) + c2 * (ay - by)) / d
        const uy = (a2 * (cx - bx) + b2 * (ax - cx) + c2 * (bx - ax)) / d
        // Squared, like the distances it is compared with.
        const radius = (ax - ux) ** 2 + (ay - uy) ** 2
        const isOutside = ([x, y]: Flat, at: number) =>
          at === a || at === b || at === c || (x - ux) ** 2 + (y - uy) ** 2 > radius - 1e-9
        if (points.every(isOutside)) found.push(d > 0 ? [a, b, c] : [a, c, b])
      }
  return found
}

/** Front to back: how far from the axis, and how high. The ridge is the crystal's outline from the side. */
const RIDGE: readonly Flat[] = [
  ...([
    [0.16, 1.5],
    [0.95, 1.16],
    [1.62, 0.62],
  ] as const),
  ...([
    [2.059_99, 0.05],
    [1.62, -0.62],
    [0.95, -1.16],
    [0.16, -1.5],
  ] as const),
]
const VALLEY: readonly Flat[] = [
  ...([
    [0.2, 1.42],
    [0.5, 1.3],
    [0.78, 1.08],
    [1, 0.74],
    [1.1, 0.28],
  ] as const),
  ...([
    [1.1, -0.28],
    [1, -0.74],
    [0.78, -1.08],
    [0.5, -1.3],
    [0.2, -1.42],
  ] as const),
]
const SHOULDER: readonly Flat[] = [
  [1.2, 0.8],
  [1.2, -0.8],
]
const HALF_RIDGE = 0.05
/** Slightly bulging, so that no four points lie on a circle or in a line. */
const bulge = (at: number, of: number) => 0.05 * sin((PI * (at + 0.5)) / of)
/**
 * The sequence matters: 0 to 6 are the ridge, 7 to 16 the border, 17 and 18 the shoulder, just as
 * in `ids` of `armOf`. These places serve for choosing triangles; the points in space come from
 * the tables above.
 */
const UNROLLED: readonly Flat[] = [
  ...RIDGE.map((_, at) => [-bulge(at, 7), at / 6] as const),
  ...VALLEY.map((_, at) => [0.7 + bulge(at, 10), (at + 0.31) / 9.62] as const),
  [0.33, 0.312],
  [0.34, 0.694],
]

function armOf(index: number) {
  const middle = PI / 4 + (index * PI) / 2
  const verts: Vec[] = []
  const faces: { corners: Vec; isChamfer: boolean }[] = []
  const add = (vert: Vec) => verts.push(vert) - 1
  const push = (corners: Vec, isChamfer = false) => void faces.push({ corners, isChamfer })
  const ridgeOf = (side: number) =>
    RIDGE.map(([r, z]) => add(plus(polar(middle, r, z), polar(middle + PI / 2, side * min(HALF_RIDGE, r * 0.35), 0))))
  const ridges = [ridgeOf(-1), ridgeOf(1)] as const
  // Six strips between the two ridge lines, each cut into two long triangles: 12 chamfers an arm.
  for (let at = 0; at < 6; at++) {
    const [[a, b], [c, d]] = ridges.map((ridge) => [ridge[at]!, ridge[at + 1]!]) as [[number, number], [number, number]]
    push([a, c, d], true)
    push([a, d, b], true)
  }
  const valleyOf = (side: number, ridge: readonly number[]) => {
    // Stops 0.03 short of an eighth of a turn, so neighbouring arms leave a gap of 0.06 radians
    // and share no points. The edges along it are therefore borders.
    const border = VALLEY.map(([r, z]) => add(polar(middle + side * (PI / 4 - 0.03), r, z)))
    const inner = SHOULDER.map(([r, z]) => add(polar(middle + side * 0.36, r, z)))
    const ids = [...ridge, ...border, ...inner]
    // The 19 triangles chosen in the flat layout are carried over by index, the same ones for both
    // sides. Their winding may point inwards on one side; `build` sets that right.
    for (const corners of triangulate(UNROLLED)) push(corners.map((at) => ids[at]!) as unknown as Vec)
    return border
  }
  const [l, r] = [valleyOf(-1, ridges[0]), valleyOf(1, ridges[1])] as const
  // Shards stretched across the arm between its two borders. The first counts as a chamfer in arms
  // 1 and 3, which makes 4 * 12 + 2 = 50 chamfers.
  push([l[4]!, r[3]!, r[5]!], index % 2 === 1)
  push([l[1]!, r[1]!, r[3]!])
  push([l[1]!, r[3]!, l[3]!])
  push([l[8]!, r[8]!, r[6]!])
  push([l[8]!, r[6]!, l[6]!])
  return { verts, faces, middle }
}

const hex = (...channels: number[]) =>
  `#${channels
    .map((value) =>
      Math.round(min(255, Math.max(0, value)))
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`

const centreOf = (corners: readonly [Vec, Vec, Vec]) => times(plus(plus(corners[0], corners[1]), corners[2]), 1 / 3)
const normalOf = ([a, b, c]: readonly [Vec, Vec, Vec]) => unit(cross(minus(b, a), minus(c, a)))

function edgesOf(faces: readonly Vec[]) {
  const owners = new Map<number, number[]>()
  for (const [at, [a, b, c]] of faces.entries())
    for (const [from, to] of [
      [a, b],
      [b, c],
      [c, a],
    ] as const) {
      // Smaller index first, so that both faces arrive at one key: 12 and 7 give 7012. This holds
      // while there are fewer than 1000 points; there are 152.
      const key = min(from, to) * 1000 + Math.max(from, to)
      owners.set(key, [...(owners.get(key) ?? []), at])
    }
  return [...owners].map(([key, [first = -1, second = -1]]) => ({
    ends: [Math.floor(key / 1000), key % 1000] as const,
    faces: [first, second] as const,
  }))
}

function build(): FairyMesh {
  const arms = [0, 1, 2, 3].map(armOf)
  const verts = arms.flatMap((arm) => arm.verts)
  const cornersOf = ([a, b, c]: Vec) => [verts[a]!, verts[b]!, verts[c]!] as const
  const built = arms.flatMap(({ faces }, arm) =>
    faces.map(({ corners, isChamfer }) => {
      // How many points the arms before this one have: with 38 each, arm 2 starts at 76.
      const before = arms.slice(0, arm).reduce((sum, one) => sum + one.verts.length, 0)
      const [a, b, c] = corners.map((at) => at + before) as unknown as Vec
      const face: Vec = [a, b, c]
      // Outwards, away from the middle.
      const isOutward = dot(normalOf(cornersOf(face)), centreOf(cornersOf(face))) >= 0
      // Swapping two corners reverses the normal. The normals below are worked out from the turned
      // faces, so they point away from the origin.
      return { face: isOutward ? face : ([a, c, b] as Vec), isChamfer, arm }
    }),
  )
  const faces = built.map(({ face }) => face)
  const normals = faces.map((face) => normalOf(cornersOf(face)))
  // Brings the y of a normal from -1 to 1 onto 0 to 1. At 1 the front fill is 127, 123, 255; at 0
  // it is 91, 91, 255.
  const light = normals.map(([, y]) => y * 0.5 + 0.5)
  const edges = edgesOf(faces)
  // A border edge takes its one face twice, so `edgeN` is simply that face's normal. `edgeDot`
  // would then be 1, as if flat, which is why borders get a fixed value there.
  const second = ({ faces: [a, b] }: (typeof edges)[number]) => normals[b < 0 ? a : b]!
  return {
    verts,
    faces,
    faceFill: light.map((up) => hex(91 + 36 * up, 91 + 32 * up, 255)),
    faceFillBack: light.map((up) => hex(74 + 18 * up, 74 + 14 * up, 237 + 18 * up)),
    faceChamfer: built.map(({ isChamfer }) => isChamfer),
    faceArm: built.map(({ arm }) => arm),
    vertArm: arms.flatMap((arm, at) => arm.verts.map(() => at)),
    edges: edges.map(({ ends }) => ends),
    edgeFaces: edges.map((edge) => edge.faces),
    edgeStroke: edges.map(({ ends: [a, b] }) => {
      const height = (verts[a]![2] + verts[b]![2]) / 3
      return hex(120 + 40 * height, 140 + 30 * height, 255)
    }),
    edgeN: edges.map((edge) => unit(plus(normals[edge.faces[0]]!, second(edge)))),
    edgeDot: edges.map((edge) => (edge.faces[1] < 0 ? -0.993 : dot(normals[edge.faces[0]]!, second(edge)))),
    armDir: arms.map(({ middle }) => polar(middle, 1, 0)),
    armShoulder: arms.map(({ middle }) => polar(middle, 0.55, 0)),
    armLiftAxis: arms.map(({ middle }) => polar(middle + PI / 2, 1, 0)),
    armRoot: arms.map(({ middle }) =>
      [-4, -3, -2, -1, 0, 1, 2, 3, 4].map((k) => polar(middle + k * 0.03, 1.5 - abs(k) * 0.03, k * 0.0625)),
    ),
    R: 2.0612,
    heartR: 0.5,
  }
}

let built: FairyMesh | undefined
/** Worked out once, when she is first drawn. */
export const fairyMesh = () => (built ??= build())
