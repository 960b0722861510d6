/*
 * Brings a stored test back into the shapes the page works with: a state to show and a preset to
 * start again from. The stored events go through the same fold as others, and the stored status
 * then overrules the phase they led to. What `startedWith` takes out of a kept run has the shape
 * that `presetOf` accepts as its second argument.
 */
import type { LastPipelineTestRun, PipelineRun, PipelineTestPreset } from '../../../api/pipeline-runs.ts'
import { text } from '../../../core/i18n.ts'
import { isRecord, readTestInputCard } from './events.ts'
import {
  endSteps,
  foldTestEvents,
  INITIAL_TEST_RUN_STATE,
  type PipelineTestPhase,
  type PipelineTestState,
} from './state.ts'

/**
 * Any status missing here is shown as failed by the `??` in `rebuildTestRunState`, even one that
 * means the test is still running.
 */
const PHASES: Partial<Record<string, PipelineTestPhase>> = {
  completed: 'completed',
  cancelled: 'cancelled',
  waiting_input: 'waiting_input',
}

const errorOf = (phase: PipelineTestPhase) => {
  if (phase === 'failed') return text('pipelines.testRun.previousRunFailed')
  return phase === 'waiting_input' ? text('pipelines.testRun.waitingInput') : null
}

/** A test that has ended, as it is shown again. */
export function rebuildTestRunState({ runId, status, startedAt, completedAt, events }: LastPipelineTestRun) {
  const state = foldTestEvents({ ...INITIAL_TEST_RUN_STATE, runId }, events)
  const phase = PHASES[status] ?? 'failed'
  // The folded state is spread first so that the fields after it win. The duration is 0 if either
  // time is missing, and never negative, even if the end is dated before the start.
  return {
    ...state,
    phase,
    error: errorOf(phase),
    pendingApprovals: [],
    stepStatuses: endSteps(state.stepStatuses, phase),
    duration: startedAt && completedAt ? Math.max(0, Date.parse(completedAt) - Date.parse(startedAt)) : 0,
  } satisfies PipelineTestState
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined)

/** The test with which the same card can be tried again, and what it was started with. */
export function presetOf(
  testInput: unknown,
  started?: Pick<PipelineTestPreset, 'startConfig' | 'inputValues'> | null,
): PipelineTestPreset | null {
  const card = readTestInputCard(testInput)
  if (!card || !isRecord(testInput)) return null
  const [projectId, scopeId] = [textOf(testInput['projectId']), textOf(testInput['scopeId'])]
  const { startConfig, inputValues } = started ?? {}
  // Only a literal `false` in `_dryRun` turns the dry run off; a missing value or the string
  // 'false' keeps it on. Ids that are not strings are left out altogether.
  return {
    type: 'custom',
    customData: { ...card },
    ...(projectId !== undefined && { projectId }),
    ...(scopeId !== undefined && { scopeId }),
    dryRun: testInput['_dryRun'] !== false,
    ...(startConfig && { startConfig }),
    ...(inputValues && { inputValues }),
  }
}

/** What a run was started with, as the cloud has kept it. */
export const startedWith = ({ definitionSnapshot, inputSnapshot }: PipelineRun) => ({
  startConfig: definitionSnapshot?.startConfig,
  inputValues: inputSnapshot?.values,
})
