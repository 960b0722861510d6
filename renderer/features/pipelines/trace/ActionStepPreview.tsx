/*
 * Draws the outcome of an action step as one block of the trace, with its status as a chip. The
 * fields arrive untyped, so each is checked or converted before it is shown.
 */
import { Zap } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { actionTypeLabel } from '../catalogue/actions.ts'
import type { Fields } from '../test-run/events.ts'
import { textOf } from '../test-run/payload.ts'
import { actionResultLabel, actionResultSummary } from './step-results.ts'
import { Chip, Part, Said, TraceBlock } from './TraceBlock.tsx'

/**
 * A status that is not listed, or none at all, gets emerald.
 */
const HUES = new Map([
  ['skipped', 'slate'],
  ['dry_run', 'sky'],
] as const)

/** What an action did, or would do. */
export function ActionStepPreview({ action }: { action: Fields }) {
  const t = useText()
  const status = textOf(action['actionStatus'])
  const { scopeName, orderWarning, reason } = action
  // Without a summary of the result, the text for a missing destination stands in, so the target
  // is never blank.
  const target = actionResultSummary(action, t) ?? t('pipelines.actions.moveCard.noDestination')
  // The order warning appears whatever the status, unless it is blank. The reason appears only for
  // a skipped action, even if another one carries it.
  return (
    <TraceBlock
      hue="indigo"
      icon={Zap}
      title={actionTypeLabel(textOf(action['actionType']), t)}
      aside={<Chip hue={HUES.get(status as 'skipped') ?? 'emerald'}>{actionResultLabel(status, t)}</Chip>}
    >
      <Part title={t('pipelines.testRun.actionTarget')}>
        <Said>{target}</Said>
        {typeof scopeName === 'string' && <p className="text-muted">{scopeName}</p>}
      </Part>
      {typeof orderWarning === 'string' && orderWarning.trim() && (
        <p className="text-warning">
          {t('pipelines.testRun.labelled', { label: t('pipelines.testRun.actionWarning'), value: orderWarning })}
        </p>
      )}
      {status === 'skipped' && typeof reason === 'string' && <Said className="text-warning">{reason}</Said>}
    </TraceBlock>
  )
}
