/*
 * Works out five reports: agent runs laid out as lanes in time, the state of proposals, how
 * workflow runs end, what sprints achieve, and how old documents are. Each function takes the
 * workspace call, reads its rows through rowsOf or the card helpers, and reduces them to plain
 * figures. Runs, proposals and documents are first narrowed to what the calling user may see.
 * Nothing is stored or changed here, so a report holds for the moment of the call. Sprint velocity
 * hands the sprint at hand to progressOf, which sets the work done against the time gone.
 */
import type {
  AgentSwimlanesReport,
  CurrentSprint,
  KnowledgeFreshnessReport,
  ProposalFlowReport,
  ReliabilityReport,
  SprintVelocityReport,
  SwimlaneRun,
} from '../../renderer/api/cockpit-data.ts'
import { agents } from '../agents/agents.ts'
import { hasEnded, missions } from '../agents/missions.ts'
import { proposals } from '../agents/proposals.ts'
import { documents, visibleTo } from '../documents/documents.ts'
import { cockpitMissions, sprints, type SprintRow } from '../pilotage/pilotage.ts'
import { pipelineRuns } from '../pipelines/pipeline-runs.ts'
import { pipelines } from '../pipelines/pipelines.ts'
import { seesProject } from '../projects/projects.ts'
import type { WorkspaceCall } from '../server/api.ts'
import { rowsOf } from '../server/input.ts'
import { finishedCards, openCards } from './cockpit-cards.ts'
import { DAY_MS, dayOf, percentOf } from './measures.ts'

/** The runs of workflows that somebody may know of, without those that only tried one. */
export const workflowRuns = (call: WorkspaceCall) =>
  rowsOf(call, pipelineRuns(call.cloud)).filter(
    ({ isTestRun, projectId }) => !isTestRun && seesProject(call.cloud, call.user.id, projectId),
  )

export function agentSwimlanes(call: WorkspaceCall, hours: number): AgentSwimlanesReport {
  const { cloud, user } = call
  const windowEnd = new Date().toISOString()
  // ISO times in UTC sort as text in the order of time, so the filter below can compare strings
  // without parsing them.
  const windowStart = new Date(Date.now() - hours * 3600_000).toISOString()
  // An open run stays however long ago it began; an ended one stays if its last update lies in the
  // window. With 24 hours, a run begun three days ago and ended 30 hours ago is dropped, but kept
  // if it is still open.
  const runs = rowsOf(call, missions(cloud)).filter(
    (run) => seesProject(cloud, user.id, run.project?.id) && (!hasEnded(run) || run.updatedAt >= windowStart),
  )
  const objectives = rowsOf(call, cockpitMissions(cloud)).filter(({ trashedAt }) => !trashedAt)
  // The check on linkedCardId comes before the comparison because both sides may be undefined: a
  // run without a card would otherwise match the first objective without one. Runs that match the
  // same objective carry the same id in their lanes.
  const objectiveOf = (runId: string, cardId: string | undefined) =>
    objectives.find(({ runIds, linkedCardId }) => runIds.includes(runId) || (linkedCardId && linkedCardId === cardId))
  const lanes = rowsOf(call, agents(cloud)).flatMap(({ userId, name }) => {
    const own = runs
      .filter(({ agentUserId }) => agentUserId === userId)
      .toSorted((one, other) => one.createdAt.localeCompare(other.createdAt))
      .map((run): SwimlaneRun => ({
        id: objectiveOf(run.id, run.card?.id)?.id ?? run.id,
        label: run.card?.title ?? run.objective,
        start: run.createdAt,
        end: hasEnded(run) ? run.updatedAt : null,
        status: run.status,
        ...(run.resolutionStatus && { resolution: run.resolutionStatus }),
      }))
    return own.length ? [{ agentId: userId, name, runs: own }] : []
  })
  // Totals are counted from the lanes, so a run whose agent is not among the listed agents appears
  // in no figure.
  const all = lanes.flatMap((lane) => lane.runs)
  return {
    windowStart,
    windowEnd,
    totalRuns: all.length,
    running: all.filter(({ end }) => end === null).length,
    failed: all.filter(({ status }) => status === 'failed').length,
    lanes: lanes.toSorted((one, other) => other.runs.length - one.runs.length),
  }
}

export function proposalFlow(call: WorkspaceCall, days: number): ProposalFlowReport {
  const since = new Date(Date.now() - days * DAY_MS).toISOString()
  const made = rowsOf(call, proposals(call.cloud)).filter(
    ({ createdAt, projectId }) => createdAt >= since && seesProject(call.cloud, call.user.id, projectId),
  )
  // Takes several statuses because three of them are reported together as running. A status that
  // is not named below still counts in the total, so the parts may add up to less.
  const count = (...wanted: string[]) => made.filter(({ status }) => wanted.includes(status)).length
  return {
    total: made.length,
    pending: count('pending'),
    approved: count('approved'),
    failed: count('failed'),
    running: count('running', 'approving', 'executing'),
    rejected: count('rejected'),
    expired: count('expired'),
  }
}

