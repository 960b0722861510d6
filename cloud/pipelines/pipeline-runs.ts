import type {
  DagState,
  PendingTestApproval,
  PipelineRun,
  PipelineRunStatus,
  PipelineStepResult,
  StoredPipelineTestEvent,
} from '../../renderer/api/pipeline-runs.ts'
import type { PipelineStep } from '../../renderer/api/pipeline-steps.ts'
import { accounts } from '../server/accounts.ts'
import { cards } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { EventLog } from '../server/event-log.ts'
import { now } from '../server/input.ts'
import { pipelines, type PipelineRow } from './pipelines.ts'
import { projects } from '../projects/projects.ts'

export interface PipelineRunRow extends Pick<
  PipelineRun,
  'id' | 'status' | 'isTestRun' | 'pipelineId' | 'startedAt' | 'currentStep' | 'inputSnapshot' | 'retention'
> {
  workspaceId: string
  launcherId: string
  name: string
  steps: PipelineStep[]
  completedAt: string | null
  cardId: string | null
  projectId: string | null
  stepResults: PipelineStepResult[]
  dagState: DagState
  /** The steps that come next. */
  queue: number[]
  /** What a test run works on, and whether it changes anything. */
  testInput: Record<string, unknown> | null
  isDryRun: boolean
  log: EventLog
  testApprovals: PendingTestApproval[]
  /** Who takes over a step that failed, by `step:` and its place. */
  replacements?: Record<string, string>
}

export const pipelineRuns = (cloud: Cloud) => cloud.table<PipelineRunRow>('pipelineRuns')

const ENDED: PipelineRunStatus[] = ['completed', 'failed', 'cancelled']
export const isOver = ({ status }: PipelineRunRow) => ENDED.includes(status)

/** Where a workflow begins: the marked steps, else the first. */
const entriesOf = (steps: PipelineStep[]) =>
  steps.some((step) => step._isStartTarget !== undefined)
    ? steps.flatMap((step, index) => (step._isStartTarget ? [index] : []))
    : [0]

type NewRun = Partial<PipelineRunRow> & { launcherId: string; steps?: PipelineStep[] }

export function addRun(cloud: Cloud, pipeline: PipelineRow, fields: NewRun): PipelineRunRow {
  const steps = fields.steps ?? pipeline.steps
  const entries = entriesOf(steps)
  return pipelineRuns(cloud).add({
    workspaceId: pipeline.workspaceId,
    pipelineId: pipeline.id,
    name: pipeline.name,
    steps: structuredClone(steps),
    status: 'running',
    isTestRun: false,
    isDryRun: false,
    startedAt: now(),
    completedAt: null,
    currentStep: entries[0] ?? 0,
    cardId: null,
    projectId: null,
    stepResults: [],
    dagState: {
      activeSteps: [],
      pendingApprovalIndices: [],
      waitingInputStepIndices: [],
      activeAgentMissionRuns: {},
      satisfiedEdges: {},
      cancelledEdges: {},
      variables: {},
    },
    queue: entries,
    testInput: null,
    log: new EventLog(),
    testApprovals: [],
    ...fields,
  })
}

export function toRun(cloud: Cloud, run: PipelineRunRow): PipelineRun {
  const card = cards(cloud).get(run.cardId ?? '')
  const project = projects(cloud).get(run.projectId ?? '')
  const pipeline = pipelines(cloud).get(run.pipelineId)
  const { id, status, isTestRun, isDryRun, pipelineId, stepResults, startedAt, completedAt, currentStep } = run
  return {
    ...{ id, status, isTestRun, isDryRun, pipelineId, stepResults, startedAt, completedAt, currentStep },
    pipeline: { name: pipeline?.name ?? run.name, steps: run.steps },
    definitionSnapshot: { steps: run.steps, ...(pipeline && { startConfig: pipeline.startConfig }) },
    dagState: run.dagState,
    retention: run.retention ?? null,
    cardId: run.cardId,
    projectId: run.projectId,
    card: card ? { title: card.title, priority: card.priority } : null,
    project: project ? { name: project.name } : null,
    launchedBy: { name: accounts(cloud).get(run.launcherId)?.name ?? '' },
    inputSnapshot: run.inputSnapshot ?? null,
    recoveryState: run.replacements ? { overrides: run.replacements } : null,
  }
}

export const storedEvents = ({ log }: PipelineRunRow) =>
  log.events.map(({ data }, index) => ({ ...(data as StoredPipelineTestEvent), index }))

/** Says what a test run does, in the form in which the program keeps it. */
export function say(run: PipelineRunRow, type: string, data: Record<string, unknown> = {}, stepIndex?: number) {
  if (!run.isTestRun) return
  const event = { type, timestamp: now(), index: run.log.events.length, data }
  run.log.add(type, stepIndex === undefined ? event : { ...event, stepIndex })
}
