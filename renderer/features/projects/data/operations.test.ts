/*
 * Drives the card, column, label and scope operations against lists held in a real query cache,
 * with only the cloud's answers faked. Before each test the cache is filled anew with one small
 * board and the shared variables are reset. An operation then changes the cached lists and calls
 * the fake, which logs the call and answers or fails as `refused`, `status` and `listed` say at
 * that moment. Tests judge the result by the cached lists, the log and the last message in
 * `error`, so they have to set those variables before they start an operation.
 */
import { QueryClient } from '@tanstack/react-query'
import { beforeEach, expect, it, vi } from 'vitest'
import type { Card } from '../../../api/cards.ts'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import type { ScopeTask, ScopeView } from '../../../api/scopes.ts'
import type { ProjectAbilities } from '../../../contexts/project-abilities.ts'
import { text } from '../../../core/i18n.ts'
import { unsentChanges } from '../../cards/public.ts'
import { columnOperations } from './board-operations.ts'
import { cardOperations } from './card-operations.ts'
import { labelOperations } from './label-operations.ts'
import { projectLists } from './lists.ts'
import { projectKeys } from './records.ts'
import { scopeOperations } from './scope-operations.ts'

/** What the cloud was asked for; a call whose address contains `refused` fails. */
const calls: { method: string; path: string; body: Record<string, unknown> }[] = []
let refused = 'nothing'
/** With what it fails: 502 leaves open what the cloud has done. */
let status = 418
/** What the cloud lists. */
let listed: unknown[] = []
// Vitest lifts this above the imports, so the operations get the fake. The variables it uses are
// read only when a call comes in, which is why a test can change them midway.
vi.mock('../../../core/api-fetch.ts', () => ({
  async apiFetch(address: string, { method = 'GET', body = '{}' }: RequestInit) {
    // Addresses are cut after the project id, so `id.projectId` below has to stay `p`: without
    // that part there is no path, and the fake throws.
    const path = address.split('/projects/p')[1]!
    const sent = JSON.parse(body as string) as Record<string, unknown>
    calls.push({ method, path, body: sent })
    const id = path.split('/').at(-1)!
    // Reads are answered before `refused` is looked at: only writes can fail.
    if (method === 'GET') return Response.json(listed)
    // A write that succeeds echoes what was sent, with the last part of the path as id unless the
    // body brings its own.
    return path.includes(refused) ? new Response('{}', { status }) : Response.json({ id, labelIds: [], ...sent })
  },
}))

const id = { orgSlug: 'acme', wsSlug: 'main', projectId: 'p' }
const keys = projectKeys(id)
/**
 * Answers true for whatever ability is asked for, so no test here covers a missing permission.
 */
const can = new Proxy({}, { get: () => true }) as ProjectAbilities
const card = (name: string, more: Partial<Card> = {}) =>
  ({
    id: name,
    title: name,
    description: '',
    labelIds: [],
    assignees: [],
    checklist: [],
    status: 'open',
    ...more,
  }) as unknown as Card
/**
 * The place has another id than its card (`ta` for card `a`), so mixing up the two shows.
 */
const task = (taskId: string, columnId: string, order: number): ScopeTask => ({
  id: `t${taskId}`,
  taskId,
  columnId,
  order,
})
const column = (name: string, order: number) => ({ id: name, name, order, scopeId: 's' }) as ScopeColumn

let queries: QueryClient
let error: string | null
const names = ['a', 'b', 'c', 'd', 'e']
beforeEach(() => {
  // Emptied in place, because the fake keeps pushing to this same array.
  calls.length = 0
  refused = 'nothing'
  status = 418
  listed = []
  error = null
  queries = new QueryClient()
  queries.setQueryData(
    keys.cards,
    names.map((name) => card(name)),
  )
  // `Review` starts empty, while `x` and `y` have places in `Done` but no card in the list of
  // cards.
  queries.setQueryData(keys.columns('s'), [column('To do', 0), column('Review', 1), column('Done', 2)])
  queries.setQueryData(keys.tasks('s'), [
    ...names.map((name, at) => task(name, 'To do', at)),
    task('x', 'Done', 0),
    task('y', 'Done', 1),
  ])
})
/**
 * Built at each use, since `queries` is another client in every test.
 */
const lists = () => projectLists(queries, id)
const desk = () => ({ id, scopeId: 's', lists: lists(), can, showError: (said: string | null) => void (error = said) })
const cards = () => cardOperations({ ...desk(), onCreated() {} })
const inColumn = (name: string) =>
  lists()
    .known.tasks('s')
    .filter(({ columnId }) => columnId === name)
    .toSorted((a, b) => a.order - b.order)
    .map(({ taskId }) => taskId)
    .join(' ')

it('moves chosen cards to the top in their order, and names those that stay', async () => {
  refused = 'tasks/c'
  const counts: number[] = []
  expect(await cards().moveCards!(names, 'Done', (count) => counts.push(count))).toEqual(['c'])
  // The refused card is counted as well: this is progress, not success.
  expect(counts).toEqual([1, 2, 3, 4, 5])
  expect([inColumn('To do'), inColumn('Done')]).toEqual(['c', 'a b d e x y'])
  // A refused card uses up no place: `c` asks for 2 in vain, so `d` asks for 2 again and `e` for
  // 3.
  expect(calls.filter(({ method }) => method === 'PATCH').map(({ body }) => body['order'])).toEqual([0, 1, 2, 2, 3])
  expect(error).toContain(text('card.error.bulkMovePartial', { count: 1, total: 5 }))
})

