import type { ReactNode } from 'react'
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
  const { icon: Icon, label, variant } = runStatusStyle(status)
  return (
    <Badge variant={variant}>
      <Icon aria-hidden className={isTurning(status) ? 'animate-spin' : ''} />
      {label ? t(label) : status}
      {children}
    </Badge>
  )
}

/** How a run ended that isn't simply done. */
export function ResolutionBadge({ resolution }: { resolution: unknown }) {
  const t = useText()
  const known = parseRunResolution(resolution)
  if (!known || !runResolutionNeedsAttention(known)) return null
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
