/*
 * Checks how the held message list merges pages, takes in single messages, applies updates and is
 * cut into blocks. Messages are numbered, with id and time both derived from the number, so
 * expected lists can be written as ranges. Many cases compare with toBe, because returning the
 * same object is how the functions signal that nothing changed.
 */
import { expect, it } from 'vitest'
import type { ChatMessage } from '../../../api/chat.ts'
import {
  addMessage,
  addOlder,
  createBlocks,
  eraseMessage,
  mergePage,
  updateMessage,
  type HeldMessage,
  type HeldMessages,
} from './message-list.ts'

/**
 * Minutes above 59 roll over into hours, so at(259) is 04:19, and the ISO strings still sort by
 * time.
 */
const at = (minute: number) => new Date(Date.UTC(2026, 0, 1, 0, minute)).toISOString()
/**
 * The padding makes ids sort as text in the same order as their numbers, which matters where times
 * are equal.
 */
const message = (number: number, more: Partial<HeldMessage> = {}): HeldMessage => ({
  id: `m${String(number).padStart(4, '0')}`,
  conversationId: 'c',
  senderUserId: 'u',
  senderType: 'user',
  contentText: `Message ${number}`,
  references: [],
  reactions: [],
  attachments: [],
  createdAt: at(number),
  updatedAt: at(number),
  ...more,
})
/**
 * The upper end is excluded: range(0, 70) ends with message 69.
 */
const range = (from: number, to: number) => Array.from({ length: to - from }, (_, index) => message(from + index))
const held = (messages: HeldMessage[], hasMore = false): HeldMessages => ({ messages, hasMore })
/**
 * Works only for ids made of one letter and digits; a copy called 'key' would give NaN, so tests
 * that keep one compare the ids themselves.
 */
const numbers = ({ messages }: { messages: ChatMessage[] }) => messages.map(({ id }) => Number(id.slice(1)))

it('puts a new page behind the older messages only when nothing lies between', () => {
  // The page begins at 20, which is held, so 0 to 19 stay in front and hasMore comes from the held
  // list.
  const joined = mergePage(held(range(0, 70), true), held(range(20, 80)))
  expect(numbers(joined)).toEqual(numbers({ messages: range(0, 80) }))
  expect(joined.hasMore).toBe(true)

  // 200 messages came while the line was cut, one of them again before the page.
  const behind = addMessage(held(range(0, 60)), message(259))
  // Message 259 is on both sides, but the page's first, 200, is not held. What lies between is
  // unknown, so the older messages go.
  const anew = mergePage(behind, held(range(200, 260), true))
  expect(numbers(anew)).toEqual(numbers({ messages: range(200, 260) }))
  expect(anew.hasMore).toBe(true)
  const more = addOlder(anew, 'm0200', held(range(140, 200), true))
  expect(numbers(more)).toEqual(numbers({ messages: range(140, 260) }))
  // An answer for a list that has been replaced meanwhile changes nothing.
  expect(addOlder(more, 'm0200', held(range(140, 200)))).toBe(more)
})

it('keeps the objects of unchanged messages, and none of the copies on their way', () => {
  // The last one has sending set, so mergePage must leave it out.
  const before = held([...range(0, 2), message(2, { id: 'key', sending: { images: [] } })])
  const after = mergePage(before, held([message(0), message(1, { contentText: 'Other' })]))
  expect(after.messages[0]).toBe(before.messages[0])
  expect(after.messages.map(({ contentText }) => contentText)).toEqual(['Message 0', 'Other'])
})

it('takes a new message in once, in the place of its copy and in its order', () => {
  // The copy and the stored message differ in id and time; only the idempotency key links them.
  const copy = message(5, { id: 'key', idempotencyKey: 'key', sending: { images: [] } })
  const sent = message(6, { idempotencyKey: 'key' })
  const waiting = held([...range(0, 3), copy])
  // The second call finds the message by its id and replaces it instead of adding it again.
  expect(numbers(addMessage(addMessage(waiting, sent), sent))).toEqual([0, 1, 2, 6])
  expect(addMessage(waiting, message(4)).messages.map(({ id }) => id)).toEqual([
    'm0000',
    'm0001',
    'm0002',
    'm0004',
    'key',
  ])
  // One that belongs to a page that nobody has asked for yet.
  const partial = held(range(10, 12), true)
  // Message 3 is older than the first held one while hasMore is true; inserting it would hide the
  // gap from 4 to 9.
  expect(addMessage(partial, message(3))).toBe(partial)
})

it('changes only what it holds, and nothing back', () => {
  const list = held(range(10, 12))
  expect(updateMessage(list, message(3, { contentText: 'From last week' }))).toBe(list)
  const newer = updateMessage(list, message(10, { contentText: 'New', updatedAt: at(50) }))
  expect(newer.messages[0]!.contentText).toBe('New')
  // The update from minute 40 loses to the state from minute 50 and returns the list itself.
  expect(updateMessage(newer, message(10, { contentText: 'Old', updatedAt: at(40) }))).toBe(newer)
  expect(eraseMessage(newer, 'm0010', at(60)).messages[0]).toMatchObject({ contentText: '', deletedAt: at(60) })
})

it('leaves the blocks alone that nothing happened in', () => {
  const cut = createBlocks()
  const all = range(0, 200)
  // The list holds 60 to 149, so the anchor is 130 and blocks of 20 run back to 70, leaving a
  // partial block of 60 to 69. With all 200 messages that block grows to 50 to 69 and counts as
  // changed, while 70 to 149 keep their objects.
  const before = cut(all.slice(60, 150))
  const after = cut(all)
  const changed = after.filter((block) => !before.includes(block))
  expect(after.flatMap(({ messages }) => messages)).toEqual(all)
  expect(changed.flatMap(({ messages }) => numbers({ messages }))).toEqual([
    ...numbers({ messages: range(0, 70) }),
    ...numbers({ messages: range(150, 200) }),
  ])
})