it('puts a card back that the cloud refuses to move, and says so once', async () => {
  refused = 'tasks/a'
  const move = cards().moveCard!('a', 'Done', 0)
  // Looked at before the await: the card has to show in its new column while the answer is still
  // out.
  expect(inColumn('Done')).toBe('a x y')
  await move
  expect([inColumn('To do'), inColumn('Done')]).toEqual(['a b c d e', 'x y'])
  expect(error).toBe(text('api.scopes.moveTaskError'))
})

it('sends one move after the other', async () => {
  const { moveCard } = cards()
  // Both moves start at once. Were the second to overtake the first, the log would begin with
  // `Done`.
  await Promise.all([moveCard!('a', 'Review', 0), moveCard!('a', 'Done', 1)])
  expect(calls.filter(({ method }) => method === 'PATCH').map(({ body }) => body['columnId'])).toEqual([
    'Review',
    'Done',
  ])
  expect([inColumn('Review'), inColumn('Done')]).toEqual(['', 'x a y'])
})

it('remembers what a subtask was like while its change is out: others may have changed it after a reload', async () => {
  // Card `s` is in no list, so its earlier state can come only from the card handed over here.
  const change = cards().updateCard!('s', { status: 'done' }, card('s', { parentTaskId: 'a' }))
  // Read before the change is awaited, while it still counts as unsent.
  expect(unsentChanges('p').entries.get()[0]!.input).toMatchObject({ seen: { status: 'open' }, title: 's', parentId: 'a' }) // prettier-ignore
  await change
})

it('begins the copy of finished work anew, or says what is missing for it', async () => {
  const done = card('x', { checklist: [{ title: ' ' }, { title: 'Cut', done: true, order: 4 }] as Card['checklist'] })
  await cards().duplicateCard!(done)
  // The blank checklist item must be gone, since arrays are compared at full length, whereas `Cut`
  // keeps its tick and its order.
  expect(calls[0]).toMatchObject({
    path: '/columns/To%20do/cards',
    body: { title: `x (${text('card.duplicateCopyMark')})`, checklist: [{ title: 'Cut', done: true, order: 4 }] },
  })
  // With `Done` as the only column there is nowhere to begin, so nothing may be sent.
  calls.length = 0
  queries.setQueryData(keys.columns('s'), [column('Done', 0)])
  await cards().duplicateCard!(done)
  expect([calls.length, error]).toEqual([0, text('card.duplicateNeedsInitialColumn')])
})

it('puts the cards of a deleted column at the end of the other one, or takes them off', async () => {
  const columns = columnOperations(desk())
  await columns.deleteColumn!('To do', 'Done')
  expect(inColumn('Done')).toBe('x y a b c d e')
  // By now `Done` holds all seven cards, so deleting it without a target leaves no place at all.
  await columns.deleteColumn!('Done')
  expect(lists().known.tasks('s')).toEqual([])
  expect(
    lists()
      .known.columns('s')
      .map(({ id: left }) => left),
  ).toEqual(['Review'])
})

it('keeps labels by name, and takes a deleted one off every card', async () => {
  queries.setQueryData(keys.labels, [{ id: '1', name: 'zeta', color: '#000000' }])
  queries.setQueryData(keys.cards, [card('a', { labelIds: ['1', '2'] })])
  const labels = labelOperations({ ...desk(), complain() {} })
  await labels.createLabel!(' alpha ', '#6366f1', { key: 'a' })
  // A name of blanks alone makes no label, and the one above is stored trimmed and sorted before
  // `zeta`.
  await labels.createLabel!('  ', '#6366f1', { key: 'b' })
  const now = () => queries.getQueryData<{ name: string }[]>(keys.labels)!.map(({ name }) => name)
  expect(now()).toEqual(['alpha', 'zeta'])
  await labels.deleteLabel!('1')
  expect([now(), lists().known.cards()[0]!.labelIds]).toEqual([['alpha'], ['2']])
})

it('shows a new card also while the rest of a long board is on its way', async () => {
  // Without the full list, only the first cards are there to take the new one.
  queries.removeQueries({ queryKey: keys.cards })
  queries.setQueryData(keys.firstCards, [card('a')])
  await cards().addCard!({ title: 'new' }, { key: 'a' })
  const shown = () => queries.getQueryData<Card[]>(keys.firstCards)!.map(({ title }) => title)
  expect(shown()).toEqual(['a', 'new'])
  // Once the full list is there, the first cards stay as they were.
  queries.setQueryData(keys.cards, [card('a')])
  await cards().addCard!({ title: 'newer' }, { key: 'b' })
  expect(shown()).toEqual(['a', 'new'])
})

it('shows the name that a view has after a lost answer, whether or not it is the new one', async () => {
  const view = (name: string) => ({ id: 'v', scopeId: 's', name, settings: {} }) as ScopeView
  queries.setQueryData(keys.views, [view('Board')])
  const tell = vi.fn<(type: string, message: string) => void>()
  const { renameView } = scopeOperations({ ...desk(), isOwner: true, tell, show() {} })
  refused = 'views/v'
  status = 502
  const rename = async (stored: string) => {
    listed = [view(stored)]
    const isDone = await renameView!(view('Board'), 'Delivery')
    return [isDone, queries.getQueryData<ScopeView[]>(keys.views)![0]!.name, tell.mock.calls.length]
  }
  // The calls of `tell` add up over both runs: none when the stored name is the wanted one, one
  // after a different name is found.
  expect(await rename('Delivery')).toEqual([true, 'Delivery', 0])
  expect(await rename('Somebody else’s')).toEqual([false, 'Somebody else’s', 1])
})
