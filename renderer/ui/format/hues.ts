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

/** Gives an element and what stands in it the colour `--hue`: a quiet one for what a table of states doesn't know. */
export const hueStyle = (hue: HueOrColour | null | undefined) =>
  ({ '--hue': hue?.startsWith('#') ? hue : `var(--quillon-${hue || 'slate'})` }) as CSSProperties
