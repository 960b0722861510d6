/*
 * Five panels that edit one ChartSpec: its kind, series, style, axes and legend. They are
 * controlled: each reads the spec from value and answers a choice by handing a whole new spec to
 * onChange, so the screen follows once the parent passes that spec back. Changes to the kind, the
 * series and the time range go through edits.ts, while plain fields are replaced with a spread.
 * The one piece of state is the id of the series added last, which DataTab keeps.
 */
import { Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import {
  CHART_PALETTES,
  CHART_SERIES_ROLES,
  CHART_TYPES,
  CHART_GROUP_KEYS,
  METRIC_SOURCES,
  TIME_BUCKETS,
  TIME_RANGES,
  type ChartSpec,
  type GroupKey,
} from '../../../api/cockpit-figures.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { typeOver } from '../../../ui/behaviour/text-entry.ts'
import { Button } from '../../../ui/Button.tsx'
import { ChoiceCard } from '../../../ui/ChoiceCard.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Input } from '../../../ui/Input.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { ChipGroup, ChoiceGroup } from '../kit/ChoiceGroup.tsx'
import { metricGroupByLabel } from '../metrics/names.ts'
import { chartTypeDescKey, chartTypeLabelKey, isCartesianChart, sourceLabelKey } from '../logic/chart-spec.ts'
import {
  appendChartSeries,
  removeSeriesAt,
  updateSeriesAt,
  withChartType,
  withSeriesSource,
  withTimeRange,
} from './edits.ts'
import { chartTypeIcon } from './icons.ts'

export interface BuilderTabProps {
  value: ChartSpec
  /** The whole chart, at each change. */
  onChange(spec: ChartSpec): void
  /**
   * Handed to the edits that create a series or choose its source. With 'p1', an added series on
   * cards gets the scope { projectId: 'p1' }, while one switched to agents has no scope.
   */
  lockProjectId: string | undefined
}

/**
 * Stands for no grouping in the select and becomes undefined before it reaches the spec, so it
 * must differ from the names in CHART_GROUP_KEYS.
 */
const NO_GROUP = 'none'
/**
 * The cast keeps the type checker from noticing a missing text, so a name built from a value, such
 * as roles.line, needs its entry.
 */
const key = (name: string) => `cockpit.chart.${name}` as TextKey

/**
 * withChartType keeps the label, palette and legend but begins the series anew, and it does so for
 * the current kind as well.
 */
export function TypeTab({ value: spec, onChange, lockProjectId }: BuilderTabProps) {
  const t = useText()
  return (
    <ul className="grid gap-2 @min-[320px]:grid-cols-2 @min-[720px]:grid-cols-3">
      {CHART_TYPES.map((type) => {
        const Icon = chartTypeIcon(type)
        return (
          <li key={type}>
            <ChoiceCard
              icon={<Icon aria-hidden />}
              title={t(chartTypeLabelKey(type))}
              description={t(chartTypeDescKey(type))}
              isChosen={spec.chartType === type}
              onChoose={() => onChange(withChartType(spec, type, lockProjectId))}
            />
          </li>
        )
      })}
    </ul>
  )
}

interface SeriesCardProps extends BuilderTabProps {
  /**
   * Position in spec.series, worked out at each render because a removal moves the later series
   * down by one.
   */
  at: number
  /** Added a moment ago, under a name that is to be typed over. */
  isNew: boolean
}

/**
 * Gets the whole spec and a position, since its edits must return a complete spec. Removal is
 * disabled below two series, and removeSeriesAt keeps the same rule by returning the spec
 * unchanged. A new source goes through withSeriesSource, not patch, because it can change the
 * grouping too: agents brings autonomyMode.
 */
function SeriesCard({ value: spec, at, isNew, onChange, lockProjectId }: SeriesCardProps) {
  const t = useText()
  // The assertion holds while at lies within the list, which DataTab ensures by mapping over the
  // same spec.
  const series = spec.series[at]!
  // A field set to undefined is dropped from the series, which is how choosing no group clears
  // groupBy.
  const patch = (changes: Parameters<typeof updateSeriesAt>[2]) => onChange(updateSeriesAt(spec, at, changes))
  return (
    <li className="grid gap-3 rounded-lg border border-line p-3">
      <div className="flex items-end gap-2">
        <div className="min-w-0 flex-1">
          <Input
            ref={isNew ? typeOver : undefined}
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
          onClick={() => onChange(removeSeriesAt(spec, at))}
        />
      </div>
      <div className="grid grid-cols-2 gap-3 @min-[520px]:grid-cols-3">
        <SelectField
          label={t(key('builder.source'))}
          value={series.source}
          options={METRIC_SOURCES.map((source) => ({ value: source, label: t(sourceLabelKey(source)) }))}
          onChange={(source) => onChange(withSeriesSource(spec, at, source, lockProjectId))}
        />
        <SelectField
          label={t(key('builder.groupBy'))}
          value={series.groupBy ?? NO_GROUP}
          options={[
            { value: NO_GROUP, label: t(key('builder.noGroup')) },
            ...CHART_GROUP_KEYS.map((group) => ({ value: group as string, label: t(metricGroupByLabel(group)) })),
          ]}
          onChange={(group) => patch({ groupBy: group === NO_GROUP ? undefined : (group as GroupKey) })}
        />
        <SelectField
          label={t(key('builder.role'))}
          value={series.role ?? 'value'}
          options={CHART_SERIES_ROLES.map((role) => ({ value: role, label: t(key(`roles.${role}`)) }))}
          onChange={(role) => patch({ role })}
        />
      </div>
    </li>
  )
}

/**
 * Cards are keyed by series id, not by position, so removing the first of three leaves the other
 * two with their own inputs and focus.
 */
export function DataTab(props: BuilderTabProps) {
  const t = useText()
  const { value: spec, onChange, lockProjectId } = props
  const [addedId, setAddedId] = useState<string>()
  const add = () => {
    const next = appendChartSeries(spec, lockProjectId)
    // The new series is the last one. Setting the id in the same click as onChange lets its card
    // mount with isNew already true, so that typeOver receives the input at once.
    setAddedId(next.series.at(-1)!.id)
    onChange(next)
  }
  return (
    <>
      <ul className="grid gap-3">
        {spec.series.map(({ id }, at) => (
          <SeriesCard key={id} {...props} at={at} isNew={id === addedId} />
        ))}
      </ul>
      <Button variant="secondary" className="justify-self-start" onClick={add}>
        <Plus size={14} aria-hidden />
        {t(key('builder.addSeries'))}
      </Button>
    </>
  )
}

/**
 * In the switches one name serves as spec field, React key and text key. A field absent from the
 * spec shows as off, and switching it writes an explicit true or false.
 */
export function StyleTab({ value: spec, onChange }: BuilderTabProps) {
  const t = useText()
  return (
    <>
      <ChipGroup label={t(key('builder.palette'))}>
        {CHART_PALETTES.map((palette) => (
          <FilterChip key={palette} isOn={spec.palette === palette} onChange={() => onChange({ ...spec, palette })}>
            {t(key(`palettes.${palette}`))}
          </FilterChip>
        ))}
      </ChipGroup>
      {(['smooth', 'stacked', 'showGrid', 'showPoints'] as const).map((field) => (
        <Toggle
          key={field}
          label={t(key(`builder.${field}`))}
          checked={Boolean(spec[field])}
          onChange={(isOn) => onChange({ ...spec, [field]: isOn })}
        />
      ))}
    </>
  )
}

/**
 * A new range goes through withTimeRange because it can set the bucket too: 90d brings week.
 * Choosing a bucket leaves the range alone. A series without an axis counts as y and reads Y1; a
 * click sets y1, which reads Y2, and the next one sets y again.
 */
export function AxesTab({ value: spec, onChange }: BuilderTabProps) {
  const t = useText()
  // Without time data the selects stay visible but disabled. Their fallbacks, 30d and day, are
  // shown without being written to the spec.
  const hasTime = spec.dataMode === 'time'
  return (
    <>
      <div className="grid grid-cols-2 gap-3">
        <SelectField
          label={t(key('builder.timeRange'))}
          value={spec.timeRange ?? '30d'}
          disabled={!hasTime}
          options={TIME_RANGES.map((range) => ({ value: range, label: t(key(`ranges.${range}`)) }))}
          onChange={(timeRange) => onChange(withTimeRange(spec, timeRange))}
        />
        <SelectField
          label={t(key('builder.timeBucket'))}
          value={spec.timeBucket ?? 'day'}
          disabled={!hasTime}
          options={TIME_BUCKETS.map((bucket) => ({ value: bucket, label: t(key(`buckets.${bucket}`)) }))}
          onChange={(timeBucket) => onChange({ ...spec, timeBucket })}
        />
      </div>
      {!hasTime && <p className="-mt-2 text-xs text-muted">{t(key('builder.noTime'))}</p>}
      {isCartesianChart(spec.chartType) && (
        <ChipGroup label={t(key('builder.axisHint'))}>
          {spec.series.map(({ id, label, axis }, at) => (
            <Button
              key={id}
              variant="secondary"
              size="sm"
              onClick={() => onChange(updateSeriesAt(spec, at, { axis: axis === 'y1' ? 'y' : 'y1' }))}
            >
              <span className="max-w-48 truncate">{label}</span>
              <span className="text-accent-text">{axis === 'y1' ? 'Y2' : 'Y1'}</span>
            </Button>
          ))}
        </ChipGroup>
      )}
    </>
  )
}

/**
 * The names listed here are both the stored values and the ends of their text keys, as in
 * legend.auto and legend.desc.auto.
 */
export function LegendTab({ value: spec, onChange }: BuilderTabProps) {
  const t = useText()
  return (
    <>
      <ChoiceGroup label={t(key('builder.legend'))}>
        <ul className="grid gap-2 @min-[520px]:grid-cols-3">
          {(['auto', 'show', 'hide'] as const).map((legend) => (
            <li key={legend}>
              <ChoiceCard
                title={t(key(`legend.${legend}`))}
                description={t(key(`legend.desc.${legend}`))}
                isChosen={spec.legend === legend}
                onChoose={() => onChange({ ...spec, legend })}
              />
            </li>
          ))}
        </ul>
      </ChoiceGroup>
      <ChoiceGroup label={t(key('builder.tooltip'))}>
        <ul className="grid grid-cols-2 gap-2">
          {(['compact', 'detailed'] as const).map((tooltip) => (
            <li key={tooltip}>
              <ChoiceCard
                title={t(key(`tooltip.${tooltip}`))}
                isChosen={spec.tooltip === tooltip}
                onChoose={() => onChange({ ...spec, tooltip })}
              />
            </li>
          ))}
        </ul>
      </ChoiceGroup>
    </>
  )
}
