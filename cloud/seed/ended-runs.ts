/*
 * Builds one finished run in the customers project of each place and, as a separate seed, a large
 * roadmap and a paused run with up to a thousand cards. The ordinary seed starts a run through the
 * same `startRun` as the large one, then overwrites its state with `endedRun` and its events with
 * `historyOf`. That order matters, because the history reads the question and the cards that
 * `endedRun` has just put on the run.
 */
import type { OrchestrationEvent, OrchestrationRun } from '../../renderer/api/orchestration.ts'
import { membersOfProject, projects } from '../projects/projects.ts'
import type { Seed } from '../server/seeds.ts'
import { sayIn } from '../server/words.ts'
import { advance, openCards, startRun } from '../work/orchestration.ts'
import { agentUserId } from './agents.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES, seedId, type SeedPlace } from './plan.ts'
import { LARGE_PROJECT } from './projects.ts'

/** A run that is over, with a longer history than anybody reads at once; and one with very many cards. */
export const needs = ['directory', 'projects', 'runs-and-drafts']

/**
 * With the 12 days below, one event falls every 2.4 hours. `endedRun` uses the same number as the
 * revision, so that it equals the length of the history.
 */
const EVENTS = 120
const DAYS = 12
/**
 * One card goes through these five steps in five events before the next card has its turn.
 */
const STEPS = ['card_assigned', 'card_dispatched', 'assumption_recorded', 'mission_terminal', 'card_reviewed'] as const

/** From its first to its last day, the question of an early day among them. */
function historyOf(run: OrchestrationRun, assumptions: readonly string[]): OrchestrationEvent[] {
  // Must be there already: events 11 and 14 read its id, and the `!` only silences the compiler.
  const [question] = run.questions
  const begin = Date.parse(daysFromNow(-DAYS - 2))
  return Array.from({ length: EVENTS }, (_, at): OrchestrationEvent => {
    // Event 7 belongs to the second card, as 7 / 5 rounds down to 1; after the last card it starts
    // again with the first. A run without cards would fail here at event 1, where the title of a
    // missing card is read.
    const card = run.cards[Math.floor(at / STEPS.length) % run.cards.length]!
    const kind = STEPS[at % STEPS.length]!
    // Event 0 falls 14 days ago and event 119 is 11.9 days later, so the run ended about two days
    // ago.
    const createdAt = new Date(begin + (at * DAYS * 24 * 3600_000) / EVENTS).toISOString()
    const common = { id: `${run.id}-${at}`, createdAt, actorUserId: run.orchestratorUserId }
    // The fixed events replace the step that would have fallen on their position. Event 11 would
    // have been a card_dispatched, and event 14, 7.2 hours later, a card_reviewed.
    if (at === 0) return { ...common, kind: 'started', actorUserId: PEOPLE.ada, payload: { summary: run.objective } }
    if (at === 11) return { ...common, kind: 'question_created', payload: { questionId: question!.id } }
    if (at === 14)
      return { ...common, kind: 'question_answered', actorUserId: PEOPLE.lea, payload: { questionId: question!.id } }
    if (at === EVENTS - 1) return { ...common, kind: 'completed', payload: {} }
    // Assumptions fall on events 2, 7, 12 and so on, alternately even and odd, so two texts take
    // turns.
    const summary = kind === 'assumption_recorded' ? assumptions[at % assumptions.length] : card.title
    return { ...common, kind, payload: { summary } }
  })
}

