import { GROUP_HUES } from './group-hues.ts'

const known = new Map<string, string>()

/** The value of a colour token: a canvas can't read the page's variables. */
export function tokenColour(name: string): string {
  const found =
    known.get(name) ?? getComputedStyle(document.documentElement).getPropertyValue(`--quillon-${name}`).trim()
  if (found) known.set(name, found)
  return found || '#94a3b8'
}

export const seriesColour = (at: number, chosen?: string) => chosen ?? tokenColour(GROUP_HUES[at % GROUP_HUES.length]!)

const channelsOf = (colour: string) => {
  const digits = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(colour)?.[1]
  const whole = digits?.length === 3 ? digits.replaceAll(/./g, '$&$&') : digits
  return whole && [0, 2, 4].map((at) => Number.parseInt(whole.slice(at, at + 2), 16))
}

/** A colour of another kind stays as it is. */
export function withAlpha(colour: string, alpha: number): string {
  const channels = channelsOf(colour)
  return channels ? `rgba(${channels.join(', ')}, ${alpha})` : colour
}

/** Nearer to white by a part from 0 to 1. A colour of another kind stays as it is. */
export function lightenColor(colour: string, amount: number): string {
  const channels = channelsOf(colour)
  return channels ? `rgb(${channels.map((one) => Math.round(one + (255 - one) * amount)).join(', ')})` : colour
}
