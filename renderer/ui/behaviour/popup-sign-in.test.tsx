/*
 * Checks which messages a sign-in window may send, how a failure is worded, and how the watch over
 * that window ends. The watch is a hook, so `Watch` mounts it without drawing anything, and its
 * callbacks write into `told`, which keeps what was reported and in what order. Fake time drives
 * the intervals, while the tests change `popup` and `connected` midway.
 */
import { act, render } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { text } from '../../core/i18n.ts'
import {
  isTrustedPopupMessage,
  oauthConnectErrorMessage,
  popupAllowedOrigins,
  usePopupConnectionWatch,
} from './popup-sign-in.ts'

// An address on this computer allows both its names with the same port, its own origin first; text
// that can't be parsed comes back as it is.
it.each([
  ['http://localhost:3002/x', ['http://localhost:3002', 'http://127.0.0.1:3002']],
  ['http://127.0.0.1/x', ['http://127.0.0.1', 'http://localhost']],
  ['https://api.quillon.example/x', ['https://api.quillon.example']],
  ['no address', ['no address']],
])('takes messages for %s from %j', (url, origins) => expect(popupAllowedOrigins(url)).toEqual(origins))

it('trusts only the window that it opened, from the address that it expects', () => {
  const [popup, other] = [{} as Window, {} as Window]
  const trusted = (origin: string, source: Window, opened: Window | null) =>
    isTrustedPopupMessage({ origin, source }, opened, 'https://api.quillon.example')
  expect([
    trusted('https://api.quillon.example', popup, popup),
    trusted('https://api.quillon.example', other, popup),
    trusted('https://evil.example', popup, popup),
    trusted('https://api.quillon.example', popup, null),
  ]).toEqual([true, false, false, false])
})

it('words the known codes and leaves the rest to the screen', () => {
  expect(oauthConnectErrorMessage(text, 'GMAIL_SCOPE_MISSING', 'no')).toBe(text('oauthConnect.gmailScopeMissing'))
  // Objects inherit `toString`, so a plain lookup would find a function instead of falling back.
  expect([oauthConnectErrorMessage(text, 'toString', 'no'), oauthConnectErrorMessage(text, null, 'no')]).toEqual([
    'no',
    'no',
  ])
})

describe('the watch over a sign-in window', () => {
  let told: string[]
  let connected: () => Promise<boolean>
  const popup = { closed: false }
  beforeEach(() => {
    vi.useFakeTimers()
    told = []
    connected = () => Promise.reject(new Error('offline'))
    popup.closed = false
  })
  afterEach(() => void vi.useRealTimers())
  const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

  function Watch({ run, opened = true }: { run: number | null; opened?: boolean }) {
    usePopupConnectionWatch({
      run,
      popupRef: { current: opened ? (popup as Window) : null },
      // Looks the variable up at each call, so a test can swap the answer without drawing again.
      connected: () => connected(),
      onConnected: () => told.push('connected'),
      onClosed: () => told.push('closed'),
      onTimedOut: () => told.push('timed out'),
    })
    return null
  }

  it('says how it ended when the window closes', async () => {
    const { rerender } = render(<Watch run={1} />)
    popup.closed = true
    // The look at 500 ms finds the window closed, and the last question follows 1,000 ms later.
    await pass(1_500)
    expect(told).toEqual(['closed'])
    connected = async () => true // finished after all
    // Being closed doesn't end the run: the poll at 3,000 ms still asks.
    await pass(1_500)
    expect(told).toEqual(['closed', 'connected'])
    // Otherwise the polls at 6,000, 9,000 and 12,000 ms would report again.
    rerender(<Watch run={null} />)
    await pass(10_000)
    expect(told).toHaveLength(2)
  })

  it('gives up after five minutes where there is no window', async () => {
    render(<Watch run={1} opened={false} />)
    // The poll at 297,000 ms is still too early; the next one, at 300,000, reaches the limit.
    await pass(299_000)
    expect(told).toEqual([])
    await pass(1_000)
    expect(told).toEqual(['timed out'])
  })
})
