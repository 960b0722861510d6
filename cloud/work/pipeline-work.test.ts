import { expect, it, vi } from 'vitest'
import type { PipelineStep } from '../../renderer/api/pipeline-steps.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { agents } from '../agents/agents.ts'
import { addRun, storedEvents, type PipelineRunRow } from '../pipelines/pipeline-runs.ts'
import { pipelines } from '../pipelines/pipelines.ts'
import { PEOPLE } from '../seed/ids.ts'
import { seedId } from '../seed/plan.ts'
import { playRun } from './pipeline-work.ts'

const local = testCloud()

/** A test of these steps, as it stands once nothing moves any more. */
async function play(steps: PipelineStep[], fields: Partial<PipelineRunRow> = {}) {
  const { cloud } = local.server
  const pipeline = pipelines(cloud).get(seedId(18, 1))!
  const run = addRun(cloud, pipeline, {
    launcherId: PEOPLE.ada,
    isTestRun: true,
    isDryRun: true,
    status: 'test_running',
    steps,
    testInput: { title: 'A card' },
    ...fields,
  })
  await playRun(cloud, run)
  return run
}
const outcome = ({ stepResults }: PipelineRunRow) =>
  Object.fromEntries(stepResults.map(({ stepIndex, status }) => [stepIndex, status]))
const note = (more: Partial<PipelineStep> = {}) => ({ type: 'notification', message: '', ...more }) as PipelineStep

it('takes the way that the value of a step asks for, and passes over what only the other one leads to', async () => {
  const run = await play([
    {
      type: 'agent_execution',
      objective: 'Count',
      nextSteps: [1],
      outputVariables: [{ id: 'n', name: 'parts', type: 'number', description: '', defaultValue: 7 }],
    },
    {
      type: 'condition',
      conditionSource: 'variable',
      conditionVariable: 'variables.parts',
      operator: 'lt',
      value: '5',
      onTrueSteps: [2],
      onFalseSteps: [4],
    },
    note({ nextSteps: [3] }),
    note(),
    note({ message: '{{card.title}}: {{variables.parts}} of {{variables.none}}' } as Partial<PipelineStep>),
  ])
  expect(run.status).toBe('completed')
  expect(outcome(run)).toEqual({ 0: 'completed', 1: 'completed', 2: 'skipped', 3: 'skipped', 4: 'completed' })
  expect(run.stepResults.at(-1)!.data).toMatchObject({
    message: 'A card: 7 of ',
    missingVariables: ['variables.none'],
  })
  expect(storedEvents(run).map(({ index }) => index)).toEqual(storedEvents(run).map((_, at) => at + 1))
})

it('goes round a loop as often as it says, and waits at a gate for all who lead there', async () => {
  const run = await play([
    note({ nextSteps: [1, 3] }),
    note({ nextSteps: [2] }),
    { type: 'loop', maxIterations: 3, onLoopSteps: [1], onDoneSteps: [4] },
    note({ nextSteps: [4] }),
    { type: 'approval_gate', incomingMode: 'all', onApprovedSteps: [5], onRejectedSteps: [] },
    note(),
  ])
  // Nobody answers, so the gate opens by itself.
  await vi.waitFor(() => expect(run.status).toBe('completed'))
  const count = (wanted: string) => storedEvents(run).filter(({ type }) => type === wanted).length
  expect([count('loop_iteration'), count('approval_requested'), count('approval_auto')]).toEqual([3, 1, 1])
  expect(outcome(run)[5]).toBe('completed')
})

it('ends a test with the question of an agent, or with what kept a step from its work', async () => {
  const asks = await play([{ type: 'agent_execution', objective: 'Show prices with tax?', nextSteps: [1] }, note()])
  expect(asks.status).toBe('waiting_input')
  expect(storedEvents(asks).at(-1)!.type).toBe('test_waiting_input')
  const resting = agents(local.server.cloud).find(({ status }) => status !== 'active')!
  const fails = await play([{ type: 'agent_execution', agentMode: 'explicit', agentId: resting.id, objective: 'Do' }], {
    workspaceId: resting.workspaceId,
  })
  expect(fails.status).toBe('failed')
  expect(
    storedEvents(fails)
      .map(({ type }) => type)
      .slice(-2),
  ).toEqual(['pipeline_step_failed', 'test_failed'])
})
