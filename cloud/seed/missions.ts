/*
 * Gives the seeded workspaces a history of agent missions, with their progress, tool calls,
 * proposals and pictures. For each place the seed turns LINES into rows through `addLine`, then
 * uses some of those rows by position to attach proposals and a delegation, and ends with 24
 * weekly routine runs. Times are reckoned back from the moment of seeding, so the data looks
 * recent whenever it is sown. `large` works apart from this and adds 2,000 bare missions to the
 * first place.
 */
import type { MissionResolution, MissionStatus } from '../../renderer/api/missions.ts'
import type { Cloud } from '../server/cloud.ts'
import { addMission, missions, type MissionRow } from '../agents/missions.ts'
import { addProposal } from '../agents/proposals.ts'
import { attachments } from '../projects/card-talk.ts'
import { files } from '../server/files.ts'
import { paint } from '../server/pictures.ts'
import type { Seed } from '../server/seeds.ts'
import { agentUserId, type SeedAgent } from './agents.ts'
import { ADAS_LAPTOP } from './desktop-hosts.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES, seedId, type SeedCard, type SeedPlace } from './plan.ts'
import { sayIn } from '../server/words.ts'

interface Line {
  agent: SeedAgent
  status: MissionStatus
  resolution?: MissionResolution
  /**
   * A key into the place's cards, so one line finds the matching card in each workspace. With null
   * the mission has neither card nor project.
   */
  card: keyof SeedPlace['cards'] | null
  /** Days ago, and how long it took in minutes. */
  ago: number
  minutes: number
  /**
   * The summary is left out while there is nothing to report, as for running and queued missions,
   * and is then stored as null.
   */
  en: [objective: string, summary?: string]
  fr: [objective: string, summary?: string]
}

/**
 * The seed refers to entries by position: 1 asks for approval and gets the proposals, 4 runs
 * locally and asks for a command, and 5 is the mission that 4 was delegated from. Add new lines at
 * the end, or adjust those indexes.
 */
const LINES: Line[] = [
  {
    agent: 'scout',
    status: 'running',
    card: 'pricing',
    ago: 0,
    minutes: 4,
    en: ['Compare how five competitors show their prices'],
    fr: ['Comparer comment cinq concurrents présentent leurs prix'],
  },
  {
    agent: 'patch',
    status: 'awaiting_approval',
    card: 'crash',
    ago: 0,
    minutes: 12,
    en: ['Find out why the photo editor crashes', 'Waits for somebody to approve two new cards.'],
    fr: ["Comprendre pourquoi l'éditeur de photos plante", 'Attend que quelqu’un approuve deux nouvelles cartes.'],
  },
  {
    agent: 'quill',
    status: 'queued',
    card: 'offline',
    ago: 0,
    minutes: 0,
    en: ['Keep drafts in a local store while there is no connection'],
    fr: ['Garder les brouillons dans un stockage local sans connexion'],
  },
  {
    agent: 'quill',
    status: 'completed',
    resolution: 'done',
    card: 'search',
    ago: 1,
    minutes: 26,
    en: ['Tolerate one wrong letter in the product search', 'The search forgives one wrong letter. All 48 tests pass.'],
    fr: ['Tolérer une lettre fausse dans la recherche', 'La recherche tolère une lettre fausse. Les 48 tests passent.'],
  },
  {
    agent: 'quill',
    status: 'completed',
    resolution: 'partial',
    card: 'checkout',
    ago: 2,
    minutes: 41,
    en: [
      'Merge address and payment into one step',
      'The two steps are one. The order summary still jumps on small screens.',
    ],
    fr: [
      'Réunir adresse et paiement en une étape',
      "Les deux étapes n'en font qu'une. Le récapitulatif saute encore sur petit écran.",
    ],
  },
  {
    agent: 'patch',
    status: 'completed',
    resolution: 'needs_input',
    card: 'checkout',
    ago: 3,
    minutes: 9,
    en: [
      'Explain the drop in paid orders',
      'Two causes are possible:\n1. The card form rejects spaces\n2. The voucher field takes the focus\nWhich one should I look into first?',
    ],
    fr: [
      'Expliquer la baisse des commandes payées',
      'Deux causes possibles :\n1. Le formulaire refuse les espaces\n2. Le champ du bon prend le focus\nPar laquelle commencer ?',
    ],
  },
  {
    agent: 'scout',
    status: 'completed',
    resolution: 'blocked',
    card: 'timeline',
    ago: 4,
    minutes: 7,
    en: ['Collect the delivery notes of March', 'The notes of the carrier can only be read with their password.'],
    fr: ['Réunir les bons de livraison de mars', "Les bons du transporteur ne s'ouvrent qu'avec leur mot de passe."],
  },
  {
    agent: 'scout',
    status: 'completed',
    resolution: 'impossible',
    card: null,
    ago: 5,
    minutes: 3,
    en: ['Find the sales figures of Northwind for this year', 'They are not public before next spring.'],
    fr: ["Trouver le chiffre d'affaires de Marceau pour cette année", 'Il ne sera public que le printemps prochain.'],
  },
  {
    agent: 'patch',
    status: 'failed',
    card: 'search',
    ago: 6,
    minutes: 2,
    en: ['Measure the search on the staging server', 'The staging server did not answer.'],
    fr: ['Mesurer la recherche sur le serveur de test', "Le serveur de test n'a pas répondu."],
  },
  {
    agent: 'relay',
    status: 'cancelled',
    card: 'welcome',
    ago: 7,
    minutes: 1,
    en: ['Write five variants of the welcome e-mail', 'Mission cancelled by user'],
    fr: ["Écrire cinq variantes de l'e-mail de bienvenue", "Mission annulée par l'utilisateur"],
  },
  {
    agent: 'scout',
    status: 'budget_exhausted',
    card: 'pricing',
    ago: 8,
    minutes: 18,
    en: ['List every feature that our plans name', 'The step budget was used up after 140 of about 200 features.'],
    fr: [
      'Lister chaque fonction que nos offres nomment',
      "Budget d'étapes épuisé après 140 fonctions sur 200 environ.",
    ],
  },
]

