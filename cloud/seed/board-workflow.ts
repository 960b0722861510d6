/*
 * Gives the web board of each place a bug workflow of its own, shown in a pipeline view, and
 * leaves Ada an unpublished draft of another workflow that already exists. Steps are plain array
 * entries that point to each other by index, with -1 where nothing follows, so the order of the
 * array is part of the graph. Both the normal and the large seed go through `bind`, which stores
 * the workflow and ties it to the default scope of the project.
 */
import type { PipelineStartConfig, PipelineStep } from '../../renderer/api/pipeline-steps.ts'
import { agents } from '../agents/agents.ts'
import { pipelineDrafts, pipelines, type PipelineRow } from '../pipelines/pipelines.ts'
import { defaultScopeOf } from '../projects/projects.ts'
import { scopeViews } from '../projects/scopes.ts'
import type { Cloud } from '../server/cloud.ts'
import type { Seed } from '../server/seeds.ts'
import { sayIn } from '../server/words.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES, seedId, type SeedPlace } from './plan.ts'
import { LARGE_PROJECT } from './projects.ts'

/**
 * Takes both wordings and returns one; the seed binds it to the language of a place and passes it
 * down.
 */
type Say = (en: string, fr: string) => string

/**
 * The id `input-fixer` is what the fixing step in bugSteps names as its contextInputId, so the two
 * must change together.
 */
const startConfig = (say: Say): PipelineStartConfig => ({
  schemaVersion: 2,
  sharedAgentInstructions: say('Change as little as you can.', 'Change le moins possible.'),
  inputs: [
    {
      id: 'input-fixer',
      key: 'fixer',
      name: say('Who fixes it', 'Qui corrige'),
      description: say('The agent that writes the fix.', 'L’agent qui écrit la correction.'),
      required: true,
      type: 'agent',
      source: 'manual',
    },
  ],
})

/** Every kind of step, with a loop and an agent whom the person names at the start. */
function bugSteps({ workspaceId }: SeedPlace, say: Say, cloud: Cloud): PipelineStep[] {
  // Without an agent Patch in this workspace, the first step falls back to whichever agent is
  // assigned, rather than holding an empty id.
  const agentId = agents(cloud).find((agent) => agent.workspaceId === workspaceId && agent.slug === 'patch')?.id
  // Inserting a step means renumbering the links. Step 0 leads to the condition 1, which goes to
  // the fix 2 or, if the bug did not show, to the label 4. The fix runs into loop 3, which returns
  // to 2 up to five times and then goes on to the approval 5. Approval ends the run; a rejection
  // and the label both lead to the notice 6.
  return [
    {
      type: 'agent_execution',
      label: say('Reproduce the bug', 'Reproduire le bug'),
      objective: say(
        'Show the fault of {{card.title}} with the smallest case.',
        'Montre la panne de {{card.title}} avec le plus petit cas.',
      ),
      ...(agentId ? { agentMode: 'explicit', agentId } : { agentMode: 'assigned_agent' }),
      outputVariables: [
        {
          id: 'reproduced',
          name: 'reproduced',
          type: 'boolean',
          description: say('Whether it happens again', 'Si la panne revient'),
        },
      ],
      nextSteps: [1],
      position: { x: 300, y: 50 },
    },
    {
      type: 'condition',
      label: say('Could it be reproduced?', 'A-t-il été reproduit ?'),
      conditionSource: 'variable',
      conditionVariable: 'variables.reproduced',
      field: 'variables.reproduced',
      operator: 'eq',
      value: 'true',
      onTrueSteps: [2],
      onFalseSteps: [4],
      position: { x: 300, y: 210 },
    },
    {
      type: 'agent_execution',
      label: say('Write the fix', 'Écrire la correction'),
      objective: say(
        'Make the tests of {{card.title}} pass, and say why it works.',
        'Fais passer les tests de {{card.title}} et dis pourquoi.',
      ),
      agentMode: 'context_input',
      contextInputId: 'input-fixer',
      useContextFromPreviousStep: true,
      nextSteps: [3],
      position: { x: 160, y: 370 },
    },
    {
      type: 'loop',
      label: say('Until the tests pass', 'Jusqu’à ce que les tests passent'),
      maxIterations: 5,
      onLoopSteps: [2],
      onDoneSteps: [5],
      position: { x: 160, y: 530 },
    },
    {
      type: 'action',
      label: say('Ask for details', 'Demander des précisions'),
      actionType: 'add_label',
      labelName: say('Needs details', 'À préciser'),
      createIfMissing: true,
      nextSteps: [6],
      position: { x: 480, y: 370 },
    },
    {
      type: 'approval_gate',
      label: say('Somebody looks at it', 'Quelqu’un relit'),
      message: say('Please check {{card.title}}.', 'Merci de vérifier {{card.title}}.'),
      approverIds: [PEOPLE.ada, PEOPLE.lea],
      onApprovedSteps: [-1],
      onRejectedSteps: [6],
      position: { x: 160, y: 690 },
    },
    {
      type: 'notification',
      label: say('Tell whoever reported it', 'Prévenir qui l’a signalé'),
      channels: ['in_app'],
      severity: 'info',
      message: say('{{card.title}} lacks the way to the fault.', 'Il manque à {{card.title}} le chemin vers la panne.'),
      nextSteps: [-1],
      position: { x: 480, y: 530 },
    },
  ]
}

