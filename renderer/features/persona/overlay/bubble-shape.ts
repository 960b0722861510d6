type Point = readonly [x: number, y: number]

/** Seven corners, in shares of the bubble. */
const CORNERS: readonly Point[] = [
  ...([
    [0.02, 0.07],
    [0.56, 0],
    [0.98, 0.04],
    [1, 0.62],
  ] as const),
  ...([
    [0.95, 0.98],
    [0.38, 1],
    [0, 0.9],
  ] as const),
]
const HOLLOW = 0.06
const ROUND = 0.16
const MOST_OF_EDGE = 0.48

/** A gently broken outline with round corners, whose edges bow inwards a little. */
export function bubblePath(width: number, height: number) {
  const corners = CORNERS.map(([x, y]): Point => [x * width, y * height])
  const middle: Point = [width / 2, height / 2]
  const cut = ROUND * Math.min(width, height)
  const text = ([x, y]: Point) => `${x.toFixed(1)} ${y.toFixed(1)}`
  const towards = ([ax, ay]: Point, [bx, by]: Point): Point => {
    const length = Math.hypot(bx - ax, by - ay) || 1
    const share = Math.min(MOST_OF_EDGE, cut / length)
    return [ax + (bx - ax) * share, ay + (by - ay) * share]
  }
  /** The longer what is left of an edge, the deeper it bows. */
  const bowed = ([ax, ay]: Point, [bx, by]: Point): Point => {
    const [mx, my] = [(ax + bx) / 2, (ay + by) / 2]
    const [dx, dy] = [middle[0] - mx, middle[1] - my]
    const depth = (HOLLOW * Math.hypot(bx - ax, by - ay)) / (Math.hypot(dx, dy) || 1)
    return [mx + dx * depth, my + dy * depth]
  }
  const pieces = corners.map((corner, at) => {
    const before = corners.at(at - 1)!
    const after = corners[(at + 1) % corners.length]!
    const [start, end] = [towards(corner, before), towards(corner, after)]
    const from = towards(before, corner)
    return `${at ? '' : `M${text(from)} `}Q${text(bowed(from, start))} ${text(start)} Q${text(corner)} ${text(end)}`
  })
  return `${pieces.join(' ')} Z`
}

/** The first sentence is the title. */
export function splitMessage(message: string): [title: string, rest: string] {
  const end = /[.!?…](?=\s|$)/.exec(message)
  const at = end ? end.index + 1 : message.length
  return [message.slice(0, at).trim(), message.slice(at).trim()]
}
