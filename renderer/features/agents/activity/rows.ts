import type { MissionRun, ToolProposal } from '../../../api/missions.ts'
import type { AiTask } from '../../../contexts/ai-tasks/task.ts'
import { text } from '../../../core/i18n.ts'
import type { BadgeVariant } from '../../../ui/Badge.tsx'
import type { TextKey } from '../../../core/texts.ts'
import { parseRunResolution, RUN_RESOLUTION_META } from '../../../ui/format/run-resolution.ts'

export const FILTERS = ['all', 'queued', 'running', 'awaiting_approval', 'completed', 'failed', 'cancelled'] as const
export type ActivityFilter = (typeof FILTERS)[number]

export const isActiveRun = ({ status }: Pick<MissionRun, 'status'>) =>
  status === 'queued' || status === 'running' || status === 'awaiting_approval'

/** How a task of this computer's tray stands, in the words of runs. */
export function normalizeMissionRunStatus({ status, terminalState }: Pick<AiTask, 'status' | 'terminalState'>) {
  if (status === 'running') return 'running'
  if (status === 'complete' || terminalState === 'completed') return 'completed'
  return terminalState === 'cancelled' ? 'cancelled' : 'failed'
}

const runPasses = ({ status }: MissionRun, filter: ActivityFilter) =>
  filter === 'all' || status === filter || (filter === 'failed' && status === 'budget_exhausted')

/** Tasks that no listed run, and no pipeline among them, tells of already. */
export function remainingTasks(tasks: readonly AiTask[], runs: readonly MissionRun[]): AiTask[] {
  const listed = new Set(runs.map(({ id }) => id))
  const pipelines = new Set(tasks.flatMap(({ type, detailPath }) => (type === 'pipeline' && detailPath) || []))
  return tasks.filter(
    ({ type, entityId, detailPath }) =>
      type !== 'mission' || !(listed.has(entityId) || (detailPath && pipelines.has(detailPath))),
  )
}

export type ActivityRow = { id: string; at: number } & ({ run: MissionRun } | { task: AiTask })

const timeOf = ({ updatedAt, createdAt }: { updatedAt?: string; createdAt?: string }) =>
  Date.parse(updatedAt || createdAt || '') || 0

/** Runs and tasks in one list, the newest first. */
export function activityRows(runs: readonly MissionRun[], tasks: readonly AiTask[], filter: ActivityFilter) {
  const rows: ActivityRow[] = [
    ...runs.filter((run) => runPasses(run, filter)).map((run) => ({ id: run.id, at: timeOf(run), run })),
    ...tasks
      .filter((task) => filter === 'all' || normalizeMissionRunStatus(task) === filter)
      .map((task) => ({ id: task.id, at: timeOf(task), task })),
  ]
  return rows.toSorted((one, other) => other.at - one.at || (one.id < other.id ? -1 : 1))
}

/** Proposals that no listed run would show. */
export function unlinkedProposals(proposals: readonly ToolProposal[], runs: readonly MissionRun[]) {
  const listed = new Set(runs.map(({ id }) => id))
  return proposals.filter(({ missionRunId }) => !missionRunId || !listed.has(missionRunId))
}

/** Objectives that begin like this are orders of the system, not words for people. */
const SYSTEM_ORDER = '[quillon:'

export function missionTitle({ card, summaryText, objective }: MissionRun): string {
  const said = objective?.trim() ?? ''
  const own = said.startsWith(SYSTEM_ORDER) ? '' : said
  return card?.title?.trim() || summaryText?.trim() || own || text('aiActivity.unknownCard')
}

export function formatRunDuration({ status, createdAt, updatedAt }: MissionRun, now: number): string {
  const end = status === 'running' ? now : Date.parse(updatedAt) || now
  const seconds = Math.max(0, Math.floor((end - Date.parse(createdAt)) / 1000)) || 0
  const minutes = Math.floor(seconds / 60)
  if (minutes < 1) return `${seconds}s`
  return minutes < 60 ? `${minutes}m ${seconds % 60}s` : `${Math.floor(minutes / 60)}h ${minutes % 60}m`
}

const POSSIBLY_INTERRUPTED_AFTER_MS = 30 * 60_000

export const isPossiblyInterrupted = (run: MissionRun, now: number) =>
  run.status === 'running' && timeOf(run) > 0 && now - timeOf(run) > POSSIBLY_INTERRUPTED_AFTER_MS

const BADGES: Record<string, [TextKey, BadgeVariant]> = {
  queued: ['aiActivity.status.queued', 'default'],
  running: ['aiActivity.status.running', 'accent'],
  awaiting_approval: ['aiActivity.status.needsApproval', 'ai'],
  completed: ['aiActivity.status.completed', 'success'],
  cancelled: ['aiActivity.status.cancelled', 'default'],
}
/** Of a run's status, or of the way in which its work ended. */
export function activityBadge(status: string): [TextKey, BadgeVariant] {
  const resolution = parseRunResolution(status)
  if (!resolution) return BADGES[status] ?? ['aiActivity.status.failed', 'error']
  const { labelKey, variant } = RUN_RESOLUTION_META[resolution]
  return [labelKey, variant]
}
