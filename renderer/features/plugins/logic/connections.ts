/*
 * Turns the statuses of connected services into values to compare and texts to show. The key
 * functions give strings that differ after a reconnect, so two readings of a status can be
 * compared without looking at each part. The text functions work on a single account, publication
 * or test result and leave out what is missing or repeated.
 */
import type { GithubConnectionStatus } from '../../../api/github.ts'
import type {
  PluginTestResult,
  DiscordPluginStatus,
  EmailPluginStatus,
  XPluginStatus,
} from '../../../api/plugin-accounts.ts'
import { messageKeyOfCode, safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { formatDate } from '../../../ui/format/date-format.ts'

/** What stands in for a status that could not be read. */
export const DEFAULT_DISCORD_STATUS: DiscordPluginStatus = {
  workspaceConnected: false,
  authMode: null,
  activeGuildId: null,
  connectedAt: null,
  connectedByUserId: null,
  guilds: [],
}
export const DEFAULT_EMAIL_STATUS: EmailPluginStatus = {
  installed: false,
  enabled: false,
  configured: false,
  senderEmail: null,
  accounts: [],
}
export const DEFAULT_X_STATUS: XPluginStatus = {
  installed: false,
  enabled: false,
  configured: false,
  activeAccountId: null,
  accounts: [],
  recentPublications: [],
}

// What is connected, in a form that changes when somebody connects it again.

export const discordGuildConnectionKeys = (status?: DiscordPluginStatus) =>
  new Set((status?.guilds ?? []).map(({ guildId, connectedAt }) => `${guildId}:${connectedAt}`))

/**
 * Account `a` connected at `t1` gives `a:t1`, and `a:t2` once it is connected again. Without a
 * status the set is empty.
 */
export const xAccountConnectionKeys = (status?: XPluginStatus) =>
  new Set((status?.accounts ?? []).map(({ accountId, connectedAt }) => `${accountId}:${connectedAt}`))

/**
 * `null` means that there is no status, which differs from a status that says disconnected.
 * Missing parts stay as empty places between the bars.
 */
export const githubStatusKey = (status?: GithubConnectionStatus | null) =>
  status
    ? [
        status.workspaceConnected ? 'connected' : 'disconnected',
        status.authMode,
        status.installationAccountLogin,
        status.installationAccountType,
        status.connectedAt,
      ].join('|')
    : null

/** What an outside service said about a failed test is shown only where it is our own wording. */
export function pluginTestFailureMessage({ code, error }: PluginTestResult, fallback: string): string {
  // A code with a message of its own wins, and the text in `error` is then not used.
  const key = messageKeyOfCode(code)
  return key ? text(key) : safeErrorMessage(new Error(error ?? ''), fallback)
}

type EmailAccount = EmailPluginStatus['accounts'][number]

export function emailAccountSubtitle({ email, provider, label }: EmailAccount): string {
  const said = [provider, label].map((one) => one?.trim() ?? '')
  // A provider or label that only repeats the address is dropped, whatever its case.
  const isNews = (one: string) => one !== '' && one.toLowerCase() !== email?.toLowerCase()
  // The set drops a label equal to the provider: "ovh" twice is shown once.
  return [...new Set(said.filter(isNews))].join(' · ')
}

export type XPublication = XPluginStatus['recentPublications'][number]

export const xPublicationModeLabel = ({ mode }: XPublication) =>
  text(mode === 'thread' ? 'x.workspacePanel.mode.thread' : 'x.workspacePanel.mode.post')

/**
 * An empty text falls through to the items of the thread, joined by spaces.
 */
export const xPublicationText = ({ text: said, threadItems }: XPublication) =>
  said || (Array.isArray(threadItems) ? threadItems.join(' ') : '')

export function formatXPublicationTime(date: string | null | undefined): string {
  // A date that cannot be parsed gives an empty text and never reaches `formatDate`.
  if (!date || Number.isNaN(Date.parse(date))) return ''
  return formatDate(date, { month: 'short', day: '2-digit', hour: '2-digit', minute: '2-digit' })
}
