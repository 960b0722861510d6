/*
 * Fills both seeded workspaces with six pipelines apiece and gives the first of them runs in many
 * states. For one place at a time, the seed adds the pipelines, passes the standard one to addRuns
 * and addOutcomes, and then points a project and a card at two of the others. A run is added first
 * and gets its step results and waiting indices afterwards, because the results are built from the
 * steps found on the run. Ids come from fixed number ranges for the two languages, so the English
 * and French rows don't collide. The large seed adds bulk to the first workspace alone.
 */
import type { PipelineStepResult } from '../../renderer/api/pipeline-runs.ts'
import { DEFAULT_PIPELINE_DEFINITION, type PipelineStartConfig } from '../../renderer/api/pipeline-steps.ts'
import type { Cloud } from '../server/cloud.ts'
import { addRun, type PipelineRunRow } from '../pipelines/pipeline-runs.ts'
import { deliverySteps, noteSteps, oldSteps } from '../pipelines/pipeline-templates.ts'
import { cards } from '../projects/cards.ts'
import { defaultScopeOf, projects } from '../projects/projects.ts'
import { pipelines, type PipelineRow } from '../pipelines/pipelines.ts'
import type { Seed } from '../server/seeds.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES, seedId, type SeedPlace } from './plan.ts'
import { sayIn } from '../server/words.ts'

/**
 * The double braces are ordinary text here, as the string is no template literal, so the
 * placeholder is stored unfilled. Both translations have to carry it. The one input is optional
 * and read-only and brings its own default.
 */
const startConfig = (say: (en: string, fr: string) => string): PipelineStartConfig => ({
  schemaVersion: 2,
  sharedAgentInstructions: say('Answer briefly. {{card.title}}', 'Réponds brièvement. {{card.title}}'),
  inputs: [
    {
      id: 'input-tone',
      key: 'tone',
      name: say('Tone', 'Ton'),
      description: say('How the text should sound', 'Le ton du texte'),
      required: false,
      type: 'text',
      mutability: 'readonly',
      defaultValue: say('friendly', 'amical'),
    },
  ],
})

/** One question of each kind, so that a person can answer them all before a start. */
const releaseQuestions = (say: (en: string, fr: string) => string): PipelineStartConfig => {
  // Without `as const`, 'mutable' would widen to string and the spread inputs would no longer fit
  // the input type. The agent input doesn't spread this: it has its own description and a source
  // instead.
  const common = { mutability: 'mutable', description: '' } as const
  return {
    schemaVersion: 2,
    sharedAgentInstructions: say('Release nothing on a Friday.', 'Ne mets rien en ligne un vendredi.'),
    inputs: [
      {
        id: 'input-writer',
        key: 'writer',
        name: say('Release notes', 'Notes de version'),
        description: say('Who writes them', 'Qui les rédige'),
        required: true,
        type: 'agent',
        source: 'assigned_agent',
      },
      {
        ...common,
        id: 'input-version',
        key: 'version',
        name: say('Version', 'Version'),
        required: true,
        type: 'text',
      },
      { ...common, id: 'input-day', key: 'day', name: say('Day', 'Jour'), required: false, type: 'date' },
      {
        ...common,
        id: 'input-share',
        key: 'share',
        name: say('Visitors who see it first, in %', 'Visiteurs qui la voient d’abord, en %'),
        required: false,
        type: 'number',
      },
      {
        ...common,
        id: 'input-mail',
        key: 'mail',
        name: say('Write to the customers', 'Écrire aux clients'),
        required: false,
        type: 'boolean',
      },
    ],
  }
}

/** What an agent reports of its step: that it is done, or what it has to know first. */
const finding = ({ language }: SeedPlace, title: string) => ({
  resolutionStatus: 'done',
  summary: {
    objectiveMet: true,
    confidence: 'high',
    actionsPerformed: [language === 'fr' ? `« ${title} » est fait et relu` : `“${title}” is done and checked`],
    openQuestions: [],
    signals: [],
  },
})
/**
 * Differs from a finding in that the objective is unmet and the question stands in openQuestions.
 * The same 'needs_input' status appears on the summary's signal and on the whole report, so change
 * both together.
 */
