/*
 * Pins down the health score and the sentences for cron schedules with tables of cases. The scores
 * are judged against a fixed moment, so they don't change with the day of the run.
 */
import { beforeAll, expect, it } from 'vitest'
import type { PilotageAgent } from '../../../../api/pilotage-records.ts'
import { loadTexts, text } from '../../../../core/i18n.ts'
import { agentHealthScore } from './health.ts'
import { describeCronSchedule } from './schedule.ts'

const NOW = Date.parse('2026-03-20T12:00:00Z')
const DAY_MS = 24 * 3600_000
const ago = (ms: number) => new Date(NOW - ms).toISOString()

type Changes = Partial<Omit<PilotageAgent, 'stats'>> & Partial<PilotageAgent['stats']>
/**
 * Sorts the flat changes into status, running and stats. The cast is needed because just a few
 * fields of an agent are filled in.
 */
function agent({ status = 'active', isCurrentlyRunning = false, ...stats }: Changes) {
  const standard = { reliabilityScore: 80, approvedProposals: 0, rejectedProposals: 0, lastActiveAt: ago(0) }
  return { status, isCurrentlyRunning, stats: { ...standard, ...stats } } as PilotageAgent
}

// With reliability 80 and no proposals the score is 56 + 30 = 86; being idle takes 15 and leaves
// 71. The pair at 14 days shows that the limit itself isn't idle yet, but one millisecond more is.
it.each<[Changes, number, string]>([
  [{ reliabilityScore: 100, status: 'disabled' }, 0, 'supervise'],
  [{ reliabilityScore: 100, status: 'paused', lastActiveAt: null }, 60, 'watch'],
  [{ lastActiveAt: null }, 71, 'watch'],
  [{ lastActiveAt: 'never' }, 71, 'watch'],
  [{ lastActiveAt: ago(14 * DAY_MS) }, 86, 'stable'],
  [{ lastActiveAt: ago(14 * DAY_MS + 1) }, 71, 'watch'],
  [{ lastActiveAt: null, isCurrentlyRunning: true }, 86, 'stable'],
  [{ approvedProposals: 1, rejectedProposals: 3 }, 64, 'watch'],
  [{ reliabilityScore: 10, rejectedProposals: 3, lastActiveAt: null }, 0, 'supervise'],
])('judges %j with %d', (changes, score, band) => {
  expect(agentHealthScore(agent(changes), NOW)).toEqual({ score, band })
})

// The expected sentences come from these texts, so they must be loaded before the cases run.
beforeAll(() => loadTexts('cockpit'))

it.each([
  ['*/15 * * * *', 'Every 15 minutes'],
  ['0 */2 * * *', 'Every 2 hours'],
  ['0 * * * *', 'Every hour'],
  [' 30 9  * * * ', 'Every day at 09:30'],
  ['0 8 * * 1-5', 'Monday to Friday at 08:00'],
  ['0 8 * * 1,3,7', 'Monday, Wednesday, Sunday at 08:00'],
  ['0 6 15 * *', 'Day 15 of each month at 06:00'],
])('reads %j as "%s"', (schedule, sentence) => {
  expect(describeCronSchedule(schedule, text, 'en')).toBe(sentence)
})

// Among them: a step of zero, a range other than 1-5, a set month, and a day of the month together
// with a weekday.
it.each(['5 * * * *', '*/0 * * * *', '0 8 * * 1-3', '0 6 15 * 1', '0 6 * 1 *', '61 6 * * *', '0 0 6 * * *', ''])(
  'leaves %j as it is',
  (schedule) => expect(describeCronSchedule(schedule, text, 'en')).toBe(schedule),
)
