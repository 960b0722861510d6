/*
 * Turns the text of a model answer into a readable view. LlmResponseView lets findJson split the
 * text into a JSON value and the words before and after it, and readableForm then chooses a card
 * by the fields of that value: a decision, a plan, a review or a general preview. The value stays
 * available as JSON underneath.
 */
import { Check, ClipboardList } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText, type Translate } from '../../../core/i18n.ts'
import { getToolDisplayName } from '../../../ui/approval/tool-name.ts'
import { isRecord, type Fields } from '../test-run/events.ts'
import { AgentPlan } from './AgentPlan.tsx'
import { DataPreview } from './DataPreview.tsx'
import { findJson, type JsonValue } from './found-json.ts'
import { JsonDisclosure } from './JsonDisclosure.tsx'
import { recordOf, textOf } from '../test-run/payload.ts'
import { Reasons } from './Reasons.tsx'
import { ReviewDetails, ReviewVerdict } from './ReviewParts.tsx'
import { Chip, Chips, Part, Said, TraceBlock } from './TraceBlock.tsx'

const MOST_ARGUMENTS = 4
const LONGEST_ARGUMENT = 20

/**
 * Only strings are cut: 25 characters become the first 20 plus three dots. Other values keep their
 * full text.
 */
function argumentOf(value: unknown): string {
  const said = textOf(value)
  return typeof value === 'string' && said.length > LONGEST_ARGUMENT ? `${said.slice(0, LONGEST_ARGUMENT)}...` : said
}

/** What an agent decided to do next, or how it ended. */
export function AgentDecisionCard({ decision }: { decision: Fields }) {
  const t = useText()
  const { summary, toolCall } = decision
  // Tests for exactly true, whereas readableForm only asks if done is present. A decision with
  // done false therefore also comes here and shows its reasons and the next tool.
  if (decision['done'] === true)
    return (
      <TraceBlock hue="emerald" icon={Check} title={t('pipelines.testRun.executionDone')}>
        {Boolean(summary) && <Said>{textOf(summary)}</Said>}
      </TraceBlock>
    )
  const tool = recordOf(toolCall)
  // Arguments past the fourth are dropped without a hint. They can still be read in the JSON below
  // when the card is part of LlmResponseView.
  const args = Object.entries(recordOf(tool['args'])).slice(0, MOST_ARGUMENTS)
  return (
    <>
      <Reasons of={decision} />
      {isRecord(toolCall) && (
        <Part title={t('pipelines.testRun.nextTool')}>
          <Chips>
            <Chip hue="teal">{getToolDisplayName(textOf(tool['name']))}</Chip>
            {args.map(([name, value]) => (
              <Chip key={name} isCode>
                {name}: {argumentOf(value)}
              </Chip>
            ))}
          </Chips>
        </Part>
      )}
    </>
  )
}

/**
 * The order of the tests decides when a value fits several forms: a record with both done and a
 * steps list is shown as a decision, not as a plan. steps must be an array, while objectiveMet
 * only has to be present.
 */
function readableForm(value: JsonValue, t: Translate): ReactNode {
  if (isRecord(value) && 'done' in value) return <AgentDecisionCard decision={value} />
  if (isRecord(value) && Array.isArray(value['steps']))
    return (
      <TraceBlock hue="amber" icon={ClipboardList} title={t('pipelines.testRun.agentPlan')}>
        <AgentPlan plan={value} />
      </TraceBlock>
    )
  if (isRecord(value) && 'objectiveMet' in value)
    return (
      <TraceBlock title={<ReviewVerdict review={value} />}>
        <ReviewDetails review={value} />
      </TraceBlock>
    )
  return <DataPreview data={value} />
}

/** An answer of a model in its readable form, with the words around it. */
export function LlmResponseView({ text }: { text: string }) {
  const t = useText()
  const found = findJson(text)
  // An answer without JSON is shown as plain words, and a blank one renders nothing.
  if (!found) return text.trim() ? <Said>{text}</Said> : null
  // Trimmed so that mere line breaks around the JSON leave no empty paragraph. For an answer such
  // as Sure: {"done":true} the words before the value go above the card.
  const [before, after] = [found.before.trim(), found.after.trim()]
  return (
    <>
      {before && <Said>{before}</Said>}
      {readableForm(found.value, t)}
      {after && <Said>{after}</Said>}
      <JsonDisclosure label={t('pipelines.testRun.rawResponse')} data={found.value} />
    </>
  )
}
