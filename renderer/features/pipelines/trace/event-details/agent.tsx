/*
 * Draws the trace blocks for an agent's plan, its model calls, its steps and the results of its
 * tools. Each exported component takes the untyped payload of one event, narrows the fields it
 * needs and leaves out the parts whose fields are missing. The blocks that can end well or badly
 * share one table of looks, reached through outcomeOf, so that step ends and tool results agree in
 * colour, icon and wording. No state is kept between events.
 */
import { Bot, Check, ClipboardList, CircleX, Sparkles } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { getToolDisplayName } from '../../../../ui/approval/tool-name.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { isRecord, type Fields } from '../../test-run/events.ts'
import { AgentPlan } from '../AgentPlan.tsx'
import { DataPreview } from '../DataPreview.tsx'
import { JsonDisclosure } from '../JsonDisclosure.tsx'
import { LlmResponseView } from '../LlmResponseView.tsx'
import { numberOf, phaseName, recordOf, textOf } from '../../test-run/payload.ts'
import { phaseHue } from '../phases.ts'
import { Reasons } from '../Reasons.tsx'
import { FaultText } from '../ToolCallCard.tsx'
import { Chip, TraceBlock } from '../TraceBlock.tsx'
import { TokenCount } from '../Usage.tsx'
import { Seconds } from './parts.tsx'

export function AgentPlanning({ payload }: { payload: Fields }) {
  const t = useText()
  const { plan } = payload
  // Without a plan object there is no block at all. A plan whose steps are no list is still drawn,
  // only without the count, while an empty list counts as 0.
  if (!isRecord(plan)) return null
  const { steps } = plan
  return (
    <TraceBlock
      hue="amber"
      icon={ClipboardList}
      title={t('pipelines.testRun.agentPlan')}
      aside={Array.isArray(steps) && t('pipelines.testRun.stepCount', { count: steps.length })}
    >
      <AgentPlan plan={plan} />
    </TraceBlock>
  )
}

/** A call of a model, or its answer. */
export function ModelCall({ payload }: { payload: Fields }) {
  const t = useText()
  const { phase, model, durationMs, tokens } = payload
  // The response is used only where text is null or undefined: an empty text wins over it and
  // leaves the block without a body.
  const said = textOf(payload['text'] ?? payload['response'])
  // A count that is missing or no number reads as 0, so prompt and completion tokens are both
  // shown once a tokens object exists.
  const count = (name: string) => formatNumber(numberOf(recordOf(tokens)[name]) ?? 0)
  return (
    <TraceBlock
      hue={phaseHue(phase)}
      icon={Sparkles}
      title={phaseName(phase) || t('pipelines.testRun.traceModel')}
      aside={
        <>
          {Boolean(model) && <Chip isCode>{textOf(model)}</Chip>}
          <Seconds milliseconds={durationMs} />
        </>
      }
    >
      {said && <LlmResponseView text={said} />}
      {isRecord(tokens) && (
        <p className="flex flex-wrap justify-between gap-x-4 text-muted tabular-nums">
          <TokenCount tokens={numberOf(tokens['totalTokens']) ?? 0} cost={numberOf(payload['cost'])} />
          <span>
            {t('pipelines.testRun.promptTokens')} {count('promptTokens')} · {t('pipelines.testRun.completionTokens')}{' '}
            {count('completionTokens')}
          </span>
        </p>
      )}
    </TraceBlock>
  )
}

export function AgentStepStarted({ payload }: { payload: Fields }) {
  const t = useText()
  const { toolId } = payload
  return (
    <TraceBlock
      hue="teal"
      icon={Bot}
      title={toolId ? getToolDisplayName(textOf(toolId)) : t('pipelines.testRun.agentStepStarted')}
    >
      <Reasons of={payload} />
    </TraceBlock>
  )
}

/**
 * Only null and undefined draw nothing. Results such as 0, false or an empty string are still data
 * and reach the preview.
 */
const Anything = ({ data, maxHeight }: { data: unknown; maxHeight?: number }) =>
  data !== undefined &&
  data !== null && (
    <>
      <DataPreview data={data} />
      <JsonDisclosure label="JSON" data={data} {...(maxHeight && { maxHeight })} />
    </>
  )

/** How something ended: neither well nor badly where nobody said so. */
const OUTCOMES = {
  good: { hue: 'emerald', icon: Check, label: 'pipelines.testRun.stepSuccess' },
  bad: { hue: 'rose', icon: CircleX, label: 'pipelines.testRun.stepFailed' },
  unknown: { hue: 'slate', icon: Bot, label: 'pipelines.testRun.agentStepCompleted' },
} as const
/**
 * Only an exact false counts as failure. Other falsy values, such as undefined or null, fall to
 * the neutral look, and a truthy value counts as success.
 */
const outcomeOf = (success: unknown) => OUTCOMES[success ? 'good' : success === false ? 'bad' : 'unknown']

export function AgentStepCompleted({ payload }: { payload: Fields }) {
  const t = useText()
  const { success, toolId, error, output } = payload
  // The label is a translation key and has to go through t, so it is split off before hue and icon
  // are spread into the block.
  const { label, ...look } = outcomeOf(success)
  return (
    <TraceBlock {...look} title={t(label)} aside={Boolean(toolId) && <Chip>{getToolDisplayName(textOf(toolId))}</Chip>}>
      {Boolean(error) && <FaultText>{textOf(error)}</FaultText>}
      <Anything data={output} />
    </TraceBlock>
  )
}

export function ToolResult({ payload }: { payload: Fields }) {
  const t = useText()
  // A result may come wrapped in a result field or be the payload itself. The preview below
  // narrows further to its data field and falls back to the whole given value.
  const given = payload['result'] ?? payload
  const result = recordOf(given)
  // A boolean on the payload outranks the one inside the result: with false outside and true
  // inside, the block shows a failure.
  const success = typeof payload['success'] === 'boolean' ? payload['success'] : result['success']
  // Where neither place has a verdict, the block keeps the neutral look but gets no title.
  const isKnown = success !== undefined && success !== null
  const { label, ...look } = outcomeOf(success)
  return (
    <TraceBlock {...look} title={isKnown && t(label)}>
      {Boolean(result['error']) && <FaultText>{textOf(result['error'])}</FaultText>}
      <DataPreview data={result['data'] ?? given} />
      <JsonDisclosure label="JSON" data={payload} maxHeight={240} />
    </TraceBlock>
  )
}
