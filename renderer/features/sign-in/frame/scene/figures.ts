/** What floats behind the words, in pixels from the middle of the panel. Sizes follow the panel's width. */
export interface Body {
  kind: 'glow' | 'orb'
  x: number
  y: number
  size: number
  hue: Hue
  opacity: number
  /** How far it wanders along each axis, and how fast. */
  drift: { speedX: number; reachX: number; speedY: number; reachY: number }
  pulse: { speed: number; phase: number }
}

/** Points that drift on their own, drawn in one go. */
export interface Dust {
  pointSize: number
  opacity: number
  depth: number
  /** How much the pointer moves it: near dust more than far dust. */
  weight: number
  points: { x: number; y: number; speedX: number; speedY: number; hue: Hue }[]
}

export interface Figures {
  bodies: Body[]
  dust: Dust[]
}

export const HUES = ['#818cf8', '#a78bfa', '#38bdf8', '#e879f9'] as const
type Hue = (typeof HUES)[number]

/** Place as fractions of the panel from its middle, size, hue, opacity. */
const GLOWS = [
  [-0.25, 0.15, 650, 0, 0.28],
  [0.3, -0.1, 550, 1, 0.22],
  [-0.1, -0.25, 580, 2, 0.2],
  [0.25, 0.3, 480, 3, 0.16],
  [0.05, -0.35, 600, 0, 0.15],
  [-0.35, 0, 520, 2, 0.18],
] as const

/** Far, middle, near. Counts and sizes stand for a large panel, then for a small one. */
const DUST = [
  { count: [60, 15], pointSize: [2.5, 1.5], opacity: 0.35, depth: 0, speed: 0.02, weight: 0.15 },
  { count: [65, 20], pointSize: [3.5, 2], opacity: 0.45, depth: 1, speed: 0.04, weight: 0.4 },
  { count: [40, 14], pointSize: [5.5, 3.5], opacity: 0.7, depth: 3, speed: 0.08, weight: 1 },
] as const

export const isSmall = (width: number) => width < 640
export const scaleOf = (width: number) => Math.min(width, 1440) / 1440

export function arrangeFigures(width: number, height: number, random = Math.random): Figures {
  const scale = scaleOf(width)
  const between = (low: number, high: number) => low + random() * (high - low)
  const turn = () => between(0, 2 * Math.PI)

  const glows = GLOWS.map(([x, y, size, hue, opacity]): Body => ({
    kind: 'glow',
    x: x * width,
    y: y * height,
    size: size * scale,
    hue: HUES[hue],
    opacity,
    drift: {
      speedX: between(0.08, 0.18),
      reachX: between(25, 55) * scale,
      speedY: between(0.07, 0.16),
      reachY: between(20, 45) * scale,
    },
    pulse: { speed: between(0.14, 0.28), phase: turn() },
  }))

  const orbCount = isSmall(width) ? 5 : 8
  const orbs = Array.from({ length: orbCount }, (_, index): Body => {
    const angle = (index / orbCount) * 2 * Math.PI + between(0, 0.6)
    const distance = between(0.22, 0.6)
    return {
      kind: 'orb',
      x: Math.cos(angle) * distance * width,
      y: Math.sin(angle) * distance * height,
      size: between(50, 100) * scale,
      hue: HUES[index % HUES.length]!,
      opacity: between(0.2, 0.35) * 0.6,
      drift: {
        speedX: between(0.06, 0.16),
        reachX: between(12, 30) * scale,
        speedY: between(0.05, 0.13),
        reachY: between(10, 25) * scale,
      },
      pulse: { speed: between(0.3, 0.7), phase: turn() },
    }
  })

  const kind = isSmall(width) ? 1 : 0
  const dust = DUST.map(({ count, pointSize, speed, ...layer }): Dust => ({
    ...layer,
    pointSize: pointSize[kind],
    points: Array.from({ length: count[kind] }, () => {
      const angle = turn()
      const distance = between(0.15, 1) * 0.54
      return {
        x: Math.cos(angle) * distance * width,
        y: Math.sin(angle) * distance * height,
        speedX: between(-0.5, 0.5) * speed,
        speedY: between(-0.5, 0.5) * speed * 0.75,
        hue: HUES[Math.floor(random() * HUES.length)]!,
      }
    }),
  }))
  return { bodies: [...glows, ...orbs], dust }
}
