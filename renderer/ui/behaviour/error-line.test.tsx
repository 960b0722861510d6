/*
 * Follows one error line through its life: shown on its own screen, turned into a notification
 * once that screen has gone, and silent after a sign-out reset. The steps share one render and
 * build on each other, so their order matters.
 */
import { act, render } from '@testing-library/react'
import { expect, it } from 'vitest'
import { NotificationProvider, useNotifications } from '../../contexts/notifications.tsx'
import { runSignOutReset } from '../../core/sign-out.ts'
import { useErrorLine } from './useErrorLine.ts'

it('says on the screen what failed, in a message to who has left it, and nothing to the next person', () => {
  let toasts: string[] = []
  const lines: { show(message: string): void }[] = []
  function Screen() {
    const line = useErrorLine()
    // Kept outside the component, so that `show` can still be called on the first render's line
    // after the screen has unmounted.
    lines.push(line)
    return <p>{line.message}</p>
  }
  function Program({ isOpen }: { isOpen: boolean }) {
    toasts = useNotifications().notifications.map(({ message }) => message)
    return isOpen && <Screen />
  }
  const { container, rerender } = render(<Program isOpen />, { wrapper: NotificationProvider })
  act(() => lines[0]!.show('Here'))
  expect([container.textContent, toasts]).toEqual(['Here', []])
  // Screen readers only say what changes.
  act(() => lines[0]!.show('Here'))
  expect(container.textContent).toBe('Here\u00a0')
  rerender(<Program isOpen={false} />)
  act(() => lines[0]!.show('Gone'))
  expect(toasts).toEqual(['Gone'])
  act(() => runSignOutReset())
  act(() => lines[0]!.show('Later'))
  expect(toasts).toEqual(['Gone'])
})
