/*
 * Plays small pipelines on a test cloud and checks what the run has kept of them: statuses, data,
 * variables and events. Runs are tests by default, which decide their gates by themselves and
 * start no mission. With the fields of a real run, the steps of agents become missions, and a case
 * then acts as the person or the computer that the mission waits for. Such a case holds the
 * promise of the run without awaiting it, polls until the mission or proposal is there, acts, and
 * only then awaits the end.
 */
import { expect, it, vi } from 'vitest'
import type { ActionStep, OutputVariable, PipelineStep } from '../../renderer/api/pipeline-steps.ts'
import type { MissionCompletionPayload } from '../../shared/missions.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { agents } from '../agents/agents.ts'
import { runnerHosts } from '../agents/desktop-hosts.ts'
import { changeMission, missions } from '../agents/missions.ts'
import { proposals } from '../agents/proposals.ts'
import { addRun, pipelineRuns, storedEvents, type PipelineRunRow } from '../pipelines/pipeline-runs.ts'
import { pipelines } from '../pipelines/pipelines.ts'
import { placeInColumn } from '../projects/card-places.ts'
import { addCard, cards } from '../projects/cards.ts'
import { columnsOfScope, defaultScopeOf } from '../projects/projects.ts'
import { columns, scopeTasks } from '../projects/scopes.ts'
import { PEOPLE, SEED_PASSWORD } from '../seed/ids.ts'
import { PROJECTS, seedId } from '../seed/plan.ts'
import { accounts } from '../server/accounts.ts'
import { playRun } from './pipeline-work.ts'

const local = testCloud()

/** A test of these steps, as it stands once nothing moves any more. */
async function play(steps: PipelineStep[], fields: Partial<PipelineRunRow> = {}) {
  const { cloud } = local.server
  const pipeline = pipelines(cloud).get(seedId(18, 1))!
  // The fields come last, so a case can replace any of these defaults, the steps included.
  const run = addRun(cloud, pipeline, {
    launcherId: PEOPLE.ada,
    isTestRun: true,
    isDryRun: true,
    status: 'test_running',
    steps,
    testInput: { title: 'A card' },
    ...fields,
  })
  // This comes back when the run ends or has to wait. With an open gate in a test it comes back
  // before the gate is decided.
  await playRun(cloud, run)
  return run
}
/**
 * A step that was never reached has no entry here, which is different from one that was skipped.
 */
const outcome = ({ stepResults }: PipelineRunRow) =>
  Object.fromEntries(stepResults.map(({ stepIndex, status }) => [stepIndex, status]))
/**
 * The plainest step there is, used where only the way through the pipeline matters.
 */
const note = (more: Partial<PipelineStep> = {}) => ({ type: 'notification', message: '', ...more }) as PipelineStep

it('goes on only once its agent has been allowed to do what it asked for', async () => {
  const { cloud } = local.server
  const { id: agentId } = agents(cloud).find(({ slug }) => slug === 'patch')!
  const objective = 'Find the missing part'
  // Not awaited, because it settles only after the approval further down.
  const playing = play([{ type: 'agent_execution', objective, agentId, nextSteps: [1] }, note()], {
    isTestRun: false,
    isDryRun: false,
    status: 'running',
  })
  const waiting = () => missions(cloud).find((run) => run.objective === objective && run.status === 'awaiting_approval')
  await expect.poll(waiting).toBeDefined()
  const asked = proposals(cloud).find(({ missionRunId }) => missionRunId === waiting()!.id)!
  const isOver = vi.fn<() => void>()
  void playing.then(isOver)
  // Gives the run some time in which it could wrongly go on; without the wait the next line would
  // prove nothing.
  await new Promise((done) => setTimeout(done, 50))
  expect(isOver).not.toHaveBeenCalled()
  await local.as('ada')('POST', `/orgs/acme/workspaces/default/agent-runtime/proposals/${asked.id}/approve`)
  expect((await playing).status).toBe('completed')
})

/**
 * Laid over the defaults of play, so that an agent's step adds a mission instead of only telling
 * its trace.
 */
const REAL = { isTestRun: false, isDryRun: false, status: 'running' } as const

