/*
 * Covers the life of a mail draft: made or fetched, saved, given attachments, and then discarded
 * or put in the outbox, where the item can be read, cancelled or retried. Reply templates are kept
 * here too. Drafts that may already hold writing go through readDraft, which refuses a reply it
 * can't rely on, because a later save sends the draft's content back. Each save needs the revision
 * last received, so the caller must take it over from reply to reply.
 */
import { call, callJson, callList, form, given, query } from './client.ts'
import type { MailDraft, MailDraftAttachment, MailReplyMode, MailOutboxItem } from './mail-records.ts'
import { mailApiPath } from './mail.ts'
import { unexpected } from './sound-replies.ts'

/** Where nothing was written yet, a cloud may send nothing. */
const UNWRITTEN = { to: [], cc: [], bcc: [], subject: '', bodyText: '', attachments: [] }

/** A draft to write on is saved as a whole: what can't be read is no empty one, nor is one without its revision. */
async function readDraft(...[method, address, fallback, options]: Parameters<typeof callJson>) {
  // The caller's options are spread first, so a body can be added but the checks after it can't be
  // loosened. A field marked with `?` may be missing and is then filled from UNWRITTEN; one that
  // is there in the wrong form is not taken for an empty one.
  const draft = await callJson<MailDraft>(method, address, fallback, {
    ...options,
    lists: ['to?', 'cc?', 'bcc?', 'attachments?'],
    texts: ['subject?', 'bodyText?'],
    plain: UNWRITTEN,
    isSavedWhole: true,
  })
  if (typeof draft.revision !== 'number') throw unexpected(fallback)
  return draft
}

export const createMailDraft = (org: string, ws: string, accountId: string, projectId: string) =>
  callJson<MailDraft>('POST', mailApiPath(org, ws)`/drafts`, 'mail.draftLoadError', {
    json: { accountId, projectId },
    plain: UNWRITTEN,
  })

/** The thread's draft for that kind of answer, made when there is none. */
export const createMailReplyDraft = (
  org: string,
  ws: string,
  threadId: string,
  projectId: string,
  mode: MailReplyMode,
) =>
  readDraft('POST', mailApiPath(org, ws)`/threads/${threadId}/drafts`, 'mail.draftLoadError', {
    json: { projectId, mode },
  })

export const getMailDraft = (org: string, ws: string, draftId: string) =>
  readDraft('GET', mailApiPath(org, ws)`/drafts/${draftId}`, 'mail.draftLoadError')

/**
 * Both ids are required and go through URLSearchParams, which escapes them for the address.
 */
export const listMailDrafts = (org: string, ws: string, accountId: string, projectId: string) =>
  callList<MailDraft>(
    'GET',
    mailApiPath(org, ws)`/drafts` + `?${new URLSearchParams({ accountId, projectId })}`,
    'mail.draftsLoadError',
    { plain: UNWRITTEN },
  )

export const duplicateMailDraft = (org: string, ws: string, draftId: string) =>
  callJson<MailDraft>('POST', mailApiPath(org, ws)`/drafts/${draftId}/duplicate`, 'mail.draftDuplicateError', {
    plain: UNWRITTEN,
  })

/**
 * The revision and the three lists of recipients are required even when only the subject changed:
 * the revision says what the save is based on, and the lists are mapped without a check, so a
 * missing one would throw.
 */
type MailDraftContent = Pick<MailDraft, 'revision' | 'to' | 'cc' | 'bcc'> & Partial<MailDraft>
/**
 * A draft is read with plain addresses but saved with objects, so `['x']` goes out as `[{ email:
 * 'x' }]`, and an empty list stays empty.
 */
const people = (addresses: string[]) => addresses.map((email) => ({ email }))

/**
 * The mapped lists must come after the spread, as the later key wins; the other way round the
 * plain addresses would be sent.
 */
export const saveMailDraft = (org: string, ws: string, draftId: string, content: MailDraftContent) =>
  callJson<MailDraft>('PUT', mailApiPath(org, ws)`/drafts/${draftId}`, 'mail.draftSaveError', {
    json: { ...content, to: people(content.to), cc: people(content.cc), bcc: people(content.bcc) },
  })

/** The draft was also changed at the provider: one of the two stays. */
export const resolveMailDraftConflict = (
  org: string,
  ws: string,
  draftId: string,
  decision: 'keepLocal' | 'useRemote',
) =>
  readDraft('PUT', mailApiPath(org, ws)`/drafts/${draftId}/conflict`, 'mail.draftConflictError', { json: { decision } })

