import type { MetricScope, MetricSource, MetricSpec, MetricViz } from '../../../api/cockpit-figures.ts'
import { withChange } from '../logic/with-change.ts'
import {
  defaultMetricGroupBy,
  effectiveMetricViz,
  isGroupedMetricViz,
  isValidMetricGroupBy,
  metricStatusesFor,
  PROJECT_SCOPABLE_SOURCES,
} from './metric-spec.ts'

/** What the new source can't be asked goes. */
export function withSource(spec: MetricSpec, source: MetricSource, isLocked: boolean): MetricSpec {
  const isGrouped = isGroupedMetricViz(effectiveMetricViz(spec))
  const status = spec.filter?.status
  const isScopable = PROJECT_SCOPABLE_SOURCES.has(source)
  return withChange(spec, {
    source,
    groupBy: isGrouped && !isValidMetricGroupBy(source, spec.groupBy) ? defaultMetricGroupBy(source) : spec.groupBy,
    customFieldId: source === 'cards' ? spec.customFieldId : undefined,
    filter: status && metricStatusesFor(source).includes(status) ? spec.filter : undefined,
    scope: !isScopable && !isLocked && spec.scope?.level === 'project' ? undefined : spec.scope,
  })
}

/** The name follows the look until somebody gives it one of their own. */
export function withViz(spec: MetricSpec, viz: MetricViz, nameOf: (viz: MetricViz) => string): MetricSpec {
  const label = spec.label?.trim()
  const isOwnName = label && label !== nameOf(effectiveMetricViz(spec))
  const isGrouped = isGroupedMetricViz(viz)
  return withChange(spec, {
    viz,
    label: isOwnName ? spec.label : nameOf(viz),
    measure: isGrouped && spec.measure === 'percent' ? 'count' : spec.measure,
    groupBy: !isGrouped
      ? undefined
      : isValidMetricGroupBy(spec.source, spec.groupBy)
        ? spec.groupBy
        : defaultMetricGroupBy(spec.source),
    target: viz === 'progress' ? (spec.target ?? 10) : spec.target,
  })
}

/** Without a project that is known, one is chosen once they are. */
export function withScope(spec: MetricSpec, level: MetricScope['level'], firstProject: string | undefined): MetricSpec {
  const projectId = spec.scope?.projectId || firstProject || ''
  return withChange(spec, {
    scope: level === 'workspace' ? undefined : level === 'project' ? { level, projectId } : { level },
  })
}
