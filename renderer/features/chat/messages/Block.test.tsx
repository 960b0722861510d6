/*
 * Checks that a message whose data breaks its row leaves the other messages of the block on
 * screen.
 */
import { render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { Chat } from '../contract.ts'
import type { HeldMessage } from '../logic/message-list.ts'
import { Block } from './Block.tsx'
import type { MessageHands } from './MessageRow.tsx'

/**
 * The cast lets a test pass fields of the wrong type, which HeldMessage would refuse.
 */
const message = (id: string, more: Record<string, unknown> = {}) =>
  ({
    id,
    contentText: `${id} for @x`,
    senderType: 'user',
    sender: { name: 'Marc', email: '' },
    references: [],
    reactions: [],
    attachments: [],
    createdAt: '2026-01-01T10:00:00Z',
    ...more,
  }) as unknown as HeldMessage

it('shows every message that can be drawn, whatever others have sent', () => {
  // React reports errors caught by a boundary to the console, which would clutter the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // Broken makes MessageRow throw, since it reads the length of reactions, here null. Odd has only
  // a malformed label and must still appear.
  const messages = [
    message('First'),
    message('Odd', { references: [{ token: '@x', label: { a: 1 } }] }),
    message('Broken', { references: 7, reactions: null }),
    message('Last'),
  ]
  const chat = { place: {}, rights: { write: false } } as unknown as Chat
  // Block creates an observer when it mounts. This one never calls back, so the block stays drawn
  // as startsDrawn set it.
  vi.stubGlobal('IntersectionObserver', class { observe() {} disconnect() {} }) // prettier-ignore
  render(
    <Block
      chat={chat}
      block={{ key: 1, startsDrawn: true, messages }}
      isBusy={false}
      hands={{} as MessageHands}
      ofAgents={undefined}
      guide={undefined}
      all={undefined}
    />,
  )
  // A row drawn for Broken would add an undefined entry and fail the comparison.
  expect(
    screen.getAllByRole('article').map(({ textContent }) => textContent?.match(/(First|Odd|Last) for @x/)?.[0]),
  ).toEqual(['First for @x', 'Odd for @x', 'Last for @x'])
})
