/*
 * Checks the functions behind the mindmap: where cards stand, which are folded away, what is
 * counted below them, where they may be hung, and which edges and saved positions come out. Most
 * cases build their cards from short paths and compare plain results with fixed numbers. The
 * fixtures hold only some fields and are cast, so a function that begins to read another field
 * needs it added there.
 */
import { describe, expect, it } from 'vitest'
import type { CardRelation } from '../../../../api/card-relations.ts'
import type { MindmapCard } from '../../../../api/scopes.ts'
import { buildRelationEdges, buildStructureEdges, handleOffsets } from './edges.ts'
import { byId, childrenByParent, renderedCards, rerootSubtree } from './forest.ts'
import { layoutMindmap } from './layout.ts'
import { validateReparent } from './reparent.ts'
import { readMindmapPositions, withMindmapPositions } from './settings.ts'
import { descendantStats, hiddenCount, progressOf } from './stats.ts'

/** Cards by their path: `a/b` hangs below `a`. */
const cardsOf = (...paths: string[]) =>
  paths.map((path, order): MindmapCard => {
    // The last name in a path is the card's id, so it has to differ between paths; the first is
    // the root, and the number of slashes is the depth.
    const names = path.split('/')
    const id = names.at(-1)!
    const mindmap = { isRoot: names.length === 1, rootCardId: names[0]!, depth: names.length - 1 }
    const card = { id, title: id, order, number: order, status: 'open', blockingAttentionCount: 0, mindmap }
    return { ...card, parentTaskId: names.at(-2) ?? null } as MindmapCard
  })
const forestOf = (cards: readonly MindmapCard[]) => ({ cards: byId(cards), children: childrenByParent(cards) })
const TEN = Array.from({ length: 10 }, (_, at) => `a/k${at}`)

it('lays out all trees in one or two columns, and one of them with its branches beside the others', () => {
  const places = (paths: string[], focused: string | null = null) => {
    const layout = layoutMindmap(cardsOf(...paths), focused)
    return Object.fromEntries([...layout].map(([id, { x, y }]) => [id, [x, y]]))
  }
  expect(places(['a', 'b', 'c'])).toEqual({ a: [96, 88], b: [96, 256], c: [96, 424] })
  expect(places(['a', 'b', 'c', 'd'])).toMatchObject({ b: [456, 88], c: [96, 256], d: [456, 256] })
  // The children have their centres at 138 and 224, so a has its own at 181 and its top at 181 -
  // 66 = 115.
  expect(places(['a', 'a/x', 'a/y', 'b'], 'a')).toEqual({ a: [332, 115], x: [722, 104], y: [722, 190], b: [96, 88] })
})

it('folds away what hangs beyond eight children, but never the open card', () => {
  const cards = cardsOf('a', ...TEN, 'a/k9/deep', 'b')
  const { children } = forestOf(cards)
  const stats = descendantStats(cards, children, '2026-01-01')
  const shown = (options: { expanded?: string[]; kept?: string[] }) =>
    renderedCards({
      cards,
      focusedRootId: 'a',
      expanded: new Set(options.expanded),
      kept: new Set(options.kept),
    }).length
  // Two of the ten children are beyond the eight, and one card hangs under k9: 1 + 1 + 1 = 3.
  expect(hiddenCount('a', children, stats)).toBe(3)
  // Folded, a with eight children and b make 10; expanded, all 13 cards show.
  expect([shown({}), shown({ kept: ['k9'] }), shown({ expanded: ['a'] })]).toEqual([10, 11, 13])
})

it('counts what is done below a card', () => {
  const cards = cardsOf('a', 'a/b', 'a/b/c', 'a/d').map((card) =>
    card.id === 'b' || card.id === 'd' ? { ...card, status: 'done' as const } : card,
  )
  const stats = descendantStats(cards, childrenByParent(cards), '2026-01-01')
  // Below a are b, c and d, of which two are done: 2 of 3 is 67 percent. With nothing below it, d
  // goes by its own status.
  expect(progressOf(cards[0]!, stats.get('a')!)).toBe(67)
  expect(progressOf(cards[3]!, stats.get('d')!)).toBe(100)
})

