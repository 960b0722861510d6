/*
 * Lists, counts, reads, files and links mail threads, and serves their images and attachments. The
 * list and the counts start from the same search, so their totals agree for the same filters; the
 * list then cuts a page out of the sorted result. Actions and links change thread rows in place.
 * An attachment can be filed as a document, which keeps a reference to the file so that it can be
 * downloaded from either side.
 */
import { createHash } from 'node:crypto'
import type { MailThreadAction, SenderAutoLinkCandidate } from '../../renderer/api/mail-records.ts'
import { answered, Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { addDocument, documents, roleIn } from '../documents/documents.ts'
import { files, sendFile } from '../server/files.ts'
import { fieldsOf, numberIn } from '../server/input.ts'
import { settleOutbox } from '../mail/mail-drafts.ts'
import { mailRules, toRule } from '../mail/mail-rules.ts'
import {
  folderNamed,
  isLinked,
  lastMessageAt,
  mailAccounts,
  mailAttachments,
  mailFolders,
  mailRowsOf,
  mailThreads,
  participantsOf,
  threadOf,
  toThread,
  unreadOf,
  type ThreadRow,
} from '../mail/mail.ts'
import { paint } from '../server/pictures.ts'
import { projectOf } from '../projects/projects.ts'
import { documentOf } from './documents.ts'

/** The conversations of the asked mailbox that hold the searched text, newest first. */
function found(call: WorkspaceCall) {
  const { accountId, search = '' } = call.query
  const searched = search.toLowerCase()
  // Looks through subject, participants and message previews, not the full bodies. An empty search
  // matches every thread, because every text includes the empty one.
  const holds = (thread: ThreadRow) => {
    const people = participantsOf(thread).map(({ name, email }) => `${name} ${email}`)
    const texts = thread.messages.map(({ preview }) => preview)
    return [thread.subject, ...people, ...texts].join(' ').toLowerCase().includes(searched)
  }
  // Equal times are ordered by rising id. pageAfter continues by the same pair, so the two have to
  // change together.
  return mailRowsOf(call, mailThreads(call.cloud))
    .filter((thread) => (!accountId || thread.accountId === accountId) && holds(thread))
    .toSorted((one, other) => lastMessageAt(other).localeCompare(lastMessageAt(one)) || one.id.localeCompare(other.id))
}

/** The cursor names a moment, not a thread: the last one of a page may be filed away before the next is asked for. */
function pageAfter(threads: ThreadRow[], cursor: string | undefined, limit: number) {
  // The cursor is the time and the id of the last thread shown, split at the space. With threads a
  // and b at 10:00 and c at 09:00, a cursor at a lets b through by its id and c by its time, even
  // if a has left the list since. Times are compared as text, so they need a format that sorts by
  // date.
  const [time = '', lastId = ''] = (cursor ?? '').split(' ')
  const isAfter = (thread: ThreadRow) => {
    const at = lastMessageAt(thread)
    return !cursor || at < time || (at === time && thread.id > lastId)
  }
  const rest = threads.filter(isAfter)
  const page = rest.slice(0, limit)
  const last = page.at(-1)
  // With a limit of 50, 51 remaining threads give a cursor and exactly 50 give null. An empty page
  // has no last thread and ends the list as well.
  return { page, nextCursor: last && rest.length > limit ? `${lastMessageAt(last)} ${last.id}` : null }
}

/** Who wrote from outside, with the rule that files their mail already. */
function candidatesOf({ cloud, workspace }: WorkspaceCall, thread: ThreadRow): SenderAutoLinkCandidate[] {
  const isOwn = (email: string) => Boolean(mailAccounts(cloud).find((account) => account.email === email))
  // Keyed by address, so somebody who wrote five times is offered once, with the name from their
  // latest message. Senders without an address share the empty key, which is skipped below.
  const senders = new Map(thread.messages.map(({ sender }) => [sender.email ?? '', sender]))
  // The last message may be the mailbox's own reply, so this searches backwards for the last
  // sender from outside.
  const latest = thread.messages.findLast(({ sender }) => sender.email && !isOwn(sender.email))?.sender.email
  return [...senders].flatMap(([email, { name }]) => {
    if (!email || isOwn(email)) return []
    const rule = mailRules(cloud).find((row) => row.workspaceId === workspace.id && row.senderEmail === email)
    const existing = rule && toRule(cloud, rule)
    // The spreads leave `name` and `existingRule` out altogether when there is none.
    return [{ email, isLatest: email === latest, ...(name && { name }), ...(existing && { existingRule: existing }) }]
  })
}

const MOVES = { archive: 'archive', delete: 'deleteditems', junk: 'junkemail' } as const
const CHANGES = {
  pin: { isPinned: true },
  unpin: { isPinned: false },
  important: { importance: 'high' },
  normal: { importance: 'normal' },
  follow: { followUpStatus: 'flagged' },
  clearFollow: { followUpStatus: 'notFlagged' },
} as const
const READING = { markRead: true, markUnread: false } as const
/**
 * 'move' and 'restore' stand apart because their folder comes from the request or from the thread,
 * not from a table. A new action needs a place in one of the tables or a branch in `act`, which
 * takes whatever is left over for a key of MOVES.
 */
const ACTIONS = [...Object.keys(MOVES), ...Object.keys(CHANGES), ...Object.keys(READING), 'move', 'restore']

const routes: Routes = (api, cloud) => {
  api.workspace.get('/plugins/email/mail/threads', 'plugin.read', (call) => {
    settleOutbox(cloud)
    const { folderId, projectId, unclassified, cursor, limit } = call.query
    // Filtered before paging, so `total` counts all matches and not just those on the page.
    const all = found(call).filter(
      (thread) =>
        (!folderId || thread.folderId === folderId) &&
        (!projectId || isLinked(thread, projectId)) &&
        (unclassified !== 'true' || !thread.projectId),
    )
    const { page, nextCursor } = pageAfter(all, cursor, numberIn(limit, 50))
    return { items: page.map((thread) => toThread(call, thread)), nextCursor, total: all.length, isComplete: true }
  })
  api.workspace.get('/plugins/email/mail/threads/counts', 'plugin.read', (call) => {
    const { folderId, projectId = '' } = call.query
    const all = found(call)
    const here = all.filter((thread) => !folderId || thread.folderId === folderId)
    const linked = (threads: ThreadRow[]) => threads.filter((thread) => isLinked(thread, projectId)).length
    return {
      project: linked(here),
      unclassified: here.filter((thread) => !thread.projectId).length,
      all: here.length,
      projectInOtherFolders: linked(all) - linked(here),
    }
  })
  api.workspace.get('/plugins/email/mail/threads/:threadId', 'plugin.read', (call) => toThread(call, threadOf(call)))
  api.workspace.get('/plugins/email/mail/threads/:threadId/bodies', 'plugin.read', (call) =>
    threadOf(call).messages.map(({ id: messageId, body, contentType, fullBody, fullContentType }) => ({
      messageId,
      body,
      contentType,
      fullBody,
      fullContentType,
    })),
  )

  const act = (thread: ThreadRow, action: MailThreadAction, destinationFolderId: string | undefined) => {
    if (action in CHANGES) return Object.assign(thread, CHANGES[action as keyof typeof CHANGES])
    if (action in READING) {
      const isRead = READING[action as keyof typeof READING]
      // Reading marks every message, but marking as unread touches only the last one, so the
      // thread counts as unread without its whole history doing so.
      for (const message of isRead ? thread.messages : thread.messages.slice(-1)) message.isRead = isRead
      return thread
    }
    // Remembered before the folder is overwritten. Archiving from the inbox stores the inbox here;
    // 'restore' goes back there and stores the archive in turn, so a second restore returns to the
    // archive. A thread that was never moved is restored to the inbox.
    const formerFolderId = thread.folderId
    const folderId =
      action === 'move'
        ? destinationFolderId
        : action === 'restore'
          ? (thread.formerFolderId ?? folderNamed(cloud, thread.accountId, 'inbox').id)
          : folderNamed(cloud, thread.accountId, MOVES[action as keyof typeof MOVES]).id
    // Also catches a move without a destination: the empty id finds no folder, and undefined
    // differs from the thread's account.
    if (mailFolders(cloud).get(folderId ?? '')?.accountId !== thread.accountId)
      throw new Refusal(400, 'INVALID_REQUEST_BODY', 'The folder belongs to another mailbox.')
    return Object.assign(thread, { folderId, formerFolderId })
  }
  api.workspace.post('/plugins/email/mail/threads/actions', 'plugin.configure', (call) => {
    const order = fieldsOf<{ threadIds: string[]; action: MailThreadAction; destinationFolderId: string }>(call.body, {
      threadIds: 'texts',
      action: ACTIONS,
      destinationFolderId: 'text?',
    })
    const { threadIds = [], action, destinationFolderId } = order
    if (!action || !threadIds.length)
      throw new Refusal(400, 'INVALID_REQUEST_BODY', 'Name conversations and an action.')
    // All threads are looked up before the first one changes, so an id that is refused stops the
    // order while everything is still untouched.
    const threads = threadIds.map((id) => threadOf(call, id))
    for (const thread of threads) act(thread, action, destinationFolderId)
    return { unreadCounts: Object.fromEntries(threads.map((thread) => [thread.id, unreadOf(thread)])) }
  })
  api.workspace.put('/plugins/email/mail/threads/:threadId/link', 'plugin.configure', (call) => {
    const thread = threadOf(call)
    const project = projectOf(call, requiredText(call.body, 'primaryProjectId'))
    const { referenceProjectIds = [] } = fieldsOf<ThreadRow>(call.body, { referenceProjectIds: 'texts' })
    // The references are replaced, not merged: leaving them out of the request empties the list.
    Object.assign(thread, { projectId: project.id, referenceProjectIds })
    const candidates = candidatesOf(call, thread)
    const autoLinkCandidate = candidates.length ? { accountId: thread.accountId, candidates } : null
    return { ...toThread(call, thread), autoLinkCandidate }
  })

  api.workspace.get('/plugins/email/mail/threads/:threadId/messages/:messageId/image', 'plugin.read', (call) => {
    const { messages } = threadOf(call)
    const { source = '' } = call.query
    const message = messages.find(({ id }) => id === call.params['messageId'])
    // An image is served only if its source occurs in the message. The empty source needs its own
    // test, since every body includes it.
    if (!message?.body.includes(source) || !source) throw new Refusal(404, 'MAIL_IMAGE_NOT_FOUND', 'No such image.')
    // The picture is painted from the hash of its source, and nothing is fetched. The same source
    // gives the same picture each time: bytes from 0 to 255 make it 240 to 495 wide and 120 to 248
    // high, and halving the colour bytes keeps that colour dark.
    const [red = 0, green = 0, blue = 0, width = 0, height = 0] = createHash('md5').update(source).digest()
    const picture = paint(240 + width, 120 + Math.round(height / 2), [200, 210, 230], [red / 2, green / 2, blue / 2])
    call.response.type('png').send(picture)
    // The response has been sent by hand, so this value is returned in place of a result.
    return answered
  })

  const attachmentOf = (call: WorkspaceCall) => {
    const row = mailAttachments(cloud).get(call.params['attachmentId'] ?? '')
    // The lookup goes by the attachment's id alone, so its thread must match the one in the path.
    // A missing row fails the same comparison.
    if (row?.threadId !== threadOf(call).id) throw new Refusal(404, 'MAIL_ATTACHMENT_NOT_FOUND', 'No such attachment.')
    return row
  }
  api.workspace.get('/plugins/email/mail/threads/:threadId/attachments', 'plugin.read', (call) => {
    const { id } = threadOf(call)
    return mailAttachments(cloud)
      .filter(({ threadId }) => threadId === id)
      .map(({ threadId: _t, fileId: _f, ...attachment }) => attachment)
  })
  api.workspace.get('/plugins/email/mail/threads/:threadId/attachments/:attachmentId/download', 'plugin.read', (call) =>
    sendFile(cloud, call.response, attachmentOf(call).fileId),
  )
  api.workspace.post(
    '/plugins/email/mail/threads/:threadId/attachments/:attachmentId/documents',
    'plugin.configure',
    (call) => {
      const attachment = attachmentOf(call)
      const project = projectOf(call, requiredText(call.body, 'projectId'))
      const file = files(cloud).get(attachment.fileId)!
      // Text files become the document's content. Others get an empty content with `extracted`
      // false and are reached through the file reference.
      const isText = file.type.startsWith('text/')
      const filed = documents(cloud).get(attachment.documentId ?? '')
      // Somebody else may have filed it where the caller sees nothing.
      if (!filed || !roleIn(cloud, filed, call.user.id)) attachment.documentId = null
      // Filing again returns the document already made, as long as the caller has a role in it.
      // Otherwise a new one is created in the asked project with the caller as owner, and the
      // attachment points to that from then on.
      attachment.documentId ??= addDocument(cloud, {
        contextType: 'project',
        contextId: project.id,
        projectId: project.id,
        workspaceId: call.workspace.id,
        ownerId: call.user.id,
        title: attachment.name,
        docType: 'reference',
        tags: ['mail-attachment'],
        content: isText ? file.bytes.toString('utf8') : '',
        source: { fileId: file.id, extracted: isText },
      }).id
      return { documentId: attachment.documentId }
    },
  )
  // Access goes by the document here, not by the mail thread the file came from.
  api.workspace.get('/plugins/email/mail/documents/:documentId/attachment', 'document.read', (call) => {
    return sendFile(cloud, call.response, documentOf(call).source?.fileId)
  })
}
export default routes