it('leaves the step of an agent on a computer to that computer, and goes on with what came of it', async () => {
  const { cloud } = local.server
  const quill = agents(cloud).find(({ slug }) => slug === 'quill')!
  // A named host makes the work local without asking whether that computer is on, so the mission
  // is queued although nobody takes it.
  const localRunner = { ...quill.localRunner!, targetMode: 'specific_host', hostId: 'atelier' } as const
  // A copy with another target, so that the seeded agent stays as it is for the other cases.
  const { id: agentId } = agents(cloud).add({ ...quill, id: undefined, localRunner })
  const objective = 'Shorten the tests'
  const variable = (name: string, type: OutputVariable['type'], defaultValue?: unknown) =>
    ({ id: name, name, type, description: '', defaultValue }) as const
  // One variable for each case: a number that is reported, a date that gets something else, and a
  // text that is not reported but has a default.
  const outputVariables = [variable('left', 'number'), variable('day', 'date'), variable('team', 'text', 'Studio')]
  const playing = play([{ type: 'agent_execution', objective, agentId, nextSteps: [1], outputVariables }, note()], REAL)
  const mission = () => missions(cloud).find((run) => run.objective === objective)
  await expect
    .poll(mission)
    .toMatchObject({ executionMode: 'local_desktop', targetHostId: 'atelier', status: 'queued' })
  // A mission knows no dates, so day is asked for as a text.
  expect(mission()!.more.outputVariableDefinitions).toMatchObject([
    { name: 'left', type: 'number' },
    { name: 'day', type: 'text' },
    { name: 'team', defaultValue: 'Studio' },
  ])
  // The day is given a sentence, as a computer may do when asked for a text.
  const completion = { outputVariables: { left: 41, day: 'Half of them' } } as unknown as MissionCompletionPayload
  const ended = { status: 'completed', resolutionStatus: 'partial', summaryText: 'Half of them', completion } as const
  // Stands in for the computer that ends its work. The step is polling the mission and goes on
  // once it sees the end.
  changeMission(cloud, mission()!.id, ended)
  // Partial work completes the step and still leaves the objective unmet; the two are told
  // separately.
  const data = { summary: { objectiveMet: false, actionsPerformed: ['Half of them'] } }
  const run = await playing
  expect(run.stepResults[0]).toMatchObject({ status: 'completed', data })
  // The sentence does not begin like YYYY-MM-DD and day has no default, so it is left out. The
  // team was not reported and falls back to Studio.
  expect(run.stepResults[0]!.data!['outputVariables']).toEqual({ left: 41, team: 'Studio' })
})

it('has any computer that is on take the work, and ends it there when somebody stops the run', async () => {
  const { cloud } = local.server
  const quill = agents(cloud).find(({ slug }) => slug === 'quill')!
  const [laptop] = runnerHosts(cloud).filter(({ workspaceId }) => workspaceId === quill.workspaceId)
  const start = (objective: string) => {
    const steps: PipelineStep[] = [{ type: 'agent_execution', objective, agentId: quill.id }]
    // The run is named after its objective so that it can be found again when it is to be
    // cancelled.
    return play(steps, { ...REAL, name: objective })
  }
  const missionOf = (objective: string) => missions(cloud).find((run) => run.objective === objective)
  // No computer has been heard of lately, so the cloud plays the work itself and the run comes to
  // its end without help.
  await start('Nobody is there')
  expect(missionOf('Nobody is there')).toMatchObject({ executionMode: 'cloud', status: 'completed' })
  // It has told long ago what it can do, and still asks for work.
  const lastSeenAt = '2026-01-01T00:00:00.000Z'
  // A second computer like the first but with an id of its own, which the header of the request
  // below repeats.
  runnerHosts(cloud).add({ ...laptop!, id: undefined, desktopHostId: 'mine', lastSeenAt })
  const account = { email: 'ada@acme.test', password: SEED_PASSWORD }
  const token = (await local.as()('POST', '/auth/login', account)).body.access_token
  const headers = { authorization: `Bearer ${token}`, 'x-quillon-desktop-host-id': 'mine' }
  // Asks for work as that computer would. It has to come before the next run, which looks for a
  // computer when its step begins.
  await fetch(`${local.server.url}/orgs/acme/workspaces/default/agent-runtime/local/missions`, { headers })
  const playing = start('Tidy up')
  // No host is named: the work is local because some computer is on, and whichever asks first may
  // take it.
  await expect.poll(() => missionOf('Tidy up')).toMatchObject({ executionMode: 'local_desktop', targetHostId: null })
  const { id } = pipelineRuns(cloud).find(({ name }) => name === 'Tidy up')!
  // Stopping the run ends the wait inside the agent's step, which then cancels the mission that is
  // still open. That is why both are checked.
  await local.as('ada')('POST', `/pipeline-runs/${id}/cancel`)
  expect((await playing).status).toBe('cancelled')
  expect(missionOf('Tidy up')!.status).toBe('cancelled')
})

