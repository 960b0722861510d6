import type { ChartResult, ChartSpec } from '../../../api/cockpit-figures.ts'
import { chartSpecKey, resolveChartSpec } from '../metrics/batches.ts'
import { useFigure, type FigurePlace } from '../data/useFigure.ts'

interface Answer extends ChartResult {
  /** The chart's name as it was when the cloud was asked. */
  askedAs: string
}

/** What bears the name of the chart has its newest one, unless that name is a series' own. */
function renamed({ askedAs, ...result }: Answer, { label, series }: ChartSpec): ChartResult {
  if (askedAs === label || series.some((one) => one.label === askedAs)) return result
  return { ...result, datasets: result.datasets.map((one) => (one.label === askedAs ? { ...one, label } : one)) }
}

/** What a chart shows. Its name changes with each letter that somebody types, and the answer does not. */
export function useChart(place: FigurePlace, spec: ChartSpec) {
  const { orgSlug, wsSlug } = place
  const ask = async (): Promise<Answer | null> => {
    const result = await resolveChartSpec(orgSlug, wsSlug, spec)
    return result ? { ...result, askedAs: spec.label } : null
  }
  const { data, isError, refetch } = useFigure(
    place,
    ['chart', orgSlug, wsSlug, chartSpecKey({ ...spec, label: '' })],
    orgSlug && wsSlug ? ask : null,
  )
  return { data: data && renamed(data, spec), isError, refetch }
}
