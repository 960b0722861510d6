/*
 * Runs the document library hook against queued cloud answers, once with changes that arrive out
 * of order and once with reads that keep failing. Both tests share one query client, so each has
 * its own project id; otherwise the second would start with the first one's cached list. Retries
 * are off, so a single failed answer ends a read.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, onTestFinished, vi } from 'vitest'
import { answer, fakeCloud } from '../../../../tests/support/api-calls.ts'
import type { DocumentFolder } from '../../../api/document-folders.ts'
import type { Document } from '../../../api/documents.ts'
import { NotificationProvider, useNotifications } from '../../../contexts/notifications.tsx'
import { useDocumentLibrary } from './library.ts'

fakeCloud()
const queries = new QueryClient({ defaultOptions: { queries: { retry: false } } })
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queries}>
    <NotificationProvider>{children}</NotificationProvider>
  </QueryClientProvider>
)

it('shows who may see something as it was decided last, in whatever order the answers come', async () => {
  // `second` has to be one digit: the library compares `updatedAt` as text.
  const row = (accessMode: string, second: number) => ({
    id: 'a',
    accessMode,
    updatedAt: `2027-01-01T10:00:0${second}Z`,
  })
  answer({ body: { documents: [row('inherited', 0)], folders: [row('inherited', 0)] } })
  const place = { orgSlug: 'acme', wsSlug: 'studio', projectId: 'p' }
  const { result } = renderHook(() => useDocumentLibrary(place, undefined), { wrapper })
  await waitFor(() => expect(result.current.isLoaded).toBe(true))
  // The change of second 2 arrives before that of second 1. The first replaces the row of second
  // 0, the other is older than what is listed by then and must be dropped, so 'restricted' never
  // shows.
  for (const late of [row('inherited', 2), row('restricted', 1)])
    act(() => {
      result.current.merge(late as Document)
      result.current.putFolder(late as DocumentFolder)
    })
  await waitFor(() => expect(result.current.documents[0]!.updatedAt).toContain(':02'))
  const { documents, folders } = result.current
  expect([documents, folders].map(([one]) => one!.accessMode)).toEqual(['inherited', 'inherited'])
})

it('says once that they are old, however often they are tried again', async () => {
  // Only the date is faked. Real timers keep running, which `waitFor` depends on.
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  answer({ body: { documents: [], folders: [] } })
  const place = { orgSlug: 'acme', wsSlug: 'studio', projectId: 'q' }
  // Both hooks run in one render, so the notifications counted are those of the provider the
  // library reports to.
  const { result } = renderHook(() => ({ ...useDocumentLibrary(place, undefined), ...useNotifications() }), { wrapper })
  await waitFor(() => expect(result.current.isLoaded).toBe(true))
  // The list has loaded once, so after the first failure the query keeps its error status while it
  // reads again. That status is what silences the second message.
  for (const _ of ['at first', 'later']) {
    answer({ status: 503, body: {} })
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    await act(() => result.current.reload())
    vi.advanceTimersByTime(60_000)
  }
  expect(result.current.notifications).toHaveLength(1)
})
