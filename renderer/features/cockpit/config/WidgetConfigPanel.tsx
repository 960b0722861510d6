/*
 * Shows the settings of one widget in a side panel. Metrics and charts get a builder that hands
 * back a whole spec; other types get a title, a row limit where they have one, the options of the
 * schema and a switch for phones. No draft is kept: each edit is worked out from the configuration
 * in item and goes out whole through onChange, so the parent has to pass the changed item back
 * before the controls show it.
 */
import { useState } from 'react'
import type { ChartSpec, MetricSpec } from '../../../api/cockpit-figures.ts'
import type { CockpitLayoutItem, WidgetConfig } from '../../../api/cockpit-views.ts'
import type { PilotageAgent } from '../../../api/pilotage-records.ts'
import { useText } from '../../../core/i18n.ts'
import { Input } from '../../../ui/Input.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { buildDefaultChartSpec } from '../logic/chart-spec.ts'
import { ChartBuilder } from '../charts/ChartBuilder.tsx'
import type { CockpitPlace } from '../data/views.ts'
import { DEFAULT_METRIC_SPEC } from '../metrics/metric-spec.ts'
import { MetricBuilder } from '../metrics/MetricBuilder.tsx'
import { definitionOf } from '../registry.ts'
import { ConfigOptionRow, WidgetConfigSection } from './ConfigRows.tsx'
import { changedConfig, COCKPIT_WIDGET_CONFIG_SCHEMA, LIMITED_WIDGET_TYPES } from './schema.ts'

/**
 * Bounds of the slider alone: a stored limit outside them is not changed until somebody moves it.
 */
const LIMITS = { least: 2, most: 16 }

interface Props {
  /** The widget that is being set up; without one the panel is closed. */
  item: CockpitLayoutItem | undefined
  place: CockpitPlace
  lockProjectId: string | undefined
  agents: readonly PilotageAgent[]
  /** The whole configuration, at each change. */
  onChange(config: WidgetConfig): void
  onClose(): void
}

/**
 * Here the item is required, so the content never has to deal with a closed panel.
 */
type ContentProps = Omit<Props, 'item' | 'onClose'> & { item: CockpitLayoutItem }

function Content({ item, place, lockProjectId, agents, onChange }: ContentProps) {
  const t = useText()
  const { widgetType, config } = item
  if (widgetType === 'metric') {
    // Stored fields lie over the defaults, so the builder gets a value for those a new or partly
    // filled widget lacks.
    const spec = { ...DEFAULT_METRIC_SPEC, ...(config as Partial<MetricSpec>) }
    return (
      <MetricBuilder
        value={spec}
        onChange={(next) => onChange({ ...next })}
        place={place}
        lockProjectId={lockProjectId}
      />
    )
  }
  if (widgetType === 'chart') {
    const stored = config as Partial<ChartSpec> | undefined
    // The stored chart type goes into the defaults too, so that missing fields are filled for that
    // type. With nothing stored, the spread adds nothing.
    const spec = { ...buildDefaultChartSpec(stored?.chartType, lockProjectId), ...stored }
    return (
      <ChartBuilder
        value={spec}
        onChange={(next) => onChange({ ...next })}
        place={place}
        lockProjectId={lockProjectId}
      />
    )
  }
  const definition = definitionOf(widgetType)
  // Makes a whole configuration of the few keys that a control changes, as onChange expects one.
  const change = (changes: WidgetConfig) => onChange(changedConfig(config, changes))
  // Shown as it is beside the slider, whose own value stops at the upper bound: a stored 20 reads
  // 20 while the thumb stands at 16.
  const limit = typeof config?.limit === 'number' ? config.limit : widgetType === 'agentFleet' ? 4 : 8
  // An absent mode counts as 'dm', the first choice of the schema, so that this agrees with the
  // chip that is shown as on.
  const isInDm = (config?.['mode'] ?? 'dm') === 'dm'
  // Only a chat in another mode than 'dm' loses its agent picker; that of other widgets stays. A
  // type that the schema doesn't have gets no rows.
  const options = (COCKPIT_WIDGET_CONFIG_SCHEMA[widgetType] ?? []).filter(
    ({ kind }) => widgetType !== 'chat' || kind !== 'agentPicker' || isInDm,
  )
  return (
    <>
      {definition && <p className="pb-4 text-muted">{t(definition.descriptionKey)}</p>}
      <WidgetConfigSection label={t('cockpit.widgets.configTitle')} description={t('cockpit.widgets.configTitleDesc')}>
        <Input
          aria-label={t('cockpit.widgets.configTitle')}
          value={config?.title ?? ''}
          maxLength={120}
          placeholder={definition && t(definition.titleKey)}
          onChange={({ target }) => change({ title: target.value })}
        />
      </WidgetConfigSection>
      {LIMITED_WIDGET_TYPES.has(widgetType) && (
        <WidgetConfigSection
          label={t('cockpit.widgets.configLimit')}
          description={t('cockpit.widgets.configLimitDesc')}
          control={<span className="font-semibold tabular-nums">{limit}</span>}
        >
          <input
            type="range"
            aria-label={t('cockpit.widgets.configLimit')}
            min={LIMITS.least}
            max={LIMITS.most}
            value={Math.min(LIMITS.most, limit)}
            onChange={({ target }) => change({ limit: Number(target.value) })}
            className="w-full accent-accent"
          />
        </WidgetConfigSection>
      )}
      {options.map((option) => (
        <ConfigOptionRow
          key={option.key}
          option={option}
          widgetType={widgetType}
          config={config}
          place={place}
          agents={agents}
          onChange={change}
        />
      ))}
      <WidgetConfigSection
        label={t('cockpit.widgets.cfg.common.hideOnMobileLabel')}
        description={t('cockpit.widgets.cfg.common.hideOnMobileDesc')}
        control={
          <Toggle
            checked={config?.hideOnMobile !== true}
            ariaLabel={t('cockpit.widgets.cfg.common.hideOnMobileLabel')}
            onChange={(isShown) => change({ hideOnMobile: !isShown })}
          />
        }
      />
    </>
  )
}

/** The settings of one widget. Each change is saved by itself. */
export default function WidgetConfigPanel({ item, onClose, ...props }: Props) {
  const t = useText()
  // It stays as it was while the panel leaves.
  const [shown, setShown] = useState(item)
  // React renders again at once when state is set during rendering, so the old widget is not
  // painted first. On the second pass both are the same object and the condition ends it. The key
  // below is the widget's id: another widget starts afresh, while a changed item of the same one
  // keeps its inputs and their focus.
  if (item && item !== shown) setShown(item)
  return (
    <SlidePanel open={item !== undefined} onClose={onClose} title={t('cockpit.widgets.configure')} width={440}>
      {shown && <Content key={shown.i} item={shown} {...props} />}
    </SlidePanel>
  )
}
