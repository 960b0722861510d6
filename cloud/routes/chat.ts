/*
 * Serves a workspace's chat: channels, private conversations, messages, reactions and attachments,
 * plus the rooms and typing signals of the live connection. A route for one conversation loads it
 * through conversationOf, which first brings the participants of the default channel up to date
 * and then refuses outsiders. Handlers check first, then change the stored rows in place, and only
 * then tell the people concerned, because the events are built from those rows. Sending also
 * notifies people elsewhere and may let an agent answer. An attachment is uploaded before the
 * message that names it, and who may read it depends on whether a message holds it yet.
 */
import type { ChatReference } from '../../renderer/api/chat.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { agents } from '../agents/agents.ts'
import { letAgentAnswer, setAttention } from '../work/chat-agents.ts'
import {
  categories,
  chatAttachments,
  conversations,
  messages,
  messagesOf,
  openConversation,
  participantsOf,
  post,
  tellConversation,
  tellMessage,
  tellParticipants,
  toConversation,
  toMessage,
  type ConversationRow,
  type MessageRow,
} from '../chat/chat.ts'
import type { Cloud } from '../server/cloud.ts'
import { membershipOf, memberships } from '../server/directory.ts'
import { files, readForm, sendFile, storeFile } from '../server/files.ts'
import { fieldsOf, now, numberIn, recordsOf, rowOf, rowsOf, textOf } from '../server/input.ts'
import { notify } from '../people/notifications.ts'
import { react } from '../projects/reactions.ts'
import { offerRoom } from '../server/rooms.ts'

const NAME_LENGTH = 80
const MESSAGE_LENGTH = 20_000
/**
 * Messages in one page when the request gives no limit of its own.
 */
const PAGE = 50

/** Everybody who belongs to the workspace is in its first channel, whenever they came. */
function withEverybody({ cloud, workspace }: WorkspaceCall, row: ConversationRow): ConversationRow {
  if (!row.workspaceDefault) return row
  const everybody = memberships(cloud)
    .filter(({ workspaceId }) => workspaceId === workspace.id)
    .map(({ userId }) => userId)
  // What was said before somebody came is no news for them.
  for (const id of everybody) if (!row.participantIds.includes(id)) row.readUntil[id] ??= now()
  // Replaced only after the loop, which needs the old list to tell who is new. With participants
  // [a] and members [a, b], b gets a read mark of now and the list becomes [a, b]. Somebody who
  // left the workspace drops out here too.
  row.participantIds = everybody
  return row
}

/** A conversation that this person takes part in; any other is as good as absent. */
function conversationOf(call: WorkspaceCall, id = call.params['conversationId']): ConversationRow {
  // The list is refreshed before the check below; otherwise a new member would be refused in the
  // default channel.
  const row = withEverybody(call, rowOf(call, conversations(call.cloud), id, 'CHAT_CONVERSATION_NOT_FOUND'))
  // The same code as for an unknown id, so the answer doesn't reveal that the conversation exists.
  if (!row.participantIds.includes(call.user.id)) throw new Refusal(404, 'CHAT_CONVERSATION_NOT_FOUND')
  return row
}

/**
 * The `!` relies on conversationOf throwing when there is no such message. Its id argument is then
 * undefined, so the default parameter reads conversationId from the path, which the reaction
 * routes don't have. A route with both ids in its path would fall back to that conversation and
 * return an undefined message.
 */
function messageOf(call: WorkspaceCall) {
  const message = messages(call.cloud).get(call.params['messageId'] ?? '')
  const conversation = conversationOf(call, message?.conversationId)
  return { message: message!, conversation }
}

function nameIn(call: WorkspaceCall): string {
  const name = requiredText(call.body, 'name', 'CHAT_CONVERSATION_NAME_REQUIRED')
  if (name.length > NAME_LENGTH) throw new Refusal(400, 'CHAT_CONVERSATION_NAME_TOO_LONG', 'This name is too long.')
  return name
}

/** The group of a channel; `workspace` stands for none, as in the list of the page. */
function groupIn(call: WorkspaceCall): Partial<ConversationRow> {
  const { categoryId } = fieldsOf<ConversationRow>(call.body, { categoryId: 'text?' })
  // An absent field leaves the group as it is, while an empty one takes the conversation out of
  // its group. The callers spread the result over other fields, so {} and { categoryId: null }
  // must stay distinct.
  if (categoryId === undefined) return {}
  if (!categoryId || categoryId === 'workspace') return { categoryId: null }
  return { categoryId: rowOf(call, categories(call.cloud), categoryId).id }
}

