/*
 * Checks what becomes of changes that were left in the outbox when the window went away. Each case
 * puts the cloud's present state into the query cache and the left changes into localStorage, then
 * draws the hook. The replaced apiFetch collects the body of each PATCH, which is compared with
 * what should still be sent.
 */
import { QueryClient } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { Card } from '../../../api/cards.ts'
import type { UnsentChange } from '../../cards/public.ts'
import { projectLists } from './lists.ts'
import { projectKeys } from './records.ts'
import { useUnsentChanges } from './unsent-changes.ts'

const sent: unknown[] = []
// Vitest lifts this call above the imports. The names sent and NOW are read only when a request is
// made, and by then they are set.
vi.mock('../../../core/api-fetch.ts', () => ({
  async apiFetch(path: string, { method = 'GET', body = '{}' }: RequestInit) {
    if (method === 'PATCH') sent.push(JSON.parse(body as string))
    if (path.endsWith('/subtasks')) return Response.json([{ ...NOW, id: 'part', parentTaskId: 'c' }])
    return Response.json(method === 'GET' ? [] : { id: 'c', title: 'Checkout' })
  },
}))

/**
 * Makes a step of each letter in all and ticks those in done: steps('b', 'abcd') gives four steps
 * with only b ticked.
 */
const steps = (done: string, all = 'abc') =>
  all.split('').map((id, order) => ({ id, title: id, done: done.includes(id), order }))
/**
 * How the card stands in the cloud by now: priority low, b ticked by others and d added by them.
 */
const NOW = { id: 'c', title: 'Checkout', priority: 'low', checklist: steps('b', 'abcd'), updatedAt: '' }
const place = { scopeId: 's', place: { columnId: 'review' } }
const part = { cardId: 'part', parentId: 'c', title: 'Pay' }

type Change = Omit<UnsentChange, 'cardId'>

it.each<[string, Change | Change[], unknown[], boolean]>([
  [
    'ticks a step again, and leaves those alone that others have ticked and added since',
    { patch: { checklist: steps('a') }, seen: { checklist: steps('') } },
    [{ checklist: steps('ab', 'abcd') }],
    false,
  ],
  ['sends nothing that the cloud has', { patch: { priority: 'low' }, seen: { priority: null } }, [], false],
  ['sends what nobody else has touched', { patch: { priority: 'high' }, seen: { priority: 'low' } }, [{ priority: 'high' }], false], // prettier-ignore
  ['says that somebody has changed the same', { patch: { priority: 'high' }, seen: { priority: null } }, [], true],
  ['moves a card that still stands there', { ...place, from: 'done' }, [{ columnId: 'review' }], false],
  ['leaves a card where somebody else has put it', { ...place, from: 'todo' }, [], true],
  ['sends what nobody else has touched on a subtask', { ...part, patch: { priority: 'high' }, seen: { priority: 'low' } }, [{ priority: 'high' }], false], // prettier-ignore
  ['says that somebody has changed the same on a subtask', { ...part, patch: { priority: 'high' }, seen: { priority: null } }, [], true], // prettier-ignore
  ['says that a subtask is gone', { ...part, cardId: 'gone', patch: { priority: 'high' } } as Change, [], true],
  [
    'sends the last of several changes of one field, of which the cloud has the first',
    [
      { patch: { priority: 'low' }, seen: { priority: null } },
      { patch: { priority: 'high' }, seen: { priority: null } },
    ],
    [{ priority: 'high' }],
    false,
  ],
  [
    'moves a card on that has come half the way',
    [
      { scopeId: 's', place: { columnId: 'done' }, from: 'todo' },
      { ...place, from: 'done' },
    ],
    [{ columnId: 'review' }],
    false,
  ],
])('after a reload it %s', async (name, change, expected, isTold) => {
  // The case's name serves as the project's id, so each case has its own entries in localStorage.
  const id = { orgSlug: 'acme', wsSlug: 'main', projectId: name }
  const queries = new QueryClient()
  queries.setQueryData(projectKeys(id).cards, [NOW as unknown as Card])
  queries.setQueryData(projectKeys(id).tasks('s'), [{ id: 't', taskId: 'c', columnId: 'done', order: 0 }])
  // 100 seconds ago, well within the 10 minutes after which a change is only reported and no
  // longer sent.
  const since = Date.now() - 100_000
  const entries = [change].flat().map((one, at) => {
    return { key: `k${at}`, input: { cardId: 'c', ...one }, state: 'sending', window: 'gone', since }
  })
  localStorage.setItem(`quillon.draft.unsent:card-changes:${name}`, JSON.stringify(entries))
  // All cases share this array, so it is emptied in place before the hook is drawn.
  sent.length = 0
  const showError = vi.fn<(message: string) => void>()
  const { rerender } = renderHook((isKnown: boolean) => useUnsentChanges(id, projectLists(queries, id), isKnown, showError), { initialProps: false }) // prettier-ignore
  await new Promise((done) => setTimeout(done, 5))
  // While the cards and the board do not count as known, nothing may be sent. Only the second
  // drawing, with true, sets the changes going.
  expect(sent).toEqual([])
  rerender(true)
  await new Promise((done) => setTimeout(done, 20))
  expect([sent, showError.mock.calls.length > 0]).toEqual([expected, isTold])
})
