/*
 * Starts pipeline runs, lets people decide on their gates, and stops, continues or reports them.
 * Real runs and tests are created by separate functions, but both store a run first and then hand
 * it to playRun through cloud.play, so a request answers without awaiting the work. Routes that
 * name only a run carry no workspace; they get the run through one lookup that also checks who is
 * asking. Retry, recovery and resuming all end in the same step, which queues the current step
 * again.
 */
import type { WorkflowInputValue } from '../../renderer/api/pipeline-steps.ts'
import type { WorkspacePermission } from '../../renderer/api/permissions.ts'
import type { PipelineTestPreset } from '../../renderer/api/pipeline-runs.ts'
import { Refusal, requiredText, type Call, type Routes, type WorkspaceCall } from '../server/api.ts'
import { agents } from '../agents/agents.ts'
import { cards } from '../projects/cards.ts'
import { withCostsFor } from '../server/costs.ts'
import { membershipOf } from '../server/directory.ts'
import { fieldsOf, newestBy, numberIn, rowsOf, textOf } from '../server/input.ts'
import {
  activeRunOf,
  addRun,
  isOver,
  pipelineRuns,
  replacementKey,
  say,
  storedEvents,
  toRun,
  type PipelineRunRow,
} from '../pipelines/pipeline-runs.ts'
import { decideGate, endRun, playRun } from '../work/pipeline-work.ts'
import {
  blockersOf,
  definitionVersion,
  isAvailable,
  resolvePipeline,
  type PipelineRow,
} from '../pipelines/pipelines.ts'
import { assertSeen, seesProject } from '../projects/projects.ts'
import { may } from '../server/rooms.ts'
import { contextIn, inputValuesIn, pipelineOf, storedValues } from './pipelines.ts'

/** A run is named without its workspace; whoever does not belong there learns nothing of it. */
function runOf(call: Call, permission: WorkspacePermission): PipelineRunRow {
  const { cloud, user, params } = call
  const run = pipelineRuns(cloud).get(params['runId'] ?? '')
  // An unknown run and a run of a foreign workspace get the same answer, so the reply doesn't tell
  // them apart.
  if (!run || !membershipOf(cloud, run.workspaceId, user.id))
    throw new Refusal(404, 'PIPELINE_RUN_NOT_FOUND', 'There is no such run.')
  assertSeen(call, run.projectId, 'PIPELINE_RUN_NOT_FOUND')
  // Comes last on purpose: only somebody who belongs to the workspace and sees the project gets a
  // 403, which admits that the run exists.
  if (!may(cloud, user.id, run.workspaceId, permission))
    throw new Refusal(403, 'AUTHORIZATION_MISSING_PERMISSION', `This needs ${permission}.`)
  return run
}

function start(call: WorkspaceCall, pipeline: PipelineRow, values?: WorkflowInputValue[]): PipelineRunRow {
  // contextIn has already refused a card that doesn't exist, so a missing card below means that
  // none was named.
  const { cardId, projectId } = contextIn(call)
  const card = cards(call.cloud).get(cardId ?? '')
  if (!pipeline.enabled) throw new Refusal(409, 'PIPELINE_NOT_FOUND', 'The workflow is switched off.')
  // Keeps a card to one run at a time, and has to come before addRun, which would itself create
  // such a run.
  if (activeRunOf(call.cloud, cardId)) throw new Refusal(409, 'ACTIVE_RUN_EXISTS', 'A run is under way for this card.')
  // The card's own project goes before the one in the body: a card of project A sent with project
  // B gives a run in A.
  const run = addRun(call.cloud, pipeline, {
    launcherId: call.user.id,
    cardId: card?.id ?? null,
    projectId: card?.projectId ?? projectId ?? null,
    inputSnapshot: { values: values ?? storedValues(call, pipeline.id, cardId) },
  })
  // The run is stored by now, so the caller can return its id while the steps are played.
  call.cloud.play(() => playRun(call.cloud, run))
  return run
}

