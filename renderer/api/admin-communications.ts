/*
 * Manages campaigns and the accounts they go out through, for the administration. A campaign is
 * created or updated as a whole, then sent, scheduled, retried or cancelled by separate calls on
 * its id. Connections follow two paths: e-mail accounts are entered as settings, while X and
 * Discord begin with an address to visit. All calls share one base address and one fallback text,
 * so a failure reads alike wherever it happens.
 */
import { call, callJson, callList, form, path, query } from './client.ts'
import { soundRows } from './sound-replies.ts'

export type CommsChannel = 'email' | 'x' | 'discord' | 'announcement'
/**
 * Announcements are shown without an outside account, so there is no connection for them.
 */
export type CommsProvider = Exclude<CommsChannel, 'announcement'>

export interface BilingualText {
  en: string
  fr: string
}

/**
 * Each channel has its own part, and all are optional here: the type doesn't tie them to the
 * channels a campaign lists. Whoever fills a campaign has to keep the two in step.
 */
export interface CampaignContent {
  email?: {
    subject: BilingualText
    preheader?: BilingualText
    bodyHtml: BilingualText
    /** As it was typed. */
    bodyText: BilingualText
    ctaLabel?: BilingualText
    ctaUrl?: string
  }
  /**
   * One text for everybody, unlike the other channels, which carry English and French. The image
   * address is a required string.
   */
  x?: { text: string; imageUrl: string }
  discord?: { content: BilingualText }
  announcement?: { title: BilingualText; body: BilingualText; ctaLabel?: BilingualText; ctaUrl?: string }
}

/** Who gets the e-mail; everybody, where it says nothing. */
export interface CampaignAudience {
  createdAfter?: string
  createdBefore?: string
  activeWithinDays?: number | null
}

export interface CampaignInput {
  title?: string
  channels: CommsChannel[]
  content: CampaignContent
  audience: CampaignAudience
  /**
   * Saving can't set a time, since the type admits only null. scheduleCommsCampaign is the call
   * that carries one.
   */
  scheduledAt: null
}

export type CampaignStatus = 'draft' | 'scheduled' | 'sending' | 'sent' | 'partial' | 'failed' | 'cancelled'

/** Something that the platform tells its people, through one channel or several. */
export interface CommunicationCampaign {
  id: string
  title?: string | null
  channels: CommsChannel[]
  content?: CampaignContent | null
  audience?: CampaignAudience | null
  /** A newer cloud may have others. */
  status: CampaignStatus | (string & {})
  scheduledAt?: string | null
}

/** An account through which campaigns go out. */
export interface CommsConnection {
  id: string
  provider: CommsProvider
  isDefault: boolean
  /** The name of the account there, or the label that somebody gave it. */
  externalName?: string | null
  label?: string | null
  /** Changes when it is connected again. */
  connectedAt?: string | null
  host?: string | null
  port?: number | null
  secure?: boolean | null
  user?: string | null
  fromName?: string | null
  fromEmail?: string | null
  replyTo?: string | null
  guildName?: string | null
  channelId?: string | null
  channelName?: string | null
}

/**
 * What the e-mail form sends. The connection type has no password field, so a form filled from a
 * stored connection starts without one.
 */
export interface CommsEmailInput {
  label: string
  host: string
  port: number
  secure: boolean
  user: string
  fromName: string
  fromEmail: string
  replyTo?: string
  /**
   * The type admits only true: an account saved in full through this form is the default one.
   */
  isDefault: true
  /** Left out, the stored one stays. */
  password?: string
}

const FAILED = 'api.admin.communicationsRequestError'
const AT = '/admin/communications'

export async function listCommsCampaigns(filter: { status?: string; limit?: number; offset?: number } = {}) {
  const address = `${AT}/campaigns${query(filter)}`
  // The question mark goes with the optional items of the reply type, which the next line replaces
  // by an empty list when missing.
  const reply = await callJson<{ items?: CommunicationCampaign[] }>('GET', address, FAILED, { lists: ['items?'] })
  // The rows are checked for their list of channels before a screen loops over it. Other fields of
  // the reply are kept by the spread, and only items is replaced.
  return { ...reply, items: soundRows(reply.items ?? [], FAILED, { lists: ['channels'] }) }
}

export const createCommsCampaign = (campaign: CampaignInput) =>
  callJson<CommunicationCampaign>('POST', `${AT}/campaigns`, FAILED, { json: campaign })

/**
 * AT is joined outside the tagged template, so the id is the only value that path gets to handle.
 * The whole campaign is sent, not just what changed.
 */
