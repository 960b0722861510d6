/*
 * Holds the one chat object that a panel or widget works with, and keeps it across renders for as
 * long as place, rights and person stay equal. These three are written into a key during each
 * render; when it differs from the kept one, a new chat is created at once and returned from that
 * same render. What lies around the chat on the screen is left out of the key and reaches the chat
 * through a store instead.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useLayoutEffect, useState } from 'react'
import { useLocation } from 'react-router'
import type { AppChatVisibleContext } from '../../../contexts/app-chat.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useIsSupport } from '../../../contexts/chat-list.ts'
import { useOptionalPermissions } from '../../../contexts/permissions.ts'
import { createStore } from '../../../core/store.ts'
import type { Chat, ChatPlace, ChatRights } from '../contract.ts'
import { createChat } from '../data/chat.ts'
import { readLastChatSpace } from '../data/last-space.ts'
import type { Person } from '../data/sending.ts'
import { buildChatAppContext, type Surroundings } from '../logic/app-context.ts'

export interface ChatSetting {
  orgSlug: string
  wsSlug: string
  contextLabel: string
  workspaceName: string | undefined
  currentProjectId?: string | undefined
  currentProjectName?: string | undefined
  /** What the screen shows beside the chat. */
  visible: AppChatVisibleContext | undefined
  /** A widget that always opens on the same direct conversation. */
  dmTarget?: string | undefined
}

/** The chat of this panel or widget. It is made anew, with its conversation, when the person or their rights change. */
export function useChat(setting: ChatSetting): { chat: Chat; person: Person } {
  const { orgSlug, wsSlug, dmTarget } = setting
  const queries = useQueryClient()
  const { user } = useAuth()
  const { can } = useOptionalPermissions()
  const { pathname, search } = useLocation()
  const isSupport = useIsSupport(orgSlug, wsSlug)

  const surroundings: Surroundings = {
    contextLabel: setting.contextLabel,
    pathname,
    search,
    wsSlug,
    workspaceName: setting.workspaceName,
    projectId: setting.currentProjectId,
    projectName: setting.currentProjectName,
    visible: setting.visible ?? { document: null, cockpit: null },
  }
  const [around] = useState(() => createStore(surroundings))
  // Without a dependency list this runs after each commit, so `appContext` reads the page of the
  // latest render. Moving from one path to another thus changes what it tells without making a new
  // chat.
  useLayoutEffect(() => around.set(surroundings))

  const place: ChatPlace = { orgSlug, wsSlug, userId: user?.id ?? '' }
  const rights: ChatRights = {
    write: can('chat.write'),
    attach: can('attachment.create'),
    manageChannels: can('chat.manage_channels'),
    useAi: can('ai.use'),
    isSupport,
  }
  const person = { id: place.userId, name: user?.name ?? '', email: user?.email ?? '' }
  const key = JSON.stringify([place, rights, person])
  const create = (before?: Chat) => {
    // The place includes the user id. If only `ai.use` changes, the places are equal and the new
    // chat starts from the old state; with another workspace or user it starts from the last
    // space, or from no conversation and the group 'channels'.
    const isHere = before && JSON.stringify(before.place) === JSON.stringify(place)
    const last = dmTarget ? undefined : readLastChatSpace(place)
    const start = isHere
      ? before.state.get()
      : { conversationId: last?.id ?? '', group: dmTarget ? ('dms' as const) : (last?.group ?? 'channels') }
    const appContext = () => buildChatAppContext(around.get())
    return { key, person, chat: createChat({ queries, place, rights, person, start, appContext }) }
  }
  const [kept, setKept] = useState(create)
  const now = kept.key === key ? kept : create(kept.chat)
  // Setting state while rendering makes React render again at once. The kept key then equals the
  // computed one, so this doesn't loop.
  if (now !== kept) setKept(now)
  return now
}
