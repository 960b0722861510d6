import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import type { PipelineRun } from '../../../api/pipeline-runs.ts'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { useText } from '../../../core/i18n.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { formatTimeAgo } from '../../../ui/format/date-format.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { stepKindStyle } from '../catalogue/kinds.ts'
import { ResolutionBadge, RunStatusBadge } from '../runs/RunBadges.tsx'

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

/** How the latest run of a workflow stands. */
export function LastRunBadge({ run }: { run: PipelineRun | undefined }) {
  const t = useText()
  const now = useNow('minute')
  if (!run) return <span className="text-xs text-muted">{t('pipelines.lastRun.none')}</span>
  return (
    <span className="flex items-center gap-1.5">
      <RunStatusBadge status={run.status}>
        <span className="font-normal opacity-75">{formatTimeAgo(run.startedAt, now)}</span>
      </RunStatusBadge>
      <ResolutionBadge resolution={run.agentResolution} />
    </span>
  )
}
