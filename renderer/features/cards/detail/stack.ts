/*
 * Builds the entries with which a card is put on the panel stack, and turns such an entry back
 * into what its panel shows. The builders encode the kind of panel in `type`, the card and its
 * part in `id`, and the card itself in `data`; `panelOf` decodes the same fields. A changed type
 * name, id format or data shape therefore has to change on both sides.
 */
import type { Card } from '../../../api/cards.ts'
import { text } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import type { PanelStackEntry } from '../../../core/panel-stack.ts'
import type { TextKey } from '../../../core/texts.ts'
import { CARD_ITEMS, type CardItem } from '../data/card-context.ts'

/**
 * Being a full Record, it makes the type check fail when a new card part has no label.
 */
export const CARD_TEMPLATE_ITEM_LABEL_KEYS: Record<CardItem, TextKey> = {
  checklist: 'cardTemplate.item.checklist',
  subtasks: 'cardTemplate.item.subtasks',
  customFields: 'cardTemplate.item.customFields',
  dependencies: 'cardTemplate.item.dependencies',
  documents: 'cardTemplate.item.documents',
  attachments: 'resources.title',
  activity: 'cardTemplate.item.activity',
  assignee: 'cardTemplate.item.assignee',
  dates: 'cardTemplate.item.dates',
  priority: 'cardTemplate.item.priority',
  labels: 'cardTemplate.item.labels',
}

/**
 * Number 12 and title "Plan" give the pieces "#", 12, " ", "Plan"; the fallback for an empty title
 * belongs to the branch without a number.
 */
export const cardHeading = ({ number, title }: Pick<Card, 'number' | 'title'>) =>
  number === null ? title || text('common.untitled') : phrase('#', number, ' ', title)

const ATTENTION = 'task_card_attention'

/** A card in a panel of its own. */
export const cardEntry = (card: Card): PanelStackEntry => ({
  type: 'task_card',
  id: card.id,
  title: cardHeading(card),
  noPadding: true,
  data: card,
})
/** The panel of a card that is still on its way. */
export const loadingEntry = (id: string): PanelStackEntry => ({
  type: 'task_card',
  id,
  title: text('common.loading'),
  noPadding: true,
})
/** One part of a card, alone in a panel. */
export const itemEntry = (card: Card, item: CardItem): PanelStackEntry => ({
  type: 'task_card_section',
  id: `${card.id}:${item}`,
  title: text(CARD_TEMPLATE_ITEM_LABEL_KEYS[item]),
  noPadding: true,
  data: card,
})
/** What waits for somebody on a card. One at a time is enough. */
export const buildAttentionPanelEntry = (card: Card, attentionId: string | null): PanelStackEntry => ({
  type: ATTENTION,
  id: `${card.id}:attention`,
  title: text('card.attention.sectionBlockersQuestions'),
  noPadding: true,
  replaceExistingType: true,
  data: { card, attentionId },
})

export type OpenPanel = { card: Card } & (
  | { kind: 'card' }
  | { kind: 'item'; item: CardItem }
  | { kind: 'attention'; attentionId: string | null }
)

/** What an entry of the stack shows. */
export function panelOf({ type, id, data }: PanelStackEntry): OpenPanel {
  // Comes first because `data` is a pair of card and attention id here, and the card itself in the
  // other entries.
  if (type === ATTENTION) return { kind: 'attention', ...(data as { card: Card; attentionId: string | null }) }
  const card = data as Card
  // Compares against ids rebuilt from the known parts instead of splitting the string: "c1:dates"
  // matches `dates`. The type is tested first, so `card.id` is not read for a whole card.
  const item = type === 'task_card_section' && CARD_ITEMS.find((name) => id === `${card.id}:${name}`)
  // A section whose id matches no known part falls back to the whole card.
  return item ? { kind: 'item', card, item } : { kind: 'card', card }
}
