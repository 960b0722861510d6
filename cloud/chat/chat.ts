/*
 * Stores conversations, messages and attachments as rows and turns them into what one reader gets.
 * Rows hold ids, and names, roles and file names are looked up at each read. Posting adds the row,
 * moves the sender's read mark and then emits to every participant's own channel, with a payload
 * built for each person because unread counts and reactions depend on the reader. The conversation
 * has to exist before anything is posted to it.
 */
import type {
  AgentAttention,
  ChatCategory,
  ChatConversation,
  ChatMessage,
  ChatParticipant,
} from '../../renderer/api/chat.ts'
import { accounts } from '../server/accounts.ts'
import { agentOfUser } from '../agents/agents.ts'
import type { Cloud } from '../server/cloud.ts'
import { membershipOf } from '../server/directory.ts'
import { files } from '../server/files.ts'
import { now } from '../server/input.ts'
import { summarize, type Reaction } from '../projects/reactions.ts'

/**
 * Participants and unread count aren't stored: toConversation derives them from participantIds,
 * readUntil and the messages.
 */
export interface ConversationRow extends Pick<
  ChatConversation,
  'id' | 'workspaceId' | 'type' | 'name' | 'description' | 'archivedAt'
> {
  categoryId: string | null
  position: number
  workspaceDefault: boolean
  participantIds: string[]
  agentAttention: AgentAttention | null
  /** The moment up to which each participant has read. */
  readUntil: Record<string, string>
}

/**
 * Sender, quoted message and attachments are kept as ids that toMessage resolves, so a person's
 * new name also shows on old messages.
 */
export interface MessageRow extends Omit<
  ChatMessage,
  'sender' | 'replyTo' | 'reactions' | 'attachments' | 'idempotencyKey'
> {
  idempotencyKey: string | null
  replyToId: string | null
  reactions: Reaction[]
  attachmentIds: string[]
}

/** An uploaded file; it belongs to its sender until a message shows it. */
export interface ChatAttachmentRow {
  id: string
  workspaceId: string
  /**
   * Differs from the attachment's own id, which is what a message lists in attachmentIds;
   * toMessage goes from that id to this one to find the name.
   */
  fileId: string
  senderId: string
}

export const categories = (cloud: Cloud) => cloud.table<ChatCategory & { workspaceId: string }>('chatCategories')
export const conversations = (cloud: Cloud) => cloud.table<ConversationRow>('chatConversations')
export const messages = (cloud: Cloud) => cloud.table<MessageRow>('chatMessages')
export const chatAttachments = (cloud: Cloud) => cloud.table<ChatAttachmentRow>('chatAttachments')

/**
 * Oldest first. The moments are compared as text, so they must all be written in the same format
 * for the order to hold.
 */
export const messagesOf = (cloud: Cloud, conversationId: string) =>
  messages(cloud)
    .filter((message) => message.conversationId === conversationId)
    .toSorted((one, other) => one.createdAt.localeCompare(other.createdAt))

export const participantsOf = (cloud: Cloud, { workspaceId, participantIds }: ConversationRow): ChatParticipant[] =>
  participantIds.flatMap((userId) => {
    const account = accounts(cloud).get(userId)
    // Ids without an account drop out, so participantCount can be lower than the number of stored
    // ids.
    if (!account) return []
    const { id, name, email, jobTitle, isAgent = false } = account
    // Somebody without a membership in this workspace still gets a role, the plain one.
    const role = membershipOf(cloud, workspaceId, userId)?.roleSlug ?? 'member'
    const mcpOnly = Boolean(agentOfUser(cloud, userId)?.mcpOnly)
    return [{ userId, role, user: { id, name, email, jobTitle: jobTitle ?? null, isAgent, mcpOnly } }]
  })

/** The conversation as one of its participants sees it: what is unread is their own affair. */
export function toConversation(cloud: Cloud, row: ConversationRow, userId: string): ChatConversation {
  const { participantIds: _, readUntil, ...fields } = row
  const since = readUntil[userId] ?? ''
  // Counts what others wrote strictly after the mark. With a mark at 10:00, their messages of
  // 10:00 and 10:05 give 1, and the reader's own of 10:06 adds nothing.
  const unread = messages(cloud).filter(
    (message) => message.conversationId === row.id && message.createdAt > since && message.senderUserId !== userId,
  )
  const participants = participantsOf(cloud, row)
  return { ...fields, participants, participantCount: participants.length, unreadCount: unread.length }
}

