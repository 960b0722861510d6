import { Check } from 'lucide-react'
import type { MetricScope, MetricSpec } from '../../../api/cockpit-figures.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { sourceLabelKey } from '../logic/chart-spec.ts'
import type { CockpitPlace } from '../data/views.ts'
import { definitionOf } from '../registry.ts'
import { metricSpecKey, resolveMetricSpec } from './batches.ts'
import { defaultMetricGroupBy, effectiveMetricViz, isGroupedMetricViz } from './metric-spec.ts'
import { MetricWidgetView } from './MetricWidgetView.tsx'
import { figureStatusName, metricGroupByLabel, metricScopeLabel, metricVizLabel } from './names.ts'
import { useFigure } from '../data/useFigure.ts'

interface Props {
  spec: MetricSpec
  level: MetricScope['level']
  place: CockpitPlace
}

/** The figure as the view will show it, and the question behind it in words. */
export function MetricPreview({ spec, level, place }: Props) {
  const t = useText()
  const { orgSlug, wsSlug } = place
  const { data, isError, isPending, refetch } = useFigure(place, ['metric', orgSlug, wsSlug, metricSpecKey(spec)], () =>
    resolveMetricSpec(orgSlug, wsSlug, spec),
  )
  const viz = effectiveMetricViz(spec)
  const size = definitionOf('metric')!.defaultSize
  const recipe = [
    t('cockpit.metricBuilder.recipeSource', {
      source: `${textFor(sourceLabelKey(spec.source), spec.source)} · ${t(metricScopeLabel(level))}`,
    }),
    t('cockpit.metricBuilder.recipeFilter', {
      status: spec.filter ? figureStatusName(spec.filter.status) : t('cockpit.metricBuilder.allStatuses'),
    }),
    isGroupedMetricViz(viz)
      ? t('cockpit.metricBuilder.recipeGroup', {
          group: t(metricGroupByLabel(spec.groupBy ?? defaultMetricGroupBy(spec.source))),
        })
      : t('cockpit.metricBuilder.recipeViz', { viz: t(metricVizLabel(viz)) }),
  ]
  return (
    <section aria-label={t('cockpit.metricBuilder.livePreview')} className="grid gap-3">
      <p className="flex items-center gap-2 text-xs text-muted">
        <span className="min-w-0 flex-1 truncate font-semibold">{t('cockpit.metricBuilder.livePreview')}</span>
        <span className="tabular-nums">{`${size.w} × ${size.h}`}</span>
      </p>
      <div className="flex h-44 flex-col rounded-lg border border-line bg-surface p-4">
        <MetricWidgetView
          spec={spec}
          result={data ?? undefined}
          phase={isError ? 'error' : isPending ? 'loading' : 'ready'}
          onRetry={() => void refetch()}
        />
      </div>
      <ul className="grid gap-1 text-xs text-muted">
        {recipe.map((line) => (
          <li key={line} className="flex items-center gap-2">
            <Check size={12} aria-hidden className="shrink-0 text-faint" />
            <span className="min-w-0 truncate">{line}</span>
          </li>
        ))}
      </ul>
    </section>
  )
}
