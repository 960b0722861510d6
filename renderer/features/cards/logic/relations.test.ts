/*
 * Checks how relations between cards read from either side, and what follows from that for
 * removing, offering and waiting. Small builders make the relations, cards and blockers, so that
 * each test states only what matters to it. `seen` boils the result of `relationsOf` down to
 * strings such as `blocks B`, which keeps expected lists short and makes their order count.
 */
import { describe, expect, it } from 'vitest'
import type { CardRelation, CardRelationType } from '../../../api/card-relations.ts'
import type { Card, CardDependencyState, CardStatus } from '../../../api/cards.ts'
import { prerequisiteState, relationCandidates, relationsOf, withoutRelation } from './relations.ts'

/**
 * Titles are the ids in capitals, so an expected `B` shows that the title came from the other end
 * of the relation.
 */
const relation = (fromCardId: string, type: CardRelationType, toCardId: string): CardRelation => ({
  id: `${fromCardId}-${type}-${toCardId}`,
  type,
  fromCardId,
  toCardId,
  fromCardTitle: fromCardId.toUpperCase(),
  toCardTitle: toCardId.toUpperCase(),
})
const seen = (cardId: string, all: readonly CardRelation[]) =>
  relationsOf(cardId, all).map(({ kind, title }) => `${kind} ${title}`)
/**
 * The cast hides that all other fields are missing: the functions tested here read only these
 * three.
 */
const card = (id: string, status: CardStatus = 'open', archived = false) => ({ id, status, archived }) as Card

// Only the two waiting kinds swap when seen from the other end. `parent_of` reads the same from
// both.
it.each<[CardRelationType, string, string]>([
  ['blocks', 'blocks B', 'blocked_by A'],
  ['blocked_by', 'blocked_by B', 'blocks A'],
  ['parent_of', 'parent_of B', 'parent_of A'],
])('tells both cards of "%s", each from its side', (type, first, second) => {
  const all = [relation('a', type, 'b')]
  expect([seen('a', all), seen('b', all)]).toEqual([[first], [second]])
})

// The first two relations say the same thing from opposite ends under different ids. Removing the
// one that is shown must drop both, while `related_to` between the same cards stays.
it('shows once what both cards say, and takes all of it away on either side', () => {
  const all = [relation('a', 'blocks', 'b'), relation('b', 'blocked_by', 'a'), relation('a', 'related_to', 'b')]
  expect(seen('a', all)).toEqual(['blocks B', 'related_to B'])
  for (const [id, other] of [
    ['a', 'related_to B'],
    ['b', 'related_to A'],
  ] as const)
    expect(seen(id, withoutRelation(id, relationsOf(id, all)[0]!)(all))).toEqual([other])
})

// `b` already blocks `a`, which is another kind than the one asked for, so it stays on offer. `c`
// is tied in just that way and drops out.
it('offers a card that is tied in another way, but neither itself nor the archive', () => {
  const cards = [card('a'), card('b'), card('c'), card('d', 'open', true)]
  const tied = relationsOf('a', [relation('b', 'blocks', 'a'), relation('a', 'blocks', 'c')])
  expect(relationCandidates('a', 'blocks', tied, cards).map(({ id }) => id)).toEqual(['b'])
})

describe('a card that another one waits for', () => {
  // `more` is spread last, so a case can override any of the defaults.
  const blocker = (status: CardStatus, more = {}): CardDependencyState['blockers'][number] => ({
    cardId: 'a',
    title: 'A',
    status,
    archived: false,
    deleted: false,
    ...more,
  })
  // A blocker entry outweighs the card's own status: with `a` done but `isBlocked` still true, the
  // state is `reviewPending`. Without an entry, the done card itself decides.
  it.each<[string, string, Card | undefined, CardDependencyState | undefined]>([
    ['is done', 'done', card('a', 'done'), { isBlocked: true, blockers: [] }],
    [
      'is done, and nothing holds the other one up',
      'done',
      card('a', 'done'),
      { isBlocked: false, blockers: [blocker('done')] },
    ],
    ['waits for its review', 'reviewPending', card('a', 'done'), { isBlocked: true, blockers: [blocker('done')] }],
    ['was deleted', 'deleted', undefined, { isBlocked: true, blockers: [blocker('open', { deleted: true })] }],
    ['went into the archive', 'archived', card('a', 'open', true), { isBlocked: true, blockers: [blocker('open')] }],
    ['is open', 'pending', card('a'), { isBlocked: true, blockers: [blocker('open')] }],
    ['is open, as far as anybody knows', 'pending', card('a'), undefined],
  ])('%s', (_, state, known, dependencies) => expect(prerequisiteState('a', known, dependencies)).toBe(state))
})
