/*
 * Builds the list of things that can be placed on a view, and searches and picks from it. Entries
 * come from two sides: metrics and charts are made here with a ready config, the remaining widgets
 * are taken from the registry. A project id narrows the registry widgets and scopes the specs. The
 * other functions work on the list they are given and return its own objects, so callers can
 * compare by identity.
 */
import type { LucideIcon } from 'lucide-react'
import type { ChartType, MetricSpec, MetricViz } from '../../../api/cockpit-figures.ts'
import type { WidgetConfig } from '../../../api/cockpit-views.ts'
import { text } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { buildDefaultChartSpec, chartTypeDescKey, chartTypeLabelKey } from '../logic/chart-spec.ts'
import { chartTypeIcon } from '../charts/icons.ts'
import { scopeMetricSpecToProject } from '../metrics/metric-spec.ts'
import { COCKPIT_WIDGET_REGISTRY, definitionOf, type WidgetCategory } from '../registry.ts'

/** Something that can be placed on a view. */
export interface WidgetCatalogItem {
  /**
   * Has to be unique in the list: pins, marks and recommendations refer to it. Registry widgets
   * use their type, the others a form such as metric-donut or chart-line.
   */
  id: string
  category: WidgetCategory
  icon: LucideIcon
  title: string
  description: string
  widgetType: string
  /**
   * Undefined for widgets from the registry, a full spec for metrics and charts.
   */
  config: WidgetConfig | undefined
  size: { w: number; h: number }
  /** What it speaks of. */
  source: string
  /** Is put together before it is placed. */
  isBuilt: boolean
}

/**
 * Offered in this order, as are the charts.
 */
const READY_METRICS: readonly MetricViz[] = ['number', 'progress', 'donut', 'bars', 'list']
const READY_CHARTS: readonly ChartType[] = ['line', 'comboBarLine', 'stackedBar', 'bubble', 'radar']
/** What makes sense for a single project. */
const PROJECT_CATALOG_TYPES = new Set(['missions', 'activity', 'todos', 'roadmap', 'aiBudget'])
/**
 * The types metric and chart enter through their own entries above the registry ones and would
 * otherwise show up a second time.
 */
const HIDDEN = new Set(['humanGates', 'metric', 'chart'])
/**
 * Ids in the order of display. One that the list does not contain is skipped by recommendedOf
 * without an error.
 */
const RECOMMENDED = ['metric-custom', 'dashboardMetrics', 'roadmap']
const RECOMMENDED_IN_PROJECT = ['metric-custom', 'roadmap', 'missions']
/**
 * The type makes a new category fail to compile until it has a source text. Charts do not use this
 * table: they count as metrics but name a source of their own.
 */
const SOURCES = {
  metric: 'cockpit.widgets.previewSourceMetric',
  dashboard: 'cockpit.widgets.previewSourceDashboard',
  pilotage: 'cockpit.widgets.previewSourcePilotage',
  agents: 'cockpit.widgets.previewSourceAgents',
  action: 'cockpit.widgets.previewSourceAction',
} as const satisfies Record<WidgetCategory, TextKey>

/**
 * Counts missions, with what the form of display needs on top: progress gets a target of 10, while
 * bars, donut and list are grouped by status. For number both conditions are false, and spreading
 * false adds nothing.
 */
function defaultMetricSpecForViz(viz: MetricViz, lockProjectId: string | undefined): MetricSpec {
  const spec: MetricSpec = {
    source: 'missions',
    measure: 'count',
    viz,
    label: text(`cockpit.viz.${viz}` as TextKey),
    ...(viz === 'progress' && { target: 10 }),
    ...(['bars', 'donut', 'list'].includes(viz) && { groupBy: 'status' }),
  }
  return lockProjectId ? scopeMetricSpecToProject(spec, lockProjectId) : spec
}

