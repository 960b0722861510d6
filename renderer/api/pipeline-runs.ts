/*
 * Starts workflows, follows their runs and answers the gates at which they wait, for real runs and
 * for tests. Starting needs the workspace, whereas a run that exists is addressed by its id alone.
 * Runs that are read in full pass through `readRun`, which evens out the forms in which the cloud
 * sends step results and fills the nested lists. The calls that decide on a run or steer it don't
 * return the run, so a caller has to read it again to see the effect.
 */
import { call, callJson, callJsonOrNull, callList, given, workspaceApiPath, path, requestBegun } from './client.ts'
import { PipelineRunNotFoundError } from './errors.ts'
import type { PipelineStartConfig, PipelineStep, WorkflowInputValue } from './pipeline-steps.ts'
import type { PipelineContext } from './pipelines.ts'
import { fillParts } from './plain-parts.ts'

export type PipelineRunStatus =
  | 'running'
  | 'waiting_approval'
  | 'waiting_input'
  | 'waiting_recovery'
  | 'completed'
  | 'failed'
  | 'cancelled'
  | 'test_running'

/**
 * Belongs to a step through `stepIndex`; the position in the list of results is no substitute for
 * it.
 */
export interface PipelineStepResult {
  stepIndex: number
  type: PipelineStep['type']
  /** `completed`, `failed`, `waiting_input`, `skipped`, or still something else. */
  status: string
  startedAt?: string
  completedAt?: string
  error?: string | null
  data?: Record<string, unknown>
}

/** Where a run stands in the graph of its steps, by their index. */
export interface DagState {
  activeSteps: number[]
  pendingApprovalIndices: number[]
  waitingInputStepIndices: number[]
  /**
   * Neither checked nor filled when a run is read, unlike the lists above, so it can be undefined.
   */
  waitingRecoveryStepIndices?: number[]
  activeAgentMissionRuns: Record<string, string>
  satisfiedEdges: Record<string, number[]>
  cancelledEdges: Record<string, number[]>
  variables?: Record<string, unknown>
}

export interface PipelineRun {
  id: string
  status: PipelineRunStatus
  isTestRun: boolean
  isDryRun?: boolean
  pipelineId: string
  pipeline: { name: string; steps?: PipelineStep[] }
  /** The workflow as it was when the run started. */
  definitionSnapshot?: { steps: PipelineStep[]; startConfig?: PipelineStartConfig }
  /**
   * Optional only for the raw reply: after `readRun` it is a list, empty when there are no
   * results.
   */
  stepResults?: PipelineStepResult[]
  startedAt: string
  completedAt?: string | null
  /**
   * Null stays null when read, so a run without a graph can be told from one whose graph has no
   * active steps.
   */
  dagState?: DagState | null
  currentStep: number
  agentResolution?: string | null
  /** `compacted` when the run's details were dropped to save space. */
  retention?: { status: string; originalBytes: number; compactedBytes: number } | null
  cardId?: string | null
  projectId?: string | null
  card?: { title: string; priority?: string | null; number?: number | null } | null
  project?: { name: string } | null
  launchedBy?: { name: string } | null
  recoveryState?: { overrides: Record<string, string> } | null
  /**
   * `roles` is filled with an empty list when the bindings exist without it.
   */
  agentBindings?: {
    assignedAgentConfigId?: string
    assignedAgentName?: string
    roles: { inputId: string; agentConfigId: string; agentName: string }[]
  } | null
  inputSnapshot?: { values: WorkflowInputValue[] } | null
}

/** A run that waits at a gate. */
export interface PendingPipelineApproval {
  id: string
  pipelineId: string
  status: 'waiting_approval' | 'running'
  currentStep: number
  startedAt: string
  pipeline: { name: string }
  card: { title: string } | null
  project: { name: string } | null
}

/**
 * Without a context an empty record is sent as the body.
 */
export const runPipeline = (org: string, ws: string, pipelineId: string, context: PipelineContext = {}) =>
  callJson<PipelineRun>('POST', workspaceApiPath(org, ws)`/pipelines/${pipelineId}/run`, 'pipelines.api.runError', {
    json: context,
  })

/** Starts the workflow that applies to a card, unless it has changed since the person saw it. */
export const runResolvedPipeline = (
  org: string,
  ws: string,
  order: PipelineContext & { expectedDefinitionVersion: string; inputValues: WorkflowInputValue[] },
) =>
  callJson<{ runId: string }>('POST', workspaceApiPath(org, ws)`/pipelines/resolve-run`, 'pipelines.api.runError', {
    json: order,
  })

/**
 * Gives a run or a pending approval an empty workflow name when the reply has none, so that
 * `pipeline.name` can be read without a check.
 */
const PLAIN = { pipeline: { name: '' } }
/**
 * Paths to lists inside a run, with dots leading into nested records. A new list in `DagState`
 * that screens rely on belongs both here and in `DAG`.
 */
