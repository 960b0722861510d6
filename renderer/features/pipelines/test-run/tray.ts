/*
 * Presents a test as one entry in the list of agent tasks, worked out anew from the view it is
 * given. Phases that have ended or wait for input take their texts, status and progress from the
 * tables. While a test runs, the progress is an estimate from its events, and the phase text
 * follows the latest event.
 */
import type { AiTask } from '../../../contexts/ai-tasks/task.ts'
import { workspacePath, type WorkspacePair } from '../../../contexts/session/last-workspace.ts'
import type { Translate } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { TestRunView } from './controller.ts'
import type { PipelineTestPhase } from './state.ts'

const LABELS: Partial<Record<PipelineTestPhase, TextKey>> = {
  completed: 'aiTasks.pipelineTestCompleted',
  cancelled: 'aiTasks.pipelineTestCancelled',
  failed: 'aiTasks.pipelineTestFailed',
  waiting_input: 'aiTasks.pipelineNeedsInput',
}
const PHASES: Partial<Record<PipelineTestPhase, TextKey>> = {
  completed: 'aiTasks.pipelinePhaseCompleted',
  waiting_input: 'aiTasks.pipelinePhaseNeedsInput',
  failed: 'aiTasks.pipelinePhaseFailed',
  cancelled: 'aiTasks.pipelinePhaseCancelled',
}
const LAST_SAID: Partial<Record<string, TextKey>> = {
  approval_requested: 'aiTasks.pipelinePhaseApproval',
  notification_preview: 'aiTasks.pipelinePhaseNotifying',
  pipeline_step_executing: 'aiTasks.pipelinePhaseExecuting',
}
/**
 * Waiting for input is not an end, so it stays 'running' without a terminal state. Its 96 lies
 * above the cap of 94 for a running test, so the bar does not fall back when the test pauses.
 */
const ENDS: Partial<Record<PipelineTestPhase, Pick<AiTask, 'status' | 'terminalState' | 'progress'>>> = {
  completed: { status: 'complete', terminalState: 'completed', progress: 100 },
  failed: { status: 'error', terminalState: 'failed', progress: 100 },
  cancelled: { status: 'error', terminalState: 'cancelled', progress: 100 },
  waiting_input: { status: 'running', progress: 96 },
}

/** A test among everything else that agents do for the person. */
export function taskOf({ state, preset }: TestRunView, place: WorkspacePair, t: Translate): AiTask | null {
  const { phase, runId, events, pendingApprovals } = state
  // Without a run id there is nothing to name or link to, so a test that never got one makes no
  // task.
  if (!runId) return null
  const last = events.at(-1)
  // Counts events, not steps: one that tells of its start and its completion adds two.
  const steps = events.filter(({ type }) => type.startsWith('pipeline_step_')).length
  const title = preset?.customData?.['title']
  // Two step events and one open gate give 6 + 20 + 4 = 30; nine step events would give 96 and are
  // held at 94. A phase found in `ENDS` replaces this estimate.
  return {
    id: `pipeline-${runId}`,
    type: 'pipeline',
    label: t(LABELS[phase] ?? 'aiTasks.pipelineTestRunning'),
    ...(typeof title === 'string' && { subjectTitle: title }),
    ...(ENDS[phase] ?? {
      status: 'running',
      progress: Math.min(6 + 10 * steps + 4 * pendingApprovals.length, 94),
    }),
    ...(preset?.projectId && { projectId: preset.projectId }),
    orgSlug: place.orgSlug,
    wsSlug: place.wsSlug,
    entityId: runId,
    eventIndex: last?.index ?? events.length,
    detailPath: `${workspacePath(place)}/pipelines/${runId}`,
    phase: t(PHASES[phase] ?? (last && LAST_SAID[last.type]) ?? 'aiTasks.pipelinePhaseExecuting'),
  }
}
