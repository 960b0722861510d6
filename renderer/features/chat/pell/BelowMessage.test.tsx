/*
 * Renders an agent's message that carries a proposal and compares whether there is any button with
 * the last column of the table.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { ChatMessage } from '../../../api/chat.ts'
import type { Chat } from '../contract.ts'
import BelowMessage from './BelowMessage.tsx'

// The columns are the `useAi` right, extra fields of the proposal, and whether buttons are
// expected. Where `canReview` is given it decides, against `useAi` in both of the last rows.
it.each([
  [true, {}, true],
  [false, {}, false],
  [false, { canReview: true }, true],
  [true, { canReview: false, reviewRequirement: 'machine_owner' }, false],
])('offers answers to a proposal only to whom the cloud lets decide (%j, %j)', (useAi, told, isOffered) => {
  const chat = { rights: { write: true, useAi } } as Chat
  const message = {
    senderType: 'agent',
    contentText: '',
    contentJson: { proposal: { id: 'p', toolId: 'create_card', ...told } },
  } as unknown as ChatMessage
  render(<BelowMessage chat={chat} message={message} isLatestOfAgents isLatestGuide={false} isBusy={false} />)
  expect(screen.queryAllByRole('button').length > 0).toBe(isOffered)
})
