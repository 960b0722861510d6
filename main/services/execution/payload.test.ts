/*
 * Checks how the report of a resumed run is merged with the earlier one: summaries are joined,
 * subtask ids united and output variables laid over each other.
 */
import { expect, it } from 'vitest'
import type { MissionExecutionInput } from './mission-run.ts'
import { toPayload } from './payload.ts'

it('hands in both reports, with the variables that the second one leaves blank', () => {
  const mission = { id: 'm', status: 'running', project: { id: 'p', name: 'Atlas' } }
  const verification = { status: 'passed' as const, summary: '' }
  const done = { verification, remainingWork: [], resolutionStatus: 'done' as const, objectiveMet: true }
  const report = { ...done, filesChanged: [], diffSummary: '', completedChecklistItemIds: [] }
  const first = { summary: 'Built.', completedSubtaskIds: ['a'], outputVariables: { address: '/shop', pages: 2 } }
  // The blank `address` gives way to the earlier `/shop`, and `pages` 3 replaces 2. `note` has no
  // earlier value, so it stays an empty string and is not dropped.
  const second = {
    summary: 'Thanks.',
    completedSubtaskIds: ['b'],
    outputVariables: { address: '', pages: 3, note: '' },
  }
  const start = { target: { provider: 'codex' }, mission, resume: { completionPayload: { ...report, ...first } } }
  const result = { runner: 'cli', ...report, ...second }
  expect(toPayload(start as unknown as MissionExecutionInput, result, mission, '1.0.0')).toMatchObject({
    summary: 'Built.\n\nThanks.',
    completedSubtaskIds: ['a', 'b'],
    outputVariables: { address: '/shop', pages: 3, note: '' },
  })
})
