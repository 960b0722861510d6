/*
 * Condenses what came of a pipeline step into a line or two. StepStatusLine first settles the
 * states that need no result: no status gives nothing, and skipped, waiting or running steps get a
 * short line of their own. What is left shows the error, if there is one, followed by Result,
 * which picks a renderer by step type. The data comes from a StepSummary whose parts can be
 * missing, and a missing part draws nothing, except for approval gates, which are drawn even
 * without a summary.
 */
import { ArrowRight, Check, CircleX, LoaderCircle, X, Zap } from 'lucide-react'
import type { ReactNode } from 'react'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { textFor, useText, type Translate } from '../../../core/i18n.ts'
import { getToolDisplayName } from '../../../ui/approval/tool-name.ts'
import { ProgressBar } from '../../../ui/ProgressBar.tsx'
import { catalogFieldFor, valueLabelForField } from '../catalogue/conditions.ts'
import type { Fields } from '../test-run/events.ts'
import type { PipelineStepStatus } from '../test-run/state.ts'
import { GateState } from './GateState.tsx'
import { severityOf } from './NotificationStepPreview.tsx'
import { numberOf, textOf } from '../test-run/payload.ts'
import {
  actionResultLabel,
  actionResultSummary,
  channelsOf,
  deliveryErrorsOf,
  type StepSummary,
} from './step-results.ts'
import { Chip, Chips } from './TraceBlock.tsx'

/**
 * An objective of 120 characters stays whole, while one of 121 is cut to its first 120 and gets
 * three dots.
 */
const LONGEST_OBJECTIVE = 120
const SYMBOLS = { eq: '=', neq: '!=', gt: '>', gte: '>=', lt: '<', lte: '<=' }
/**
 * Looks at own keys only, so that a name such as 'toString' is not found on the prototype. For
 * example, 'gte' gives '>=', while an operator outside the table is looked up among the translated
 * texts, with its own name passed along.
 */
const operatorSymbol = (operator: string) =>
  Object.hasOwn(SYMBOLS, operator)
    ? SYMBOLS[operator as keyof typeof SYMBOLS]
    : textFor(`pipelines.operators.${operator}`, operator)

const Line = ({ look = 'text-muted', children }: { look?: string; children: ReactNode }) => (
  <p className={`truncate ${look}`}>{children}</p>
)

function Agent({ objective = '', toolCalls }: { objective?: string | undefined; toolCalls: StepSummary['toolCalls'] }) {
  // A tool chip gets a hue and a mark only when success is a boolean. With any other value it
  // claims neither success nor failure.
  return (
    <>
      {objective && (
        <Line>{objective.length > LONGEST_OBJECTIVE ? `${objective.slice(0, LONGEST_OBJECTIVE)}...` : objective}</Line>
      )}
      {toolCalls.length > 0 && (
        <Chips>
          {toolCalls.map(({ name, success }, at) => (
            // oxlint-disable-next-line react/no-array-index-key -- a tool is called again and again
            <Chip key={at} {...(typeof success === 'boolean' && { hue: success ? 'emerald' : 'rose' })}>
              {success === true && <Check aria-hidden />}
              {success === false && <X aria-hidden />}
              {getToolDisplayName(name)}
            </Chip>
          ))}
        </Chips>
      )}
    </>
  )
}

function Condition({ condition }: { condition: Fields }) {
  const t = useText()
  const path = textOf(condition['field'])
  // A path that the catalogue does not know has no entry, and is then shown as it is in place of a
  // translated field name.
  const entry = catalogFieldFor(path)
  // Only the boolean true counts as met; a missing value or the text 'true' gets the look and
  // label of the false branch.
  const isMet = condition['conditionMet'] === true
  const look = isMet ? 'text-success' : 'text-error'
  // An empty label is printed as a pair of quotes, so that a comparison with nothing still has two
  // visible sides.
  const label = (value: unknown) => valueLabelForField(entry, textOf(value), t) || '""'
  // Reads from left to right as field, value found, operator, value expected and branch. An
  // operator of 'gt' puts > between the two values, and an empty one is treated as 'eq' and gives
  // =.
  return (
    <p className="flex flex-wrap items-center gap-x-1.5 text-muted">
      {t('pipelines.testRun.condReadField')}
      <span className="text-ink">{entry ? t(`pipelines.conditions.fields.${entry.name}`) : path}</span>
      <ArrowRight size={12} aria-hidden />
      {t('pipelines.testRun.condFoundValue')}
      <span className={look}>{label(condition['fieldValue'])}</span>
      {operatorSymbol(textOf(condition['operator']) || 'eq')} {label(condition['expectedValue'])}
      <span className={look}>→ {t(isMet ? 'pipelines.testRun.trueBranch' : 'pipelines.testRun.falseBranch')}</span>
    </p>
  )
}