const ROUTINE = {
  en: ['Weekly look at open cards', 'Nine cards were asked after; two of them moved on.'],
  fr: ['Tour hebdomadaire des cartes ouvertes', 'Neuf cartes relancées, deux ont avancé.'],
} as const

/**
 * Runs parallel to TOOLS: the first step uses the first tool, and so on. Both lists need the same
 * length, and the `stepsCount` of 3 in the closing event has to follow them.
 */
const STEPS = {
  en: ['Read the card', 'Look for what is known already', 'Compare it with the other cards'],
  fr: ['Lire la carte', 'Chercher ce qui est déjà connu', 'Comparer avec les autres cartes'],
}
const TOOLS = ['get_card_details', 'search_documents', 'list_cards']

/** What the run said on its way, spread over the time that it took. */
function progressOf({ status, minutes, agent }: Line, place: SeedPlace, start: number, summary?: string) {
  // Each step yields two events, started and completed, numbered from 1 although the index starts
  // at 0.
  const steps = STEPS[place.language].flatMap((reasonSummary, at) => [
    { event: 'step_started', data: { stepNumber: at + 1, toolId: TOOLS[at], reasonSummary } },
    { event: 'step_completed', data: { stepNumber: at + 1, success: true } },
  ])
  const local = { event: 'local_runner_started', data: { runner: 'codex', promptEstimatedTokens: 5200 } }
  // A mission that is still open has no closing event. Failed and cancelled ones carry their
  // summary as the message; what remains, `completed` and `budget_exhausted`, closes with
  // `complete` and the real status inside. Queued missions never get here, since `addLine` gives
  // them an empty progress.
  const ends =
    status === 'running' || status === 'awaiting_approval'
      ? []
      : status === 'failed'
        ? [{ event: 'error', data: { message: summary } }]
        : status === 'cancelled'
          ? [{ event: 'cancelled', data: { message: summary } }]
          : [{ event: 'complete', data: { status, summary, stepsCount: 3 } }]
  const events = [{ event: 'planning', data: {} }, ...(agent === 'quill' ? [local] : []), ...steps, ...ends]
  // The first event falls on the start and the last one a stride before the end, so a running
  // mission shows nothing from the future. A weekly run of 6 minutes has 8 events, 45 seconds
  // apart, the last after 5 minutes 15. There are always at least seven events, so the division is
  // sound even for 0 minutes.
  const stride = (minutes * 60_000) / events.length
  return events.map((event, at) => ({ ...event, createdAt: new Date(start + at * stride).toISOString() }))
}