it('asks people how to go on once the computer that works on a step is not heard of any more', async () => {
  const { cloud } = local.server
  const quill = agents(cloud).find(({ slug }) => slug === 'quill')!
  const localRunner = { ...quill.localRunner!, targetMode: 'specific_host', hostId: 'attic' } as const
  const { id: agentId } = agents(cloud).add({ ...quill, id: undefined, localRunner })
  const playing = play([{ type: 'agent_execution', objective: 'Sweep', agentId }], REAL)
  const mission = () => missions(cloud).find((run) => run.objective === 'Sweep')
  await expect.poll(mission).toBeDefined()
  // The computer took the work and was last seen long ago. The waiting step itself expires such
  // work, so no other request is needed here.
  changeMission(cloud, mission()!.id, { status: 'running', hostId: 'attic', hostSeenAt: '2026-01-01T00:00:00.000Z' })
  const { status, stepResults } = await playing
  // The failure of an agent's mission leaves the run waiting for recovery and not failed, since a
  // person may have the step taken again.
  expect([status, stepResults[0]!.error]).toEqual(['waiting_recovery', expect.stringContaining('no longer heard of')])
})

it('does not call an objective met whose document was refused', async () => {
  const { cloud } = local.server
  const { id: agentId } = agents(cloud).find(({ slug }) => slug === 'patch')!
  const playing = play([{ type: 'agent_execution', objective: 'Write it all down', agentId }], REAL)
  // Only a pending proposal counts, and it is known by the objective in its title.
  const asked = () =>
    proposals(cloud).find(({ input, status }) => {
      return status === 'pending' && String(input?.['title']).includes('Write it all down')
    })
  await expect.poll(asked).toBeDefined()
  await local.as('ada')('POST', `/orgs/acme/workspaces/default/agent-runtime/proposals/${asked()!.id}/reject`)
  const data = { resolutionStatus: 'partial', summary: { objectiveMet: false } }
  // The mission does end after the refusal, but only partially, and the summary has to say the
  // same.
  expect((await playing).stepResults[0]).toMatchObject({ data })
})

// The agent keeps the default 7 for parts. 7 is not below 5, so the condition leads to step 4.
// Step 2 is passed over, and step 3 with it, because only step 2 leads there.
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
  // The title comes from the test input, as the run has no card. The unknown name leaves an empty
  // place in the text and is listed apart.
  expect(run.stepResults.at(-1)!.data).toMatchObject({
    message: 'A card: 7 of ',
    missingVariables: ['variables.none'],
  })
  // Events are numbered from 1 without a gap.
  expect(storedEvents(run).map(({ index }) => index)).toEqual(storedEvents(run).map((_, at) => at + 1))
})

// Step 3 reaches the gate early, but the gate waits for all, and the loop in step 2 can still lead
// there. Only its third round does, so the approval is asked for once and not once a round.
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
  // Counts events and not results, because a step that is taken again keeps only its last result.
  const count = (wanted: string) => storedEvents(run).filter(({ type }) => type === wanted).length
  expect([count('loop_iteration'), count('approval_requested'), count('approval_auto')]).toEqual([3, 1, 1])
  expect(outcome(run)[5]).toBe('completed')
})

it('ends a test with the question of an agent, or with what kept a step from its work', async () => {
  // The question mark at the end makes the objective a question for people, so step 1 is never
  // taken.
  const asks = await play([{ type: 'agent_execution', objective: 'Show prices with tax?', nextSteps: [1] }, note()])
  expect(asks.status).toBe('waiting_input')
  expect(storedEvents(asks).at(-1)!.type).toBe('test_waiting_input')
  const resting = agents(local.server.cloud).find(({ status }) => status !== 'active')!
  // The run has to be in the agent's own workspace. Otherwise the agent would not be found and an
  // active one could take its place.
  const fails = await play([{ type: 'agent_execution', agentMode: 'explicit', agentId: resting.id, objective: 'Do' }], {
    workspaceId: resting.workspaceId,
  })
  // An agent that is not active is no failed mission, so the run fails outright and does not wait
  // for recovery.
  expect(fails.status).toBe('failed')
  expect(
    storedEvents(fails)
      .map(({ type }) => type)
      .slice(-2),
  ).toEqual(['pipeline_step_failed', 'test_failed'])
})