const question = ({ language }: SeedPlace) => {
  const isFrench = language === 'fr'
  return {
    resolutionStatus: 'needs_input',
    summary: {
      objectiveMet: false,
      confidence: 'medium',
      actionsPerformed: [isFrench ? 'Comparé cinq concurrents' : 'Compared five competitors'],
      openQuestions: [isFrench ? 'Afficher les prix avec ou sans taxe ?' : 'Show prices with or without tax?'],
      signals: [
        {
          code: 'NEEDS_DECISION',
          title: isFrench ? 'Les prix attendent une décision' : 'The prices wait for a decision',
          details: isFrench ? 'Deux des cinq concurrents montrent les deux.' : 'Two of the five competitors show both.',
          resolutionStatus: 'needs_input',
        },
      ],
    },
  }
}

/** The results of the first steps of a run, a minute each. */
const results = (
  run: PipelineRunRow,
  count: number,
  report: Record<string, unknown>,
  status = 'completed',
): PipelineStepResult[] =>
  run.steps.slice(0, count).map(({ type }, stepIndex) => {
    // Counts from the start of the run, so step 0 lasts from minute 0 to 1 and step 1 from minute
    // 1 to 2. A step therefore begins exactly when the one before it ends.
    const at = (minutes: number) => new Date(Date.parse(run.startedAt) + minutes * 60_000).toISOString()
    // Only the last result can differ from 'completed': a run can't have got past a step that
    // failed or still waits. With a count of 1, the first step is also the last.
    const isLast = stepIndex === count - 1
    return {
      stepIndex,
      type,
      status: isLast ? status : 'completed',
      startedAt: at(stepIndex),
      completedAt: at(stepIndex + 1),
      ...(isLast && status === 'failed' && { error: 'AI_TEMPORARILY_UNAVAILABLE' }),
      data: type === 'agent_execution' ? { agentRunStatus: 'completed', stepsExecuted: 4, ...report } : {},
    }
  })

/** One run of every state, and older ones to scroll through. */
function addRuns(cloud: Cloud, place: SeedPlace, pipeline: PipelineRow) {
  const { checkout, pricing, search, offline, welcome, crash } = place.cards
  // Each line holds the status, the card, how many steps the run has reached and how many days ago
  // it began. The fourteen generated lines start 8, 11, 14 and so on up to 47 days ago. `as const`
  // keeps the statuses as literals instead of plain strings.
  const lines = [
    ['waiting_approval', checkout, 3, 0],
    ['waiting_input', pricing, 1, 0],
    ['waiting_recovery', offline, 1, 1],
    ['completed', search, 4, 2],
    ['failed', crash, 1, 3],
    ['cancelled', welcome, 1, 5],
    ...Array.from({ length: 14 }, (_, at) => ['completed', search, 4, 8 + at * 3] as const),
  ] as const
  lines.forEach(([status, card, done, ago], at) => {
    // Zero days means forty minutes before now, not a fixed hour of today, so the start can't lie
    // in the future whatever time the seed runs.
    const startedAt = ago ? daysFromNow(-ago, 10) : new Date(Date.now() - 40 * 60_000).toISOString()
    // Relies on the three open states sharing the prefix 'waiting'. An open state with another
    // name would be given a completion time below.
    const isOpen = status.startsWith('waiting')
    // The English runs take numbers 1 to 20 and the French ones 101 to 120, clear of the 61 to 63
    // and 161 to 163 in addOutcomes. Since `at` goes up to 19, the last four and oldest runs are
    // marked as compacted. A run that reached 3 steps has currentStep 2, as steps count from zero.
    const run = addRun(cloud, pipeline, {
      id: seedId(19, at + (place.language === 'fr' ? 101 : 1)),
      launcherId: at % 2 ? PEOPLE.marc : PEOPLE.ada,
      status,
      cardId: card.id,
      projectId: card.project.id,
      startedAt,
      completedAt: isOpen ? null : new Date(Date.parse(startedAt) + done * 60_000).toISOString(),
      currentStep: done - 1,
      queue: [],
      ...(at > 15 && { retention: { status: 'compacted', originalBytes: 184_000, compactedBytes: 9_200 } }),
    })
    // A run waiting for recovery stands on a failed step just as a failed run does, so both get
    // the same failed last result. The run's own status is what tells them apart.
    const hasFailed = status === 'failed' || status === 'waiting_recovery'
    const last = hasFailed ? 'failed' : status === 'waiting_input' ? 'waiting_input' : 'completed'
    // The empty object lets the destructuring work on a run without bindings; agentId is then
    // undefined, and the failed report leaves the agent out.
    const { assignedAgentConfigId: agentId, assignedAgentName: name } = run.agentBindings ?? {}
    const report = hasFailed
      ? { agentRunStatus: 'failed', ...(agentId && { agentId, agent: { name } }) }
      : status === 'waiting_input'
        ? question(place)
        : finding(place, card.title)
    // The step that awaits approval has no result yet. The checkout run has reached 3 steps, so it
    // gets results for steps 0 and 1, both completed, while step 2 is listed as pending below.
    run.stepResults = results(run, status === 'waiting_approval' ? done - 1 : done, report, last)
    // These indices must agree with currentStep: 3 - 1 = 2 for the approval, and 1 - 1 = 0 for the
    // input and the recovery. Whoever changes the reached steps in the lines above has to change
    // them here too.
    if (status === 'waiting_approval') run.dagState.pendingApprovalIndices = [2]
    if (status === 'waiting_input') run.dagState.waitingInputStepIndices = [0]
    if (status === 'waiting_recovery') run.dagState.waitingRecoveryStepIndices = [0]
  })
}

