import type {
  BilingualText,
  CampaignAudience,
  CampaignContent,
  CommsChannel,
} from '../../renderer/api/admin-communications.ts'
import { announcements } from '../people/announcements.ts'
import { campaigns, connectionOf, type CampaignRow } from '../people/campaigns.ts'
import type { Account } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'
import { sendMail } from '../server/sent-mails.ts'
import { daysAgo, lastActivity, people } from './admin-places.ts'

/** Who gets the mail of a campaign: the number that its writer is shown counts the same people. */
export function readersOf(cloud: Cloud, audience: CampaignAudience = {}) {
  const { createdAfter = '', createdBefore, activeWithinDays } = audience
  const isActive = (account: Account) =>
    !activeWithinDays || (lastActivity(cloud, account) ?? '') >= daysAgo(activeWithinDays)
  return people(cloud).filter(
    (account) =>
      account.emailVerified &&
      account.preferences['productUpdatesEmailEnabled'] !== false &&
      account.createdAt >= createdAfter &&
      (!createdBefore || account.createdAt <= createdBefore) &&
      isActive(account),
  )
}

/** In the reader's language, or in the other one where that is empty. */
export const wordsFor = (language: 'fr' | 'en', text: BilingualText | undefined) =>
  text?.[language].trim() || text?.[language === 'fr' ? 'en' : 'fr'].trim() || ''

export function mailCampaign(cloud: Cloud, { id, email, language }: Account, content: CampaignContent['email']) {
  const { subject, bodyText, ctaLabel, ctaUrl } = content ?? {}
  const label = wordsFor(language, ctaLabel)
  const text = [wordsFor(language, bodyText), ...(label && ctaUrl ? [`${label}: ${ctaUrl}`] : [])].join('\n\n')
  sendMail(cloud, email, wordsFor(language, subject), `/unsubscribe?token=news-${id}`, text)
}

/** Shows it in the program: to everybody, or only to some. */
export function announce(cloud: Cloud, content: CampaignContent['announcement'], audience?: string[]) {
  const inLanguage = (language: 'fr' | 'en') => {
    const ctaLabel = wordsFor(language, content?.ctaLabel)
    return {
      title: wordsFor(language, content?.title),
      body: wordsFor(language, content?.body),
      ...(ctaLabel && content?.ctaUrl && { ctaLabel, ctaUrl: content.ctaUrl }),
    }
  }
  return announcements(cloud).add({
    ...inLanguage('en'),
    inFrench: inLanguage('fr'),
    ...(audience && { audience }),
  })
}

const EVERYBODY = ['everybody']

/** Whether the channel has done its part. */
function sendThrough(cloud: Cloud, row: CampaignRow, channel: CommsChannel): boolean {
  const reached = (row.reached[channel] ??= [])
  if (channel === 'email') {
    if (!connectionOf(cloud, 'email')?.hasPassword) return false
    for (const reader of readersOf(cloud, row.audience ?? {}).filter(({ id }) => !reached.includes(id))) {
      reached.push(reader.id)
      mailCampaign(cloud, reader, row.content?.email)
    }
    return true
  }
  if (reached.length) return true
  if (channel === 'announcement') announce(cloud, row.content?.announcement)
  else {
    const connection = connectionOf(cloud, channel)
    if (!connection || (channel === 'discord' && !connection.channelId)) return false
  }
  reached.push(...EVERYBODY)
  return true
}

/** It counts as sent from the first moment on, so that nobody can send it a second time meanwhile. */
export function startSending(cloud: Cloud, row: CampaignRow) {
  row.status = 'sending'
  cloud.play(async () => {
    await cloud.pause(2)
    if (row.status !== 'sending') return
    const done = row.channels.filter((channel) => sendThrough(cloud, row, channel)).length
    row.status = done === row.channels.length ? 'sent' : done ? 'partial' : 'failed'
  })
}

/** The longest time that a timer takes. */
const LONGEST_MS = 2 ** 31 - 1

/** Sends it at its time, unless it was cancelled, changed or given another time until then. */
export function waitForTime(cloud: Cloud, { id, scheduledAt }: CampaignRow) {
  if (!scheduledAt) return
  const table = campaigns(cloud)
  const left = Math.max(0, Date.parse(scheduledAt) - Date.now())
  const look = () => {
    const row = table.get(id)
    if (campaigns(cloud) !== table || row?.status !== 'scheduled' || row.scheduledAt !== scheduledAt) return
    if (left > LONGEST_MS) waitForTime(cloud, row)
    else startSending(cloud, row)
  }
  setTimeout(look, Math.min(left, LONGEST_MS)).unref()
}
