import { expect, it } from 'vitest'
import { isReadableEvent } from './live-events.ts'

const card = { id: 'c', title: 'Sand the deck', labelIds: [], assignees: [], checklist: [] }
const column = { id: 'k', scopeId: 's', name: 'Doing' }
const comment = { id: 'm', content: 'Done.', createdAt: '2026-01-01', reactions: [], attachments: [] }
const message = {
  id: 'm',
  conversationId: 'v',
  createdAt: '2026-01-01',
  contentJson: { widths: [null], rows: [{}, null] },
}

it.each([
  ['card:updated', { card }, true],
  ['card:updated', { card: { ...card, checklist: null } }, true],
  ['card:updated', { card: { id: 'c', title: 'Sand the deck', labelIds: null } }, true],
  ['card:deleted', { cardId: 'c' }, true],
  ['card:updated', null, false],
  ['cards:reordered', [], false],
  ['card:updated', { card: { ...card, title: null } }, false],
  ['card:updated', { card: { ...card, labelIds: {} } }, false],
  ['card:updated', { card: { ...card, checklist: [null] } }, false],
  ['card:updated', { card: { ...card, dependencyState: { blockers: {} } } }, false],
  ['column:updated', { column: { ...column, name: null } }, false],
  ['column:created', { column: { ...column, scopeId: null } }, true],
  ['columns:reordered', { columns: [column] }, true],
  ['columns:reordered', { columns: [null, column] }, false],
  ['scopeTask:moved', { scopeId: 's', scopeTask: { id: 't', taskId: 'c' } }, true],
  ['scopeTask:moved', { scopeId: 's', scopeTask: null }, false],
  ['comment:created', { comment }, true],
  ['comment:created', { comment: { ...comment, reactions: undefined, attachments: null } }, true],
  ['comment:created', { comment: { ...comment, reactions: [null] } }, false],
  ['chat:conversation.created', { 0: 'a' }, false],
  ['chat:conversation.updated', { id: 'v', type: 'dm', name: null }, true],
  ['chat:message.created', message, true],
  ['of a newer cloud', { any: ['thing', null] }, true],
])('takes over no record of another kind: %s %j', (name, payload, isReadable) => {
  expect(isReadableEvent(name, payload)).toBe(isReadable)
})
