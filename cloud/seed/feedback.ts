/*
 * Writes feedback conversations between people and a member of the team, with their statuses,
 * priorities, notes and unread marks. Each conversation is a short script in `TALKS`, which
 * `write` turns into one feedback row and its messages. The seed opens the account of Jonas first,
 * because every line from the team is signed with his id. One long conversation is then continued
 * directly in the message store, past what a script could comfortably hold.
 */
import { changed, feedback, feedbackMails, feedbackMessages, say, type FeedbackRow } from '../people/feedback.ts'
import { accountByEmail, openAccount } from '../people/sign-up.ts'
import { accounts, hashPassword } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'
import { files } from '../server/files.ts'
import { paint } from '../server/pictures.ts'
import type { Seed } from '../server/seeds.ts'
import { daysFromNow, PEOPLE, SEED_PASSWORD } from './ids.ts'

/**
 * `write` looks up the authors, so their accounts must exist before this seed runs.
 */
export const needs = ['directory', 'platform']

/** Answers people together with Ada, and administers the platform as she does. */
export const JONAS = { id: 'user-jonas', name: 'Jonas Weber', email: 'jonas@quillon.test' }

/** By whom, and what: `+` is an answer, `#` a note of the team, `>` a new status, `!` a new priority. */
interface Talk {
  /**
   * Either the part of an id after 'user-', such as 'marc', or a whole e-mail address for somebody
   * whose id isn't known here.
   */
  by: string
  daysAgo: number
  path: string
  platform?: string
  locale?: string
  /**
   * In the order in which they were said. The first is the author's opening message and has no
   * sign.
   */
  lines: string[]
  emailUpdates?: boolean
  hasPicture?: boolean
  /** By the team, or by the author. */
  unread?: 'team' | 'author'
}

const TALKS: Talk[] = [
  {
    by: 'marc',
    daysAgo: 0,
    path: '/o/acme/w/default/p/website/board',
    locale: 'fr',
    unread: 'team',
    lines: [
      'Quand je déplace une carte au clavier, la colonne d’arrivée ne défile pas : la carte disparaît sous le bord. Je joins une capture.',
    ],
    hasPicture: true,
    emailUpdates: true,
  },
  {
    by: 'lea',
    daysAgo: 1,
    path: '/o/acme/w/atelier/documents',
    locale: 'fr',
    unread: 'author',
    lines: [
      'Ce serait bien de pouvoir ranger plusieurs documents d’un coup.',
      '>reviewing',
      '#Third request for this. Ask Priya whether the folders come first.',
      '+Bonne idée, on la regarde cette semaine. Combien de documents ranges-tu d’habitude ?',
    ],
  },
  {
    by: 'nora',
    daysAgo: 3,
    path: '/o/acme/w/default/delegation',
    lines: [
      'The inbox is the first thing I open in the morning. I would love to see who else is looking at the same delivery.',
      '>in_progress',
      '!high',
      '+We are on it: you will see the initials of whoever reads the same delivery.',
      'Perfect, thank you!',
    ],
    unread: 'team',
  },
  {
    by: 'ada',
    daysAgo: 5,
    path: '/o/acme/w/default',
    platform: 'cloud',
    unread: 'author',
    lines: [
      'The figures on the home screen jump for a moment after a reload.',
      '+Thank you, Ada. They now stay where they are until the new ones have arrived.',
      '>resolved',
    ],
  },
  {
    by: 'elise@customer1.test',
    daysAgo: 2,
    path: '/o/harbour-tea/w/main/agents',
    unread: 'team',
    lines: [
      'Two of our agents stopped in the middle of the night, and nobody was told. We ship on Friday.',
      '!urgent',
      '#Their calendar has to be connected again. Look at the errors of the platform first.',
    ],
    emailUpdates: true,
  },
  {
    by: 'hannah@customer2.test',
    daysAgo: 9,
    path: '/o/brightwater-clinic/w/main/settings',
    lines: ['Could the audit log be exported as a table?', '+It can: the button stands above the list.', '>resolved'],
  },
]

/**
 * Lines lie a minute apart and end just before the chosen time: with four lines, the first is four
 * minutes before it and the last one minute.
 */
