/*
 * Sows a pipeline that uses many kinds of steps, together with runs that stopped at different
 * points: a test that waits for an answer, a test that went through, and a run that waits at a
 * gate. Events are first written to the log of a run and then given times one second apart. The
 * agents' words are generated by traceOf and also added to the results of earlier runs. The large
 * seed builds on the pipeline of the first place and therefore has to come after the default one.
 */
import type { PipelineStep } from '../../renderer/api/pipeline-steps.ts'
import { DEFAULT_PIPELINE_DEFINITION } from '../../renderer/api/pipeline-steps.ts'
import { agents } from '../agents/agents.ts'
import { addRun, pipelineRuns, say as tell, type PipelineRunRow } from '../pipelines/pipeline-runs.ts'
import { pipelines, type PipelineRow } from '../pipelines/pipelines.ts'
import type { Cloud } from '../server/cloud.ts'
import type { Seed } from '../server/seeds.ts'
import { sayIn } from '../server/words.ts'
import { traceOf } from '../work/pipeline-agents.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES, seedId, type SeedPlace } from './plan.ts'

type Say = (en: string, fr: string) => string
/**
 * Turns a row and a column into canvas coordinates: row 2, column 1 lies at x 600, y 350. Column 1
 * holds the side branches.
 */
const at = (row: number, column = 0) => ({ x: 300 + column * 300, y: 50 + row * 150 })

/** Every way in which a step can end: which of them is taken depends on what people answer at the two gates. */
function answerSteps({ workspaceId }: SeedPlace, say: Say, cloud: Cloud): PipelineStep[] {
  // May find nobody. The last step then falls back to the assigned agent instead of naming one
  // that isn't active.
  const resting = agents(cloud).find((agent) => agent.workspaceId === workspaceId && agent.status !== 'active')
  // Steps point to each other by their position in this array, so inserting one means renumbering
  // the targets. The main path is 0, 1, 2, 3, with the loop going back to 2 before it moves on to
  // the gates at 5 and 6. Step 4 is the way around the loop when one answer is enough, and 9 and
  // 10 follow a rejection. A target of -1 is no position and stands where a branch has no next
  // step. The runs below rely on this numbering too.
  return [
    {
      type: 'agent_execution',
      label: say('Read the question', 'Lire la question'),
      objective: say('Say how many answers {{card.title}} needs.', 'Dis combien de réponses {{card.title}} demande.'),
      agentMode: 'assigned_agent',
      outputVariables: [
        { id: 'answers', name: 'answers', type: 'number', description: say('How many', 'Combien') },
        { id: 'tone', name: 'tone', type: 'text', description: say('The tone', 'Le ton'), defaultValue: 'friendly' },
      ],
      nextSteps: [1],
      position: at(0),
      _isStartTarget: true,
    },
    {
      type: 'condition',
      label: say('More than one answer?', 'Plus d’une réponse ?'),
      conditionSource: 'variable',
      conditionVariable: 'variables.answers',
      operator: 'gt',
      value: '1',
      onTrueSteps: [2],
      onFalseSteps: [4],
      position: at(1),
    },
    {
      type: 'agent_execution',
      label: say('Write an answer', 'Écrire une réponse'),
      objective: say('Answer in a {{variables.tone}} tone.', 'Réponds sur un ton {{variables.tone}}.'),
      agentMode: 'assigned_agent',
      useContextFromPreviousStep: true,
      nextSteps: [3],
      position: at(2),
    },
    {
      type: 'loop',
      label: say('Twice', 'Deux fois'),
      maxIterations: 2,
      onLoopSteps: [2],
      onDoneSteps: [5],
      position: at(3),
    },
    {
      type: 'notification',
      label: say('One answer is enough', 'Une réponse suffit'),
      channels: ['in_app'],
      severity: 'info',
      message: say('{{card.title}} is simple.', '{{card.title}} est simple.'),
      nextSteps: [5],
      position: at(2, 1),
    },
    {
      type: 'approval_gate',
      label: say('Is it right?', 'Est-ce juste ?'),
      message: say('Please read the answers to {{card.title}}.', 'Merci de lire les réponses à {{card.title}}.'),
      approverIds: [PEOPLE.ada, PEOPLE.lea],
      onApprovedSteps: [6],
      onRejectedSteps: [9],
      position: at(4),
    },
    {
      type: 'approval_gate',
      label: say('May it be sent?', 'Peut-on l’envoyer ?'),
      message: say('The answers go to a customer.', 'Les réponses partent chez un client.'),
      approverIds: [PEOPLE.ada, PEOPLE.lea],
      onApprovedSteps: [7],
      onRejectedSteps: [10],
      position: at(5),
    },
    {
      type: 'action',
      label: say('Move to Done', 'Passer à Terminé'),
      actionType: 'move_card',
      targetColumnIntent: 'done',
      nextSteps: [8],
      position: at(6),
    },
    {
      type: 'notification',
      label: say('Write to the customer', 'Écrire au client'),
      channels: ['in_app', 'email'],
      severity: 'success',
      message: say('{{card.title}} is answered.', '{{card.title}} a sa réponse.'),
      emailSubject: say('Your question', 'Ta question'),
      nextSteps: [-1],
      position: at(7),
    },
    {
      type: 'agent_execution',
      label: say('Ask what is wrong', 'Demander ce qui ne va pas'),
      objective: say('Which of the answers is wrong?', 'Laquelle des réponses est fausse ?'),
      agentMode: 'assigned_agent',
      nextSteps: [-1],
      position: at(5, 1),
    },
    {
      type: 'agent_execution',
      label: say('Have it written anew', 'Faire réécrire'),
      objective: say('Write the answers anew.', 'Réécris les réponses.'),
      ...(resting ? { agentMode: 'explicit', agentId: resting.id } : { agentMode: 'assigned_agent' }),
      nextSteps: [-1],
      position: at(6, 1),
    },
  ]
}

