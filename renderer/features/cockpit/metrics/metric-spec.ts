import type { GroupKey, MetricSource, MetricSpec, MetricViz } from '../../../api/cockpit-figures.ts'
import type { Hue } from '../../../ui/format/hues.ts'

export const METRIC_SOURCE_STATUSES: Record<MetricSource, readonly string[]> = {
  missions: ['to_launch', 'in_progress', 'blocked', 'done'],
  cards: ['open', 'in_progress', 'done', 'cancelled'],
  agents: ['active', 'paused', 'disabled'],
  documents: ['pending', 'indexing', 'indexed', 'failed'],
  pipelines: ['running', 'waiting_approval', 'waiting_input', 'completed', 'failed', 'cancelled', 'test_running'],
}
/** The first is the one that a new metric begins with. */
const METRIC_GROUP_BY_OPTIONS: Record<MetricSource, readonly [GroupKey, ...GroupKey[]]> = {
  missions: ['status', 'module'],
  cards: ['status', 'priority', 'assignee'],
  agents: ['status', 'autonomyMode'],
  documents: ['indexStatus', 'reviewStatus', 'docType'],
  pipelines: ['status', 'pipeline'],
}
/** What belongs to a project. */
export const PROJECT_SCOPABLE_SOURCES: ReadonlySet<MetricSource> = new Set(['cards', 'documents', 'pipelines'])

export const DEFAULT_METRIC_SPEC: MetricSpec = { source: 'missions', measure: 'count', viz: 'number', label: '' }

export const isGroupedMetricViz = (viz: MetricViz) => viz === 'bars' || viz === 'donut' || viz === 'list'
export const effectiveMetricViz = ({ viz, groupBy }: Pick<MetricSpec, 'viz' | 'groupBy'>): MetricViz =>
  viz ?? (groupBy ? 'bars' : 'number')
export const metricStatusesFor = (source: MetricSource) =>
  METRIC_SOURCE_STATUSES[source] ?? METRIC_SOURCE_STATUSES.missions
export const metricGroupKeysFor = (source: MetricSource) =>
  METRIC_GROUP_BY_OPTIONS[source] ?? METRIC_GROUP_BY_OPTIONS.missions
export const defaultMetricGroupBy = (source: MetricSource) => metricGroupKeysFor(source)[0]
export const isValidMetricGroupBy = (source: MetricSource, groupBy: GroupKey | undefined) =>
  groupBy !== undefined &&
  (metricGroupKeysFor(source).includes(groupBy) || (source === 'cards' && groupBy === 'customField'))

export const METRIC_SOURCE_HUES: Record<MetricSource, Hue> = {
  missions: 'blue',
  cards: 'violet',
  agents: 'emerald',
  documents: 'cyan',
  pipelines: 'amber',
}
/** The same question about one project. */
export function scopeMetricSpecToProject(spec: MetricSpec, projectId: string): MetricSpec {
  const source = PROJECT_SCOPABLE_SOURCES.has(spec.source) ? spec.source : 'cards'
  const { groupBy, customFieldId, ...others } = spec
  return {
    ...others,
    source,
    scope: { level: 'project', projectId },
    ...(groupBy && { groupBy: isValidMetricGroupBy(source, groupBy) ? groupBy : defaultMetricGroupBy(source) }),
    ...(customFieldId && source === 'cards' && { customFieldId }),
  }
}
