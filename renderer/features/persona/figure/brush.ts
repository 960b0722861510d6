/** Draws with an alpha and a way of mixing that the next stroke doesn't inherit. */
export interface Brush {
  g: CanvasRenderingContext2D
  fill(style: string | CanvasGradient, alpha: number, isAdded?: boolean): void
  stroke(style: string | CanvasGradient, alpha: number, width: number, isAdded?: boolean): void
}

export function brushOf(g: CanvasRenderingContext2D): Brush {
  const mix = (alpha: number, isAdded: boolean) => {
    g.globalAlpha = alpha
    g.globalCompositeOperation = isAdded ? 'lighter' : 'source-over'
  }
  return {
    g,
    fill(style, alpha, isAdded = false) {
      mix(alpha, isAdded)
      g.fillStyle = style
      g.fill()
    },
    stroke(style, alpha, width, isAdded = false) {
      mix(alpha, isAdded)
      g.strokeStyle = style
      g.lineWidth = width
      g.stroke()
    },
  }
}

/** A soft disc, by colours from its middle to its edge. */
export function paintDisc(
  { g, fill }: Brush,
  [x, y, radius]: readonly [number, number, number],
  stops: readonly (readonly [at: number, colour: string])[],
  isAdded = false,
) {
  const gradient = g.createRadialGradient(x, y, 0, x, y, radius)
  for (const [at, colour] of stops) gradient.addColorStop(at, colour)
  g.beginPath()
  g.arc(x, y, radius, 0, 2 * Math.PI)
  fill(gradient, 1, isAdded)
}