/** A run that somebody asks for by name: where the workflow may be used, and with all that it needs to know. */
function startHere(call: WorkspaceCall, pipeline: PipelineRow): PipelineRunRow {
  const { cardId, projectId, scopeId } = contextIn(call)
  const { cloud } = call
  // Availability is judged by the card's own project if there is a card, otherwise by the project
  // that was sent.
  const owner = cards(cloud).get(cardId ?? '')?.projectId ?? projectId
  // The spreads leave out a place that is not known instead of passing it on as undefined.
  if (!isAvailable(pipeline, { ...(owner && { projectId: owner }), ...(scopeId && { scopeId }) }))
    throw new Refusal(409, 'PIPELINE_NOT_FOUND', 'The workflow may not be used here.')
  const { inputs } = pipeline.startConfig
  const stored = storedValues(call, pipeline.id, cardId)
  // Defaults only fill gaps. Take three inputs: one with a stored answer, one with the default "x"
  // and no answer, and one of type agent. The first keeps its answer, the second gets "x", and the
  // third gets nothing, so it is left to the blockers below.
  const defaults = inputs.flatMap(({ id, ...input }): WorkflowInputValue[] =>
    input.type === 'agent' || input.defaultValue === undefined || stored.some(({ inputId }) => inputId === id)
      ? []
      : [{ inputId: id, type: input.type, value: input.defaultValue }],
  )
  const values = [...stored, ...defaults]
  // Only the first blocker is reported, though there may be several.
  const [blocker] = blockersOf(pipeline.startConfig, values)
  if (blocker) throw new Refusal(400, blocker.code, blocker.message)
  return start(call, pipeline, values)
}

/**
 * For the routes that name no workflow: the context decides which one applies.
 */
const resolved = (call: WorkspaceCall) => {
  const found = resolvePipeline(call.cloud, call.workspace.id, contextIn(call))
  if (!found) throw new Refusal(404, 'PIPELINE_NOT_FOUND', 'No workflow applies here.')
  return found.pipeline
}

/**
 * The made-up cards that a test can run on when no real one is given.
 */
const SAMPLES: Record<string, [title: string, priority: string, status: string]> = {
  basic_task: ['Implement user authentication', 'high', 'In Progress'],
  bug_report: ['Fix: Dashboard charts not loading on mobile', 'critical', 'To Do'],
  feature_request: ['Add export to CSV for project reports', 'medium', 'To Do'],
}

const PRESET = {
  sampleName: 'text',
  customData: 'record',
  dryRun: 'flag',
  steps: 'records',
  startConfig: 'record',
} as const

/** Starts a try of a workflow, also of steps that are not saved yet. */
function startTest(call: WorkspaceCall, pipeline: PipelineRow) {
  const { cloud, user } = call
  // Each workflow has one test at a time, whoever started it. Tests that have ended have another
  // status and don't count.
  const running = pipelineRuns(cloud).find((run) => run.pipelineId === pipeline.id && run.status === 'test_running')
  if (running) throw new Refusal(409, 'PIPELINE_TEST_RUN_ACTIVE', 'A test is running already.')
  const preset = { ...fieldsOf<PipelineTestPreset>(call.body, PRESET), ...contextIn(call) }
  const card = cards(cloud).get(preset.cardId ?? '')
  // An unknown or missing sample name falls back to basic_task.
  const [title, priority, status] = SAMPLES[preset.sampleName ?? ''] ?? SAMPLES['basic_task']!
  // A real card is used as it is, and customData is then ignored. Otherwise customData replaces
  // single fields of the sample: bug_report with a priority of low keeps its title but is no
  // longer critical. The sample's title also serves as its description.
  const input = card ?? { title, description: title, priority, status, ...preset.customData }
  // Unsaved steps and start questions are passed on only if the body has them; otherwise those of
  // the workflow hold. A missing dryRun counts as a dry run, and only an explicit false turns it
  // off.
  const run = addRun(cloud, pipeline, {
    launcherId: user.id,
    status: 'test_running',
    isTestRun: true,
    // A test changes nothing unless somebody wants it to.
    isDryRun: preset.dryRun !== false,
    cardId: card?.id ?? null,
    projectId: preset.projectId ?? card?.projectId ?? null,
    ...(preset.steps && { steps: preset.steps }),
    ...(preset.startConfig && { startConfig: preset.startConfig }),
    inputSnapshot: { values: inputValuesIn(call) ?? [] },
    testInput: {
      title: input.title,
      description: input.description,
      status: input.status,
      priority: input.priority,
      projectId: preset.projectId,
      scopeId: preset.scopeId,
      _dryRun: preset.dryRun !== false,
    },
  })
  // Said before the run is played, so that it stands ahead of the events of the steps.
  say(run, 'test_started', { testInput: run.testInput })
  cloud.play(() => playRun(cloud, run))
  return { runId: run.id }
}

/** The gate that a decision is about, if this person may decide. */
function gateOf({ user, body }: Call, run: PipelineRunRow): number {
  const { pendingApprovalIndices: pending } = run.dagState
  // Without a stepIndex the first waiting gate is meant: with 2 and 5 pending, that is 2. If
  // nothing waits, the index is undefined and the next check refuses it, as it does an index sent
  // as text.
  const index = body['stepIndex'] ?? pending[0]
  if (typeof index !== 'number' || !pending.includes(index))
    throw new Refusal(409, 'PIPELINE_RUN_NOT_WAITING_APPROVAL', 'The run does not wait for this.')
  const step = run.steps[index]
  // A gate without approvers, or with an empty list, is open to everybody who passed the
  // permission check of the route.
  if (step?.type === 'approval_gate' && step.approverIds?.length && !step.approverIds.includes(user.id))
    throw new Refusal(403, 'PIPELINE_RUN_APPROVER_FORBIDDEN', 'Somebody else approves this step.')
  return index
}

