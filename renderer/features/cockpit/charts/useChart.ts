import type { ChartSpec } from '../../../api/cockpit-figures.ts'
import { chartSpecKey, resolveChartSpec } from '../metrics/batches.ts'
import { useFigure, type FigurePlace } from '../metrics/useFigure.ts'

/** What a chart shows. Its name changes with each letter that somebody types, and the answer does not. */
export function useChart(place: FigurePlace, spec: ChartSpec) {
  const { orgSlug, wsSlug } = place
  const asked = { ...spec, label: spec.chartType }
  return useFigure(
    place,
    ['chart', orgSlug, wsSlug, chartSpecKey(asked)],
    orgSlug && wsSlug ? () => resolveChartSpec(orgSlug, wsSlug, asked) : null,
  )
}
