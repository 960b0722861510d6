/*
 * Drives `useFigure` with a fake clock and a query cache filled by hand, to pin down when a figure
 * is asked for again. What decides is whether the dashboard's own query is newer than the figure,
 * and how much of the rest is left.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useFigure } from './useFigure.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const within =
  (queries: QueryClient) =>
  ({ children }: { children: ReactNode }) => <QueryClientProvider client={queries}>{children}</QueryClientProvider>

it.each<[string, { home: number; project?: number }, string | null, number]>([
  ['of the workspace, whose home was read since', { home: 20 }, null, 1],
  ['of the workspace, whose home is older', { home: -20 }, null, 0],
  ['of a project that was read since, though nobody has been at home', { home: -20, project: 20 }, 'p', 1],
])(
  'reads a figure anew only when it may have missed something: one %s',
  async (_, { home, project }, projectId, calls) => {
    const queries = new QueryClient()
    // The figure is 30 seconds old and rests for 60, so a renewal falls due 30 seconds from now:
    // not yet after 29, but done after 31.
    const answeredAt = Date.now() - 30_000
    const know = (queryKey: string[], data: unknown, after = 0) =>
      queries.setQueryData(queryKey, data, { updatedAt: answeredAt + after })
    // The offset is in milliseconds: 20 makes the dashboard newer than the figure, -20 older.
    know(['dashboard', 'acme', 'main'], {}, home)
    know(['project-dashboard', 'acme', 'main', 'p'], {}, project)
    know(['cockpit-figure', 'done'], 7)
    const ask = vi.fn().mockResolvedValue(8)
    const { result } = renderHook(() => useFigure({ orgSlug: 'acme', wsSlug: 'main', projectId }, ['done'], ask), {
      wrapper: within(queries),
    })
    expect(result.current.data).toBe(7)
    await act(() => vi.advanceTimersByTimeAsync(29_000))
    expect(ask).not.toHaveBeenCalled()
    await act(() => vi.advanceTimersByTimeAsync(2_000))
    expect(ask).toHaveBeenCalledTimes(calls)
  },
)

it('reads a list without a rest anew whenever the home was', async () => {
  const queries = new QueryClient()
  const ask = vi.fn().mockResolvedValue([])
  renderHook(() => useFigure({ orgSlug: 'acme', wsSlug: 'main' }, ['my-day'], ask, 0), { wrapper: within(queries) })
  await act(() => vi.advanceTimersByTimeAsync(100))
  expect(ask).toHaveBeenCalledTimes(1)
  // With a rest of 0 the wait is 0 too, so each write to the dashboard's query brings one more
  // request. The first request was the query's own on mounting.
  for (const calls of [2, 3]) {
    queries.setQueryData(['dashboard', 'acme', 'main'], {})
    await act(() => vi.advanceTimersByTimeAsync(1000))
    expect(ask).toHaveBeenCalledTimes(calls)
  }
})
