/*
 * Merges the live run with the snapshot that its card keeps, then derives the label and state of
 * each step from that one view. Step labels of both sources stay available, so a card can be drawn
 * before the run has been read. The summary counts the steps, rates each of them and picks the one
 * whose label stands for the whole run.
 */
import type { PipelineRun } from '../../../api/pipeline-runs.ts'
import { text } from '../../../core/i18n.ts'

/** As a card remembers a run. */
export interface PipelineRunSnapshot {
  status: string
  currentStep: number
  stepLabels: readonly string[]
}

export type PipelineStepRunState =
  | 'waiting_recovery'
  | 'failed'
  | 'skipped'
  | 'waiting_input'
  | 'waiting_approval'
  | 'completed'
  | 'running'
  | 'pending'

/**
 * A status that is not listed ends the polling of usePipelineRunSnapshot, and keeps currentStep
 * alone from marking a step as running. The empty status of an unknown run is such a case.
 */
const ACTIVE_PIPELINE_RUN_STATUSES = [
  'running',
  'test_running',
  'waiting_approval',
  'waiting_input',
  'waiting_recovery',
]
export const isPipelineRunActive = (status: string) => ACTIVE_PIPELINE_RUN_STATUSES.includes(status)

export interface PipelineRunView {
  status: string
  /** From 0; -1 when there is none. */
  currentStep: number
  stepLabels: readonly string[]
  fallbackTitle: string
  run: PipelineRun | null
}

/** What is known of a run: what it says now counts before what its card remembers. */
export const buildPipelineRunView = (
  run: PipelineRun | null,
  snapshot: PipelineRunSnapshot | undefined,
  fallbackTitle: string,
): PipelineRunView => ({
  status: run?.status ?? snapshot?.status ?? '',
  currentStep: run?.currentStep ?? snapshot?.currentStep ?? -1,
  stepLabels: snapshot?.stepLabels ?? [],
  fallbackTitle,
  run,
})

const stepsOf = ({ run }: PipelineRunView) => run?.pipeline?.steps ?? []

/**
 * Takes the largest count that a source implies, so no known step falls off the list. Two labels,
 * currentStep 3 and a result at index 2 imply 2, 4 and 3, which gives 4 steps; a currentStep of -1
 * adds none.
 */
function pipelineRunStepCount(view: PipelineRunView): number {
  const last = (view.run?.stepResults ?? []).map(({ stepIndex }) => stepIndex + 1)
  const current = Number.isFinite(view.currentStep) ? view.currentStep + 1 : 0
  return Math.max(0, stepsOf(view).length, view.stepLabels.length, current, ...last)
}

function pipelineRunStepLabel(view: PipelineRunView, index: number): string {
  const label = stepsOf(view)[index]?.label?.trim() || view.stepLabels[index]?.trim()
  if (label) return label
  // The fallback title names the whole run, so it serves a step only while no steps, labels or
  // results are known.
  const isKnown = stepsOf(view).length || view.stepLabels.length || view.run?.stepResults?.length
  return isKnown ? text('pipelines.runPage.stepFallback', { n: index + 1 }) : view.fallbackTitle
}

/**
 * The order of the checks is their precedence: a step that waits for recovery says so even when
 * its result is 'failed'.
 */
export function pipelineStepRunState(
  index: number,
  { run, status, currentStep }: PipelineRunView,
): PipelineStepRunState {
  const result = run?.stepResults?.find(({ stepIndex }) => stepIndex === index)?.status
  const dag = run?.dagState
  if (dag?.waitingRecoveryStepIndices?.includes(index)) return 'waiting_recovery'
  if (result === 'failed' || result === 'skipped') return result
  if (result === 'waiting_input' || dag?.waitingInputStepIndices.includes(index)) return 'waiting_input'
  if (dag?.pendingApprovalIndices.includes(index)) return 'waiting_approval'
  if (result === 'completed') return result
  const isAt = dag?.activeSteps.includes(index) || (isPipelineRunActive(status) && currentStep === index)
  return isAt ? 'running' : 'pending'
}

/** Which step matters most, when several do. */
const BY_WEIGHT: PipelineStepRunState[] = [
  'running',
  'waiting_input',
  'waiting_approval',
  'waiting_recovery',
  'failed',
  'completed',
]

export function summarizePipelineRun(view: PipelineRunView) {
  const steps = Array.from({ length: pipelineRunStepCount(view) }, (_, index) => ({
    label: pipelineRunStepLabel(view, index),
    state: pipelineStepRunState(index, view),
  }))
  // Takes the last step of each state in order of weight, then the first hit: completed, failed,
  // pending yields the failed one. Runs with only pending or skipped steps fall back to their
  // first step.
  const current = BY_WEIGHT.map((state) => steps.findLast((step) => step.state === state)).find(Boolean) ?? steps[0]
  return { steps, label: current?.label ?? view.fallbackTitle, isRunning: isPipelineRunActive(view.status) }
}
