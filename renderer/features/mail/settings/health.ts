/*
 * Boils a mailbox's health record down to one state with issue counts, and names the level that a
 * list of agent permissions amounts to. Both are plain computations without side effects.
 */
import type { MailAccount, MailAccountHealth, MailAgentGrant } from '../../../api/mail-records.ts'

/**
 * Entries with other statuses add nothing: failed 2 and sent 5, asked for failed, give 2.
 */
const sum = (entries: readonly { status: string; count: number }[], statuses: string[]) =>
  entries.reduce((total, { status, count }) => total + (statuses.includes(status) ? count : 0), 0)

/** How a mailbox stands, and what is wrong with it. */
export function healthOf(
  { needsAttention }: Pick<MailAccount, 'needsAttention'>,
  health: MailAccountHealth | undefined,
) {
  const issues = {
    outbox: sum(health?.outbox ?? [], ['failed', 'needsVerification']),
    files: sum(health?.attachmentScans ?? [], ['blocked', 'error']),
    sync: (health?.sync ?? []).filter(({ failureCount, lastError }) => failureCount > 0 || lastError).length,
  }
  const hasIssues = issues.outbox + issues.files + issues.sync > 0
  // Without a record nothing is held against the mailbox, so it stands as ok unless the account
  // needs attention.
  const isUnwell = health !== undefined && (health.healthStatus !== 'healthy' || hasIssues)
  // Needing attention outranks the rest, even with a healthy record.
  const state = needsAttention ? 'reconnect' : isUnwell ? 'attention' : 'ok'
  return { state, issues, hasIssues } as const
}

type Permissions = MailAgentGrant['permissions']

/** How far an agent may go in a mailbox. */
export const MAIL_AGENT_ACCESS_LEVELS = {
  none: [],
  read: ['read', 'link'],
  send: ['read', 'link', 'send'],
  full: ['read', 'link', 'send', 'manage'],
} as const satisfies Record<string, Permissions>

export type MailAgentAccessLevel = keyof typeof MAIL_AGENT_ACCESS_LEVELS
export const LEVELS = Object.keys(MAIL_AGENT_ACCESS_LEVELS) as MailAgentAccessLevel[]

export function mailAgentAccessLevel(permissions: readonly string[]): MailAgentAccessLevel | 'custom' {
  const has = new Set(permissions)
  // Equal size with each wanted one present means equal sets, as no level lists a permission
  // twice. One extra or missing permission therefore gives custom.
  const isSame = (wanted: readonly string[]) => wanted.length === has.size && wanted.every((one) => has.has(one))
  return LEVELS.find((level) => isSame(MAIL_AGENT_ACCESS_LEVELS[level])) ?? 'custom'
}
