import type { CardRelation, CardRelationType } from '../../../api/card-relations.ts'
import type { Card, CardDependencyState } from '../../../api/cards.ts'
import type { TextKey } from '../../../core/texts.ts'

/** In the order in which they are shown. */
export const RELATION_KINDS = ['blocked_by', 'blocks', 'related_to', 'duplicates', 'parent_of'] as const
export const RELATION_KIND_LABEL_KEYS: Record<CardRelationType, TextKey> = {
  blocked_by: 'relation.blockedBy',
  blocks: 'relation.blocks',
  related_to: 'relation.relatedTo',
  duplicates: 'relation.duplicates',
  parent_of: 'relation.parentOf',
}

/** A relation as one of its two cards sees it. */
export interface SeenRelation {
  id: string
  kind: CardRelationType
  cardId: string
  title: string
}

const SWAPPED: Partial<Record<CardRelationType, CardRelationType>> = { blocks: 'blocked_by', blocked_by: 'blocks' }

const seenFrom =
  (cardId: string) =>
  ({ id, type, ...ends }: CardRelation): SeenRelation =>
    ends.fromCardId === cardId
      ? { id, kind: type, cardId: ends.toCardId, title: ends.toCardTitle }
      : { id, kind: SWAPPED[type] ?? type, cardId: ends.fromCardId, title: ends.fromCardTitle }

/** What ties a card to others, each thing once: both cards may say the same. */
export function relationsOf(cardId: string, relations: readonly CardRelation[]): SeenRelation[] {
  const seen = relations.map(seenFrom(cardId))
  const isSame = (one: SeenRelation) => (other: SeenRelation) => one.kind === other.kind && one.cardId === other.cardId
  return seen.filter((relation, at) => seen.findIndex(isSame(relation)) === at)
}

const isOrder = (kind: CardRelationType) => kind === 'blocks' || kind === 'blocked_by'

/** The list without a relation. Of two cards one waits for the other, whoever says so: all of it goes at once. */
export const withoutRelation =
  (cardId: string, gone: SeenRelation) =>
  (relations: readonly CardRelation[]): readonly CardRelation[] =>
    relations.filter((relation) => {
      const seen = seenFrom(cardId)(relation)
      return seen.id !== gone.id && !(isOrder(gone.kind) && isOrder(seen.kind) && seen.cardId === gone.cardId)
    })

/** The cards that can still be tied to a card in a certain way. */
export function relationCandidates(
  cardId: string,
  kind: CardRelationType,
  seen: readonly SeenRelation[],
  cards: readonly Card[],
): Card[] {
  const tied = new Set(seen.filter((relation) => relation.kind === kind).map((relation) => relation.cardId))
  return cards.filter((card) => card.id !== cardId && !card.archived && !tied.has(card.id))
}

export type PrerequisiteState = 'done' | 'deleted' | 'archived' | 'reviewPending' | 'pending'

/** How a card stands that another one waits for. */
export function prerequisiteState(
  cardId: string,
  card: Card | undefined,
  dependencies: CardDependencyState | undefined,
): PrerequisiteState {
  const blocker = dependencies?.blockers.find((other) => other.cardId === cardId)
  const isOver = card?.status === 'done' || card?.status === 'cancelled'
  const isCleared = dependencies
    ? blocker
      ? blocker.status === 'done' && !dependencies.isBlocked
      : !card || isOver
    : isOver && !card.archived
  if (isCleared) return 'done'
  if (blocker?.deleted) return 'deleted'
  if (card?.archived || blocker?.archived) return 'archived'
  return blocker?.status === 'done' ? 'reviewPending' : 'pending'
}
