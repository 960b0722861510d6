import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import type { PipelineRun } from '../../../api/pipeline-runs.ts'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { formatTimeAgo } from '../../../ui/format/date-format.ts'
import { parseRunResolution, RUN_RESOLUTION_META } from '../../../ui/format/run-resolution.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { stepKindStyle } from '../catalogue/kinds.ts'
import { runStatusStyle } from '../runs/run-status.ts'

interface MetricProps {
  icon: LucideIcon
  label: string
  value: ReactNode
  tooltip?: string
}

/** A figure of the whole page. */
export function MetricPill({ icon: Icon, label, value, tooltip }: MetricProps) {
  const pill = (
    <span className="flex items-center gap-1.5 text-xs text-muted">
      <Icon size={14} aria-hidden />
      {label}
      <strong className="font-semibold text-ink tabular-nums">{value}</strong>
    </span>
  )
  return tooltip ? (
    <Tooltip text={tooltip} position="bottom">
      {pill}
    </Tooltip>
  ) : (
    pill
  )
}

/** Which kinds of steps there are, each once. */
export const StepKindSummary = ({ steps, label }: { steps: readonly PipelineStep[]; label: string }) => (
  <span className="flex min-w-0 items-center gap-1.5 text-xs text-muted">
    {[...new Set(steps.map(({ type }) => type))].map((kind) => {
      const { icon: Icon, color } = stepKindStyle(kind)
      return <Icon key={kind} size={14} aria-hidden className="shrink-0 opacity-78" style={{ color }} />
    })}
    <span className="truncate">{label}</span>
  </span>
)

/** How a run ended that isn't simply done. */
export function ResolutionBadge({ resolution }: { resolution: unknown }) {
  const t = useText()
  const kind = parseRunResolution(resolution)
  if (!kind || kind === 'done') return null
  const { icon: Icon, labelKey, variant } = RUN_RESOLUTION_META[kind]
  return (
    <Badge variant={variant}>
      <Icon aria-hidden />
      {t(labelKey)}
    </Badge>
  )
}

/** How the latest run of a workflow stands. */
export function LastRunBadge({ run }: { run: PipelineRun | undefined }) {
  const t = useText()
  const now = useNow('minute')
  if (!run) return <span className="text-xs text-muted">{t('pipelines.lastRun.none')}</span>
  const { icon: Icon, label, variant } = runStatusStyle(run.status)
  const isTurning = run.status === 'running' || run.status === 'test_running'
  return (
    <span className="flex items-center gap-1.5">
      <Badge variant={variant}>
        <Icon aria-hidden className={isTurning ? 'animate-spin' : ''} />
        {label ? t(label) : run.status}
        <span className="font-normal opacity-75">{formatTimeAgo(run.startedAt, now)}</span>
      </Badge>
      <ResolutionBadge resolution={run.agentResolution} />
    </span>
  )
}
