/*
 * Holds the calls of the workspace chat: conversations, participants, messages, reactions,
 * attachments and transcription. A call builds its address with `workspaceApiPath`, adds the key
 * of its error text and leaves the request to a helper of `client.ts`. Listed conversations and
 * all messages then pass through `readableConversation` or `readableMessage`, which mend missing
 * parts; a conversation that was created, opened or changed is returned as `callJson` gives it.
 * Nothing is kept between calls.
 */
import type { ReactionSummary } from './card-comments.ts'
import { CLOUD_API_BASE_URL } from '../core/cloud-address.ts'
import { call, callJson, callList, form, workspaceApiPath, query, type CallOptions } from './client.ts'

/**
 * `userId` stands beside the record, so a person can still be named when the record is missing.
 * That `user` is there holds once `readableParticipants` has run.
 */
export interface ChatParticipant {
  userId: string
  role: string
  user: {
    id: string
    name: string
    email: string
    jobTitle?: string | null
    isAgent: boolean
    /** An outside tool. */
    mcpOnly: boolean
  }
}

/**
 * Has no id, because that comes from the participant's own `userId`. It is shared, so it is spread
 * into a new object instead of being handed out.
 */
const NOBODY = { name: '', email: '', isAgent: false, mcpOnly: false }
/** One who comes without their record stays, nameless: whoever changes the list saves it whole. */
export const readableParticipants = (participants: readonly (ChatParticipant | null)[]): ChatParticipant[] =>
  participants.flatMap((one) => (one ? { ...one, user: one.user ?? { id: one.userId, ...NOBODY } } : []))

/** The agent that a conversation's next messages go to. */
export interface AgentAttention {
  conversationId: string
  agentUserId: string
  active: boolean
  expiresAt: string | null
}

export interface ChatConversation {
  id: string
  workspaceId: string
  /** `dm` for a direct conversation; anything else is a channel. */
  type: string
  name: string
  description: string
  categoryId?: string | null
  position?: number
  unreadCount: number
  /**
   * Missing means that the answer didn't tell, not that nobody takes part. `readableConversation`
   * leaves the key out when it holds anything but a list, so that merging an answer into a known
   * conversation doesn't wipe its people.
   */
  participants?: ChatParticipant[]
  participantCount?: number
  archivedAt?: string | null
  /** The one channel that cannot be archived. */
  workspaceDefault?: boolean
  agentAttention?: AgentAttention | null
  contextType?: string | null
  contextId?: string | null
}

export interface ChatCategory {
  id: string
  name: string
}

export interface ChatReference {
  id: string
  category: string
  label: string
  token: string
}

/**
 * The three lists are required because `readableMessage` fills them in. `sender`, `replyTo` and
 * `metadata` pass through it untouched, so they may be null or missing and need a check before
 * use.
 */
export interface ChatMessage {
  id: string
  conversationId: string
  /** Ties the copy that is shown while sending to the stored message. */
  idempotencyKey?: string | null
  senderUserId: string | null
  senderType: 'user' | 'agent' | 'system' | 'pipeline'
  sender?: { name: string; email: string; isAgent: boolean } | null
  contentText: string
  contentJson?: Record<string, unknown> | null
  metadata?: Record<string, unknown> | null
  references: ChatReference[]
  replyTo?: { sender?: { name: string; email: string } | null; contentText: string } | null
  reactions: ReactionSummary[]
  attachments: { id: string; originalName: string }[]
  editedAt?: string | null
  /** A deleted message stays in its place, without its text. */
  deletedAt?: string | null
  createdAt: string
  updatedAt: string
}

/**
 * `attachmentIds` takes the ids that `uploadChatAttachment` returns, so a file is uploaded before
 * the message that carries it is sent.
 */
export interface ChatSendInput {
  contentText: string
  idempotencyKey: string
  contentJson?: Record<string, unknown>
  references?: ChatReference[]
  replyToId?: string
  attachmentIds?: string[]
  /** No agent answers this message. */
  suppressAgentReply?: boolean
}

/**
 * `includeArchived: false` leaves no trace in the address: `query` drops false just as it drops
 * what is missing.
 */
export interface ChatConversationFilter {
  contextType?: string
  contextId?: string
  includeArchived?: boolean
}

/** A conversation as all screens can read it, whether it was asked for or told of. */
export const readableConversation = ({ participants, ...conversation }: ChatConversation): ChatConversation =>
  Array.isArray(participants) ? { ...conversation, participants: readableParticipants(participants) } : conversation

