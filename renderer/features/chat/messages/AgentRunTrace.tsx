/*
 * Draws the record of one agent run: a header with the outcome and the step count, and below it
 * the list of steps, which a button opens and closes. Everything shown comes from the trace passed
 * in; the only state held here is whether the list is open. A run without steps gets neither the
 * button nor the list.
 */
import { Check, ChevronDown, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { getToolDisplayName } from '../../../ui/approval/tool-name.ts'
import { FailureText } from '../../../ui/FailureText.tsx'
import { agentRunStatusLabel, type ChatAgentRunTrace } from '../logic/run-trace.ts'

/** How an agent came to its answer. The steps wait behind a button. */
export function AgentRunTrace({ trace }: { trace: ChatAgentRunTrace }) {
  const t = useText()
  // Each trace starts closed and keeps its own state. The list is rendered even while closed, with
  // the hidden attribute set, so the element that aria-controls points to exists in both states.
  const [isOpen, setIsOpen] = useState(false)
  // The header sets the number of recorded steps against maxSteps: three steps with a maximum of
  // eight pass count 3 and max 8 to the text.
  const { status, steps, maxSteps, runId } = trace
  // Only these two statuses bring the warning sign. Any other one, including a status added later,
  // shows the check mark until it is listed here.
  const isBad = status === 'budget_exhausted' || status === 'failed'
  // Ties the button to its list through aria-controls, so both must use this same value. The run's
  // id keeps the lists of different runs apart on one page.
  const listId = `chat-agent-trace-${runId}`
  return (
    // No landmark: an agent that answers twice would leave two of one name.
    <div
      role="group"
      aria-label={t('appChat.executionTraceTitle')}
      className="mt-2 max-w-140 rounded-lg border border-ai/20 bg-ai/6 text-xs leading-4.5"
    >
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1 px-3 py-2">
        <span aria-hidden className={isBad ? 'text-warning' : 'text-success'}>
          {isBad ? <TriangleAlert size={14} /> : <Check size={14} />}
        </span>
        <span className="font-medium text-ink">{t('appChat.executionTraceTitle')}</span>
        <span className="text-muted">
          {t(agentRunStatusLabel(status))} ·{' '}
          {t('appChat.executionTraceProgress', { count: steps.length, max: maxSteps })}
        </span>
        {steps.length > 0 && (
          <button
            type="button"
            aria-expanded={isOpen}
            aria-controls={listId}
            onClick={() => setIsOpen(!isOpen)}
            className="ml-auto flex items-center gap-1 rounded-sm text-muted hover:text-ink"
          >
            {t(isOpen ? 'appChat.executionTraceHide' : 'appChat.executionTraceView')}
            <ChevronDown
              size={13}
              aria-hidden
              className={`transition-transform duration-100 ${isOpen ? 'rotate-180' : ''}`}
            />
          </button>
        )}
      </div>
      {steps.length > 0 && (
        <ol id={listId} hidden={!isOpen} className="grid gap-2 border-t border-line px-3 py-2.5">
          {steps.map((step) => (
            <li key={`${step.number} ${step.toolId}`} className="flex gap-2.5">
              <span
                aria-hidden
                className={`mt-px grid size-4.5 shrink-0 place-items-center rounded-full text-3xs font-semibold tabular-nums ${step.success ? 'bg-success/15 text-success' : 'bg-error/15 text-error'}`}
              >
                {step.number}
              </span>
              <div className="min-w-0">
                <p className="text-ink">
                  {getToolDisplayName(step.toolId)}{' '}
                  <span className="text-muted">
                    {t(step.success ? 'appChat.executionTraceStepSuccess' : 'appChat.executionTraceStepFailed')}
                  </span>
                </p>
                {step.reason && <p className="wrap-anywhere text-muted">{step.reason}</p>}
                {step.error && (
                  <FailureText error={step.error} fallback={t('appChat.executionTraceStepFailedDetail')} />
                )}
              </div>
            </li>
          ))}
        </ol>
      )}
    </div>
  )
}