export const updateCommsCampaign = (campaignId: string, campaign: CampaignInput) =>
  callJson<CommunicationCampaign>('PUT', AT + path`/campaigns/${campaignId}`, FAILED, { json: campaign })

/** Sends it to everybody, once and for all. */
export const sendCommsCampaign = (campaignId: string) =>
  call('POST', AT + path`/campaigns/${campaignId}/send`, FAILED, { json: {} })

/**
 * The time is sent as the text it was given, without a check or a change of time zone here.
 */
export const scheduleCommsCampaign = (campaignId: string, scheduledAt: string) =>
  call('POST', AT + path`/campaigns/${campaignId}/schedule`, FAILED, { json: { scheduledAt } })

/** Tries again what didn't go out. */
export const retryCommsCampaign = (campaignId: string) =>
  call('POST', AT + path`/campaigns/${campaignId}/retry`, FAILED, { json: {} })

export const cancelCommsCampaign = (campaignId: string) =>
  call('POST', AT + path`/campaigns/${campaignId}/cancel`, FAILED, { json: {} })

/**
 * Details come back for these two channels only, and even they may be missing, so a screen can't
 * take an absent part for a failure.
 */
export interface CommsTestResult {
  email?: { to?: string }
  announcement?: { campaignId?: string }
}

/** Sends it to whoever asks, and nobody else. */
export const sendCommsTestMessage = (channels: readonly CommsChannel[], content: CampaignContent) =>
  callJson<CommsTestResult>('POST', `${AT}/test-send`, FAILED, { isLong: true, json: { channels, content } })

/**
 * Nothing is sent to anybody; the reply is a count. The signal lets a screen drop an older count
 * when the audience changes again before it arrives.
 */
export const previewCommsAudience = (audience: CampaignAudience, signal?: AbortSignal) =>
  callJson<{ total: number }>('POST', `${AT}/audience/preview`, FAILED, { json: { audience }, signal })

/**
 * Goes as a form with the file under the name "file", not as JSON. The address in the reply can
 * then serve as the image of a post.
 */
export const uploadCommsImage = (file: File) =>
  callJson<{ url: string }>('POST', `${AT}/images`, FAILED, { form: form({ file }) })

export const listCommsConnections = () => callList<CommsConnection>('GET', `${AT}/connections`, FAILED)

/** Whether the platform itself is set up for these services. */
export const fetchCommsPlatformStatus = () =>
  callJson<Partial<Record<'x' | 'discord', { configured: boolean }>>>('GET', `${AT}/platform-status`, FAILED)

export const createCommsEmailConnection = (connection: CommsEmailInput) =>
  callJson<CommsConnection>('POST', `${AT}/connections/email`, FAILED, { json: connection })

/**
 * Partial, so a change may carry a few fields. E-mail accounts are changed with PUT and Discord
 * ones with PATCH at the same address, so the method must not be swapped.
 */
export const updateCommsEmailConnection = (connectionId: string, connection: Partial<CommsEmailInput>) =>
  callJson<CommsConnection>('PUT', AT + path`/connections/${connectionId}`, FAILED, { json: connection })

/** Sends through the account that the platform's own mails come from. */
export const createEmailConnectionFromPlatform = () =>
  callJson<CommsConnection>('POST', `${AT}/connections/email/from-platform`, FAILED, { json: {} })

/** Gives the address at which somebody connects an account; it works once. */
export const startCommsConnection = (provider: 'x' | 'discord') =>
  callJson<{ url: string }>('POST', AT + path`/connections/${provider}/connect-session`, FAILED, { json: {} })

/**
 * Offers the channels from which updateCommsDiscordConnection takes its channelId.
 */
export const listCommsDiscordChannels = (connectionId: string) =>
  callList<{ id: string; name: string }>('GET', AT + path`/connections/${connectionId}/channels`, FAILED)

export const updateCommsDiscordConnection = (
  connectionId: string,
  channel: { channelId: string; channelName?: string },
) => callJson<CommsConnection>('PATCH', AT + path`/connections/${connectionId}`, FAILED, { json: channel })

/**
 * Which field is filled depends on the kind of account tested, so a screen should look for each
 * before naming it.
 */
export interface CommsConnectionTest {
  emailedTo?: string
  channelName?: string
  channelId?: string
  username?: string
}

/**
 * Marked as long like the test message, since both wait for an outside service to answer.
 */
export const testCommsConnection = (connectionId: string) =>
  callJson<CommsConnectionTest>('POST', AT + path`/connections/${connectionId}/test`, FAILED, {
    isLong: true,
    json: {},
  })

export const deleteCommsConnection = (connectionId: string) =>
  call('DELETE', AT + path`/connections/${connectionId}`, FAILED)
