/*
 * Checks how `usePositions` saves moved cards against a cloud kept in memory: moves that queue
 * behind a running save, a save that fails, and a reset followed by a move. The mocks read and
 * write one shared `cloud` object, which is emptied before each test; `answers` lets a test hold
 * back or fail a save by its number.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { deferred } from '../../../../../tests/support/deferred.ts'
import type { ScopeView } from '../../../../api/scopes.ts'
import { usePositions } from './positions.ts'

/**
 * Hoisted, because `vi.mock` is lifted above the imports and its factories use this.
 */
const cloud = vi.hoisted(() => ({ settings: {} as ScopeView['settings'], answers: [] as Promise<void>[], saves: 0 }))
const said = vi.hoisted(() => vi.fn())
const first = { id: 'v', scopeId: 's', settings: {} } as ScopeView

vi.mock('../../../../api/scopes.ts', () => ({
  listScopeViews: async () => [{ ...first, settings: structuredClone(cloud.settings) }],
}))
vi.mock('../../../../contexts/notifications.tsx', () => ({ useNotifications: () => ({ addNotification: said }) }))
vi.mock('../../../projects/public.ts', () => ({
  useProjectData: () => ({ orgSlug: 'acme', wsSlug: 'main', projectId: 'p' }),
  useScopeOperations: () => ({
    async updateView(_: ScopeView, { settings }: Pick<ScopeView, 'settings'>) {
      // The first save waits for `answers[0]`, and so on; without an entry it goes through. The
      // count rises before the wait, so failed saves count too.
      await cloud.answers[cloud.saves++]
      cloud.settings = settings
    },
  }),
}))

const point = (x: number) => ({ x, y: 0 })
const moved = (x: number, ...ids: string[]) => new Map(ids.map((id) => [id, point(x)]))
const places = () => cloud.settings.mindmap?.positions
const arrange = () => renderHook(() => usePositions(first)).result

beforeEach(() => {
  Object.assign(cloud, { settings: {}, answers: [], saves: 0 })
  said.mockClear()
})

it('saves all cards that were dragged together, one save at a time, beside what others have moved', async () => {
  const answer = deferred()
  cloud.answers = [answer.promise]
  const map = arrange()
  await act(async () => {
    const together = map.current.move!(moved(1, 'a', 'b', 'c'))
    // Comes while the first save is under way, so `a` and `d` go out with the second; `b` and `c`
    // are done by then.
    const next = map.current.move!(moved(2, 'a', 'd'))
    answer.resolve()
    await Promise.all([together, next])
  })
  expect(cloud.saves).toBe(2)
  expect(places()).toEqual({ a: point(2), b: point(1), c: point(1), d: point(2) })
  cloud.settings = { mindmap: { layoutVersion: 5, positions: { ...places(), theirs: point(9) } } }
  await act(() => map.current.move!(moved(3, 'a')))
  expect(places()).toMatchObject({ a: point(3), theirs: point(9) })
})

it('says that a save failed, keeps the cards where they were put, and sends them with the next move', async () => {
  cloud.answers = [Promise.reject(new Error('500'))]
  const map = arrange()
  await act(() => map.current.move!(moved(1, 'a')).catch(() => {}))
  expect(said).toHaveBeenCalledOnce()
  expect(map.current.positions.get('a')).toEqual(point(1))
  await act(() => map.current.move!(moved(2, 'b')))
  expect(places()).toEqual({ a: point(1), b: point(2) })
})

it('puts everything back, but for what is moved after that', async () => {
  cloud.settings = { mindmap: { layoutVersion: 5, positions: { a: point(1), b: point(1) } } }
  const map = arrange()
  await act(async () => {
    const reset = map.current.reset!()
    // The reset has begun its own save before this move is written: the cloud loses both places
    // first, then gets `b` at 5.
    await Promise.all([reset, map.current.move!(moved(5, 'b'))])
  })
  expect(places()).toEqual({ b: point(5) })
})
