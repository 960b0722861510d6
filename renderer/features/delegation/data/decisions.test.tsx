/*
 * Runs `useDecisions` inside a real NotificationProvider and checks where a result is said: as the
 * outcome beside the thing decided about, or as a toast once the person looks at something else.
 * `open` mounts a fresh hook, and its `decide` rerenders with `next` before the answer is awaited,
 * so the signature may have moved when the promise settles. The `refreshed` spy counts how often
 * other views are told to read again.
 */
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { deferred } from '../../../../tests/support/deferred.ts'
import { NotificationProvider, useNotifications } from '../../../contexts/notifications.tsx'
import { loadTexts, text } from '../../../core/i18n.ts'
import { DELEGATION_REFRESH_EVENT } from '../../../shell/delegation/delegation-count.ts'
import { useDecisions, type Decision } from './decisions.ts'

await loadTexts('delegation')

const refreshed = vi.fn()
window.addEventListener(DELEGATION_REFRESH_EVENT, refreshed)
// The listener stays on window for all the tests, so without this the calls of one would count in
// the next.
beforeEach(() => refreshed.mockClear())
afterEach(() => void vi.useRealTimers())

const useInbox = (signature: string) => ({
  ...useDecisions(signature),
  toasts: useNotifications().notifications.map(({ message }) => message),
})

function open() {
  const wrapper = ({ children }: { children: ReactNode }) => <NotificationProvider>{children}</NotificationProvider>
  const hook = renderHook(useInbox, { wrapper, initialProps: 'actions:a' })
  /** Decides, and looks at something else before the cloud answers. */
  const decide = async (decision: Partial<Decision>, next = 'actions:a') => {
    // Started but not awaited: the decision belongs to the old signature, while the rerender below
    // moves the hook on to `next`.
    const answered = hook.result.current.decide({
      name: 'answer',
      send: async () => ({}),
      success: 'delegation.replySaved',
      ...decision,
    })
    hook.rerender(next)
    await act(() => answered)
    return hook.result.current
  }
  return { decide, look: hook.rerender, now: () => hook.result.current }
}

it('says what came of a decision, where the person is then', async () => {
  const { decide, look, now } = open()
  const leave = vi.fn(() => 'actions:')
  // The outcome already carries the signature that `leave` gave, 'actions:', while the hook still
  // renders 'actions:a', so it stays hidden until `look`.
  expect((await decide({ leave })).outcome).toBeNull()
  look('actions:')
  expect(now().outcome?.success).toBe(text('delegation.replySaved'))
  expect(refreshed).toHaveBeenCalledOnce()
})

it('leaves somebody who has gone on where they are, but tells them of a failure', async () => {
  const leave = vi.fn(() => '')
  expect((await open().decide({ leave }, 'actions:b')).outcome).toBeNull()
  expect(leave).not.toHaveBeenCalled()
  const refused = async () => {
    throw new Error('internal')
  }
  // The same failure goes to a toast when the signature has changed and to the outcome when it has
  // not, never to both.
  const after = await open().decide({ send: refused }, 'actions:b')
  expect([after.outcome, after.toasts]).toEqual([null, [text('delegation.requestError')]])
  expect((await open().decide({ send: refused })).outcome?.error).toBe(text('delegation.requestError'))
})

it('takes an answer without success for a failure, and names the pilot who has to go on', async () => {
  const failed = await open().decide({ send: async () => ({ success: false }) })
  expect(failed.outcome?.error).toBe(text('delegation.proposalFailed'))
  // Both are needed for the pilot: this status and a `projectId`.
  const sent = await open().decide({ send: async () => ({ status: 'pilot_required' }), projectId: 'p' })
  expect(sent.outcome).toMatchObject({ pilotProjectId: 'p', success: text('delegation.correctionPilotRequired') })
})

it('locks what waits for an answer and nothing else, and after a while says that there is none', async () => {
  // Must come before the decision, whose timeout would otherwise run on the real clock.
  vi.useFakeTimers()
  const { look, now } = open()
  const onDone = vi.fn()
  const { promise, resolve } = deferred<object>()
  act(() => void now().decide({ name: 'approve', send: () => promise, success: 'delegation.proposalApproved', onDone }))
  expect(now().pending).toBe('approve')
  look('actions:b')
  expect(now().pending).toBeUndefined()
  look('actions:a')
  // Exactly the patience of `inTime`. The lock goes with it, though the request itself is still
  // under way.
  await act(() => vi.advanceTimersByTimeAsync(30_000))
  expect([now().pending, now().outcome?.error]).toEqual([undefined, text('delegation.noAnswer')])
  expect(onDone).not.toHaveBeenCalled()
  // It had arrived all the same.
  resolve({})
  // Lets the late answer run through: it clears the outcome about the silence and reports by toast
  // instead.
  await act(() => vi.advanceTimersByTimeAsync(1))
  expect(onDone).toHaveBeenCalledOnce()
  expect(now().toasts).toEqual([text('delegation.proposalApproved')])
})

it('tells who answers second that nobody waits any more, in words that outlive the question', async () => {
  const send = () => Promise.reject(Object.assign(new Error('It is approved.'), { status: 409 }))
  const late = await open().decide({ send, isOver: async () => true })
  expect([late.outcome, late.toasts]).toEqual([null, [text('delegation.seenToMeanwhile')]])
  // Once only: a rejected `send` skips the refresh of the success path, and `fail` sends its own.
  expect(refreshed).toHaveBeenCalledOnce()
  const refused = await open().decide({ send, isOver: async () => false })
  expect([refused.outcome?.error, refused.toasts]).toEqual([text('delegation.requestError'), []])
})
