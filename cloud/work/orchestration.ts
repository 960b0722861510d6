/*
 * Takes a team of agents and people through the open cards of a project in small steps. `startRun`
 * copies the cards into a run and `keepPiloting` looks at it in a loop; each look frees cards
 * whose blockers are accepted, moves cards at work at most one stage on, hands out at most one new
 * card and may ask a question. `advance` records a step on the run object itself by counting up
 * the revision and logging an event. The loop ends once the run waits for an answer or is over, so
 * going on after an answer needs a new call of `keepPiloting`.
 */
import type { OrchestrationRun, OrchestrationRunCard, OrchestrationSetup } from '../../renderer/api/orchestration.ts'
import { agentOfUser } from '../agents/agents.ts'
import { hostStatusOf, runnerHosts } from '../agents/desktop-hosts.ts'
import { hasEnded as hasRunEnded, missions, type MissionRow } from '../agents/missions.ts'
import { cards, cardsOf, changeCard, dependencyStateOf } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { languageOf, workspaces } from '../server/directory.ts'
import { newestBy, now, textOf } from '../server/input.ts'
import { sayIn } from '../server/words.ts'
import { columnsOfScope, defaultScopeOf, projects, type ProjectRow } from '../projects/projects.ts'
import { startCardMission } from './agent-work.ts'
import { progressOf } from './card-status.ts'
import { moveCard } from './tool-deeds.ts'

export const orchestrations = (cloud: Cloud) => cloud.table<OrchestrationRun>('orchestrationRuns')

/**
 * A run that waits for input or for a runner has not ended.
 */
export const hasEnded = ({ status }: OrchestrationRun) => status === 'completed' || status === 'cancelled'

interface Step {
  kind: string
  payload?: object
  /** The pilot, unless somebody else did it. */
  actorUserId?: string
}

/** Changes a run: readers keep the state with the highest revision. */
export function advance(run: OrchestrationRun, fields: Partial<OrchestrationRun>, { kind, payload, ...by }: Step) {
  // The revision is written after `fields`, so no caller can override it, and it goes up even when
  // `fields` is empty: an event alone is a change too.
  Object.assign(run, fields, { revision: run.revision + 1 })
  const actorUserId = by.actorUserId ?? run.orchestratorUserId
  run.events.push({ id: crypto.randomUUID(), kind, createdAt: now(), actorUserId, payload: { ...payload } })
  return run
}

/** Whether the pilot can think: one that works on a computer needs one that is on and has its tool. */
export function hasRunner(cloud: Cloud, { orchestratorUserId }: Pick<OrchestrationRun, 'orchestratorUserId'>) {
  // A cloud agent needs no computer. For others a host must be in the pilot's workspace, be online
  // and offer the provider of the pilot's local runner.
  const pilot = agentOfUser(cloud, orchestratorUserId)
  if (pilot?.executionMode === 'cloud') return true
  return runnerHosts(cloud)
    .filter((host) => host.workspaceId === pilot?.workspaceId && hostStatusOf(host) === 'online')
    .some(({ providers }) => providers.some(({ provider }) => provider === pilot?.localRunner?.provider))
}

export const openCards = (cloud: Cloud, projectId: string) =>
  cardsOf(cloud, projectId).filter(
    ({ status, archived, parentTaskId }) =>
      !archived && !parentTaskId && (status === 'open' || status === 'in_progress'),
  )

