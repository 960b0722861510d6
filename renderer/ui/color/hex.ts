/**
 * Checks hex codes and converts them to slider values and back. Only six-digit codes count; others
 * become the fallback, by default the first preset, so `hexToHsv` gives a result for a malformed
 * code as well.
 */
export const COLOR_PRESETS = ['#64748b', '#3b82f6', '#06b6d4', '#8b5cf6', '#f59e0b', '#f97316', '#10b981', '#f43f5e']

export interface Hsv {
  /** Degrees from 0 to 360; the other two from 0 to 1. */
  h: number
  s: number
  v: number
}

export const isHexColor = (value: string | null | undefined): value is string => /^#[\da-f]{6}$/i.test(value ?? '')

export const normalizeHexColor = (value: string | null | undefined, fallback = COLOR_PRESETS[0]!) =>
  isHexColor(value) ? value.toUpperCase() : fallback

export function hexToHsv(color: string): Hsv {
  const hex = normalizeHexColor(color)
  const [r, g, b] = [1, 3, 5].map((at) => parseInt(hex.slice(at, at + 2), 16) / 255) as [number, number, number]
  const max = Math.max(r, g, b)
  const chroma = max - Math.min(r, g, b)
  let sextant = 0
  if (chroma === 0) sextant = 0
  else if (max === r) sextant = ((g - b) / chroma) % 6
  else if (max === g) sextant = (b - r) / chroma + 2
  else sextant = (r - g) / chroma + 4
  const h = sextant * 60
  // Red with more blue than green comes out negative: #FF00FF gives -1, so -60, which becomes 300.
  return { h: h < 0 ? h + 360 : h, s: max === 0 ? 0 : chroma / max, v: max }
}

export function hsvToHex({ h, s, v }: Hsv): string {
  const c = v * s
  const x = c * (1 - Math.abs(((h / 60) % 2) - 1))
  const sextants = [
    [c, x, 0],
    [x, c, 0],
    [0, c, x],
    [0, x, c],
    [x, 0, c],
  ]
  // Also serves hue 360, whose index 6 is past the list: x is 0 there, so it is red, just as at 0.
  const channels = sextants[Math.floor(h / 60)] ?? [c, 0, x]
  const twoDigits = (channel: number) => {
    const byte = Math.round(Math.min(255, Math.max(0, (channel + v - c) * 255)))
    return byte.toString(16).padStart(2, '0')
  }
  return `#${channels.map(twoDigits).join('')}`.toUpperCase()
}
