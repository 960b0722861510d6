/*
 * Plays a mail's way from Send to its end against an outbox held in memory. The mocked API reads
 * and changes the shared `cloud` object, which tests bend before or between their calls. The store
 * of sends is the real one, changed through `sendDraft`, `followSend`, `undoSend` and `retrySend`.
 * Time is faked, so polls and undo deadlines come due only while `wait` moves the clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RefusedError } from '../../../api/errors.ts'
import type { MailOutboxItem } from '../../../api/mail-records.ts'
import { runSignInReturn, runSignOutReset } from '../../../core/sign-out.ts'
import { followSend, retrySend, sendDraft, undoSend, watched } from './follow.ts'
import { forgetSendsOf, isLeaving, sends, statusOf } from './sends.ts'

/** An outbox that sends after ten seconds, behind a line that can be bad. */
const cloud = vi.hoisted(() => ({
  line: 'good' as 'good' | 'offline' | 'losing',
  revision: 1 as number | null,
  end: 'sent' as MailOutboxItem['status'],
  items: new Map<string, MailOutboxItem>(),
  asked: 0,
}))
vi.mock('../../../api/mail-drafts.ts', () => {
  // `asked` counts before the line is checked, so failed questions count too. Offline throws
  // before `work` and changes nothing; losing throws after it, so the outbox has acted and the
  // caller cannot know.
  const answer = async <Answer>(work: () => Answer) => {
    cloud.asked++
    if (cloud.line === 'offline') throw new Error('offline')
    const done = work()
    if (cloud.line === 'losing') throw new Error('lost')
    // A copy, because stored items are changed in place. Shared with the store, an item would
    // already carry its new status and `take` would find nothing new.
    return structuredClone(done)
  }
  const itemOf = (id: string) => {
    const item = cloud.items.get(id)!
    // No timer ends an item: its status is settled when it is read at or after `undoUntil`.
    if (item.status === 'undoable' && Date.parse(item.undoUntil!) <= Date.now()) item.status = cloud.end
    if (item.status === 'sent') cloud.revision = null
    return item
  }
  return {
    getMailDraft: () =>
      answer(() => {
        if (cloud.revision === null) throw new RefusedError('gone', 404)
        return { revision: cloud.revision }
      }),
    getMailOutboxItem: (_org: string, _ws: string, id: string) => answer(() => itemOf(id)),
    sendMailDraft: (_org: string, _ws: string, draftId: string, key: string) =>
      answer(() => {
        // A known key finds its item again, even when the draft is gone by then, so a repeated
        // send stays one mail.
        if (!cloud.items.has(key)) {
          if (cloud.revision === null) throw new RefusedError('gone', 404)
          const undoUntil = new Date(Date.now() + 10_000).toISOString()
          cloud.items.set(key, { id: key, draftId, status: 'undoable', undoUntil })
        }
        return itemOf(key)
      }),
    cancelMailOutboxItem: (_org: string, _ws: string, id: string) =>
      answer(() => {
        const item = itemOf(id)
        if (item.status !== 'undoable') throw new RefusedError('too late', 409)
        return Object.assign(item, { status: 'cancelled' })
      }),
    retryMailOutboxItem: (_org: string, _ws: string, id: string) =>
      answer(() => Object.assign(cloud.items.get(id)!, { status: 'queued' })),
  }
})

const send = (draftId = 'd') =>
  sendDraft({
    orgSlug: 'o',
    wsSlug: 'w',
    projectId: 'p',
    draftId,
    revision: 1,
    subject: 'Offer',
    answers: null,
    scheduledFor: null,
  })
const follow = () => sends.get().forEach((one) => void followSend(one))
/**
 * The async form lets promises settle between timers: a follow loop sets its next timer only after
 * an answer.
 */
const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const ends = () => sends.get().map((one) => [one.draftId, statusOf(one), one.isTold])

beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(cloud, { line: 'good', revision: 1, end: 'sent', items: new Map(), asked: 0 })
})
afterEach(() => {
  runSignOutReset()
  localStorage.clear()
  watched.clear()
  vi.useRealTimers()
})

test('each of two mails has its end, also after a minute without a network', async () => {
  cloud.end = 'failed'
  await send('first')
  await send('second')
  follow()
  cloud.line = 'offline'
  await wait(60)
  expect(ends()).toEqual([
    ['first', 'undoable', false],
    ['second', 'undoable', false],
  ])
  cloud.line = 'good'
  watched.add('p')
  // Asked in vain at 1, 2, 4, 8, 16 and 32 s, each mail waits the longest gap of 30 s and is asked
  // about at 62 s. These 40 s reach past that.
  await wait(40)
  expect(ends()).toEqual([
    ['first', 'failed', true],
    ['second', 'failed', true],
  ])
})

test.each([
  ['it had arrived: one mail goes out', 'losing', 1, 'sent', 1],
  ['it never arrived: it is sent', 'offline', 1, 'sent', 1],
  ['it never arrived, and the draft has another text by now: that stays', 'offline', 2, 'failed', 0],
  ['it never arrived, and the draft is gone', 'offline', null, 'failed', 0],
] as const)('a send without an answer is asked about again: %s', async (_, line, revision, end, count) => {
  cloud.line = line
  const sent = send()
  // Three tries, 500 ms apart, end after 1 s of fake time. Awaited before the clock moves, `sent`
  // would never settle.
  await wait(2)
  await sent
  follow()
  expect([sends.get()[0]?.item, isLeaving(sends.get()[0]!)]).toEqual([null, true])
  cloud.line = 'good'
  if (line === 'offline') cloud.revision = revision
  await wait(30)
  expect([statusOf(sends.get()[0]!), cloud.items.size]).toEqual([end, count])
})

test('what is refused at once is the composer’s to tell', async () => {
  cloud.revision = null
  await expect(send()).rejects.toThrow('gone')
  expect(sends.get()).toEqual([])
})

// The undo time is 10 s: at 9 s the cancel still finds `undoable`, at 11 s it finds `sent` and is
// refused, which marks the send as late.
test.each([
  [9, true, 'cancelled', false],
  [11, false, 'sent', true],
])('undone after %s s', async (seconds, isUndone, status, isLate) => {
  await send()
  await wait(seconds)
  expect(await undoSend(sends.get()[0]!)).toBe(isUndone)
  expect([statusOf(sends.get()[0]!), sends.get()[0]!.isLate]).toEqual([status, isLate])
})

test('an undo whose answer was lost is one', async () => {
  await send()
  cloud.line = 'losing'
  const undone = undoSend(sends.get()[0]!)
  // Good again before the await, so that a reading after the lost answer can find the item
  // cancelled.
  cloud.line = 'good'
  expect(await undone).toBe(true)
})

test('a mail that did not go out is tried again only with the text that its writer has read', async () => {
  cloud.end = 'failed'
  await send()
  follow()
  await wait(12)
  cloud.revision = 2
  expect([await retrySend(sends.get()[0]!), statusOf(sends.get()[0]!)]).toEqual([false, 'failed'])
  cloud.revision = 1
  expect([await retrySend(sends.get()[0]!), statusOf(sends.get()[0]!)]).toEqual([true, 'queued'])
  forgetSendsOf('d')
  expect(sends.get()).toEqual([])
})

test('after a sign-out nobody asks, until its writer is back', async () => {
  await send()
  follow()
  runSignOutReset('ada')
  const { asked } = cloud
  await wait(60)
  expect([sends.get(), cloud.asked]).toEqual([[], asked])
  runSignInReturn('ada')
  // The first loop ended when it found no send after the sign-out, so the restored one needs a new
  // loop.
  follow()
  await wait(2)
  expect(ends()).toEqual([['d', 'sent', false]])
})
