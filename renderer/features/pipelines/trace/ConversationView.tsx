/*
 * Renders agent conversations in two forms: DecisionStepsView lists decision records, and
 * ConversationView lists the messages exchanged with tools. Message contents arrive as text that
 * may hold JSON, so AssistantWords and toolWords each parse it, pick the part worth reading and
 * fall back to the raw text or the whole JSON. ToolChip is shared by both forms and names the
 * called tool.
 */
import { Bot, Check, Wrench } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { getToolDisplayName } from '../../../ui/approval/tool-name.ts'
import { isRecord, type Fields } from '../test-run/events.ts'
import { parseJson, toJson } from './found-json.ts'
import { recordOf, textOf } from '../test-run/payload.ts'
import type { ConversationBlock } from './prompt-text.ts'
import { Chip, Said } from './TraceBlock.tsx'

/**
 * Yields false for anything but a record, which React renders as nothing. Callers can therefore
 * hand over a tool call that may be absent.
 */
export const ToolChip = ({ call }: { call: unknown }) =>
  isRecord(call) && (
    <Chip hue="teal">
      <Wrench aria-hidden />
      {getToolDisplayName(textOf(call['name']))}
    </Chip>
  )

/** The decisions of an agent in their order. */
export function DecisionStepsView({ steps }: { steps: readonly Fields[] }) {
  const t = useText()
  return (
    <ol className="grid gap-2">
      {steps.map((step, at) => {
        // Just the value true marks the end. The step then gets a check and the completed label in
        // place of its number, which counts from 1.
        const isDone = step['done'] === true
        return (
          // oxlint-disable-next-line react/no-array-index-key -- an answer never changes
          <li
            key={at}
            className={`rounded-md border px-2.5 py-2 ${isDone ? 'border-success/24 bg-success/8' : 'border-line'}`}
          >
            <p className="flex flex-wrap items-center gap-2">
              {isDone ? (
                <Check size={14} aria-hidden className="text-success" />
              ) : (
                <span className="text-faint tabular-nums">{at + 1}</span>
              )}
              <ToolChip call={step['toolCall']} />
              {isDone && <span className="ml-auto text-success">{t('pipelines.testRun.debug.completed')}</span>}
            </p>
            {Boolean(step['reasonSummary']) && <Said>{textOf(step['reasonSummary'])}</Said>}
            {Boolean(step['decisionNote']) && <Said className="text-muted italic">{textOf(step['decisionNote'])}</Said>}
          </li>
        )
      })}
    </ol>
  )
}

function AssistantWords({ content }: { content: string }) {
  const said = parseJson(content)
  // Text that doesn't parse stays as it is, and so does JSON that is only a number, a string or
  // null: a content of 42 is shown as those two characters.
  if (typeof said !== 'object' || said === null) return <Said>{content}</Said>
  // done and toolCall are taken out since they have their own treatment: the tool call becomes a
  // chip, and the mere presence of done keeps the raw JSON from being shown.
  const { done, toolCall, ...fields } = recordOf(said)
  // The first name with a truthy value wins, so an empty reasonSummary gives way to summary. With
  // no words at all, an answer without done falls back to its JSON, while one with done shows at
  // most its tool chip.
  const words = ['reasonSummary', 'summary', 'message', 'content'].map((name) => fields[name]).find(Boolean)
  return (
    <>
      {words ? (
        <Said>{textOf(words)}</Said>
      ) : (
        done === undefined && <Said className="line-clamp-4 font-mono text-2xs">{toJson(said)}</Said>
      )}
      <ToolChip call={toolCall} />
    </>
  )
}

/**
 * Unwraps a list to the content of its first entry: [{"content":"ok"}] gives ok. Content that is
 * no string is printed as JSON, and an empty or absent one leads to the JSON of the whole answer.
 * Later entries of the list are not shown when the first has content.
 */
function toolWords(content: string): string {
  const said = parseJson(content)
  if (said === undefined) return content
  const inner = Array.isArray(said) ? recordOf(said[0])['content'] : undefined
  return typeof inner === 'string' && inner ? inner : toJson(inner || said)
}

/**
 * Has no entry for the role instruction, so ConversationView must return its own list item for
 * that role before it looks here.
 */
const ROLES = {
  assistant: { Icon: Bot, look: 'text-ai' },
  tool: { Icon: Wrench, look: 'text-amber' },
}

/** What was said in turn between an agent and its tools. */
export const ConversationView = ({ messages }: { messages: readonly ConversationBlock[] }) => (
  <ol className={`grid min-w-0 gap-2 ${messages.length > 1 ? 'border-l border-line pl-3' : ''}`}>
    {messages.map(({ role, content }, at) => {
      if (role === 'instruction')
        return (
          // oxlint-disable-next-line react/no-array-index-key -- a prompt never changes
          <li key={at} className="min-w-0 rounded-md bg-sky/8 px-2.5 py-2">
            <Said>{content}</Said>
          </li>
        )
      const { Icon, look } = ROLES[role]
      return (
        // oxlint-disable-next-line react/no-array-index-key -- a prompt never changes
        <li key={at} className="grid min-w-0 grid-cols-[1.25rem_minmax(0,1fr)]">
          <Icon size={14} aria-hidden className={`mt-0.5 ${look}`} />
          <div className="grid min-w-0 justify-items-start gap-1">
            {role === 'assistant' ? (
              <AssistantWords content={content} />
            ) : (
              <Said className="line-clamp-4 font-mono text-2xs leading-4 text-muted">{toolWords(content)}</Said>
            )}
          </div>
        </li>
      )
    })}
  </ol>
)
