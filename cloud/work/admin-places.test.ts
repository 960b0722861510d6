/*
 * Asks the admin addresses of a seeded cloud, as one person, for growth, users, AI activity and
 * costs. The tests mostly hold two answers against each other instead of fixed figures, so they
 * notice when a list and its summary count differently. They only read, and share one cloud.
 */
import { expect, it } from 'vitest'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { PEOPLE, WORKSPACE } from '../seed/ids.ts'

const local = testCloud()
const ada = local.as('ada')

interface Count {
  date: string
  count: number
}

it('sums up growth as the period asks', async () => {
  const range = 'from=2026-01-01T00:00:00.000Z&to=2026-03-31T00:00:00.000Z'
  const [day, week, month] = await Promise.all(
    ['day', 'week', 'month'].map(
      async (period) =>
        (await ada('GET', `/admin/stats/growth?period=${period}&${range}`)).body.signups as [Count, ...Count[]],
    ),
  )
  // The end, midnight of 31 March, is not counted: 31 + 28 + 30 = 89 days. 1 January 2026 is a
  // Thursday, so calendar weeks are cut at both ends and make 14, where plain runs of seven days
  // would make 13.
  expect([day!.length, week!.length, month!.length]).toEqual([89, 14, 3])
  const sum = (counts: Count[]) => counts.reduce((total, { count }) => total + count, 0)
  // One sum in the set means that no signup is lost or counted twice when days become weeks or
  // months.
  expect(new Set([day!, week!, month!].map(sum)).size).toBe(1)
})

it('leads from what somebody works on to its organization', async () => {
  const { projects, recentActivity } = (await ada('GET', `/admin/users/${PEOPLE.marc}`)).body
  const withoutPlace = ({ organizationId }: { organizationId?: string }) => !organizationId
  // The product of && is 0 when either list is empty, which would leave the next check with too
  // little to look at.
  expect(projects.length && recentActivity.length).toBeGreaterThan(0)
  expect([...projects, ...recentActivity].filter(withoutPlace)).toEqual([])
})

it('keeps what went in and came out of everything that the AI did', async () => {
  const log = async (filters: string) =>
    (await ada('GET', `/admin/workspaces/${WORKSPACE}/ai-activity?days=90&${filters}`)).body
  for (const kind of ['call', 'tool', 'mission', 'reply']) {
    const { data } = await log(`kind=${kind}`)
    const detail = await ada('GET', `/admin/workspaces/${WORKSPACE}/ai-activity/${kind}/${data[0].id}`)
    // The kind stands on both sides only so that a failure names it.
    expect([kind, detail.status, detail.body.contentAvailable && 'result' in detail.body]).toEqual([
      kind,
      200,
      // The newest call is the review of a run, of which only the figures are kept.
      data[0].label !== 'review',
    ])
  }
  const { data, summary } = await log('kind=tool&outcome=issues')
  expect(data.length).toBe(summary.toolErrors)
  // Comparing sets also fails on an empty list, so at least one failed tool call must be there.
  expect(new Set(data.map(({ status }: { status: string }) => status))).toEqual(new Set(['execution_error']))
})

it('finds the workspace in which agents fail', async () => {
  const { data } = (await ada('GET', '/admin/workspaces?health=at_risk')).body
  // The whole list is compared, so a second workspace at risk would fail as well.
  expect(data.map(({ name }: { name: string }) => name)).toEqual(['Brightwater Clinic'])
  expect((await ada('GET', '/admin/stats')).body.atRiskOrgs).toBe(1)
})

it('says the same of a workspace’s costs wherever it is asked', async () => {
  const { data } = (await ada('GET', '/admin/workspaces')).body
  const { aiCostLast30Days } = data.find(({ id }: { id: string }) => id === WORKSPACE)
  const { summary } = (await ada('GET', `/admin/workspaces/${WORKSPACE}/ai-activity?days=30`)).body
  // Both sides cover 30 days. They are sums of fractions, so they may differ in the last digits.
  expect(aiCostLast30Days).toBeCloseTo(summary.cost)
})