/** A second passes between two events. */
function tellAll(run: PipelineRunRow, events: readonly (readonly [string, Record<string, unknown>, number?])[]) {
  const begun = Date.parse(run.startedAt)
  // All events have to be in the log before the next loop, which dates them by their place in it.
  for (const [type, data, step] of events) tell(run, type, data, step)
  // Sets the time inside the data of each event: the first gets the start of the run, the fourth
  // three seconds more.
  for (const [place, { data }] of run.log.events.entries())
    Object.assign(data as object, { timestamp: new Date(begun + place * 1000).toISOString() })
  // Equals the time of the last event: five events end the run four seconds after its start.
  // Callers read this value afterwards.
  run.completedAt = new Date(begun + (run.log.events.length - 1) * 1000).toISOString()
  run.log.end()
}

const agentFor = (cloud: Cloud, { workspaceId }: SeedPlace) =>
  agents(cloud).find((agent) => agent.workspaceId === workspaceId && agent.status === 'active' && !agent.isSystem)!

/** What a test of the first step says, up to the question with which it may end. */
function addTest(cloud: Cloud, place: SeedPlace, pipeline: PipelineRow, number: number, question?: string) {
  const { language } = place
  const title = place.cards.search.title
  const agent = agentFor(cloud, place)
  // French runs add 100 to the number, so tests 41 and 42 become 141 and 142 there. A given
  // question makes this a waiting run of two days ago, otherwise it is a completed one of
  // yesterday.
  const run = addRun(cloud, pipeline, {
    id: seedId(19, number + (language === 'fr' ? 100 : 0)),
    launcherId: PEOPLE.ada,
    isTestRun: true,
    isDryRun: true,
    queue: [],
    status: question ? 'waiting_input' : 'completed',
    startedAt: daysFromNow(question ? -2 : -1, 11),
    testInput: { title, description: '', status: 'open', priority: 'medium', _dryRun: true },
  })
  const first = run.steps[0]!
  // Not each kind of step has an objective, hence the cast and the empty default.
  const { objective = '' } = first as { objective?: string }
  // The agent speaks about the question if there is one, otherwise about the objective with the
  // card's title filled in. The replacement covers the first occurrence, and the objective of step
  // 0 has just one.
  const spoken = traceOf(language, agent, question ?? objective.replace('{{card.title}}', title), true)
  // A question means that the objective wasn't met: confidence drops to medium and the question is
  // listed as open.
  const summary = {
    objectiveMet: !question,
    confidence: question ? 'medium' : 'high',
    signals: [],
    actionsPerformed: [title],
    openQuestions: question ? [question] : [],
  }
  // Variables exist just in the completed case. The tone equals its default and is therefore
  // listed as defaulted, while the 3 answers are what the agent found.
  const data = {
    agentId: agent.id,
    agent: { name: agent.name },
    agentRunStatus: 'completed',
    summary,
    ...(!question && {
      outputVariables: { answers: 3, tone: 'friendly' },
      outputVariableDefinitions: [
        { name: 'answers', type: 'number' },
        { name: 'tone', type: 'text', defaultValue: 'friendly' },
      ],
      defaultedOutputVariables: ['tone'],
    }),
  }
  // Both outcomes share this beginning. The third entry of an event is the index of its step;
  // test_started has none because it concerns the whole run.
  const begun = [
    ['test_started', { testInput: run.testInput }],
    ['pipeline_step_executing', { description: first.label, incomingMode: 'any' }, 0],
    ...spoken.map(([type, said]) => [type, said, 0] as const),
    ['agent_review', { summary: title, review: summary, status: 'completed', stepsExecuted: 2 }, 0],
  ] as const
  // Follows from the variables above: 3 is greater than 1, so the condition holds and step 4, the
  // false branch, is reported as skipped by step 1.
  const condition = { field: 'variables.answers', fieldValue: '3', operator: 'gt', expectedValue: '1' }
  tellAll(
    run,
    question
      ? [
          ...begun,
          ['pipeline_step_waiting_input', { reason: question, data }, 0],
          ['test_waiting_input', { reason: question, stepIndex: 0 }],
        ]
      : [
          ...begun,
          ['pipeline_step_completed', { description: first.label, durationMs: 9000, data }, 0],
          ['pipeline_step_executing', { description: run.steps[1]!.label }, 1],
          ['condition_evaluated', { ...condition, conditionSource: 'variable', conditionMet: true }, 1],
          ['pipeline_step_completed', { description: run.steps[1]!.label, durationMs: 700, data: condition }, 1],
          ['pipeline_step_skipped', { cancelledBy: [1], incomingMode: 'any' }, 4],
          ['test_completed', { totalSteps: run.steps.length, dagState: run.dagState }],
        ],
  )
  // Read after tellAll, which is what sets the end of the run.
  const [startedAt, completedAt] = [run.startedAt, run.completedAt!]
  const status = question ? 'waiting_input' : 'completed'
  // Just the first step gets a stored result; the condition appears in the log alone. Its status
  // repeats that of the run.
  run.stepResults = [{ stepIndex: 0, type: first.type, status, startedAt, completedAt, data }]
  // Marks step 0 as the one that waits, in line with the stepIndex of the waiting event.
  if (question) run.dagState.waitingInputStepIndices = [0]
}

