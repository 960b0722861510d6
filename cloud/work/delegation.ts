/*
 * Gathers what waits for a person in a workspace and carries an answer back to the agents.
 * itemsFor turns open attentions, proposals, pipeline runs, documents, driven projects and kept
 * corrections into items of one shape, each with a prefixed id and the bare id of its source. In
 * the other direction, answerAttention looks for an agent through agentFor and either settles the
 * question and passes the answer to goOnWith, or keeps it in savedAnswers. A kept answer comes
 * back with its item as recovery, so the question stays open with its text at hand.
 */
import type { DelegationDelivery, DelegationItem } from '../../renderer/api/delegation.ts'
import { startCardMission } from './agent-work.ts'
import { agentOfUser, agents, type AgentRow } from '../agents/agents.ts'
import { attentions, type AttentionRow } from '../projects/card-talk.ts'
import { cards, type CardRow } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { documents, visibleTo } from '../documents/documents.ts'
import { guide, hasEnded as hasRunEnded, missions } from '../agents/missions.ts'
import { deliveries, latestDelivery, type DeliveryRow } from './deliveries.ts'
import type { Account } from '../server/accounts.ts'
import { hasEnded, orchestrations } from './orchestration.ts'
import { pipelineRuns } from '../pipelines/pipeline-runs.ts'
import { projects, projectsFor, type ProjectRow } from '../projects/projects.ts'
import { proposals } from '../agents/proposals.ts'
import { newestBy } from '../server/input.ts'

/** Answers that were kept although nobody could go on with the work, by the id of their attention. */
const savedAnswers = (cloud: Cloud) => cloud.table<{ id: string; answer: string }>('savedAnswers')

/**
 * A missing or unknown project gives empty strings, which itemsFor later reads as belonging to no
 * project.
 */
const about = (cloud: Cloud, projectId: string | null | undefined) => {
  const project = projects(cloud).get(projectId ?? '')
  return { projectId: project?.id ?? '', projectName: project?.name ?? '' }
}

function toAttentionItem(cloud: Cloud, row: AttentionRow, card: CardRow): DelegationItem {
  const { id, kind, title, details, code, proposedAnswers, createdAt } = row
  const answer = savedAnswers(cloud).get(id)?.answer
  // The agent is the one of the last run that touched this attention; without such a run the field
  // is left out.
  const agentUserId = missions(cloud).get(row.lastMissionRunId ?? '')?.agentUserId
  return {
    id: `attention:${id}`,
    sourceId: id,
    cardId: card.id,
    ...(agentUserId && { agentUserId }),
    kind,
    title,
    details,
    createdAt,
    ...about(cloud, card.projectId),
    ...(code && { systemCode: code }),
    ...(proposedAnswers.length && { choices: proposedAnswers }),
    ...(answer && { recovery: { type: 'answer', answer } }),
  }
}

/** What waits on a project that an agent drives. */
function pilotItems(cloud: Cloud, project: ProjectRow, userId: string): DelegationItem[] {
  return orchestrations(cloud)
    .filter((run) => run.projectId === project.id && !hasEnded(run))
    .flatMap((run) => {
      // Questions and steps have no time of their own here, so they take that of the run's latest
      // event, or the run's start when it has none.
      const common = {
        ...about(cloud, project.id),
        runId: run.id,
        createdAt: run.events.at(-1)?.createdAt ?? run.createdAt,
      }
      const questions = run.questions
        .filter(({ status }) => status === 'open')
        .map(({ id, title, details, proposedAnswers, cardId }): DelegationItem => ({
          ...common,
          id: `question:${id}`,
          kind: 'project_question',
          sourceId: id,
          title,
          details,
          choices: proposedAnswers,
          ...(cardId && { cardId }),
        }))
      // A card gives one item at most. An unapproved milestone in review is shown to whoever sees
      // the project, while a human contribution is shown only to the person it is assigned to.
      const steps = run.cards.flatMap((card): DelegationItem[] => {
        const item = { ...common, sourceId: card.cardId, cardId: card.cardId, title: card.title }
        if (card.stage === 'review' && card.humanMilestone && !card.humanMilestoneApproved)
          return [{ ...item, id: `milestone:${card.cardId}`, kind: 'milestone', details: card.reviewSummary ?? '' }]
        if (card.stage === 'human_pending' && card.assigneeUserId === userId)
          return [{ ...item, id: `contribution:${card.cardId}`, kind: 'human_contribution' }]
        return []
      })
      return [...questions, ...steps]
    })
}