const cardOf = (card: SeedCard) => ({ id: card.id, title: card.title })

/**
 * Stores one line as a mission and returns the row, which the seed needs for proposals and
 * delegation. `number` must be unique within a place, because the mission id and the ids of its
 * tool calls come from it.
 */
function addLine(cloud: Cloud, place: SeedPlace, line: Line, number: number): MissionRow {
  const { agent, status, resolution = null, card: name, ago, minutes } = line
  const [objective, summary] = line[place.language]
  // Null passes through, and the project is later taken from the card, so a mission cannot name a
  // project that its card is not in.
  const card = name && place.cards[name]
  // With `ago` 0 the start is reckoned back from now, so a mission of 12 minutes began 12 minutes
  // ago and reaches up to the present. Older ones start at a time set by the day alone.
  const start = ago ? Date.parse(daysFromNow(-ago, 14)) : Date.now() - minutes * 60_000
  // The agent alone decides where a mission runs: those of `quill` run on the desktop and get a
  // host and a runner, the others run in the cloud.
  const isLocal = agent === 'quill'
  const end = new Date(start + minutes * 60_000).toISOString()
  // English ids count from 1 and French ones from 1001. LINES fill 1 to 11 and the weekly runs 102
  // to 125, or 1001 to 1011 and 1102 to 1125 in French. The end of the run is written as
  // `updatedAt` in a second step, and the row that `change` returns is what callers receive.
  return missions(cloud).change(
    addMission(cloud, {
      id: seedId(14, number + (place.language === 'fr' ? 1001 : 1)),
      workspaceId: place.workspaceId,
      executionMode: isLocal ? 'local_desktop' : 'cloud',
      agentUserId: agentUserId(place, agent),
      launcherUserId: PEOPLE.ada,
      objective,
      status,
      resolutionStatus: resolution,
      summaryText: summary ?? null,
      project: card ? { id: card.project.id, name: card.project.name, githubRepoFullName: null } : null,
      card: card ? cardOf(card) : null,
      progress: status === 'queued' ? [] : progressOf(line, place, start, summary),
      toolExecutions:
        status === 'queued'
          ? []
          : TOOLS.map((toolId, at) => ({
              id: `${number}-${at}`,
              toolId,
              // A run that failed did so at its last step.
              status: status === 'failed' && at === TOOLS.length - 1 ? 'execution_error' : 'executed',
              durationMs: 900 + at * 700,
              createdAt: new Date(start).toISOString(),
            })),
      // Only the seeded computer may take it: it stays as it is.
      ...(isLocal && { targetHostId: ADAS_LAPTOP, runner: { provider: 'codex', model: 'gpt-5-codex' } }),
      createdAt: new Date(start).toISOString(),
    }).id,
    { updatedAt: end },
  )
}

const CARDS_TO_CREATE = {
  en: ['Turn the photo only once it is loaded', 'Test the editor with photos of 40 megapixels'],
  fr: ["Ne tourner la photo qu'une fois chargée", "Tester l'éditeur avec des photos de 40 mégapixels"],
}

/**
 * `asking` is the mission that waits for approval and `local` one that ran on the desktop. The
 * first three proposals pass no status of their own; the four decided ones below set theirs.
 */
