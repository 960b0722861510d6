/*
 * Checks how long toasts stay and which of them a new one replaces, by moving a faked clock and
 * reading the list after each step. Errors and toasts with an action last 10 s here, plain ones 5
 * s. A repeated error takes the place of the one shown, and `about` ties toasts to one subject or
 * keeps them apart. Each case makes its own toasts, so no list carries over.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createToasts, type NewToast } from './toasts.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const action = { label: 'Undo', onAction() {} }
const shown = (toasts: ReturnType<typeof createToasts>) => toasts.list.get().map(({ message }) => message)

it.each<[Omit<NewToast, 'message'>, number]>([
  [{ type: 'warning' }, 5000],
  [{ type: 'success', action }, 10_000],
  [{ type: 'danger' }, 10_000],
])('%j goes after %i ms', (toast, life) => {
  const toasts = createToasts()
  toasts.add({ message: 'Saved', ...toast })
  // One millisecond before its end the toast must still be there, which pins the limit from both
  // sides.
  vi.advanceTimersByTime(life - 1)
  expect(shown(toasts)).toEqual(['Saved'])
  vi.advanceTimersByTime(1)
  expect(shown(toasts)).toEqual([])
})

it('begins the time of an error anew when it is repeated', () => {
  const toasts = createToasts()
  const fail = () => toasts.add({ type: 'error', message: 'Failed' })
  fail()
  vi.advanceTimersByTime(9000)
  fail()
  vi.advanceTimersByTime(9000)
  toasts.add({ type: 'success', message: 'Saved' })
  // Repeated at 18 s, the error moves behind `Saved` and gets a full 10 s again, so it outlives
  // the 5 s of `Saved`.
  fail()
  expect(shown(toasts)).toEqual(['Saved', 'Failed'])
  vi.advanceTimersByTime(9999)
  expect(shown(toasts)).toEqual(['Failed'])
  vi.advanceTimersByTime(1)
  expect(shown(toasts)).toEqual([])
})

it('shows a repeated error once within 10 s', () => {
  const toasts = createToasts()
  const fail = (type: NewToast['type'] = 'error') => toasts.add({ type, message: 'Failed' })
  fail()
  fail()
  // The same words under another type count as another toast, hence two and not one.
  fail('danger')
  expect(shown(toasts)).toHaveLength(2)
  vi.advanceTimersByTime(10_000)
  fail()
  expect(shown(toasts)).toHaveLength(1)
})

it('offers with a repeated error what the newest attempt had, and keeps those of two forms apart', () => {
  const toasts = createToasts()
  const fail = (about: string, label: string) =>
    toasts.add({ type: 'error', message: 'Failed', about, action: { label, onAction() {} } })
  fail('one form', 'old words')
  fail('one form', 'new words')
  fail('another', 'others')
  expect(toasts.list.get().map((toast) => toast.action?.label)).toEqual(['new words', 'others'])
})

it('keeps each of two texts that are nowhere else, though the same words tell of them', () => {
  const toasts = createToasts()
  // `stays` keeps equal errors from replacing one another: each action here is the way to a
  // different text, which would be lost with its toast.
  for (const label of ['one text', 'another'])
    toasts.add({ type: 'error', message: 'Left over', stays: true, action: { label, onAction() {} } })
  expect(toasts.list.get().map((toast) => toast.action?.label)).toEqual(['one text', 'another'])
})

it('shows the newest word alone on what goes on', () => {
  const toasts = createToasts()
  toasts.add({ type: 'info', message: 'Waits for its turn', about: 'run' })
  toasts.add({ type: 'info', message: 'Saved' })
  toasts.add({ type: 'success', message: 'Done', about: 'run' })
  expect(shown(toasts)).toEqual(['Saved', 'Done'])
})

describe('while somebody reads', () => {
  it('keeps what is there, and leaves a moment to finish', () => {
    const toasts = createToasts()
    toasts.add({ type: 'info', message: 'Old' })
    vi.advanceTimersByTime(4000)
    toasts.hold(true)
    toasts.add({ type: 'info', message: 'New' })
    vi.advanceTimersByTime(60_000)
    toasts.hold(false)
    // `Old` had 1 s left when the hold began, yet gets 1.5 s after it. `New` came during the hold
    // and has its whole 5 s from the release on: 1.5 s here and 3.5 s below.
    vi.advanceTimersByTime(1499)
    expect(shown(toasts)).toEqual(['Old', 'New'])
    vi.advanceTimersByTime(1)
    expect(shown(toasts)).toEqual(['New'])
    vi.advanceTimersByTime(3500)
    expect(shown(toasts)).toEqual([])
  })
})
