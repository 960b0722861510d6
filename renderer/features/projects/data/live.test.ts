/*
 * Checks which event payloads isReadableEvent accepts: an id alone will do, and so will a card
 * whose checklist is null, but a null title or an object in place of a list is turned down.
 */
import { expect, it } from 'vitest'
import { isReadableEvent } from './live.ts'

const card = { id: 'c', title: 'Sand the deck', labelIds: [], assignees: [], checklist: [] }

// One bad entry spoils a whole list: the null beside a good column makes that payload unreadable.
it.each([
  [{ card }, true],
  [{ card: { ...card, checklist: null } }, true],
  [{ cardId: 'c' }, true],
  [null, false],
  [[], false],
  [{ card: { ...card, title: null } }, false],
  [{ card: { ...card, labelIds: {} } }, false],
  [{ card: { ...card, dependencyState: { blockers: {} } } }, false],
  [{ column: { id: 'k', name: null } }, false],
  [{ columns: [{ id: 'k', name: 'Doing' }] }, true],
  [{ columns: [null, { id: 'k', name: 'Doing' }] }, false],
  [{ scopeTask: { id: 's', taskId: 'c' } }, true],
  [{ scopeTask: null }, false],
])('takes over no record of another kind: %j', (payload, isReadable) => {
  expect(isReadableEvent(payload)).toBe(isReadable)
})