const senderOf = (cloud: Cloud, userId: string | null) => {
  const account = accounts(cloud).get(userId ?? '')
  // The flag may be absent on an account, so it is turned into a plain true or false.
  return account ? { name: account.name, email: account.email, isAgent: Boolean(account.isAgent) } : null
}

export function toMessage(cloud: Cloud, row: MessageRow, readerId: string): ChatMessage {
  const { replyToId, attachmentIds, reactions, ...fields } = row
  // The quote is looked up at each read and not copied when the reply is written, so it follows
  // the current text of the message it answers.
  const replied = messages(cloud).get(replyToId ?? '')
  // What somebody had open while they wrote is for the agents alone.
  const { appContext: _, ...contentJson } = fields.contentJson ?? {}
  // contentJson replaces the one in fields and so must come after the spread, or appContext would
  // go out to people. A row with null there goes out with an empty object.
  return {
    ...fields,
    contentJson,
    sender: senderOf(cloud, row.senderUserId),
    replyTo: replied ? { sender: senderOf(cloud, replied.senderUserId), contentText: replied.contentText } : null,
    reactions: summarize(cloud, reactions, readerId),
    attachments: attachmentIds.map((id) => {
      // Two lookups, attachment and then file; if either finds nothing, the attachment stays in
      // the list with an empty name.
      const file = files(cloud).get(chatAttachments(cloud).get(id)?.fileId ?? '')
      return { id, originalName: file?.name ?? '' }
    }),
  }
}

/** Tells every participant, each what they would read themselves. */
export function tellParticipants(
  cloud: Cloud,
  { participantIds }: ConversationRow,
  event: string,
  payloadFor: (userId: string) => unknown,
) {
  // The payload is built anew for each participant, so one person's unread count never reaches
  // another.
  for (const userId of participantIds) cloud.realtime.emit('chat', `user:${userId}`, event, payloadFor(userId))
}

export const tellConversation = (cloud: Cloud, row: ConversationRow, event = 'chat:conversation.updated') =>
  tellParticipants(cloud, row, event, (userId) => toConversation(cloud, row, userId))

/**
 * Callers name the event, since the same payload serves a new message as well as a changed one.
 */
export const tellMessage = (cloud: Cloud, conversation: ConversationRow, row: MessageRow, event: string) =>
  tellParticipants(cloud, conversation, event, (userId) => toMessage(cloud, row, userId))

type NewMessage = Pick<MessageRow, 'conversationId' | 'contentText' | 'senderUserId'> & Partial<MessageRow>

/**
 * The given fields are spread last and win over the defaults. A createdAt that is passed in also
 * becomes updatedAt unless that is given too, so both moments agree on a message that is dated by
 * its caller.
 */
export const newMessage = (cloud: Cloud, fields: NewMessage): MessageRow =>
  messages(cloud).add({
    senderType: 'user',
    idempotencyKey: null,
    contentJson: null,
    metadata: null,
    references: [],
    replyToId: null,
    reactions: [],
    attachmentIds: [],
    editedAt: null,
    deletedAt: null,
    createdAt: fields.createdAt ?? now(),
    updatedAt: fields.createdAt ?? now(),
    ...fields,
  })

/** Adds a message and shows it to everybody in the conversation. */
export function post(cloud: Cloud, fields: NewMessage): MessageRow {
  const message = newMessage(cloud, fields)
  const conversation = conversations(cloud).get(message.conversationId)!
  // Writing counts as reading: the mark moves to this message, so what others wrote earlier is no
  // longer unread for its sender. A message without a sender moves no mark.
  if (message.senderUserId) conversation.readUntil[message.senderUserId] = message.createdAt
  tellMessage(cloud, conversation, message, 'chat:message.created')
  return message
}

/**
 * Only adds the row. Participants hear of it when the caller uses tellConversation or posts a
 * first message.
 */
export const openConversation = (
  cloud: Cloud,
  fields: Pick<ConversationRow, 'workspaceId' | 'type' | 'participantIds'> & Partial<ConversationRow>,
): ConversationRow =>
  conversations(cloud).add({
    name: '',
    description: '',
    archivedAt: null,
    categoryId: null,
    position: 1000,
    workspaceDefault: false,
    agentAttention: null,
    readUntil: {},
    ...fields,
  })
