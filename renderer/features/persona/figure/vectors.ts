/**
 * Does the small arithmetic on vectors, rotation matrices and colours; each function returns a new
 * value and leaves its arguments alone. Matrices are stored row by row and multiply a column
 * vector from the left, so `product(a, b)` turns by `b` first and by `a` after it. Angles are in
 * radians.
 */
export type Vec = readonly [x: number, y: number, z: number]
/** Row by row. */
export type Matrix = readonly [number, number, number, number, number, number, number, number, number]
export type Rgb = readonly [red: number, green: number, blue: number]

const { cos, hypot, sin } = Math

export const IDENTITY: Matrix = [1, 0, 0, 0, 1, 0, 0, 0, 1]

/**
 * Should `least` exceed `most`, `most` wins.
 */
export const clamp = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value))
export const minus = (a: Vec, b: Vec): Vec => [a[0] - b[0], a[1] - b[1], a[2] - b[2]]
export const plus = (a: Vec, b: Vec): Vec => [a[0] + b[0], a[1] + b[1], a[2] + b[2]]
export const times = (a: Vec, by: number): Vec => [a[0] * by, a[1] * by, a[2] * by]
export const dot = (a: Vec, b: Vec) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2]
/**
 * At right angles to both; swapping the two flips its direction.
 */
export const cross = (a: Vec, b: Vec): Vec => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
]
export function unit([x, y, z]: Vec): Vec {
  // A vector of no length stays zero instead of becoming NaN.
  const length = hypot(x, y, z) || 1
  return [x / length, y / length, z / length]
}

/**
 * A positive angle turns y towards z here, z towards x in `aboutY`, and x towards y in `aboutZ`.
 */
export const aboutX = (a: number): Matrix => [1, 0, 0, 0, cos(a), -sin(a), 0, sin(a), cos(a)]
export const aboutY = (a: number): Matrix => [cos(a), 0, sin(a), 0, 1, 0, -sin(a), 0, cos(a)]
export const aboutZ = (a: number): Matrix => [cos(a), -sin(a), 0, sin(a), cos(a), 0, 0, 0, 1]
/**
 * The axis must have length 1, or the result would also stretch. For (0, 0, 1) it equals `aboutZ`.
 */
export function about([x, y, z]: Vec, a: number): Matrix {
  const [c, s] = [cos(a), sin(a)]
  const k = 1 - c
  return [
    k * x * x + c,
    k * x * y - s * z,
    k * x * z + s * y,
    k * x * y + s * z,
    k * y * y + c,
    k * y * z - s * x,
    k * x * z - s * y,
    k * y * z + s * x,
    k * z * z + c,
  ] as unknown as Matrix
}

export function product(a: Matrix, b: Matrix): Matrix {
  // `row` is the index of the row's first cell, not its number: `cell(3, 1)` is a[3]·b[1] +
  // a[4]·b[4] + a[5]·b[7].
  const cell = (row: 0 | 3 | 6, column: 0 | 1 | 2) =>
    a[row] * b[column] + a[(row + 1) as 1] * b[(column + 3) as 3] + a[(row + 2) as 2] * b[(column + 6) as 6]
  return [
    cell(0, 0),
    cell(0, 1),
    cell(0, 2),
    cell(3, 0),
    cell(3, 1),
    cell(3, 2),
    cell(6, 0),
    cell(6, 1),
    cell(6, 2),
  ] as unknown as Matrix
}
export const scaled = (m: Matrix, by: number) => m.map((value) => value * by) as unknown as Matrix
export const apply = (m: Matrix, [x, y, z]: Vec): Vec => [
  m[0] * x + m[1] * y + m[2] * z,
  m[3] * x + m[4] * y + m[5] * z,
  m[6] * x + m[7] * y + m[8] * z,
]

/** The shorter way round from one angle to another: after a full turn nobody has to turn back. */
export const turnBetween = (from: number, to: number) => Math.atan2(sin(to - from), cos(to - from))

/**
 * Wants the form with six digits after a `#`: '#ffd166' gives 255, 209, 102. The short form leaves
 * NaN for blue.
 */
export const rgbOf = (hex: string): Rgb =>
  [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16)) as unknown as Rgb
/**
 * `| 0` cuts off the fractions that `mixed` can leave.
 */
export const css = ([r, g, b]: Rgb, alpha = 1) => `rgba(${r | 0},${g | 0},${b | 0},${alpha})`
/**
 * A share above 1 stops at `b`; one below 0 is not held back. From 100 to 200, a share of 0.25
 * gives 125.
 */
export const mixed = (a: Rgb, b: Rgb, share: number) =>
  a.map((value, at) => value + (b[at as 0] - value) * Math.min(1, share)) as unknown as Rgb