export const uploadMailDraftAttachment = (org: string, ws: string, draftId: string, file: File) =>
  callJson<MailDraftAttachment>(
    'POST',
    mailApiPath(org, ws)`/drafts/${draftId}/attachments`,
    'mail.attachmentUploadError',
    {
      form: form({ file }),
    },
  )

/**
 * Sends only the document's id, so nothing is uploaded from here, unlike the file above.
 */
export const attachDocumentToMailDraft = (org: string, ws: string, draftId: string, documentId: string) =>
  callJson<MailDraftAttachment>(
    'POST',
    mailApiPath(org, ws)`/drafts/${draftId}/documents`,
    'mail.attachmentUploadError',
    {
      json: { documentId },
    },
  )

/**
 * Reads the answer of a DELETE, where discarding a draft doesn't: taking an attachment off can
 * change the draft's sync status, which comes back here.
 */
export const removeMailDraftAttachment = (org: string, ws: string, draftId: string, attachmentId: string) =>
  callJson<Pick<MailDraftAttachment, 'draftSyncStatus'>>(
    'DELETE',
    mailApiPath(org, ws)`/drafts/${draftId}/attachments/${attachmentId}`,
    'mail.attachmentRemoveError',
  )

export const discardMailDraft = (org: string, ws: string, draftId: string) =>
  call('DELETE', mailApiPath(org, ws)`/drafts/${draftId}`, 'mail.draftDiscardError')

/** Queues the draft. A send whose answer was lost is asked for again under the same key, and stays one. */
export const sendMailDraft = (
  org: string,
  ws: string,
  draftId: string,
  idempotencyKey: string,
  scheduledFor?: string | null,
) =>
  callJson<MailOutboxItem>('POST', mailApiPath(org, ws)`/outbox`, 'mail.sendError', {
    json: { draftId, idempotencyKey, ...given({ scheduledFor }) },
  })

/**
 * Takes the id of the outbox item that sendMailDraft answered with, not the draft's. The item
 * names its draft in `draftId`. As sending only names the draft, the writing has to be saved
 * before it is queued.
 */
export const getMailOutboxItem = (org: string, ws: string, outboxId: string) =>
  callJson<MailOutboxItem>('GET', mailApiPath(org, ws)`/outbox/${outboxId}`, 'mail.sendError')

/**
 * Though a DELETE, it answers with the item, so read its status to learn whether it is `cancelled`
 * or was sent after all.
 */
export const cancelMailOutboxItem = (org: string, ws: string, outboxId: string) =>
  callJson<MailOutboxItem>('DELETE', mailApiPath(org, ws)`/outbox/${outboxId}`, 'mail.sendError')

export const retryMailOutboxItem = (org: string, ws: string, outboxId: string) =>
  callJson<MailOutboxItem>('POST', mailApiPath(org, ws)`/outbox/${outboxId}/retry`, 'mail.sendError')

export interface MailReplyTemplate {
  id: string
  name: string
  subject: string
  bodyText: string
  /** Empty: the body is made of its text. */
  bodyJson: string
  category: string
  projectId?: string | null
}

/**
 * Without a project id the list is asked for without that filter. A template's own `projectId` may
 * be absent or null, so not each one belongs to a project.
 */
export const listMailReplyTemplates = (org: string, ws: string, projectId?: string) =>
  callList<MailReplyTemplate>(
    'GET',
    mailApiPath(org, ws)`/reply-templates` + query({ projectId }),
    'mail.caseManagement.loadError',
  )

export const createMailReplyTemplate = (org: string, ws: string, template: Omit<MailReplyTemplate, 'id'>) =>
  callJson<MailReplyTemplate>('POST', mailApiPath(org, ws)`/reply-templates`, 'mail.caseManagement.saveError', {
    json: template,
  })

/**
 * The template is picked by the id in the path; the changes need hold only the fields that differ.
 */
export const updateMailReplyTemplate = (
  org: string,
  ws: string,
  templateId: string,
  changes: Partial<MailReplyTemplate>,
) =>
  callJson<MailReplyTemplate>(
    'PATCH',
    mailApiPath(org, ws)`/reply-templates/${templateId}`,
    'mail.caseManagement.saveError',
    { json: changes },
  )

export const deleteMailReplyTemplate = (org: string, ws: string, templateId: string) =>
  call('DELETE', mailApiPath(org, ws)`/reply-templates/${templateId}`, 'mail.caseManagement.deleteError')
