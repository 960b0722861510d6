import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { MemoryRouter, useNavigate } from 'react-router'
import { expect, it, vi } from 'vitest'
import { AppChatContext, type AppChatContextValue } from '../../contexts/app-chat.ts'
import { useChatAddress } from './chat-address.ts'

it('opens for each conversation that the address names, and uncovers the next screen', async () => {
  const chat = { open: true, fullscreen: true, openChat: vi.fn(), exitFullscreen: vi.fn() }
  const wrapper = ({ children }: { children: ReactNode }) => (
    <MemoryRouter initialEntries={['/a?chat=1']}>
      <AppChatContext value={chat as unknown as AppChatContextValue}>{children}</AppChatContext>
    </MemoryRouter>
  )
  const { result } = renderHook(() => (useChatAddress(), useNavigate()), { wrapper })
  const go = (path: string) => act(async () => void (await result.current(path)))
  expect(chat.openChat).toHaveBeenCalledTimes(1)
  await go('/a?chat=2')
  expect(chat.openChat).toHaveBeenCalledTimes(2)
  // A window that opens with the chat as it was left keeps it so.
  expect(chat.exitFullscreen).not.toHaveBeenCalled()
  await go('/b')
  expect(chat.exitFullscreen).toHaveBeenCalledTimes(1)
})
