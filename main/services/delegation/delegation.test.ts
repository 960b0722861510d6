/*
 * Runs the notification service against a cloud, a window and a notifier made of plain variables,
 * which each test changes before it calls `notify`. The fake cloud picks its answer by the end of
 * the path and notes what was asked, so the tests can check both the result and which routes were
 * reached. Time moves only when a test calls `later`, because the service puts off requests that
 * follow too closely on one another. The last cases check the input guard by itself.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { DesktopLanguage } from '../../../shared/languages.ts'
import type { Page } from '../../handlers.ts'
import type { CloudConnectionService } from '../cloud/connection-service.ts'
import { assertDelegationNotificationInput } from './input.ts'
import { DelegationNotificationService } from './notification-service.ts'

const WS = '7c0f4a52-3b1e-4d6a-9f27-5e8b1a6c2d01'
/**
 * The number fills the last digit of the UUID, so it has to stay a single digit to pass the input
 * check.
 */
const item = (kind: string, number: number) => `${kind}:00000000-0000-4000-8000-00000000000${number}`
const [Q1, Q2, PELL] = [item('question', 1), item('question', 2), item('pell', 3)]
const workspace = { id: WS, orgSlug: 'acme', slug: 'default' }

/** What the cloud answers, by the end of the path; a number is a refusal. */
let answers: Record<string, unknown>
let asked: string[]
let session: { user: { id: string } | null; language: DesktopLanguage }
let window: { focused: boolean; calls: string[] }
let shown: { title: string; click: () => void }[]
let isShown: boolean
let pushed: unknown[]
let notify: (...itemIds: string[]) => Promise<{ status: string; acknowledgedIds: string[] }>

beforeEach(() => {
  answers = {
    '/delegation/preferences': { desktop: true },
    '/delegation/count': { items: [{ id: Q1 }, { id: Q2 }] },
    '/pending': 404,
    '/claim': { claims: [{ initiativeId: 'i', revision: 1, leaseToken: 't', conversationId: 'c/1' }] },
    '/acknowledge': {},
  }
  asked = []
  session = { user: { id: 'ada' }, language: 'en' }
  window = { focused: false, calls: [] }
  shown = []
  isShown = true
  pushed = []
  const cloud = {
    getSession: async () => ({ ...session, selectedWorkspace: workspace }),
    listWorkspaces: async () => [],
    atItsAddress: (at: object, call: (at: object) => unknown) => call(at),
    async proxyFetch(path: string, { signal }: RequestInit) {
      // A path that matches no entry fails right here in the destructuring, so a new route needs
      // an answer in the table above.
      const [end, answer] = Object.entries(answers).find(([name]) => path.endsWith(name))!
      asked.push(end)
      // Never settles by itself: only the caller's abort signal ends it, with the signal's own
      // reason.
      if (answer === 'silence')
        return new Promise((_, fail) => signal?.addEventListener('abort', () => fail(signal.reason)))
      return typeof answer === 'number' ? new Response(null, { status: answer }) : Response.json(answer)
    },
  } as unknown as CloudConnectionService
  const call = (name: string) => () => void window.calls.push(name)
  const page = {
    window: {
      isFocused: () => window.focused,
      isDestroyed: () => false,
      isMinimized: () => true,
      restore: call('restore'),
      show: call('show'),
      focus: call('focus'),
    },
    push: (_channel: string, value: unknown) => pushed.push(value),
  } as unknown as Page
  const service = new DelegationNotificationService(cloud, {
    isSupported: () => true,
    async show({ title }, click) {
      shown.push({ title, click })
      return isShown
    },
  })
  notify = (...itemIds) => service.notify({ workspaceId: WS, itemIds }, page)
  // Only the clock is faked, which the service reads for its pause. Real timers still run, as the
  // abort signal of the silent cloud needs.
  vi.useFakeTimers({ toFake: ['Date'] })
})
/**
 * Eleven seconds, just past the service's pause of ten, so the next request reaches the cloud
 * again.
 */
const later = () => vi.setSystemTime(Date.now() + 11_000)

