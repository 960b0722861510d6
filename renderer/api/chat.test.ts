/*
 * Checks the requests that the chat and notification calls make, and how their replies are put
 * right before a screen reads them. The table given to `proveRoutes` pairs a method and address
 * with the call that must lead there, the key of its error text and, where needed, the body, the
 * reply and the result. The tests after it either feed a damaged reply in through `answer` or call
 * plain functions that send nothing.
 */
import { describe, expect, it } from 'vitest'
import * as chat from './chat.ts'
import * as notifications from './notifications.ts'
import { upsertConversation } from '../contexts/chat-list.ts'
import { answer, AT, fakeCloud, proveRoutes } from '../../tests/support/api-calls.ts'

/**
 * Spread into the rows whose call hands back no value, so that `gives` is there as a key although
 * it holds undefined.
 */
const nothing = { gives: undefined }
/**
 * Serves both uploads. The rows expect only the field and the file name, so the content plays no
 * part.
 */
const file = new File(['a'], 'a.webm')
const message = { contentText: 'Hi', idempotencyKey: 'k' }
/**
 * Without `as const` the type would widen to string, and `createChatConversation` takes nothing
 * but the literal 'channel'.
 */
const channel = { type: 'channel', name: 'A' } as const
/**
 * The metadata is optional on an ordinary message but required by `sendPellGuideMessage`.
 */
const guide = { ...message, metadata: { kind: 'pell_guide' } }

describe('each call', () => {
  // Addresses are compared as they are sent, with the query in a fixed order: `before` comes first
  // although the call names `limit` first. The emoji is encoded in a path but stays itself in a
  // body. The zeros are deliberate cases: position 0 and limit 0 both have to travel. Of the two
  // count rows, the number 3 gives 3, while the text '3' counts as no number and gives 0.
  proveRoutes([
    [
      'POST {ws}/chat/conversations',
      () => chat.createChatConversation(...AT, channel),
      'api.chat.createConversationError',
      { body: channel },
    ],
    [
      'POST {ws}/chat/dms/open',
      () => chat.openDirectMessage(...AT, 'u'),
      'api.chat.openDmError',
      { body: { targetUserId: 'u' } },
    ],
    [
      'PATCH {ws}/chat/conversations/c',
      () => chat.updateChatConversation(...AT, 'c', { position: 0 }),
      'api.chat.updateConversationError',
      { body: { position: 0 } },
    ],
    [
      'PUT {ws}/chat/conversations/c/participants',
      () => chat.setChatParticipants(...AT, 'c', ['u']),
      'api.chat.updateParticipantsError',
      { body: { participantUserIds: ['u'] } },
    ],
    [
      'GET {ws}/chat/conversations/c/messages?before=t&beforeId=m&limit=30',
      () => chat.listChatMessages(...AT, 'c', { limit: 30, beforeId: 'm', before: 't' }),
      'api.chat.fetchMessagesError',
      { reply: { messages: [] } },
    ],
    [
      'POST {ws}/chat/conversations/c/messages',
      () => chat.sendChatMessage(...AT, 'c', message),
      'api.chat.sendMessageError',
      { body: message },
    ],
    [
      'POST {ws}/chat/conversations/c/pell-guide',
      () => chat.sendPellGuideMessage(...AT, 'c', guide),
      'api.chat.pellGuideError',
      { body: guide },
    ],
    [
      'POST {ws}/chat/transcriptions',
      () => chat.transcribeChatAudio(...AT, file),
      'api.chat.transcribeAudioError',
      { body: [['file', 'a.webm']] },
    ],
    [
      'POST {ws}/chat/conversations/c/read',
      () => chat.markChatConversationRead(...AT, 'c', 'm'),
      'api.chat.markReadError',
      { body: { messageId: 'm' }, ...nothing },
    ],
    [
      'POST {ws}/chat/conversations/c/agent-attention/stop',
      () => chat.stopChatAgentAttention(...AT, 'c', 'u'),
      'api.chat.stopAgentAttentionError',
      { body: { agentUserId: 'u' }, ...nothing },
    ],
    [
      'POST {ws}/chat/messages/m/reactions',
      () => chat.addChatReaction(...AT, 'm', '🎉'),
      'api.chat.reactionError',
      { body: { emoji: '🎉' } },
    ],
    [
      'DELETE {ws}/chat/messages/m/reactions/%F0%9F%8E%89',
      () => chat.removeChatReaction(...AT, 'm', '🎉'),
      'api.chat.reactionError',
    ],
    [
      'POST {ws}/chat/attachments',
      () => chat.uploadChatAttachment(...AT, file),
      'api.chat.uploadAttachmentError',
      { body: [['file', 'a.webm']] },
    ],
    [
      'GET /notifications?limit=0&unreadOnly=true&cursor=n',
      () => notifications.listNotifications({ cursor: 'n', limit: 0, unreadOnly: true }),
      'api.notifications.fetchError',
    ],
    [
      'GET /notifications/count',
      notifications.getUnreadNotificationCount,
      'api.notifications.fetchError',
      { reply: { count: 3 }, gives: 3 },
    ],
    [
      'GET /notifications/count',
      notifications.getUnreadNotificationCount,
      'api.notifications.fetchError',
      { reply: { count: '3' }, gives: 0 },
    ],
    [
      'PATCH /notifications/read',
      () => notifications.markNotificationsRead(['n']),
      'api.notifications.markReadError',
      { body: { ids: ['n'] }, ...nothing },
    ],
  ])
})

describe('a conversation', () => {
  fakeCloud()

  it('loses what is no participant, but nobody whose record is missing', async () => {
    // Null is no participant at all, while the second entry names a user whose record is null. The
    // first is dropped; the second gets a record with the id 'u' and an empty name.
    const participants = [null, { userId: 'u', role: 'member', user: null }]
    // Conversation d has no participants key and must pass without gaining one.
    answer({ body: { categories: [], conversations: [{ id: 'c', participants }, { id: 'd' }] } })
    const { conversations } = await chat.listChatConversations(...AT)
    expect(conversations).toMatchObject([{ participants: [{ userId: 'u', user: { id: 'u', name: '' } }] }, { id: 'd' }])
    expect(conversations[0]!.participants).toHaveLength(1)
  })

  it('gets a message just sent with lists that can be drawn', async () => {
    // Another kind, a missing key and null: three ways in which a list can fail to come. Each has
    // to end as an empty list.
    answer({ body: { id: 'm', references: {}, attachments: null } })
    const sent = await chat.sendChatMessage(...AT, 'c', message)
    expect(sent).toEqual({ id: 'm', references: [], reactions: [], attachments: [] })
  })
})

it('a conversation keeps its people when an answer about it comes without them', () => {
  const known = { id: 'c', name: 'Old', participants: [] as chat.ChatParticipant[] } as chat.ChatConversation
  // `as never` lets null through, which the type of `participants` doesn't allow but a reply may
  // hold.
  const answered = { id: 'c', name: 'New', participants: null } as never
  // The new name is taken over, but null must not replace the known list.
  expect(upsertConversation([known], answered)).toEqual([{ ...known, name: 'New' }])
})

it('a file is named by its address in the cloud', () => {
  // The pattern leaves the host open, since that comes from `CLOUD_API_BASE_URL`, and ends at the
  // id, so no query may follow.
  expect(chat.buildChatAttachmentUrl(...AT, 'a')).toMatch(
    /^https?:\/\/.*\/orgs\/acme\/workspaces\/studio\/chat\/attachments\/a$/,
  )
})