const LISTS = [
  'pipeline.steps?',
  'definitionSnapshot.steps?',
  'inputSnapshot.values?',
  'dagState.activeSteps?',
  'dagState.pendingApprovalIndices?',
  'dagState.waitingInputStepIndices?',
]

/**
 * What a graph gets for its missing parts. It covers the three records as well, which `LISTS`
 * can't name because they are no lists.
 */
const DAG: Partial<DagState> = {
  activeSteps: [],
  pendingApprovalIndices: [],
  waitingInputStepIndices: [],
  activeAgentMissionRuns: {},
  satisfiedEdges: {},
  cancelledEdges: {},
}

/** A run as all screens can read it. Some clouds wrap the results in a record. */
function readRun(run: PipelineRun): PipelineRun {
  // This and the next two steps fill only what is there, and do so in place. Null bindings, inputs
  // or graphs are left as they are.
  if (run.agentBindings) fillParts(run.agentBindings, { roles: [] })
  if (run.inputSnapshot) fillParts(run.inputSnapshot, { values: [] })
  if (run.dagState) fillParts(run.dagState, DAG)
  // Within this function the name hides the imported helper `given`.
  const given: unknown = run.stepResults ?? []
  // A plain list is taken as it is, and `{ results: [r] }` gives `[r]`. Null has already become an
  // empty list above, since reading `results` of null would throw.
  const stepResults = Array.isArray(given) ? given : (given as { results?: unknown }).results
  // Anything that is still no list ends as an empty one. The run is copied at its top level only;
  // its nested records are shared with the reply.
  return { ...run, stepResults: Array.isArray(stepResults) ? (stepResults as PipelineStepResult[]) : [] }
}

export const listPipelineRuns = async (org: string, ws: string, pipelineId: string) => {
  const address = workspaceApiPath(org, ws)`/pipelines/${pipelineId}/runs`
  const runs = await callList<PipelineRun>('GET', address, 'pipelines.api.fetchError', { lists: LISTS, plain: PLAIN })
  // Each run gets the same treatment as a single one from `getPipelineRun`, so screens can use
  // either.
  return runs.map(readRun)
}

/**
 * These entries are short and have no step results or graph, so they skip `readRun`.
 */
export const listPendingPipelineApprovals = (org: string, ws: string) =>
  callList<PendingPipelineApproval>(
    'GET',
    workspaceApiPath(org, ws)`/pipelines/pending-approvals`,
    'pipelines.api.fetchError',
    { plain: PLAIN },
  )

export const getPipelineRun = async (runId: string) =>
  readRun(
    await callJson<PipelineRun>('GET', path`/pipeline-runs/${runId}`, 'pipelines.api.fetchError', {
      lists: LISTS,
      plain: PLAIN,
      // A run that doesn't exist gets an error class of its own, so that a caller can tell it from
      // a failed request. Other statuses get no special error here.
      refusal: (_, status) => (status === 404 ? new PipelineRunNotFoundError() : undefined),
    }),
  )

/** The reply may be empty, or something else than JSON. */
async function decide(
  address: string,
  fallback: 'pipelines.api.approveError' | 'pipelines.api.rejectError',
  json: object,
) {
  // Stands outside the `catch` below: a failed request still rejects and is not mistaken for an
  // empty reply.
  const response = await requestBegun('POST', address, fallback, { json })
  // Only a body that can't be parsed becomes undefined. The decision has been accepted by then, so
  // this must not look like a failure.
  return response.json().catch(() => undefined) as Promise<unknown>
}

/**
 * `stepIndex` names the gate, which matters because `pendingApprovalIndices` can hold several at
 * once. Without it the body is an empty record.
 */
export const approvePipelineRun = (runId: string, decision: { stepIndex?: number } = {}) =>
  decide(path`/pipeline-runs/${runId}/approve`, 'pipelines.api.approveError', decision)

export const rejectPipelineRun = (runId: string, decision: { reason?: string; stepIndex?: number } = {}) =>
  decide(path`/pipeline-runs/${runId}/reject`, 'pipelines.api.rejectError', decision)

export const cancelPipelineRun = (runId: string) =>
  call('POST', path`/pipeline-runs/${runId}/cancel`, 'pipelines.api.cancelError')

export const retryPipelineRun = (runId: string) =>
  call('POST', path`/pipeline-runs/${runId}/retry`, 'pipelines.api.retryError')

/**
 * The type doesn't tie `replacementAgentId` to `replace_agent`, so the caller has to see to it
 * that the two go together. A failure uses the same error key as a retry.
 */
export const recoverPipelineRun = (
  runId: string,
  recovery: { action: 'retry_same' | 'replace_agent' | 'stop'; replacementAgentId?: string },
) => call('POST', path`/pipeline-runs/${runId}/recover`, 'pipelines.api.retryError', { json: recovery })

