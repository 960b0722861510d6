import type { CSSProperties } from 'react'

/** Colours that tell things apart and say nothing by themselves. */
export const HUES = [
  'slate',
  'blue',
  'sky',
  'cyan',
  'teal',
  'emerald',
  'amber',
  'orange',
  'rose',
  'pink',
  'violet',
  'indigo',
] as const
export type Hue = (typeof HUES)[number]

/** One of the twelve, or a colour that people chose themselves. */
export type HueOrColour = Hue | `#${string}`

/** Gives an element and what stands in it the colour `--hue`. */
export const hueStyle = (hue: HueOrColour) =>
  ({ '--hue': hue.startsWith('#') ? hue : `var(--quillon-${hue})` }) as CSSProperties
