import { callJson, workspaceApiPath } from './client.ts'
import { fillParts, filling } from './plain-parts.ts'
import { parseReply, unexpected } from './sound-replies.ts'

export const METRIC_SOURCES = ['missions', 'cards', 'agents', 'documents', 'pipelines'] as const
export type MetricSource = (typeof METRIC_SOURCES)[number]
export type MetricMeasure = 'count' | 'percent'
export const METRIC_VIZ = ['number', 'progress', 'donut', 'bars', 'list'] as const
export type MetricViz = (typeof METRIC_VIZ)[number]
export const CHART_GROUP_KEYS = [
  'status',
  'module',
  'priority',
  'assignee',
  'customField',
  'autonomyMode',
  'docType',
  'reviewStatus',
  'indexStatus',
  'pipeline',
] as const
export type GroupKey = (typeof CHART_GROUP_KEYS)[number]

export interface MetricScope {
  level: 'workspace' | 'project' | 'org'
  projectId?: string
}

/** What to count, and how to show it. */
export interface MetricSpec {
  source: MetricSource
  measure?: MetricMeasure
  filter?: { status: string }
  groupBy?: GroupKey
  /** With `customField` only. */
  customFieldId?: string
  scope?: MetricScope
  target?: number
  viz?: MetricViz
  label?: string
}

export interface MetricGroup {
  key: string
  /** Where the key alone doesn't name it. */
  label?: string
  value: number
}
export interface MetricResult {
  value?: number
  groups?: MetricGroup[]
  /** What it counted is gone. */
  sourceMissing?: boolean
}

export const CHART_TYPES = [
  'donut',
  'pie',
  'line',
  'multiline',
  'bar',
  'hbar',
  'comparisonBar',
  'floatingBar',
  'stackedBar',
  'bubble',
  'comboBarLine',
  'multiPie',
  'polarArea',
  'radar',
  'scatter',
  'funnel',
  'gauge',
  'heatmap',
  'treemap',
  'burndown',
  'calendarHeatmap',
] as const
export type ChartType = (typeof CHART_TYPES)[number]
export type ChartDataMode = 'categorical' | 'time' | 'point' | 'range'
export const CHART_SERIES_ROLES = ['value', 'bar', 'line', 'x', 'y', 'r'] as const
export type ChartRole = (typeof CHART_SERIES_ROLES)[number]
export const CHART_PALETTES = ['quillon', 'source', 'cool', 'warm', 'custom'] as const
export const TIME_RANGES = ['7d', '30d', '90d', '365d'] as const
export type TimeRange = (typeof TIME_RANGES)[number]
export const TIME_BUCKETS = ['day', 'week', 'month'] as const
export type TimeBucket = (typeof TIME_BUCKETS)[number]

export interface ChartSeries {
  id: string
  label: string
  source: MetricSource
  measure?: MetricMeasure
  filter?: { status: string }
  groupBy?: GroupKey
  customFieldId?: string
  scope?: MetricScope
  role?: ChartRole
  /** `y1` is the one at the right. */
  axis?: 'y' | 'y1'
  stack?: string
  color?: string
  colorToken?: string
  /** Where a gauge ends. */
  target?: number
}

export interface ChartSpec {
  chartType: ChartType
  label: string
  dataMode: ChartDataMode
  palette: (typeof CHART_PALETTES)[number]
  legend: 'auto' | 'show' | 'hide'
  tooltip: 'compact' | 'detailed'
  density: string
  stacked: boolean
  smooth: boolean
  showGrid: boolean
  showPoints: boolean
  timeBucket?: TimeBucket
  timeRange?: TimeRange
  series: ChartSeries[]
}

export interface ChartPoint {
  x: number
  y: number
  r?: number
}
export interface ChartDataset {
  id?: string
  label: string
  /** Numbers, pairs of a lowest and a highest, or points, by the chart's data mode. */
  data: (number | [low: number, high: number] | ChartPoint)[]
  color?: string
  role?: ChartRole
  axis?: 'y' | 'y1'
  stack?: string
}
export interface ChartResult {
  /** Categories, or days as year-month-day. */
  labels: string[]
  datasets: ChartDataset[]
  timeBucket?: TimeBucket
  warnings?: string[]
}

/** Each answer stands at the place of its question. They are mended one by one: what is none keeps its place. */
async function ask<Answer extends object>(address: string, json: object, plain: Partial<Answer>) {
  const fallback = 'api.cockpitViews.fetchError'
  const options = { json, mayBeList: true, isSavedWhole: true }
  const answers = await callJson<(Answer | null)[]>('POST', address, fallback, options)
  if (!Array.isArray(answers)) throw unexpected(fallback)
  return answers.map((answer) => answer && fillParts(parseReply(JSON.stringify(answer)) as Answer, plain))
}

export const resolveMetrics = (org: string, ws: string, metrics: readonly MetricSpec[]) =>
  ask<MetricResult>(workspaceApiPath(org, ws)`/cockpit/views/resolve-batch`, { metrics }, { groups: [] })

const fillDataset = filling<ChartDataset>({ label: '', data: [] })

export async function resolveCharts(org: string, ws: string, charts: readonly ChartSpec[]) {
  const address = workspaceApiPath(org, ws)`/cockpit/views/resolve-chart-batch`
  const answers = await ask<ChartResult>(address, { charts }, { labels: [], datasets: [] })
  for (const answer of answers) {
    if (!answer) continue
    answer.datasets.forEach(fillDataset)
    // Values stand at the places of their labels.
    answer.labels = answer.labels.map((label: string | null) => label ?? '—')
  }
  return answers
}
