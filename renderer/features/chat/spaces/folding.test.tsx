/*
 * Renders the channel list over one chat, folds a group, takes the list off the screen and renders
 * it again, then moves a channel into the folded group by key. Both renders share that chat, so
 * each expectation rests on the state the step before has left, and the steps can't change places.
 */
import { QueryClient } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { ChatSpace } from '../contract.ts'
import { createChat } from '../data/chat.ts'
import { ChannelList } from './ChannelList.tsx'

// With spy the module keeps its functions but wraps them, so that one can be given an answer in
// the test.
vi.mock('../../../api/chat.ts', { spy: true })
const { updateChatConversation } = await import('../../../api/chat.ts')

it('keeps groups folded while the chat is open, and unfolds the one that a channel is moved into', () => {
  vi.mocked(updateChatConversation).mockResolvedValue({ id: 'general' } as never)
  const chat = createChat({
    queries: new QueryClient(),
    place: { orgSlug: 'acme', wsSlug: 'lab', userId: 'ada' },
    rights: { write: true, attach: true, manageChannels: true, useAi: true, isSupport: false },
    person: { id: 'ada' } as never,
    start: { conversationId: 'general', group: 'channels' },
    appContext: () => ({}),
  })
  const channel = (id: string, categoryId: string) =>
    ({ id, categoryId, label: id, type: 'channel', position: 1000, unread: 0 }) as ChatSpace
  const list = (
    <ChannelList
      chat={chat}
      categories={[
        { id: 'work', name: 'Work' },
        { id: 'life', name: 'Life' },
      ]}
      channels={[channel('general', 'work'), channel('lunch', 'life')]}
      openId="general"
      hands={{ isDense: false, onOpen: vi.fn(), onMenu: vi.fn() }}
    />
  )
  const isFolded = () => screen.getByRole('button', { name: 'Life' }).getAttribute('aria-expanded') === 'false'
  const { unmount } = render(list)
  fireEvent.click(screen.getByRole('button', { name: 'Life' }))
  expect(isFolded()).toBe(true)
  // The direct messages take its place, or the narrow list.
  unmount()
  render(list)
  expect(isFolded()).toBe(true)
  // The open channel is alone in Work, so one step down leaves that group and lands at the first
  // place of Life.
  fireEvent.keyDown(screen.getByRole('button', { name: '#general' }), { key: 'ArrowDown', altKey: true })
  expect(isFolded()).toBe(false)
})
