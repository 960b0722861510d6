/*
 * Pins down three pure functions of the catalogue: how a filter becomes a query, which inputs only
 * a card can answer, and how far a run has come. The fixtures hold just the fields these functions
 * read, hence the casts through unknown.
 */
import { expect, it } from 'vitest'
import type { PipelineRun, PipelineStepResult } from '../../../api/pipeline-runs.ts'
import type { PipelineStartConfig } from '../../../api/pipeline-steps.ts'
import type { Pipeline } from '../../../api/pipelines.ts'
import { listQuery, missingRequiredInputs, NO_FILTER, runProgress } from './catalogue.ts'

it('asks for the workflows of one place, or of one kind of place', () => {
  // Both ids are set on purpose: the level decides which one counts, and "all" ignores both.
  // Without an id the level itself is sent as the mode.
  const chosen = { ...NO_FILTER, projectId: 'p', scopeId: 's' }
  expect([
    listQuery(chosen),
    listQuery({ ...chosen, level: 'projects' }),
    listQuery({ ...chosen, level: 'scopes', dedicatedOnly: true }),
    listQuery({ ...NO_FILTER, level: 'projects' }),
    listQuery({ ...chosen, level: 'workspace' }),
  ]).toEqual([
    {},
    { projectId: 'p' },
    { scopeId: 's', dedicatedOnly: true },
    { mode: 'projects' },
    { mode: 'workspace' },
  ])
})

it('needs a card for what has no answer of its own; no and nought are answers', () => {
  const input = (id: string, more: object) => ({ id, name: id, type: 'text', required: true, ...more })
  const startConfig = {
    inputs: [
      input('agent', { type: 'agent', defaultAgentId: 'a' }),
      input('empty', { defaultValue: '  ' }),
      input('absent', {}),
      input('optional', { required: false }),
      input('no', { type: 'boolean', defaultValue: false }),
      input('nought', { type: 'number', defaultValue: 0 }),
    ],
  } as unknown as PipelineStartConfig
  // The agent input is listed despite its defaultAgentId, and two spaces count as no answer
  // because text is trimmed. False and 0 pass, which a plain truthiness check would get wrong.
  expect(missingRequiredInputs({ startConfig }).map(({ id }) => id)).toEqual(['agent', 'empty', 'absent'])
  expect(missingRequiredInputs({})).toEqual([])
})

it('counts each step of a run once, however often it was repeated and whatever the workflow is today', () => {
  const results = (...said: [number, string][]) =>
    said.map(([stepIndex, status]): PipelineStepResult => ({ stepIndex, status, type: 'action' }))
  // The last result of a step wins: step 1 failed, then completed, so it counts as done. Step 9
  // lies outside the four steps and is dropped. That leaves 0 and 1 completed and 2 skipped: 3 of
  // 4, or 75 percent.
  const run = {
    pipeline: { name: '' },
    definitionSnapshot: { steps: [{}, {}, {}, {}] },
    stepResults: results(
      [0, 'completed'],
      [1, 'failed'],
      [0, 'completed'],
      [1, 'completed'],
      [2, 'skipped'],
      [9, 'completed'],
    ),
  } as unknown as PipelineRun
  // Only one step today, against four in the snapshot: a total of 4 proves that the run's own
  // steps are used.
  const pipeline = { steps: [{}] } as unknown as Pipeline
  expect(runProgress(run, pipeline)).toMatchObject({ total: 4, done: 3, skipped: 1, percent: 75 })
})
