interface Point {
  x: number
  y: number
}

/** Even steps of 1, 2 or 5 (times ten) from 0 to above the highest value, about `count` of them. */
export function ticksUpTo(most: number, count = 4): number[] {
  if (most <= 0) return [0, 1]
  const rough = most / count
  const unit = 10 ** Math.floor(Math.log10(rough))
  const step = Math.max(most <= count ? 1 : 0, [1, 2, 5, 10].find((times) => times * unit >= rough)! * unit)
  return Array.from({ length: Math.ceil(most / step) + 1 }, (_, at) => at * step)
}

const slope = (from: Point, to: Point) => (to.y - from.y) / (to.x - from.x || 1)

/** How steep the curve is at each point: flat at each peak, so that it never rises above what was measured. */
function tangentsOf(points: readonly Point[]): number[] {
  const slopes = points.slice(1).map((point, at) => slope(points[at]!, point))
  return points.map((_, at) => {
    const [before, after] = [slopes[at - 1], slopes[at]]
    if (before === undefined || after === undefined) return before ?? after ?? 0
    return before * after <= 0 ? 0 : (2 * before * after) / (before + after)
  })
}

/** A smooth line through the points, from left to right. */
export function monotonePath(points: readonly Point[]): string {
  const tangents = tangentsOf(points)
  const parts = points.map(({ x, y }, at) => {
    const before = points[at - 1]
    if (!before) return `M${x.toFixed(1)} ${y.toFixed(1)}`
    const third = (x - before.x) / 3
    const [from, to] = [before.y + third * tangents[at - 1]!, y - third * tangents[at]!]
    return `C${(before.x + third).toFixed(1)} ${from.toFixed(1)} ${(x - third).toFixed(1)} ${to.toFixed(1)} ${x.toFixed(1)} ${y.toFixed(1)}`
  })
  return parts.join('')
}

/** Which of `count` labels stand below the axis, so that at most `room` of them do; always the first. */
export function labelledPlaces(count: number, room: number): number[] {
  const step = Math.max(1, Math.ceil(count / Math.max(1, room)))
  return Array.from({ length: Math.ceil(count / step) }, (_, at) => at * step)
}

/** Two series of days as one: a day that the second one lacks counts as 0 there. */
export function joinByDate(
  series: readonly { date: string; count: number }[],
  other: readonly { date: string; count: number }[],
) {
  const others = new Map(other.map(({ date, count }) => [date, count]))
  return series.map(({ date, count }) => ({ date, value: count, value2: others.get(date) ?? 0 }))
}