/** Adds a run; `keepPiloting` sets it going. */
export function startRun(
  cloud: Cloud,
  { id: projectId }: Pick<ProjectRow, 'id'>,
  setup: OrchestrationSetup,
  actorUserId?: string,
): OrchestrationRun {
  // The pilot gets cards only if the team has nobody else. This also keeps `team` from being
  // empty, which the modulo below relies on.
  const others = setup.teamUserIds.filter((id) => id !== setup.orchestratorUserId)
  const team = others.length ? others : [setup.orchestratorUserId]
  // Cards are dealt in turn: with a team of two, cards 0, 2 and 4 go to the first member, 1 and 3
  // to the second. A locked card keeps its first assignee, or nobody, yet still uses up its turn.
  const runCards = openCards(cloud, projectId).map((card, at): OrchestrationRunCard => {
    const { isBlocked, blockers } = dependencyStateOf(cloud, card.id)
    const isLocked = setup.lockedCardIds.includes(card.id)
    return {
      cardId: card.id,
      title: card.title,
      stage: isBlocked ? 'blocked' : 'pending',
      isBlocked,
      assigneeUserId: (isLocked ? card.assigneeIds[0] : team[at % team.length]) ?? null,
      assignmentLocked: isLocked,
      humanMilestone: setup.milestoneCardIds.includes(card.id),
      humanMilestoneApproved: false,
      blockers: blockers.map(({ cardId, title }) => ({ cardId, title })),
      acceptanceCriteria: [],
    }
  })
  const run = orchestrations(cloud).add({
    projectId,
    revision: 1,
    createdAt: now(),
    status: hasRunner(cloud, setup) ? 'running' : 'waiting_runner',
    objective: setup.objective,
    acceptanceCriteria: setup.acceptanceCriteria,
    concurrency: setup.concurrency,
    orchestratorUserId: setup.orchestratorUserId,
    teamUserIds: setup.teamUserIds,
    cards: runCards,
    questions: [],
    events: [],
  })
  // The run is added at revision 1, so the started event brings it to 2.
  return advance(
    run,
    {},
    { kind: 'started', payload: { summary: setup.objective }, ...(actorUserId && { actorUserId }) },
  )
}

/** Cards that are finished free those that waited for them. */
function release(run: OrchestrationRun) {
  const accepted = new Set(run.cards.flatMap(({ stage, cardId }) => (stage === 'accepted' ? [cardId] : [])))
  for (const card of run.cards) {
    // Blockers count here only if they are cards of this run. One from outside could never be
    // accepted in it and would hold the card back for good; `close` still asks for the board's own
    // dependencies.
    card.isBlocked = card.blockers.some(
      ({ cardId }) => run.cards.some((other) => other.cardId === cardId) && !accepted.has(cardId),
    )
    if (!card.isBlocked && card.stage === 'blocked') card.stage = 'pending'
  }
}

/** The last run for which the pilot has sent an agent to a card. */
const lastRunOn = (cloud: Cloud, { orchestratorUserId }: OrchestrationRun, cardId: string) =>
  missions(cloud)
    .filter(({ card, launcherUserId }) => card?.id === cardId && launcherUserId === orchestratorUserId)
    .toSorted(newestBy('createdAt'))[0]

/** The card is whoever's to whom the pilot gave it. */
function assign(cloud: Cloud, { cardId, assigneeUserId }: OrchestrationRunCard) {
  const card = cards(cloud).get(cardId)
  // Whoever is on the card already stays; the new assignee is added behind them.
  if (!card || !assigneeUserId || card.assigneeIds.includes(assigneeUserId)) return
  changeCard(cloud, cardId, { assigneeIds: [...card.assigneeIds, assigneeUserId] })
}

/** What the pilot accepts is done on the board too; false while it waits for other cards. */
function close(cloud: Cloud, cardId: string) {
  const card = cards(cloud).get(cardId)
  // A card that no longer exists counts as closed, or its run could never have all its cards
  // accepted.
  if (!card) return true
  if (dependencyStateOf(cloud, cardId).isBlocked) return false
  const columns = columnsOfScope(cloud, defaultScopeOf(cloud, card.projectId)?.id)
  const last = columns.find((column) => progressOf(cloud, column).isFinal)
  if (last) moveCard(cloud, card, last)
  changeCard(cloud, cardId, { status: 'done' })
  return true
}

