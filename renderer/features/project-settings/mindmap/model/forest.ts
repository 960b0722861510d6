import type { MindmapCard } from '../../../../api/scopes.ts'

type Cards = readonly MindmapCard[]
export type ChildrenMap = ReadonlyMap<string, Cards>
export type CardsById = ReadonlyMap<string, MindmapCard>

/** Under a card that nobody has unfolded. */
export const MAX_VISIBLE_CHILDREN = 8

const ORDER_DIGITS = 8
const collator = new Intl.Collator()

export const mindmapSortKey = ({ order, number, title }: Pick<MindmapCard, 'order' | 'number' | 'title'>) =>
  `${String(order ?? 0).padStart(ORDER_DIGITS, '0')}:${number ?? ''}:${(title ?? '').toLowerCase()}`

const sorted = new WeakMap<Cards, Cards>()

/**
 * The cards of a map in the order in which they stand beside each other. All else here keeps the order that it is given:
 * thousands are sorted once, and not again when somebody comes back to them.
 */
export function sortMindmapSiblings(cards: Cards): Cards {
  const known =
    sorted.get(cards) ??
    cards
      .map((card) => ({ card, key: mindmapSortKey(card) }))
      .sort((a, b) => collator.compare(a.key, b.key))
      .map(({ card }) => card)
  sorted.set(cards, known)
  return known
}

export const byId = (cards: Cards): CardsById => new Map(cards.map((card) => [card.id, card]))

export function groupBy<Row>(rows: readonly Row[], keyOf: (row: Row) => string): Map<string, Row[]> {
  const groups = new Map<string, Row[]>()
  for (const row of rows) {
    const key = keyOf(row)
    const group = groups.get(key)
    if (group) group.push(row)
    else groups.set(key, [row])
  }
  return groups
}

/** A card begins a tree where its parent isn't on the map. */
export const rootsOf = (cards: Cards, known: CardsById) =>
  cards.filter(({ mindmap, parentTaskId }) => mindmap.isRoot || !parentTaskId || !known.has(parentTaskId))

export function childrenByParent(cards: Cards): ChildrenMap {
  const known = new Set(cards.map(({ id }) => id))
  const hung = cards.filter(({ parentTaskId }) => parentTaskId && known.has(parentTaskId))
  return groupBy(hung, ({ parentTaskId }) => parentTaskId!)
}

/** All that hangs below a card. Links that lead in a circle end it. */
export function descendantIds(cardId: string, children: ChildrenMap): Set<string> {
  const found = new Set<string>()
  const walk = (id: string) => {
    for (const child of children.get(id) ?? [])
      if (!found.has(child.id)) {
        found.add(child.id)
        walk(child.id)
      }
  }
  walk(cardId)
  return found
}

export function subtreeHeight(cardId: string, children: ChildrenMap, above: ReadonlySet<string> = new Set()): number {
  if (above.has(cardId)) return 0
  const path = new Set([...above, cardId])
  const own = children.get(cardId) ?? []
  return own.length ? 1 + Math.max(...own.map(({ id }) => subtreeHeight(id, children, path))) : 0
}

/** From the topmost card that is there down to the card itself. */
export function pathFromRoot(cardId: string, cards: CardsById): string[] {
  const path: string[] = []
  for (let card = cards.get(cardId); card && !path.includes(card.id); card = cards.get(card.parentTaskId ?? ''))
    path.unshift(card.id)
  return path
}

export const branchIds = (cardId: string, cards: CardsById, children: ChildrenMap) =>
  new Set([...pathFromRoot(cardId, cards), cardId, ...descendantIds(cardId, children)])

interface Shown {
  cards: Cards
  focusedRootId: string | null
  /** Cards that show all their children. */
  expanded: ReadonlySet<string>
  /** Shown whatever is folded: the open card and those above it. */
  kept: ReadonlySet<string>
}

/** Every tree by its first card, and the focused one with all that isn't folded away. */
export function renderedCards({ cards, focusedRootId, expanded, kept }: Shown): Cards {
  const known = byId(cards)
  const children = childrenByParent(cards)
  const rendered = new Set(rootsOf(cards, known).map(({ id }) => id))
  const walked = new Set<string>()
  const walk = (id: string) => {
    if (walked.has(id)) return
    walked.add(id)
    rendered.add(id)
    const own = children.get(id) ?? []
    for (const child of expanded.has(id) ? own : own.slice(0, MAX_VISIBLE_CHILDREN)) walk(child.id)
  }
  if (focusedRootId && known.has(focusedRootId)) walk(focusedRootId)
  for (const id of kept) if (known.get(id)?.mindmap.rootCardId === focusedRootId) rendered.add(id)
  return cards.filter(({ id }) => rendered.has(id))
}

/** A card that hangs nowhere any more, with its own tree, before the cloud has said so. */
export function rerootSubtree(cards: Cards, cardId: string): Cards {
  if (!cards.some(({ id }) => id === cardId)) return cards
  const children = childrenByParent(cards)
  const depths = new Map([[cardId, 0]])
  // Entries that are added meanwhile are walked too.
  for (const [id, depth] of depths)
    for (const child of children.get(id) ?? []) if (!depths.has(child.id)) depths.set(child.id, depth + 1)
  return cards.map((card) => {
    const depth = depths.get(card.id)
    if (depth === undefined) return card
    const mindmap = { isRoot: card.id === cardId, rootCardId: cardId, depth }
    return card.id === cardId ? { ...card, parentTaskId: null, mindmap } : { ...card, mindmap }
  })
}
