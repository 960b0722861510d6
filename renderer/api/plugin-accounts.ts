/*
 * Manages the Discord, X and email accounts connected to a workspace. For each service there is a
 * status to read, and calls that save or remove an entry, typed to give the whole status again, so
 * that a screen can replace its copy without a second read. The account tests give a verdict
 * instead, and retrying a publication gives nothing typed. Connecting Discord or X works
 * differently: the functions only build an address, and the sign-in happens in a browser.
 */
import { resolveApiBaseUrl } from '../core/bridge.ts'
import { CLOUD_API_BASE_URL } from '../core/cloud-address.ts'
import { currentPublicPageUrl } from '../core/outside-links.ts'
import { callJson, callList, inMinutes, workspaceApiPath, query } from './client.ts'

/** A refused test is a result, not a failure. */
export interface PluginTestResult {
  /**
   * Must be read after a test, since a promise that resolves does not mean that the account works.
   */
  ok: boolean
  error?: string
  code?: string
}

export interface DiscordPluginStatus {
  workspaceConnected: boolean
  authMode?: string | null
  /**
   * May be null or absent even when `guilds` has rows, so a lookup by `guildId` has to allow for
   * no match.
   */
  activeGuildId?: string | null
  connectedAt?: string | null
  connectedByUserId?: string | null
  guilds: {
    guildId: string
    guildName: string
    guildIcon?: string | null
    connectedAt: string
    connectedDiscordUsername?: string | null
    needsAttention: boolean
    defaultChannelId?: string | null
  }[]
}

export interface DiscordGuildChannel {
  id: string
  name: string
  /** `announcement`, or a text channel. */
  type: string
  topic?: string | null
  isDefault?: boolean
}

export interface XPluginStatus {
  installed: boolean
  enabled: boolean
  configured: boolean
  activeAccountId?: string | null
  accounts: { accountId: string; username: string; label: string; needsAttention: boolean; connectedAt: string }[]
  /**
   * `text` and `threadItems` can each be null, so neither may be assumed. The `id` of a row is
   * what `retryXPublication` takes.
   */
  recentPublications: {
    id: string
    mode: string
    status: string
    text?: string | null
    threadItems?: string[] | null
    publishedAt?: string | null
    scheduledAt?: string | null
    createdAt: string
    error?: string | null
  }[]
}

/**
 * Names no active account, unlike the Discord and X statuses.
 */
export interface EmailPluginStatus {
  installed: boolean
  enabled: boolean
  configured: boolean
  senderEmail?: string | null
  accounts: {
    accountId: string
    email: string
    provider?: string | null
    label?: string | null
    needsAttention: boolean
  }[]
}

/** An address that a browser of its own opens: the person signs in there and comes back. */
async function connectUrl(path: string): Promise<string> {
  const base = await resolveApiBaseUrl(CLOUD_API_BASE_URL)
  // Drops one trailing slash so that base and path do not meet in a double one: a base ending in
  // `/api/` with the path `/x` gives `/api/x`. `returnTo` carries the page to come back to.
  return base.replace(/\/$/, '') + path + query({ returnTo: currentPublicPageUrl() })
}

/**
 * Gives a promise, because the base address is resolved first; await it before opening the
 * address.
 */
export const buildDiscordConnectUrl = (org: string, ws: string) =>
  connectUrl(workspaceApiPath(org, ws)`/plugins/discord/connect`)

export const buildXConnectUrl = (org: string, ws: string) => connectUrl(workspaceApiPath(org, ws)`/plugins/x/connect`)

export const getDiscordStatus = (org: string, ws: string) =>
  callJson<DiscordPluginStatus>(
    'GET',
    workspaceApiPath(org, ws)`/plugins/discord/status`,
    'plugins.errors.fetchInstalled',
    {
      lists: ['guilds?'],
    },
  )

export const listDiscordGuildChannels = (org: string, ws: string, guildId: string) =>
  callList<DiscordGuildChannel>(
    'GET',
    workspaceApiPath(org, ws)`/plugins/discord/guilds/${guildId}/channels`,
    'discord.workspacePanel.channelsLoadError',
  )

/**
 * `active` can only be true, so this call can choose a guild but has no value for unchoosing one.
 * A `defaultChannelId` of null is sent as null, while leaving it out sends nothing about the
 * channel.
 */