/** A first step, and below it many others in rows of eight, each with one or two ways on. */
function manySteps(count: number): PipelineStep[] {
  // Needs a count of at least nine, because the first step links to 1 through 8 without checking
  // that they exist.
  return Array.from({ length: count }, (_, at): PipelineStep => {
    // The index that many places further on, or -1 past the end. With 200 steps, 191 leads to 199,
    // and 192 to 199 end the workflow.
    const below = (by: number) => (at + by < count ? at + by : -1)
    // Step 0 has row 0 to itself, 1 to 8 form row 1, and 199 lands in row 25.
    const row = Math.ceil(at / 8)
    // Eight columns 280 apart, centred on the x of the first step: step 1 sits at -680 and step 8
    // at 1280, both at y 210.
    const position = { x: at ? 300 + (((at - 1) % 8) - 3.5) * 280 : 300, y: 50 + row * 160 }
    const common = { label: `Check ${at + 1}`, position }
    if (at === 0)
      return {
        ...common,
        type: 'action',
        actionType: 'move_card',
        targetColumnIntent: 'todo',
        nextSteps: [1, 2, 3, 4, 5, 6, 7, 8],
      }
    // Tested before the odd numbers, so 15 is a loop and not a condition. Step 10 loops back to 2,
    // right above it; step 5 has no check above it and gets an empty list, where 5 - 8 would give
    // a negative index.
    if (at % 5 === 0)
      return { ...common, type: 'loop', maxIterations: 3, onLoopSteps: at > 8 ? [at - 8] : [], onDoneSteps: [below(8)] }
    // Step 7 goes on to 15, straight below, or to 16, one column to the right. Odd steps stand in
    // the first, third, fifth or seventh column, so the neighbour is still in the same row.
    if (at % 2)
      return {
        ...common,
        type: 'condition',
        field: 'summary.objectiveMet',
        operator: 'eq',
        value: 'true',
        onTrueSteps: [below(8)],
        onFalseSteps: [below(at % 8 ? 9 : 7)],
      }
    // The even numbers that are not multiples of five, such as 2, which leads to 10.
    return {
      ...common,
      type: 'agent_execution',
      agentMode: 'assigned_agent',
      objective: `Look at part ${at + 1} of {{card.title}} and say in two sentences what is wrong with it.`,
      useContextFromPreviousStep: true,
      nextSteps: [below(8)],
    }
  })
}

/**
 * What differs between the workflows; `bind` fills in the rest.
 */
type Fields = Pick<PipelineRow, 'id' | 'workspaceId' | 'name' | 'description' | 'steps' | 'startConfig'>

/** A workflow that a view of one board shows, and that only this board has. */
function bind(cloud: Cloud, projectId: string, fields: Fields) {
  // The project must already be seeded with a default scope, or this throws.
  const scopeId = defaultScopeOf(cloud, projectId)!.id
  const { id: pipelineId } = pipelines(cloud).add({
    ...fields,
    enabled: true,
    availabilityMode: 'scopes',
    projectIds: [],
    scopeIds: [scopeId],
    updatedAt: daysFromNow(-2),
  })
  // A pipeline view that the scope already has is pointed at the new workflow, so the board does
  // not end up with two.
  const view = scopeViews(cloud).find((one) => one.scopeId === scopeId && one.type === 'pipeline')
  if (view) scopeViews(cloud).change(view.id, { settings: { pipelineId } })
  else
    scopeViews(cloud).add({ scopeId, name: 'Workflow', type: 'pipeline', isDefault: false, settings: { pipelineId } })
}

const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    const say = sayIn(place.language)
    const { workspaceId } = place
    bind(cloud, place.web.id, {
      id: seedId(18, place.language === 'fr' ? 110 : 10),
      workspaceId,
      name: say('Bug report to fix', 'Du bug à la correction'),
      description: say('From the first report to the release', 'Du premier signalement à la mise en ligne'),
      steps: bugSteps(place, say, cloud),
      startConfig: startConfig(say),
    })
    // What Ada changed last week and didn't publish.
    const summary = pipelines(cloud).get(seedId(18, place.language === 'fr' ? 102 : 2))!
    // Renamed because `startConfig` is already the function above. The draft repeats the published
    // workflow and differs in its description, which gains one sentence, so the two can be told
    // apart.
    const { name, description, startConfig: start, availabilityMode, projectIds, scopeIds } = summary
    pipelineDrafts(cloud).add({
      id: [workspaceId, PEOPLE.ada, summary.id].join(':'),
      pipelineId: summary.id,
      name,
      startConfig: start,
      availabilityMode,
      projectIds,
      scopeIds,
      updatedAt: daysFromNow(-1),
      description: `${description} ${say('In plain words.', 'En mots simples.')}`,
      steps: summary.steps,
    })
  }
}
export default seed
export const needs = ['agents', 'pipelines', 'projects']

/**
 * One workflow of 200 steps on the board of the large project, in English alone and without start
 * inputs.
 */
export const large: Seed = (cloud) =>
  bind(cloud, LARGE_PROJECT.id, {
    id: seedId(18, 200),
    workspaceId: PLACES[0].workspaceId,
    name: 'Two hundred checks',
    description: '',
    steps: manySteps(200),
    startConfig: { schemaVersion: 2, sharedAgentInstructions: '', inputs: [] },
  })
