import { CircleDashed, Hash, TriangleAlert } from 'lucide-react'
import type { MetricResult, MetricSpec } from '../../../api/cockpit-figures.ts'
import { useText } from '../../../core/i18n.ts'
import { hueStyle } from '../../../ui/format/hues.ts'
import { formatNumber, formatPercent } from '../../../ui/format/number-format.ts'
import { AnimatedNumber } from '../../../ui/figures/AnimatedNumber.tsx'
import { WidgetPercentRing } from '../../../ui/figures/rings.tsx'
import { useWidgetHeight } from '../kit/density.tsx'
import { WidgetEmptyState, WidgetErrorState, WidgetLoadingState } from '../kit/states.tsx'
import { WidgetBarList, WidgetEyebrow, WidgetStatTile } from '../kit/tiles.tsx'
import { Donut } from '../../../ui/figures/Donut.tsx'
import { groupHue } from '../../../ui/figures/group-hues.ts'
import { METRIC_SOURCE_ICONS } from './icons.ts'
import { effectiveMetricViz, METRIC_SOURCE_HUES } from './metric-spec.ts'
import { figureGroupName, figureStatusName } from './names.ts'

export type MetricPhase = 'loading' | 'ready' | 'error' | 'incomplete'

/** From here on a ring would stand lost in its widget. */
const TALL = 260

interface Props {
  spec: Partial<MetricSpec>
  result: MetricResult | undefined
  phase: MetricPhase
  onRetry?: () => void
}

/** A figure in the shape that somebody chose for it, or why there is none. */
export function MetricWidgetView({ spec, result, phase, onRetry }: Props) {
  const t = useText()
  const isTall = useWidgetHeight() >= TALL
  const title = spec.label?.trim() || t('cockpit.widgets.metric')
  const Icon = spec.source ? (METRIC_SOURCE_ICONS[spec.source] ?? Hash) : Hash
  const hue = spec.source ? (METRIC_SOURCE_HUES[spec.source] ?? 'blue') : 'blue'
  const header = <WidgetEyebrow icon={Icon} hue={hue} label={title} />
  if (phase === 'loading' && !result) return <WidgetLoadingState label={title} />
  // Each says below its name what is so: there may be twenty figures.
  if (phase === 'error' && !result)
    return (
      <>
        {header}
        <WidgetErrorState title={t('cockpit.metric.error')} onRetry={() => onRetry?.()} />
      </>
    )
  if (result?.sourceMissing)
    return (
      <>
        {header}
        <WidgetEmptyState icon={TriangleAlert} tone="danger" title={t('cockpit.metric.sourceMissing')} />
      </>
    )
  if (!result)
    return (
      <>
        {header}
        <WidgetEmptyState
          icon={CircleDashed}
          title={t(phase === 'incomplete' ? 'cockpit.metric.incomplete' : 'cockpit.metric.noData')}
        />
      </>
    )

  const { value = 0, groups = [] } = result
  const isShare = spec.measure === 'percent'
  const viz = effectiveMetricViz(spec)
  const figure = isShare ? formatPercent(value) : undefined
  if (viz === 'number')
    return (
      <WidgetStatTile
        isAlone
        icon={Icon}
        hue={hue}
        label={title}
        value={figure ?? value}
        caption={
          isShare ? t('cockpit.metric.percentOfScope') : spec.filter?.status && figureStatusName(spec.filter.status)
        }
      />
    )
  if (viz === 'progress') {
    const target = isShare ? 100 : Math.max(0, spec.target ?? 0)
    const pct = isShare ? value : target ? Math.min(100, Math.round((value / target) * 100)) : 0
    return (
      <>
        {header}
        <div className="@container flex min-h-0 flex-1 items-center justify-center gap-4">
          <WidgetPercentRing
            pct={pct}
            hue={hue}
            {...(isTall && { size: 136 })}
            center={figure ?? <AnimatedNumber value={value} />}
            sub={!isShare && target ? `/ ${formatNumber(target)}` : undefined}
          />
          {!isShare && (
            <span className="hidden text-xs text-muted @3xs:grid">
              {target ? t('cockpit.metric.ofTarget', { pct }) : t('cockpit.metricBuilder.setTarget')}
              {target > 0 && <span className="tabular-nums">{`${formatNumber(value)} / ${formatNumber(target)}`}</span>}
            </span>
          )}
        </div>
      </>
    )
  }
  if (!groups.length)
    return (
      <>
        {header}
        <WidgetEmptyState icon={Icon} title={t('cockpit.metric.noData')} />
      </>
    )

  const rows = groups.map((group, n) => ({
    key: group.key,
    name: figureGroupName(group, spec.groupBy),
    value: group.value,
    hue: groupHue(n),
  }))
  if (viz !== 'list' && viz !== 'donut')
    return (
      <>
        {header}
        <div role="region" aria-label={title} className="min-h-0 flex-1 overflow-hidden">
          <WidgetBarList rows={rows.map(({ name, ...row }) => ({ ...row, label: name }))} />
        </div>
      </>
    )
  const most = Math.max(1, ...rows.map((row) => row.value))
  const list = (
    <ul className="grid min-w-0 flex-1 content-center gap-1.5 text-xs">
      {rows.map((row) => (
        <li key={row.key} style={hueStyle(row.hue)} className="flex items-center gap-2">
          <i aria-hidden className="size-2 shrink-0 rounded-xs bg-(--hue)" />
          <span className="min-w-0 flex-1 truncate">{row.name}</span>
          {viz === 'list' && (
            <span aria-hidden className="hidden h-1 w-16 overflow-hidden rounded-full bg-press @min-[15rem]:block">
              <i className="block h-full rounded-full bg-(--hue)" style={{ width: `${(row.value / most) * 100}%` }} />
            </span>
          )}
          <span className="text-right text-muted tabular-nums" style={{ minWidth: `${formatNumber(most).length}ch` }}>
            {formatNumber(row.value)}
          </span>
        </li>
      ))}
    </ul>
  )
  if (viz === 'list')
    return (
      <>
        {header}
        <div
          role="region"
          aria-label={title}
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard scrolls what has the focus
          tabIndex={0}
          className="@container relative min-h-0 flex-1 overflow-y-auto"
        >
          {list}
        </div>
      </>
    )
  return (
    <>
      {header}
      <div className="flex min-h-0 flex-1 items-center gap-4 overflow-hidden">
        <Donut
          slices={rows}
          total={rows.reduce((sum, row) => sum + row.value, 0)}
          caption={t('cockpit.metric.total')}
        />
        {list}
      </div>
    </>
  )
}
