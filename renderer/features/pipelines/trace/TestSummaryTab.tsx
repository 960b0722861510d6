/*
 * Sums up a test run: a bar with counts, time, tokens and a copy button, then a row for each step,
 * and beside them an inspector for the chosen one. What is shown is worked out from the props on
 * each render, and the choice is not held here. A click on a row goes up through `onSelectStep`,
 * and the new choice comes back in `state.selectedStepIndex`, which frames the row and opens the
 * inspector. A step is known by its place in `steps`, which also keys the statuses, the summaries
 * and the token usage.
 */
import { Check, ChevronRight, CircleX, Clock, ListChecks, LoaderCircle, SkipForward } from 'lucide-react'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { stepTitle } from '../catalogue/step-texts.ts'
import { stepsInOrder } from '../model/analysis.ts'
import { formatSeconds } from '../runs/formats.ts'
import { useStepNumber } from '../runs/step-numbers.ts'
import type { PanelPosition } from '../test-panel/PanelDock.tsx'
import { RunTime } from '../runs/RunTime.tsx'
import { SplitPanes } from '../runs/SplitPanes.tsx'
import type { PipelineTestEvent } from '../test-run/events.ts'
import { shownStatuses, type PipelineStepStatus, type PipelineTestState } from '../test-run/state.ts'
import { CopyButton } from './CopyButton.tsx'
import { toJson } from './found-json.ts'
import { buildTestReviewContext, reviewStepsOf } from './review-data.ts'
import { summarizeSteps, type StepSummary } from './step-results.ts'
import { StepInspector } from './StepInspector.tsx'
import { StepKindIcon } from './StepKindIcon.tsx'
import { StepStatusLine } from './StepStatusLine.tsx'
import { Chip } from './TraceBlock.tsx'
import { AiCost, TokenCount } from './Usage.tsx'

const ONE_DIGIT = { minimumFractionDigits: 1, maximumFractionDigits: 1 }
/**
 * From a thousand on, the count is divided by 1000 and keeps one digit after the point: 1234 is
 * shown as 1.2 thousand, 2000 as 2.0, while 999 stays as it is. There is no larger unit, so
 * 1500000 is shown as 1500 thousand.
 */
const shortCount = (tokens: number) =>
  tokens >= 1000 ? `${formatNumber(tokens / 1000, ONE_DIGIT)}k` : formatNumber(tokens)

/**
 * A Record over the status type, so a status added there does not compile until it has a mark
 * here. `label` is the tail of a `pipelines.testRun.` key, and its narrow type keeps the joined
 * key among known ones.
 */
const MARKS: Record<
  PipelineStepStatus,
  { Icon: typeof Check; look: string; label: 'completed' | 'executing' | 'skipped' | 'statusFailed' | 'waitingInput' }
> = {
  running: { Icon: LoaderCircle, look: 'animate-spin text-blue', label: 'executing' },
  completed: { Icon: Check, look: 'text-success', label: 'completed' },
  failed: { Icon: CircleX, look: 'text-error', label: 'statusFailed' },
  waiting_input: { Icon: Clock, look: 'text-warning', label: 'waitingInput' },
  skipped: { Icon: SkipForward, look: 'text-faint', label: 'skipped' },
}

interface RowProps {
  step: PipelineStep
  /**
   * The place in `steps`, which need not be the place on screen: rows are drawn in the order of
   * stepsInOrder. The number that people see is made from it by useStepNumber.
   */
  index: number
  state: PipelineTestState
  /**
   * Undefined when the events gave no summary for this step; the row then goes without model and
   * duration.
   */
  summary: StepSummary | undefined
  onSelect(): void
}

function StepRow({ step, index, state, summary, onSelect }: RowProps) {
  const t = useText()
  const number = useStepNumber()(index)
  // The recorded status, which sets the frame and goes to the status line. The icon takes its
  // status from shownStatuses instead, so a change to one does not reach the other.
  const status = state.stepStatuses.get(index)
  // Undefined for a step without recorded usage. A total of zero is treated alike: neither count
  // nor cost is drawn.
  const usage = state.tokenUsage.perStep.get(index)
  const isSelected = state.selectedStepIndex === index
  const shown = shownStatuses(state).get(index)
  // A step that shownStatuses does not list gets no icon at all.
  const mark = shown && MARKS[shown]
  // The choice wins over the status: a failed step has a red frame until it is chosen, and then
  // the frame of the choice. Running, completed and skipped steps share the plain line.
  const frame = isSelected
    ? 'border-ai'
    : status === 'failed'
      ? 'border-error/40'
      : status === 'waiting_input'
        ? 'border-warning/40'
        : 'border-line'
  return (
    <li>
      <button
        type="button"
        aria-pressed={isSelected}
        onClick={onSelect}
        className={`grid w-full min-w-0 gap-1 rounded-lg border px-3 py-2 text-left text-xs leading-4.5 hover:bg-hover ${frame}`}
      >
        <span className="flex w-full min-w-0 items-center gap-2 text-muted tabular-nums">
          <span className="text-faint">{number}</span>
          <StepKindIcon kind={step.type} />
          <b className="min-w-0 truncate text-sm font-semibold text-ink">{stepTitle(step, t)}</b>
          {mark && (
            <mark.Icon
              size={14}
              role="img"
              aria-label={t(`pipelines.testRun.${mark.label}`)}
              className={`shrink-0 ${mark.look}`}
            />
          )}
          <span className="ml-auto flex shrink-0 items-center gap-2">
            {summary?.model && <Chip isCode>{summary.model}</Chip>}
            {usage && usage.totalTokens > 0 && (
              <>
                <span>{shortCount(usage.totalTokens)}</span>
                <AiCost cost={usage.cost} />
              </>
            )}
            {summary?.durationMs !== undefined && <span>{formatSeconds(summary.durationMs)}</span>}
            <ChevronRight size={14} aria-hidden className="text-faint" />
          </span>
        </span>
        <span className="grid w-full min-w-0 gap-1 pl-5 [&:empty]:hidden">
          <StepStatusLine step={step} status={status} summary={summary} />
        </span>
      </button>
    </li>
  )
}

