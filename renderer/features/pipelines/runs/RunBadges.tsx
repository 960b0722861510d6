/*
 * Draws two badges for a run: one for its status, and one for an agent's resolution that calls for
 * attention. Both take icon, colour and words from lookup tables.
 */
import type { ReactNode } from 'react'
import type { PipelineRun } from '../../../api/pipeline-runs.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import {
  parseRunResolution,
  RUN_RESOLUTION_META,
  runResolutionNeedsAttention,
} from '../../../ui/format/run-resolution.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { isTurning, runStatusStyle } from './run-status.ts'

/** How a run stands. */
export function RunStatusBadge({ status, children }: { status: string; children?: ReactNode }) {
  const t = useText()
  // A status without a label is shown as it is written, so an unknown one still gives a readable
  // badge.
  const { icon: Icon, label, variant } = runStatusStyle(status)
  return (
    <Badge variant={variant}>
      <Icon aria-hidden className={isTurning(status) ? 'animate-spin' : ''} />
      {label ? t(label) : status}
      {children}
    </Badge>
  )
}

/** How a run ended that isn't simply done, where its status doesn't say so already. */
export function ResolutionBadge({ run: { agentResolution, status } }: { run: PipelineRun }) {
  const t = useText()
  const known = parseRunResolution(agentResolution)
  // `needs_input` on a run with status `waiting_input` would say the same twice; on a `completed`
  // run it isn't hidden for that reason.
  const isSaid = known === 'needs_input' && status === 'waiting_input'
  if (!known || isSaid || !runResolutionNeedsAttention(known)) return null
  const { icon: Icon, labelKey, variant } = RUN_RESOLUTION_META[known]
  return (
    <Tooltip text={t('pipelines.resolution.hint')}>
      <Badge variant={variant}>
        <Icon aria-hidden />
        {t(labelKey)}
      </Badge>
    </Tooltip>
  )
}
