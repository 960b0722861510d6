/*
 * Stores drafts, reply templates and the outbox, and turns due outbox items into messages of a
 * conversation. An outbox item names its draft by id and holds none of the text, so the draft has
 * to stay until the send is over. Settling walks the items that are still live, leaves those that
 * must wait, marks those that cannot be sent as failed, and delivers the rest. Delivery appends
 * the message, copies the attachment rows and removes the draft.
 */
import type { MailDraft, MailOutboxItem, MailPerson } from '../../renderer/api/mail-records.ts'
import type { MailReplyTemplate } from '../../renderer/api/mail-drafts.ts'
import type { Cloud } from '../server/cloud.ts'
import { now } from '../server/input.ts'
import { folderNamed, mailAccounts, mailAttachments, mailThreads, type MessageRow } from './mail.ts'

type Content = Pick<MailDraft, 'to' | 'cc' | 'bcc' | 'subject' | 'bodyJson' | 'bodyText' | 'includeSignature'>

/**
 * Attachments carry a file id here, which toDraft strips together with the workspace and the
 * provider's differing copy before a draft goes out.
 */
export interface DraftRow extends Omit<MailDraft, 'attachments'> {
  workspaceId: string
  attachments: { id: string; name: string; size: number; fileId: string }[]
  /** What the provider holds instead, while the two differ. */
  remote: Pick<Content, 'subject' | 'bodyText' | 'bodyJson'> | null
}
export interface OutboxRow extends MailOutboxItem {
  /** When the provider at last says whether it took the mail. */
  answersAt?: number
  workspaceId: string
  accountId: string
  idempotencyKey: string
}

export const drafts = (cloud: Cloud) => cloud.table<DraftRow>('mailDrafts')
export const outbox = (cloud: Cloud) => cloud.table<OutboxRow>('mailOutbox')
export const replyTemplates = (cloud: Cloud) =>
  cloud.table<MailReplyTemplate & { workspaceId: string }>('mailReplyTemplates')

export const toDraft = ({ workspaceId: _w, remote: _r, attachments, ...draft }: DraftRow): MailDraft => ({
  ...draft,
  attachments: attachments.map(({ fileId: _, ...attachment }) => attachment),
})
/**
 * Drops what only the cloud needs, among it the idempotency key and the time at which a slow
 * provider answers.
 */
export const toOutboxItem = ({
  workspaceId: _w,
  accountId: _a,
  idempotencyKey: _i,
  answersAt: _n,
  ...item
}: OutboxRow): MailOutboxItem => item

type NewDraft = Pick<DraftRow, 'workspaceId' | 'accountId'> & Partial<DraftRow>

/**
 * The given fields are spread last, so they win over each default; a caller must name at least the
 * workspace and the mailbox.
 */
export const addDraft = (cloud: Cloud, fields: NewDraft): DraftRow =>
  drafts(cloud).add({
    revision: 1,
    to: [],
    cc: [],
    bcc: [],
    subject: '',
    bodyJson: '',
    bodyText: '',
    includeSignature: true,
    attachments: [],
    syncStatus: 'synced',
    updatedAt: now(),
    remote: null,
    ...fields,
  })

const asPeople = (addresses: string[]): MailPerson[] => addresses.map((email) => ({ email }))

/**
 * Covers both kinds of quotes too, so the result also fits inside an attribute. Each character
 * becomes its numeric entity, "<" the one with the code 60.
 */