/** What a step did to a card of a board whose columns stand for nothing, as the AI makes them. */
async function actOn(step: Partial<ActionStep>) {
  const { cloud } = local.server
  const projectId = PROJECTS.refonte.id
  const scope = defaultScopeOf(cloud, projectId)!
  const [first, second, ...others] = columnsOfScope(cloud, scope.id)
  // Without a progress status the columns can't say what they stand for, so an intent such as done
  // has to be met in another way.
  for (const { id } of [first!, second!, ...others]) columns(cloud).change(id, { progressStatusId: null })
  const card = addCard(cloud, { projectId, title: 'A card', creatorId: PEOPLE.ada, assigneeIds: [PEOPLE.lea] })
  placeInColumn(cloud, card, first!.id)
  // No dry run, so the card is really changed, while the run itself stays a test.
  const run = await play([{ type: 'action', ...step }], { isDryRun: false, cardId: card.id, projectId })
  // Looked up when called, so it tells where a card is after the run, also one that the run has
  // made.
  const placeOf = (id: unknown) => scopeTasks(cloud).find(({ taskId }) => taskId === id)?.columnId
  return {
    data: run.stepResults[0]!.data!,
    card: cards(cloud).get(card.id)!,
    placeOf,
    first,
    second,
    last: others.at(-1),
  }
}

it('moves a card where the work on the board has come that far, and says when there is no such column', async () => {
  // With nothing else to go by, done is the last column and work in progress the second. The
  // card's status follows, though no column carries one.
  const done = await actOn({ actionType: 'move_card', targetColumnIntent: 'done' })
  expect(done.placeOf(done.card.id)).toBe(done.last!.id)
  expect([done.card.status, done.data['actionStatus']]).toEqual(['done', 'moved'])
  const begun = await actOn({ actionType: 'move_card', targetColumnIntent: 'in_progress' })
  expect(begun.placeOf(begun.card.id)).toBe(begun.second!.id)
  // An unknown name leaves the card in the first column, and the step gives a reason instead of
  // failing.
  const nowhere = await actOn({ actionType: 'move_card', targetColumnName: 'Elsewhere' })
  expect(nowhere.placeOf(nowhere.card.id)).toBe(nowhere.first!.id)
  expect(nowhere.data).toMatchObject({ actionStatus: 'skipped', reason: expect.any(String) })
})

it('assigns by address, and takes nobody off the card for people who can’t be found', async () => {
  const assign = { actionType: 'assign_card', assignmentMode: 'replace' } as const
  const { email } = accounts(local.server.cloud).get(PEOPLE.marc)!
  // One address is unknown and the other in capitals: the known one still matches and replaces
  // Lea, and the unknown one is reported.
  const found = await actOn({ ...assign, assigneeEmailsTemplate: `nobody@example.com, ${email.toUpperCase()}` })
  expect(found.card.assigneeIds).toEqual([PEOPLE.marc])
  expect(found.data).toMatchObject({
    resolvedAssigneeUserIds: [PEOPLE.marc],
    missingAssignees: ['nobody@example.com'],
  })
  // Replacing with nobody would empty the card. With no address found the step is skipped and Lea
  // stays.
  const missed = await actOn({ ...assign, assigneeEmailsTemplate: 'nobody@example.com' })
  expect([missed.card.assigneeIds, missed.data['actionStatus']]).toEqual([[PEOPLE.lea], 'skipped'])
})

it('makes a card where the step says, as important as it says', async () => {
  const step = {
    actionType: 'create_card',
    cardTitle: 'New',
    cardPriority: 'High',
    targetColumnIntent: 'done',
  } as const
  const { data, placeOf, last } = await actOn(step)
  // The step says High and the card keeps high, so the spelling of a step does not reach the card.
  expect(cards(local.server.cloud).get(data['createdCardId'] as string)).toMatchObject({ priority: 'high' })
  expect(placeOf(data['createdCardId'])).toBe(last!.id)
})
