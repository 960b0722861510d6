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

/** What an event changes on the task in the tray. Adds to `logs`. */
export function taskAfterEvent(
  { event, data: sent }: StreamEvent,
  index: number,
  logs: AiTaskLogEntry[],
  place: Place,
): TaskPatch {
  const data = (sent ?? {}) as Data
  const at = { eventIndex: index, logs: [...logs] }
  if (event === 'error') return { ...at, ...FAILED }
  if (event === 'cancelled') return { ...at, ...cancelledTask() }
  if (event === 'complete') {
    const runId = data['mode'] === 'pipeline' && data['pipelineRunId']
    if (typeof runId === 'string') return { ...at, ...handedOver(place, runId) }
    return {
      ...at,
      ...COMPLETED,
      label: text('aiTasks.missionCompletedSteps', { count: Number(data['stepsCount']) || 0 }),
    }
  }
  const { label: _label, ...patch } = missionStep(event, data, index, logs)
  return Object.keys(patch).length ? { eventIndex: index, ...patch } : {}
}

/** How a run stands whose events have ended without an end. */
export function taskOfRun(run: MissionRun, place: Place): TaskPatch {
  switch (run.status) {
    case 'queued':
      return { phase: text('agent.inQueue') }
    case 'awaiting_approval': {
      const said = text('aiActivity.status.needsApproval')
      return { ...COMPLETED, label: said, phase: said }
    }
    case 'completed': {
      const runId = pipelineRunOf(run)
      return runId ? handedOver(place, runId) : { ...COMPLETED, label: text('aiTasks.missionCompleted') }
    }
    case 'cancelled':
      return cancelledTask()
    case 'failed':
    case 'budget_exhausted':
      return { ...FAILED, label: text('aiTasks.missionFailed') }
    default:
      return { phase: text('aiTasks.phaseReconnecting') }
  }
}
