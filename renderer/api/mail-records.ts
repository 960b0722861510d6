export interface MailPerson {
  name?: string
  email: string
}

/** A connected mailbox. */
export interface MailAccount {
  id: string
  email: string
  displayName: string
  provider: 'gmail' | 'microsoft365' | 'imap_smtp'
  mailboxType: 'personal' | 'shared'
  connectionMode: 'individual' | 'managed'
  /** It must be connected again. */
  needsAttention: boolean
  lastSyncedAt?: string | null
  signatureText?: string | null
}

export interface MailAccountHealth {
  id: string
  /** `healthy`, or what is wrong. */
  healthStatus: string
  lastSyncedAt?: string | null
  outbox: { status: string; count: number }[]
  attachmentScans: { status: string; count: number }[]
  sync: { failureCount: number; lastError?: string | null }[]
}

export interface MailFolder {
  id: string
  displayName: string
  depth: number
  /** `inbox`, `archive`, `drafts`, `deleteditems` or `junkemail`; absent for a person's own folder. */
  wellKnownName?: string
  unreadItemCount: number
  totalItemCount: number
}

export interface MailMessage {
  id: string
  subject: string
  sender: { name?: string; email?: string }
  replyTo?: MailPerson
  recipients: { to?: MailPerson[]; cc?: MailPerson[]; bcc?: MailPerson[] }
  receivedAt?: string
  sentAt?: string
  preview: string
  isRead: boolean
  hasAttachments: boolean
}

export interface MailThread {
  id: string
  subject: string
  account: { email: string }
  participants: MailPerson[]
  /** Oldest first. */
  messages: MailMessage[]
  lastMessageAt?: string | null
  unreadCount: number
  hasAttachments?: boolean
  /** Where it is filed. */
  primaryProject?: { id: string; name: string } | null
  referenceProjects: { id: string }[]
  isPinned: boolean
  importance: 'high' | 'normal'
  followUpStatus: 'flagged' | 'notFlagged'
}

export interface MailThreadPage {
  items: MailThread[]
  nextCursor: string | null
  total: number
  isComplete: boolean
}

export interface MailThreadCounts {
  project: number
  unclassified: number
  all: number
  projectInOtherFolders: number
}

export interface MailMessageBody {
  messageId: string
  /** Without the earlier messages that it quotes. */
  body: string
  /** `html`, or plain text. */
  contentType: string
  fullBody?: string
  fullContentType?: string
}

export interface MailAttachment {
  id: string
  messageId: string
  name: string
  size: number
  /** Set once it is a document of a project. */
  documentId?: string | null
}

export type MailThreadAction =
  | 'archive'
  | 'delete'
  | 'move'
  | 'junk'
  | 'restore'
  | 'markRead'
  | 'markUnread'
  | 'pin'
  | 'unpin'
  | 'important'
  | 'normal'
  | 'follow'
  | 'clearFollow'

export interface MailAutoLinkRule {
  id: string
  kind: string
  enabled: boolean
  senderEmail: string
  projectId: string
  project: { id: string; name: string }
  account: { displayName: string; email: string }
  backfills: { status: string; linkedCount: number }[]
}

/** A sender whose mail could go to the project from now on. */
export interface SenderAutoLinkCandidate {
  email: string
  name?: string
  isLatest: boolean
  existingRule?: Pick<MailAutoLinkRule, 'id' | 'senderEmail' | 'projectId' | 'enabled'> & { project: { name: string } }
}

export interface MailThreadLinkResult extends MailThread {
  autoLinkCandidate?: { accountId: string; candidates: SenderAutoLinkCandidate[] } | null
}

/** A new rule at work on earlier mail. */
export interface MailRuleBackfill {
  id: string
  /** `queued`, `running`, `completed`, `cancelled`; anything else is a failure. */
  status: string
  phase: string
  matchedCount: number
  linkedCount: number
  alreadyLinkedCount: number
  /** Threads that another project holds. */
  skippedConflictCount: number
}

export type MailReplyMode = 'reply' | 'replyAll' | 'forward'
export type MailDraftSyncStatus = 'local' | 'synced' | 'error' | 'offline' | 'conflict'

export interface MailDraftAttachment {
  id: string
  name: string
  size: number
  draftSyncStatus?: MailDraftSyncStatus
}

export interface MailDraft {
  id: string
  /** A save names the last one known. */
  revision: number
  accountId: string
  projectId?: string | null
  /** Of a reply. */
  threadId?: string | null
  actionMode?: MailReplyMode | null
  to: string[]
  cc: string[]
  bcc: string[]
  subject: string
  /** The rich text as JSON. */
  bodyJson: string
  bodyText: string
  includeSignature: boolean
  attachments: MailDraftAttachment[]
  syncStatus?: MailDraftSyncStatus
  updatedAt: string
}

export interface MailOutboxItem {
  id: string
  draftId: string
  status: 'queued' | 'undoable' | 'needsVerification' | 'sent' | 'failed' | 'cancelled'
  undoUntil?: string | null
  scheduledFor?: string | null
  lastError?: string | null
}

export interface MailPreferences {
  /** None: the mailbox to write from is picked. */
  defaultAccountId: string | null
  undoSendSeconds: number
  remoteImages: 'ask' | 'always' | 'never'
  density: 'compact' | 'comfortable'
  notificationsEnabled: boolean
  autoMarkRead: boolean
  trustedImageSenders: string[]
}

export interface MailAgentGrant {
  agentId: string
  name: string
  email: string
  /** `pell` for the assistant persona. */
  systemKey?: string | null
  permissions: ('read' | 'link' | 'send' | 'manage')[]
  /** The agent's tools match what it was granted. */
  profileCurrent: boolean
}

export interface ImapSmtpConnectRequest {
  email: string
  displayName?: string
  password: string
  imapHost: string
  imapPort: number
  imapSecure: boolean
  smtpHost: string
  smtpPort: number
  smtpSecure: boolean
  smtpStartTls: boolean
}
