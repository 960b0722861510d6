/*
 * Checks how texts are shortened and how proposals are read, from a proper input as well as from
 * JSON within the agent's words.
 */
import { expect, it } from 'vitest'
import { buildToolProposalPreview, formatToolProposalDescription } from './preview.ts'
import { truncateAtWord } from './short-text.ts'

const ask = (toolId: string, description: string, input?: Record<string, unknown>) => ({
  toolId,
  description,
  ...(input && { input }),
})

it('cuts between words, unless too little would be left', () => {
  const cutAt = (space: number) => truncateAtWord(`${'a'.repeat(space)} ${'b'.repeat(400)}`, 260).length
  // The cut leaves 259 characters and the ellipsis, and a space counts only past 143, which is 55%
  // of 260. The one at 100 comes too early; the one at 200 leaves 200 and the ellipsis.
  expect([cutAt(100), cutAt(200)]).toEqual([260, 201])
})

it('reads what a tool gets from its input, from the words of the agent, and from a torn object', () => {
  // The list at the end is never closed, so `JSON.parse` throws and the fields are searched one by
  // one.
  const torn = String.raw`Writes this: {"title": "The \"new\" plan", "content": "# Aim\n**Sell** more", "tags": [`
  expect(buildToolProposalPreview(ask('create_mission_document', torn))).toMatchObject({
    kind: 'mission_document',
    title: 'The "new" plan',
  })
  expect(formatToolProposalDescription(ask('move_card', 'Moves it: {"cardId": "c1"}'))).toBe('Moves it')
  // Three of five fields stay unsaid: `id` and `cardId` for their names, `list` because its value
  // is a UUID.
  const ids = { id: '1', cardId: 'c', list: '0b9f3a52-5c1e-4d7a-9e62-1f2a3b4c5d6e', dueDate: 'Monday', isLast: true }
  expect(formatToolProposalDescription(ask('move_card', 'x', ids))).toBe('Due: Monday\nIs Last: Yes')
})

it('lists some of many cards and counts the rest', () => {
  const cards = Array.from({ length: 12 }, (_, at) => (at < 11 ? { title: `Card ${at}` } : {}))
  const linesOf = (all: unknown[]) =>
    formatToolProposalDescription(ask('create_cards_bulk', '', { cards: all })).split('\n')
  // The heading, ten titles and the line for the rest make twelve.
  expect(linesOf(cards)).toHaveLength(12)
  expect(linesOf(cards).at(-1)).toBe('and 1 more card')
  // Two titles are below the limit of ten, so the card without one is told instead.
  expect(linesOf(cards.slice(-3)).at(-1)).toBe('and 1 card without a title')
})
