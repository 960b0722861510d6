/*
 * Shows one tool call as a block: name, kind and outcome in the title line, then arguments, error
 * and data as far as there are any. ToolCallEvent takes the loose payload of an event, brings its
 * fields into shape and hands them to ToolCallCard, which does the drawing.
 */
import { Check, X } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { getToolDisplayName } from '../../../ui/approval/tool-name.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { isRecord, type Fields } from '../test-run/events.ts'
import { ArgumentChips, DataPreview } from './DataPreview.tsx'
import { JsonDisclosure } from './JsonDisclosure.tsx'
import { recordOf, textOf } from '../test-run/payload.ts'
import { classifyToolCall, TOOL_KIND_META } from './tool-kinds.ts'
import { Part, TraceBlock } from './TraceBlock.tsx'

/**
 * Shape and spoken label tell the outcome too, so it does not hang on colour alone.
 */
export function OutcomeMark({ isGood }: { isGood: boolean }) {
  const t = useText()
  const [Icon, look, label] = isGood
    ? [Check, 'text-success', t('pipelines.testRun.stepSuccess')]
    : [X, 'text-error', t('pipelines.testRun.stepFailed')]
  return <Icon size={14} role="img" aria-label={label} className={`shrink-0 ${look}`} />
}

/**
 * Takes a string only, so an error of another type goes through textOf first. Line breaks are
 * kept.
 */
export const FaultText = ({ children }: { children: string }) => (
  <p className="rounded-md border border-error/24 bg-error/8 px-2.5 py-1.5 whitespace-pre-wrap text-error wrap-anywhere">
    {children}
  </p>
)

interface Props {
  toolName: string
  args: Fields
  /**
   * May be of any type, or missing. Without a record there is no outcome mark, so a call that has
   * brought nothing back shows neither success nor failure.
   */
  result: unknown
  isDryRun: boolean
}

/** One call of a tool: what the agent gave it, and what came back. */
export function ToolCallCard({ toolName, args, result, isDryRun }: Props) {
  const t = useText()
  // A dry run takes part in the choice of kind, and through it of hue, icon and label; the badge
  // comes on top of that.
  const kind = TOOL_KIND_META[classifyToolCall(toolName, isDryRun)]
  // Only `success: true` earns the good mark: a result of `{}` or `{ success: 'true' }` is shown
  // as failed.
  const { success, error, data } = recordOf(result)
  // Falsy values are still data: 0, false and an empty string get a result part, which a plain
  // Boolean test would drop.
  const hasData = data !== undefined && data !== null
  return (
    <TraceBlock
      hue={kind.hue}
      icon={kind.icon}
      title={getToolDisplayName(toolName)}
      aside={
        <>
          {t(kind.label)}
          {isDryRun && <Badge variant="warning">{t('pipelines.testRun.simulated')}</Badge>}
          {isRecord(result) && <OutcomeMark isGood={success === true} />}
        </>
      }
    >
      {(Object.keys(args).length > 0 || Boolean(error) || hasData) && (
        <>
          {Object.keys(args).length > 0 && (
            <>
              <ArgumentChips args={args} />
              <JsonDisclosure label={t('pipelines.testRun.arguments')} data={args} />
            </>
          )}
          {Boolean(error) && <FaultText>{textOf(error)}</FaultText>}
          {hasData && (
            <Part title={t('pipelines.testRun.result')}>
              <DataPreview data={data} />
              <JsonDisclosure label="JSON" data={data} maxHeight={240} />
            </Part>
          )}
        </>
      )}
    </TraceBlock>
  )
}

/** The card of an `agent_tool_call`. */
export const ToolCallEvent = ({ payload }: { payload: Fields }) => (
  <ToolCallCard
    toolName={textOf(payload['toolName']) || 'unknown'}
    args={recordOf(payload['args'])}
    result={payload['result']}
    isDryRun={payload['isDryRun'] === true}
  />
)
