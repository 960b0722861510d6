/*
 * Lays out one model trace for reading: the system prompt, the user message, the answer, the tools
 * and a row of figures, each added to a list only when the trace holds it. The user message and
 * the answer are first tried against a parser for their own text format, then as JSON, and are
 * otherwise shown as they are. When no part results, the raw text stands in if some unlisted field
 * has a value; failing that, a notice says that the content is empty.
 */
import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { formatSeconds } from '../runs/formats.ts'
import { isRecord, type Fields } from '../test-run/events.ts'
import { ConversationView, DecisionStepsView } from './ConversationView.tsx'
import { prettyJsonText } from './found-json.ts'
import { numberOf, textOf } from '../test-run/payload.ts'
import {
  parseConversationBlocks,
  parseDecisionLines,
  toolDefinitionDescription,
  toolDefinitionName,
} from './prompt-text.ts'
import { SystemPromptView } from './SystemPromptView.tsx'
import { Chip, Chips, Part, Said } from './TraceBlock.tsx'

/**
 * Compared with the whole system prompt, so a longer prompt that merely contains these words is
 * still shown in full.
 */
const SAME_AS_BEFORE = '(same as step 0)'
/** Belong to the event, or are shown in a place of their own. */
const KNOWN = new Set([
  'systemPrompt',
  'userMessage',
  'text',
  'tools',
  'type',
  'timestamp',
  'stepIndex',
  'index',
  'model',
  'usage',
  'durationMs',
])

export const Mono = ({ children }: { children: string }) => (
  <pre className="font-mono text-2xs leading-4 whitespace-pre-wrap text-muted wrap-anywhere">{children}</pre>
)

/** JSON in a form that people can read, any other text as it is. */
function Plain({ text }: { text: string }) {
  const json = prettyJsonText(text)
  return json === null ? <Said>{text}</Said> : <Mono>{json}</Mono>
}

function UserMessage({ text }: { text: string }) {
  const blocks = parseConversationBlocks(text)
  return blocks ? <ConversationView messages={blocks} /> : <Plain text={text} />
}

function Answer({ text }: { text: string }) {
  const steps = parseDecisionLines(text)
  return steps ? <DecisionStepsView steps={steps} /> : <Plain text={text} />
}

const Tools = ({ tools }: { tools: readonly unknown[] }) => (
  <ul className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,14rem),1fr))] gap-x-4 gap-y-1.5">
    {tools.map((tool, at) => (
      // oxlint-disable-next-line react/no-array-index-key -- a trace never changes
      <li key={at} className="min-w-0">
        <code className="block truncate font-mono text-2xs">{toolDefinitionName(tool) ?? `tool_${at + 1}`}</code>
        <span className="block truncate text-muted">{toolDefinitionDescription(tool)}</span>
      </li>
    ))}
  </ul>
)

function Facts({ parsed }: { parsed: Fields }) {
  const t = useText()
  const { model, usage, durationMs } = parsed
  // Usage counts as a record only with a usable total_tokens; when the total is missing or 0, the
  // chip falls back to the text of usage itself.
  const total = isRecord(usage) ? numberOf(usage['total_tokens']) : undefined
  // A duration of 0 is still formatted, because the test below is against undefined and not for
  // truth.
  const took = numberOf(durationMs)
  const facts = [
    [t('pipelines.testRun.traceModel'), textOf(model)],
    [t('pipelines.testRun.traceTokens'), total ? formatNumber(total) : textOf(usage)],
    [t('pipelines.testRun.traceDuration'), took !== undefined && formatSeconds(took)],
  ] as const
  return (
    <Chips>
      {facts.map(
        ([name, value]) =>
          value && (
            <Chip key={name}>
              <span className="text-muted">{name}</span> {value}
            </Chip>
          ),
      )}
    </Chips>
  )
}

interface Props {
  /** Null for a plain text. */
  parsed: Fields | null
  raw: string
}

/** A trace as people read it. */
export function PromptTraceView({ parsed, raw }: Props) {
  const t = useText()
  // Without parsed fields there is nothing to split up, so the raw text is the whole view.
  if (!parsed) return <Said>{raw}</Said>
  const { tools } = parsed
  const [system, user, answer] = [textOf(parsed['systemPrompt']), textOf(parsed['userMessage']), textOf(parsed['text'])]
  // Null and undefined count as absent, while 0, false and an empty string count as present. A
  // durationMs of 0 is therefore enough to add the row of figures.
  const isKnown = (name: string) => parsed[name] !== null && parsed[name] !== undefined
  // The order of the pushes below is the order on screen, and each part needs its own key because
  // they are rendered as an array.
  const parts: ReactNode[] = []
  if (system === SAME_AS_BEFORE)
    parts.push(
      <p key="system" className="text-muted italic">
        {t('pipelines.testRun.sameSystemPrompt')}
      </p>,
    )
  else if (system)
    parts.push(
      <Part key="system" title={t('pipelines.testRun.systemPrompt')}>
        <SystemPromptView text={system} />
      </Part>,
    )
  if (user)
    parts.push(
      <Part key="user" title={t('pipelines.testRun.userMessage')}>
        <UserMessage text={user} />
      </Part>,
    )
  if (answer)
    parts.push(
      <Part key="answer" title={t('pipelines.testRun.llmResponse')}>
        <Answer text={answer} />
      </Part>,
    )
  if (Array.isArray(tools) && tools.length)
    parts.push(
      <Part key="tools" title={t('pipelines.testRun.availableTools', { count: tools.length })}>
        <Tools tools={tools} />
      </Part>,
    )
  if (['model', 'usage', 'durationMs'].some(isKnown)) parts.push(<Facts key="facts" parsed={parsed} />)
  // Reached with no parts only. With { index: 2, note: 'x' } the field note is not in KNOWN and
  // has a value, so the raw text is shown; { index: 2 } alone leads to the empty notice.
  if (!parts.length && Object.keys(parsed).some((name) => !KNOWN.has(name) && isKnown(name)))
    parts.push(<Plain key="raw" text={raw} />)
  if (!parts.length) return <p className="text-muted italic">{t('pipelines.testRun.emptyContent')}</p>
  return <div className="grid min-w-0 gap-3.5">{parts}</div>
}
