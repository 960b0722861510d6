import { createContext, use } from 'react'

/** Whether the workspace's chat stands beside the screens, and where. */
export interface AppChat {
  open: boolean
  fullscreen: boolean
  preferredPosition: 'right' | 'bottom'
  openChat(): void
  closeChat(): void
  toggleChat(): void
  enterFullscreen(): void
  exitFullscreen(): void
}

export const AppChatContext = createContext<AppChat | null>(null)

/** Null as long as the program has no chat. */
export const useOptionalAppChat = () => use(AppChatContext)
