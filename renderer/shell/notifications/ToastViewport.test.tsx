/*
 * Drives ToastViewport inside the real NotificationProvider, on a fake clock. Page hands
 * addNotification out to the variable add, through which say puts toasts in from outside React;
 * wait moves the clock, and shown reads back what is on the screen.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { useEffect } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { NotificationProvider, useNotifications } from '../../contexts/notifications.tsx'
import { runSignOutReset } from '../../core/sign-out.ts'
import type { NewToast } from '../../core/toasts.ts'
import { ToastViewport } from './ToastViewport.tsx'

let add: (toast: NewToast) => void
function Page() {
  const { addNotification } = useNotifications()
  useEffect(() => {
    add = addNotification
  }, [addNotification])
  return <ToastViewport />
}
const say = (message: string, more: Partial<NewToast> = {}) => act(() => add({ type: 'info', message, ...more }))
const wait = (ms: number) => act(() => void vi.advanceTimersByTime(ms))
/**
 * Reads in document order, so the calm toasts come before the urgent ones. Only texts such as m1
 * match, which keeps button labels out.
 */
const shown = () => screen.queryAllByText(/^m\d$/).map(({ textContent }) => textContent)

beforeEach(() => {
  // Comes before the render, so that timers started by the components run on the fake clock.
  vi.useFakeTimers()
  render(<Page />, { wrapper: NotificationProvider })
})
afterEach(() => void vi.useRealTimers())

it('shows the newest three, and what cannot wait below the others', () => {
  say('m1')
  say('m2', { type: 'error' })
  for (const message of ['m3', 'm4']) say(message)
  // Of four toasts m1 is the oldest and drops out; m2 is an error and moves below the newer m3 and
  // m4.
  expect(shown()).toEqual(['m3', 'm4', 'm2'])
  expect(screen.getByText('m2').closest('[aria-live]')?.getAttribute('aria-live')).toBe('assertive')
  // The first button belongs to m3. Once that is dismissed, m1 is among the newest three again.
  fireEvent.click(screen.getAllByRole('button').at(0)!)
  expect(shown()).toEqual(['m1', 'm4', 'm2'])
})

it('stays while somebody points at it or has the focus in it, and no longer', () => {
  say('m1')
  // The parent of both live regions carries the hold handlers. It stays mounted without toasts, so
  // the second half can use it again.
  const stack = screen.getByText('m1').closest('[aria-live]')!.parentElement!
  fireEvent.pointerMove(stack)
  wait(60_000)
  expect(shown()).toEqual(['m1'])
  // Focus arrives before the pointer leaves, so one hold takes over from the other without a gap.
  act(() => screen.getByRole('button').focus())
  fireEvent.pointerLeave(stack)
  wait(60_000)
  expect(shown()).toEqual(['m1'])
  act(() => screen.getByRole('button').blur())
  wait(5000)
  expect(shown()).toEqual([])

  say('m2')
  fireEvent.pointerMove(stack)
  fireEvent.click(screen.getByRole('button'))
  say('m3')
  // It came up under the resting pointer.
  fireEvent.pointerEnter(stack)
  // Entering without a move does not hold, so m3 runs out although m2 was dismissed under the
  // pointer.
  wait(5000)
  expect(shown()).toEqual([])
})

it('runs an action once, and is gone', () => {
  const onAction = vi.fn()
  say('m1', { action: { label: 'Undo', onAction } })
  fireEvent.click(screen.getByText('Undo'))
  expect(onAction).toHaveBeenCalledOnce()
  expect(shown()).toEqual([])
})

it('keeps what explains a sign-out, and offers nothing that belonged to the person', () => {
  say('m1', { action: { label: 'Undo', onAction: vi.fn() } })
  say('m2')
  // Only m1 carries an action, and only m1 goes.
  act(() => runSignOutReset())
  expect(shown()).toEqual(['m2'])
})