/** Everything that can be placed, in the order in which it is offered. */
export function catalogEntries(lockProjectId: string | undefined): WidgetCatalogItem[] {
  // The part that metrics or charts have in common. It has to be spread first, so that the icon
  // and isBuilt given after it win. Both types must be in the registry, since the lookup is not
  // checked.
  const of = (widgetType: 'metric' | 'chart') => {
    const { icon, defaultSize } = definitionOf(widgetType)!
    const source = text(widgetType === 'metric' ? SOURCES.metric : 'cockpit.widgets.previewSourceChart')
    return { category: 'metric' as const, icon, widgetType, size: defaultSize, source, isBuilt: false }
  }
  const built = [
    {
      ...of('metric'),
      id: 'metric-custom',
      title: text('cockpit.widgets.customMetric'),
      description: text('cockpit.widgets.customMetricDesc'),
      config: { ...defaultMetricSpecForViz('donut', lockProjectId) },
      isBuilt: true,
    },
    {
      ...of('chart'),
      id: 'chart-custom',
      title: text('cockpit.widgets.customChart'),
      description: text('cockpit.widgets.customChartDesc'),
      config: { ...buildDefaultChartSpec('bar', lockProjectId) },
      isBuilt: true,
    },
  ]
  const metrics = READY_METRICS.map((viz) => ({
    ...of('metric'),
    id: `metric-${viz}`,
    title: text(`cockpit.viz.${viz}` as TextKey),
    description: text(`cockpit.viz.desc.${viz}` as TextKey),
    config: { ...defaultMetricSpecForViz(viz, lockProjectId) },
  }))
  const charts = READY_CHARTS.map((type) => ({
    ...of('chart'),
    id: `chart-${type}`,
    icon: chartTypeIcon(type),
    title: text(chartTypeLabelKey(type)),
    description: text(chartTypeDescKey(type)),
    config: { ...buildDefaultChartSpec(type, lockProjectId) },
  }))
  // A registry entry without a component cannot be drawn and is left out. The list of project
  // types applies only when there is a project id.
  const others = [...COCKPIT_WIDGET_REGISTRY.values()]
    .filter(
      ({ type, Component }) => Component && !HIDDEN.has(type) && (!lockProjectId || PROJECT_CATALOG_TYPES.has(type)),
    )
    .map(({ type, category, icon, titleKey, descriptionKey, defaultSize }) => ({
      id: type,
      category,
      icon,
      title: text(titleKey),
      description: text(descriptionKey),
      widgetType: type,
      config: undefined,
      size: defaultSize,
      source: text(SOURCES[category]),
      isBuilt: false,
    }))
  // The order counts: findEntries keeps it, and previewed falls back to the first entry found,
  // which is metric-custom when nothing is filtered.
  return [...built, ...metrics, ...charts, ...others]
}

/** Small letters without accents. */
const normalizeSearchText = (words: string) =>
  words
    .toLocaleLowerCase()
    .normalize('NFD')
    .replaceAll(/\p{Diacritic}/gu, '')

/**
 * Query and text are normalized alike, so "WÖRK" finds "work". The query is matched as one phrase,
 * not word by word: "agents work" does not find "work of the agents". An empty query matches
 * everything, because every string includes the empty one.
 */
export function findEntries(entries: readonly WidgetCatalogItem[], query: string, category: WidgetCategory | 'all') {
  const wanted = normalizeSearchText(query.trim())
  return entries.filter(
    (entry) =>
      (category === 'all' || entry.category === category) &&
      normalizeSearchText(`${entry.title} ${entry.description} ${entry.source}`).includes(wanted),
  )
}

/** What most views begin with. */
export const recommendedOf = (entries: readonly WidgetCatalogItem[], lockProjectId: string | undefined) =>
  (lockProjectId ? RECOMMENDED_IN_PROJECT : RECOMMENDED).flatMap((id) => entries.find((entry) => entry.id === id) ?? [])

/** The entry to look at: the one that was kept, else the one that somebody points at, else the first that is left. */
export const previewed = (found: readonly WidgetCatalogItem[], pinnedId: string | null, pointedId: string) =>
  found.find(({ id }) => id === (pinnedId ?? pointedId)) ?? found.find(({ id }) => id === pointedId) ?? found[0]
