/*
 * Fills the mail side of the seeded workspaces: accounts, threads, attachments, drafts, analysis
 * results and one legal case. The default seed walks PLACES and lets `sowMail` build one workspace
 * at a time; accounts come first because `sowThread` needs an account row to file a thread under.
 * The threads made from MAIL are then handed to the draft and analysis steps, which pick them by
 * position, so the order of MAIL matters. `large` piles 2,000 more threads onto the first
 * workspace and finds its account by the id that `sowMail` gave it, so it must run after the
 * default seed.
 */
import type { Cloud } from '../server/cloud.ts'
import { files } from '../server/files.ts'
import { legalHolds } from '../mail/legal-holds.ts'
import { addJob, analysisJobs, mailInsights, mailSuggestions, policyOf } from '../mail/mail-analysis.ts'
import { caseContacts } from '../mail/mail-cases.ts'
import { addDraft, outbox, replyTemplates } from '../mail/mail-drafts.ts'
import { backfills, mailRules } from '../mail/mail-rules.ts'
import {
  addMailAccount,
  folderNamed,
  mailAccounts,
  mailAttachments,
  mailFolders,
  mailThreads,
  type MailAccountRow,
  type MessageRow,
  type ThreadRow,
} from '../mail/mail.ts'
import { paint, write } from '../server/pictures.ts'
import type { Seed } from '../server/seeds.ts'
import { agentConfigId } from './agents.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { listBody, newsletter, REPORTS, tableBody } from './mail-letters.ts'
import { MAIL, QUESTIONS, SENDERS, type MailLine } from './mail-lines.ts'
import { PLACES, seedId, type SeedPlace } from './plan.ts'
import type { Both } from './project-lines.ts'
import { now } from '../server/input.ts'

const QUESTION_COUNT = 56

/**
 * `make` is a function so that the bytes are built when a thread asks for them, afresh for each
 * attachment, and not when the module loads. Names are English and French pairs, like other seeded
 * text; the content is the same in both languages.
 */
const FILES = {
  contract: {
    name: ['contract.pdf', 'contrat.pdf'],
    type: 'application/pdf',
    make: () => write(['Northwind Deliveries', '', 'Deliveries arrive within five days.']),
  },
  photo: {
    name: ['bowls.png', 'bols.png'],
    type: 'image/png',
    make: () => paint(360, 240, [240, 226, 206], [150, 92, 60]),
  },
  table: {
    name: ['fees.csv', 'frais.csv'],
    type: 'text/csv',
    make: () => Buffer.from('payments;fee\n500;1.4\n2000;1.2\n'),
  },
} as const

type Say = (text: Both) => string

/**
 * Turns one MailLine into a stored thread with its messages and attachments. The caller chooses
 * `id`, and message ids are derived from it: the second message of thread X is `X-1`. `say`
 * settles the language, so one line serves both.
 */
