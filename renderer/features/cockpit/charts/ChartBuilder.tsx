import { Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import {
  CHART_PALETTES,
  CHART_ROLES,
  CHART_TYPES,
  GROUP_KEYS,
  METRIC_SOURCES,
  TIME_BUCKETS,
  TIME_RANGES,
  type ChartSeries,
  type ChartSpec,
  type ChartType,
  type GroupKey,
  type TimeRange,
} from '../../../api/cockpit-figures.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Input } from '../../../ui/Input.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import type { CockpitPlace } from '../data/views.ts'
import { WidgetErrorState, WidgetLoadingState } from '../kit/states.tsx'
import { groupKeyLabel } from '../metrics/MetricBuilder.tsx'
import {
  buildDefaultChartSpec,
  CHART_DEFAULT_GROUP_BY,
  chartTypeDescKey,
  chartTypeLabelKey,
  isCartesianChart,
  isPointChart,
  seriesScope,
  sourceLabelKey,
} from './chart-spec.ts'
import { ChartPicture } from './ChartPicture.tsx'
import { chartTypeIcon } from './icons.ts'
import { useChart } from './useChart.ts'

interface Props {
  value: ChartSpec
  /** The whole chart, at each change. */
  onChange(spec: ChartSpec): void
  place: CockpitPlace
  lockProjectId: string | undefined
}

const TABS = ['type', 'data', 'style', 'axes', 'legend'] as const
type Tab = (typeof TABS)[number]
const ROOM = { isCompact: false, isTiny: false, width: 380, height: 240 }
const BUCKET_OF: Record<TimeRange, ChartSpec['timeBucket']> = {
  '7d': 'day',
  '30d': 'day',
  '90d': 'week',
  '365d': 'month',
}
const NO_GROUP = 'none'
const key = (name: string) => `cockpit.chart.${name}` as TextKey

export const updateSeriesAt = (
  spec: ChartSpec,
  at: number,
  patch: { [Key in keyof ChartSeries]?: ChartSeries[Key] | undefined },
): ChartSpec => ({
  ...spec,
  series: spec.series.map((one, n) =>
    n === at
      ? (Object.fromEntries(
          Object.entries({ ...one, ...patch }).filter(([, value]) => value !== undefined),
        ) as unknown as ChartSeries)
      : one,
  ),
})

/** Another kind of chart begins with its own series, and keeps how the old one looked. */
export function withChartType(spec: ChartSpec, type: ChartType, lockProjectId: string | undefined): ChartSpec {
  const next = buildDefaultChartSpec(type, lockProjectId)
  const isOwnName = spec.label.trim() && spec.label !== buildDefaultChartSpec(spec.chartType).label
  return {
    ...next,
    palette: spec.palette,
    legend: spec.legend,
    tooltip: spec.tooltip,
    ...(isOwnName && { label: spec.label }),
  }
}

function Preview({ value, place }: Pick<Props, 'value' | 'place'>) {
  const { data, isError, refetch } = useChart(place, value)
  return (
    <div className="flex h-60 flex-col rounded-lg border border-line bg-surface p-3">
      {data ? (
        <ChartPicture spec={{ ...value, label: value.chartType }} result={data} room={ROOM} />
      ) : isError ? (
        <WidgetErrorState onRetry={() => void refetch()} />
      ) : (
        <WidgetLoadingState />
      )}
    </div>
  )
}

function SeriesCard({ value: spec, at, onChange, lockProjectId }: Omit<Props, 'place'> & { at: number }) {
  const t = useText()
  const series = spec.series[at]!
  const patch = (changes: Parameters<typeof updateSeriesAt>[2]) => onChange(updateSeriesAt(spec, at, changes))
  return (
    <li className="grid gap-3 rounded-lg border border-line p-3">
      <div className="flex items-end gap-2">
        <div className="min-w-0 flex-1">
          <Input
            label={t(key('builder.seriesLabel'))}
            value={series.label}
            maxLength={80}
            onChange={({ target }) => patch({ label: target.value })}
          />
        </div>
        <IconButton
          icon={<Trash2 />}
          label={t(key('builder.removeSeries'))}
          disabled={spec.series.length < 2}
          onClick={() => onChange({ ...spec, series: spec.series.filter((_, n) => n !== at) })}
        />
      </div>
      <div className="grid grid-cols-2 gap-3">
        <SelectField
          label={t(key('builder.source'))}
          value={series.source}
          options={METRIC_SOURCES.map((source) => ({ value: source, label: t(sourceLabelKey(source)) }))}
          onChange={(source) =>
            patch({
              source,
              label: t(sourceLabelKey(source)),
              groupBy: isPointChart(spec.chartType) ? undefined : CHART_DEFAULT_GROUP_BY[source],
              scope: undefined,
              ...seriesScope(source, lockProjectId),
            })
          }
        />
        <SelectField
          label={t(key('builder.groupBy'))}
          value={series.groupBy ?? NO_GROUP}
          options={[
            { value: NO_GROUP, label: t(key('builder.noGroup')) },
            ...GROUP_KEYS.map((group) => ({ value: group as string, label: t(groupKeyLabel(group)) })),
          ]}
          onChange={(group) => patch({ groupBy: group === NO_GROUP ? undefined : (group as GroupKey) })}
        />
        <SelectField
          label={t(key('builder.role'))}
          value={series.role ?? 'value'}
          options={CHART_ROLES.map((role) => ({ value: role, label: t(key(`roles.${role}`)) }))}
          onChange={(role) => patch({ role })}
        />
        {isCartesianChart(spec.chartType) && (
          <SelectField
            label={t(key('builder.axis'))}
            value={series.axis ?? 'y'}
            options={[
              { value: 'y', label: t(key('builder.axisLeft')) },
              { value: 'y1', label: t(key('builder.axisRight')) },
            ]}
            onChange={(axis) => patch({ axis })}
          />
        )}
      </div>
    </li>
  )
}

/** Puts a chart together, beside a picture of it with the workspace's own figures. */
export function ChartBuilder({ value: spec, onChange, place, lockProjectId }: Props) {
  const t = useText()
  const [tab, setTab] = useState<Tab>('type')
  const patch = (changes: Partial<ChartSpec>) => onChange({ ...spec, ...changes })
  const addSeries = () => {
    const source = spec.series.length % 2 ? 'agents' : 'cards'
    const added: ChartSeries = {
      id: `${source}-${Date.now().toString(36)}`,
      label: t(sourceLabelKey(source)),
      source,
      measure: 'count',
      ...(spec.dataMode === 'categorical' && { groupBy: CHART_DEFAULT_GROUP_BY[source] }),
      role: spec.chartType === 'comboBarLine' && spec.series.length % 2 ? 'line' : 'value',
      ...seriesScope(source, lockProjectId),
    }
    patch({ series: [...spec.series, added] })
  }
  const chips = <Value extends string>(
    label: string,
    field: keyof ChartSpec,
    values: readonly Value[],
    name: string,
    current: Value | undefined,
  ) => (
    <div role="group" aria-label={label} className="grid gap-1.5">
      <span aria-hidden className="text-xs font-semibold text-muted">
        {label}
      </span>
      <div className="flex flex-wrap gap-1.5">
        {values.map((one) => (
          <FilterChip key={one} isOn={current === one} onChange={() => patch({ [field]: one })}>
            {t(key(`${name}.${one}`))}
          </FilterChip>
        ))}
      </div>
    </div>
  )
  return (
    <div className="grid gap-4">
      <Preview value={spec} place={place} />
      <Input
        label={t(key('builder.label'))}
        value={spec.label}
        maxLength={120}
        onChange={({ target }) => patch({ label: target.value })}
      />
      <Segments
        label={t(key('builder.tabs'))}
        size="sm"
        isWide
        tabs={TABS.map((id) => ({ id, label: t(key(`builder.${id}`)) }))}
        current={tab}
        onChange={setTab}
      />
      {tab === 'type' && (
        <ul className="grid grid-cols-2 gap-2">
          {CHART_TYPES.map((type) => {
            const Icon = chartTypeIcon(type)
            return (
              <li key={type}>
                <button
                  type="button"
                  aria-pressed={spec.chartType === type}
                  onClick={() => spec.chartType !== type && onChange(withChartType(spec, type, lockProjectId))}
                  className="flex size-full gap-2.5 rounded-lg border border-line p-2.5 text-left transition hover:bg-hover aria-pressed:border-accent aria-pressed:bg-accent/10"
                >
                  <Icon size={16} className="mt-0.5 shrink-0 text-muted" aria-hidden />
                  <span className="grid min-w-0 content-start">
                    <span className="font-medium">{t(chartTypeLabelKey(type))}</span>
                    <span className="text-xs text-muted">{t(chartTypeDescKey(type))}</span>
                  </span>
                </button>
              </li>
            )
          })}
        </ul>
      )}
      {tab === 'data' && (
        <>
          <ul className="grid gap-3">
            {spec.series.map(({ id }, at) => (
              <SeriesCard key={id} value={spec} at={at} onChange={onChange} lockProjectId={lockProjectId} />
            ))}
          </ul>
          <Button variant="secondary" className="justify-self-start" onClick={addSeries}>
            <Plus size={14} aria-hidden />
            {t(key('builder.addSeries'))}
          </Button>
        </>
      )}
      {tab === 'style' && (
        <>
          {chips(t(key('builder.palette')), 'palette', CHART_PALETTES, 'palettes', spec.palette)}
          {(['smooth', 'stacked', 'showGrid', 'showPoints'] as const).map((field) => (
            <Toggle
              key={field}
              label={t(key(`builder.${field}`))}
              checked={spec[field]}
              onChange={(isOn) => patch({ [field]: isOn })}
            />
          ))}
        </>
      )}
      {tab === 'axes' &&
        (spec.dataMode === 'time' ? (
          <>
            <SelectField
              label={t(key('builder.timeRange'))}
              value={spec.timeRange ?? '30d'}
              options={TIME_RANGES.map((range) => ({ value: range, label: t(key(`ranges.${range}`)) }))}
              onChange={(timeRange) => patch({ timeRange, timeBucket: BUCKET_OF[timeRange]! })}
            />
            <SelectField
              label={t(key('builder.timeBucket'))}
              value={spec.timeBucket ?? 'day'}
              options={TIME_BUCKETS.map((bucket) => ({ value: bucket, label: t(key(`buckets.${bucket}`)) }))}
              onChange={(timeBucket) => patch({ timeBucket })}
            />
          </>
        ) : (
          <p className="text-muted">{t(key('builder.noTime'))}</p>
        ))}
      {tab === 'legend' && (
        <>
          {chips(t(key('builder.legend')), 'legend', ['auto', 'show', 'hide'], 'legend', spec.legend)}
          {chips(t(key('builder.tooltip')), 'tooltip', ['compact', 'detailed'], 'tooltip', spec.tooltip)}
        </>
      )}
    </div>
  )
}
