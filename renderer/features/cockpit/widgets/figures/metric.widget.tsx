/*
 * Reads the metric spec from the widget's config, resolves it through useFigure and hands the
 * result and a single phase to the view.
 */
import type { MetricSpec } from '../../../../api/cockpit-figures.ts'
import { metricSpecKey, resolveMetricSpec } from '../../metrics/batches.ts'
import { MetricWidgetView } from '../../metrics/MetricWidgetView.tsx'
import { useFigure } from '../../data/useFigure.ts'
import type { CockpitWidgetProps } from '../../registry.ts'

const isWhole = (spec: Partial<MetricSpec>): spec is MetricSpec => Boolean(spec.source)

/** One figure that somebody has put together. */
export default function MetricWidget({ data, config }: CockpitWidgetProps) {
  const { orgSlug, wsSlug } = data
  const spec = (config ?? {}) as Partial<MetricSpec>
  // Null unless the spec has a source and both slugs are there. It then replaces the key part and
  // the request, and the phase is incomplete before error or pending are looked at.
  const whole = isWhole(spec) && orgSlug && wsSlug ? spec : null
  const {
    data: result,
    isError,
    isPending,
    refetch,
  } = useFigure(
    data,
    ['metric', orgSlug, wsSlug, whole && metricSpecKey(whole)],
    whole && (() => resolveMetricSpec(orgSlug, wsSlug, whole)),
  )
  return (
    <MetricWidgetView
      spec={spec}
      result={result ?? undefined}
      phase={!whole ? 'incomplete' : isError ? 'error' : isPending ? 'loading' : 'ready'}
      onRetry={() => void refetch()}
    />
  )
}