function sowThread(cloud: Cloud, place: SeedPlace, account: MailAccountRow, say: Say, line: MailLine, id: string) {
  const them = SENDERS[line.from]
  const us = { name: account.displayName, email: account.email }
  const messages = line.said.map(([who, ...text], at): MessageRow => {
    const isOurs = who === 'we'
    // Messages stand oldest first and lie 19 hours apart, with `hoursAgo` belonging to the newest.
    // With three messages and `hoursAgo` 5, they are 43, 24 and 5 hours old.
    const hours = line.hoursAgo + (line.said.length - 1 - at) * 19
    const date = new Date(Date.now() - hours * 3600_000).toISOString()
    const body = say(text)
    const before = line.said[at - 1]
    // Quotes the message directly before, not the whole history. The prefix is put after every
    // line break too, so "Hi\nBye" becomes "> Hi\n> Bye". The first message has nothing before it,
    // which leaves this undefined and keeps `fullBody` out of the row.
    const quoted = before && `${body}\n\n> ${say([before[1], before[2]]).replaceAll('\n', '\n> ')}`
    // Direction decides sender, recipient and which of the two date fields exists: a message has
    // `sentAt` or `receivedAt`, never both. `isUnread` marks just the newest message, so older
    // ones in the thread stay read. The preview is cut from the plain text even when the body is
    // sent as HTML.
    return {
      id: `${id}-${at}`,
      subject: say(line.subject),
      sender: isOurs ? us : them,
      recipients: { to: [isOurs ? them : us] },
      [isOurs ? 'sentAt' : 'receivedAt']: date,
      preview: body.slice(0, 160),
      isRead: !(line.isUnread && at === line.said.length - 1),
      body: line.isHtml ? newsletter(say(line.subject), body) : body,
      contentType: line.isHtml ? 'html' : 'text',
      ...(quoted && { fullBody: quoted, fullContentType: 'text' }),
    }
  })
  // `line.more` is spread last, so a line can override any default given here, the messages
  // included. A line without `folder` goes to the inbox, and one without `at` belongs to no
  // project.
  const thread: ThreadRow = mailThreads(cloud).add({
    id,
    workspaceId: place.workspaceId,
    accountId: account.id,
    folderId: folderNamed(cloud, account.id, line.folder ?? 'inbox').id,
    formerFolderId: null,
    subject: say(line.subject),
    projectId: line.at ? place[line.at].id : null,
    referenceProjectIds: [],
    isPinned: false,
    importance: 'normal',
    followUpStatus: 'notFlagged',
    messages,
    ...line.more,
  })
  // Attachments hang on the newest message. The file is stored first because the attachment row
  // refers to it by id and takes its name and size from it.
  for (const key of line.files ?? []) {
    const { name, type, make } = FILES[key]
    const file = files(cloud).add({ name: say(name), type, bytes: make() })
    const messageId = messages.at(-1)!.id
    const { length: size } = file.bytes
    mailAttachments(cloud).add({ threadId: id, messageId, name: file.name, size, fileId: file.id, documentId: null })
  }
  return thread
}

/** A draft of every kind, and a send that failed. */
function sowDrafts(cloud: Cloud, place: SeedPlace, account: MailAccountRow, say: Say, threads: ThreadRow[]) {
  const at = { workspaceId: place.workspaceId, accountId: account.id }
  const updatedAt = daysFromNow(-1)
  // `more` comes last and can replace the shared fields as well as add to them. The created row is
  // returned because an outbox entry needs the id of its draft.
  const draft = (subject: Both, text: Both, more: object) =>
    addDraft(cloud, { ...at, subject: say(subject), bodyText: say(text), updatedAt, ...more })
  draft(
    ['New pictures', 'Nouvelles photos'],
    ['Dear Sofia, upright, please.', 'Chère Sofia, debout, s’il vous plaît.'],
    {
      projectId: place.web.id,
      to: [SENDERS.harbor.email],
      bodyJson: listBody(
        say(['Dear Sofia, upright, please.', 'Chère Sofia, debout, s’il vous plaît.']),
        say(['one from above', 'une vue d’en haut']),
      ),
    },
  )
  draft(['Prices for the fair', 'Tarifs pour le salon'], ['Our prices for the fair:', 'Nos tarifs pour le salon :'], {
    projectId: place.web.id,
    to: [SENDERS.harbor.email],
    bodyJson: tableBody(say(['Our prices for the fair:', 'Nos tarifs pour le salon :'])),
  })
  // Begun before the newest message, to somebody else than who wrote it.
  draft(['', ''], ['Dear Ms Hale, they say', 'Chère Maître Hale, ils disent'], {
    threadId: threads[2]!.id,
    actionMode: 'reply',
    projectId: place.dispute.id,
    to: [SENDERS.lawyer.email],
  })
  draft(
    ['Our offer', 'Notre offre'],
    ['We offer to settle this with a credit.', 'Nous proposons de régler cela par un avoir.'],
    {
      projectId: place.dispute.id,
      to: [SENDERS.carrier.email],
      syncStatus: 'conflict',
      remote: {
        subject: say(['Our last offer', 'Notre dernière offre']),
        bodyText: say(['We offer a credit of 400.', 'Nous proposons un avoir de 400.']),
        bodyJson: '',
      },
    },
  )
  // Replies to the fifth thread of MAIL, as the unfinished letter to the lawyer above replies to
  // the third. Moving entries in MAIL would attach these drafts to other conversations.
  const answer = { threadId: threads[4]!.id, actionMode: 'reply', projectId: place.customers.id, syncStatus: 'error' }
  draft(['', ''], ['Dear Emil, your parcel is', 'Cher Emil, votre colis est'], answer)
  const lost = draft(
    ['Invitation to the opening', "Invitation à l'ouverture"],
    ['We open on the first of March.', 'Nous ouvrons le premier mars.'],
    { projectId: place.web.id, to: ['someone@gone.invalid'] },
  )
  // The draft must exist before its outbox row, which points at it. Its id doubles as the
  // idempotency key, so one draft has one key however often the row is looked at.
  outbox(cloud).add({
    ...at,
    draftId: lost.id,
    idempotencyKey: lost.id,
    status: 'failed',
    lastError: '550 5.1.2 someone@gone.invalid: host not found',
  })
  const later = draft(
    ['Good morning', 'Bonjour'],
    ['The price page opens today.', 'La page des tarifs ouvre aujourd’hui.'],
    { projectId: place.web.id, to: [SENDERS.harbor.email] },
  )
  // The send lies a day ahead, so the entry is still waiting in the queue when the seed has
  // finished.
  const scheduledFor = daysFromNow(1)
  outbox(cloud).add({ ...at, draftId: later.id, idempotencyKey: later.id, status: 'queued', scheduledFor })
  for (const [name, subject, bodyText] of TEMPLATES)
    replyTemplates(cloud).add({
      workspaceId: place.workspaceId,
      name: say(name),
      subject: say(subject),
      bodyText: say(bodyText),
      bodyJson: '',
      category: 'general',
      projectId: null,
    })
}

