/*
 * Turns a spec and its figures into a picture, along with a hidden list of values for screen
 * readers. Group keys are first replaced by names, and both the list and the drawing use that
 * named result. Three kinds have components of their own; the others go to the chart engine, which
 * is loaded on first use.
 */
import { lazy, Suspense } from 'react'
import type { ChartResult, ChartSpec } from '../../../api/cockpit-figures.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { figureGroupName } from '../metrics/names.ts'
import { ChartLoadingSkeleton } from './ChartLoadingSkeleton.tsx'
import type { ChartRoom } from './engine-options.ts'
import { CalendarHeatmapChart, HeatmapChart, TreemapChart } from './SvgCharts.tsx'

const EngineChart = lazy(() => import('./EngineChart.tsx'))
const OWN = { heatmap: HeatmapChart, calendarHeatmap: CalendarHeatmapChart, treemap: TreemapChart }
/**
 * Limits the hidden list to the last 12 values of each dataset, so that a long chart isn't read
 * out in full.
 */
const MOST_READ = 12

/** What the picture shows, for whoever doesn't see it. */
function Values({ label, result: { labels, datasets } }: { label: string; result: ChartResult }) {
  // Points and gaps are not numbers and are read as an empty text.
  const plain = (value: unknown) => (typeof value === 'number' ? formatNumber(value) : '')
  return (
    <ul aria-label={label} className="sr-only">
      {datasets.flatMap((dataset) =>
        dataset.data.slice(-MOST_READ).map((value, at, all) => {
          // Here all is the shortened list, so the difference in length leads back to the label:
          // of 30 values 12 remain, and the first of them takes labels[18].
          const name = labels[dataset.data.length - all.length + at] ?? ''
          // oxlint-disable-next-line react/no-array-index-key -- a value has no other name
          return <li key={`${dataset.label} ${at}`}>{`${dataset.label} ${name}: ${plain(value)}`}</li>
        }),
      )}
    </ul>
  )
}

interface Props {
  spec: ChartSpec
  result: ChartResult
  room: ChartRoom
}

/** Groups are known by keys such as "in_progress". */
const named = (spec: ChartSpec, { labels, ...result }: ChartResult): ChartResult => ({
  ...result,
  labels: result.timeBucket ? labels : labels.map((key) => figureGroupName({ key }, spec.series[0]?.groupBy)),
})

export function ChartPicture({ spec, result: answered, room }: Props) {
  const result = named(spec, answered)
  // The cast claims a match for every kind, but at run time this is undefined for those outside
  // OWN, and the check below relies on that.
  const Own = OWN[spec.chartType as keyof typeof OWN]
  return (
    <>
      <Values label={spec.label} result={result} />
      {Own ? (
        <Own result={result} />
      ) : (
        <Suspense fallback={<ChartLoadingSkeleton type={spec.chartType} />}>
          <EngineChart key={spec.chartType} spec={spec} result={result} room={room} />
        </Suspense>
      )}
    </>
  )
}
