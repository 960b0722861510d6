/*
 * Checks the chart logic without rendering: the edits behind the builder, the reading of stored
 * specs, and the data, options and animation given to the engine. The cases start from
 * buildDefaultChartSpec, so a changed default can break expectations here that name sources, roles
 * or fills.
 */
import { expect, it } from 'vitest'
import type { ChartResult, ChartSpec } from '../../../api/cockpit-figures.ts'
import { buildDefaultChartSpec, normalizeChartSpec } from '../logic/chart-spec.ts'
import {
  appendChartSeries,
  removeSeriesAt,
  updateSeriesAt,
  withChartType,
  withSeriesSource,
  withTimeRange,
} from './edits.ts'
import { buildChartEngineData, type OwnFields } from './engine-data.ts'
import { buildChartEngineOptions, chartAnimation } from './engine-options.ts'

const ROOM = { isCompact: false, isTiny: false, width: 600, height: 300 }
/**
 * Three labels, to which the datasets of three values below correspond.
 */
const result = (...datasets: ChartResult['datasets']): ChartResult => ({ labels: ['a', 'b', 'c'], datasets })

it('keeps how a chart looks when its kind changes, and begins its series anew, also for the current kind', () => {
  // The extra series makes the spec differ from the default, so the comparisons below would fail
  // if the old series were kept.
  const line = appendChartSeries(
    { ...buildDefaultChartSpec('line'), label: 'Pace', palette: 'warm', legend: 'show' },
    undefined,
  )
  expect(line.series).toHaveLength(3)
  const kept = { label: 'Pace', palette: 'warm', legend: 'show' }
  expect(withChartType(line, 'bar', undefined)).toEqual({ ...buildDefaultChartSpec('bar'), ...kept })
  // Choosing the current kind is a reset too: showGrid goes back to the default, while label,
  // palette and legend stay.
  expect(withChartType({ ...line, showGrid: false }, 'line', undefined)).toEqual({
    ...buildDefaultChartSpec('line'),
    ...kept,
  })
  // An empty label isn't worth keeping and gives way to the default of the new kind.
  expect(withChartType({ ...line, label: '' }, 'pie', undefined).label).toBe(buildDefaultChartSpec('pie').label)
})

it('adds, changes and removes series', () => {
  const combo = buildDefaultChartSpec('comboBarLine')
  const one = removeSeriesAt(combo, 0)
  // toBe asks for the same object: removing the last series changes nothing and makes no copy.
  expect(removeSeriesAt(one, 0)).toBe(one)
  // What is added depends on what is there: beside a single series it is agents as a line, beside
  // two it is cards with the role value.
  expect(appendChartSeries(one, undefined).series[1]).toMatchObject({ source: 'agents', role: 'line' })
  expect(appendChartSeries(combo, undefined).series[2]).toMatchObject({ source: 'cards', role: 'value' })
  expect(appendChartSeries(combo, 'p1').series[2]).toMatchObject({ scope: { projectId: 'p1' } })
  // The property has to be gone, not merely undefined, which toMatchObject wouldn't tell apart
  // here.
  expect(updateSeriesAt(combo, 1, { axis: undefined }).series[1]).not.toHaveProperty('axis')
  expect(withSeriesSource(combo, 0, 'agents', 'p1').series[0]).toMatchObject({ groupBy: 'autonomyMode', role: 'bar' })
  // The project is passed in, yet a series on agents carries no scope.
  expect(withSeriesSource(combo, 0, 'agents', 'p1').series[0]).not.toHaveProperty('scope')
  expect(withTimeRange(combo, '90d')).toMatchObject({ timeRange: '90d', timeBucket: 'week' })
})

it('reads a chart of which little was stored', () => {
  expect(normalizeChartSpec(undefined)).toEqual(buildDefaultChartSpec('bar'))
  // A label of blanks and an empty list of series count as missing and are filled in, but the
  // stored dataMode stays.
  expect(normalizeChartSpec({ chartType: 'line', dataMode: 'categorical', label: ' ', series: [] })).toMatchObject({
    dataMode: 'categorical',
    label: buildDefaultChartSpec('line').label,
    series: buildDefaultChartSpec('line').series,
  })
})

