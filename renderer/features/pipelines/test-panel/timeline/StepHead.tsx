/*
 * Renders the heading of one group in the timeline: number, icon and name of the step, then its
 * figures and status on the right. The group supplies the model and duration, while the run's
 * state supplies tokens, pending approvals, selection and status, all matched by the step's index.
 * The index is therefore the one key that holds the heading together, and a group without one gets
 * a plain label for the whole run. Selection lives with the parent, which hears of clicks through
 * onSelectStep.
 */
import { Check, Clock, LoaderCircle, X } from 'lucide-react'
import type { PipelineStep } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { stepKindStyle } from '../../catalogue/kinds.ts'
import { stepNameOf } from '../../catalogue/step-texts.ts'
import { formatSeconds } from '../../runs/formats.ts'
import { useStepNumber } from '../../runs/step-numbers.ts'
import { shownStatuses, type PipelineTestState } from '../../test-run/state.ts'
import { AiCost } from '../../trace/Usage.tsx'
import type { StepGroup } from './groups.ts'

function Status({ state, stepIndex }: { state: PipelineTestState; stepIndex: number }) {
  const t = useText()
  // Reads the status from shownStatuses and not from the state's own map, as the timeline does for
  // its running rows, so the heading and the rows below it agree on which step is running. A step
  // without a status matches no case and gets no mark.
  const status = shownStatuses(state).get(stepIndex)
  if (status === 'running')
    return (
      <LoaderCircle
        role="img"
        aria-label={t('pipelines.testRun.statusRunning')}
        className="animate-spin text-accent-text motion-reduce:animate-none"
      />
    )
  if (status === 'completed')
    return <Check role="img" aria-label={t('pipelines.testRun.completed')} className="text-success" />
  if (status === 'failed')
    return <X role="img" aria-label={t('pipelines.testRun.statusFailed')} className="text-error" />
  if (status === 'skipped') return <span>{t('pipelines.testRun.skipped')}</span>
  if (status === 'waiting_input')
    return <Clock role="img" aria-label={t('pipelines.testRun.waitingInput')} className="text-warning" />
  return null
}

interface Props {
  group: StepGroup
  steps: readonly PipelineStep[]
  state: PipelineTestState
  isSlowest: boolean
  /**
   * Gets null when the step that is already selected is clicked again, which clears the selection.
   */
  onSelectStep(index: number | null): void
}

/** A step above what it said. A click on its name shows the step itself, another one folds it. */
export function StepHead({ group, steps, state, isSlowest, onSelectStep }: Props) {
  const t = useText()
  const numberOf = useStepNumber()
  const { stepIndex, model, durationMs } = group
  // Events that belong to no step have a null index. This return has to stay below the hooks,
  // since React needs them called in the same order on each render, and above the lookups, which
  // need a number.
  if (stepIndex === null) return <span className="text-xs text-muted">{t('pipelines.testRun.wholeRun')}</span>
  // The index may point past the given steps. The style is then asked for with an empty type and
  // the icon is left out, while the number and the name are still worked out from the index.
  const step = steps[stepIndex]
  const { icon: Icon, color } = stepKindStyle(step?.type ?? '')
  const isSelected = state.selectedStepIndex === stepIndex
  // Undefined for a step that has no usage recorded; the token count is also hidden when the total
  // is 0, so steps without model calls stay uncluttered.
  const usage = state.tokenUsage.perStep.get(stepIndex)
  // Asked of the pending approvals and not of the status, so the badge can stand beside whatever
  // mark the status gives.
  const isWaiting = state.pendingApprovals.some((approval) => approval.stepIndex === stepIndex)
  return (
    <span
      className={`-mx-1 flex min-h-7 min-w-0 flex-1 items-center gap-2 rounded-md px-1 ${isSelected ? 'bg-ai/15' : ''}`}
    >
      <span
        style={{ color, background: `${color}15` }}
        className="grid size-5 shrink-0 place-items-center rounded-xs text-2xs font-semibold tabular-nums"
      >
        {numberOf(stepIndex)}
      </span>
      {step && <Icon size={12} color={color} aria-hidden className="shrink-0" />}
      <button
        type="button"
        aria-pressed={isSelected}
        className="min-w-12 truncate text-left font-semibold hover:underline"
        onClick={() => onSelectStep(isSelected ? null : stepIndex)}
      >
        {stepNameOf(steps, stepIndex, t)}
      </button>
      <span className="ml-auto flex min-w-0 items-center gap-2.5 text-xs whitespace-nowrap text-muted tabular-nums [&>svg]:size-3.5 [&>svg]:shrink-0">
        {isSlowest && <Badge variant="warning">{t('pipelines.testRun.slowest')}</Badge>}
        {isWaiting && <Badge variant="warning">{t('pipelines.testRun.approvalPendingShort')}</Badge>}
        {model && <span className="hidden truncate @xl:block">{model}</span>}
        {usage && usage.totalTokens > 0 && <span>{formatNumber(usage.totalTokens)}t</span>}
        <AiCost cost={usage?.cost} />
        {durationMs !== undefined && <span>{formatSeconds(durationMs)}</span>}
        <Status state={state} stepIndex={stepIndex} />
      </span>
    </span>
  )
}
