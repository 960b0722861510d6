/*
 * Checks that a sent mail is still followed after its screen is left: a later failure is reported
 * once, and the asking stops when the writer returns or signs out. Fake timers drive the waiting,
 * and a mocked outbox supplies the status and counts how often it was asked.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { MailOutboxItem } from '../../../api/mail-records.ts'
import { runSignOutReset } from '../../../core/sign-out.ts'
import { createStore } from '../../../core/store.ts'
import type { MailPlace } from '../place.ts'
import { followLeft } from './following.ts'
import type { Sent } from './useMail.ts'

const outbox = vi.hoisted(() => ({ status: 'undoable' as MailOutboxItem['status'], asked: 0 }))
vi.mock('../../../api/mail-drafts.ts', () => ({
  async getMailOutboxItem(_org: string, _ws: string, id: string) {
    outbox.asked++
    // The first request fails, so a follower that gave up on one error would not pass.
    if (outbox.asked === 1) throw new Error('offline')
    return { id, draftId: 'draft', status: outbox.status }
  },
}))
beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(outbox, { status: 'undoable', asked: 0 })
})
afterEach(() => void vi.useRealTimers())

const place = { orgSlug: 'acme', wsSlug: 'main' } as MailPlace
const sentAs = (status: MailOutboxItem['status']): Sent => ({
  item: { id: 'item', draftId: 'draft', status } as MailOutboxItem,
  from: { kind: 'new', draftId: 'draft' },
})

it('tells once of a mail that fails after its screen was left, also when it was only being sent then', async () => {
  const sent = createStore<Sent | null>(null)
  const onFailed = vi.fn()
  followLeft(place, sent, onFailed)
  // Set after following has begun, so the follower must notice a mail that only now reaches the
  // store.
  sent.set(sentAs('undoable'))
  await vi.advanceTimersByTimeAsync(40_000)
  expect(onFailed).not.toHaveBeenCalled()
  outbox.status = 'failed'
  // One report is expected, and the store must have taken over the failed status too.
  await vi.advanceTimersByTimeAsync(10_000)
  expect([onFailed.mock.calls.length, sent.get()?.item.status]).toEqual([1, 'failed'])
})

it('asks no more once its writer is back, or has signed out', async () => {
  for (const end of ['back', 'signed out']) {
    const sent = createStore<Sent | null>(sentAs('queued'))
    const onFailed = vi.fn()
    const comeBack = followLeft(place, sent, onFailed)
    await vi.advanceTimersByTimeAsync(40_000)
    // Keeps the count at the moment of stopping; a minute later it must be unchanged, even though
    // the mail has failed by then.
    const { asked } = outbox
    expect(asked).toBeGreaterThan(1)
    if (end === 'back') comeBack()
    else runSignOutReset()
    outbox.status = 'failed'
    await vi.advanceTimersByTimeAsync(60_000)
    expect([end, outbox.asked, onFailed.mock.calls.length]).toEqual([end, asked, 0])
    // Both passes share one test, so beforeEach doesn't reset the status between them.
    outbox.status = 'undoable'
  }
})
