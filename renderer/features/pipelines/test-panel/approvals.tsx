/*
 * Draws the row for a gate that a test run is waiting at, with a countdown and, where the caller
 * can resolve it, two buttons. The deadline is given in the cloud's time while the countdown runs
 * on this computer's, so clockLead estimates the difference from the first event and the row takes
 * it off the deadline before counting. The row only reports decisions through its callbacks and
 * never changes the approval itself.
 */
import { Check } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { Button } from '../../../ui/Button.tsx'
import { WidgetPercentRing } from '../../../ui/figures/rings.tsx'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { stepNameOf } from '../catalogue/step-texts.ts'
import type { PendingTestApproval, PipelineTestState } from '../test-run/state.ts'

/** Whole seconds, never below none. */
export const approvalSecondsLeft = (expiresAt: number, now: number) =>
  Math.max(0, Math.ceil((expiresAt - now) / 1000)) || 0

/** How far the clock of the cloud is ahead of this computer's, as far as the start of the run tells. */
export function clockLead({ events: [first], startedAt }: Pick<PipelineTestState, 'events' | 'startedAt'>) {
  // Only a first event of type test_started can be compared with startedAt; an empty list or
  // another first event gives NaN, which the next line turns into no lead.
  const told = first?.type === 'test_started' ? Date.parse(first.timestamp) : Number.NaN
  // Positive when the cloud is ahead: told at 10:00:05 against a local start at 10:00:00 gives
  // 5000 ms. That figure also contains whatever time passed between the two moments.
  return startedAt === null || Number.isNaN(told) ? 0 : told - startedAt
}

interface Props {
  approval: PendingTestApproval
  steps: readonly PipelineStep[]
  lead: number
  isBusy: boolean
  onSelectStep(index: number): void
  /**
   * Left out when the viewer can't decide; the row then shows the countdown without buttons.
   */
  onResolve?: ((index: number, decision: 'approved' | 'rejected') => void) | undefined
}

/** A gate at which a test waits, and the time until it opens by itself. */
export function PendingApprovalRow({ approval, steps, lead, isBusy, onSelectStep, onResolve }: Props) {
  const t = useText()
  const now = useNow('second')
  const { stepIndex, message, timeoutMs, expiresAt } = approval
  // With a deadline of 12:01:00, a lead of 5000 and a local time of 12:00:30.5, 24.5 seconds
  // remain and 25 are shown. A deadline that can't be parsed makes the sum NaN, which the helper's
  // final "|| 0" turns into 0.
  const seconds = approvalSecondsLeft(Date.parse(expiresAt) - lead, now)
  const step = stepNameOf(steps, stepIndex, t)
  return (
    <section className="flex flex-wrap items-center gap-x-3 gap-y-2 border-b border-line bg-warning/8 px-4 py-2.5">
      <span aria-hidden>
        <WidgetPercentRing hue="amber" size={36} pct={(seconds / (timeoutMs / 1000)) * 100} center={seconds} />
      </span>
      <div className="min-w-40 flex-1">
        <h3>
          <button
            type="button"
            className="text-left font-semibold wrap-anywhere hover:underline"
            onClick={() => onSelectStep(stepIndex)}
          >
            {t('pipelines.testRun.approvalNeeded', { step })}
          </button>
        </h3>
        {message && <p className="max-h-24 overflow-y-auto whitespace-pre-wrap wrap-anywhere">{message}</p>}
        <p className="text-xs leading-4 text-muted">
          {t('pipelines.testRun.autoApproveCountdown', { count: seconds, seconds })}
        </p>
      </div>
      {onResolve && (
        <div className="flex gap-2">
          <Button variant="ghost" disabled={isBusy} onClick={() => onResolve(stepIndex, 'rejected')}>
            {t('pipelines.testRun.approvalReject')}
          </Button>
          <Button disabled={isBusy} onClick={() => onResolve(stepIndex, 'approved')}>
            <Check size={14} aria-hidden />
            {t('pipelines.testRun.approvalApprove')}
          </Button>
        </div>
      )}
    </section>
  )
}
