/*
 * Serves what gathers around a card: comments with their reactions, attachments, questions that
 * want attention, and the activity list. Each route first finds the card through its project, and
 * whatever is named below the card must belong to it, or the answer is a 404. Most of it is stored
 * in rows apart from the card, so changes are followed by a message to the project or by a touch
 * of the card. A comment that mentions an agent can also set off a reply.
 */
import type { CardAttentionUpdate } from '../../renderer/api/card-activity.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { replyToComment } from '../work/agent-work.ts'
import { agentOfUser } from '../agents/agents.ts'
import { activityOf } from '../work/card-activity.ts'
import { tellPeople } from '../work/card-news.ts'
import { addComment, attachments, attentions, comments, toAttachment, toComment } from '../projects/card-talk.ts'
import type { CommentRow } from '../projects/card-talk.ts'
import { changeCard, tellAttention } from '../projects/cards.ts'
import { files, readForm, sendFile, storeFile } from '../server/files.ts'
import { fieldsOf, numberIn, rowsIn } from '../server/input.ts'
import { tellProject } from '../projects/projects.ts'
import { react } from '../projects/reactions.ts'
import { cardOf } from './cards.ts'

const routes: Routes = (api, cloud) => {
  const at = '/projects/:projectId/cards/:cardId'

  api.workspace.get(`${at}/comments`, 'task.read', (call) => {
    const { id } = cardOf(call)
    const { page, limit } = call.query
    // The whole set of the card is filtered before it is cut into pages, 50 to a page unless the
    // request says otherwise.
    const all = comments(cloud).filter(({ taskId }) => taskId === id)
    const { rows, ...rest } = rowsIn(all, page, limit ?? '50')
    return { data: rows.map((row) => toComment(cloud, row, call.user.id)), ...rest }
  })
  api.workspace.post(`${at}/comments`, 'comment.create', (call) => {
    const content = requiredText(call.body, 'content', 'COMMENT_CONTENT_REQUIRED')
    const rules = { replyToId: 'text?', attachmentIds: 'texts', mentionedUserIds: 'texts' } as const
    const fields = fieldsOf<CommentRow & { attachmentIds: string[] }>(call.body, rules)
    const card = cardOf(call)
    // A creator who is also assigned or mentioned stands in this list more than once.
    const concerned = [card.creatorId, ...card.assigneeIds, ...(fields.mentionedUserIds ?? [])]
    tellPeople(cloud, call.user, card, 'comment_added', concerned)
    const comment = addComment(cloud, card, call.user.id, { ...fields, content })
    // A mention brings a reply only if the user stands for an active agent of this same workspace.
    // The replies aren't awaited, so the comment is returned without waiting for them.
    for (const userId of comment.mentionedUserIds) {
      const agent = agentOfUser(cloud, userId)
      if (agent?.workspaceId === call.workspace.id && agent.status === 'active')
        cloud.play(() => replyToComment(cloud, agent, card, comment))
    }
    return comment
  })

  // Finds the comment in two steps: the card must lie in the project, then the comment on the
  // card. The id of a comment on another card ends in the same 404 as an unknown one.
  const commentOf = (call: WorkspaceCall) => {
    const card = cardOf(call)
    const comment = comments(cloud).get(call.params['commentId'] ?? '')
    if (comment?.taskId !== card.id) throw new Refusal(404, 'NOT_FOUND', 'There is no such comment.')
    return { comment, card }
  }
  api.workspace.delete(`${at}/comments/:commentId`, 'comment.create', (call) => {
    const { comment, card } = commentOf(call)
    // The route itself asks only for the right to comment, so the finer rule is kept here: the
    // writer also needs comment.delete_own, while comment.moderate is enough for anybody's
    // comment.
    const isOwn = comment.authorId === call.user.id && call.permissions.includes('comment.delete_own')
    if (!isOwn && !call.permissions.includes('comment.moderate'))
      throw new Refusal(403, 'AUTHORIZATION_MISSING_PERMISSION', 'Somebody else wrote it.')
    comments(cloud).remove(comment.id)
    const { id: taskId, projectId } = card
    tellProject(cloud, projectId, 'comment:deleted', { taskId, projectId, commentId: comment.id })
  })

  // Adding and taking back differ only in the flag. The new reactions are written straight onto
  // the stored row, and the comment that is told and returned is built after that, so it shows
  // them.
  const reactAs = (call: WorkspaceCall, emoji: unknown, isAdded: boolean) => {
    const { comment: row, card } = commentOf(call)
    row.reactions = react(row.reactions, call.user.id, emoji, isAdded, 'COMMENT_REACTION_INVALID')
    const comment = toComment(cloud, row, call.user.id)
    const { id: taskId, projectId } = card
    tellProject(cloud, projectId, 'comment:reaction.updated', { taskId, projectId, comment })
    return comment
  }
  api.workspace.post(`${at}/comments/:commentId/reactions`, 'comment.create', (call) =>
    reactAs(call, call.body['emoji'], true),
  )
  api.workspace.delete(`${at}/comments/:commentId/reactions/:emoji`, 'comment.create', (call) =>
    reactAs(call, call.params['emoji'], false),
  )

  // Files that belong to a comment are left out; this list holds only those attached to the card
  // itself.
  api.workspace.get(`${at}/attachments`, 'task.read', (call) => {
    const { id } = cardOf(call)
    return attachments(cloud)
      .filter(({ cardId, commentId }) => cardId === id && !commentId)
      .map(toAttachment)
  })
  api.workspace.post(`${at}/attachments`, 'attachment.create', async (call) => {
    const { id: cardId } = cardOf(call)
    // The file is stored first because the row needs its id, name, type and size.
    const { id: fileId, name, type, bytes } = await storeFile(cloud, (await readForm(call.request)).get('file'))
    const row = { cardId, fileId, originalName: name, mimeType: type, size: bytes.length, commentId: null }
    const attachment = toAttachment(attachments(cloud).add(row))
    // The attachment is a row of its own, so the card gets an empty change: it is touched without
    // any field being set.
    changeCard(cloud, cardId, {})
    return attachment
  })
  const attachmentOf = (call: WorkspaceCall) => {
    const { id } = cardOf(call)
    const attachment = attachments(cloud).get(call.params['attachmentId'] ?? '')
    if (attachment?.cardId !== id) throw new Refusal(404, 'NOT_FOUND', 'There is no such attachment.')
    return attachment
  }
  api.workspace.get(`${at}/attachments/:attachmentId`, 'task.read', (call) =>
    sendFile(cloud, call.response, attachmentOf(call).fileId),
  )
  api.workspace.delete(`${at}/attachments/:attachmentId`, 'attachment.delete', (call) => {
    // The ids are taken out before anything is removed. The row goes before its file, so no listed
    // attachment points at a file that is gone.
    const { id, cardId, fileId } = attachmentOf(call)
    attachments(cloud).remove(id)
    files(cloud).remove(fileId)
    changeCard(cloud, cardId, {})
  })

  api.workspace.get(`${at}/attentions`, 'task.read', (call) => {
    const { id } = cardOf(call)
    return attentions(cloud).filter(({ cardId }) => cardId === id)
  })
  api.workspace.patch(`${at}/attentions/:attentionId`, 'task.update', (call) => {
    const card = cardOf(call)
    const attention = attentions(cloud).get(call.params['attentionId'] ?? '')
    if (attention?.cardId !== card.id) throw new Refusal(404, 'NOT_FOUND', 'There is no such question.')
    const rules = { status: ['open', 'resolved', 'dismissed'], resolutionText: 'text?' } as const
    const update = fieldsOf<Extract<CardAttentionUpdate, { status: 'resolved' }>>(call.body, rules)
    // The null stands before the update, so a text in the request wins and a missing one clears
    // the old. A question resolved with "Done" and then reopened without a text loses "Done".
    const changed = attentions(cloud).change(attention.id, { resolutionText: null, ...update })
    tellAttention(cloud, card)
    return changed
  })

  api.workspace.get(`${at}/activity`, 'task.read', (call) =>
    activityOf(cloud, cardOf(call), call.query['cursor'], numberIn(call.query['limit'], 30)),
  )
}
export default routes
