/*
 * Defines how mailboxes, folders, conversations and attachments are stored, and decides who may
 * read them. Rows hold more than the program may see, so the functions that build answers strip or
 * derive fields on the way out. Access hangs on the mailbox alone: a conversation, draft or
 * attachment is readable when the mailbox it leads back to is. Handlers should therefore fetch
 * rows through the functions that take a call, since the bare tables check nothing.
 */
import type {
  MailAccount,
  MailAgentGrant,
  MailAttachment,
  MailFolder,
  MailMessage,
  MailMessageBody,
  MailPerson,
  MailPreferences,
  MailThread,
} from '../../renderer/api/mail-records.ts'
import { Refusal, type Call, type WorkspaceCall } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { projects, seesProject } from '../projects/projects.ts'
import { now, rowOf, rowsOf, textOf } from '../server/input.ts'
import type { Table } from '../server/table.ts'

/**
 * Workspace, owner and grants belong to the cloud and are taken off by toMailAccount before a
 * mailbox is shown.
 */
export interface MailAccountRow extends MailAccount {
  workspaceId: string
  /** Who connected it. */
  ownerId: string
  grants: { agentId: string; permissions: MailAgentGrant['permissions']; profileCurrent: boolean }[]
}
export interface FolderRow extends Pick<MailFolder, 'id' | 'displayName' | 'depth' | 'wellKnownName'> {
  workspaceId: string
  accountId: string
}
/**
 * Head and body of a message in one row. Whether it has attachments is not stored, because
 * toThread works that out from the attachment table.
 */
export type MessageRow = Omit<MailMessage, 'hasAttachments'> & Omit<MailMessageBody, 'messageId'>
export interface ThreadRow extends Pick<MailThread, 'id' | 'subject' | 'isPinned' | 'importance' | 'followUpStatus'> {
  workspaceId: string
  accountId: string
  folderId: string
  /** Where it lay before it was thrown away. */
  formerFolderId: string | null
  projectId: string | null
  referenceProjectIds: string[]
  messages: MessageRow[]
}
/**
 * Has no mailbox id of its own; access to it is found through the conversation.
 */
export interface AttachmentRow extends MailAttachment {
  threadId: string
  fileId: string
}

export const mailAccounts = (cloud: Cloud) => cloud.table<MailAccountRow>('mailAccounts')
export const mailFolders = (cloud: Cloud) => cloud.table<FolderRow>('mailFolders')
export const mailThreads = (cloud: Cloud) => cloud.table<ThreadRow>('mailThreads')
export const mailAttachments = (cloud: Cloud) => cloud.table<AttachmentRow>('mailAttachments')
/** Under `user workspace`. */
const preferences = (cloud: Cloud) => cloud.table<MailPreferences & { id: string }>('mailPreferences')

const DEFAULT_PREFERENCES: MailPreferences = {
  defaultAccountId: null,
  undoSendSeconds: 10,
  remoteImages: 'ask',
  density: 'compact',
  notificationsEnabled: true,
  autoMarkRead: false,
  trustedImageSenders: [],
}

/**
 * Preferences belong to one person in one workspace, so the same user has separate ones elsewhere.
 * The first read stores the defaults.
 */
export function preferencesOf({ cloud, user, workspace }: WorkspaceCall) {
  const id = `${user.id} ${workspace.id}`
  // The defaults are cloned because they contain a list: a shared one would let a sender trusted
  // by one user be trusted for everybody.
  return preferences(cloud).get(id) ?? preferences(cloud).add({ id, ...structuredClone(DEFAULT_PREFERENCES) })
}

export const toMailAccount = ({ workspaceId: _w, ownerId: _o, grants: _g, ...account }: MailAccountRow): MailAccount =>
  account

/**
 * The keys are the stable names that code looks folders up by, and only the values are shown. Both
 * languages need the same keys, or a mailbox created in one of them would lack a folder.
 */
const FOLDERS = {
  en: {
    inbox: 'Inbox',
    drafts: 'Drafts',
    sentitems: 'Sent',
    archive: 'Archive',
    junkemail: 'Junk',
    deleteditems: 'Bin',
  },
  fr: {
    inbox: 'Boîte de réception',
    drafts: 'Brouillons',
    sentitems: 'Envoyés',
    archive: 'Archives',
    junkemail: 'Indésirables',
    deleteditems: 'Corbeille',
  },
}
export type WellKnownFolder = keyof (typeof FOLDERS)['en']

type NewAccount = Pick<MailAccountRow, 'workspaceId' | 'ownerId' | 'email' | 'provider'> & Partial<MailAccountRow>

/** A mailbox comes with its folders. */
export function addMailAccount(cloud: Cloud, fields: NewAccount, language: 'en' | 'fr'): MailAccountRow {
  // Given fields come last and replace the defaults. The mailbox is added before its folders
  // because they need its id.
  const account = mailAccounts(cloud).add({
    displayName: '',
    mailboxType: 'personal',
    connectionMode: 'individual',
    needsAttention: false,
    lastSyncedAt: now(),
    signatureText: '',
    grants: [],
    ...fields,
  })
  for (const [wellKnownName, displayName] of Object.entries(FOLDERS[language]))
    mailFolders(cloud).add({
      workspaceId: account.workspaceId,
      accountId: account.id,
      displayName,
      depth: 0,
      wellKnownName,
    })
  return account
}

/**
 * Works in either language, as "sentitems" finds the folder shown as "Sent" or "Envoyés". It
 * relies on the mailbox having been made by addMailAccount, which creates each well-known folder.
 */
