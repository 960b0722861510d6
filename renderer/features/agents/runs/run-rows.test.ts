/*
 * Pins down three pure rules of `run-rows.ts`: the limits of the step budget, which proposal a
 * step may show, and how a mission updates a run.
 */
import { expect, it } from 'vitest'
import type { AgentRun, MissionRun, ToolProposal } from '../../../api/missions.ts'
import { newsOfRun, proposalOfStep, readStepBudget } from './run-rows.ts'

// '' parses to NaN and '0' to 0, both falsy, so they give the standard 20. '-4' is truthy and is
// raised to 1 instead.
it.each([
  ['5', 5],
  ['', 20],
  ['0', 20],
  ['75', 50],
  ['-4', 1],
  ['3.7', 3],
])('reads the step budget "%s" as %i', (typed, steps) => expect(readStepBudget(typed)).toBe(steps))

const run: AgentRun = { runId: 'r1', agentUserId: 'a', objective: 'Look', status: 'awaiting_approval', steps: [] }
const asked = (id: string, fields: Partial<ToolProposal>): ToolProposal => ({
  id,
  toolId: 'create_card',
  description: '',
  status: 'pending',
  actorId: 'a',
  createdAt: '',
  ...fields,
})

it('never offers a run the question of another run', () => {
  // Each differs from a match in one respect. The last has no `missionRunId`, so only its actor
  // rules it out.
  const others = [
    asked('of another run', { missionRunId: 'r2' }),
    asked('decided', { missionRunId: 'r1', status: 'approved' }),
    asked('for another tool', { missionRunId: 'r1', toolId: 'move_card' }),
    asked('of another agent', { actorId: 'b' }),
  ]
  expect(proposalOfStep(run, 'create_card', others)).toBeUndefined()
  const own = asked('its own', { missionRunId: 'r1' })
  expect(proposalOfStep(run, 'create_card', [...others, own])).toBe(own)
})

it('says how a run stands now, once it went on', () => {
  const mission = { id: 'r1', status: 'completed', summaryText: 'Done.' } as MissionRun
  expect(newsOfRun(run, [mission])).toMatchObject({ status: 'completed', summary: 'Done.' })
  // `toBe` asks for the very same object: without a matching mission no copy is made.
  expect(newsOfRun(run, [{ ...mission, id: 'r2' }])).toBe(run)
})