it.each([
  ['b', null, null],
  ['b', 'b', 'mindmap.reparentSelfError'],
  ['b', 'gone', 'mindmap.reparentGenericError'],
  ['b', 'c', 'mindmap.reparentCycleError'],
  ['b', 'x', null],
  ['b', 'y', 'mindmap.reparentDepthError'],
  ['c', 'y', null],
  ['x', 'c', 'mindmap.reparentDepthError'],
])('hanging %s under %s says %s', (child, parent, problem) => {
  // The new depth is that of the parent plus one plus the height of what is moved: b with c under
  // y gives 1 + 1 + 1 = 3, one too deep, while under x it gives 2.
  expect(validateReparent(child, parent, forestOf(cardsOf('a', 'a/b', 'a/b/c', 'x', 'x/y')))).toBe(problem)
})

it('lets a torn off card begin a tree with all that hangs below it', () => {
  const torn = rerootSubtree(cardsOf('a', 'a/b', 'a/b/c', 'a/d'), 'b')
  expect(torn.map(({ id, parentTaskId, mindmap }) => [id, parentTaskId, mindmap.rootCardId, mindmap.depth])).toEqual([
    ['a', null, 'a', 0],
    ['b', null, 'b', 0],
    ['c', 'b', 'b', 1],
    ['d', 'a', 'a', 1],
  ])
})

it('survives cards that hang below each other', () => {
  const [a, b] = cardsOf('a', 'b') as [MindmapCard, MindmapCard]
  const circle = [
    { ...a, parentTaskId: 'b' },
    { ...b, parentTaskId: 'a' },
  ]
  const { children } = forestOf(circle)
  expect(descendantStats(circle, children, '2026-01-01').size).toBe(2)
  expect(layoutMindmap(circle, 'a').size).toBe(2)
  expect(rerootSubtree(circle, 'a')).toHaveLength(2)
})

describe('edges', () => {
  it('draws one edge for a relation that is told from both sides, and none that the tree shows', () => {
    const cards = cardsOf('a', 'a/b', 'c')
    const relation = (fromCardId: string, type: CardRelation['type'], toCardId: string) =>
      ({ fromCardId, toCardId, type }) as CardRelation
    const relations = [
      relation('a', 'blocked_by', 'c'),
      relation('c', 'blocks', 'a'),
      relation('c', 'related_to', 'b'),
      relation('b', 'related_to', 'c'),
      relation('a', 'parent_of', 'b'),
      relation('a', 'duplicates', 'a'),
      relation('a', 'blocks', 'elsewhere'),
    ]
    // The first two say the same and become one edge, as do the two of related_to. The tree
    // already shows a with b, a card has no edge to itself, and elsewhere is not among the ids.
    const edges = buildRelationEdges(relations, new Set(['a', 'b', 'c']), buildStructureEdges(cards))
    expect(edges.map(({ id }) => id)).toEqual(['blocks:c:a', 'related_to:b:c'])
  })

  it('leaves a card at places of their own', () => {
    expect([1, 2, 4, 9].map(handleOffsets)).toEqual([
      [50],
      [36, 64],
      [33.5, 44.5, 55.5, 66.5],
      [17, 25.25, 33.5, 41.75, 50, 58.25, 66.5, 74.75, 83],
    ])
  })
})

it('reads positions of this layout alone, and keeps whatever else is in the settings', () => {
  const settings = {
    columns: 3,
    mindmap: { layoutVersion: 5, zoom: 2, positions: { a: { x: 1, y: 2 }, b: { x: 'left' } } },
  }
  // The place of b has a word for x, so it alone is left out.
  expect([...readMindmapPositions(settings as never)]).toEqual([['a', { x: 1, y: 2 }]])
  expect(readMindmapPositions({ mindmap: { ...settings.mindmap, layoutVersion: 4 } } as never).size).toBe(0)
  // Positions are replaced as a whole, so a is gone, while zoom and columns stay.
  expect(withMindmapPositions(settings as never, new Map([['c', { x: 3, y: 4 }]]))).toEqual({
    columns: 3,
    mindmap: { layoutVersion: 5, zoom: 2, positions: { c: { x: 3, y: 4 } } },
  })
})