function write(cloud: Cloud, talk: Talk): FeedbackRow {
  const author = accounts(cloud).get(`user-${talk.by}`) ?? accountByEmail(cloud, talk.by)!
  const began = Date.parse(daysFromNow(-talk.daysAgo, 8)) - talk.lines.length * 60_000
  const at = (line: number) => new Date(began + line * 60_000).toISOString()
  // A function, so that a picture is painted and stored only for a talk that has one.
  const picture = () =>
    files(cloud).add({ name: 'board.png', type: 'image/png', bytes: paint(960, 540, [21, 32, 54], [74, 120, 190]) }).id
  const row = feedback(cloud).add({
    userId: author.id,
    createdAt: at(0),
    updatedAt: at(0),
    authorUpdatedAt: at(0),
    requestKey: '',
    status: 'received',
    priority: 'normal',
    version: 0,
    authorVersion: 0,
    emailUpdates: talk.emailUpdates ?? false,
    context: {
      path: talk.path,
      platform: talk.platform ?? 'desktop',
      version: '0.1.0',
      locale: talk.locale ?? 'en',
    },
    pictures: talk.hasPicture ? [picture()] : [],
    isUnread: false,
    isAnswerUnread: false,
  })
  for (const [line, words] of talk.lines.entries()) {
    // This matches any text, as the sign is optional and the s flag lets the dot take line breaks.
    // Only a sign at the very start counts: 'Perfect, thank you!' remains an ordinary message of
    // the author.
    const [, sign = '', body = ''] = /^([+#>!]?)(.*)$/s.exec(words)!
    // Any sign makes the line one of the team, signed by Jonas; without one, it is the author's.
    const said = { createdAt: at(line), requestKey: '', authorId: sign ? JONAS.id : author.id, staff: sign !== '' }
    if (sign === '>') row.status = body
    if (sign === '!') row.priority = body
    if (sign === '>') say(cloud, row, { ...said, kind: 'status', status: body })
    else if (sign === '!') say(cloud, row, { ...said, kind: 'status', body, internal: true })
    else say(cloud, row, { ...said, body, internal: sign === '#' })
  }
  // Set after the loop, so the talk decides what is unread, whatever happened to the row while its
  // lines were said.
  row.isUnread = talk.unread === 'team'
  row.isAnswerUnread = talk.unread === 'author'
  return row
}

const seed: Seed = (cloud) => {
  openAccount(cloud, {
    ...JONAS,
    language: 'en',
    emailVerified: true,
    isSuperAdmin: true,
    passwordHash: hashPassword(SEED_PASSWORD),
    onboardingCompletedAt: daysFromNow(-300),
    createdAt: daysFromNow(-320),
  })
  feedbackMails(cloud).add({ id: JONAS.id, adminEmails: true })
  for (const talk of TALKS) write(cloud, talk)

  // One that has gone on for long.
  const long = write(cloud, {
    by: 'victor',
    daysAgo: 12,
    path: '/o/acme/w/default/settings/members',
    lines: ['I audit four workspaces, and would like to read all of their logs in one place.', '>reviewing'],
  })
  // Ten minutes after the opening, and so later than the '>reviewing' line, which comes one minute
  // after it.
  const began = Date.parse(long.createdAt) + 600_000
  // One message an hour, 59 from each side, with Jonas first. The last comes 117 hours after the
  // first, not quite five days, so a talk begun twelve days ago stays in the past.
  for (let at = 0; at < 118; at++) {
    const isAnswer = at % 2 === 0
    const createdAt = new Date(began + at * 3_600_000).toISOString()
    feedbackMessages(cloud).add({
      feedbackId: long.id,
      kind: 'message',
      internal: false,
      requestKey: '',
      createdAt,
      staff: isAnswer,
      authorId: isAnswer ? JONAS.id : PEOPLE.victor,
      body: isAnswer
        ? `Which columns would you read first for workspace ${(at % 4) + 1}?`
        : `Mostly who did it and when. That makes ${at + 1} notes in my list by now.`,
    })
    // These messages don't go through `say`, so the row is told of each one here, with the time of
    // that message.
    changed(long, false, createdAt)
  }
}
export default seed
