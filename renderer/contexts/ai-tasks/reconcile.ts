/*
 * Turns what the cloud last knows of a task into a patch, the fields to merge into it. The event
 * follower comes here when a stream breaks off or closes without a final event, and at the end of
 * every mission; it also borrows the patches for finished tasks. Nothing is stored here, and a
 * failed request is mostly left to the caller, which decides between reconnecting and failed. A
 * patch without a status leaves the task as it was, so a creation still running is asked about
 * again after a pause.
 */
import { getAgentMissionDetail, type MissionRun } from '../../api/missions.ts'
import { getPipelineRun, type PipelineRun } from '../../api/pipeline-runs.ts'
import { getProjectDraft, getProjectDraftStatus } from '../../api/project-drafts.ts'
import { getUnlockNextPhaseStatus } from '../../api/roadmap.ts'
import { text } from '../../core/i18n.ts'
import type { TextKey } from '../../core/texts.ts'
import { workspacePath } from '../session/last-workspace.ts'
import type { AiTask } from './task.ts'

export type TaskPatch = Partial<AiTask>

const AI_TASK_STALE_MS = 30 * 60_000

/** A mission that says it runs and has not been heard of for half an hour. */
const isStaleRunningMission = ({ status, updatedAt, createdAt }: MissionRun) =>
  status === 'running' && Date.now() - Date.parse(updatedAt || createdAt) > AI_TASK_STALE_MS

export const COMPLETED = { status: 'complete', terminalState: 'completed', progress: 100 } as const
/**
 * Carries no progress, so the bar stays where the failure found it.
 */
export const FAILED = { status: 'error', terminalState: 'failed' } as const
/**
 * A function and not a constant, so that the text is looked up at each call.
 */
const RECONNECTING = (): TaskPatch => ({ phase: text('aiTasks.phaseReconnecting') })

/** How a test of a pipeline ended that did not succeed. */
export const pipelineEnd = (isCancelled: boolean): TaskPatch => ({
  status: 'error',
  terminalState: isCancelled ? 'cancelled' : 'failed',
  progress: 100,
  label: text(isCancelled ? 'aiTasks.pipelineTestCancelled' : 'aiTasks.pipelineTestFailed'),
  phase: text(isCancelled ? 'aiTasks.pipelinePhaseCancelled' : 'aiTasks.pipelinePhaseFailed'),
})
export const pipelineSuccess = (): TaskPatch => ({
  ...COMPLETED,
  label: text('aiTasks.pipelineTestCompleted'),
  phase: text('aiTasks.pipelinePhaseCompleted'),
})

async function draftPatch({ orgSlug, wsSlug, entityId, projectId }: AiTask): Promise<TaskPatch> {
  const { status } = await getProjectDraftStatus(orgSlug, wsSlug, entityId)
  if (status === 'roadmap') return FAILED
  if (status !== 'completed') return RECONNECTING()
  // The draft is read only for its project id. The creation is already known to have succeeded, so
  // a failure here must not undo that: the id the task already holds serves instead, and without
  // either the field is left out.
  const draft = await getProjectDraft(orgSlug, wsSlug, entityId).catch(() => null)
  const created = draft?.projectId ?? projectId
  return { ...COMPLETED, label: text('aiTasks.projectCreated'), ...(created && { projectId: created }) }
}

/** The pipeline run that took the mission over, if one did. */
export function pipelineRunOf({ progress = [] }: MissionRun): string | undefined {
  // The last matching event counts, should there be several. A run id that is not a string is
  // taken as no delegation.
  const end = progress.findLast(({ event, data }) => event === 'complete' && data['mode'] === 'pipeline')
  const runId = end?.data['pipelineRunId']
  return typeof runId === 'string' ? runId : undefined
}

