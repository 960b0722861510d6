/*
 * Checks the merging of a conversation by writing each one as a short string, running the merge
 * and turning the result into a string again. The table covers answers that arrive for a held
 * conversation, and the last case a page of older messages.
 */
import { expect, it } from 'vitest'
import type { FeedbackItem } from '../../../api/feedback-talk.ts'
import { putBefore, takeIn } from './merge.ts'

/** `b5` is the message b of 10:05, with the body of its whole name. */
const itemOf = (version: number, names: string, hasOlder = false) =>
  ({
    version,
    hasOlder,
    messages: names
      .split(' ')
      .map((name) => ({ id: name[0], body: name, createdAt: `2026-01-01T10:0${name[1]}:00.000Z` })),
  }) as unknown as FeedbackItem
const shown = ({ version, messages, hasOlder }: FeedbackItem) =>
  `${version}: ${hasOlder ? '… ' : ''}${messages.map(({ body }) => body).join(' ')}`

it.each([
  ['adds what is new, and takes changed words over', itemOf(1, 'a0 b5'), itemOf(2, 'b5! c7'), '2: a0 b5! c7'],
  ['orders what was written at once by its id', itemOf(1, 'c5'), itemOf(2, 'c5 a5 b5'), '2: a5 b5 c5'],
  ['never brings the way to older messages back', itemOf(1, 'a0 b5'), itemOf(2, 'b5 c7', true), '2: a0 b5 c7'],
  ['drops an answer that something newer has overtaken', itemOf(3, 'a0 b5'), itemOf(2, 'a0'), '3: a0 b5'],
  ['leaves no gap after a long absence', itemOf(1, 'a0 b1'), itemOf(9, 'y7 z8', true), '9: … y7 z8'],
])('%s', (_, held, answer, expected) => expect(shown(takeIn(held, answer))).toBe(expected))

it('puts older messages where they were asked for', () => {
  const held = itemOf(4, 'c3 d4', true)
  expect(shown(putBefore(held, itemOf(5, 'a1 b2'), 'c'))).toBe('4: a1 b2 c3 d4')
  // The page was asked for before `x`, but the held messages start with `c`. The page is dropped
  // and the very same object comes back: `toBe` compares identity, not content.
  expect(putBefore(held, itemOf(5, 'a1 b2'), 'x')).toBe(held)
})
