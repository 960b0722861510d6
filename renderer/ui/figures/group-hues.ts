import type { Hue } from '../format/hues.ts'

/** Given to groups by their place. */
export const GROUP_HUES: readonly Hue[] = ['blue', 'emerald', 'violet', 'amber', 'rose', 'cyan', 'pink', 'teal']
export const groupHue = (at: number) => GROUP_HUES[at % GROUP_HUES.length]!
