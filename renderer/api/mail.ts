/*
 * Sends the requests for a workspace's mailboxes, folders, preferences, threads and attachments,
 * and fills gaps in the replies. mailApiPath builds the addresses; the functions then hand method,
 * address and the text key of the error to a helper of the client: callJson for one record,
 * callList for rows, download for a file. Threads take one more step, through fillThread, so that
 * their lists can be read without checks. Only getMailMessageImage goes to apiFetch directly,
 * because a refused request is an answer to it and not an error. No call depends on an earlier one
 * through anything kept here.
 */
import { apiFetch } from '../core/api-fetch.ts'
import { text } from '../core/i18n.ts'
import { callJson, callList, download, given, inMinutes, workspaceApiPath, path, query } from './client.ts'
import type {
  ImapSmtpConnectRequest,
  MailAccount,
  MailAccountHealth,
  MailAgentGrant,
  MailAttachment,
  MailFolder,
  MailMessage,
  MailMessageBody,
  MailPerson,
  MailPreferences,
  MailThread,
  MailThreadAction,
  MailThreadCounts,
  MailThreadLinkResult,
  MailThreadPage,
} from './mail-records.ts'
import { fillParts, filling } from './plain-parts.ts'
import { soundRows } from './sound-replies.ts'

/** An address below the mail part of the workspace's e-mail plugin. */
export const mailApiPath =
  (org: string, ws: string) =>
  (parts: TemplateStringsArray, ...segments: string[]) =>
    workspaceApiPath(org, ws)`/plugins/email/mail` + path(parts, ...segments)

/**
 * What is left undefined stays out of the address, so a plain mailbox needs none of these.
 */
export interface MailConnectOptions {
  mailboxType?: MailAccount['mailboxType']
  connectionMode?: MailAccount['connectionMode']
  mailboxEmail?: string
  loginHint?: string
}

/** The page of the provider on which the person lets the cloud read the mailbox. */
export async function getMailConnectUrl(
  org: string,
  ws: string,
  provider: 'gmail' | 'microsoft365',
  returnTo: string,
  { mailboxType, connectionMode, mailboxEmail, loginHint }: MailConnectOptions = {},
): Promise<string> {
  // The two addresses are tested before they are trimmed: '' is falsy and adds nothing, while ' '
  // passes and is sent as an empty value. The other two options go through given, as
  // URLSearchParams would write an undefined one out as the word "undefined".
  const asked = new URLSearchParams({
    provider,
    returnTo,
    ...given({ mailboxType, connectionMode }),
    // A blank address is sent all the same: the cloud says what is wrong with it.
    ...(mailboxEmail && { mailboxEmail: mailboxEmail.trim() }),
    ...(loginHint && { loginHint: loginHint.trim() }),
  })
  const { url } = await callJson<{ url: string }>(
    'GET',
    mailApiPath(org, ws)`/connect` + `?${asked}`,
    'mail.connectError',
  )
  return url
}

/** The cloud tries the servers before it keeps the mailbox. */
export const connectMailImapSmtp = (org: string, ws: string, settings: ImapSmtpConnectRequest) =>
  callJson<MailAccount>('POST', mailApiPath(org, ws)`/connect/imap-smtp`, 'mail.imap.connectError', {
    ...inMinutes(),
    json: settings,
  })

export const listMailAccounts = (org: string, ws: string) =>
  callList<MailAccount>('GET', mailApiPath(org, ws)`/accounts`, 'mail.accountsError')

/** The provider may still let the cloud in: then the person has to withdraw the right there. */
export const removeMailAccount = (org: string, ws: string, accountId: string) =>
  callJson<{ providerAccessRevoked: boolean }>(
    'DELETE',
    mailApiPath(org, ws)`/accounts/${accountId}`,
    'mail.accountRemoveError',
  )

/**
 * The three lists are named in plain for rows that come without them, so that a caller can go
 * through them right away.
 */
export const getMailHealth = (org: string, ws: string) =>
  callList<MailAccountHealth>('GET', mailApiPath(org, ws)`/health`, 'mail.healthLoadError', {
    plain: { outbox: [], attachmentScans: [], sync: [] },
  })

/**
 * Each call asks for a limit of 50. Without a folderId the body has no such key: for account 'a'
 * it is `{ accountId: 'a', limit: 50 }`.
 */
export const syncMail = (org: string, ws: string, accountId: string, folderId?: string) =>
  callJson<{ warnings: { code: string }[] }>('POST', mailApiPath(org, ws)`/sync`, 'mail.syncError', {
    ...inMinutes(),
    plain: { warnings: [] },
    json: { accountId, limit: 50, ...given({ folderId }) },
  })

/**
 * A folder without a name of its own is shown as a dash.
 */
export const listMailFolders = (org: string, ws: string, accountId: string) =>
  callList<MailFolder>(
    'GET',
    mailApiPath(org, ws)`/folders` + `?${new URLSearchParams({ accountId })}`,
    'mail.foldersError',
    {
      plain: { displayName: '—' },
    },
  )

