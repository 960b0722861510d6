/*
 * Checks that useAudience saves only the differences people pressed, even when the channel came
 * with an incomplete list of its people. The cloud is played by one variable that the mocked calls
 * read and replace, so a later save sees what an earlier one stored.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { ChatConversation, ChatParticipant } from '../../../api/chat.ts'
import type { Chat } from '../contract.ts'
import { toggled, useAudience } from './actions.ts'

vi.mock('../../../api/chat.ts', { spy: true })
const { listChatParticipants, setChatParticipants } = await import('../../../api/chat.ts')

const people = (userIds: readonly string[]) => userIds.map((userId) => ({ userId }) as ChatParticipant)

it('takes nobody out of a channel but whom people have pressed, however quickly they press', async () => {
  // One of them has not come with the channel.
  let there: readonly string[] = ['ada', 'bob', 'cleo']
  vi.mocked(listChatParticipants).mockImplementation(async () => people(there))
  vi.mocked(setChatParticipants).mockImplementation(async (_, __, ___, userIds) => people((there = userIds)))
  const chat = {
    place: { orgSlug: 'acme', wsSlug: 'lab', userId: 'ada' },
    // Called before each save to clear the last failure, so the fake chat needs it.
    tell: () => {},
    keepConversation: vi.fn(),
  } as unknown as Chat
  const channel = { id: 'design', participants: people(['ada', 'bob']) } as ChatConversation
  const { result } = renderHook(() => useAudience(chat, channel))
  const press = (userId: string) => result.current[1]((now) => toggled(now, userId))

  await act(async () => {
    press('dan')
    press('eve')
    press('bob')
  })
  // Three presses but two saves: at least two of the presses travel together.
  await vi.waitFor(() => expect(setChatParticipants).toHaveBeenCalledTimes(2))
  // Cleo was never in the shown list and yet stays, because the save starts from the list read
  // from the cloud. Only bob, who was pressed, is gone; dan and eve are appended.
  expect(there).toEqual(['ada', 'cleo', 'dan', 'eve'])
})