/** Runs that are over without all being well, and one that needed three rounds. */
function addOutcomes(cloud: Cloud, { cards: named, language }: SeedPlace, pipeline: PipelineRow) {
  // The second entry is the order in which steps ran, not a set of steps. The third path goes
  // through steps 0 and 1 three times before moving on, so the pipeline passed in needs at least
  // five steps.
  const endings = [
    ['partial', [0, 1, 2, 3]],
    ['blocked', [0, 1]],
    ['done', [0, 1, 0, 1, 0, 1, 2, 3, 4]],
  ] as const
  endings.forEach(([agentResolution, path], at) => {
    const startedAt = daysFromNow(-4 - at, 9)
    const minute = (minutes: number) => new Date(Date.parse(startedAt) + minutes * 60_000).toISOString()
    // The status is 'completed' for all three; agentResolution alone tells how the work turned
    // out. The end follows from the path: nine entries make a run of nine minutes.
    const run = addRun(cloud, pipeline, {
      id: seedId(19, at + (language === 'fr' ? 161 : 61)),
      launcherId: PEOPLE.ada,
      status: 'completed',
      agentResolution,
      startedAt,
      completedAt: minute(path.length),
      cardId: named.search.id,
      projectId: named.search.project.id,
      queue: [],
    })
    // Here `place` is the position in the path and gives the time, while stepIndex names the step.
    // In the third path, position 3 is step 1 again, from minute 3 to 4. A repeated step thus gets
    // one result per round.
    run.stepResults = path.map((stepIndex, place) => ({
      stepIndex,
      type: run.steps[stepIndex]!.type,
      status: 'completed',
      data: {},
      startedAt: minute(place),
      completedAt: minute(place + 1),
    }))
  })
}