export const folderNamed = (cloud: Cloud, accountId: string, name: WellKnownFolder) =>
  mailFolders(cloud).find((folder) => folder.accountId === accountId && folder.wellKnownName === name)!

export const unreadOf = ({ messages }: ThreadRow) => messages.filter(({ isRead }) => !isRead).length
/**
 * Takes the last message in the list, not the one with the latest date, so messages have to be
 * appended in order of time. A conversation without messages gives an empty text, which toThread
 * turns into null.
 */
export const lastMessageAt = ({ messages }: ThreadRow) => messages.at(-1)?.receivedAt ?? messages.at(-1)?.sentAt ?? ''

const sameText = (one: string | undefined, other: string) => one?.toLowerCase() === other.toLowerCase()

/**
 * Senders and the To and Cc recipients, in order of appearance; blind copies are left out so that
 * the list does not reveal them.
 */
export function participantsOf({ messages }: ThreadRow): MailPerson[] {
  const all = messages.flatMap(({ sender, recipients }) => [sender, ...(recipients.to ?? []), ...(recipients.cc ?? [])])
  const known = all.filter((person): person is MailPerson => Boolean(person.email))
  return known.filter(({ email }, at) => known.findIndex((person) => sameText(person.email, email)) === at)
}

/**
 * Builds the conversation as one user may see it. Message bodies are taken out here, so a list of
 * conversations stays small.
 */
export function toThread({ cloud, user }: Call, row: ThreadRow): MailThread {
  const own = mailAttachments(cloud).filter(({ threadId }) => threadId === row.id)
  // A project that the user may not see is reported as none, although the conversation is linked
  // to it.
  const project = seesProject(cloud, user.id, row.projectId) ? projects(cloud).get(row.projectId ?? '') : undefined
  const { id, subject, isPinned, importance, followUpStatus } = row
  return {
    id,
    subject,
    isPinned,
    importance,
    followUpStatus,
    account: { email: mailAccounts(cloud).get(row.accountId)?.email ?? '' },
    participants: participantsOf(row),
    messages: row.messages.map(({ body: _b, contentType: _c, fullBody: _f, fullContentType: _t, ...message }) => ({
      ...message,
      hasAttachments: own.some(({ messageId }) => messageId === message.id),
    })),
    lastMessageAt: lastMessageAt(row) || null,
    unreadCount: unreadOf(row),
    hasAttachments: own.length > 0,
    primaryProject: project ? { id: project.id, name: project.name } : null,
    referenceProjects: row.referenceProjectIds.map((projectId) => ({ id: projectId })),
  }
}

/**
 * A reference counts as much as the main project, so a conversation can be linked to several
 * projects and turns up in the mail export of each.
 */
export const isLinked = ({ projectId, referenceProjectIds }: ThreadRow, to: string) =>
  projectId === to || referenceProjectIds.includes(to)

/** A shared mailbox is for the whole workspace, a personal one for its owner alone: nobody else learns of it. */
const isSeen = ({ user }: Call, { mailboxType, ownerId }: MailAccountRow) =>
  mailboxType === 'shared' || ownerId === user.id

/** The mailboxes of the workspace that the caller may read. */
export const accountsFor = (call: WorkspaceCall) =>
  rowsOf(call, mailAccounts(call.cloud)).filter((account) => isSeen(call, account))

/** A mailbox that the call names. */
export function accountOf(call: WorkspaceCall, id: unknown): MailAccountRow {
  const account = rowOf(call, mailAccounts(call.cloud), textOf(id), 'MAIL_ACCOUNT_NOT_FOUND')
  // Answers 404 with the code of a missing mailbox, so the refusal does not tell that the mailbox
  // exists.
  if (!isSeen(call, account)) throw new Refusal(404, 'MAIL_ACCOUNT_NOT_FOUND', 'No such mailbox.')
  return account
}

/** What belongs to a mailbox, or to a conversation in one. */
type OfMailbox = { id: string; workspaceId: string } & ({ accountId: string } | { threadId: string })

function isReadable(call: WorkspaceCall, row: OfMailbox) {
  // A row that names its mailbox is judged by that, even if it names a conversation too, as a
  // draft can. Others go by way of their conversation; if that or the mailbox is gone, the row
  // counts as unreadable.
  const accountId = 'accountId' in row ? row.accountId : mailThreads(call.cloud).get(row.threadId)?.accountId
  const account = mailAccounts(call.cloud).get(accountId ?? '')
  return account !== undefined && isSeen(call, account)
}

/** The rows of the workspace that lie in mailboxes which the caller may read. */
export const mailRowsOf = <Row extends OfMailbox>(call: WorkspaceCall, table: Table<Row>) =>
  rowsOf(call, table).filter((row) => isReadable(call, row))

/**
 * Fetches one row for a handler, first within the workspace, then by its mailbox. The caller's
 * code is used for both refusals, so they look alike from outside.
 */
export function mailRowOf<Row extends OfMailbox>(
  call: WorkspaceCall,
  table: Table<Row>,
  id: string | undefined,
  code: string,
): Row {
  const row = rowOf(call, table, id, code)
  if (!isReadable(call, row)) throw new Refusal(404, code, 'There is no such thing in this workspace.')
  return row
}

/**
 * Takes the conversation from the path of the call unless an id is handed in, which serves calls
 * that name their conversations elsewhere.
 */
export const threadOf = (call: WorkspaceCall, id = call.params['threadId']): ThreadRow =>
  mailRowOf(call, mailThreads(call.cloud), id, 'MAIL_THREAD_NOT_FOUND')