/** What people have answered or asked to change since the run began, for whoever works on the card next. */
function saidFor(cloud: Cloud, { questions, events, projectId }: OrchestrationRun, { cardId }: OrchestrationRunCard) {
  const words = sayIn(languageOf(cloud, projects(cloud).get(projectId)!.workspaceId))
  // After a run that came to nothing, the answer is for its card alone.
  const isMeant = (of: OrchestrationRun['questions'][number]) => of.cardId === cardId || !missions(cloud).get(of.id)
  // A question from `askAgain` has the id of the mission that came to nothing, so the lookup finds
  // it and its answer stays with its own card. One from `ask` has a random id that matches no
  // mission, so its answer goes along with every card sent out later.
  const answers = questions
    .filter((question) => question.answer && isMeant(question))
    .map(({ title, answer }) => `${title}\n${words('Answer:', 'Réponse :')} ${answer}`)
  const corrections = events
    .filter(({ kind, payload }) => kind === 'milestone_rejected' && payload['cardId'] === cardId && payload['summary'])
    .map(({ payload }) => `${words('To correct:', 'À corriger :')} ${textOf(payload['summary'])}`)
  return [...answers, ...corrections]
}

/** A step of a card's work: agents carry it out, people are waited for. */
function step(cloud: Cloud, run: OrchestrationRun, card: OrchestrationRunCard) {
  // The branches exclude each other, so a card makes one move in a look: from assigned to running,
  // review and accepted takes three looks at least. None of them handles human_pending, so a card
  // that a person has stays there as far as this function goes.
  const agent = agentOfUser(cloud, card.assigneeUserId)
  const row = cards(cloud).get(card.cardId)
  const last = lastRunOn(cloud, run, card.cardId)
  const tell = (kind: string) => void advance(run, {}, { kind, payload: { title: card.title } })
  if (card.stage === 'assigned') {
    card.stage = agent ? 'running' : 'human_pending'
    // If the pilot's last mission on this card is still going, it is carried on with instead of
    // starting a second one.
    if (agent && row && (!last || hasRunEnded(last)))
      startCardMission(cloud, agent, row, run.orchestratorUserId, saidFor(cloud, run, card))
    tell(agent ? 'card_dispatched' : 'human_assignment_changed')
  } else if (
    card.stage === 'running' &&
    (!last || (last.status === 'completed' && (last.resolutionStatus ?? 'done') === 'done'))
  ) {
    // Also reached when there is no mission at all; the title then serves as the summary. A
    // completed mission without a resolution counts as done.
    card.stage = 'review'
    card.reviewSummary = last?.summaryText ?? card.title
    tell('mission_terminal')
  } else if (card.stage === 'running' && last?.status === 'awaiting_approval') {
    // Whoever looks at the run sees why nothing moves.
    const latest = run.events.findLast(({ payload }) => payload['title'] === card.title)
    // Every look passes here while the approval is pending. Comparing with the latest event of
    // that title logs it once instead of raising the revision each time.
    if (latest?.kind !== 'decision_requested') tell('decision_requested')
  } else if (card.stage === 'running' && last && hasRunEnded(last)) {
    // One question for each run that came to nothing: after any answer an agent is sent again.
    const question = run.questions.find(({ id }) => id === last.id)
    // The mission's id ties the question to this one failure. Once it is resolved, the card is
    // assigned again and the next look starts a new mission; if that fails too, its different id
    // leads to a question of its own.
    if (!question) askAgain(cloud, run, card, last)
    else if (question.status === 'resolved') card.stage = 'assigned'
  } else if (
    card.stage === 'review' &&
    (!card.humanMilestone || card.humanMilestoneApproved) &&
    close(cloud, card.cardId)
  ) {
    // `close` comes last in the condition because it changes the board, which must not happen
    // before a milestone is approved. While it returns false, the card stays in review and is
    // tried again at the next look.
    card.stage = 'accepted'
    tell('card_reviewed')
  }
}

/**
 * These stages take up a place under `concurrency`. Review does not, so a card that waits for
 * approval keeps no other from starting.
 */
const isActive = ({ stage }: OrchestrationRunCard) =>
  stage === 'assigned' || stage === 'running' || stage === 'human_pending'

/**
 * Runs that have a loop going, told apart by object identity. Being weak, the set keeps no run in
 * memory.
 */
const piloted = new WeakSet<OrchestrationRun>()