/** Takes a conversation off the lists of people. */
const tellRemoved = (cloud: Cloud, { id, workspaceId }: ConversationRow, userIds: string[]) => {
  for (const userId of userIds)
    cloud.realtime.emit('chat', `user:${userId}`, 'chat:conversation.removed', { conversationId: id, workspaceId })
}
const tellAdded = (cloud: Cloud, row: ConversationRow, userIds: string[]) => {
  // Built anew for each person, since toConversation takes the reader into account.
  for (const userId of userIds)
    cloud.realtime.emit('chat', `user:${userId}`, 'chat:conversation.created', toConversation(cloud, row, userId))
}

/**
 * Drops duplicates and whoever is not in the workspace, without an error: [a, b, a, x] becomes [a,
 * b] when x is no member. Callers that need a certain person have to check the result.
 */
const membersAmong = ({ cloud, workspace }: WorkspaceCall, userIds: string[]) =>
  [...new Set(userIds)].filter((userId) => membershipOf(cloud, workspace.id, userId))

/** Whoever is named in a channel, or spoken to in private, hears of it elsewhere too. */
function notifyOthers(call: WorkspaceCall, conversation: ConversationRow, message: MessageRow) {
  const { id: conversationId, name: conversationName, type, participantIds } = conversation
  // Who wrote the message that this one answers, or undefined when it answers none.
  const replied = messages(call.cloud).get(message.replyToId ?? '')?.senderUserId
  for (const userId of participantIds) {
    if (userId === call.user.id) continue
    const isNamed = message.references.some(({ id }) => id === userId)
    // One kind at most for each person, the first that fits. In a private conversation it is
    // chat_dm even if they are named; in a channel a mention goes before a reply. Anybody else in
    // a channel gets no notification.
    const kind = type === 'dm' ? 'chat_dm' : isNamed ? 'chat_mention' : userId === replied ? 'chat_reply' : undefined
    const news = { workspaceId: call.workspace.id, actorName: call.user.name }
    if (kind) notify(call.cloud, userId, { type: kind, ...news, meta: { conversationId, conversationName } })
  }
}

/** What arrived already when only its answer was lost. */
function repeated({ cloud, body }: WorkspaceCall, conversationId: string) {
  const { idempotencyKey } = fieldsOf<MessageRow>(body, { idempotencyKey: 'text?' })
  // Keys count within one conversation only. A missing key is looked up as undefined, whereas the
  // routes here post null for it, so two messages without a key don't pass for the same one.
  return messages(cloud).find(
    (message) => message.conversationId === conversationId && message.idempotencyKey === (idempotencyKey ?? undefined),
  )
}

/**
 * Checks and posts what the user wrote, then sets off the notifications and the agent's answer.
 * The conversation comes first, so that an outsider gets its 404 before anything else is looked
 * at.
 */
function send(call: WorkspaceCall): MessageRow {
  const { cloud, user, body } = call
  const conversation = conversationOf(call)
  const fields = fieldsOf<MessageRow & { suppressAgentReply: boolean }>(body, {
    idempotencyKey: 'text',
    contentJson: 'record?',
    replyToId: 'text?',
    attachmentIds: 'texts',
    suppressAgentReply: 'flag',
  })
  // Takes out the fields that need a check or a default. What remains in content goes to post as
  // it came.
  const { suppressAgentReply, idempotencyKey = null, attachmentIds = [], replyToId = null, ...content } = fields
  const rules = { id: 'text', category: 'text', label: 'text', token: 'text' } as const
  const references = recordsOf<ChatReference>(body, 'references', rules) ?? []
  // Has to come before post and everything after it: a client that sends again with the same key
  // gets the stored message, and nobody is notified and no agent is asked a second time.
  const known = repeated(call, conversation.id)
  if (known) return known
  // A message with attachments may go without text; any other needs some.
  const contentText = attachmentIds.length
    ? textOf(body['contentText'])
    : requiredText(body, 'contentText', 'CHAT_MESSAGE_CONTENT_REQUIRED')
  if (contentText.length > MESSAGE_LENGTH)
    throw new Refusal(400, 'CHAT_MESSAGE_CONTENT_TOO_LONG', 'This message is too long.')
  // Ids of files that somebody else uploaded are left out without an error. Once a message holds
  // an attachment, everybody in its conversation can read it, so only the uploader may bring that
  // about.
  const own = attachmentIds.filter((id) => chatAttachments(cloud).get(id)?.senderId === user.id)
  const message = post(cloud, {
    ...content,
    conversationId: conversation.id,
    senderUserId: user.id,
    contentText,
    idempotencyKey,
    references: references as ChatReference[],
    // Only a message of the same conversation can be answered here.
    replyToId: messages(cloud).get(replyToId ?? '')?.conversationId === conversation.id ? replyToId : null,
    attachmentIds: own,
  })
  notifyOthers(call, conversation, message)
  // The client can ask for silence with suppressAgentReply; the message is posted and notified all
  // the same.
  if (!suppressAgentReply) letAgentAnswer(cloud, conversation, message)
  return message
}

