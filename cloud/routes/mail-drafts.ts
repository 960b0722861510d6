/*
 * Manages mail drafts, their attachments, the outbox that sends them, and reply templates. A draft
 * is edited in place under a revision number, and a draft with a live send refuses changes.
 * Sending adds an outbox item that refers to the draft by id; the item's status then decides
 * whether it can be cancelled or retried. Handlers that depend on the state of a send call
 * settleOutbox before they read the outbox or list the drafts.
 */
import type { MailReplyTemplate } from '../../renderer/api/mail-drafts.ts'
import type { MailPerson } from '../../renderer/api/mail-records.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { files, readForm, storeFile } from '../server/files.ts'
import { bare, fieldsOf, newestBy, now, rowOf, rowsOf, textOf } from '../server/input.ts'
import {
  addDraft,
  drafts,
  liveSendOf,
  outbox,
  replyTemplates,
  settleOutbox,
  toDraft,
  toOutboxItem,
  type DraftRow,
} from '../mail/mail-drafts.ts'
import { accountOf, mailRowOf, mailRowsOf, preferencesOf, threadOf } from '../mail/mail.ts'
import { projectOf } from '../projects/projects.ts'
import { documentOf } from './documents.ts'

const MODES = ['reply', 'replyAll', 'forward'] as const

/**
 * Tells "not given" from "given but empty": anything but an array yields undefined, so the caller
 * keeps the stored list, while an empty array clears it. Entries that are null or have no email
 * are dropped, because flatMap flattens the [] that stands in for them.
 */
const addressesIn = (people: unknown) =>
  Array.isArray(people)
    ? people.flatMap((person: Partial<MailPerson> | null) => textOf(person?.email) || [])
    : undefined

