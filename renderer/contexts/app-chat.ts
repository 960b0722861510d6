import { createContext, use } from 'react'
import type { Document } from '../api/documents.ts'
import type { AppChatState } from './app-chat-layout.ts'

/** What a document is and where it stands. */
type DocumentPlacing = Pick<Document, 'contextType' | 'projectId' | 'scopeId' | 'folderId' | 'docType' | 'reviewStatus'>

/** What a screen shows beside the chat, so that people can ask about it. */
export interface AppChatVisibleContext {
  document: ({ id: string; title: string; updatedAt?: string } & Partial<DocumentPlacing>) | null
  cockpit: {
    viewId: string
    viewName: string
    visibility: string
    widgets: { id: string; type: string }[]
  } | null
}

/** Whether the workspace's chat stands beside the screens, and where. */
export interface AppChatContextValue extends AppChatState {
  visibleContext: AppChatVisibleContext
  openChat(): void
  closeChat(): void
  toggleChat(): void
  enterFullscreen(): void
  exitFullscreen(): void
  toggleFullscreen(): void
  setPreferredPosition(position: AppChatState['preferredPosition']): void
  resize(position: AppChatState['preferredPosition'], size: number, options?: { bottomMaxPx?: number }): void
  resetSize(position: AppChatState['preferredPosition'], options?: { bottomMaxPx?: number }): void
  setVisibleDocument(document: AppChatVisibleContext['document']): void
  setVisibleCockpit(cockpit: AppChatVisibleContext['cockpit']): void
}

export const AppChatContext = createContext<AppChatContextValue | null>(null)

/** Null as long as the program has no chat. */
export const useOptionalAppChat = () => use(AppChatContext)

export function useAppChat(): AppChatContextValue {
  const chat = useOptionalAppChat()
  if (!chat) throw new Error('useAppChat must be used within AppChatProvider')
  return chat
}