/** What the agents of earlier runs said, as far as the cloud has kept it. */
function addTraces(cloud: Cloud, place: SeedPlace) {
  const agent = agentFor(cloud, place)
  // Tests are left out, and so are runs whose retention has compacted them. A run without any
  // retention entry counts as kept.
  const kept = pipelineRuns(cloud).filter(
    (run) => run.workspaceId === place.workspaceId && !run.isTestRun && run.retention?.status !== 'compacted',
  )
  // A result without a start of its own takes that of the run, so its trace can be dated.
  for (const run of kept)
    for (const { type, startedAt = run.startedAt, stepIndex, data } of run.stepResults) {
      // The trace is written into the data of the result, so one without data has no room for it.
      // Conditions, loops and gates have no agent that could have spoken.
      if (type !== 'agent_execution' || !data) continue
      const begun = Date.parse(startedAt)
      // The label of the step serves as the subject here, or an empty text if the run no longer
      // has a step at that index.
      const spoken = traceOf(place.language, agent, run.steps[stepIndex]?.label ?? '', false)
      // Changes the stored result in place. Remarks lie one second apart, counted from the start
      // of the step.
      data['agentTrace'] = spoken.map(([event, said], second) => ({
        type: event,
        timestamp: new Date(begun + second * 1000).toISOString(),
        data: said,
      }))
    }
}

