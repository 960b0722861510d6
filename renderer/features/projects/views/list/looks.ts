import type { CardPriority } from '../../../../api/cards.ts'
import type { Hue } from '../../../../ui/hues.ts'

const STATUS_HUES = ['rose', 'blue', 'emerald', 'amber', 'violet', 'cyan'] as const

/** Tells the statuses of a board apart, by their place on it. */
export const hueOfStatus = (position: number): Hue => STATUS_HUES[Math.max(0, position) % STATUS_HUES.length]!

export const PRIORITY_HUES: Record<CardPriority, Hue> = { high: 'amber', medium: 'blue', low: 'slate' }

export const colourOf = (hue: Hue) => `var(--quillon-${hue})`

/** What a cell holds that opens a choice: it fills the cell, and shows what it is when pointed at. */
export const CELL_BUTTON =
  '-mx-1.5 flex h-7 w-[calc(100%+12px)] min-w-0 items-center gap-1.5 rounded-sm px-1.5 -outline-offset-2 hover:bg-press aria-expanded:bg-press'
