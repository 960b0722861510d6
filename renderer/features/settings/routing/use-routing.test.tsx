/*
 * Runs the routing hook against mocked requests and fake timers, to check that an arrangement
 * undone before its save leaves nothing behind. Two visits follow each other, each with its own
 * query cache; what they share is the module's store of unsaved changes. A change left over there
 * would cover the other person's route on the second visit.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  getAiRouting,
  getAiRoutingCatalog,
  saveAiRouting,
  type AiRouteCandidate,
  type AiRoutingPolicy,
} from '../../../api/ai-config.ts'
import { useRouting } from './use-routing.ts'

// Only the three requests are replaced; the module's other exports stay real.
vi.mock(import('../../../api/ai-config.ts'), async (original) => ({
  ...(await original()),
  getAiRouting: vi.fn(),
  getAiRoutingCatalog: vi.fn(),
  saveAiRouting: vi.fn(),
}))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const source = (id: string): AiRouteCandidate => ({ sourceType: 'profile', id, profileId: id })
const [one, other, theirs] = [source('one'), source('other'), source('theirs')]
/**
 * Names just one purpose; the hook fills in the rest with empty routes.
 */
const policy = (...candidates: AiRouteCandidate[]) =>
  ({ routes: [{ purpose: 'image', fallbackMode: 'ordered', candidates }] }) as unknown as AiRoutingPolicy

async function visit() {
  // A new client for each visit, so the second can't show the first one's cached policy.
  const queries = new QueryClient()
  const view = renderHook(() => useRouting('acme', 'main'), {
    wrapper: ({ children }: { children: ReactNode }) => (
      <QueryClientProvider client={queries}>{children}</QueryClientProvider>
    ),
  })
  // What has come is drawn once the act is over.
  await act(() => vi.advanceTimersByTimeAsync(10))
  await act(() => vi.advanceTimersByTimeAsync(1_000))
  return view
}

it('leaves to others what somebody put back before it was saved', async () => {
  vi.mocked(getAiRoutingCatalog).mockResolvedValue({} as never)
  vi.mocked(getAiRouting).mockResolvedValue(policy(one, other))
  const first = await visit()
  act(() => first.result.current.arrange('image', [other, one]))
  act(() => first.result.current.arrange('image', [one, other]))
  // Longer than the autosave delay of 550 ms, so a pending save would have gone out by now.
  await act(() => vi.advanceTimersByTimeAsync(1_000))
  first.unmount()

  vi.mocked(getAiRouting).mockResolvedValue(policy(theirs))
  const later = await visit()
  expect(later.result.current.routes.find(({ purpose }) => purpose === 'image')?.candidates).toEqual([theirs])
  expect(saveAiRouting).not.toHaveBeenCalled()
})