export const saveDiscordGuild = (
  org: string,
  ws: string,
  guildId: string,
  changes: { active?: true; defaultChannelId?: string | null },
) =>
  callJson<DiscordPluginStatus>(
    'PUT',
    workspaceApiPath(org, ws)`/plugins/discord/guilds/${guildId}`,
    'discord.workspacePanel.saveError',
    { json: changes },
  )

export const removeDiscordGuild = (org: string, ws: string, guildId: string) =>
  callJson<DiscordPluginStatus>(
    'DELETE',
    workspaceApiPath(org, ws)`/plugins/discord/guilds/${guildId}`,
    'discord.workspacePanel.removeError',
  )

export const getXStatus = (org: string, ws: string) =>
  callJson<XPluginStatus>('GET', workspaceApiPath(org, ws)`/plugins/x/status`, 'x.workspacePanel.loadError', {
    lists: ['accounts?', 'recentPublications?'],
  })

export const testXAccount = (org: string, ws: string, accountId: string) =>
  callJson<PluginTestResult>(
    'POST',
    workspaceApiPath(org, ws)`/plugins/x/accounts/${accountId}/test`,
    'plugins.errors.testConnection',
  )

/**
 * Takes `active` under the same rule as `saveDiscordGuild`: true or left out.
 */
export const updateXAccount = (
  org: string,
  ws: string,
  accountId: string,
  changes: { active?: true; label?: string },
) =>
  callJson<XPluginStatus>(
    'PUT',
    workspaceApiPath(org, ws)`/plugins/x/accounts/${accountId}`,
    'x.workspacePanel.saveError',
    {
      json: changes,
    },
  )

export const removeXAccount = (org: string, ws: string, accountId: string) =>
  callJson<XPluginStatus>(
    'DELETE',
    workspaceApiPath(org, ws)`/plugins/x/accounts/${accountId}`,
    'x.workspacePanel.removeError',
  )

/**
 * The reply is typed `unknown`; to learn how the publication stands afterwards, read `getXStatus`
 * again.
 */
export const retryXPublication = (org: string, ws: string, publicationId: string) =>
  callJson<unknown>(
    'POST',
    workspaceApiPath(org, ws)`/plugins/x/publications/${publicationId}/retry`,
    'x.workspacePanel.retryError',
  )

export const getEmailPluginStatus = (org: string, ws: string) =>
  callJson<EmailPluginStatus>(
    'GET',
    workspaceApiPath(org, ws)`/plugins/email/status`,
    'email.workspaceStatus.loadError',
    {
      lists: ['accounts?'],
    },
  )

/**
 * The configuration is an open record, so the compiler checks neither its keys nor its values.
 * `updateEmailAccount` takes its changes in the same way.
 */
export const createEmailAccount = (org: string, ws: string, configuration: Record<string, unknown>) =>
  callJson<EmailPluginStatus>(
    'POST',
    workspaceApiPath(org, ws)`/plugins/email/accounts`,
    'email.workspaceStatus.saveError',
    { json: configuration },
  )

export const updateEmailAccount = (org: string, ws: string, accountId: string, changes: Record<string, unknown>) =>
  callJson<EmailPluginStatus>(
    'PUT',
    workspaceApiPath(org, ws)`/plugins/email/accounts/${accountId}`,
    'email.workspaceStatus.saveError',
    { json: changes },
  )

/**
 * Gets its options from `inMinutes()`, called afresh for each test, where `testXAccount` passes
 * none.
 */
export const testEmailAccount = (org: string, ws: string, accountId: string) =>
  callJson<PluginTestResult>(
    'POST',
    workspaceApiPath(org, ws)`/plugins/email/accounts/${accountId}/test`,
    'plugins.errors.testConnection',
    inMinutes(),
  )

/**
 * Uses `callJson` although it deletes, because the reply holds the status of the remaining
 * accounts.
 */
export const deleteEmailAccount = (org: string, ws: string, accountId: string) =>
  callJson<EmailPluginStatus>(
    'DELETE',
    workspaceApiPath(org, ws)`/plugins/email/accounts/${accountId}`,
    'email.workspaceStatus.removeError',
  )
