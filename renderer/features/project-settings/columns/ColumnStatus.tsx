/*
 * Lets the user tie a column to a progress status in three ways: typing a percentage, pressing a
 * preset, or picking a status from the list. The first two go through ask, which reuses a status
 * with that percentage or, where the user may create one, has it made first. A pick from the list
 * skips that step because its id is already known. All three ways end in onChoose with a status
 * id, and the component keeps no choice of its own: what is marked as pressed follows the current
 * prop. While the project's statuses are partial, a retry message replaces all of this.
 */
import { Check, SlidersHorizontal } from 'lucide-react'
import { useState } from 'react'
import { PROGRESS_PRESETS, sortProgressStatuses } from '../../../api/progress-status-rules.ts'
import type { ProgressStatus } from '../../../api/progress-statuses.ts'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import { useLanguage, useText } from '../../../core/i18n.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { readNumber } from '../../../ui/fields/number.ts'
import { formatPercent } from '../../../ui/format/number-format.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { useProjectData, useProjectOperations } from '../../projects/public.ts'
import { KINDS } from '../kinds.ts'
import { useProgressWork } from '../statuses/progress.ts'
import { CommittedInput } from './CommittedInput.tsx'
import { asPercentage } from './progress-choices.ts'

interface Props {
  current: ProgressStatus
  /**
   * Gets the id of a status that exists by then, whether it was found, picked or just created. It
   * is not called when the asked percentage is the current one.
   */
  onChoose(statusId: string): void
}

/** Which progress status a column stands for, by its percentage or from the list. */
export function ColumnStatus({ current, onChoose }: Props) {
  const t = useText()
  const language = useLanguage()
  const { progressStatuses, areProgressStatusesPartial } = useProjectData()
  const { reloadProgress } = useProjectOperations()
  const { pushPanel } = usePanelStack()
  // Falsy for someone who may not create statuses. Known percentages still work for them, and ask
  // answers a new one with an error.
  const progress = useProgressWork()
  const statuses = sortProgressStatuses(progressStatuses)
  /** A percentage that becomes a status of its own right now. */
  const [wanted, setWanted] = useState<number | null>(null)
  const { message: error, show: setError } = useErrorLine()

  // Turns a percentage into a status id. With statuses at 0, 50 and 100, asking for 50 hands over
  // the existing id at once, while 35 needs a new status. Failures of the creation are caught here
  // and shown, which is why the callers can drop the promise with void.
  const ask = async (percentage: number) => {
    setError('')
    // The old error is cleared before this return, so going back to the current percentage also
    // removes a message left by a failed attempt.
    if (percentage === current.progress) return
    // If several statuses share the percentage, the first in sorted order wins. The others can
    // still be reached through the list.
    const known = statuses.find((status) => status.progress === percentage)
    if (known) return onChoose(known.id)
    if (!progress) return setError(t('column.exactProgressOwnerOnly'))
    // CommittedInput drops the typed text as soon as it commits. Without this value the field
    // would jump back to the old percentage while the new status is being created.
    setWanted(percentage)
    try {
      // The new id is handed on only after the creation succeeded, so a refused one leaves the
      // column with the status it had.
      onChoose((await progress.createAt(percentage)).id)
    } catch (failure) {
      setError((failure as Error).message)
    }
    // Runs after success and failure alike. The field then shows current.progress again, which
    // after a failure is the old percentage.
    setWanted(null)
  }
  // The standard ones that stand in for missing statuses are none of the project's.
  if (areProgressStatusesPartial)
    return <RetryCallout onRetry={reloadProgress}>{t('api.progressStatuses.fetchError')}</RetryCallout>
  return (
    <section className="grid gap-2">
      <SectionHeading level={3} title={t('column.exactProgress')} />
      <div role="group" aria-label={t('column.progressPresets')} className="flex flex-wrap items-center gap-1.5">
        <span className="flex w-20 items-center gap-1.5 text-muted">
          <CommittedInput
            aria-label={t('column.exactProgress')}
            inputMode="numeric"
            className="quillon-input-compact text-right tabular-nums"
            value={String(wanted ?? current.progress)}
            onCommit={(typed) => {
              // An emptied field counts as 0 and not as a cancelled edit. Text that can't be read
              // as a number gives undefined, and the field falls back to the current percentage.
              const value = typed ? readNumber(typed, language) : 0
              // Rounds and clamps before the lookup, so 33.4 asks for 33 and 120 asks for 100. The
              // handler returns nothing, so CommittedInput does not bring the typed text back
              // after an error.
              if (value !== undefined) void ask(asPercentage(value))
            }}
          />
          %
        </span>
        {PROGRESS_PRESETS.map((preset) => (
          <button
            key={preset}
            type="button"
            aria-pressed={preset === current.progress}
            className="h-8 rounded-md border border-line px-2.5 text-xs font-medium text-muted tabular-nums transition hover:bg-hover hover:text-ink aria-pressed:border-accent/50 aria-pressed:bg-accent/15 aria-pressed:text-accent-text"
            onClick={() => void ask(preset)}
          >
            {formatPercent(preset)}
          </button>
        ))}
      </div>
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <ul aria-label={t('column.progressStatus')} className="grid gap-0.5 rounded-lg border border-line bg-floor p-1">
        {statuses.map(({ id, name, color, isFinal, progress: percent }) => (
          <li key={id}>
            <button
              type="button"
              aria-pressed={id === current.id}
              className="flex h-8 w-full items-center gap-2.5 rounded-md px-2 text-left transition hover:bg-hover aria-pressed:bg-press"
              onClick={() => onChoose(id)}
            >
              <i aria-hidden className="size-2 shrink-0 rounded-full" style={{ background: color }} />
              <span className="min-w-0 flex-1 truncate">{name}</span>
              {isFinal && <Badge variant="success">{t('column.finalStatus')}</Badge>}
              <span aria-hidden className="h-1 w-16 overflow-hidden rounded-full bg-press max-sm:hidden">
                <span className="block h-full rounded-full" style={{ width: `${percent}%`, background: color }} />
              </span>
              <span className="w-11 text-right text-xs text-muted tabular-nums">{formatPercent(percent)}</span>
              <Check size={14} aria-hidden className={`text-accent-text ${id === current.id ? '' : 'invisible'}`} />
            </button>
          </li>
        ))}
      </ul>
      <Button
        variant="secondary"
        onClick={() =>
          pushPanel({
            type: 'progress-config',
            id: 'project-progress',
            title: t(KINDS.progress.title),
            accent: KINDS.progress.accent,
            replaceExistingType: true,
          })
        }
      >
        <SlidersHorizontal size={14} aria-hidden />
        {t('column.configureProgress')}
      </Button>
    </section>
  )
}
