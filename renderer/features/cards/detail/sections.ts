import type { ComponentType } from 'react'
import type { CardItem } from './card-context.ts'

/**
 * What shows and changes each part of a card: in the card's own panel below its description, or alone in a panel. They
 * read the card with `useCardDetail`. A part without an entry is not shown. `roadmap` is never alone.
 */
export const CARD_SECTIONS: Partial<Record<CardItem | 'roadmap', ComponentType>> = {}
