/*
 * Feeds events straight into the listener of useProjectRealtime and checks what the query cache
 * holds afterwards; one test calls leftCard directly instead. The room connection is replaced by a
 * mock that keeps the listener. The tests share one query client, so later ones that use it clear
 * it before they fill it.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, onTestFinished, vi } from 'vitest'
import type { RoomsListener } from '../../../api/realtime.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { useProjectRealtime } from './live.ts'
import { leftCard } from './left-card.ts'
import { projectKeys } from './records.ts'

/**
 * Hoisted because vi.mock is moved above the imports, and its factory needs this object.
 */
const link = vi.hoisted(() => ({ listener: {} as RoomsListener }))
vi.mock('../../../contexts/rooms.ts', () => ({
  useRooms: (_: string, __: object, listener: RoomsListener) => void (link.listener = listener),
}))

const id = { orgSlug: 'acme', wsSlug: 'main', projectId: 'p' }
const keys = projectKeys(id)
const queries = new QueryClient()
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queries}>
    <NotificationProvider>{children}</NotificationProvider>
  </QueryClientProvider>
)
const listen = () => renderHook(() => useProjectRealtime(id, 'open'), { wrapper })
/**
 * The name must be one the listener handles; an unknown one throws here instead of passing
 * unnoticed.
 */
const hear = (name: string, payload: object) => link.listener.on![name]!(payload as never)

it('counts a card no more on any board once somebody has archived or deleted it', async () => {
  const boards = ['open', 'other']
  queries.setQueryData(
    keys.scopes,
    boards.map((board) => ({ id: board })),
  )
  const names = ['a', 'b', 'c']
  queries.setQueryData(
    keys.cards,
    names.map((name) => ({ id: name, updatedAt: '' })),
  )
  for (const board of boards)
    queries.setQueryData(
      keys.tasks(board),
      names.map((taskId, order) => ({ id: `${board} ${taskId}`, taskId, columnId: 'todo', order })),
    )
  // Rows are compared by the last letter of their id, so "open a" on a board and "a" among the
  // cards both read as a.
  const left = () =>
    [keys.cards, ...boards.map(keys.tasks)].map((key) =>
      queries.getQueryData<{ id: string }[]>(key)!.map((row) => row.id.at(-1)),
    )
  listen()

  hear('card:updated', { card: { id: 'a', archived: true, updatedAt: '1' } })
  hear('card:deleted', { cardId: 'c' })
  // Archiving a and deleting c leaves b in the cards and on both boards, not just the open one.
  // Waiting is needed because joined events may show a little later.
  await vi.waitFor(() => expect(left()).toEqual([['b'], ['b'], ['b']]))
})

it('counts a comment on from what the events right before it have told', async () => {
  queries.clear()
  queries.setQueryData(keys.cards, [{ id: 'b', commentCount: 0, updatedAt: '' }])
  const count = () => queries.getQueryData<{ commentCount: number }[]>(keys.cards)![0]!.commentCount
  listen()
  hear('card:updated', { card: { id: 'b', updatedAt: '1', commentCount: 5 } })
  hear('card:updated', { card: { id: 'b', updatedAt: '2', commentCount: 6 } })
  hear('comment:created', { taskId: 'b', comment: { id: 'another' } })
  // Longer than the 100 ms for which events are held together, so an update still waiting would
  // have landed. The 6 must be in place before the comment adds 1; a late one would overwrite the
  // sum.
  await new Promise((done) => setTimeout(done, 250))
  expect(count()).toBe(7)
})

it('counts a comment that comes while the cards load on what they say, not on nothing', async () => {
  queries.clear()
  let answer = (_cards: object[]) => {}
  const load = queries.fetchQuery({
    queryKey: keys.cards,
    // Keeps the answer back until the test gives it, so that the event arrives in the middle of
    // loading.
    queryFn: () => new Promise<object[]>((done) => (answer = done)),
  })
  listen()
  hear('comment:created', { taskId: 'a', comment: { id: 'new' } })
  answer([{ id: 'a', commentCount: 5 }])
  await load
  // The 5 from the answer stands: the comment heard before is neither added to it nor stored as a
  // count of its own.
  expect(queries.getQueryData(keys.cards)).toEqual([{ id: 'a', commentCount: 5 }])
})

it('reads the cards again once one has ended for which others wait', async () => {
  vi.useFakeTimers()
  // Real timers come back even if an expectation fails, or the following tests would hang on fake
  // ones.
  onTestFinished(() => void vi.useRealTimers())
  queries.clear()
  const blockers = [{ cardId: 'a' }]
  const cards = [
    { id: 'a', status: 'open', updatedAt: '', dependencyState: { blockers: [] } },
    { id: 'b', status: 'open', updatedAt: '', dependencyState: { blockers } },
  ]
  queries.setQueryData(keys.cards, cards)
  listen()
  // Whoever has no link yet reads everything once.
  await vi.advanceTimersByTimeAsync(10_000)
  // Spied on after the first ten seconds, so that the initial reading is not counted.
  const read = vi.spyOn(queries, 'invalidateQueries')
  const reads = () => read.mock.calls.filter(([what]) => String(what?.queryKey) === String(keys.cards)).length
  hear('card:updated', { card: { ...cards[0], title: 'New', updatedAt: '1' } })
  // Neither event may cause a reading: a has a new title but is still open, and no card waits for
  // b.
  hear('card:updated', { card: { ...cards[1], status: 'done', updatedAt: '1' } })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(reads()).toBe(0)
  // Now a ends, and b still names it as a blocker, so the cards are read exactly once.
  hear('card:updated', { card: { ...cards[0], status: 'done', updatedAt: '2' } })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(reads()).toBe(1)
})

it('hands out once what somebody was writing in a column that is gone', () => {
  // Stored as JSON, hence the quotes inside the string.
  sessionStorage.setItem('quillon.draft.new-card:c:title', '"Call the printer"')
  // Asking for another column must leave the draft alone. The first call for c hands it out and
  // clears it, so the second finds nothing.
  expect(leftCard('other')).toBeUndefined()
  expect(leftCard('c')).toMatchObject({ stays: true })
  expect(leftCard('c')).toBeUndefined()
})

it('takes no words for a colour with which a column could load a picture', () => {
  queries.clear()
  queries.setQueryData(keys.columns('open'), [])
  listen()
  const column = { id: 'c', scopeId: 'open', name: 'Later', order: 0 }
  hear('column:created', { column: { ...column, color: 'url(https://example.com/who)' } })
  // The column itself is taken over with its name and order; just the colour becomes null. No
  // waiting is needed: it is in the list once the listener returns.
  expect(queries.getQueryData(keys.columns('open'))).toEqual([{ ...column, color: null }])
})