function reactAs(call: WorkspaceCall, emoji: unknown, isAdded: boolean) {
  const { message, conversation } = messageOf(call)
  // The new list is stored before tellMessage, which sends the message as it then stands. An emoji
  // that react refuses throws here, so nothing changes and nobody is told.
  message.reactions = react(message.reactions, call.user.id, emoji, isAdded, 'CHAT_REACTION_INVALID')
  tellMessage(call.cloud, conversation, message, 'chat:reaction.updated')
  return toMessage(call.cloud, message, call.user.id)
}

const routes: Routes = (api, cloud) => {
  offerRoom(cloud, 'chat', { name: 'workspace-chat', permission: 'chat.read' })
  offerRoom(cloud, 'chat', {
    name: 'conversation',
    permission: 'chat.read',
    workspaceOf: (id) => conversations(cloud).get(id)?.workspaceId,
    // Looks at the stored participants, so whoever is taken out of a conversation can't join its
    // room again.
    admits: (id, userId) => Boolean(conversations(cloud).get(id)?.participantIds.includes(userId)),
  })
  cloud.realtime.onConnection('chat', (socket, userId) => {
    for (const [event, active] of [['typing:start', true] as const, ['typing:stop', false] as const])
      socket.on(event, ({ conversationId }: { conversationId?: string } = {}) => {
        const room = `conversation:${conversationId}`
        // Passed on only if this socket has joined the room, which is where `admits` was asked. An
        // event without a payload gives the room `conversation:undefined` and goes nowhere.
        if (socket.rooms.has(room)) socket.to(room).emit('chat:typing', { conversationId, userId, active })
      })
  })

  api.workspace.get('/chat/conversations', 'chat.read', (call) => {
    const { includeArchived } = call.query
    // Refreshed before they are filtered, as in conversationOf, so that a new member finds the
    // default channel in their first list.
    const own = rowsOf(call, conversations(cloud))
      .map((row) => withEverybody(call, row))
      .filter(({ participantIds }) => participantIds.includes(call.user.id))
    return {
      categories: rowsOf(call, categories(cloud)).map(({ id, name }) => ({ id, name })),
      conversations: own
        .filter(({ archivedAt }) => !archivedAt || includeArchived === 'true')
        .map((row) => toConversation(cloud, row, call.user.id)),
    }
  })
  api.workspace.post('/chat/conversations', 'chat.manage_channels', (call) => {
    const asked = fieldsOf<ConversationRow & { participantUserIds: string[] }>(call.body, {
      description: 'text',
      participantUserIds: 'texts',
    })
    const { participantUserIds = [], ...fields } = asked
    // The user who asks is put first among the participants, so a channel starts with its maker in
    // it even when nobody else is named.
    const row = openConversation(cloud, {
      ...fields,
      ...groupIn(call),
      name: nameIn(call),
      type: 'channel',
      workspaceId: call.workspace.id,
      participantIds: membersAmong(call, [call.user.id, ...participantUserIds]),
    })
    tellConversation(cloud, row, 'chat:conversation.created')
    return toConversation(cloud, row, call.user.id)
  })
  api.workspace.post('/chat/dms/open', 'chat.write', (call) => {
    const target = requiredText(call.body, 'targetUserId')
    const pair = membersAmong(call, [call.user.id, target])
    // membersAmong has dropped the target if they are not in the workspace.
    if (!pair.includes(target)) throw new Refusal(404, 'USER_NOT_FOUND', 'They do not belong to the workspace.')
    // The length has to match as well as the names. Whoever opens a conversation with themselves
    // has a pair of one, and without the length any of their private conversations would fit.
    const known = rowsOf(call, conversations(cloud)).find(
      ({ type, participantIds }) =>
        type === 'dm' && participantIds.length === pair.length && pair.every((id) => participantIds.includes(id)),
    )
    const row = known ?? openConversation(cloud, { type: 'dm', workspaceId: call.workspace.id, participantIds: pair })
    // An existing conversation is returned quietly; it is on both lists already.
    if (!known) tellConversation(cloud, row, 'chat:conversation.created')
    return toConversation(cloud, row, call.user.id)
  })
  api.workspace.patch('/chat/conversations/:conversationId', 'chat.manage_channels', (call) => {
    const row = conversationOf(call)
    const { archived, ...fields } = fieldsOf<ConversationRow & { archived: boolean }>(call.body, {
      description: 'text',
      position: 'number',
      archived: 'flag',
    })
    if (archived && row.workspaceDefault)
      throw new Refusal(409, 'CHAT_DEFAULT_CONVERSATION', 'The first channel of a workspace stays.')
    // The group and the name are checked while the arguments are worked out, before Object.assign
    // runs, so a refused one leaves the whole row untouched.
    Object.assign(row, fields, groupIn(call), call.body['name'] === undefined ? {} : { name: nameIn(call) })
    const wasArchived = Boolean(row.archivedAt)
    // Archiving what is archived already keeps the first date.
    if (archived !== undefined && archived !== wasArchived) row.archivedAt = archived ? now() : null
    // Newly archived, it leaves everybody's list; brought back, it is announced like a new one;
    // changed while in use, it is sent as an update. A change to a conversation that stays
    // archived is told to nobody.
    if (archived && !wasArchived) tellRemoved(cloud, row, row.participantIds)
    else if (!row.archivedAt) tellConversation(cloud, row, wasArchived ? 'chat:conversation.created' : undefined)
    return toConversation(cloud, row, call.user.id)
  })

  api.workspace.get('/chat/conversations/:conversationId/participants', 'chat.read', (call) =>
    participantsOf(cloud, conversationOf(call)),
  )
  api.workspace.put('/chat/conversations/:conversationId/participants', 'chat.manage_channels', (call) => {
    const row = conversationOf(call)
    const { participantUserIds = [] } = fieldsOf<{ participantUserIds: string[] }>(call.body, {
      participantUserIds: 'texts',
    })
    // The list replaces the old one as a whole, so whoever isn't named goes, including the user
    // who asks.
    const next = membersAmong(call, participantUserIds)
    if (!next.length) throw new Refusal(400, 'CHAT_PARTICIPANTS_REQUIRED', 'Somebody has to stay.')
    const before = row.participantIds
    // Set before the events, because tellAdded builds the conversation from this row. From [a, b]
    // to [b, c], a hears that it is gone, c that it is there, and then the participants are told
    // the new list.
    row.participantIds = next
    tellRemoved(
      cloud,
      row,
      before.filter((id) => !next.includes(id)),
    )
    tellAdded(
      cloud,
      row,
      next.filter((id) => !before.includes(id)),
    )
    const participants = participantsOf(cloud, row)
    tellParticipants(cloud, row, 'chat:participants.updated', () => ({ conversationId: row.id, participants }))
    return participants
  })

  api.workspace.get('/chat/conversations/:conversationId/messages', 'chat.read', (call) => {
    const { before, beforeId, limit } = call.query
    const all = messagesOf(cloud, conversationOf(call).id)
    const known = all.findIndex(({ id }) => id === beforeId)
    // beforeId wins over the time in `before`, which counts only when that message isn't found.
    // With neither, all messages are candidates.
    const older = known < 0 ? all.filter(({ createdAt }) => !before || createdAt < before) : all.slice(0, known)
    // Takes the end of the list, so it relies on messagesOf giving the oldest first. Of 120
    // messages the first page holds 70 to 119; asking before number 70 gives 20 to 69, and hasMore
    // stays true.
    const page = older.slice(Math.max(0, older.length - numberIn(limit, PAGE)))
    return {
      messages: page.map((message) => toMessage(cloud, message, call.user.id)),
      hasMore: page.length < older.length,
    }
  })
  api.workspace.post('/chat/conversations/:conversationId/messages', 'chat.write', (call) =>
    toMessage(cloud, send(call), call.user.id),
  )
  api.workspace.post('/chat/conversations/:conversationId/pell-guide', 'chat.write', (call) => {
    const { id: conversationId, type, participantIds } = conversationOf(call)
    const pell = rowsOf(call, agents(cloud)).find(({ systemKey }) => systemKey === 'pell')
    if (!pell) throw new Refusal(409, 'CHAT_PELL_UNAVAILABLE', 'Pell is not here.')
    // Anywhere else somebody could put words into Pell's mouth that others read.
    if (type !== 'dm' || !participantIds.includes(pell.userId))
      throw new Refusal(403, 'CHAT_PELL_GUIDE_INVALID', 'Pell guides people in their own conversation.')
    const { metadata } = fieldsOf<MessageRow>(call.body, { metadata: 'record' })
    // The mark is required, so that a guide turn can be told from what the agent answers by
    // itself.
    if (metadata?.['kind'] !== 'pell_guide') throw new Refusal(400, 'CHAT_PELL_GUIDE_INVALID', 'This is no guide turn.')
    const contentText = requiredText(call.body, 'contentText', 'CHAT_MESSAGE_CONTENT_REQUIRED')
    const idempotencyKey = textOf(call.body['idempotencyKey']) || null
    const pells = { senderUserId: pell.userId, senderType: 'agent' } as const
    const said = { conversationId, contentText, metadata, idempotencyKey, ...pells }
    // Goes to post directly and not through send: the text is already the agent's own, so it must
    // neither notify people nor call for another answer.
    return toMessage(cloud, repeated(call, conversationId) ?? post(cloud, said), call.user.id)
  })
  api.workspace.post('/chat/conversations/:conversationId/read', 'chat.read', (call) => {
    const row = conversationOf(call)
    const message = messages(cloud).get(String(call.body['messageId']))
    // Reads up to the named message. Without one, or with one from another conversation,
    // everything until now counts as read.
    row.readUntil[call.user.id] = message?.conversationId === row.id ? message.createdAt : now()
  })
  api.workspace.post('/chat/conversations/:conversationId/agent-attention/stop', 'chat.write', (call) =>
    setAttention(cloud, conversationOf(call), requiredText(call.body, 'agentUserId'), false),
  )

  api.workspace.post('/chat/messages/:messageId/reactions', 'chat.write', (call) =>
    reactAs(call, call.body['emoji'], true),
  )
  api.workspace.delete('/chat/messages/:messageId/reactions/:emoji', 'chat.write', (call) =>
    reactAs(call, call.params['emoji'], false),
  )

  api.workspace.post('/chat/transcriptions', 'chat.write', async (call) => {
    // Stored only to get at the bytes, and removed again at once, so no recording stays behind.
    // The text below depends on the user's language and not on the recording.
    const { id, bytes } = await storeFile(cloud, (await readForm(call.request)).get('file'))
    files(cloud).remove(id)
    await cloud.pause(1.2)
    const text =
      call.user.language === 'fr' ? 'Où en est la refonte du site ?' : 'How far is the relaunch of the website?'
    // The duration is reckoned from the size, with a second as the least: 60,000 bytes give 10,000
    // ms, and 3,000 bytes give 1,000.
    return { text, model: 'quillon-ear', durationMs: Math.max(1000, Math.round(bytes.length / 6)) }
  })
  api.workspace.post('/chat/attachments', 'chat.write', async (call) => {
    const { id: fileId, name } = await storeFile(cloud, (await readForm(call.request)).get('file'))
    // The file and the attachment are two records. The client gets the id of the attachment, which
    // is what attachmentIds of a message refers to.
    const { id } = chatAttachments(cloud).add({ workspaceId: call.workspace.id, fileId, senderId: call.user.id })
    return { id, originalName: name }
  })
  api.workspace.get('/chat/attachments/:attachmentId', 'chat.read', (call) => {
    const { id, fileId, senderId } = rowOf(call, chatAttachments(cloud), call.params['attachmentId'])
    // Once a message holds the attachment, the participants of its conversation may read it. Until
    // then it is a draft that only its uploader sees.
    const shown = messages(cloud).find(({ attachmentIds }) => attachmentIds.includes(id))
    if (shown) conversationOf(call, shown.conversationId)
    else if (senderId !== call.user.id) throw new Refusal(404, 'NOT_FOUND', 'There is no such file.')
    return sendFile(cloud, call.response, fileId)
  })
  api.workspace.delete('/chat/attachments/:attachmentId', 'chat.write', (call) => {
    const { id, fileId, senderId } = rowOf(call, chatAttachments(cloud), call.params['attachmentId'])
    // Being in the conversation is enough to read an attachment, but not to delete it.
    if (senderId !== call.user.id) throw new Refusal(403, 'AUTHORIZATION_MISSING_PERMISSION', 'It is not yours.')
    chatAttachments(cloud).remove(id)
    files(cloud).remove(fileId)
  })
}
export default routes
