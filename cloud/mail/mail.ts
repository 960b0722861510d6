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
import { Refusal, type WorkspaceCall } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { projects } from '../projects/projects.ts'
import { now } from '../server/input.ts'

export interface MailAccountRow extends MailAccount {
  workspaceId: string
  grants: { agentId: string; permissions: MailAgentGrant['permissions']; profileCurrent: boolean }[]
}
export interface FolderRow extends Pick<MailFolder, 'id' | 'displayName' | 'depth' | 'wellKnownName'> {
  workspaceId: string
  accountId: string
}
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

export function preferencesOf({ cloud, user, workspace }: WorkspaceCall) {
  const id = `${user.id} ${workspace.id}`
  return preferences(cloud).get(id) ?? preferences(cloud).add({ id, ...structuredClone(DEFAULT_PREFERENCES) })
}

export const toMailAccount = ({ workspaceId: _w, grants: _g, ...account }: MailAccountRow): MailAccount => account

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

type NewAccount = Pick<MailAccountRow, 'workspaceId' | 'email' | 'provider'> & Partial<MailAccountRow>

/** A mailbox comes with its folders. */
export function addMailAccount(cloud: Cloud, fields: NewAccount, language: 'en' | 'fr'): MailAccountRow {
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

export const folderNamed = (cloud: Cloud, accountId: string, name: WellKnownFolder) =>
  mailFolders(cloud).find((folder) => folder.accountId === accountId && folder.wellKnownName === name)!

export const unreadOf = ({ messages }: ThreadRow) => messages.filter(({ isRead }) => !isRead).length
export const lastMessageAt = ({ messages }: ThreadRow) => messages.at(-1)?.receivedAt ?? messages.at(-1)?.sentAt ?? ''

const sameText = (one: string | undefined, other: string) => one?.toLowerCase() === other.toLowerCase()

export function participantsOf({ messages }: ThreadRow): MailPerson[] {
  const all = messages.flatMap(({ sender, recipients }) => [sender, ...(recipients.to ?? []), ...(recipients.cc ?? [])])
  const known = all.filter((person): person is MailPerson => Boolean(person.email))
  return known.filter(({ email }, at) => known.findIndex((person) => sameText(person.email, email)) === at)
}

export function toThread(cloud: Cloud, row: ThreadRow): MailThread {
  const own = mailAttachments(cloud).filter(({ threadId }) => threadId === row.id)
  const project = projects(cloud).get(row.projectId ?? '')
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

export const isLinked = ({ projectId, referenceProjectIds }: ThreadRow, to: string) =>
  projectId === to || referenceProjectIds.includes(to)

/** A mailbox of the workspace that the call names. */
export function accountOf({ cloud, workspace }: WorkspaceCall, id: unknown): MailAccountRow {
  const account = typeof id === 'string' ? mailAccounts(cloud).get(id) : undefined
  if (account?.workspaceId !== workspace.id) throw new Refusal(404, 'MAIL_ACCOUNT_NOT_FOUND', 'No such mailbox.')
  return account
}

export function threadOf({ cloud, workspace, params }: WorkspaceCall): ThreadRow {
  const thread = mailThreads(cloud).get(params['threadId'] ?? '')
  if (thread?.workspaceId !== workspace.id) throw new Refusal(404, 'MAIL_THREAD_NOT_FOUND', 'No such conversation.')
  return thread
}