/**
 * Declared below `sowDrafts`, which is fine as long as that function is called only after the
 * module has loaded. A pair of empty strings gives a template an empty subject in both languages.
 */
const TEMPLATES: [name: Both, subject: Both, text: Both][] = [
  [
    ['Where is my parcel', 'Où est mon colis'],
    ['', ''],
    ['We looked it up: your parcel arrives tomorrow.', 'Nous avons vérifié : votre colis arrive demain.'],
  ],
  [
    ['Something is broken', 'Article cassé'],
    ['We send you a new one', 'Nous vous en renvoyons un'],
    ['We are sorry. A new one is on its way.', 'Nous sommes désolés. Un nouveau est en route.'],
  ],
  [
    ['Thanks', 'Merci'],
    ['', ''],
    ['Thank you! That makes our day.', 'Merci ! Cela nous fait très plaisir.'],
  ],
]

/** What the analysis has done so far: one job of every outcome. */
function sowAnalysis(cloud: Cloud, place: SeedPlace, say: Say, threads: ThreadRow[]) {
  // The limit and the exception are assigned straight to the object that `policyOf` returns, with
  // no save afterwards, so they rely on it being the stored row. The exception turns the analysis
  // off for the dispute while the rest of the workspace keeps its limit of 500.
  const policy = policyOf(cloud, place.workspaceId)
  policy.monthlyAutomaticCreditLimit = 500
  policy.exceptions = [{ projectId: place.dispute.id, enabled: false, monthlyAutomaticCreditLimit: null }]
  const summary = say([
    'The provider offers 1.2 % from 2,000 payments a month and needs an answer by Friday.',
    'Le prestataire propose 1,2 % dès 2 000 paiements par mois et attend une réponse avant vendredi.',
  ])
  // The position in this list picks the thread and the age of the job: entry 0 belongs to the
  // first thread and is from today, entry 4 to the fifth and is four days old. Adding an outcome
  // therefore requires another entry in MAIL.
  const outcomes = [
    { status: 'completed', chargedCredits: 3, result: { summary, followUpNeeded: true } },
    { status: 'completed', sourceType: 'local', trigger: 'automatic', result: { summary: '…', followUpNeeded: false } },
    {
      status: 'failed',
      error: say(['The answer of the model could not be read.', 'La réponse du modèle était illisible.']),
    },
    { status: 'skippedBudget', trigger: 'automatic' },
    { status: 'cancelled', trigger: 'history' },
  ] as const
  for (const [at, outcome] of outcomes.entries()) {
    // Each job starts as a manual one; the change that follows lays the outcome over it, including
    // another `trigger` where the outcome names one.
    const job = addJob(cloud, threads[at]!, 'manual')
    analysisJobs(cloud).change(job.id, { ...outcome, createdAt: daysFromNow(-at, 8) })
  }
  const [first] = threads
  // The insight takes the id of its thread, so a thread has at most one. It repeats the summary of
  // the first completed job, which keeps the two in agreement.
  mailInsights(cloud).add({ id: first!.id, summary, followUpNeeded: true, analyzedAt: now() })
  const suggested = { workspaceId: place.workspaceId, threadId: first!.id }
  // Keeps the first ten characters of the timestamp, its date: 2030-03-04T08:00:00.000Z becomes
  // 2030-03-04.
  const due = daysFromNow(2).slice(0, 10)
  const title = say(['Answer Jonas about the contract', 'Répondre à Jonas pour le contrat'])
  mailSuggestions(cloud).add({ ...suggested, type: 'task', status: 'pending', payload: { title } })
  mailSuggestions(cloud).add({ ...suggested, type: 'deadline', status: 'pending', payload: { title, dueDate: due } })
  mailSuggestions(cloud).add({ ...suggested, type: 'task', status: 'rejected', payload: { title: 'CSV' } })
}

