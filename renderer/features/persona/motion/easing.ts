/** A curve from 0 to 1, as style sheets name it. */
export function cubicBezierEasing(x1: number, y1: number, x2: number, y2: number) {
  const at = (a: number, b: number, u: number) => 3 * a * u * (1 - u) ** 2 + 3 * b * u * u * (1 - u) + u ** 3
  const slope = (a: number, b: number, u: number) =>
    3 * a * (1 - u) ** 2 + 6 * (b - a) * u * (1 - u) + 3 * (1 - b) * u * u
  return (t: number) => {
    if (t <= 0) return 0
    if (t >= 1) return 1
    let u = t
    for (let step = 0; step < 5; step++) {
      const error = at(x1, x2, u) - t
      const rise = slope(x1, x2, u)
      if (Math.abs(error) < 1e-6 || Math.abs(rise) < 1e-6) break
      u -= error / rise
    }
    if (u >= 0 && u <= 1) return at(y1, y2, u)
    let [low, high] = [0, 1]
    for (let step = 0; step < 20; step++) {
      u = (low + high) / 2
      if (at(x1, x2, u) < t) low = u
      else high = u
    }
    return at(y1, y2, u)
  }
}

export const fraction = (value: number) => value - Math.floor(value)
export const smoothstep = (s: number) => s * s * (3 - 2 * s)
export const easeInOutQuad = (s: number) => (s < 0.5 ? 2 * s * s : 1 - (2 - 2 * s) ** 2 / 2)
/** How far along a way is between two of its points, from 0 to 1. */
export const share = (value: number, from: number, to: number) => Math.min(1, Math.max(0, (value - from) / (to - from)))
/** The share of the way to the goal that is covered in this time. */
export const follow = (rate: number, seconds: number) => 1 - Math.exp(-rate * seconds)

/** A gesture's chance decides once which side, arm and strength it takes. */
export const sideOf = (variant: number) => (variant < 0.5 ? 1 : -1)
export const armOf = (variant: number) => Math.floor(variant * 4) % 4
export const strengthOf = (variant: number) => 0.85 + fraction(variant * 7) * 0.3
