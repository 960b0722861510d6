/*
 * Renders `MessageProposal` with only as much chat and message as the cases need, and judges by
 * what is on the page: buttons mean that the reader may decide, an article means that the proposal
 * is shown at all.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { ChatMessage } from '../../../../api/chat.ts'
import type { Chat } from '../../contract.ts'
import MessageProposal from './MessageProposal.tsx'

// `useAi` counts only while the proposal is silent. The last two rows set `canReview` against it,
// once each way, and the proposal wins.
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
  render(<MessageProposal chat={chat} message={message} />)
  expect(screen.queryAllByRole('button').length > 0).toBe(isOffered)
})

// A `user` message counts only when its sender is an agent; a `pipeline` needs no such mark.
it.each([
  ['user', true, 1],
  ['user', false, 0],
  ['pipeline', false, 1],
])('takes a question from agents and the program, never from people (%s, agent: %j)', (senderType, isAgent, count) => {
  const message = {
    senderType,
    sender: { name: 'Scout', email: '', isAgent },
    contentJson: { proposal: { id: 'p', toolId: 'create_card', status: 'approved' } },
  } as unknown as ChatMessage
  render(<MessageProposal chat={{ rights: {} } as Chat} message={message} />)
  // `queryAllByRole` gives an empty list where nothing is found, so a count of 0 can be checked
  // without an error.
  expect(screen.queryAllByRole('article')).toHaveLength(count)
})
