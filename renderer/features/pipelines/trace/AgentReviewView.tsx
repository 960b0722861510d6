/*
 * Shows the closing report of an agent as one block: its verdict, summary, plan, executed steps,
 * details and token usage. `AgentReviewView` picks the parts out of the untyped event data and
 * leaves out the summary, plan and step list when they have nothing to show. `ExecutedStep` draws
 * one line of what was done.
 */
import { SearchCheck } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { getToolDisplayName } from '../../../ui/approval/tool-name.ts'
import { catalogFieldFor, valueLabelForField } from '../catalogue/conditions.ts'
import type { Fields } from '../test-run/events.ts'
import { AgentPlan } from './AgentPlan.tsx'
import { numberOf, recordOf, recordsOf, textOf } from '../test-run/payload.ts'
import { ReviewDetails, ReviewVerdict } from './ReviewParts.tsx'
import { OutcomeMark } from './ToolCallCard.tsx'
import { Part, Said, TraceBlock } from './TraceBlock.tsx'
import { TokenUsageBar } from './Usage.tsx'

function ExecutedStep({ step, at }: { step: Fields; at: number }) {
  // `success` has three outcomes: missing or null draws no mark, while anything else draws a good
  // or a bad one. A step without a result therefore does not look like a failed one.
  const { success } = recordOf(step['toolResult'])
  const { reasonSummary, decisionNote } = step
  return (
    <li className="grid grid-cols-[1.25rem_minmax(0,1fr)] gap-x-1">
      <span className="text-faint tabular-nums">{(numberOf(step['stepNumber']) ?? at) + 1}</span>
      <div className="grid min-w-0 gap-0.5">
        <span className="flex items-center gap-1.5">
          <b className="min-w-0 font-medium">{getToolDisplayName(textOf(step['toolId']))}</b>
          {success !== undefined && success !== null && <OutcomeMark isGood={Boolean(success)} />}
        </span>
        {Boolean(reasonSummary) && <Said>{textOf(reasonSummary)}</Said>}
        {Boolean(decisionNote) && <Said className="text-muted italic">{textOf(decisionNote)}</Said>}
      </div>
    </li>
  )
}

/** How an agent ended its step, as it tells it itself: what an `agent_review` event says. */
export function AgentReviewView({ data }: { data: Fields }) {
  const t = useText()
  const review = recordOf(data['review'])
  const plan = recordOf(data['plan'])
  const steps = recordsOf(data['steps'])
  const { summary } = data
  // In lower case because it follows the step count on the same line. If it is empty,
  // `filter(Boolean)` drops it, so no separator is left dangling.
  const status = valueLabelForField(catalogFieldFor('agentRunStatus'), textOf(data['status']), t).toLowerCase()
  // The count is what the agent reports and is not taken from `steps`; if it is missing, 0 is
  // shown even when steps are listed.
  const count = numberOf(data['stepsExecuted']) ?? 0
  // The plan is drawn only if it has at least one step, so one that holds nothing but
  // `readFirstTargets` does not appear.
  return (
    <TraceBlock
      hue="indigo"
      icon={SearchCheck}
      title={t('pipelines.testRun.reviewPhase')}
      aside={
        <>
          {[t('pipelines.testRun.stepCount', { count }), status].filter(Boolean).join(' · ')}
          <ReviewVerdict review={review} />
        </>
      }
    >
      {typeof summary === 'string' && summary.trim() && <Said>{summary}</Said>}
      {recordsOf(plan['steps']).length > 0 && (
        <Part title={t('pipelines.testRun.agentPlan')}>
          <AgentPlan plan={plan} />
        </Part>
      )}
      {steps.length > 0 && (
        <Part title={t('pipelines.testRun.stepsExecuted')}>
          <ol className="grid gap-1.5">
            {steps.map((step, at) => (
              // oxlint-disable-next-line react/no-array-index-key -- what was done never changes
              <ExecutedStep key={at} step={step} at={at} />
            ))}
          </ol>
        </Part>
      )}
      <ReviewDetails review={review} />
      <TokenUsageBar usage={recordOf(data['totalUsage'])} />
    </TraceBlock>
  )
}
