/*
 * Picks the short result shown behind an event's name: a tick or cross, a count, a duration, tags
 * or the reason for a failure. The switch on the event's type decides which payload fields matter,
 * and types without a case show nothing. Payload fields are untyped, so they are checked or
 * converted before they are drawn, and a field of an unexpected shape mostly leads to a missing
 * mark, not to an exception.
 */
import { Check, Variable, X } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { Tag } from '../../../../ui/layout/Tag.tsx'
import { formatSeconds } from '../../runs/formats.ts'
import { reasonOf } from '../../runs/reasons.ts'
import { isRecord, testEventPayload, type Fields, type PipelineTestEvent } from '../../test-run/events.ts'
import { phaseName, textOf } from '../../test-run/payload.ts'
import { phaseHue } from '../../trace/phases.ts'
import { actionResultLabel, deliveryErrorsOf } from '../../trace/step-results.ts'
import { toolResultOf } from './details.ts'

/**
 * Takes unknown so that callers can pass a payload field unchecked. Only a real boolean draws a
 * mark; undefined, null or the text "true" draws none, which keeps "not known" apart from
 * "failed".
 */
function Outcome({ isGood }: { isGood: unknown }) {
  const t = useText()
  if (typeof isGood !== 'boolean') return null
  return isGood ? (
    <Check size={12} role="img" aria-label={t('pipelines.testRun.succeeded')} className="shrink-0 text-success" />
  ) : (
    <X size={12} role="img" aria-label={t('pipelines.testRun.statusFailed')} className="shrink-0 text-error" />
  )
}

/**
 * Yields false when there is no numeric duration, which React renders as nothing. A duration of 0
 * is a number and is still shown.
 */
const Duration = ({ of: { durationMs }, digits = 1 }: { of: Fields; digits?: number }) =>
  typeof durationMs === 'number' && <span className="text-faint tabular-nums">{formatSeconds(durationMs, digits)}</span>

function ToolAnswer({ payload }: { payload: Fields }) {
  const t = useText()
  const result = toolResultOf(payload)
  // An answer that is no record is replaced by an empty one, so the lookups of data and success
  // below need no further checks.
  const said = isRecord(result) ? result : {}
  // The list may sit under data or be the answer itself: { data: [a, b, c] } and [a, b, c] both
  // count as 3 items. Anything that is no array gets no count.
  const list = said['data'] ?? result
  return (
    <>
      <Outcome isGood={typeof payload['success'] === 'boolean' ? payload['success'] : said['success']} />
      {Array.isArray(list) && (
        <span className="text-faint">
          {list.length ? t('pipelines.testRun.itemCount', { count: list.length }) : t('pipelines.testRun.emptyResult')}
        </span>
      )}
    </>
  )
}

/** Why it went wrong can't wait until somebody looks into it. */
const Faults = ({ faults }: { faults: readonly string[] }) => (
  <span className="truncate text-error">{faults.join(' · ')}</span>
)

/** What came of an event, in a mark or two behind its name. */
export function TestEventInlineSummary({ event }: { event: PipelineTestEvent }) {
  const t = useText()
  const payload = testEventPayload(event)
  switch (event.type) {
    case 'agent_tool_call':
      // A call that has no answer yet has not failed.
      return <Outcome isGood={isRecord(payload['result']) ? payload['result']['success'] : undefined} />
    case 'agent_tool_result':
      return <ToolAnswer payload={payload} />
    case 'agent_step_completed':
      return <Outcome isGood={payload['success']} />
    case 'pipeline_step_completed': {
      // Both levels are checked before their keys are read, so a step that wrote no variables ends
      // with an empty list and no tag, and only its duration remains.
      const data = isRecord(payload['data']) ? payload['data'] : {}
      const names = isRecord(data['outputVariables']) ? Object.keys(data['outputVariables']) : []
      return (
        <>
          {names.length > 0 && (
            <Tag hue="violet" icon={<Variable size={11} aria-hidden />}>
              {names.join(', ')}
            </Tag>
          )}
          <Duration of={payload} digits={2} />
        </>
      )
    }
    case 'pipeline_step_failed':
      // The error wins over the reason; the reason is used only when the error is null or
      // undefined, so an empty error text still counts as given.
      return <Faults faults={[reasonOf(payload['error'] ?? payload['reason'])]} />
    case 'action_preview': {
      const status = textOf(payload['actionStatus'])
      // A skipped action is shown as a fault with its reason, and the second argument names the
      // text for actions skipped; the other statuses get a faint label instead.
      if (status === 'skipped')
        return <Faults faults={[reasonOf(payload['reason'], 'pipelines.testRun.actionSkipped')]} />
      return <span className="truncate text-faint">{actionResultLabel(status, t)}</span>
    }
    case 'notification_preview':
      return <Faults faults={deliveryErrorsOf(payload)} />
    case 'agent_llm_call':
    case 'agent_llm_response':
      return (
        <>
          {typeof payload['phase'] === 'string' && payload['phase'] && (
            <Tag hue={phaseHue(payload['phase'])}>{phaseName(payload['phase'])}</Tag>
          )}
          <Duration of={payload} />
        </>
      )
    default:
      return null
  }
}
