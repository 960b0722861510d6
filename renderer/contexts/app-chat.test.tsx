/*
 * Drives the layout through the real provider and localStorage. Each call of `chat` mounts another
 * provider that reads the storage afresh, so a second call stands for a reload. The storage is
 * emptied after each test, or one layout would leak into the next.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { clampChatBottomHeight } from './app-chat-layout.ts'
import { AppChatProvider } from './app-chat-provider.tsx'
import { useAppChat } from './app-chat.ts'

const chat = () => renderHook(useAppChat, { wrapper: AppChatProvider }).result
const store = (layout: object) => localStorage.setItem('quillon_app_chat', JSON.stringify(layout))
afterEach(() => localStorage.clear())

it('takes from the stored layout what it can be', () => {
  // Neither 'yes' nor 'left' is accepted, so both fall back. The text '900' is parsed and then cut
  // to 640, 100 is raised to 220, and the stored counter is ignored.
  store({ open: 'yes', preferredPosition: 'left', rightWidthPx: '900', bottomHeightPx: 100, focusRequestId: 7 })
  expect(chat().current).toMatchObject({
    open: false,
    preferredPosition: 'right',
    rightWidthPx: 640,
    bottomHeightPx: 220,
    focusRequestId: 0,
  })
  // Half an object makes the parser throw, which gives the defaults.
  localStorage.setItem('quillon_app_chat', '{')
  expect(chat().current).toMatchObject({ rightWidthPx: 440, bottomHeightPx: 320 })
})

it('leaves full screen when it closes, and stands where it stood after a reload', () => {
  const result = chat()
  act(() => result.current.setPreferredPosition('bottom'))
  act(() => result.current.enterFullscreen())
  expect(result.current).toMatchObject({ open: true, fullscreen: true, focusRequestId: 1 })
  act(() => result.current.toggleChat())
  expect(result.current).toMatchObject({ open: false, fullscreen: false })
  act(() => result.current.toggleChat())
  expect(chat().current).toMatchObject({ open: true, fullscreen: false, preferredPosition: 'bottom' })
})

// In the last row the lower bound wins: room for 150 still gives 220.
it.each([
  [700, 600, 600],
  [700, undefined, 520],
  [100, 150, 220],
])('a height of %i with room for %s becomes %i', (height, maximum, clamped) => {
  expect(clampChatBottomHeight(height, maximum)).toBe(clamped)
})

it('tells nobody of a document that is shown already', () => {
  const result = chat()
  const document = { id: 'd', title: 'Plan', updatedAt: '1' }
  act(() => result.current.setVisibleDocument(document))
  const before = result.current.visibleContext
  // The copy is a new object with equal fields, so the context must keep the old one.
  act(() => result.current.setVisibleDocument({ ...document }))
  expect(result.current.visibleContext).toBe(before)
  act(() => result.current.setVisibleDocument({ ...document, updatedAt: '2' }))
  expect(result.current.visibleContext.document?.updatedAt).toBe('2')
})