it('draws what stands behind the figures', () => {
  // The cast opens up the fields that the engine data adds to the datasets of Chart.js, such as
  // shown.
  const datasets = (spec: ChartSpec, answer: ChartResult, isCompact = false) =>
    buildChartEngineData(spec, answer, isCompact).datasets as unknown as (OwnFields & Record<string, unknown>)[]
  const [ten, two] = [
    { label: 'Left', data: [10, 8, 5] },
    { label: 'Cards', data: [3, 9, 5] },
  ]
  // The second dataset is the ideal line, from the first value down to zero in equal steps: 10
  // over two steps is 5 each, whatever the real figures do.
  expect(datasets(buildDefaultChartSpec('burndown'), result(ten))[1]).toMatchObject({ data: [10, 5, 0] })
  expect(datasets(buildDefaultChartSpec('line'), result(ten, two)).map(({ fill }) => fill)).toEqual(['origin', false])
  // The funnel puts its values in falling order, so 3, 9, 5 becomes 9, 5, 3.
  expect(datasets(buildDefaultChartSpec('funnel'), result(two))[0]?.shown).toEqual([9, 5, 3])
  const second = result(ten, { ...two, axis: 'y1' })
  expect(datasets(buildDefaultChartSpec('bar'), second)[1]?.['yAxisID']).toBe('y1')
  // In a compact chart the second axis is given up and its series falls back to y.
  expect(datasets(buildDefaultChartSpec('bar'), second, true)[1]?.['yAxisID']).toBe('y')
  // Horizontal bars measure their values along x, so the second axis becomes x1 and no yAxisID may
  // remain.
  expect(datasets(buildDefaultChartSpec('hbar'), second)[1]).toMatchObject({ xAxisID: 'x1' })
  expect(datasets(buildDefaultChartSpec('hbar'), second)[1]).not.toHaveProperty('yAxisID')
})

it('gives a chart the axes and the legend that it has room for', () => {
  const options = (type: ChartSpec['chartType'], answer: ChartResult, room = {}) =>
    buildChartEngineOptions(buildDefaultChartSpec(type), answer, { ...ROOM, ...room })
  const numbers = { label: 'One', data: [2, 10, 4] }
  expect(options('radar', result(numbers)).scales).toMatchObject({ r: { suggestedMax: 12 } })
  expect(options('bar', result(numbers, { ...numbers, axis: 'y1' })).scales).toHaveProperty('y1')
  expect(options('bar', result(numbers)).scales).not.toHaveProperty('y1')
  // Compares the order of the keys as well as their names.
  expect(Object.keys(options('hbar', result(numbers, { ...numbers, axis: 'y1' })).scales ?? {})).toEqual([
    'x',
    'y',
    'x1',
  ])
  const points = {
    label: 'Points',
    data: [
      { x: 2, y: 5 },
      { x: 12, y: 5 },
    ],
  }
  // The x values run from 2 to 12 and get a margin of 1 at both ends. Both points have y = 5, and
  // the axis still gets a range, 4 to 6, instead of collapsing.
  expect(options('scatter', result(points)).scales).toMatchObject({ x: { min: 1, max: 13 }, y: { min: 4, max: 6 } })
  expect(options('donut', result(numbers)).plugins?.legend).toMatchObject({ display: true, position: 'right' })
  // The same donut has its legend at the right when 600 wide and below when 400 wide.
  expect(options('donut', result(numbers), { width: 400 }).plugins?.legend).toMatchObject({ position: 'bottom' })
  expect(options('bar', result(numbers)).plugins?.legend).toMatchObject({ display: false })
  // With horizontal bars the categories lie along y, so the pointer has to look them up there.
  expect(options('hbar', result(numbers)).interaction).toMatchObject({ axis: 'y' })
})

it('has every value of a long chart on its way within 600 ms, and none late afterwards', () => {
  const labels = Array.from({ length: 365 }, (_, at) => String(at))
  const grow = (isFirst: boolean) =>
    chartAnimation(buildDefaultChartSpec('line'), { labels, datasets: [] }, false, isFirst)
  // Calls delay as the engine would for the last of the 365 values, whose index is 364.
  const lastBegins = (isFirst: boolean) =>
    (grow(isFirst) as { delay(at: object): number }).delay({ type: 'data', mode: 'default', dataIndex: 364 })
  // The start of the last value plus its own duration is the moment at which the whole chart
  // stands still.
  expect(lastBegins(true) + grow(true).duration).toBeLessThanOrEqual(600)
  expect(lastBegins(false)).toBe(0)
})