const routes: Routes = (api) => {
  api.workspace.get('/pipelines/pending-approvals', 'pipeline.read', (call) =>
    rowsOf(call, pipelineRuns(call.cloud))
      .filter(({ isTestRun, dagState }) => !isTestRun && dagState.pendingApprovalIndices.length)
      .filter(({ projectId }) => seesProject(call.cloud, call.user.id, projectId))
      .map((run) => toRun(call.cloud, run)),
  )
  api.workspace.post('/pipelines/resolve-run', 'pipeline.run', (call) => {
    const pipeline = resolved(call)
    // The caller sends the version it was shown. If the workflow was edited since, the answers may
    // belong to other questions, so the run is refused.
    if (call.body['expectedDefinitionVersion'] !== definitionVersion(pipeline))
      throw new Refusal(409, 'PIPELINE_VERSION_CHANGED', 'The workflow has changed meanwhile.')
    // Only the answers in the body count here; stored answers and defaults are not added as they
    // are for a run by id.
    const values = inputValuesIn(call) ?? []
    const [blocker] = blockersOf(pipeline.startConfig, values)
    if (blocker) throw new Refusal(400, blocker.code, blocker.message)
    return { runId: start(call, pipeline, values).id }
  })
  api.workspace.post('/pipelines/resolve-test-run', 'pipeline.run', (call) => startTest(call, resolved(call)))
  api.workspace.post('/pipelines/:pipelineId/run', 'pipeline.run', (call) =>
    toRun(call.cloud, startHere(call, pipelineOf(call))),
  )
  api.workspace.post('/pipelines/:pipelineId/test-run', 'pipeline.run', (call) => startTest(call, pipelineOf(call)))
  api.workspace.get('/pipelines/:pipelineId/runs', 'pipeline.read', (call) => {
    // Looked up first, so that a workflow of another workspace is refused before its runs are read
    // by id.
    const { id } = pipelineOf(call)
    return pipelineRuns(call.cloud)
      .filter(({ pipelineId }) => pipelineId === id)
      .filter(({ projectId }) => seesProject(call.cloud, call.user.id, projectId))
      .toSorted(newestBy('startedAt'))
      .map((run) => withCostsFor(call.user, toRun(call.cloud, run)))
  })
  api.workspace.get('/pipelines/:pipelineId/last-test-run', 'pipeline.read', (call) => {
    const { id } = pipelineOf(call)
    const [last] = pipelineRuns(call.cloud)
      .filter(({ pipelineId, isTestRun }) => pipelineId === id && isTestRun)
      .toSorted(newestBy('startedAt'))
    // A workflow that was never tested is no error; the answer is simply empty.
    if (!last) return undefined
    const { id: runId, status, startedAt, completedAt, testInput } = last
    return { runId, status, startedAt, completedAt, testInput, events: withCostsFor(call.user, storedEvents(last)) }
  })

  api.account.get('/pipeline-runs/:runId', (call) =>
    withCostsFor(call.user, toRun(call.cloud, runOf(call, 'pipeline.read'))),
  )
  api.account.post('/pipeline-runs/:runId/approve', (call) => {
    const run = runOf(call, 'pipeline.approve')
    // Checked before anything is played, so that a refusal still reaches the caller. The approval
    // itself is not awaited, and the answer may show the run before it takes effect.
    const gate = gateOf(call, run)
    call.cloud.play(() => decideGate(call.cloud, run, gate, true))
    return toRun(call.cloud, run)
  })
  api.account.post('/pipeline-runs/:runId/reject', (call) => {
    const run = runOf(call, 'pipeline.approve')
    const gate = gateOf(call, run)
    // As with approving, only with false for the decision and the reason from the body.
    call.cloud.play(() => decideGate(call.cloud, run, gate, false, textOf(call.body['reason'])))
    return toRun(call.cloud, run)
  })
  api.account.post('/pipeline-runs/:runId/cancel', (call) => {
    const run = runOf(call, 'pipeline.run')
    if (isOver(run)) throw new Refusal(409, 'PIPELINE_RUN_CANCEL_UNAVAILABLE', 'The run has ended.')
    endRun(run, 'cancelled')
  })
  api.account.post('/pipeline-runs/:runId/retry', (call) => {
    const run = runOf(call, 'pipeline.run')
    // Comes before the status check, so a failed test is told to start again rather than being
    // retried.
    if (run.isTestRun) throw new Refusal(409, 'PIPELINE_RUN_TEST_RELAUNCH_REQUIRED', 'Start the test again instead.')
    if (run.status !== 'failed') throw new Refusal(409, 'PIPELINE_RUN_RETRY_REQUIRES_FAILED', 'It has not failed.')
    again(call, run)
  })
  api.account.post('/pipeline-runs/:runId/recover', (call) => {
    const run = runOf(call, 'pipeline.run')
    if (run.status !== 'waiting_recovery')
      throw new Refusal(409, 'RECOVERY_DECISION_ALREADY_RESOLVED', 'The run does not wait for this.')
    // Stopping ends the run here. Any action other than stop and replace_agent falls through and
    // tries the step again with the same agent.
    if (call.body['action'] === 'stop') return endRun(run, 'cancelled')
    if (call.body['action'] === 'replace_agent') {
      const agent = agents(call.cloud).get(requiredText(call.body, 'replacementAgentId'))
      // Compared with the run's workspace, as this route has none of its own. An unknown agent
      // gives undefined and is refused too.
      if (agent?.workspaceId !== run.workspaceId) throw new Refusal(404, 'AGENT_NOT_FOUND', 'There is no such agent.')
      // Has to be stored before the step is queued again, since playing starts from there.
      // Replacements made for other steps are kept.
      run.replacements = { ...run.replacements, [replacementKey(run, run.currentStep)]: agent.id }
    }
    again(call, run)
  })
  api.account.post('/pipeline-runs/:runId/resume', (call) => {
    const run = runOf(call, 'pipeline.run')
    if (run.status !== 'waiting_input')
      throw new Refusal(409, 'PIPELINE_RUN_NOT_WAITING_INPUT', 'The run does not wait for an answer.')
    again(call, run)
  })

  // lastIndex tells the log where the listener left off, with 0 for one that names no index. Each
  // piece of data goes through withCostsFor for this person before it is sent.
  api.account.get('/pipeline-runs/:runId/test-events', (call) =>
    runOf(call, 'pipeline.read').log.serve(call.response, numberIn(call.query['lastIndex'], 0), (data) =>
      withCostsFor(call.user, data),
    ),
  )
  api.account.get('/pipeline-runs/:runId/stored-test-events', (call) =>
    withCostsFor(call.user, storedEvents(runOf(call, 'pipeline.read'))),
  )
  api.account.get('/pipeline-runs/:runId/test-pending-approvals', (call) => runOf(call, 'pipeline.read').testApprovals)
  api.account.post('/pipeline-runs/:runId/test-cancel', (call) => {
    const run = runOf(call, 'pipeline.run')
    // A test that has ended can't be cancelled, which keeps its outcome from being overwritten.
    if (run.status !== 'test_running') throw new Refusal(409, 'PIPELINE_TEST_RUN_NOT_ACTIVE', 'The test has ended.')
    endRun(run, 'cancelled', 'Cancelled by user')
  })
  // Registers two routes that differ only in the last word of the path and in the decision they
  // pass on.
  for (const decision of ['approve', 'reject'] as const)
    api.account.post(`/pipeline-runs/:runId/test-approvals/:stepIndex/${decision}`, (call) => {
      const run = runOf(call, 'pipeline.run')
      // The path gives text, the approvals hold numbers. Something that is no number becomes NaN,
      // which equals nothing, and is refused just below.
      const index = Number(call.params['stepIndex'])
      if (!run.testApprovals.some(({ stepIndex }) => stepIndex === index))
        throw new Refusal(409, 'PIPELINE_TEST_RUN_APPROVAL_MISSING', 'Nothing waits at this step.')
      // Recorded before the decision is played, so that it precedes the events that follow from
      // it.
      say(run, 'approval_received', { decision: `${decision === 'approve' ? 'approved' : 'rejected'}` }, index)
      call.cloud.play(() => decideGate(call.cloud, run, index, decision === 'approve'))
    })
}

/** Takes the step at which a run stopped once more. */
function again({ cloud }: Call, run: PipelineRunRow) {
  // The result of the stopped step goes, or it would stand beside the new one. With results for
  // steps 0, 1 and 2 and the run stopped at 2, those of 0 and 1 remain.
  run.stepResults = run.stepResults.filter(({ stepIndex }) => stepIndex !== run.currentStep)
  Object.assign(run, { status: 'running', completedAt: null, queue: [run.currentStep] })
  // The run no longer waits for an answer or a recovery. Pending approvals are left alone, as
  // other gates may still be open.
  Object.assign(run.dagState, { waitingInputStepIndices: [], waitingRecoveryStepIndices: [] })
  cloud.play(() => playRun(cloud, run))
}
export default routes
