import type { CardItem } from '../detail/card-context.ts'

/** What a card's panel shows, from left to right. */
export const CARD_SCREENS = ['activity', 'card', 'workflow', 'context', 'refinement', 'result'] as const
export type CardScreen = (typeof CARD_SCREENS)[number]

const SHOWN_ON_CARD = new Set<CardItem>([
  'attachments',
  'documents',
  'dependencies',
  'subtasks',
  'customFields',
  'checklist',
])
const BY_PANEL: Record<string, CardScreen> = {
  workflow: 'workflow',
  overview: 'card',
  properties: 'card',
  structure: 'context',
  context: 'context',
  refinement: 'refinement',
  result: 'result',
}

/** The screen that an address or an item asks for. What needs somebody (`attention`) lies over the activity. */
export const getInitialCardScreen = (panel?: string | null, item?: CardItem | null): CardScreen =>
  item && SHOWN_ON_CARD.has(item) ? 'card' : (BY_PANEL[panel ?? ''] ?? 'activity')

/** How the address names a screen: `getInitialCardScreen` reads it back. */
export const panelOfScreen = (screen: CardScreen | 'attention') => (screen === 'card' ? 'overview' : screen)