function sowCase(cloud: Cloud, { workspaceId, dispute }: SeedPlace, account: MailAccountRow, say: Say) {
  const parties = [
    ['lawyer', say(['lawyer', 'avocate'])],
    ['carrier', say(['other side', 'partie adverse'])],
  ] as const
  for (const [who, role] of parties) {
    const { name: displayName, email } = SENDERS[who]
    caseContacts(cloud).add({ workspaceId, projectId: dispute.id, role, contact: { displayName, emails: [{ email }] } })
  }
  // The hold uses the project's id as its own, which ties it to the dispute without a separate
  // field.
  legalHolds(cloud).add({
    id: dispute.id,
    status: 'active',
    reason: say(['The lawyer asked us to keep everything.', "L'avocate nous a demandé de tout garder."]),
    reference: 'HP-2207',
  })
  // Shared by both rules, which differ in sender and in being enabled. The first rule must be
  // stored before its backfill, which refers to it.
  const rule = { workspaceId, accountId: account.id, kind: 'senderAutoLink', projectId: dispute.id }
  const { id: ruleId } = mailRules(cloud).add({ ...rule, senderEmail: SENDERS.lawyer.email, enabled: true })
  // The parts add up to the matches: 12 linked, 2 linked already and 0 in conflict make 14. Keep
  // that sum when changing a number.
  const counts = { matchedCount: 14, linkedCount: 12, alreadyLinkedCount: 2, skippedConflictCount: 0 }
  backfills(cloud).add({ workspaceId, ruleId, status: 'completed', phase: 'done', ...counts })
  mailRules(cloud).add({ ...rule, senderEmail: SENDERS.carrier.email, enabled: false })
}

/**
 * `number` is the position of the place in PLACES and keeps ids apart: accounts use 60 + number,
 * threads 62 + number. That leaves room for places 0 and 1; a third would count its threads under
 * 64, which `large` uses.
 */