function missionPatch(task: AiTask, run: MissionRun): TaskPatch {
  const moving = { status: 'running', possiblyInterrupted: false } as const
  // A missing resolution becomes null, so that one from an earlier state does not survive the
  // merge.
  const ended = { resolutionStatus: run.resolutionStatus ?? null, possiblyInterrupted: false, progress: 100 }
  switch (run.status) {
    case 'queued':
      return { ...moving, phase: text('aiTasks.missionQueued') }
    case 'awaiting_approval': {
      const said = text('aiActivity.status.needsApproval')
      return { ...moving, progress: 96, label: said, phase: said }
    }
    case 'completed': {
      const runId = pipelineRunOf(run)
      if (!runId) return { ...COMPLETED, ...ended, label: text('aiTasks.missionCompleted') }
      // This path also decides the toast: the store looks for "/pipelines/" in it to say that the
      // work goes on in a pipeline run. The label is left as it was.
      const detailPath = `${workspacePath(task)}/pipelines/${runId}`
      return { ...COMPLETED, ...ended, phase: text('aiTasks.missionPipelineRunning'), detailPath }
    }
    case 'failed':
    case 'cancelled':
    // An exhausted budget is shown as a failure; only a real cancellation gets the cancelled state
    // and text.
    case 'budget_exhausted': {
      const isCancelled = run.status === 'cancelled'
      const said = text(isCancelled ? 'aiTasks.missionCancelled' : 'aiTasks.missionFailed')
      const terminalState = isCancelled ? 'cancelled' : 'failed'
      return { ...ended, status: 'error', terminalState, label: said, phase: said }
    }
    default: {
      // Takes in "running" and any status not named above, but only "running" can be stale: last
      // updated 31 minutes ago it is marked, 29 minutes ago it is not. A date that can't be parsed
      // compares as false and marks nothing.
      const possiblyInterrupted = isStaleRunningMission(run)
      const phase = possiblyInterrupted ? 'aiTasks.missionPossiblyInterrupted' : 'aiTasks.phaseReconnecting'
      return { status: 'running', possiblyInterrupted, phase: text(phase) }
    }
  }
}

async function unlockPatch(task: AiTask, eventIndex: number): Promise<TaskPatch> {
  const answer = await getUnlockNextPhaseStatus(task.orgSlug, task.wsSlug, task.entityId)
  // The index never goes back: with 12 events counted here and 9 in the answer, 12 stays.
  const at = { eventIndex: Math.max(eventIndex, answer.eventIndex ?? 0) }
  if (answer.status === 'error' || answer.status === 'idle') return { ...at, ...FAILED }
  // An unlocking is about a project that exists already, so the followed entity stands in for a
  // missing project id.
  const projectId = task.projectId ?? task.entityId
  if (answer.status === 'completed') return { ...at, ...COMPLETED, projectId, label: text('aiTasks.phaseUnlocked') }
  return { ...at, projectId, phase: answer.phaseName || text('aiTasks.phaseReconnecting') }
}

const WAITING: Partial<Record<PipelineRun['status'], TextKey>> = {
  waiting_approval: 'aiTasks.pipelinePhaseApproval',
  waiting_input: 'aiTasks.pipelinePhaseNeedsInput',
  waiting_recovery: 'pipelines.runPage.waitingRecovery',
}

function pipelinePatch({ status }: PipelineRun): TaskPatch {
  if (status === 'completed') return pipelineSuccess()
  if (status === 'failed' || status === 'cancelled') return pipelineEnd(status === 'cancelled')
  const phase = text(WAITING[status] ?? 'aiTasks.phaseReconnecting')
  // Waiting for recovery or input moves the bar to 96 and changes the label too; waiting for an
  // approval changes the phase alone.
  if (status === 'waiting_recovery') return { phase, progress: 96, label: phase }
  if (status === 'waiting_input') return { phase, progress: 96, label: text('aiTasks.pipelineNeedsInput') }
  return { phase }
}

/** What the cloud knows of a task, after its events have ended or could not be read. */
export async function reconcileAiTaskStatus(
  task: AiTask,
  eventIndex: number,
  logs: AiTask['logs'],
  signal: AbortSignal,
): Promise<TaskPatch> {
  switch (task.type) {
    case 'wizard':
      return { eventIndex, ...(await draftPatch(task)) }
    case 'mission': {
      const run = await getAgentMissionDetail(task.orgSlug, task.wsSlug, task.entityId, { signal })
      // Steps gathered from this stream replace the earlier ones; if there are none, those of the
      // task stay. The copy keeps the patch apart from the array the follower adds to.
      const known = logs?.length ? [...logs] : task.logs
      return { eventIndex, ...(known && { logs: known }), ...missionPatch(task, run) }
    }
    case 'unlock':
      return unlockPatch(task, eventIndex)
    case 'pipeline':
      return { eventIndex, ...pipelinePatch(await getPipelineRun(task.entityId)) }
    // Nothing is asked for this type; the follower marks such a task as failed before it would
    // come here.
    case 'structure':
      return { eventIndex, ...RECONNECTING() }
  }
}