/**
 * Null, undefined and `{}` all give `[]`, and `[null, a]` gives `[a]`. Checking for null is
 * enough, since JSON has no undefined. What the rows themselves hold isn't looked at.
 */
const rowsOf = <Row>(rows: readonly (Row | null)[] | null | undefined): Row[] =>
  Array.isArray(rows) ? rows.filter((row): row is Row => row !== null) : []

/** A message as the chat can draw it, whether it was asked for or told of: a part that can't be read is left out. */
export const readableMessage = (message: ChatMessage): ChatMessage => ({
  ...message,
  references: rowsOf(message.references),
  reactions: rowsOf(message.reactions),
  attachments: rowsOf(message.attachments),
})

/**
 * Shared by the calls that answer with one message, so that none of them can forget the mending.
 * It takes the same arguments as `callJson`.
 */
const callMessage = async (...asked: Parameters<typeof callJson>) =>
  readableMessage(await callJson<ChatMessage>(...asked))

export async function listChatConversations(
  org: string,
  ws: string,
  { contextType, contextId, includeArchived, signal }: ChatConversationFilter & { signal?: AbortSignal } = {},
) {
  // `lists` has a reply refused with the error text when either part is no list, which is why
  // `map` can be called below without a check.
  const reply = await callJson<{ categories: ChatCategory[]; conversations: ChatConversation[] }>(
    'GET',
    workspaceApiPath(org, ws)`/chat/conversations` + query({ contextType, contextId, includeArchived }),
    'api.chat.fetchConversationsError',
    { lists: ['categories', 'conversations'], signal },
  )
  return { ...reply, conversations: reply.conversations.map(readableConversation) }
}

/**
 * Makes channels only, as the literal type says; direct conversations come from
 * `openDirectMessage`.
 */
export const createChatConversation = (
  org: string,
  ws: string,
  conversation: {
    type: 'channel'
    name: string
    description?: string
    categoryId?: string
    participantUserIds?: string[]
  },
) =>
  callJson<ChatConversation>(
    'POST',
    workspaceApiPath(org, ws)`/chat/conversations`,
    'api.chat.createConversationError',
    {
      json: conversation,
    },
  )

/** The direct conversation with somebody, made when there is none. */
export const openDirectMessage = (org: string, ws: string, targetUserId: string) =>
  callJson<ChatConversation>('POST', workspaceApiPath(org, ws)`/chat/dms/open`, 'api.chat.openDmError', {
    json: { targetUserId },
  })

/**
 * In JSON an undefined key vanishes while null travels, so `categoryId: null` tells the cloud
 * something that leaving the key out does not.
 */
export const updateChatConversation = (
  org: string,
  ws: string,
  conversationId: string,
  changes: { name?: string; description?: string; categoryId?: string | null; position?: number; archived?: boolean },
) =>
  callJson<ChatConversation>(
    'PATCH',
    workspaceApiPath(org, ws)`/chat/conversations/${conversationId}`,
    'api.chat.updateConversationError',
    { json: changes },
  )

/**
 * The rows are not passed through `readableParticipants`, so a caller that reads `user` has to do
 * that first. With `isSavedWhole` a list with a hole in it is refused, and `texts` also demands a
 * `userId` in words: somebody who went missing here unnoticed would be left out of the list that
 * `setChatParticipants` saves next.
 */
export const listChatParticipants = (
  org: string,
  ws: string,
  conversationId: string,
  options: Pick<CallOptions, 'signal' | 'isSavedWhole'> = {},
) =>
  callList<ChatParticipant>(
    'GET',
    workspaceApiPath(org, ws)`/chat/conversations/${conversationId}/participants`,
    'api.chat.fetchParticipantsError',
    { ...options, ...(options.isSavedWhole && { texts: ['userId'] }) },
  )

/**
 * Sends the complete list, not a change to it: whoever is not named is left out. Start from a list
 * that was read with `isSavedWhole`.
 */
export const setChatParticipants = (org: string, ws: string, conversationId: string, participantUserIds: string[]) =>
  callList<ChatParticipant>(
    'PUT',
    workspaceApiPath(org, ws)`/chat/conversations/${conversationId}/participants`,
    'api.chat.updateParticipantsError',
    { json: { participantUserIds } },
  )