const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    const say = sayIn(place.language)
    // `fields` is spread last, so a pipeline can override any default, such as `enabled` or the
    // availability. Numbers stay below 100, because the French rows use the same numbers plus 100.
    // An odd number and an even one get different creators.
    const add = (number: number, fields: Pick<PipelineRow, 'name' | 'description' | 'steps'> & Partial<PipelineRow>) =>
      pipelines(cloud).add({
        id: seedId(18, number + (place.language === 'fr' ? 100 : 0)),
        workspaceId: place.workspaceId,
        startConfig: DEFAULT_PIPELINE_DEFINITION,
        enabled: true,
        availabilityMode: 'workspace',
        projectIds: [],
        scopeIds: [],
        createdBy: { name: number % 2 ? 'Ada Lindqvist' : 'Marc Besson' },
        updatedAt: daysFromNow(-number * 3),
        ...fields,
      })
    const standard = add(1, {
      name: say('Do, check, deliver', 'Faire, vérifier, livrer'),
      description: say(
        'What happens to a card when nothing else is chosen.',
        "Ce qui arrive à une carte quand rien d'autre n'est choisi.",
      ),
      steps: deliverySteps(say, [PEOPLE.ada, PEOPLE.lea]),
      systemKey: 'workspace_default_ai_workflow',
    })
    add(2, {
      name: say('Short summary', 'Bref résumé'),
      description: say('Three sentences below the card.', 'Trois phrases sous la carte.'),
      steps: noteSteps(say),
      startConfig: startConfig(say),
    })
    const release = add(3, {
      name: say('Release of the website', 'Mise en ligne du site'),
      description: say('Only for the relaunch.', 'Uniquement pour la refonte.'),
      steps: deliverySteps(say, [PEOPLE.marc]),
      startConfig: releaseQuestions(say),
      availabilityMode: 'projects',
      projectIds: [place.web.id],
    })
    const old = add(4, {
      name: say('Old review', 'Ancienne relecture'),
      description: say('Switched off since spring.', 'Désactivé depuis le printemps.'),
      steps: oldSteps(say),
      enabled: false,
    })
    add(5, {
      name: say('Weekly report', 'Point hebdomadaire'),
      description: say('For the website and the app.', 'Pour le site et l’application.'),
      steps: noteSteps(say),
      availabilityMode: 'projects',
      projectIds: [place.web.id, place.app.id],
    })
    // The scope id has to be looked up, so the app project and its default scope must exist by
    // now; otherwise reading `id` throws.
    add(6, {
      name: say('Check of a release', 'Contrôle d’une version'),
      description: say('For one board only.', 'Pour un seul tableau.'),
      steps: noteSteps(say),
      availabilityMode: 'scopes',
      scopeIds: [defaultScopeOf(cloud, place.app.id)!.id],
    })
    addRuns(cloud, place, standard)
    addOutcomes(cloud, place, standard)
    // Chosen while it was still switched on.
    projects(cloud).change(place.customers.id, { defaultPipelineId: old.id })
    // This card belongs to the web project, the one project the release pipeline is offered in.
    // Its runs added above still come from the standard pipeline.
    cards(cloud).change(place.cards.search.id, { pipelineId: release.id })
  }
}
export default seed
/**
 * Names the seeds this one builds on. The projects have to be there before their default scope is
 * read and before a project or card is changed.
 */
export const needs = ['agents', 'projects']

/** Three hundred workflows; a third of them have run. */
export const large: Seed = (cloud) => {
  const { language, workspaceId, web } = PLACES[0]
  const say = sayIn(language)
  for (let number = 1; number <= 300; number++) {
    const pipeline = pipelines(cloud).add({
      workspaceId,
      name: `Workflow ${number}`,
      description: '',
      steps: noteSteps(say),
      startConfig: DEFAULT_PIPELINE_DEFINITION,
      enabled: true,
      availabilityMode: 'workspace',
      projectIds: [],
      scopeIds: [],
      updatedAt: daysFromNow(-number),
    })
    // Every third number gets a run, which makes 100 runs for 300 pipelines. They carry no card
    // and no step results, and they start and end at the same moment.
    if (number % 3 === 0)
      addRun(cloud, pipeline, {
        launcherId: PEOPLE.ada,
        status: 'completed',
        projectId: web.id,
        queue: [],
        startedAt: daysFromNow(-number),
        completedAt: daysFromNow(-number),
      })
  }
}
