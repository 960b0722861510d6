import type { MissionRun } from '../../../api/missions.ts'
import { missionStep } from '../../../contexts/ai-tasks/follow.ts'
import { COMPLETED, FAILED, pipelineRunOf, type TaskPatch } from '../../../contexts/ai-tasks/reconcile.ts'
import type { AiTask, AiTaskLogEntry } from '../../../contexts/ai-tasks/task.ts'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import type { StreamEvent } from '../../../core/event-streams.ts'
import { text } from '../../../core/i18n.ts'

type Place = Pick<AiTask, 'orgSlug' | 'wsSlug'>
type Data = Record<string, unknown>

/** After these nothing more comes. */
export const isTerminalCardMissionEvent = (event: string) =>
  event === 'complete' || event === 'error' || event === 'cancelled'

export function cancelledTask(): TaskPatch {
  const said = text('aiTasks.missionCancelled')
  return { status: 'error', terminalState: 'cancelled', progress: 100, label: said, phase: said }
}
/** Another service carries the mission out: its own page shows how. */
const handedOver = (place: Place, pipelineRunId: string): TaskPatch => ({
  ...COMPLETED,
  phase: text('aiTasks.missionPipelineRunning'),
  detailPath: `${workspacePath(place)}/pipelines/${pipelineRunId}`,
})

const resolutionOf = (value: unknown): Pick<TaskPatch, 'resolutionStatus'> => ({
  resolutionStatus: typeof value === 'string' ? (value as MissionRun['resolutionStatus']) : null,
})

/**
 * What an event changes on the task in the tray. Adds to `logs`. The event is at `index` among those that are stored, and
 * at `position` among those that have come: how far the run seems to be.
 */
export function taskAfterEvent(
  { event, data: sent }: StreamEvent,
  index: number,
  logs: AiTaskLogEntry[],
  place: Place,
  position = index,
): TaskPatch {
  const data = (sent ?? {}) as Data
  const at = { eventIndex: index, logs: [...logs] }
  if (event === 'error') return { ...at, ...FAILED }
  if (event === 'cancelled') return { ...at, ...cancelledTask() }
  if (event === 'complete') {
    const runId = data['mode'] === 'pipeline' && data['pipelineRunId']
    if (typeof runId === 'string') return { ...at, ...handedOver(place, runId) }
    const { status } = data
    if (status === 'awaiting_approval' || status === 'budget_exhausted') return { ...at, ...taskEndedAs(status) }
    const count = Number(data['stepsCount']) || 0
    return {
      ...at,
      ...COMPLETED,
      ...resolutionOf(data['resolutionStatus']),
      label: count ? text('aiTasks.missionCompletedSteps', { count }) : text('aiTasks.missionCompleted'),
    }
  }
  const { label: _label, ...patch } = missionStep(event, data, position, logs)
  if (Object.keys(patch).length) return { eventIndex: index, ...patch }
  // A run on a computer tells of notes alone.
  const isNote = /^(?:local|codex)_/.test(event)
  return {
    eventIndex: index,
    ...(isNote && { progress: Math.min(5 + index, 85) }),
    ...((isNote || index === 1) && { phase: text('aiActivity.status.running') }),
  }
}

function taskEndedAs(status: 'awaiting_approval' | 'budget_exhausted'): TaskPatch {
  if (status === 'budget_exhausted') return { ...FAILED, label: text('aiTasks.missionFailed') }
  const said = text('aiActivity.status.needsApproval')
  return { ...COMPLETED, resolutionStatus: 'needs_input', label: said, phase: said }
}

/** How a run stands whose events have ended without an end. */
export function taskOfRun(run: MissionRun, place: Place): TaskPatch {
  switch (run.status) {
    case 'queued':
      return { phase: text('agent.inQueue') }
    case 'awaiting_approval':
    case 'budget_exhausted':
      return taskEndedAs(run.status)
    case 'completed': {
      const runId = pipelineRunOf(run)
      if (runId) return handedOver(place, runId)
      return { ...COMPLETED, ...resolutionOf(run.resolutionStatus), label: text('aiTasks.missionCompleted') }
    }
    case 'cancelled':
      return cancelledTask()
    case 'failed':
      return { ...FAILED, label: text('aiTasks.missionFailed') }
    default:
      return { phase: text('aiTasks.phaseReconnecting') }
  }
}