export function reliability(call: WorkspaceCall): ReliabilityReport {
  const runs = workflowRuns(call)
  // Runs that are still going or were cancelled stay out of the rate: with 8 completed, 2 failed
  // and 5 running, it is 8 out of 10.
  const outcome = (own: typeof runs) => {
    const succeeded = own.filter(({ status }) => status === 'completed').length
    const failed = own.filter(({ status }) => status === 'failed').length
    return { succeeded, failed, successRate: percentOf(succeeded, succeeded + failed) }
  }
  return {
    totalRuns: runs.length,
    ...outcome(runs),
    running: runs.filter(({ status }) => !['completed', 'failed', 'cancelled'].includes(status)).length,
    pipelines: rowsOf(call, pipelines(call.cloud))
      .flatMap(({ id, name }) => {
        const own = runs.filter(({ pipelineId }) => pipelineId === id)
        const { succeeded, failed, successRate } = outcome(own)
        // A pipeline without a completed or failed run has no rate to show and is left out. The
        // least successful come first, and the busier one leads on a tie.
        return succeeded + failed ? [{ id, name, runs: own.length, failed, successRate }] : []
      })
      .toSorted((one, other) => one.successRate - other.successRate || other.runs - one.runs),
  }
}

/** The cards that were meant for a sprint: due in it, or finished in it. */
export function sprintVelocity(call: WorkspaceCall): SprintVelocityReport {
  const finished = finishedCards(call)
  const open = openCards(call)
  const all = rowsOf(call, sprints(call.cloud))
    .toSorted((one, other) => one.startsAt.localeCompare(other.startsAt))
    .map((sprint) => {
      const begin = Date.parse(sprint.startsAt)
      // The end is exclusive, so sprints that follow each other do not share a day. One that
      // starts on the 4th and takes 14 days covers the 4th to the 17th; a card of the 18th falls
      // outside.
      const [from, until] = [dayOf(begin), dayOf(begin + sprint.totalDays * DAY_MS)]
      // Cutting to ten characters lets a full timestamp and a bare date be compared alike. A card
      // without a date is in no sprint.
      const isIn = (day: string | null | undefined) =>
        Boolean(day && day.slice(0, 10) >= from && day.slice(0, 10) < until)
      const completed = finished.filter(({ completedAt }) => isIn(completedAt)).length
      const left = open.filter(({ dueDate }) => isIn(dueDate)).length
      return { id: sprint.id, name: sprint.name, completed, total: completed + left, current: !sprint.isOver }
    })
  const ended = all.filter(({ current }) => !current)
  // Unfinished sprints would pull the average down, so they count only while none has ended.
  const measured = ended.length ? ended : all
  const sum = measured.reduce((total, { completed }) => total + completed, 0)
  // The list is sorted by start, so among several sprints that are not over this takes the
  // earliest.
  const running = all.find(({ current }) => current)
  // Rounds to one decimal: 23 cards in 3 sprints give 7.67, shown as 7.7. Without sprints the
  // average is 0 rather than a division by zero.
  return {
    sprints: all,
    avgVelocity: measured.length ? Math.round((sum / measured.length) * 10) / 10 : 0,
    current: running ? progressOf(running, sprints(call.cloud).get(running.id)!) : null,
  }
}

/** Ten points behind the time is still on track. */
const SLACK = 10
function progressOf(
  { name, completed, total }: SprintVelocityReport['sprints'][number],
  { startsAt, totalDays }: SprintRow,
): CurrentSprint {
  // Days as a fraction, negative before the sprint starts and more than totalDays after its end;
  // hence the bounds on the two values made from it. When elapsedPct is 50, a progressPct of 40 is
  // on track and 39 is not.
  const gone = (Date.now() - Date.parse(startsAt)) / DAY_MS
  const elapsedPct = Math.min(100, Math.max(0, percentOf(gone, totalDays)))
  const progressPct = percentOf(completed, total)
  // After today, as everywhere else.
  const daysLeft = Math.max(0, Math.floor(totalDays - gone))
  return { name, completed, total, elapsedPct, progressPct, onTrack: progressPct >= elapsedPct - SLACK, daysLeft }
}

const FRESH_DAYS = 60
/**
 * Both limits belong to the younger group: 60 days is fresh, 61 to 180 is aging, 181 is stale.
 */
const STALE_DAYS = 180
export function knowledgeFreshness(call: WorkspaceCall): KnowledgeFreshnessReport {
  const all = visibleTo(call.cloud, rowsOf(call, documents(call.cloud)), call.user.id)
    .filter(({ archivedAt }) => !archivedAt)
    .map(({ id, title, updatedAt }) => ({
      id,
      title,
      daysStale: Math.floor((Date.now() - Date.parse(updatedAt)) / DAY_MS),
    }))
    .toSorted((one, other) => other.daysStale - one.daysStale)
  // Filtering keeps the oldest-first order, which the cut to eight below relies on to pick the
  // stalest.
  const stale = all.filter(({ daysStale }) => daysStale > STALE_DAYS)
  const fresh = all.filter(({ daysStale }) => daysStale <= FRESH_DAYS).length
  return {
    total: all.length,
    fresh,
    aging: all.length - fresh - stale.length,
    stale: stale.length,
    freshPct: percentOf(fresh, all.length),
    stalest: stale.slice(0, 8),
  }
}