describe('a new item', () => {
  it('is announced once, and a click leads to it', async () => {
    expect(await notify(Q1)).toEqual({ status: 'shown', acknowledgedIds: [Q1] })
    // Q2 is new, but no time has passed since the first request, so it is put off and not
    // acknowledged.
    expect(await notify(Q2)).toEqual({ status: 'deferred', acknowledgedIds: [] })
    later()
    // The pause is over and the cloud still lists Q1, but it was remembered when it was shown.
    expect((await notify(Q1)).status).toBe('suppressed')
    later()
    expect((await notify(Q1, Q2)).status).toBe('shown')
    expect(shown.map(({ title }) => title)).toEqual(['Quillon · Needs you', 'Quillon · Needs you'])
    shown[1]!.click()
    expect(window.calls).toEqual(['restore', 'show', 'focus'])
    // Q1 was filtered out as seen, so Q2 is the first item left and gives the link its address.
    expect(pushed).toEqual([{ path: `/o/acme/w/default/delegation?item=${encodeURIComponent(Q2)}` }])
  })

  it('stays quiet while the user looks, or wants no notifications, or when the cloud does not know it', async () => {
    window.focused = true
    expect((await notify(Q1)).status).toBe('suppressed')
    // Looking at the window ends the request before any route is asked. It does not start the
    // pause either, so the next call needs no `later()`.
    expect(asked).toEqual([])
    window.focused = false
    answers['/delegation/preferences'] = {}
    expect((await notify(Q1)).status).toBe('suppressed')
    later()
    answers['/delegation/preferences'] = { desktop: true }
    expect((await notify(item('question', 9))).status).toBe('suppressed')
    expect(shown).toEqual([])
  })

  it('waits for no cloud that is silent', async () => {
    // The argument is evaluated before the one-time value is set, so it still makes a real signal
    // of 10 ms. The first cloud call then receives that one in place of its 30 seconds.
    vi.spyOn(AbortSignal, 'timeout').mockReturnValueOnce(AbortSignal.timeout(10))
    answers['/delegation/preferences'] = 'silence'
    await expect(notify(Q1)).rejects.toThrow('timeout')
  })

  it('begins anew for another account', async () => {
    await notify(Q1)
    session = { user: { id: 'lea' }, language: 'fr' }
    // No `later()` here: a new user clears both the pause and the memory, so Q1 is shown again at
    // once.
    expect((await notify(Q1)).status).toBe('shown')
    expect(shown[1]!.title).toBe('Quillon · À traiter')
    session = { user: null, language: 'fr' }
    expect((await notify(Q1)).status).toBe('deferred')
  })
})

describe('a follow-up of the assistant', () => {
  // Runs after the outer setup and replaces its 404. Q1 is covered by the follow-up, so it is not
  // announced for itself.
  beforeEach(() => void (answers['/pending'] = { items: [{ id: PELL, initiativeId: 'i' }], coveredItemIds: [Q1] }))

  it('is reserved, shown, confirmed, and stands for the items that it covers', async () => {
    expect((await notify(Q1, PELL)).status).toBe('shown')
    expect(asked.slice(-2)).toEqual(['/claim', '/acknowledge'])
    shown[0]!.click()
    // The slash in the conversation's id is encoded, so `c/1` stays one value in the query.
    expect(pushed).toEqual([{ path: '/o/acme/w/default?chat=c%2F1' }])
  })

  it('waits for another time when it is reserved elsewhere or was not shown', async () => {
    answers['/claim'] = { claims: [] }
    // No claim came back, so nothing is left to show and the item stays unacknowledged.
    expect((await notify(PELL)).status).toBe('deferred')
    later()
    answers['/claim'] = { claims: [{ initiativeId: 'i' }] }
    // Now the claim is granted but the system does not show it, so the confirmation must not be
    // sent.
    isShown = false
    expect((await notify(PELL)).status).toBe('deferred')
    expect(asked).not.toContain('/acknowledge')
  })

  it('is an error when the cloud cannot be asked', async () => {
    // The same 404 is harmless in the tests without a Pell item; here the request names one, so it
    // must fail.
    answers['/pending'] = 404
    await expect(notify(PELL)).rejects.toThrow('Pell notification items could not be checked')
  })
})

// In order: no input, a workspace id that is no UUID, an unknown kind, and one id too many. The
// last holds 101 copies of one id, so the limit counts before duplicates are removed.
it.each([
  undefined,
  { workspaceId: 'studio', itemIds: [] },
  { workspaceId: WS, itemIds: ['other:00000000-0000-4000-8000-000000000001'] },
  { workspaceId: WS, itemIds: Array<string>(101).fill(Q1) },
])('refuses %j', (input) => {
  expect(() => assertDelegationNotificationInput(input)).toThrow('Invalid delegation notification')
})