const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    const say = sayIn(place.language)
    const isFrench = place.language === 'fr'
    // The large seed looks this pipeline up by the id with number 11, so the two have to change
    // together.
    const pipeline = pipelines(cloud).add({
      id: seedId(18, isFrench ? 111 : 11),
      workspaceId: place.workspaceId,
      name: say('Answer a customer', 'Répondre à un client'),
      description: say('Two people read it before it is sent.', 'Deux personnes la lisent avant l’envoi.'),
      steps: answerSteps(place, say, cloud),
      startConfig: DEFAULT_PIPELINE_DEFINITION,
      enabled: true,
      availabilityMode: 'workspace',
      projectIds: [],
      scopeIds: [],
      updatedAt: daysFromNow(-6),
    })
    // The question is what turns this test into one that waits; the next call leaves it out and
    // completes.
    addTest(cloud, place, pipeline, 41, say('Is the customer a company?', 'Le client est-il une entreprise ?'))
    addTest(cloud, place, pipeline, 42)

    // Waits at the first of two gates.
    const startedAt = daysFromNow(-1, 9)
    // Step 5 is the first gate. The current step, the status and the pending approval set below
    // have to agree on that.
    const run = addRun(cloud, pipeline, {
      id: seedId(19, isFrench ? 143 : 43),
      launcherId: PEOPLE.marc,
      status: 'waiting_approval',
      projectId: place.customers.id,
      startedAt,
      currentStep: 5,
      queue: [],
    })
    // The steps before the gate took a minute each: step 2 runs from minute two to minute three.
    // Step 4 is missing because it lies on the branch not taken. Each result has its own empty
    // data object, which addTraces fills for the agent steps 0 and 2.
    run.stepResults = [0, 1, 2, 3].map((stepIndex) => ({
      stepIndex,
      type: run.steps[stepIndex]!.type,
      status: 'completed',
      startedAt: new Date(Date.parse(startedAt) + stepIndex * 60_000).toISOString(),
      completedAt: new Date(Date.parse(startedAt) + (stepIndex + 1) * 60_000).toISOString(),
      data: {},
    }))
    // Names the gate that the run waits for, by its index in the steps.
    run.dagState.pendingApprovalIndices = [5]
    // Comes after the run above has its results, since it adds the agents' words to those as well.
    addTraces(cloud, place)
  }
}
export default seed
export const needs = ['agents', 'pipelines', 'projects']

/** A test that said five thousand things. */
export const large: Seed = (cloud) => {
  const [place] = PLACES
  // Needs the default seed to have run: a missing pipeline isn't caught here.
  const pipeline = pipelines(cloud).get(seedId(18, 11))!
  // Number 200 lies beyond the numbers that the other runs of this seed take, which end at 143.
  const run = addRun(cloud, pipeline, {
    id: seedId(19, 200),
    launcherId: PEOPLE.ada,
    isTestRun: true,
    isDryRun: true,
    status: 'completed',
    queue: [],
    startedAt: daysFromNow(0, 0),
    testInput: { title: place.cards.search.title },
  })
  const agent = agentFor(cloud, place)
  // Generated once and repeated in each round below, so the rounds differ in their counter and
  // step, not in their words.
  const spoken = traceOf(
    'en',
    agent,
    'Look at one of many parts, and say in two sentences what is wrong with it.',
    true,
  )
  // A round is one loop event on step 3 followed by the agent's remarks. If there are six of
  // those, 714 rounds of seven events plus start and end make 5000. The remarks move through the
  // agent steps 0, 2 and 9 in turn: round 0 speaks for step 0, round 1 for step 2, round 2 for
  // step 9, and round 3 for step 0 again.
  const rounds = Array.from({ length: 714 }, (_, round) => [
    ['loop_iteration', { currentIteration: round + 1, maxIterations: 714 }, 3] as const,
    ...spoken.map(([type, said]) => [type, said, [0, 2, 9][round % 3]!] as const),
  ])
  // With a second per event, the run lasts as many seconds as it has events, less one. The total
  // of 11 repeats the number of steps in answerSteps and has to follow it.
  tellAll(run, [
    ['test_started', { testInput: run.testInput }],
    ...rounds.flat(),
    ['test_completed', { totalSteps: 11 }],
  ])
}
