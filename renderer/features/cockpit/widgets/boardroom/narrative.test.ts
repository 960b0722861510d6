/*
 * Checks which signals the narrative gives for small dashboards, in what order, and how a sprint's
 * time is judged. The helpers build partial data over an empty dashboard and reduce each signal to
 * its priority and tone, so wording can change without breaking a test.
 */
import { expect, it } from 'vitest'
import type { CockpitMission, PilotageDashboard } from '../../../../api/pilotage-records.ts'
import { EMPTY_PILOTAGE_DASHBOARD } from '../../empty-dashboard.ts'
import { buildBoardroomNarrative, deliveryOf, BOARDROOM_EXEC_MODES, type ExecMode } from './narrative.ts'

/**
 * Fixed, so that the ages of decisions don't depend on when the tests run.
 */
const NOW = Date.parse('2026-03-10T12:00:00Z')
const missions = (...statuses: CockpitMission['status'][]) =>
  statuses.map(
    (status, at) =>
      ({
        id: `${at}`,
        objective: `M${at}`,
        status,
        assignees: [{}],
        blockedByCount: 0,
        todoCount: 0,
      }) as CockpitMission,
  )
/**
 * With ten days in all, each day is a tenth of the time: day 7 means 70 % elapsed.
 */
const sprint = (dayNumber: number) => ({ id: 's', name: 'S', dayNumber, totalDays: 10 })
/**
 * The fields replace whole entries of the empty dashboard, which is why `stats` below fills in the
 * figures that a case doesn't name.
 */
const told = (fields: Partial<PilotageDashboard>, mode: ExecMode = 'all', showsCosts = false) =>
  buildBoardroomNarrative({ ...EMPTY_PILOTAGE_DASHBOARD, ...fields }, mode, NOW, showsCosts).map(
    ({ priority, tone }) => `${priority} ${tone}`,
  )
const stats = (fields: Partial<PilotageDashboard['stats']>) => ({ ...EMPTY_PILOTAGE_DASHBOARD.stats, ...fields })
/**
 * Takes fractions of days, to test both sides of a limit: 2.4 days gives a warning, while the case
 * with 2.5 is critical.
 */
const decided = (daysAgo: number) => ({
  decisions: [
    { id: 'd', title: 'D', status: 'proposed' as const, createdAt: new Date(NOW - daysAgo * 86_400_000).toISOString() },
  ],
})

it('says what is urgent first, and nothing where there is nothing to say', () => {
  // The expected lists follow the order of the modes, so reordering that constant breaks this
  // line.
  expect(BOARDROOM_EXEC_MODES.map((mode) => told({}, mode))).toEqual([[], [], ['5 neutral'], []])
  // A sprint without missions has nothing to deliver, so that it isn't late.
  expect(told({ currentSprint: sprint(9) })).toEqual([])
  // Day 7 and day 5 have the same unfinished mission: only the elapsed time turns the warning of
  // 50 into the critical 85.
  const cases: [Partial<PilotageDashboard>, ExecMode, string[]][] = [
    [{ missions: missions('blocked', 'in_progress'), ...decided(2.5) }, 'all', ['100 critical', '90 critical']],
    [decided(2.4), 'all', ['60 warning']],
    [{ currentSprint: sprint(7), missions: missions('in_progress') }, 'all', ['85 critical', '30 positive']],
    [{ currentSprint: sprint(5), missions: missions('in_progress') }, 'all', ['50 warning', '30 positive']],
    [{ stats: stats({ healthScore: 79 }) }, 'all', ['70 warning']],
    [{ stats: stats({ totalAgentCostLast30d: 12.5 }) }, 'ceo', []],
  ]
  for (const [fields, mode, expected] of cases) expect(told(fields, mode)).toEqual(expected)
  // The same cost gave nothing in the last case above, where costs weren't to be shown.
  expect(told({ stats: stats({ totalAgentCostLast30d: 12.5 }) }, 'ceo', true)).toEqual(['40 neutral'])
})

it('judges no sprint of no days', () => {
  // Day 3 of 0 would divide by zero; the elapsed share must come out as 0.
  const dashboard = { ...EMPTY_PILOTAGE_DASHBOARD, currentSprint: { ...sprint(3), totalDays: 0 } }
  expect(deliveryOf(dashboard)).toMatchObject({ elapsed: 0, isOffTrack: false })
})
