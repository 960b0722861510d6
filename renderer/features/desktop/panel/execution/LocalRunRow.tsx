/*
 * Draws one execution record as a list row with an icon, a title, a status badge and, where
 * needed, an error or a hint. Cancellation is settled first and overrides the look that the raw
 * status would give. Only an interrupted run that was not cancelled gets the two decision buttons,
 * resume and mark as failed. Those run through `panel.act` under keys that contain the mission run
 * id, so a spinner appears only in rows for that mission run.
 */
import { CircleDashed, OctagonX, TriangleAlert } from 'lucide-react'
import type { LocalExecutionRecord } from '../../../../../shared/bridge/localExecution.ts'
import { useText, type Translate } from '../../../../core/i18n.ts'
import { Badge, type BadgeVariant } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { runnerMessage } from '../../rules/runner-messages.ts'
import { canResumeRun, isCancelledRun } from '../../rules/runs.ts'
import type { RunnerPanel } from '../runner-panel.ts'
import type { RunnerPanelState } from '../state.ts'

/**
 * `as const` keeps the exact strings, so the text key built in `localRunStatusLabel` is one of
 * seven literal keys and not just any string. A status added here needs a text under the same
 * name.
 */
const STATUSES = ['queued', 'running', 'delivery_pending', 'completed', 'failed', 'blocked', 'interrupted'] as const

function localRunStatusLabel(status: string, t: Translate): string {
  if (status === 'cancelled') return t('desktop.localRunners.runCancelled')
  // `find` returns the literal type where `includes` would leave `status` a plain string. `failed`
  // gives the key ending in `status.failed`; a status outside the list is shown as it came.
  const known = STATUSES.find((one) => one === status)
  return known ? t(`desktop.localRunners.runs.status.${known}`) : status
}

/**
 * Statuses without an entry, such as `queued` and `delivery_pending`, fall back to the default
 * badge in `LocalRunRow`.
 */
const LOOKS: Record<string, BadgeVariant> = {
  running: 'accent',
  completed: 'success',
  failed: 'error',
  blocked: 'warning',
  interrupted: 'warning',
}

interface Props {
  record: LocalExecutionRecord
  panel: RunnerPanel
  state: RunnerPanelState
}

function Decisions({ record, panel, state }: Props) {
  const t = useText()
  const { missionRunId } = record
  const { localExecution, repositories, busyKey } = state
  const { localExecution: service } = panel.desktop
  // The row's own record is interrupted whenever these buttons are shown, so a match is another
  // execution of the same mission run. Resuming is then disabled, while marking as failed remains
  // possible.
  const isRunningAgain = localExecution.executions.some(
    (other) => other.missionRunId === missionRunId && other.status === 'running',
  )
  // These keys must be spelled exactly like those given to `panel.act` below. For a run id `r1`
  // they are `resume-r1` and `fail-r1`.
  const isResuming = busyKey === `resume-${missionRunId}`
  const isFailing = busyKey === `fail-${missionRunId}`
  // One action in progress disables both buttons, so a run cannot be resumed and marked as failed
  // at the same time from here.
  const isBusy = isResuming || isFailing
  return (
    <div className="mt-2 flex flex-wrap gap-1.5">
      <Button
        variant="secondary"
        size="sm"
        disabled={isBusy || isRunningAgain || !canResumeRun(record, repositories)}
        onClick={() => void panel.act(`resume-${missionRunId}`, () => service.resumeRun(missionRunId))}
      >
        {isResuming && <Spinner />}
        {localExecution.active ? t('desktop.localRunners.runs.resume') : t('desktop.localRunners.runs.enableAndResume')}
      </Button>
      <Button
        variant="ghost"
        size="sm"
        disabled={isBusy}
        aria-label={t('desktop.localRunners.runs.markFailed')}
        onClick={() => void panel.act(`fail-${missionRunId}`, () => service.markRunFailed(missionRunId))}
      >
        {isFailing ? <Spinner /> : t('desktop.localRunners.runs.markFailed')}
      </Button>
    </div>
  )
}

/** How one run of this computer ended; an interrupted one waits for somebody's decision. */
export function LocalRunRow({ record, panel, state }: Props) {
  const t = useText()
  const { status, cardTitle, projectName, missionRunId, lastError, cancellationAckPending } = record
  // Worked out from the whole record and not from `status` alone, so every choice below has to ask
  // this before it looks at the status.
  const isCancelled = isCancelledRun(record)
  const isInterrupted = status === 'interrupted' && !isCancelled
  // The order decides: cancelled first, then interrupted or failed, and the dashed circle for all
  // the rest, completed and running runs included. A cancelled record with status `failed` gets
  // the octagon, the faint tint, the default badge and no error text.
  const Icon = isCancelled ? OctagonX : isInterrupted || status === 'failed' ? TriangleAlert : CircleDashed
  const tint = isInterrupted ? 'text-warning' : status === 'failed' && !isCancelled ? 'text-error' : 'text-faint'
  // A pending cancellation acknowledgement replaces the status label in the badge, whatever the
  // status is. The hint about the repository appears only if there is no `lastError`, so an
  // interrupted row carries at most one explanation.
  return (
    <li className={`flex gap-2.5 px-3 py-2.5 ${isInterrupted ? 'bg-warning/8' : ''}`}>
      <Icon size={16} aria-hidden className={`mt-px shrink-0 ${tint}`} />
      <div className="min-w-0 flex-1">
        <div className="flex items-start gap-3">
          <p className="min-w-0 flex-1 leading-4.5 font-medium wrap-anywhere">
            {cardTitle || projectName || missionRunId}
          </p>
          <Badge variant={isCancelled ? 'default' : (LOOKS[status] ?? 'default')}>
            {cancellationAckPending ? t('desktop.localRunners.runCancellationPending') : localRunStatusLabel(status, t)}
          </Badge>
        </div>
        {lastError && !isCancelled && (
          <p className="mt-0.5 text-xs leading-4 wrap-anywhere text-error select-text">{runnerMessage(lastError, t)}</p>
        )}
        {isInterrupted && !lastError && !canResumeRun(record, state.repositories) && (
          <p className="mt-0.5 text-xs leading-4 text-muted">{t('desktop.localRunners.runs.repositoryUnavailable')}</p>
        )}
        {isInterrupted && <Decisions record={record} panel={panel} state={state} />}
      </div>
    </li>
  )
}