function addProposals(cloud: Cloud, place: SeedPlace, asking: MissionRow, local: MissionRow) {
  const say = sayIn(place.language)
  const cards = CARDS_TO_CREATE[place.language].map((title) => ({ title }))
  addProposal(cloud, asking, 'create_cards_bulk', say('Both are needed to mend it', 'Les deux sont nécessaires'), {
    cards,
  })
  addProposal(cloud, asking, 'add_comment', say('Tell Marc what caused it', 'Dire la cause à Marc'), {
    content: say(
      'The editor turns a photo that is not there yet.',
      "L'éditeur tourne une photo qui n'est pas encore là.",
    ),
  })
  // Belongs to the local mission because it would run a command on somebody's computer, so the
  // owner of that machine has to review it.
  addProposal(
    cloud,
    local,
    'terminal.exec',
    say('The tests need a fresh database', 'Les tests ont besoin d’une base neuve'),
    { command: 'npm run db:reset' },
    { reviewRequirement: 'machine_owner' },
  )
  // Status, tool and age in days, one entry for each way a proposal can have ended.
  const decided = [
    ['approved', 'create_mission_document', 3],
    ['rejected', 'update_card', 4],
    ['failed', 'email_microsoft_create_draft', 6],
    ['expired', 'move_card', 9],
  ] as const
  // One of the seeded documents.
  const written = { title: say('Crash reports of this month', 'Plantages du mois') }
  // These pass `asking` too, but the null `missionRunId` marks them as not belonging to that run.
  // Only the approved one has arguments, and only the failed one an error code.
  for (const [status, toolId, ago] of decided)
    addProposal(
      cloud,
      asking,
      toolId,
      say('Part of an earlier mission', "Partie d'une mission précédente"),
      status === 'approved' ? written : {},
      {
        status,
        missionRunId: null,
        createdAt: daysFromNow(-ago),
        ...(status === 'failed' && { errorCode: 'PLUGIN_NEEDS_RECONNECT' }),
      },
    )
}

/** What the agent that looked for the delivery notes left on the card. */
function addPictures(cloud: Cloud, { cards, language }: SeedPlace) {
  const say = sayIn(language)
  // File name, then the two colours for `paint`. The names follow the language of the place, the
  // pictures are the same in both.
  const sheets = [
    [say('delivery-note-march.png', 'bon-de-livraison-mars.png'), [244, 238, 222], [150, 138, 112]],
    [say('login-of-the-carrier.png', 'connexion-transporteur.png'), [214, 228, 246], [52, 88, 140]],
  ] as const
  for (const [originalName, from, to] of sheets) {
    const bytes = paint(360, 240, from, to)
    const file = files(cloud).add({ name: originalName, type: 'image/png', bytes })
    // With `commentId` null the picture hangs on the card itself and not on one of its comments.
    // The file goes in first, since the attachment needs its id.
    attachments(cloud).add({
      cardId: cards.timeline.id,
      commentId: null,
      fileId: file.id,
      originalName,
      mimeType: file.type,
      size: bytes.length,
    })
  }
}

const MANY = 2000

/** An agent that has worked for years. */
export const large: Seed = (cloud) => {
  const [place] = PLACES
  for (let at = 0; at < MANY; at++) {
    // Four missions share a day, told apart by the second argument, which runs from 8 to 11. The
    // first four are 10 days old and the last four 509, so all of them lie behind the missions in
    // LINES, the oldest of which is 8 days old.
    const createdAt = daysFromNow(-Math.floor(at / 4) - 10, 8 + (at % 4))
    // No id is passed, unlike in `addLine`, and neither progress nor tool calls. Every ninth
    // mission failed, beginning with the first, which makes 223 of 2,000.
    addMission(cloud, {
      workspaceId: place.workspaceId,
      agentUserId: agentUserId(place, 'scout'),
      launcherUserId: PEOPLE.ada,
      objective: `Look into question ${at + 1}`,
      status: at % 9 ? 'completed' : 'failed',
      project: { id: place.web.id, name: place.web.name, githubRepoFullName: null },
      createdAt,
      updatedAt: createdAt,
    })
  }
}

const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    // Keeps the order of LINES, which the indexes below depend on.
    const rows = LINES.map((line, at) => addLine(cloud, place, line, at))
    addProposals(cloud, place, rows[1]!, rows[4]!)
    addPictures(cloud, place)
    // What the drop in paid orders showed went on to the agent that builds.
    rows[4]!.delegatedFromMissionRunId = rows[5]!.id
    // Goes back 168 days in steps of a week, with weeks 7, 14 and 21 failing. Numbers start at 101
    // to stay clear of LINES, and the ROUTINE texts are copied because `Line` wants mutable tuples
    // while ROUTINE is read-only.
    for (let week = 1; week <= 24; week++)
      addLine(
        cloud,
        place,
        {
          agent: 'compass',
          status: week % 7 ? 'completed' : 'failed',
          resolution: 'done',
          card: null,
          ago: week * 7,
          minutes: 6,
          en: [...ROUTINE.en],
          fr: [...ROUTINE.fr],
        },
        100 + week,
      )
  }
}
export default seed