function endedRun(place: SeedPlace, run: OrchestrationRun): Partial<OrchestrationRun> {
  const say = sayIn(place.language)
  const summaries = [
    say(
      'Five e-mails, one question each. Léa read all of them, and two customers tried the first.',
      'Cinq e-mails, une question chacun. Léa les a tous relus, et deux clients ont essayé le premier.',
    ),
    say('Nine steps, each with the person who does it.', 'Neuf étapes, chacune avec la personne qui s’en charge.'),
    say('Eleven of fourteen answered the call.', 'Onze personnes sur quatorze ont répondu.'),
  ]
  return {
    revision: EVENTS,
    status: 'completed',
    createdAt: daysFromNow(-DAYS - 2),
    cards: run.cards.map((card, at) => ({
      ...card,
      stage: 'accepted',
      isBlocked: false,
      blockers: [],
      reviewSummary: summaries[at % summaries.length]!,
    })),
    questions: [
      {
        id: seedId(31, place.language === 'fr' ? 2 : 1),
        status: 'resolved',
        title: say('Who signs the welcome e-mails?', 'Qui signe les e-mails de bienvenue ?'),
        details: say('Customers answer a person more often.', 'Les clients répondent plus volontiers à une personne.'),
        proposedAnswers: [say('Léa', 'Léa'), say('The whole team', 'Toute l’équipe')],
        answer: say('Léa, with her picture.', 'Léa, avec sa photo.'),
      },
    ],
  }
}

const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    const say = sayIn(place.language)
    const run = startRun(cloud, place.customers, {
      objective: say(
        'New customers find their way in the first week.',
        'Les nouveaux clients s’y retrouvent dès la première semaine.',
      ),
      acceptanceCriteria: [
        say('Nobody has to ask where to begin', 'Personne n’a à demander par où commencer'),
        say('Every e-mail has one question', 'Chaque e-mail pose une seule question'),
      ],
      orchestratorUserId: agentUserId(place, 'relay'),
      teamUserIds: [agentUserId(place, 'relay'), PEOPLE.lea, PEOPLE.ada],
      concurrency: 2,
      lockedCardIds: [],
      milestoneCardIds: openCards(cloud, place.customers.id)
        .slice(0, 1)
        .map(({ id }) => id),
    })
    // The argument is evaluated first, so `endedRun` still sees the cards that `startRun` chose
    // and copies them with their new stage.
    Object.assign(run, endedRun(place, run))
    run.events = historyOf(run, [
      say('People read the first e-mail on their phone.', 'Le premier e-mail se lit sur le téléphone.'),
      say('The tour stays as it is until spring.', 'La visite reste telle quelle jusqu’au printemps.'),
    ])
  }
}
export default seed

const LARGE_RUN = 1000
const LARGE_ROADMAP = { phases: 10, deliverables: 100 }

export const large: Seed = (cloud) => {
  const planned = projects(cloud).get(PLACES[0].customers.id)!
  // Ten phases of a hundred deliverables make a thousand. Ids count from 0 and titles from 1:
  // 'd-3-7' is 'Deliverable 8 of step 4'.
  planned.roadmap.phases = Array.from({ length: LARGE_ROADMAP.phases }, (_phase, at) => ({
    id: `phase-${at}`,
    name: `Step ${at + 1}`,
    description: '',
    estimatedDuration: '',
    deliverables: Array.from({ length: LARGE_ROADMAP.deliverables }, (_deliverable, number) => ({
      id: `d-${at}-${number}`,
      title: `Deliverable ${number + 1} of step ${at + 1}`,
      priority: 'medium',
    })),
  }))
  const project = projects(cloud).get(LARGE_PROJECT.id)!
  const team = membersOfProject(cloud, project.id).map(({ userId }) => userId)
  const run = startRun(cloud, project, {
    objective: 'Every product stands in the new catalogue.',
    acceptanceCriteria: ['No product is missing'],
    orchestratorUserId: agentUserId(PLACES[0], 'scout'),
    teamUserIds: team,
    concurrency: 5,
    lockedCardIds: [],
    milestoneCardIds: [],
  })
  // An upper limit, not a promise: a project with fewer cards keeps all that the run was given.
  run.cards = run.cards.slice(0, LARGE_RUN)
  advance(run, { status: 'paused' }, { kind: 'paused' })
}