/** Has the pilot go on with a run, unless it is at it already. */
export function keepPiloting(cloud: Cloud, run: OrchestrationRun) {
  if (piloted.has(run)) return
  piloted.add(run)
  cloud.play(async () => {
    while (run.status === 'running' || run.status === 'waiting_runner') {
      await cloud.pause(3)
      // The status is read again below because it may have changed during the pause; without that,
      // a run cancelled meanwhile would be set back to running.
      const status = hasRunner(cloud, run) ? 'running' : 'waiting_runner'
      if (run.status === 'running' && status === 'running') pilot(cloud, run)
      else if ((run.status === 'running' || run.status === 'waiting_runner') && run.status !== status)
        advance(run, { status }, { kind: status === 'running' ? 'resumed' : 'no_progress' })
    }
    // Without this, a run that stopped for a question could not be piloted again.
    piloted.delete(run)
  })
}

/** One look of the pilot at its run: it hands out cards, asks one question, and ends with the last card. */
function pilot(cloud: Cloud, run: OrchestrationRun) {
  release(run)
  // `every` is true for an empty list, so a run without cards completes at its first look.
  if (run.cards.every(({ stage }) => stage === 'accepted')) {
    advance(run, { status: 'completed' }, { kind: 'completed' })
    return
  }
  const before = run.revision
  for (const card of run.cards.filter((candidate) => isActive(candidate) || candidate.stage === 'review'))
    step(cloud, run, card)
  const next = run.cards.find(({ stage }) => stage === 'pending')
  // Counted after the steps above, so a place freed in this look is filled in it: at a concurrency
  // of 2, when one of two running cards goes to review, a pending one is assigned.
  if (next && run.cards.filter(isActive).length < run.concurrency) {
    next.stage = 'assigned'
    assign(cloud, next)
    advance(run, {}, { kind: 'card_assigned', payload: { title: next.title } })
  }
  // A new run stands at revision 2, so this question comes after five more changes at the
  // earliest. Any earlier question, even one about a failed mission, keeps it from being asked.
  if (run.revision > 6 && !run.questions.length) ask(cloud, run)
  // An open question doesn't hold up other work: the run waits only after a look that changed
  // nothing. The new status then ends the loop in `keepPiloting`.
  if (run.revision === before && run.questions.some(({ status }) => status === 'open'))
    advance(run, { status: 'waiting_input' }, { kind: 'waiting_input' })
}

const QUESTION = {
  en: {
    title: 'May the work change what customers see before the launch?',
    details: 'Some steps can go live at once. Others would have to wait behind a switch.',
    proposedAnswers: ['Go live at once', 'Wait for the launch'],
  },
  fr: {
    title: 'Le travail peut-il changer ce que voient les clients avant le lancement ?',
    details: "Certaines étapes peuvent être mises en ligne tout de suite. D'autres attendraient derrière un bouton.",
    proposedAnswers: ['Mettre en ligne tout de suite', 'Attendre le lancement'],
  },
}

type Question = Pick<OrchestrationRun['questions'][number], 'title' | 'details' | 'proposedAnswers'>

function askAbout(run: OrchestrationRun, { cardId }: OrchestrationRunCard, question: Question, id: string) {
  run.questions.push({ id, status: 'open', cardId, ...question })
  const { title, details } = question
  advance(run, {}, { kind: 'question_created', payload: { questionId: id, title, details } })
}

const localeOf = (cloud: Cloud, { projectId }: OrchestrationRun) =>
  workspaces(cloud).get(projects(cloud).get(projectId)!.workspaceId)!.locale

export function ask(cloud: Cloud, run: OrchestrationRun) {
  // With no card at work nothing is asked, and `pilot` comes back to it at a later look.
  const card = run.cards.find(isActive)
  if (card) askAbout(run, card, QUESTION[localeOf(cloud, run)], crypto.randomUUID())
}

function askAgain(cloud: Cloud, run: OrchestrationRun, card: OrchestrationRunCard, { id, summaryText }: MissionRow) {
  const say = sayIn(localeOf(cloud, run))
  const title = say(`The agent did not finish “${card.title}”`, `L’agent n’a pas terminé « ${card.title} »`)
  askAbout(run, card, { title, details: summaryText ?? '', proposedAnswers: [say('Try again', 'Réessayer')] }, id)
}
