/*
 * Pins the arithmetic behind the flow figures with small hand-made reports: where a dot, bar,
 * calendar day or ring segment lands, which hue it gets, and which entries are dropped or moved.
 * Two builders supply card data for the aging cases, and the other tests make their own literals.
 * Times are fixed strings or derived from a fixed moment, so the expected numbers don't drift with
 * the clock. Much of the input sits right on a limit or just beside it, so a changed comparison
 * shows up as a failure.
 */
import { expect, it } from 'vitest'
import type { AgentSwimlanesReport, AgingWipReport, CycleScatterReport } from '../../../../api/cockpit-data.ts'
import { nearestDot } from '../../../../ui/figures/DotPlot.tsx'
import { segmentAngles } from '../../../../ui/figures/SegmentRing.tsx'
import { runBars } from '../agentwork/swimlanes.ts'
import { agingPlot, stableJitter } from './aging-plot.ts'
import { calendarGridDays, entriesByDay, shiftMonth } from './calendar-days.ts'
import { cyclePlot } from './cycle-plot.ts'

const card = (id: string, ageDays: number, status = 'todo') => ({ id, title: id, projectName: 'P', status, ageDays })
/**
 * Spreads the overrides last, so a test names just what it changes. The percentiles 5 and 12 are
 * the hue limits that the first test leans on.
 */
const aging = (fields: Partial<AgingWipReport>): AgingWipReport => ({
  lanes: ['todo', 'doing', 'review'].map((status) => ({ status, count: 1 })),
  cards: [],
  p50: 5,
  p85: 12,
  sampleSize: 9,
  maxAge: 30,
  totalOpen: 4,
  breaching: 1,
  ...fields,
})

it('colours open cards by how long finished ones took, and keeps each in its lane', () => {
  // Both limits belong to the calmer side: 5 equals p50 and stays slate, 12 equals p85 and stays
  // amber, 13 is past it and turns rose.
  const ages = [5, 6, 12, 13].map((age) => card(`c${age}`, age))
  const hues = (report: AgingWipReport) => Object.fromEntries(agingPlot(report).dots.map(({ id, hue }) => [id, hue]))
  expect(hues(aging({ cards: ages }))).toEqual({ c5: 'slate', c6: 'amber', c12: 'amber', c13: 'rose' })
  // Without finished cards to compare with, the percentiles mean nothing, so even 13 days stays
  // slate.
  expect(new Set(Object.values(hues(aging({ cards: ages, sampleSize: 0 }))))).toEqual(new Set(['slate']))
  // An exact value, because the jitter must come from the id alone: a dot that moved on each
  // render couldn't be pointed at.
  expect(stableJitter('abc')).toBe(0.354)
  const { dots, axisMax } = agingPlot(aging({ cards: [card('abc', 3, 'doing')] }))
  expect(dots[0]!.top).toBeCloseTo(46.496)
  // The axis follows the report's maxAge of 30 and not the single card of 3 days: 30 * 1.04 =
  // 31.2.
  expect(axisMax).toBeCloseTo(31.2)
})

it('places finished cards by their time, without those whose time can’t be read', () => {
  const now = Date.parse('2026-03-31T00:00:00Z')
  const point = (id: string, completedAt: string, cycleDays: number) => ({
    id,
    title: id,
    projectName: 'P',
    completedAt,
    cycleDays,
  })
  // In a window of 90 days, 45 days ago lies at 50. The card of 2020 is older than the window and
  // is held at the left edge, while the unreadable date drops its card. An outlier takes strictly
  // more than p85: 10 isn't one, 11 is.
  const report: CycleScatterReport = {
    windowDays: 90,
    points: [
      point('half', new Date(now - 45 * 86_400_000).toISOString(), 10),
      point('old', '2020-01-01T00:00:00Z', 11),
      point('odd', 'never', 1),
    ],
    p50: 5,
    p85: 10,
    maxCycle: 20,
    total: 3,
    breaching: 1,
  }
  const { dots, p85y } = cyclePlot(report, now)
  expect(dots.map(({ id, left, isOutlier }) => [id, left, isOutlier])).toEqual([
    ['half', 50, false],
    ['old', 0, true],
  ])
  expect(p85y).toBeCloseTo(53.7, 1)
})

it('means the nearest dot within reach', () => {
  // On a width of 500 the dots stand at 50 and 100. From 70 the first is nearer (20 against 30),
  // from 80 the second. 136 is still within reach at a distance of 36, 137 is not.
  const dots = [10, 20].map((left) => ({ id: `${left}`, left, top: 50, hue: 'sky' as const, isMarked: false }))
  const at = (x: number) => nearestDot(dots, 500, 100, x, 50)?.id
  expect([at(70), at(80), at(136), at(137)]).toEqual(['10', '20', '20', undefined])
})

it('keeps a run that has just begun inside the frame, and short runs on top', () => {
  const report = { windowStart: '2026-03-10T00:00:00Z', windowEnd: '2026-03-12T00:00:00Z' } as AgentSwimlanesReport
  const run = (id: string, start: string, end: string | null) => ({ id, label: id, start, end, status: 'running' })
  // The open run began 30 seconds before the window ends, so its least width of 1.5 fits only if
  // the bar is moved left. The long run starts a day early and is cut at the window: left 0, and
  // one of two days gives width 50. It comes first, so the shorter bar is painted over it.
  const bars = runBars(report, [
    run('new', '2026-03-11T23:59:30Z', null),
    run('long', '2026-03-09T00:00:00Z', '2026-03-11T00:00:00Z'),
    run('odd', 'never', null),
  ])
  expect(bars.map(({ run: { id } }) => id)).toEqual(['long', 'new'])
  expect(bars.map(({ left, width }) => left + width <= 100 && width >= 1.5)).toEqual([true, true])
  expect(bars[0]).toMatchObject({ left: 0, width: 50 })
})

it('shows a month in six weeks from a Monday on, and gives a small part of a ring room', () => {
  // Index 41 is the last of 42 days. September 2025 starts on a Monday and needs no lead-in; 1
  // June 2025 is a Sunday, so that grid starts six days earlier.
  const ends = (month: string) => [calendarGridDays(month)[0], calendarGridDays(month)[41]]
  expect(ends('2025-09')).toEqual(['2025-09-01', '2025-10-12'])
  expect(ends('2025-06')).toEqual(['2025-05-26', '2025-07-06'])
  expect([shiftMonth('2026-01', -1), shiftMonth('2025-12', 1)]).toEqual(['2025-12', '2026-01'])
  // A share of one thousandth would be 0.36 of 360 degrees, too thin to see, so it's widened to
  // 1.5.
  const [, tiny] = segmentAngles([999, 1])
  expect(tiny!.end - tiny!.start).toBeCloseTo(1.5)
})

it('shows also the cards whose priority this version does not know, after the others', () => {
  // The cast lets a priority through that the type doesn't list. It stands first in the input, so
  // its last place in the result must come from the sorting.
  const due = (priority: string) => ({ id: priority, date: '2026-12-31', title: priority, priority: priority as 'low' })
  const days = entriesByDay(['soonest', 'none', 'high'].map(due))
  expect(days.get('2026-12-31')?.map(({ id }) => id)).toEqual(['high', 'none', 'soonest'])
})
