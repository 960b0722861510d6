import { expect, it } from 'vitest'
import type { MissionRun, ToolProposal } from '../../../api/missions.ts'
import type { AiTask } from '../../../contexts/ai-tasks/task.ts'
import { activityRows, formatRunDuration, isPossiblyInterrupted, remainingTasks, unlinkedProposals } from './rows.ts'

const NOW = Date.parse('2026-03-01T12:00:00.000Z')
const ago = (seconds: number) => new Date(NOW - seconds * 1000).toISOString()
const run = (id: string, fields: Partial<MissionRun> = {}): MissionRun => ({
  id,
  agentUserId: 'agent',
  status: 'completed',
  objective: id,
  createdAt: ago(60),
  updatedAt: ago(60),
  ...fields,
})
const task = (id: string, fields: Partial<AiTask> = {}): AiTask => ({
  id,
  type: 'mission',
  status: 'running',
  progress: 10,
  orgSlug: 'acme',
  wsSlug: 'default',
  entityId: id,
  eventIndex: 0,
  updatedAt: ago(60),
  ...fields,
})
const idsOf = (rows: { id: string }[]) => rows.map(({ id }) => id)

it('lists runs and tasks together, each thing once', () => {
  const runs = [run('b'), run('a'), run('new', { updatedAt: ago(1) }), run('undated', { createdAt: '', updatedAt: '' })]
  const tasks = [
    task('a'),
    task('c'),
    task('handed over', { detailPath: '/pipelines/1' }),
    task('pipeline', { type: 'pipeline', detailPath: '/pipelines/1' }),
  ]
  const remaining = remainingTasks(tasks, runs)
  expect(idsOf(remaining)).toEqual(['c', 'pipeline'])
  expect(idsOf(activityRows(runs, remaining, 'all'))).toEqual(['new', 'a', 'b', 'c', 'pipeline', 'undated'])
})

it('filters by how a run ended, and tasks by what that means for them', () => {
  const runs = [run('spent', { status: 'budget_exhausted' }), run('partly', { resolutionStatus: 'partial' })]
  const tasks = [
    task('stopped', { status: 'error', terminalState: 'cancelled' }),
    task('broken', { status: 'error' }),
    task('done', { status: 'complete', terminalState: 'cancelled' }),
  ]
  const shown = (filter: Parameters<typeof activityRows>[2]) => idsOf(activityRows(runs, tasks, filter))
  expect(shown('failed')).toEqual(['broken', 'spent'])
  expect(shown('completed')).toEqual(['done', 'partly'])
  expect(shown('cancelled')).toEqual(['stopped'])
  expect(shown('awaiting_approval')).toEqual([])
})

it.each([
  [59, '59s'],
  [61, '1m 1s'],
  [3600, '1h 0m'],
  [4520, '1h 15m'],
])('says how long %i seconds are', (seconds, said) =>
  expect(formatRunDuration(run('run', { status: 'running', createdAt: ago(seconds) }), NOW)).toBe(said),
)

it('warns of a run that has been silent for half an hour', () => {
  const silent = (minutes: number, status: MissionRun['status'] = 'running') =>
    isPossiblyInterrupted(run('run', { status, updatedAt: ago(minutes * 60) }), NOW)
  expect([silent(31), silent(29), silent(90, 'queued')]).toEqual([true, false, false])
})

it('keeps the proposals that no listed run shows', () => {
  const asked = ['a', 'gone', null].map((missionRunId) => ({ id: String(missionRunId), missionRunId }) as ToolProposal)
  expect(idsOf(unlinkedProposals(asked, [run('a')]))).toEqual(['gone', 'null'])
})