/**
 * The badges in the order they are drawn: status, variant, text key. `running` has no entry, so
 * three completed steps and a running one give a single badge that says 3. `as const` keeps the
 * strings as literal types; without it they would widen to string.
 */
const COUNTED = [
  ['completed', 'success', 'pipelines.testRun.summaryCompleted'],
  ['failed', 'error', 'pipelines.testRun.summaryFailed'],
  ['skipped', 'default', 'pipelines.testRun.summarySkipped'],
  ['waiting_input', 'warning', 'pipelines.testRun.summaryWaiting'],
] as const

interface SummaryProps {
  state: PipelineTestState
  steps: readonly PipelineStep[]
  /** The chosen step, chosen once more, is left. */
  onSelectStep(index: number | null): void
}

/** What came of each step of a run, in a line or two. */
export function TestRunSummary({ state, steps, onSelectStep }: SummaryProps) {
  const t = useText()
  const { events, stepStatuses, startedAt, duration, tokenUsage, selectedStepIndex } = state
  // A pipeline without steps and a run in which no step has a status yet look the same, as neither
  // has anything to count.
  if (!steps.length || !stepStatuses.size)
    return <PaneEmpty icon={<ListChecks aria-hidden />} title={t('pipelines.testRun.summaryNoSteps')} />
  // Keyed by step index, and worked out once here for all rows.
  const summaries = summarizeSteps(events)
  // Counted from the same source as the icons in the rows, so that badges and icons agree.
  const statuses = [...shownStatuses(state).values()]
  const { total } = tokenUsage
  return (
    <div className="flex size-full min-h-0 flex-col">
      <div className="flex min-h-10 shrink-0 flex-wrap items-center gap-2 px-4 py-1.5 text-xs text-muted tabular-nums">
        {COUNTED.map(([status, variant, label]) => {
          // Two completed steps and a skipped one give the counts 2, 0, 1 and 0. A zero is left
          // out except for completed, so the bar has at least one badge.
          const count = statuses.filter((known) => known === status).length
          return (
            (count > 0 || status === 'completed') && (
              <Badge key={status} variant={variant}>
                {t(label, { count })}
              </Badge>
            )
          )
        })}
        <span className="ml-auto flex items-center gap-3">
          <RunTime startedAt={startedAt} duration={duration} />
          {total.totalTokens > 0 && <TokenCount tokens={total.totalTokens} cost={total.cost} />}
          <CopyButton
            textOf={() => toJson({ context: buildTestReviewContext(events), steps: reviewStepsOf(steps) })}
            label={t('pipelines.testRun.copyAiContext')}
            name="pipeline AI context"
          />
        </span>
      </div>
      <ul className="grid min-h-0 flex-1 content-start gap-1.5 overflow-y-auto px-4 pb-4">
        {stepsInOrder(steps).map((index) => (
          <StepRow
            key={index}
            step={steps[index]!}
            index={index}
            state={state}
            summary={summaries.get(index)}
            onSelect={() => onSelectStep(selectedStepIndex === index ? null : index)}
          />
        ))}
      </ul>
    </div>
  )
}

const SPLIT = { key: 'pipeline-summary-split-ratio', min: 20, max: 80, usual: 50 } as const

/**
 * Holds what the summary needs and, on top, what the tab itself deals with. The tab takes its own
 * three props out and passes the rest on whole, so a prop added to SummaryProps reaches
 * TestRunSummary without a change in between.
 */
interface Props extends SummaryProps {
  selectedStepEvents: readonly PipelineTestEvent[]
  promptEvents: readonly PipelineTestEvent[]
  /**
   * At 'right' the two panes are stacked; at another position they are not.
   */
  panelPosition: PanelPosition
}

/** The summary, and beside it what happened in the chosen step. */
export function TestSummaryTab({ selectedStepEvents, promptEvents, panelPosition, ...summary }: Props) {
  const { state, steps } = summary
  // An index alone is not enough, as it may point past the list: with three steps and a choice of
  // 3, `steps[3]` is undefined and no inspector is drawn. The test against null matters too,
  // because 0 is a valid choice.
  const isChosen = state.selectedStepIndex !== null && steps[state.selectedStepIndex] !== undefined
  return (
    <SplitPanes
      split={SPLIT}
      isStacked={panelPosition === 'right'}
      first={<TestRunSummary {...summary} />}
      second={
        isChosen && (
          <StepInspector
            state={state}
            steps={steps}
            selectedStepEvents={selectedStepEvents}
            promptEvents={promptEvents}
          />
        )
      }
    />
  )
}
