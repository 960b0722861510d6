/*
 * Checks how the GitHub connection hook waits for a connection made elsewhere: it notices one,
 * does not wait when one exists, gives up after the limit and stops when disabled. Fake timers
 * drive the polling, and the prepared answers are listed in the order in which the hook makes its
 * requests. The connect helper brings the hook to the point where the connect window has been
 * asked for.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { answer, fakeCloud, sent } from '../../../../tests/support/api-calls.ts'
import { loadTexts, text } from '../../../core/i18n.ts'
import { useGithubWorkspaceConnection } from './github-connection.ts'

fakeCloud()
// The texts are loaded before the fake timers start, so the loading does not depend on a clock
// that stands still. One test compares an error with its real text.
beforeEach(async () => {
  await Promise.all([loadTexts('creation'), loadTexts('plugins')])
  vi.useFakeTimers()
  vi.spyOn(window, 'open').mockReset().mockReturnValue(null)
})
// Real timers come back after each test, so the faked clock does not leak into the next one.
afterEach(() => vi.useRealTimers())

const unconnected = { body: { workspaceConnected: false } }
const connected = { body: { workspaceConnected: true } }
const session = { body: { url: 'https://github.com/login' } }

/**
 * The first status must have arrived before connect is called, because the hook decides from it
 * whether to wait. That is what the 10 ms are for.
 */
async function connect() {
  // Without retries a failed query shows at once and sends no extra requests that would upset the
  // order of the answers.
  const queries = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const hook = renderHook(({ isEnabled }) => useGithubWorkspaceConnection('acme', 'studio', isEnabled), {
    initialProps: { isEnabled: true },
    wrapper: ({ children }) => <QueryClientProvider client={queries}>{children}</QueryClientProvider>,
  })
  await act(() => vi.advanceTimersByTimeAsync(10))
  await act(async () => hook.result.current.connect())
  return hook
}

it('notices the connection that was made in another window', async () => {
  // In order: the first status, the session, a look that finds nothing and a look that finds the
  // connection.
  answer(unconnected, session, unconnected, connected)
  const { result } = await connect()
  expect(window.open).toHaveBeenCalledOnce()
  // The first look comes after 1500 ms and still says no. The next 1600 ms bring the clock to
  // about 3100 ms, just past the second look.
  await act(() => vi.advanceTimersByTimeAsync(1500))
  expect(result.current).toMatchObject({ isConnecting: true, status: { workspaceConnected: false } })
  await act(() => vi.advanceTimersByTimeAsync(1600))
  expect(result.current).toMatchObject({ isConnecting: false, error: '', status: { workspaceConnected: true } })
})

it('leaves people alone with GitHub when all they want is to give access to more', async () => {
  // The workspace is connected from the start, so connect opens the window but begins no polling.
  // Ten seconds would have held six looks, yet no request is added.
  answer(connected, session, connected)
  const { result } = await connect()
  expect(window.open).toHaveBeenCalledOnce()
  const asked = sent.length
  await act(() => vi.advanceTimersByTimeAsync(10_000))
  expect(sent).toHaveLength(asked)
  expect(result.current).toMatchObject({ isConnecting: false, error: '' })
})

it('gives up after two minutes, and asks no more once nobody waits', async () => {
  answer(unconnected, session, unconnected)
  const { result, rerender } = await connect()
  // Looks are 1500 ms apart and the limit is 120,000 ms, so 123,000 ms leaves room for the look
  // that finds the limit passed.
  await act(() => vi.advanceTimersByTimeAsync(123_000))
  expect(result.current).toMatchObject({
    isConnecting: false,
    error: text('github.workspacePanel.desktopTimeout'),
  })
  answer(session, unconnected)
  await act(async () => result.current.connect())
  expect(result.current).toMatchObject({ isConnecting: true, error: '' })
  // Disabling the hook must end the wait and cancel the pending look, not just hide them.
  rerender({ isEnabled: false })
  const asked = sent.length
  await act(() => vi.advanceTimersByTimeAsync(10_000))
  expect(sent).toHaveLength(asked)
  expect(result.current).toMatchObject({ isConnecting: false })
})