export const resumePipelineRun = (runId: string) =>
  call('POST', path`/pipeline-runs/${runId}/resume`, 'pipelines.api.resumeError')

/** What a try of a workflow works on: a sample, a card, or data of one's own; and steps that are not saved yet. */
export interface PipelineTestPreset extends PipelineContext {
  /**
   * Sent under the name `presetType`.
   */
  type: string
  sampleName?: string
  customData?: Record<string, unknown>
  dryRun?: boolean
  steps?: PipelineStep[]
  startConfig?: PipelineStartConfig
  inputValues?: WorkflowInputValue[]
}

/**
 * Names each field it sends, so further keys of a preset never reach the cloud. `steps` and
 * `inputValues` go along only as lists: `steps: []` is sent as an empty list, but with `steps`
 * undefined the key is absent, because spreading `false` adds nothing.
 */
const testBody = ({ type, steps, startConfig, inputValues, ...preset }: PipelineTestPreset) => ({
  presetType: type,
  sampleName: preset.sampleName,
  cardId: preset.cardId,
  projectId: preset.projectId,
  scopeId: preset.scopeId,
  customData: preset.customData,
  dryRun: preset.dryRun,
  ...(Array.isArray(steps) && { steps }),
  ...given({ startConfig }),
  ...(Array.isArray(inputValues) && { inputValues }),
})

/**
 * Tests one workflow by its id. Only the id of the run comes back, with which its events and gates
 * are then read.
 */
export const testRunPipeline = (org: string, ws: string, pipelineId: string, preset: PipelineTestPreset) =>
  callJson<{ runId: string }>(
    'POST',
    workspaceApiPath(org, ws)`/pipelines/${pipelineId}/test-run`,
    'pipelines.api.testRunError',
    { json: testBody(preset) },
  )

/**
 * The same body without a workflow id: which workflow applies is left to the cloud.
 */
export const testRunResolvedPipeline = (org: string, ws: string, preset: PipelineTestPreset) =>
  callJson<{ runId: string }>(
    'POST',
    workspaceApiPath(org, ws)`/pipelines/resolve-test-run`,
    'pipelines.api.testRunError',
    {
      json: testBody(preset),
    },
  )

export interface StoredPipelineTestEvent {
  type: string
  timestamp: string
  stepIndex?: number
  index?: number
  data: Record<string, unknown>
}

export interface LastPipelineTestRun {
  runId: string
  status: string
  startedAt?: string
  completedAt?: string | null
  testInput?: Record<string, unknown>
  events: StoredPipelineTestEvent[]
}

/**
 * May give null, which a caller has to allow for before it reads the events.
 */
export const getLastPipelineTestRun = (org: string, ws: string, pipelineId: string) =>
  callJsonOrNull<LastPipelineTestRun>(
    'GET',
    workspaceApiPath(org, ws)`/pipelines/${pipelineId}/last-test-run`,
    'pipelines.api.fetchError',
    { lists: ['events'] },
  )

/**
 * Gives an event without data an empty record, so that its fields can be looked up directly.
 */
export const listStoredPipelineTestEvents = (runId: string) =>
  callList<StoredPipelineTestEvent>(
    'GET',
    path`/pipeline-runs/${runId}/stored-test-events`,
    'pipelines.api.fetchError',
    {
      plain: { data: {} },
    },
  )

export interface PendingTestApproval {
  stepIndex: number
  message: string
  approverIds: string[]
  /**
   * In milliseconds, whereas `requestedAt` and `expiresAt` are texts.
   */
  timeoutMs: number
  requestedAt: string
  expiresAt: string
}

export const listPipelineTestPendingApprovals = (runId: string) =>
  callList<PendingTestApproval>('GET', path`/pipeline-runs/${runId}/test-pending-approvals`, 'pipelines.api.fetchError')

/**
 * Test runs have their own address for this, apart from that of `cancelPipelineRun`.
 */
export const cancelPipelineTestRun = (runId: string) =>
  call('POST', path`/pipeline-runs/${runId}/test-cancel`, 'pipelines.api.cancelError')

/** A gate of a test run is named by its step. */
export const approvePipelineTestApproval = (runId: string, stepIndex: number) =>
  call(
    'POST',
    path`/pipeline-runs/${runId}/test-approvals/${String(stepIndex)}/approve`,
    'pipelines.api.testApprovalError',
  )

/**
 * Takes no reason, unlike `rejectPipelineRun`. The index is turned into text for the address, so
 * step 0 becomes `0` and is not lost as an empty value.
 */
export const rejectPipelineTestApproval = (runId: string, stepIndex: number) =>
  call(
    'POST',
    path`/pipeline-runs/${runId}/test-approvals/${String(stepIndex)}/reject`,
    'pipelines.api.testRejectionError',
  )