export const getMailPreferences = (org: string, ws: string) =>
  callJson<MailPreferences>('GET', mailApiPath(org, ws)`/preferences`, 'mail.preferencesLoadError')

/**
 * Sends just the settings it is given, such as `{ density: 'compact' }`; the reply is typed as the
 * full set, so it can replace what the caller holds.
 */
export const saveMailPreferences = (org: string, ws: string, preferences: Partial<MailPreferences>) =>
  callJson<MailPreferences>('PUT', mailApiPath(org, ws)`/preferences`, 'mail.preferencesSaveError', {
    json: preferences,
  })

/** From now on the sender's remote images load without asking. */
export const trustMailImageSender = (org: string, ws: string, email: string) =>
  callJson<MailPreferences>(
    'POST',
    mailApiPath(org, ws)`/preferences/trusted-image-senders`,
    'mail.trustImageSenderError',
    {
      json: { email },
    },
  )

/**
 * The search is sent even when it is empty, as `search=`. The thread list differs: its query
 * leaves an empty search out.
 */
export const searchMailContacts = (org: string, ws: string, accountId: string, search: string) =>
  callList<MailPerson>(
    'GET',
    mailApiPath(org, ws)`/contacts` + `?${new URLSearchParams({ accountId, search })}`,
    'mail.contactsLoadError',
  )

/**
 * An empty text is sent like any other, as `{ signatureText: '' }`.
 */
export const saveMailSignature = (org: string, ws: string, accountId: string, signatureText: string) =>
  callJson<{ signatureText: string }>(
    'PUT',
    mailApiPath(org, ws)`/accounts/${accountId}/signature`,
    'mail.signatureSaveError',
    { json: { signatureText } },
  )

export const listMailAgentGrants = (org: string, ws: string, accountId: string) =>
  callList<MailAgentGrant>(
    'GET',
    mailApiPath(org, ws)`/accounts/${accountId}/agent-grants`,
    'mail.agentAccessLoadError',
    {
      lists: ['permissions'],
    },
  )

/**
 * An empty list of permissions is sent as it is. When configureRecommendedTools keeps its default
 * of false, the body is expected to hold only agentId and permissions.
 */
export const saveMailAgentGrant = (
  org: string,
  ws: string,
  accountId: string,
  agentId: string,
  permissions: MailAgentGrant['permissions'],
  configureRecommendedTools = false,
) =>
  callJson<MailAgentGrant>(
    'PUT',
    mailApiPath(org, ws)`/accounts/${accountId}/agent-grants`,
    'mail.agentAccessSaveError',
    {
      json: { agentId, permissions, ...given({ configureRecommendedTools }) },
    },
  )

/**
 * What a thread gets where the reply leaves something out: `{ id: 'a' }` comes out with its id and
 * these five. A new field that readers use without a check needs an entry here.
 */
const THREAD: Partial<MailThread> = {
  subject: '',
  account: { email: '' },
  participants: [],
  messages: [],
  referenceProjects: [],
}
/**
 * A message without recipients gets an object here, if only with an empty `to`. fillThread needs
 * it, as it then fills cc and bcc inside that object.
 */
const fillMessage = filling<MailMessage>({ subject: '', preview: '', sender: {}, recipients: { to: [] } })
/**
 * Changes the thread it is given and returns the same object, which lets it serve both as a step
 * of map and around a single reply.
 */
function fillThread(thread: MailThread): MailThread {
  // The thread is filled before the loop starts, so there is a list to go through even if the
  // reply had no messages. Within the loop the message comes first and its recipients second, for
  // the same reason.
  for (const message of fillParts(thread, THREAD).messages)
    fillParts(fillMessage(message).recipients, { to: [], cc: [], bcc: [] })
  return thread
}

export interface MailThreadFilter {
  accountId?: string
  folderId?: string
  projectId?: string
  /** Only what is filed nowhere. */
  unclassified?: boolean
  /**
   * The nextCursor of the page before.
   */
  cursor?: string
  search?: string
  /**
   * 50 when left out.
   */
  limit?: number
}

/**
 * The cloud may answer with a page or with a bare list; callers get a page either way.
 */
export async function listMailThreads(
  org: string,
  ws: string,
  { accountId, folderId, projectId, unclassified, cursor, search, limit = 50 }: MailThreadFilter = {},
): Promise<MailThreadPage> {
  // The parameters stand in the order of this literal, and those without a value are dropped.
  const asked = query({ accountId, folderId, projectId, unclassified, cursor, search, limit: String(limit) })
  const reply = await callJson<MailThreadPage | MailThread[]>(
    'GET',
    mailApiPath(org, ws)`/threads` + asked,
    'mail.threadsError',
    { mayBeList: true, lists: ['items'] },
  )
  // The null rows have to go before fillThread, which would fail on them: `[null, { id: 'a' }]`
  // leaves one thread.
  const items = soundRows(Array.isArray(reply) ? reply : reply.items, 'mail.threadsError').map(fillThread)
  // A bare list counts as everything there is, so it has no next page and its total is the number
  // of rows left. A page keeps its own cursor and total, and the total may be larger than its
  // items.
  return Array.isArray(reply) ? { items, nextCursor: null, total: items.length, isComplete: true } : { ...reply, items }
}