const routes: Routes = (api, cloud) => {
  // The id can be passed in because the outbox route finds it in the body instead of the path.
  const draftOf = (call: WorkspaceCall, id = call.params['draftId']) =>
    mailRowOf(call, drafts(cloud), id, 'MAIL_DRAFT_NOT_FOUND')
  /** Nobody changes what is on its way. */
  const editable = (call: WorkspaceCall) => {
    const draft = draftOf(call)
    if (liveSendOf(cloud, draft.id)) throw new Refusal(409, 'MAIL_DRAFT_SENDING', 'The draft is being sent.')
    return draft
  }

  api.workspace.get('/plugins/email/mail/drafts', 'plugin.read', (call) => {
    // Runs before the drafts are read, so that whatever it changes shows in this list.
    settleOutbox(cloud)
    const { accountId, projectId } = call.query
    // The account is needed in practice: left out, it is compared as undefined and matches no
    // draft that has one. The project is an optional filter.
    return mailRowsOf(call, drafts(cloud))
      .filter((draft) => draft.accountId === accountId && (!projectId || draft.projectId === projectId))
      .toSorted(newestBy('updatedAt'))
      .map(toDraft)
  })
  api.workspace.post('/plugins/email/mail/drafts', 'plugin.configure', (call) => {
    const { id: accountId } = accountOf(call, call.body['accountId'])
    const { id: projectId } = projectOf(call, requiredText(call.body, 'projectId'))
    return toDraft(addDraft(cloud, { workspaceId: call.workspace.id, accountId, projectId }))
  })
  api.workspace.post('/plugins/email/mail/threads/:threadId/drafts', 'plugin.configure', (call) => {
    const thread = threadOf(call)
    const { mode = 'reply' } = fieldsOf<{ mode: (typeof MODES)[number] }>(call.body, { mode: MODES })
    // A thread has one draft to reopen for each mode, so asking to reply twice returns the first
    // one. An existing draft is returned as it is, without taking over the project named in this
    // request.
    const known = drafts(cloud).find(({ threadId, actionMode }) => threadId === thread.id && actionMode === mode)
    const place = { workspaceId: call.workspace.id, accountId: thread.accountId, threadId: thread.id }
    const asked = textOf(call.body['projectId'])
    const projectId = asked ? projectOf(call, asked).id : null
    return toDraft(known ?? addDraft(cloud, { ...place, projectId, actionMode: mode }))
  })
  api.workspace.get('/plugins/email/mail/drafts/:draftId', 'plugin.read', (call) => toDraft(draftOf(call)))
  api.workspace.post('/plugins/email/mail/drafts/:draftId/duplicate', 'plugin.configure', (call) => {
    // The deep clone gives the copy its own recipient and attachment lists; with shared arrays, an
    // attachment pushed to one draft would appear in both. The copied attachments still point to
    // the same stored files.
    const { id: _, ...draft } = structuredClone(draftOf(call))
    return toDraft(addDraft(cloud, { ...draft, revision: 1, updatedAt: now(), remote: null, syncStatus: 'synced' }))
  })
  api.workspace.put('/plugins/email/mail/drafts/:draftId', 'plugin.configure', (call) => {
    const draft = editable(call)
    const { body } = call
    // The client sends the revision it loaded. If two clients both hold 4, the first save makes it
    // 5 and the second is refused, with 5 in the details so that it can reload. A request without
    // a revision is refused too.
    if (body['revision'] !== draft.revision)
      throw new Refusal(409, 'MAIL_DRAFT_REVISION_CONFLICT', 'Somebody saved a newer text.', {
        revision: draft.revision,
      })
    const { to, cc, bcc } = draft
    const text = fieldsOf<DraftRow>(body, {
      subject: 'text',
      bodyJson: 'text',
      bodyText: 'text',
      includeSignature: 'flag',
    })
    // Saving over a waiting remote version does not settle the matter: `remote` stays and the
    // status becomes 'conflict' until the conflict route below clears it.
    Object.assign(draft, text, {
      to: addressesIn(body['to']) ?? to,
      cc: addressesIn(body['cc']) ?? cc,
      bcc: addressesIn(body['bcc']) ?? bcc,
      revision: draft.revision + 1,
      updatedAt: now(),
      syncStatus: draft.remote ? 'conflict' : 'synced',
    })
    return toDraft(draft)
  })
  api.workspace.put('/plugins/email/mail/drafts/:draftId/conflict', 'plugin.configure', (call) => {
    const draft = editable(call)
    // Any decision other than 'useRemote' keeps the local text, since Object.assign skips a null
    // source. The literal comes last there, so its revision, time and status win over those fields
    // in the remote version. The higher revision makes saves based on the older one fail.
    const remote = call.body['decision'] === 'useRemote' ? draft.remote : null
    Object.assign(draft, remote, { remote: null, syncStatus: 'synced', revision: draft.revision + 1, updatedAt: now() })
    return toDraft(draft)
  })
  api.workspace.delete('/plugins/email/mail/drafts/:draftId', 'plugin.configure', (call) => {
    drafts(cloud).remove(editable(call).id)
  })

  // The file must be in the store already. The draft keeps the fileId, but the answer leaves it
  // out. Neither revision nor updatedAt moves, so a text the client is still editing can be saved
  // afterwards with the revision it holds.
  const attach = (draft: DraftRow, fileId: string) => {
    const file = files(cloud).get(fileId)!
    const attachment = { id: crypto.randomUUID(), name: file.name, size: file.bytes.length }
    draft.attachments.push({ ...attachment, fileId })
    return { ...attachment, draftSyncStatus: draft.syncStatus }
  }
  api.workspace.post('/plugins/email/mail/drafts/:draftId/attachments', 'plugin.configure', async (call) => {
    // Checked before the upload is read, so a draft on its way is refused without storing a file.
    const draft = editable(call)
    const file = await storeFile(cloud, (await readForm(call.request)).get('file'))
    return attach(draft, file.id)
  })
  api.workspace.post('/plugins/email/mail/drafts/:draftId/documents', 'plugin.configure', (call) => {
    const draft = editable(call)
    const document = documentOf(call, 'viewer', textOf(call.body['documentId']))
    const bytes = Buffer.from(document.content)
    // Slashes would read as folders in a file name: "Offer 1/2" becomes "Offer 1-2.md".
    const name = document.title.replaceAll('/', '-')
    const file = { name: `${name}.md`, type: 'text/markdown', bytes }
    // A document made from a file attaches that file, under the file's own name. Otherwise its
    // content is stored as a new Markdown file; the right side of ?? runs only in that case.
    return attach(draft, document.source?.fileId ?? files(cloud).add(file).id)
  })
  api.workspace.delete('/plugins/email/mail/drafts/:draftId/attachments/:attachmentId', 'plugin.configure', (call) => {
    const draft = editable(call)
    // An unknown id changes nothing and is no error. Only the entry goes; the stored file is left
    // alone.
    draft.attachments = draft.attachments.filter(({ id }) => id !== call.params['attachmentId'])
    return { draftSyncStatus: draft.syncStatus }
  })

  const sendOf = (call: WorkspaceCall) => {
    settleOutbox(cloud)
    return mailRowOf(call, outbox(cloud), call.params['outboxId'], 'MAIL_OUTBOX_ITEM_NOT_FOUND')
  }
  api.workspace.post('/plugins/email/mail/outbox', 'plugin.configure', (call) => {
    settleOutbox(cloud)
    const idempotencyKey = requiredText(call.body, 'idempotencyKey')
    // A repeated request gets the item its first attempt created. This has to come before the
    // check for a live send, or a client repeating its own request would be told that the draft is
    // on its way already.
    const known = mailRowsOf(call, outbox(cloud)).find((item) => item.idempotencyKey === idempotencyKey)
    if (known) return toOutboxItem(known)
    const draft = draftOf(call, requiredText(call.body, 'draftId'))
    if (liveSendOf(cloud, draft.id)) throw new Refusal(409, 'MAIL_SEND_IN_PROGRESS', 'The draft is on its way already.')
    if (![...draft.to, ...draft.cc, ...draft.bcc].length)
      throw new Refusal(400, 'INVALID_REQUEST_BODY', 'Nobody would get it.')
    const scheduledFor = textOf(call.body['scheduledFor']) || null
    const seconds = preferencesOf(call).undoSendSeconds
    // A scheduled mail is queued with no undo time. An unscheduled one with 10 undo seconds is
    // 'undoable' until 10 seconds from now; with 0 seconds it is queued at once.
    const item = outbox(cloud).add({
      workspaceId: call.workspace.id,
      accountId: draft.accountId,
      idempotencyKey,
      draftId: draft.id,
      scheduledFor,
      status: scheduledFor || !seconds ? 'queued' : 'undoable',
      undoUntil: scheduledFor ? null : new Date(Date.now() + seconds * 1000).toISOString(),
    })
    return toOutboxItem(item)
  })
  api.workspace.get('/plugins/email/mail/outbox/:outboxId', 'plugin.read', (call) => toOutboxItem(sendOf(call)))
  api.workspace.delete('/plugins/email/mail/outbox/:outboxId', 'plugin.configure', (call) => {
    const item = sendOf(call)
    if (item.status !== 'queued' && item.status !== 'undoable')
      throw new Refusal(409, 'MAIL_SEND_NOT_CANCELLABLE', `It is ${item.status}.`)
    // The item is kept, and so is its idempotency key: sending the draft again takes a new key, as
    // the old one returns this cancelled item.
    item.status = 'cancelled'
    return toOutboxItem(item)
  })
  api.workspace.post('/plugins/email/mail/outbox/:outboxId/retry', 'plugin.configure', (call) => {
    const item = sendOf(call)
    if (item.status !== 'failed') throw new Refusal(409, 'MAIL_SEND_NOT_FAILED', `It is ${item.status}.`)
    // The same item is used again, without its schedule and without a new undo period.
    Object.assign(item, { status: 'queued', lastError: null, scheduledFor: null })
    return toOutboxItem(item)
  })

  // The name is missing here because creating a template requires it, while changing one makes it
  // optional.
  const TEMPLATE = {
    subject: 'text',
    bodyText: 'text',
    bodyJson: 'text',
    category: 'text',
    projectId: 'text?',
  } as const
  const templateOf = (call: WorkspaceCall) =>
    rowOf(call, replyTemplates(cloud), call.params['templateId'], 'MAIL_TEMPLATE_NOT_FOUND')
  // Templates without a project are listed for every project; without a project in the query, all
  // of the workspace's templates are.
  api.workspace.get('/plugins/email/mail/reply-templates', 'plugin.read', (call) =>
    rowsOf(call, replyTemplates(cloud))
      .filter(({ projectId }) => !projectId || !call.query['projectId'] || projectId === call.query['projectId'])
      .toSorted((one, other) => one.name.localeCompare(other.name))
      .map(bare),
  )
  api.workspace.post('/plugins/email/mail/reply-templates', 'plugin.configure', (call) => {
    const name = requiredText(call.body, 'name')
    const empty = { subject: '', bodyText: '', bodyJson: '', category: 'general' }
    const fields = fieldsOf<MailReplyTemplate>(call.body, TEMPLATE)
    // Later spreads win: the defaults fill in what the body leaves out, and the checked name and
    // the workspace come last.
    return bare(replyTemplates(cloud).add({ ...empty, ...fields, name, workspaceId: call.workspace.id }))
  })
  api.workspace.patch('/plugins/email/mail/reply-templates/:templateId', 'plugin.configure', (call) => {
    const template = templateOf(call)
    const fields = fieldsOf<MailReplyTemplate>(call.body, { ...TEMPLATE, name: 'text' })
    return bare(Object.assign(template, fields))
  })
  api.workspace.delete('/plugins/email/mail/reply-templates/:templateId', 'plugin.configure', (call) => {
    replyTemplates(cloud).remove(templateOf(call).id)
  })
}
export default routes
