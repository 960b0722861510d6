/*
 * Checks that `openDirect` switches the conversation only for somebody who is still where they
 * asked.
 */
import { QueryClient } from '@tanstack/react-query'
import { expect, it, vi } from 'vitest'
import { createChat } from './chat.ts'

// With `spy` the module keeps its real functions; only `openDirectMessage` gets a made-up answer
// below.
vi.mock('../../../api/chat.ts', { spy: true })
const { openDirectMessage } = await import('../../../api/chat.ts')

it('takes nobody along to an agent who has left the conversation where they spoke to it', async () => {
  vi.mocked(openDirectMessage).mockResolvedValue({ id: 'pell', type: 'dm' } as never)
  const chat = createChat({
    queries: new QueryClient(),
    place: { orgSlug: 'acme', wsSlug: 'lab', userId: 'ada' },
    rights: { write: true, attach: true, manageChannels: false, useAi: true, isSupport: false },
    person: { id: 'ada' } as never,
    start: { conversationId: 'design', group: 'channels' },
    appContext: () => ({}),
  })
  // The chat starts in `design`, so a request from `support` counts as left behind.
  await chat.openDirect('user-pell', 'support')
  expect(chat.state.get().conversationId).toBe('design')
  await chat.openDirect('user-pell', 'design')
  expect(chat.state.get().conversationId).toBe('pell')
})
