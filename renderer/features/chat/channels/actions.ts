import { useRef } from 'react'
import {
  type ChatConversation,
  createChatConversation,
  listChatConversations,
  listChatParticipants,
  setChatParticipants,
  updateChatConversation,
} from '../../../api/chat.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useSerializedOptimisticValue } from '../../../ui/behaviour/useSerializedOptimisticValue.ts'
import { removeOnce, sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import type { Chat, ChatSpace } from '../contract.ts'
import { categoryOf, DEFAULT_CHAT_CATEGORY_ID } from '../logic/spaces.ts'

type NewChannel = Parameters<typeof createChatConversation>[2]

/** Makes a channel and opens it. Fails with what people should read. */
export async function createChannel(chat: Chat, channel: Omit<NewChannel, 'type'>): Promise<ChatConversation> {
  const { orgSlug, wsSlug } = chat.place
  const { participantUserIds: people = [], ...words } = channel
  const wanted: NewChannel = { ...words, type: 'channel', ...(people.length && { participantUserIds: people }) }
  try {
    // Nothing shows before it is there, but the list is read again, also after a failure.
    const made = await chat.changeList(
      (all) => all,
      () =>
        makeOnce(['channel', orgSlug, wsSlug, wanted], () => createChatConversation(orgSlug, wsSlug, wanted), {
          list: async () => (await listChatConversations(orgSlug, wsSlug)).conversations,
          isIt: ({ name, type }) => type === 'channel' && name === wanted.name,
        }),
    )
    chat.keepConversation(made)
    chat.open(made.id)
    return made
  } catch (error) {
    throw new UserFacingError(safeErrorMessage(error, text('api.chat.createConversationError')), { cause: error })
  }
}

/** The group that a new channel joins when nobody has named one. */
export function categoryForNew(space: ChatSpace | undefined, categories: readonly { id: string }[]): string {
  if (space?.type === 'channel') return categoryOf(space)
  return categories[0]?.id ?? DEFAULT_CHAT_CATEGORY_ID
}

/** Runs a change and says above the composer why it failed. Answers whether it did not. */
async function attempt(chat: Chat, fallback: TextKey, work: () => Promise<unknown>): Promise<boolean> {
  chat.tell(null)
  try {
    await work()
    return true
  } catch (error) {
    chat.tell(safeErrorMessage(error, text(fallback)))
    return false
  }
}

type Changes = { name?: string; description?: string; categoryId?: string }

/** Shows at once, and goes back when the cloud refuses: then it rejects. */
export async function storeChannel(chat: Chat, id: string, changes: Changes) {
  const { orgSlug, wsSlug } = chat.place
  const apply = (all: ChatConversation[]) => all.map((one) => (one.id === id ? { ...one, ...changes } : one))
  await chat.changeList(apply, async () =>
    chat.keepConversation(await updateChatConversation(orgSlug, wsSlug, id, changes)),
  )
}

export const updateChannel = (chat: Chat, id: string, changes: Changes) =>
  attempt(chat, 'api.chat.updateConversationError', () => sendAgainIfLost(() => storeChannel(chat, id, changes)))

/** Takes a channel off everybody's list; whoever looks at it here goes to another one. */
export const archiveChannel = (chat: Chat, id: string, channels: readonly ChatSpace[]) =>
  attempt(chat, 'api.chat.updateConversationError', async () => {
    const { orgSlug, wsSlug } = chat.place
    await removeOnce(
      id,
      () => updateChatConversation(orgSlug, wsSlug, id, { archived: true }),
      async () => (await listChatConversations(orgSlug, wsSlug)).conversations,
    )
    const next = channels.find((channel) => channel.id !== id)
    if (next && chat.state.get().conversationId === id) chat.open(next.id)
    chat.dropConversation(id)
  })

/**
 * Who takes part in a channel, by their accounts, and how to change it. Changes made quickly are saved one after the
 * other. Only for a component that never comes to show another channel.
 */
export function useAudience(chat: Chat, conversation: ChatConversation | undefined) {
  const saved = (conversation?.participants ?? []).map(({ userId }) => userId)
  // Whom to let in or take out, and nobody else: not all may have come with the channel, and others change it too.
  const wanted = useRef(new Map<string, boolean>())
  const [userIds, show] = useSerializedOptimisticValue<readonly string[]>(saved, async () => {
    const changes = wanted.current
    wanted.current = new Map()
    if (!conversation) return false
    const isSaved = await attempt(chat, 'api.chat.updateParticipantsError', async () => {
      const { orgSlug, wsSlug } = chat.place
      const there = await listChatParticipants(orgSlug, wsSlug, conversation.id, { isSavedWhole: true })
      const staying = there.map(({ userId }) => userId).filter((userId) => changes.get(userId) !== false)
      const joining = [...changes.keys()].filter((userId) => changes.get(userId))
      const all = new Set([...staying, ...joining])
      const participants = await setChatParticipants(orgSlug, wsSlug, conversation.id, [...all])
      const isIn = participants.some(({ userId }) => userId === chat.place.userId)
      if (isIn) chat.keepConversation({ ...conversation, participants, participantCount: participants.length })
      else chat.dropConversation(conversation.id)
    })
    if (!isSaved) wanted.current.clear()
    return isSaved
  })
  const change = (choose: (now: readonly string[]) => readonly string[]) =>
    show((now) => {
      const next = choose(now)
      for (const userId of now) if (!next.includes(userId)) wanted.current.set(userId, false)
      for (const userId of next) if (!now.includes(userId)) wanted.current.set(userId, true)
      return next
    })
  return [userIds, change] as const
}

export const toggled = (userIds: readonly string[], userId: string) =>
  userIds.includes(userId) ? userIds.filter((id) => id !== userId) : [...userIds, userId]
