/*
 * Checks through the API of a test cloud that the cockpit widgets and the project portfolio agree
 * on their counts, and that finishing one card changes them together.
 */
import { expect, it } from 'vitest'
import type {
  AgingWipReport,
  CalendarReport,
  CycleScatterReport,
  DueDateLoadReport,
  ThroughputReport,
} from '../../renderer/api/cockpit-data.ts'
import type { ProjectPortfolio } from '../../renderer/api/projects.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { CARDS } from '../seed/plan.ts'

const WS = '/orgs/acme/workspaces/default'
const local = testCloud()
const ada = local.as('ada')

/**
 * Reads all reports at once, so that one call before and one after the change can be compared.
 */
const figures = async () => {
  const read = async <Report>(name: string): Promise<Report> => (await ada('GET', `${WS}/${name}`)).body
  const [portfolio, calendar, load, aging, throughput, scatter] = await Promise.all([
    read<ProjectPortfolio>('projects/portfolio'),
    read<CalendarReport>('cockpit/views/calendar'),
    read<DueDateLoadReport>('cockpit/views/due-date-load?days=90'),
    read<AgingWipReport>('cockpit/views/aging-wip'),
    read<ThroughputReport>('cockpit/views/throughput'),
    read<CycleScatterReport>('cockpit/views/cycle-scatter?days=84'),
  ])
  // The portfolio counts by project; its sum is what the widgets have to match.
  const overdue = portfolio.projects.reduce((sum, { overdueCount }) => sum + overdueCount, 0)
  return { overdue, calendar, load, aging, throughput, scatter }
}

it('counts the same cards for every widget, and follows a card that ends', async () => {
  const before = await figures()
  // Without an overdue card the next comparison would also hold for zeros.
  expect(before.overdue).toBeGreaterThan(0)
  expect([before.calendar.overdue, before.load.overdue]).toEqual([before.overdue, before.overdue])
  // Each open card has to stand in exactly one lane.
  expect(before.aging.lanes.reduce((sum, { count }) => sum + count, 0)).toBe(before.aging.totalOpen)
  expect(before.throughput.totalCompleted).toBeGreaterThan(30)

  // This card has to be open at first, or the total would not drop by one.
  const { id, project } = CARDS.search
  await ada('PATCH', `${WS}/projects/${project.id}/cards/${id}`, { status: 'done' })
  const after = await figures()
  expect(after.aging.totalOpen).toBe(before.aging.totalOpen - 1)
  expect(after.throughput.weeks.at(-1)!.completed).toBe(before.throughput.weeks.at(-1)!.completed + 1)
  // Points are sorted by their end, so the card just finished comes last.
  expect(after.scatter.points.at(-1)).toMatchObject({ id, projectName: project.name })
})
