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

interface StepsProps {
  steps: readonly PipelineStep[]
  label: string
  /** Shows the steps one by one, in their order, and not each kind once. */
  showsAll?: boolean
}

/** What a workflow is made of, at a glance. */
export function StepKindSummary({ steps, label, showsAll = false }: StepsProps) {
  const kinds = steps.map(({ type }) => type)
  return (
    <span className={`flex min-w-0 items-center gap-1.5 text-xs text-muted ${showsAll ? 'flex-wrap' : 'shrink-0'}`}>
      {(showsAll ? kinds : [...new Set(kinds)]).map((kind, at) => {
        const { icon: Icon, color } = stepKindStyle(kind)
        // oxlint-disable-next-line react/no-array-index-key -- a step is known by its place
        return <Icon key={at} size={14} aria-hidden className="shrink-0 opacity-78" style={{ color }} />
      })}
      <span className="truncate">{label}</span>
    </span>
  )
}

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
      <ResolutionBadge run={run} />
    </span>
  )
}
