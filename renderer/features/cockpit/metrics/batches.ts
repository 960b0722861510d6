import {
  resolveCharts,
  resolveMetrics,
  type ChartResult,
  type ChartSpec,
  type MetricResult,
  type MetricSpec,
} from '../../../api/cockpit-figures.ts'

interface BatchWaiter<Spec, Result> {
  spec: Spec
  done(result: Result | null | undefined): void
  fail(error: unknown): void
}

/** Collects what all widgets of a view ask in the same instant: equal questions go out once, in few requests. */
export function createBatches<Spec, Result>(
  send: (org: string, ws: string, specs: readonly Spec[]) => Promise<(Result | null)[]>,
  keyOf: (spec: Spec) => string,
  most: number,
) {
  const queues = new Map<string, BatchWaiter<Spec, Result>[]>()

  async function flush(org: string, ws: string, place: string) {
    const waiters = queues.get(place) ?? []
    queues.delete(place)
    const places = new Map<string, number>()
    const distinct: Spec[] = []
    const asked = waiters.map((waiter) => {
      const key = keyOf(waiter.spec)
      const at = places.get(key) ?? distinct.push(waiter.spec) - 1
      places.set(key, at)
      return { waiter, at }
    })
    const slices = Array.from({ length: Math.ceil(distinct.length / most) }, (_, n) =>
      distinct.slice(n * most, (n + 1) * most),
    )
    try {
      const answers = await Promise.all(slices.map((slice) => send(org, ws, slice)))
      for (const { waiter, at } of asked) waiter.done(answers[Math.floor(at / most)]![at % most])
    } catch (error) {
      for (const { waiter } of asked) waiter.fail(error)
    }
  }

  return (org: string, ws: string, spec: Spec) =>
    new Promise<Result | null | undefined>((done, fail) => {
      const place = `${org}/${ws}`
      const queue = queues.get(place)
      if (queue) return void queue.push({ spec, done, fail })
      queues.set(place, [{ spec, done, fail }])
      queueMicrotask(() => void flush(org, ws, place))
    })
}

type Counted = Pick<MetricSpec, 'source' | 'measure' | 'filter' | 'groupBy' | 'customFieldId' | 'scope'>
const countedBy = ({ source, measure, filter, groupBy, customFieldId, scope }: Counted) => [
  source,
  measure,
  filter?.status,
  groupBy,
  customFieldId,
  scope?.level,
  scope?.projectId,
]

/** Without its look and its name: they change nothing about the answer. */
export const metricSpecKey = (spec: MetricSpec) => JSON.stringify([...countedBy(spec), spec.target])

export const chartSpecKey = ({ series, ...look }: ChartSpec) =>
  JSON.stringify([
    look.chartType,
    look.label,
    look.dataMode,
    look.palette,
    look.legend,
    look.tooltip,
    look.density,
    look.stacked,
    look.smooth,
    look.showGrid,
    look.showPoints,
    look.timeBucket,
    look.timeRange,
    series.map((one) => [
      one.id,
      one.label,
      ...countedBy(one),
      one.role,
      one.axis,
      one.stack,
      one.color,
      one.colorToken,
      one.target,
    ]),
  ])

export const resolveMetricSpec = createBatches<MetricSpec, MetricResult>(resolveMetrics, metricSpecKey, 40)
export const resolveChartSpec = createBatches<ChartSpec, ChartResult>(resolveCharts, chartSpecKey, 20)