const escapeHtml = (text: string) => text.replace(/[&<>"']/g, (char) => `&#${char.charCodeAt(0)};`)

/** What somebody forwards stands below their own words, after who wrote it and when. */
function withForwarded(words: string, { sender, sentAt, receivedAt, subject, body, contentType }: MessageRow) {
  const head = [`${sender.name} <${sender.email}>`, receivedAt ?? sentAt, subject].join('\n')
  // The forwarded body decides the format of the whole mail: text stays text, while HTML turns the
  // sender's own words into HTML as well.
  if (contentType !== 'html') return { body: `${words}\n\n${head}\n\n${body}`, contentType }
  // Escaping comes before the line breaks go in; the other way round the break tags would be
  // escaped too and show up as text.
  const lines = escapeHtml(`${words}\n\n${head}`).replaceAll('\n', '<br>')
  return { body: `<p>${lines}</p>${body}`, contentType }
}

/** Puts what a draft says into its conversation, or begins one, and lets the draft go. */
function deliver(cloud: Cloud, draft: DraftRow) {
  // Precondition: the mailbox of the draft still exists, as its name, address and signature go
  // into the message.
  const account = mailAccounts(cloud).get(draft.accountId)!
  const answered = mailThreads(cloud).get(draft.threadId ?? '')
  const isForward = draft.actionMode === 'forward'
  // Only the last message of the conversation is forwarded, not the whole exchange.
  const forwarded = isForward ? answered?.messages.at(-1) : undefined
  const signature = draft.includeSignature && account.signatureText ? `\n\n${account.signatureText}` : ''
  const words = draft.bodyText + signature
  // There is no receiving time on a sent message, so lastMessageAt falls back to sentAt for it.
  // The preview is cut from the draft's text alone and leaves out signature and forwarded mail.
  const message: MessageRow = {
    id: crypto.randomUUID(),
    subject: draft.subject || answered?.subject || '',
    sender: { name: account.displayName, email: account.email },
    recipients: { to: asPeople(draft.to), cc: asPeople(draft.cc), bcc: asPeople(draft.bcc) },
    sentAt: now(),
    preview: draft.bodyText.slice(0, 160),
    isRead: true,
    ...(forwarded ? withForwarded(words, forwarded) : { body: words, contentType: 'text' }),
  }
  // A reply joins the conversation it answers, which stays in its folder. A forward, or a draft
  // whose conversation cannot be found, begins a new one in the sent folder.
  const threadId =
    answered && !isForward
      ? answered.id
      : mailThreads(cloud).add({
          workspaceId: draft.workspaceId,
          accountId: draft.accountId,
          folderId: folderNamed(cloud, draft.accountId, 'sentitems').id,
          formerFolderId: null,
          subject: message.subject,
          projectId: draft.projectId ?? null,
          referenceProjectIds: [],
          isPinned: false,
          importance: 'normal',
          followUpStatus: 'notFlagged',
          messages: [],
        }).id
  mailThreads(cloud).get(threadId)!.messages.push(message)
  // A forwarded message brings its attachments along: they get new rows under the new message but
  // point to the same stored files.
  const files = mailAttachments(cloud).filter(({ messageId }) => messageId === forwarded?.id)
  for (const { name, size, fileId } of [...draft.attachments, ...files])
    mailAttachments(cloud).add({ threadId, messageId: message.id, name, size, fileId, documentId: null })
  drafts(cloud).remove(draft.id)
}

/**
 * The states in which a send is not over. Settling looks at these alone, so an item that was sent
 * or has failed is not picked up again.
 */
const LIVE: MailOutboxItem['status'][] = ['queued', 'undoable', 'needsVerification']

/** A provider that takes the mail and says nothing for a while. */
const SLOW_DOMAIN = '@slow-provider.test'
const SILENCE_MS = 12_000

/** Sends what is due. The outbox needs no clock: whoever looks at the mail comes by here first. */
export function settleOutbox(cloud: Cloud) {
  for (const item of outbox(cloud).filter(({ status }) => LIVE.includes(status))) {
    // An undoable item waits for the end of its undo time, any other for its scheduled time.
    // Without a time it is due at once.
    const due = item.status === 'undoable' ? item.undoUntil : item.scheduledFor
    const draft = drafts(cloud).get(item.draftId)
    if (due && Date.parse(due) > Date.now()) continue
    if (draft?.to.some((email) => email.endsWith(SLOW_DOMAIN))) {
      // Set on the first pass only; renewing it on each look would push the answer away for ever.
      // An item first seen at second 0 is skipped until second 12 and then goes on to delivery.
      item.answersAt ??= Date.now() + SILENCE_MS
      item.status = 'needsVerification'
      if (item.answersAt > Date.now()) continue
    }
    const unreachable = draft?.to.find((email) => email.endsWith('.invalid'))
    // A missing draft fails the item just as an unreachable address does, with the word "draft" in
    // place of the address. On failure an existing draft is kept, as only delivery removes it.
    if (!draft || unreachable) {
      Object.assign(item, { status: 'failed', lastError: `550 5.1.2 ${unreachable ?? 'draft'}: host not found` })
      continue
    }
    deliver(cloud, draft)
    item.status = 'sent'
  }
}

/** A send of the draft that is not over yet: there is never a second one beside it. */
export const liveSendOf = (cloud: Cloud, draftId: string) =>
  outbox(cloud).find((item) => item.draftId === draftId && LIVE.includes(item.status))
