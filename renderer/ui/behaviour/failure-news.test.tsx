/*
 * Calls one and the same callback at three moments: while the hook is mounted, after it has
 * unmounted, and after a sign-out reset. The message goes to the hook's own function, then to a
 * notification, then nowhere.
 */
import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { text } from '../../core/i18n.ts'
import { runSignOutReset } from '../../core/sign-out.ts'
import { useFailureNews } from './useFailureNews.ts'

const told = vi.hoisted(() => ({ here: [] as string[], elsewhere: [] as string[] }))
vi.mock('../../contexts/notifications.tsx', () => ({
  useOptionalNotifications: () => ({
    addNotification: ({ message }: { message: string }) => told.elsewhere.push(message),
  }),
}))

it('says why something failed where its person is, and to nobody who comes after them', () => {
  const { result, unmount } = renderHook(() => useFailureNews((message) => told.here.push(message), 'New mail'))
  result.current('Offline.')
  expect(told).toEqual({ here: ['Offline.'], elsewhere: [] })
  unmount()
  result.current('Refused.')
  // Away from its place, the message is told together with the title that the hook was given.
  const elsewhere = [text('forms.endedBadly', { title: 'New mail', message: 'Refused.' })]
  expect(told).toEqual({ here: ['Offline.'], elsewhere })
  runSignOutReset()
  result.current('Late.')
  expect(told.elsewhere).toEqual(elsewhere)
})
