/*
 * Translates between a campaign as the cloud has it and the draft that the composer edits. draftOf
 * fills gaps with empty values; campaignInput goes the other way and leaves out a blank title and
 * channels that are off, with channelsOf, contentOf and audienceOf each giving a part. Days and
 * times are handled as UTC text in both directions. The schedule takes a way of its own through
 * scheduleTimeOf, and no state is held here.
 */
import type {
  BilingualText,
  CampaignAudience,
  CampaignContent,
  CampaignInput,
  CommsChannel,
  CommunicationCampaign,
} from '../../../../api/admin-communications.ts'
import { announcementEmailHtml } from '../../../../core/announcement-body.ts'
import { readTime } from './time-of-day.ts'

/** Every list of channels keeps this order. */
export const COMMS_CHANNELS = ['email', 'x', 'discord', 'announcement'] as const satisfies readonly CommsChannel[]

export const X_TEXT_LENGTH = 280

/** It is saved as a whole: words that came empty, and channels of a newer cloud, would be lost. */
const isKnownWhole = ({ channels, content }: Pick<CommunicationCampaign, 'channels' | 'content'>) =>
  channels.every((channel) => COMMS_CHANNELS.includes(channel)) &&
  content?.x?.text !== null &&
  Object.values(content ?? {})
    .flatMap((part) => Object.values(part ?? {}))
    .every((words) => typeof words !== 'object' || words === null || !Object.values(words).includes(null))

/** Nothing of it has gone out, and nothing will by itself. */
export const canWrite = (campaign: Pick<CommunicationCampaign, 'status' | 'channels' | 'content'>) =>
  ['draft', 'failed', 'cancelled'].includes(campaign.status) && isKnownWhole(campaign)

/** At least some of it, or it is about to. */
export const hasGoneOut = ({ status }: Pick<CommunicationCampaign, 'status'>) =>
  ['sending', 'sent', 'partial'].includes(status)

/**
 * A function rather than a constant, so that no two drafts share one object.
 */
export const emptyBilingualText = (): BilingualText => ({ en: '', fr: '' })
/**
 * One filled language is enough to keep the pair, the empty one included; only blanks in both give
 * undefined.
 */
export const bilingualOrUndefined = (text: BilingualText) => (text.en.trim() || text.fr.trim() ? text : undefined)

/** What the composer holds. What was typed for a channel stays when the channel is switched off. */
export interface CampaignDraft {
  title: string
  /**
   * Has an entry for each channel, also for those that are off.
   */
  isOn: Record<CommsChannel, boolean>
  email: {
    subject: BilingualText
    preheader: BilingualText
    body: BilingualText
    ctaLabel: BilingualText
    ctaUrl: string
  }
  x: { text: string; imageUrl: string }
  discord: BilingualText
  announcement: { title: BilingualText; body: BilingualText; ctaLabel: BilingualText; ctaUrl: string }
  /** Days, as `2025-03-01`. */
  createdAfter: string | null
  /**
   * This day is included: audienceOf sends its last millisecond.
   */
  createdBefore: string | null
  /**
   * Null sets no limit, whereas 0 is a number like any other and is sent.
   */
  activeWithinDays: number | null
  scheduleDate: string | null
  /** As `14:30`, in UTC; while it is typed, any text. */
  scheduleTime: string
}

const STANDARD_TIME = '09:00'
/**
 * Given words are laid over the empty pair: { en: 'Hi' } becomes { en: 'Hi', fr: '' }. The
 * languages thus also keep their order, which counts where drafts are compared as JSON.
 */
const both = (text: Partial<BilingualText> | null | undefined): BilingualText => ({ ...emptyBilingualText(), ...text })
/**
 * Cuts 2025-03-01T23:59:59.999Z to 2025-03-01; a missing or empty time gives null.
 */
const dayOf = (time: string | null | undefined) => time?.slice(0, 10) || null

/**
 * Takes null or any part of a campaign. The fields are written in a fixed order, and keyOf in
 * kept-campaigns.ts relies on that: it compares drafts by their JSON, where another order would
 * look like another text.
 */
export function draftOf(campaign: Partial<CommunicationCampaign> | null): CampaignDraft {
  // A new campaign starts with e-mail as its only channel.
  const { title, channels = ['email'], content, audience, scheduledAt } = campaign ?? {}
  const { email, x, discord, announcement } = content ?? {}
  // Day and time are cut out by position below, so the moment is brought to UTC first:
  // 2025-03-02T00:30:00+01:00 gives 2025-03-01 and 23:30. Text that is no date counts as no
  // schedule, since toISOString would throw on it.
  const time = scheduledAt && !Number.isNaN(Date.parse(scheduledAt)) ? new Date(scheduledAt).toISOString() : null
  const isOn = Object.fromEntries(COMMS_CHANNELS.map((channel) => [channel, channels.includes(channel)]))
  return {
    title: title ?? '',
    isOn: isOn as CampaignDraft['isOn'],
    email: {
      subject: both(email?.subject),
      preheader: both(email?.preheader),
      body: both(email?.bodyText),
      ctaLabel: both(email?.ctaLabel),
      ctaUrl: email?.ctaUrl ?? '',
    },
    x: { text: x?.text ?? '', imageUrl: x?.imageUrl ?? '' },
    discord: both(discord?.content),
    announcement: {
      title: both(announcement?.title),
      body: both(announcement?.body),
      ctaLabel: both(announcement?.ctaLabel),
      ctaUrl: announcement?.ctaUrl ?? '',
    },
    createdAfter: dayOf(audience?.createdAfter),
    createdBefore: dayOf(audience?.createdBefore),
    activeWithinDays: audience?.activeWithinDays ?? null,
    scheduleDate: dayOf(time),
    scheduleTime: time?.slice(11, 16) ?? STANDARD_TIME,
  }
}