function Loop({ loop }: { loop: Fields }) {
  const t = useText()
  const [current, max] = [numberOf(loop['currentIteration']), numberOf(loop['maxIterations'])]
  // Both numbers are needed for the text and the bar. The test is against undefined, so a count of
  // 0 is still shown.
  if (current === undefined || max === undefined) return null
  return (
    <p className="flex items-center gap-2 text-muted">
      {t('pipelines.testRun.loopIteration', { current, max })}
      <ProgressBar
        done={Math.min(current, max)}
        total={max}
        showCount={false}
        fillClassName="bg-cyan"
        className="max-w-24"
      />
    </p>
  )
}

/** Whether a message went out can't be told where nobody says to whom. */
function sentText(notification: Fields, t: Translate) {
  const { deliveredChannels } = notification
  // Three texts are possible: a missing channel field gives the preview text, a field from which
  // no channels can be read gives 'prepared', and at least one channel gives 'sent'.
  if (deliveredChannels === undefined || deliveredChannels === null) return t('pipelines.testRun.notificationPreview')
  return t(
    channelsOf(deliveredChannels).length
      ? 'pipelines.testRun.summaryMessageSent'
      : 'pipelines.testRun.summaryMessagePrepared',
  )
}

function Notification({ notification, hasFailed }: { notification: Fields; hasFailed: boolean }) {
  const t = useText()
  const { icon: Icon, label, color } = severityOf(notification)
  const message = textOf(notification['message'])
  // Listed whatever the status is, so an error from one channel can stand above a line saying that
  // the message was sent. Only hasFailed changes that line to the failure text.
  const errors = deliveryErrorsOf(notification)
  return (
    <>
      {errors.map((error) => (
        <Line key={error} look="text-error">
          {error}
        </Line>
      ))}
      <p className="flex items-center gap-1.5">
        <Icon size={14} aria-hidden className="shrink-0" style={{ color }} />
        {hasFailed ? t('pipelines.testRun.notificationFailed') : sentText(notification, t)}
        <Chip hue={color}>{label}</Chip>
      </p>
      {message && <Line>{message}</Line>}
    </>
  )
}

function Action({ action }: { action: Fields }) {
  const t = useText()
  const status = textOf(action['actionStatus'])
  const target = actionResultSummary(action, t)
  // Falls back to the code only when reason is null or undefined; an empty reason is kept and
  // hides the line. The text is used for skipped actions alone.
  const reason = textOf(action['reason'] ?? action['reasonCode'])
  return (
    <>
      <p className="flex min-w-0 items-center gap-1.5">
        <Zap size={14} aria-hidden className="shrink-0 text-indigo" />
        <span className="shrink-0">{actionResultLabel(status, t)}</span>
        {target && <span className="truncate text-muted">{target}</span>}
      </p>
      {status === 'skipped' && reason && <Line look="text-warning">{reason}</Line>}
    </>
  )
}

interface Props {
  step: PipelineStep
  status: PipelineStepStatus | undefined
  summary: StepSummary | undefined
}

function Result({ step, status, summary }: Props) {
  // Comes before the summary check, because a gate has a state to show even when no summary exists
  // yet.
  if (step.type === 'approval_gate') return <GateState outcome={summary?.gate} isRunning={status === 'running'} />
  if (!summary) return null
  const { condition, loop, notification, action } = summary
  if (step.type === 'agent_execution') return <Agent objective={step.objective} toolCalls={summary.toolCalls} />
  if (step.type === 'condition') return condition && <Condition condition={condition} />
  if (step.type === 'loop') return loop && <Loop loop={loop} />
  if (step.type === 'notification')
    return notification && <Notification notification={notification} hasFailed={status === 'failed'} />
  // Every remaining type ends here, and shows nothing unless its summary holds an action.
  return action && <Action action={action} />
}

/** What came of a step, in a line or two: first what went wrong. */
export function StepStatusLine({ step, status, summary }: Props) {
  const t = useText()
  if (!status) return null
  if (status === 'skipped') return <Line look="text-muted italic">{t('pipelines.testRun.skipped')}</Line>
  // In this state the error text is shown as a warning, and it replaces the general waiting text.
  if (status === 'waiting_input')
    return <Line look="text-warning">{summary?.error ?? t('pipelines.testRun.waitingInput')}</Line>
  // A running gate is let through to Result, since GateState is told about the running state and
  // draws it itself. Without the exception a gate would show the spinner instead.
  if (status === 'running' && step.type !== 'approval_gate')
    return (
      <p className="flex items-center gap-1.5 text-muted">
        <LoaderCircle size={12} aria-hidden className="animate-spin text-blue" />
        {t('pipelines.testRun.executing')}
      </p>
    )
  return (
    <>
      {summary?.error && (
        <p className="flex items-start gap-1.5 text-error">
          <CircleX size={14} aria-hidden className="mt-0.5 shrink-0" />
          <span className="line-clamp-2 min-w-0 wrap-anywhere">{summary.error}</span>
        </p>
      )}
      <Result step={step} status={status} summary={summary} />
    </>
  )
}
