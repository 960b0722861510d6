import type { CardItem } from '../data/card-context.ts'

/** What a card's panel shows, from left to right. */
export const CARD_SCREENS = ['activity', 'card', 'workflow', 'context', 'refinement', 'result'] as const
export type CardDetailScreen = (typeof CARD_SCREENS)[number]

const CARD_SCREEN_SECTIONS = new Set<CardItem>([
  'attachments',
  'documents',
  'dependencies',
  'subtasks',
  'customFields',
  'checklist',
])
const BY_PANEL: Record<string, CardDetailScreen> = {
  workflow: 'workflow',
  overview: 'card',
  properties: 'card',
  structure: 'context',
  context: 'context',
  refinement: 'refinement',
  result: 'result',
}

/** The screen that an address or an item asks for. What needs somebody (`attention`) lies over the activity. */
export const getInitialCardScreen = (panel?: string | null, item?: CardItem | null): CardDetailScreen =>
  item && CARD_SCREEN_SECTIONS.has(item) ? 'card' : (BY_PANEL[panel ?? ''] ?? 'activity')

/** How the address names a screen: `getInitialCardScreen` reads it back. */
export const panelOfScreen = (screen: CardDetailScreen | 'attention') => (screen === 'card' ? 'overview' : screen)