/**
 * Filters the constant, not the keys of isOn, so the order doesn't depend on how that object was
 * built.
 */
export const channelsOf = ({ isOn }: CampaignDraft) => COMMS_CHANNELS.filter((channel) => isOn[channel])

/** Days are written as text: a date of this computer would be the day before in UTC. */
export const audienceOf = (draft: Pick<CampaignDraft, 'createdAfter' | 'createdBefore' | 'activeWithinDays'>) => {
  // A limit that isn't set leaves no key, so an audience without limits is an empty object.
  const audience: CampaignAudience = {}
  if (draft.createdAfter) audience.createdAfter = `${draft.createdAfter}T00:00:00.000Z`
  if (draft.createdBefore) audience.createdBefore = `${draft.createdBefore}T23:59:59.999Z`
  // Compared with null, unlike the days above, because 0 would otherwise be dropped.
  if (draft.activeWithinDays !== null) audience.activeWithinDays = draft.activeWithinDays
  return audience
}

/**
 * Label and address are judged apart: an address without a label is still sent, and so is a label
 * without an address.
 */
const button = ({ ctaLabel, ctaUrl }: { ctaLabel: BilingualText; ctaUrl: string }) => {
  const label = bilingualOrUndefined(ctaLabel)
  // Spreading undefined or an empty text adds nothing, so a blank part leaves no key behind.
  return { ...(label && { ctaLabel: label }), ...(ctaUrl.trim() && { ctaUrl: ctaUrl.trim() }) }
}

function contentOf({ isOn, email, x, discord, announcement }: CampaignDraft): CampaignContent {
  // The rest still holds the preheader, but button picks only the label and the address from it.
  const { subject, body, ...rest } = email
  const preheader = bilingualOrUndefined(email.preheader)
  // A function, so that the HTML is made only when e-mail is switched on.
  const bodyHtml = () => ({ en: announcementEmailHtml(body.en), fr: announcementEmailHtml(body.fr) })
  // A channel that is off adds no key; its words stay in the draft alone.
  return {
    ...(isOn.email && {
      email: { subject, ...(preheader && { preheader }), bodyHtml: bodyHtml(), bodyText: body, ...button(rest) },
    }),
    ...(isOn.x && { x }),
    ...(isOn.discord && { discord: { content: discord } }),
    ...(isOn.announcement && {
      announcement: { title: announcement.title, body: announcement.body, ...button(announcement) },
    }),
  }
}

/**
 * Loses what isn't sent, such as words for channels that are off. carryOut therefore takes its
 * server key from draftOf of this result, not from the draft itself. The time is null here because
 * carryOut hands it over in a separate step after saving.
 */
export function campaignInput(draft: CampaignDraft): CampaignInput {
  const title = draft.title.trim()
  return {
    ...(title && { title }),
    channels: channelsOf(draft),
    content: contentOf(draft),
    audience: audienceOf(draft),
    scheduledAt: null,
  }
}

/** The moment for which the campaign is scheduled, or null without a day or with a time that is none. */
export function scheduleTimeOf({ scheduleDate, scheduleTime }: Pick<CampaignDraft, 'scheduleDate' | 'scheduleTime'>) {
  // Only a blank time gets the standard one; a wrong one must not turn into 09:00 unnoticed.
  // readTime also evens out the form: 9:00 becomes 09:00, as the text built below needs.
  const time = scheduleTime.trim() ? readTime(scheduleTime) : STANDARD_TIME
  return scheduleDate && time ? `${scheduleDate}T${time}:00.000Z` : null
}

export type EmptyText = 'subject' | 'body' | 'xText' | 'discordText' | 'announcementTitle' | 'announcementBody'

/** What people would get without words, by language; X has one for everybody. */
export function emptyTextsOf(draft: CampaignDraft): { text: EmptyText; language?: 'fr' | 'en' }[] {
  const { isOn, email, x, discord, announcement } = draft
  // Preheader and button label are not asked about, since contentOf leaves them out when blank.
  const texts: [boolean, EmptyText, BilingualText][] = [
    [isOn.email, 'subject', email.subject],
    [isOn.email, 'body', email.body],
    [isOn.discord, 'discordText', discord],
    [isOn.announcement, 'announcementTitle', announcement.title],
    [isOn.announcement, 'announcementBody', announcement.body],
  ]
  // Goes text by text, French before English; blanks alone count as empty, and a channel that is
  // off yields nothing.
  const inLanguages = texts.flatMap(([isSent, text, words]) =>
    (['fr', 'en'] as const)
      .filter((language) => isSent && !words[language].trim())
      .map((language) => ({ text, language })),
  )
  return isOn.x && !x.text.trim() ? [...inLanguages, { text: 'xText' }] : inLanguages
}
