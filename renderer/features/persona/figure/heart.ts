/*
 * Paints the heart as soft discs in two passes: one takes its place in the order of the faces, the
 * other goes over the finished body. `heart` strengthens and widens the glow in both, while the
 * pearl doesn't depend on it.
 */
import { paintDisc, type Brush } from './brush.ts'
import type { Figure } from './figure.ts'
import { css, mixed, type Rgb } from './vectors.ts'

const COLD: Rgb = [125, 140, 255]
/**
 * Almost opaque up to 0.94 of its 1.06 radii, which is about one heart radius, then a soft rim.
 */
const PEARL = [
  [0, 'rgba(236,239,252,0.97)'],
  [0.45, 'rgba(197,200,238,0.95)'],
  [0.8, 'rgba(158,160,214,0.93)'],
  [0.94, 'rgba(128,130,192,0.9)'],
  [1, 'rgba(128,130,192,0)'],
] as const

/** The heart itself, between the faces behind it and those before it. */
export function paintHeart({ centre: { x, y }, heartRadius }: Figure, brush: Brush, heart: number, mood: Rgb) {
  const glow = mixed(COLD, mood, 0.3 + 0.7 * heart)
  const around = [
    [0, css(glow, 0.32 + 0.3 * heart)],
    [1, css(glow, 0)],
  ] as const
  paintDisc(brush, [x, y, 2.3 * heartRadius * (1 + 0.25 * heart)], around)
  paintDisc(brush, [x, y, 1.06 * heartRadius], PEARL)
}

/** Its light through the whole body. */
export function paintHeartThrough({ centre: { x, y }, heartRadius }: Figure, brush: Brush, heart: number, mood: Rgb) {
  const around = [
    [0, css(mood, Math.min(0.85, 0.08 + 0.5 * heart))],
    [1, css(mood, 0)],
  ] as const
  paintDisc(brush, [x, y, heartRadius * (2 + 1.6 * heart)], around, true)
  if (heart <= 0.35) return
  // Grows from zero at 0.35, so the core doesn't pop in; at heart 1 its alpha is 1.1 * 0.65 =
  // 0.715.
  const core = [
    [0, css([244, 248, 255], Math.min(0.8, 1.1 * (heart - 0.35)))],
    [1, css([244, 248, 255], 0)],
  ] as const
  paintDisc(brush, [x, y, heartRadius], core, true)
}