function sowMail(cloud: Cloud, place: SeedPlace, number: number) {
  const { workspaceId, language } = place
  const say: Say = ([english, french]) => (language === 'fr' ? french : english)
  const name = say(['Studio', 'Atelier'])
  const domain = `${name.toLowerCase()}.test`
  const account = addMailAccount(
    cloud,
    {
      id: seedId(60 + number, 0),
      workspaceId,
      ownerId: PEOPLE.ada,
      email: `hello@${domain}`,
      displayName: name,
      provider: 'gmail',
      mailboxType: 'shared',
      connectionMode: 'managed',
      signatureText: say([`Kind regards\nThe team of ${name}`, `Cordialement\nL'équipe de l'${name}`]),
      grants: [
        { agentId: agentConfigId(place, 'relay'), permissions: ['read', 'link'], profileCurrent: true },
        { agentId: agentConfigId(place, 'pell'), permissions: ['read'], profileCurrent: false },
      ],
    },
    language,
  )
  mailFolders(cloud).add({
    workspaceId,
    accountId: account.id,
    displayName: say(['Suppliers', 'Fournisseurs']),
    depth: 1,
  })
  const ofAda = { workspaceId, ownerId: PEOPLE.ada }
  const own = { ...ofAda, email: `ada@${domain}`, displayName: 'Ada Lindqvist', provider: 'imap_smtp' } as const
  const personal = addMailAccount(cloud, own, language)
  // Last synced six days ago and flagged, so one mailbox of the workspace needs attention while
  // the others do not.
  const lapsed = { needsAttention: true, lastSyncedAt: daysFromNow(-6) }
  addMailAccount(cloud, { ...ofAda, email: `orders@${domain}`, provider: 'microsoft365', ...lapsed }, language)

  // Within one prefix, threads are numbered in blocks: MAIL from 0, questions from 100 to 155, the
  // personal mailbox from 300, reports at 400. MAIL can hold 100 entries before it runs into the
  // questions.
  const threads = MAIL.map((line, at) => sowThread(cloud, place, account, say, line, seedId(62 + number, at)))
  for (let at = 0; at < QUESTION_COUNT; at++) {
    const { subject, text } = QUESTIONS[at % QUESTIONS.length]!
    const fill = ([english, french]: Both): Both => {
      // Order numbers fall as the mails get older, from 4200 for the newest question to 3815 for
      // the last. Only the first `{n}` of a text is replaced.
      const order = String(4200 - at * 7)
      return [english.replace('{n}', order), french.replace('{n}', order)]
    }
    // Remainders give a steady mix: every third question is from the reader, every fourth is filed
    // under customers and every ninth is unread. Ages run from 31 to 636 hours.
    const line: MailLine = {
      subject: fill(subject),
      from: at % 3 ? 'customer' : 'reader',
      said: [['they', ...fill(text)]],
      hoursAgo: 31 + at * 11,
      ...(at % 4 ? {} : { at: 'customers' as const }),
      ...(at % 9 ? {} : { isUnread: true as const }),
    }
    sowThread(cloud, place, account, say, line, seedId(62 + number, 100 + at))
  }
  const [first, second] = MAIL
  for (const [at, line] of [first!, second!].entries()) {
    // Dropping `at` leaves the copies in the personal mailbox without a project, while the
    // originals keep theirs.
    const { at: _, ...unfiled } = line
    sowThread(cloud, place, personal, say, unfiled, seedId(62 + number, 300 + at))
  }
  // One thread with `REPORTS.count` messages of the same text, to have a very long conversation.
  const reports = Array.from({ length: REPORTS.count }, (): MailLine['said'][number] => ['they', ...REPORTS.text])
  sowThread(cloud, place, account, say, { ...REPORTS.line, said: reports }, seedId(62 + number, 400))
  sowDrafts(cloud, place, account, say, threads)
  sowAnalysis(cloud, place, say, threads)
  sowCase(cloud, place, account, say)
}

const LARGE_COUNT = 2000

/** A mailbox that nobody has tidied for years. */
export const large: Seed = (cloud) => {
  const [place] = PLACES
  // The id is that of the first place's shared account, made by `sowMail` with number 0. If the
  // default seed has not run, there is no such row to file threads under.
  const account = mailAccounts(cloud).get(seedId(60, 0))!
  const say: Say = ([english]) => english
  for (let at = 0; at < LARGE_COUNT; at++) {
    const { subject, text } = QUESTIONS[at % QUESTIONS.length]!
    // Only the English text gets its number, since `say` here never reads the French one. Orders
    // run from 9000 to 10999 and so never repeat those of the 56 questions, and ages start at 800
    // hours, beyond the oldest of them.
    const fill = ([english, french]: Both): Both => [english.replace('{n}', String(9000 + at)), french]
    sowThread(
      cloud,
      place,
      account,
      say,
      { subject: fill(subject), from: 'customer', said: [['they', ...fill(text)]], hoursAgo: 800 + at, at: 'app' },
      seedId(64, at),
    )
  }
}

const sow: Seed = (cloud) => {
  for (const [number, place] of PLACES.entries()) sowMail(cloud, place, number)
}
export default sow
