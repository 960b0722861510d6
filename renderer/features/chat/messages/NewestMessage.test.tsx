/*
 * Mounts the component while the messages are still undefined, then rerenders that same instance
 * with one list after another. What was said last stays in its state, so the expectations depend
 * on their order.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { HeldMessage } from '../logic/message-list.ts'
import { NewestMessage } from './NewestMessage.tsx'

/**
 * `at` fills a single minute digit, so it has to stay within 0 to 9; a higher one means a later
 * message.
 */
const message = (at: number, senderUserId: string, contentText: string, more = {}) =>
  ({
    id: String(at),
    createdAt: `2027-01-01T10:0${at}:00Z`,
    senderUserId,
    senderType: 'user',
    sender: { name: senderUserId, email: '', isAgent: false },
    contentText,
    ...more,
  }) as HeldMessage

it('reads out what others write from now on, each once', () => {
  const { rerender } = render(<NewestMessage messages={undefined} userId="ada" />)
  const said = (...messages: HeldMessage[]) => {
    rerender(<NewestMessage messages={messages} userId="ada" />)
    return screen.getByRole('status').textContent
  }
  const old = message(1, 'lea', 'Old')
  const news = message(2, 'lea', 'News')
  expect(said(old)).toBe('')
  expect(said(old, news)).toBe('lea: News')
  // The reader's own message is skipped, which leaves `news` the newest.
  expect(said(old, news, message(3, 'ada', 'Mine'))).toBe('lea: News')
  // Without the newest one, nobody wants to hear the one before it.
  expect(said(old, { ...news, deletedAt: 'now' })).toBe('lea: News')
  expect(said(old, news, message(4, 'pell', 'An answer'))).toBe('pell: An answer')
})