/**
 * Takes only the part of the filter that the counts know; cursor, limit and unclassified are not
 * sent.
 */
export const getMailThreadCounts = (
  org: string,
  ws: string,
  {
    accountId,
    folderId,
    projectId,
    search,
  }: Pick<MailThreadFilter, 'accountId' | 'folderId' | 'projectId' | 'search'> = {},
) =>
  callJson<MailThreadCounts>(
    'GET',
    mailApiPath(org, ws)`/threads/counts` + query({ accountId, folderId, projectId, search }),
    'mail.threadsError',
  )

/**
 * Filled like the threads of the list, so both can be shown by the same code.
 */
export const getMailThread = async (org: string, ws: string, threadId: string) =>
  fillThread(
    await callJson<MailThread>('GET', mailApiPath(org, ws)`/threads/${threadId}`, 'mail.threadRefreshError', {
      lists: ['messages'],
    }),
  )

/**
 * The bodies are a request of their own, one for the whole thread.
 */
export const getMailThreadBodies = (org: string, ws: string, threadId: string) =>
  callList<MailMessageBody>('GET', mailApiPath(org, ws)`/threads/${threadId}/bodies`, 'mail.bodyLoadError')

export const applyMailThreadActions = (
  org: string,
  ws: string,
  order: { threadIds: string[]; action: MailThreadAction; sourceFolderId?: string; destinationFolderId?: string },
) =>
  callJson<{ unreadCounts: Record<string, number> }>(
    'POST',
    mailApiPath(org, ws)`/threads/actions`,
    'mail.actionError',
    { json: order, plain: { unreadCounts: {} } },
  )

/** Files a thread; the reply may offer to do the same with the sender's coming mail. */
export const linkMailThreadToProject = (org: string, ws: string, threadId: string, projectId: string) =>
  callJson<MailThreadLinkResult>('PUT', mailApiPath(org, ws)`/threads/${threadId}/link`, 'mail.linkError', {
    json: { primaryProjectId: projectId, referenceProjectIds: [] },
    plain: { referenceProjects: [] },
  })

/** An image that a message names. A missing one, or something that is no image, shows as nothing. */
export async function getMailMessageImage(
  org: string,
  ws: string,
  threadId: string,
  messageId: string,
  source: string,
): Promise<Blob | null> {
  // The source may hold signs with a meaning in addresses: `cid:1` is sent as `cid%3A1`.
  const address =
    mailApiPath(org, ws)`/threads/${threadId}/messages/${messageId}/image` + `?${new URLSearchParams({ source })}`
  const response = await apiFetch(address, { headers: { Accept: 'image/*' } })
  // Any refusal ends here as null. A request that fails without a response still throws.
  if (!response.ok) return null
  const image = await response.blob()
  // An empty blob has size 0 and is refused, and so is an HTML page sent with a good status, since
  // its type doesn't begin with `image/`.
  return image.size && image.type.toLowerCase().startsWith('image/') ? image : null
}

export const listMailThreadAttachments = (org: string, ws: string, threadId: string) =>
  callList<MailAttachment>('GET', mailApiPath(org, ws)`/threads/${threadId}/attachments`, 'mail.attachmentsError')

/**
 * An empty filename counts as none and gives way to the translated default, because of `||`.
 */
export const downloadMailAttachment = (
  org: string,
  ws: string,
  threadId: string,
  attachmentId: string,
  filename?: string,
) =>
  download(
    mailApiPath(org, ws)`/threads/${threadId}/attachments/${attachmentId}/download`,
    'mail.attachmentDownloadError',
    filename || text('mail.attachmentDefaultName'),
  )

export const importMailAttachmentAsDocument = (
  org: string,
  ws: string,
  threadId: string,
  attachmentId: string,
  projectId: string,
) =>
  callJson<{ documentId: string }>(
    'POST',
    mailApiPath(org, ws)`/threads/${threadId}/attachments/${attachmentId}/documents`,
    'mail.attachmentImportError',
    { json: { projectId } },
  )

/**
 * For an attachment that is already a document: the document's id is enough, and no thread is
 * needed.
 */
export const downloadMailDocumentAttachment = (org: string, ws: string, documentId: string, filename?: string) =>
  download(
    mailApiPath(org, ws)`/documents/${documentId}/attachment`,
    'mail.attachmentDownloadError',
    filename || text('mail.attachmentDefaultName'),
  )
