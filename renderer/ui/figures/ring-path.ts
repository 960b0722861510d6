/** Degrees from twelve o'clock, clockwise. */
export function polarToPoint(cx: number, cy: number, radius: number, degrees: number) {
  const angle = ((degrees - 90) * Math.PI) / 180
  return { x: cx + radius * Math.cos(angle), y: cy + radius * Math.sin(angle) }
}

/** The outline of a piece of a ring. */
export function ringSegmentPath(cx: number, cy: number, inner: number, outer: number, start: number, end: number) {
  const at = (radius: number, degrees: number) => {
    const { x, y } = polarToPoint(cx, cy, radius, degrees)
    return `${x} ${y}`
  }
  const isLarge = end - start > 180 ? 1 : 0
  return [
    `M ${at(outer, start)}`,
    `A ${outer} ${outer} 0 ${isLarge} 1 ${at(outer, end)}`,
    `L ${at(inner, end)}`,
    `A ${inner} ${inner} 0 ${isLarge} 0 ${at(inner, start)}`,
    'Z',
  ].join(' ')
}
