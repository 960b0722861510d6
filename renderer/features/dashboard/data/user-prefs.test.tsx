/*
 * Runs the real hook with a real query client against a faked cloud, one signed-in user and fake
 * timers. The single test goes through a start from the local record, the merge with the cloud's
 * answer, one change for each action and a refused save. Query cache, localStorage and rendered
 * hook carry over from step to step, so the expected values depend on the order of the steps.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { answer, fakeCloud, jsonOf, sent } from '../../../../tests/support/api-calls.ts'
import { useCockpitUserPrefs } from './user-prefs.ts'

vi.mock('../../../contexts/auth.tsx', () => ({ useAuth: () => ({ user: { id: 'ada' } }) }))
fakeCloud()
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * Without retries a failed read shows at once; the default waits between attempts would outlast
 * the time that settle lets pass.
 */
const queries = new QueryClient({ defaultOptions: { queries: { retry: false } } })
/** Until everything that was asked for has been answered and drawn. */
const settle = (begin = () => {}) =>
  act(async () => {
    begin()
    // The timers are fake, so waiting needs the clock moved by hand; the async form also lets
    // promises settle between timers.
    await vi.advanceTimersByTimeAsync(100)
  })
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queries}>{children}</QueryClientProvider>
)

it("keeps what somebody sets up for their cockpit here and in the cloud, whose word counts, and says what wasn't stored", async () => {
  const prefs = { favoriteExecMode: 'calm', sectionOrder: ['team'] }
  // The owner has to match what the hook composes, user id, space, organization/workspace, or the
  // record would be ignored and the first render would show no preferences.
  localStorage.setItem('cockpit-user-prefs', JSON.stringify({ owner: 'ada acme/studio', prefs }))
  const stored = { favoriteExecMode: 'bold', pinnedMissionIds: ['m1'], sectionOrder: ['risks'] }
  answer({ read: () => stored, body: {} })
  const { result } = renderHook(() => useCockpitUserPrefs('acme', 'studio'), { wrapper })
  expect(result.current.prefs).toEqual(prefs)
  // Changed while the first read is still under way: the cloud's answer brings the mode and the
  // pin, but its older order must not undo this one.
  await settle(() => result.current.setSectionOrder(['team', 'risks']))
  expect(result.current.prefs).toEqual({
    favoriteExecMode: 'bold',
    pinnedMissionIds: ['m1'],
    sectionOrder: ['team', 'risks'],
  })

  // Forgets the requests of the start, so that the list below holds just those of the steps.
  sent.length = 0
  const steps: ((all: typeof result.current) => void)[] = [
    (all) => all.pinMission('m1'),
    (all) => all.pinMission('m2'),
    (all) => all.unpinMission('m1'),
    (all) => all.pinDecision('d1'),
    (all) => all.unpinDecision('d1'),
    (all) => all.toggleSection('risks'),
    (all) => all.toggleSection('risks'),
    (all) => all.setFavoriteMode('calm'),
  ]
  for (const step of steps) await settle(() => step(result.current))
  // Eight steps make seven requests, as m1 is pinned already and pinning it again sends nothing.
  // Each body has just the field that changed.
  expect(sent.map(jsonOf)).toEqual([
    { pinnedMissionIds: ['m1', 'm2'] },
    { pinnedMissionIds: ['m2'] },
    { pinnedDecisionIds: ['d1'] },
    { pinnedDecisionIds: [] },
    { collapsedSections: ['risks'] },
    { collapsedSections: [] },
    { favoriteExecMode: 'calm' },
  ])
  expect(result.current.syncError).toBeNull()

  answer({ status: 500 })
  await settle(() => result.current.setSectionOrder(['risks', 'team']))
  expect(result.current.syncError).toEqual(expect.any(String))
  // A refused save takes nothing back: the new order stays both on screen and in localStorage.
  expect(result.current.prefs.sectionOrder).toEqual(['risks', 'team'])
  expect(localStorage.getItem('cockpit-user-prefs')).toContain('"sectionOrder":["risks","team"]')
})
