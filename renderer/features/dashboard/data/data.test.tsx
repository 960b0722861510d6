/*
 * Tests the hooks behind the home against a faked cloud and faked timers: what a refresh reads
 * again, how older events join the latest ones, and how long an opened card stays. The first test
 * counts requests by the end of their path, and the other two look only at what the hooks return.
 * All three share one query client and one wrapper, so cached answers outlive a test.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { MemoryRouter, useNavigate } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { answer, fakeCloud, sent } from '../../../../tests/support/api-calls.ts'
import type { CockpitEvent } from '../../../api/pilotage-records.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { useDashboardData } from './dashboard-data.ts'
import { useEvents } from './older-events.ts'
import { useOpenedCard } from './opened-card.ts'

// Rights to read are granted and others refused, so documents are really asked for, while
// `pipeline.approve` and `ai.use` are off.
vi.mock('../../../contexts/permissions.ts', () => ({
  usePermissions: () => ({ can: (right: string) => right.endsWith('.read') }),
}))
fakeCloud()
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * Without retries, a failed request shows as an error at once instead of being tried again within
 * the waiting time.
 */
const queries = new QueryClient({ defaultOptions: { queries: { retry: false } } })
const wrapper = ({ children }: { children: ReactNode }) => (
  <MemoryRouter initialEntries={['/?cockpitPanels=todo:1']}>
    <QueryClientProvider client={queries}>
      <NotificationProvider>{children}</NotificationProvider>
    </QueryClientProvider>
  </MemoryRouter>
)
/**
 * Lets faked time pass for the delayed refreshes and for the requests that wait behind others.
 */
const settle = () => act(() => vi.advanceTimersByTimeAsync(3000))

it('reads the large parts of the home again when an event may concern them, or when they are missing', async () => {
  // Something of it suits everybody who asks.
  const cockpit = { attentionCards: [], missions: [], recentEvents: [], todos: [] }
  const roadmap = { phases: [], executedPhases: [], unlinkedCards: [] }
  const body = { projects: [{ id: 'p', name: 'Prism' }], data: [], total: 7, ...cockpit, ...roadmap }
  // The order gives the columns of the counts below: dashboard, documents, portfolio, roadmap, and
  // pipelines for the supporting data.
  const large = ['/pilotage/dashboard', '/documents/summaries', '/projects/portfolio', '/p/roadmap', '/pipelines']
  // These four endings are answered with a bare list; every other path gets the one shared body.
  const read = (path: string) => (/\/(projects|pipelines|pending-approvals|proposals)$/.test(path) ? [] : body)
  answer({ read })
  const { result, rerender } = renderHook(() => useDashboardData('acme', 'studio'), { wrapper })
  await settle()
  expect(result.current).toMatchObject({ tier2Loading: false, documentsTotal: 7, roadmaps: [{ projectName: 'Prism' }] })
  // The widgets are drawn again only when there is something new.
  const before = result.current
  rerender()
  expect(result.current).toBe(before)

  // Empties the log first, so that only requests caused by `happen` count. When `happen` is given,
  // `kind` is not used.
  const readAfter = async (kind?: string, happen = () => result.current.refresh(kind)) => {
    sent.length = 0
    act(happen)
    await settle()
    return large.map((end) => sent.filter(({ path }) => path.endsWith(end)).length).join(' ')
  }
  expect(await readAfter('todo')).toBe('1 0 0 0 0')
  expect(await readAfter('document')).toBe('1 1 0 0 0')
  // A card concerns the portfolio, the roadmaps and the supporting data, but not the documents:
  // hence the one 0.
  expect(await readAfter('card')).toBe('1 0 1 1 1')
  expect(await readAfter('something new')).toBe('1 1 1 1 1')
  // Somebody else has made a project: only the frame's list hears of it.
  const rename = (name: string) => () => void queries.setQueryData(['projects', '', ''], [{ id: 'p', name }])
  expect(await readAfter('project', rename('Prism'))).toBe('1 1 1 1 1')
  // The same names give the same JSON, so nothing is read again.
  expect(await readAfter('project', rename('Prism'))).toBe('0 0 0 0 0')
  answer({ status: 500 })
  await readAfter()
  // What was read earlier stays beside the error: the total is still 7.
  expect(result.current).toMatchObject({ tier1Error: expect.any(String), documentsTotal: 7 })
  answer({ read })
  // A to-do alone gave `1 0 0 0 0` above. After the failures the other parts count as missing, so
  // they are read again too.
  expect(await readAfter('todo')).toBe('1 1 1 1 1')
  expect(result.current).toMatchObject({ tier1Error: null, tier2Error: null })
})

it('leaves nothing out between the latest events and those that somebody has read back', async () => {
  const events = (newest: number, count: number) =>
    Array.from({ length: count }, (_, at) => ({ id: String(newest - at) }) as CockpitEvent)
  const { result, rerender } = renderHook(({ newest }) => useEvents('acme', 'studio', events(newest, 10)), {
    wrapper,
    initialProps: { newest: 40 },
  })
  // The latest are 40 to 31 and this page brings 30 to 1. Being a full page of 30, it leaves
  // `hasMore` true.
  answer({ body: events(30, 30) })
  await act(() => result.current.loadMore())
  // Each step overlaps the one before: 45 to 36 meets 40, 52 to 43 meets 45, and 60 to 51 meets
  // 52. It works only because joined events are stored each time: 51 would not meet the 40 first
  // read back.
  for (const newest of [45, 52, 60]) rerender({ newest })
  expect(result.current).toMatchObject({ events: events(60, 60), hasMore: true })
  // 90 to 81 no longer meets 60, so only the latest ten remain and people read back anew.
  rerender({ newest: 90 })
  expect(result.current).toMatchObject({ events: events(90, 10), hasMore: true })
})

it('keeps a card over the home until the address opens or closes something else', () => {
  const { result } = renderHook(() => ({ ...useOpenedCard(), go: useNavigate() }), { wrapper })
  const card = { projectId: 'p', cardId: 'c' }
  // Both happen in one step, before the hook is drawn with the new address. The card must be tied
  // to the address after the move, not to the one with `cockpitPanels`, or the next drawing would
  // close it.
  act(() => {
    void result.current.go('/')
    result.current.openCard(card)
  })
  expect(result.current.card).toBe(card)
  // `appPanel` is not among the parameters that open something over the home, so the card stays.
  act(() => void result.current.go('/?appPanel=chat'))
  expect(result.current.card).toBe(card)
  act(() => void result.current.go('/?dashboardPanel=gates'))
  // Going back restores the earlier address, but not the card that was closed on the way.
  act(() => void result.current.go(-1))
  expect(result.current.card).toBeNull()
})
