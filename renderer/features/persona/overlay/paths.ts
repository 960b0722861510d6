/**
 * Writes the outlines of petals and panels as SVG path data, in a square box whose centre is at
 * 198. Angles run clockwise, since y grows downwards: 225 is the upper left.
 */
export const BOX = 396
/** Where the four petals stand around her, in their order. */
export const QUARTER_ANGLES = [225, 315, 135, 45] as const

const radians = (degrees: number) => (degrees * Math.PI) / 180
const fixed = (value: number) => value.toFixed(2)
const at = (radius: number, angle: number) =>
  `${fixed(198 + radius * Math.cos(angle))} ${fixed(198 + radius * Math.sin(angle))}`

/** A quarter of a ring with round corners. */
export function petalPath(quarter: number) {
  const middle = QUARTER_ANGLES[quarter % 4]!
  // 34 degrees to either side make a petal of 68, which leaves 22 between neighbours.
  const [from, to] = [radians(middle - 34), radians(middle + 34)]
  // A rounding of 16 units along the edge, as an angle at each radius, to match the 16 between 174
  // and 190.
  const [outer, inner] = [16 / 190, 16 / 84]
  return [
    `M${at(174, from)} Q${at(190, from)} ${at(190, from + outer)} A190 190 0 0 1 ${at(190, to - outer)}`,
    `Q${at(190, to)} ${at(174, to)} L${at(100, to)} Q${at(84, to)} ${at(84, to - inner)}`,
    `A84 84 0 0 0 ${at(84, from + inner)} Q${at(84, from)} ${at(100, from)} Z`,
  ].join(' ')
}

/** A rectangle with round corners in the middle of the box. */
export function roundedPath(
  width: number,
  height: number,
  radius: number,
  box: readonly [number, number] = [BOX, BOX],
) {
  const [left, top] = [(box[0] - width) / 2, (box[1] - height) / 2]
  const [right, bottom] = [left + width, top + height]
  // Kept to half the shorter side, so that the arcs can't overlap: 100 by 20 with a radius of 30
  // gets 10.
  const r = Math.max(0, Math.min(radius, width / 2, height / 2))
  const arc = (x: number, y: number) => `A${fixed(r)} ${fixed(r)} 0 0 1 ${fixed(x)} ${fixed(y)}`
  return [
    `M${fixed(left + r)} ${fixed(top)} H${fixed(right - r)} ${arc(right, top + r)}`,
    `V${fixed(bottom - r)} ${arc(right - r, bottom)} H${fixed(left + r)} ${arc(left, bottom - r)}`,
    `V${fixed(top + r)} ${arc(left + r, top)} Z`,
  ].join(' ')
}