/** Everything in a workspace that waits for somebody, newest first. */
export function itemsFor(cloud: Cloud, workspaceId: string, userId: string): DelegationItem[] {
  // These projects bound the whole list: attentions and driven projects are restricted to them at
  // once, the other sources by the filter at the end.
  const here = projectsFor(cloud, workspaceId, userId)
  const projectIds = new Set(here.map(({ id }) => id))
  const items = [
    ...attentions(cloud)
      .all()
      .flatMap((row) => {
        // The card may be gone while its attention remains; such a row is skipped, since the
        // project is known only through the card.
        const card = cards(cloud).get(row.cardId)
        return card && row.status === 'open' && projectIds.has(card.projectId)
          ? [toAttentionItem(cloud, row, card)]
          : []
      }),
    ...proposals(cloud)
      .filter((row) => row.workspaceId === workspaceId && row.status === 'pending')
      .map((row): DelegationItem => ({
        id: `proposal:${row.id}`,
        kind: 'proposal',
        sourceId: row.id,
        title: row.description,
        ...about(cloud, row.projectId),
        ...(row.cardId && { cardId: row.cardId }),
        createdAt: row.createdAt,
      })),
    ...pipelineRuns(cloud)
      .filter((run) => run.workspaceId === workspaceId && run.status === 'waiting_approval')
      .map((run): DelegationItem => ({
        id: `pipeline:${run.id}`,
        kind: 'pipeline_approval',
        sourceId: run.id,
        createdAt: run.startedAt,
        ...about(cloud, run.projectId),
        title: cards(cloud).get(run.cardId ?? '')?.title ?? run.name,
        details: run.name,
      })),
    ...visibleTo(
      cloud,
      documents(cloud).filter((row) => row.workspaceId === workspaceId && row.reviewStatus === 'pending_review'),
      userId,
    ).map((row): DelegationItem => ({
      id: `document:${row.id}`,
      kind: 'document_review',
      sourceId: row.id,
      title: row.title,
      ...about(cloud, row.projectId),
      details: row.description ?? '',
      createdAt: row.updatedAt,
    })),
    ...here.flatMap((project) => pilotItems(cloud, project, userId)),
    ...deliveries(cloud)
      .filter((row) => row.workspaceId === workspaceId && row.pendingCorrection !== undefined)
      .map((row): DelegationItem => ({
        id: `correction:${row.id}`,
        kind: 'correction',
        sourceId: row.id,
        title: row.snapshot.title,
        ...about(cloud, row.projectId),
        cardId: row.cardId,
        createdAt: row.createdAt,
        recovery: { type: 'correction', ...row.pendingCorrection! },
      })),
  ]
  // Items without a project pass, because there is no project to check them against. The rest must
  // belong to one the user has here.
  return items.filter(({ projectId }) => !projectId || projectIds.has(projectId)).toSorted(newestBy('createdAt'))
}

export function toDelivery(cloud: Cloud, row: DeliveryRow): DelegationDelivery {
  const { workspaceId: _, ...fields } = row
  // The row itself is a delivery of this card, so there is at least one to find. With versions 1
  // and 2, the first gets latestDelivery pointing to 2 and cannot be corrected; the second can.
  const { id, version } = latestDelivery(cloud, row.cardId)!
  const isLatest = id === row.id
  return {
    ...fields,
    ...about(cloud, row.projectId),
    canRequestCorrection: isLatest,
    ...(!isLatest && { latestDelivery: { id, version } }),
  }
}

/** Who can go on with a card: its own agent if it has one, else any of the workspace. */
export function agentFor(cloud: Cloud, card: CardRow) {
  const { workspaceId } = projects(cloud).get(card.projectId)!
  // An assignee who is a person gives no agent and drops out of the list.
  const own = card.assigneeIds.flatMap((id) => agentOfUser(cloud, id) ?? [])
  const candidates = own.length
    ? own
    : agents(cloud).filter((agent) => agent.workspaceId === workspaceId && !agent.isSystem)
  // If the card has agents of its own but all are inactive, the result is undefined: the others of
  // the workspace are not tried in their place.
  return candidates.find(({ status }) => status === 'active')
}

/** Has an agent hear what was decided about its card: the run that is at it, else the next one. */
export function goOnWith(cloud: Cloud, agent: AgentRow, card: CardRow, user: Account, decided: string) {
  // A card has one line of work, so an open run is guided instead of starting a second beside it.
  // What was decided is passed on only to such a run; a new one is started from the card.
  const running = missions(cloud).find((run) => run.card?.id === card.id && run.kind === 'card' && !hasRunEnded(run))
  if (running) guide(cloud, running, user, decided)
  else startCardMission(cloud, agent, card, user.id)
}

/** Keeps the answer, closes the question when the work goes on with it, and tells whether it does. */
export function answerAttention(cloud: Cloud, row: AttentionRow, user: Account, answer: string, relaunch: boolean) {
  const card = cards(cloud).get(row.cardId)!
  const agent = agentFor(cloud, card)
  // Clears an earlier kept answer first, so that a second try replaces it and a successful one
  // leaves nothing behind.
  savedAnswers(cloud).remove(row.id)
  // The attention is left open on this path, which keeps it in the list. Without relaunch no agent
  // is needed, and the question is settled at once.
  if (relaunch && !agent) {
    savedAnswers(cloud).add({ id: row.id, answer })
    return false
  }
  // Settled before the work goes on, so a run started by the next line already finds the question
  // answered.
  attentions(cloud).change(row.id, { status: 'resolved', resolutionText: answer })
  // An agent is certain here, since the case without one has returned above. The title goes along
  // because the answer alone, such as "Both", would not say what was asked.
  if (relaunch) goOnWith(cloud, agent!, card, user, `${row.title}\n${answer}`)
  return true
}
