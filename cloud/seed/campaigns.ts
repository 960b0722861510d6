/*
 * Seeds one campaign for each state a mailing can be in here, from sent to draft, along with the
 * channels they go out through. Each line of CAMPAIGNS is expanded into content per channel,
 * stored, and the stored row is handed to waitForTime. After that come the platform settings and
 * the connections for mail and Discord; X stays unconfigured until the scenario `with-x` switches
 * it on.
 */
import type { CommsChannel, CampaignStatus } from '../../renderer/api/admin-communications.ts'
import { campaigns, commsConnections, commsPlatform } from '../people/campaigns.ts'
import type { Seed } from '../server/seeds.ts'
import { readersOf, waitForTime } from '../work/campaigns.ts'
import { daysFromNow } from './ids.ts'

/** The oldest first. What went out long ago stands in nobody's way as a banner. */
const CAMPAIGNS: [status: CampaignStatus, channels: CommsChannel[], title: string, en: string, fr: string][] = [
  [
    'sent',
    ['email', 'discord'],
    'Quillon on the desktop',
    'Agents now work in the repositories on your own computer.',
    'Les agents travaillent désormais dans les dépôts de ton ordinateur.',
  ],
  [
    'partial',
    ['email', 'x'],
    'Workflows that wait for you',
    'A workflow can stop and ask before it goes on.',
    'Un workflow peut s’arrêter et demander avant de continuer.',
  ],
  [
    'failed',
    ['x'],
    'We are looking for testers',
    'Ten places are free. Write to us.',
    'Dix places sont libres. Écris-nous.',
  ],
  [
    'cancelled',
    ['announcement'],
    'Maintenance on Sunday',
    'Quillon pauses for ten minutes on Sunday at noon.',
    'Quillon fait une pause de dix minutes dimanche à midi.',
  ],
  [
    'sending',
    ['email'],
    'What became better in autumn',
    'Boards open twice as fast, and mails find their card.',
    'Les tableaux s’ouvrent deux fois plus vite, et les mails trouvent leur carte.',
  ],
  [
    'scheduled',
    ['email', 'announcement'],
    'Office hours in January',
    'Bring your questions on the first Thursday of the month.',
    'Apporte tes questions le premier jeudi du mois.',
  ],
  [
    'draft',
    ['email', 'discord', 'announcement'],
    'Meetings that write their own summary',
    'Record a meeting, and its decisions become cards.',
    'Enregistre une réunion, et ses décisions deviennent des cartes.',
  ],
]

export const needs = ['directory', 'platform']

const seed: Seed = (cloud) => {
  for (const [status, channels, title, en, fr] of CAMPAIGNS) {
    const text = { en, fr }
    // The lines hold no French title, so the text up to its first full stop or comma serves as
    // one: “Dix places sont libres. Écris-nous.” gives “Dix places sont libres”. A French text
    // that opens with a short clause would get an equally short subject.
    const subject = { en: title, fr: fr.split(/[.,]/)[0]! }
    // Built for all four channels at first; the row below keeps just those the campaign uses. The
    // post for X exists in English alone.
    const content = {
      email: { subject, bodyHtml: { en: `<p>${en}</p>`, fr: `<p>${fr}</p>` }, bodyText: text },
      x: { text: en, imageUrl: 'https://quillon.example/press/board.png' },
      discord: { content: text },
      announcement: { title: subject, body: text },
    }
    // The partial campaign lists all current readers as reached by mail and has no entry for X,
    // which makes it half done. The ids are taken now, so readers added later are missing from it.
    // Only the scheduled one has a time, nine days ahead.
    const row = campaigns(cloud).add({
      status,
      channels,
      title,
      content: Object.fromEntries(channels.map((channel) => [channel, content[channel]])),
      audience: status === 'draft' ? { activeWithinDays: 90 } : {},
      scheduledAt: status === 'scheduled' ? daysFromNow(9, 10) : null,
      reached: status === 'partial' ? { email: readersOf(cloud).map(({ id }) => id) } : {},
    })
    waitForTime(cloud, row)
  }
  // This row has to exist even though it is switched off, because the scenario below changes it by
  // its id.
  commsPlatform(cloud).add({ id: 'x', configured: false })
  commsPlatform(cloud).add({ id: 'discord', configured: true })
  // The row notes that there is a password but does not hold one.
  commsConnections(cloud).add({
    provider: 'email',
    isDefault: true,
    externalName: 'Quillon news',
    host: 'ssl0.ovh.net',
    port: 465,
    secure: true,
    user: 'news@quillon.example',
    fromName: 'Quillon',
    fromEmail: 'news@quillon.example',
    replyTo: 'hello@quillon.example',
    hasPassword: true,
    connectedAt: daysFromNow(-80),
  })
  commsConnections(cloud).add({
    provider: 'discord',
    isDefault: true,
    externalName: 'Quillon Community',
    guildName: 'Quillon Community',
    channelId: 'channel-announcements',
    channelName: 'announcements',
    connectedAt: daysFromNow(-75),
  })
}
export default seed

/**
 * Applied on top of the seed above, whose row for X it changes.
 */
export const scenarios = {
  /** The platform is set up for X, so that an account can be connected. */
  'with-x': (cloud) => void commsPlatform(cloud).change('x', { configured: true }),
} satisfies Record<string, Seed>
