/*
 * Tests useThreadDetail against a mocked mail API whose answers are steered through one mutable
 * object. The tests share a query client and the thread id, so what one visit has read is still
 * cached on the next. The first test depends on that: it unmounts, goes offline and opens the same
 * thread again.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import type { MailThread } from '../../../api/mail-records.ts'
import type { MailPlace } from '../place.ts'
import { useThreadDetail } from './thread.ts'

/**
 * Vitest lifts vi.mock above the other statements, so the state its factory uses has to be hoisted
 * as well.
 */
const cloud = vi.hoisted(() => ({ unreadCount: 1, isOffline: false, bodies: [] as { messageId: string }[] }))
vi.mock('../../../api/mail.ts', () => ({
  async getMailThread(_org: string, _ws: string, id: string) {
    if (cloud.isOffline) throw new Error('offline')
    return { id, messages: [], unreadCount: cloud.unreadCount }
  },
  // A copy for each read, so that pushing to cloud.bodies later doesn't alter the array already in
  // the cache.
  getMailThreadBodies: async () => [...cloud.bodies],
  listMailThreadAttachments: async () => [],
}))

/**
 * Without retries a failed read becomes an error at once, instead of after the default waits.
 */
const queries = new QueryClient({ defaultOptions: { queries: { retry: false } } })
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queries}>{children}</QueryClientProvider>
)
const place = { orgSlug: 'acme', wsSlug: 'main' } as MailPlace
const listed = { id: 't', messages: [] as unknown[] } as MailThread

it('tells the list what it has read just now, never what an earlier visit knew', async () => {
  const told: number[] = []
  const open = () =>
    renderHook(() => useThreadDetail(place, listed, ({ unreadCount }) => told.push(unreadCount)), { wrapper })
  const first = open()
  await vi.waitFor(() => expect(told).toEqual([1]))
  first.unmount()

  cloud.isOffline = true
  const second = open()
  await vi.waitFor(() => expect(second.result.current.detailError).toBeTruthy())
  // The cached detail is there on the second visit, but its new read failed, so onRead isn't
  // called with it.
  expect(told).toEqual([1])
  cloud.isOffline = false
  // A successful read clears the error, which makes the detail news again and calls onRead
  // although unreadCount is still 1.
  await second.result.current.retry()
  // The same as on the first visit is news all the same: the list may have heard something else since.
  await vi.waitFor(() => expect(told).toEqual([1, 1]))
})

it('a letter that comes while its conversation is open is read whole', async () => {
  const { result, rerender } = renderHook((thread: MailThread) => useThreadDetail(place, thread, () => {}), {
    wrapper,
    initialProps: listed,
  })
  await vi.waitFor(() => expect(result.current.areBodiesLoading).toBe(false))
  cloud.bodies.push({ messageId: 'm' })
  // The listed thread now has a message without a body, and that mismatch makes the hook read the
  // bodies again.
  rerender({ ...listed, messages: [{ id: 'm' }] } as MailThread)
  await vi.waitFor(() => expect([...result.current.bodies.keys()]).toEqual(['m']))
})