/** A page of messages, oldest first; older ones lie before its first message. */
export async function listChatMessages(
  org: string,
  ws: string,
  conversationId: string,
  {
    before,
    beforeId,
    limit,
    signal,
  }: { before?: string; beforeId?: string; limit?: number; signal?: AbortSignal } = {},
) {
  // Without any of the three filters the address has no query at all. `messages` has to be a list
  // or the reply is refused; `hasMore` is handed on unchecked.
  const page = await callJson<{ messages: ChatMessage[]; hasMore: boolean }>(
    'GET',
    workspaceApiPath(org, ws)`/chat/conversations/${conversationId}/messages` + query({ before, beforeId, limit }),
    'api.chat.fetchMessagesError',
    { lists: ['messages'], signal },
  )
  return { ...page, messages: page.messages.map(readableMessage) }
}

/**
 * The stored message comes back with its lists filled in, so it can be drawn at once even if the
 * reply left them out.
 */
export const sendChatMessage = (org: string, ws: string, conversationId: string, message: ChatSendInput) =>
  callMessage(
    'POST',
    workspaceApiPath(org, ws)`/chat/conversations/${conversationId}/messages`,
    'api.chat.sendMessageError',
    { json: message },
  )

/** Has the assistant persona say something. */
export const sendPellGuideMessage = (
  org: string,
  ws: string,
  conversationId: string,
  message: { contentText: string; metadata: Record<string, unknown>; idempotencyKey: string },
) =>
  callMessage(
    'POST',
    workspaceApiPath(org, ws)`/chat/conversations/${conversationId}/pell-guide`,
    'api.chat.pellGuideError',
    { json: message },
  )

/**
 * `isLong` lifts the limit of about a minute that ordinary calls have, since the answer comes only
 * after the recording has been sent and worked through.
 */
export const transcribeChatAudio = (org: string, ws: string, file: File) =>
  callJson<{ text: string; model: string; durationMs: number }>(
    'POST',
    workspaceApiPath(org, ws)`/chat/transcriptions`,
    'api.chat.transcribeAudioError',
    { isLong: true, form: form({ file }) },
  )

/**
 * Without a message id the body is an empty object, because JSON drops the undefined key.
 */
export const markChatConversationRead = (org: string, ws: string, conversationId: string, messageId?: string) =>
  call('POST', workspaceApiPath(org, ws)`/chat/conversations/${conversationId}/read`, 'api.chat.markReadError', {
    json: { messageId },
  })

export const stopChatAgentAttention = (org: string, ws: string, conversationId: string, agentUserId: string) =>
  call(
    'POST',
    workspaceApiPath(org, ws)`/chat/conversations/${conversationId}/agent-attention/stop`,
    'api.chat.stopAgentAttentionError',
    { json: { agentUserId } },
  )

/**
 * The answer is the whole message and not just the reaction, so it can take the place of the one
 * on screen.
 */
export const addChatReaction = (org: string, ws: string, messageId: string, emoji: string) =>
  callMessage('POST', workspaceApiPath(org, ws)`/chat/messages/${messageId}/reactions`, 'api.chat.reactionError', {
    json: { emoji },
  })

/**
 * The emoji is part of the path here, where the template tag encodes it into a single segment: 🎉
 * becomes `%F0%9F%8E%89`.
 */
export const removeChatReaction = (org: string, ws: string, messageId: string, emoji: string) =>
  callMessage(
    'DELETE',
    workspaceApiPath(org, ws)`/chat/messages/${messageId}/reactions/${emoji}`,
    'api.chat.reactionError',
  )

/**
 * Needs no `isLong` for a big file: the time that a form may take grows with its size.
 */
export const uploadChatAttachment = (org: string, ws: string, file: File) =>
  callJson<{ id: string; originalName: string }>(
    'POST',
    workspaceApiPath(org, ws)`/chat/attachments`,
    'api.chat.uploadAttachmentError',
    { form: form({ file }) },
  )

export const deleteChatAttachment = (org: string, ws: string, attachmentId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/chat/attachments/${attachmentId}`, 'api.chat.removeAttachmentError')

/** Names the file; only the page's own fetch may read it. */
export const buildChatAttachmentUrl = (org: string, ws: string, attachmentId: string) =>
  CLOUD_API_BASE_URL + workspaceApiPath(org, ws)`/chat/attachments/${attachmentId}`
