import type {
  DagState,
  PendingTestApproval,
  PipelineRun,
  PipelineRunStatus,
  PipelineStepResult,
  StoredPipelineTestEvent,
} from '../../renderer/api/pipeline-runs.ts'
import type { PipelineStartConfig, PipelineStep } from '../../renderer/api/pipeline-steps.ts'
import { agents } from '../agents/agents.ts'
import { accounts } from '../server/accounts.ts'
import { cards } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { EventLog } from '../server/event-log.ts'
import { now } from '../server/input.ts'
import { pipelines, type PipelineRow } from './pipelines.ts'
import { projects } from '../projects/projects.ts'

export interface PipelineRunRow extends Pick<
  PipelineRun,
  | 'id'
  | 'status'
  | 'isTestRun'
  | 'pipelineId'
  | 'startedAt'
  | 'currentStep'
  | 'inputSnapshot'
  | 'retention'
  | 'agentBindings'
  | 'agentResolution'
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
  /** What was asked before it began. */
  startConfig?: PipelineStartConfig
  /** The steps that come next. */
  queue: number[]
  /** Steps that some way has led to and that wait for others. */
  held: number[]
  /** Steps whose agents have put their question to people: taken once more, they know the answer. */
  asked: number[]
  /** How often each loop has gone round. */
  rounds: Record<number, number>
  isPlaying: boolean
  /** What a test run works on, and whether it changes anything. */
  testInput: Record<string, unknown> | null
  isDryRun: boolean
  log: EventLog
  testApprovals: PendingTestApproval[]
  /** Who takes over after a step that failed, by `replacementKey`. */
  replacements?: Record<string, string>
}

export const pipelineRuns = (cloud: Cloud) => cloud.table<PipelineRunRow>('pipelineRuns')

const ENDED: PipelineRunStatus[] = ['completed', 'failed', 'cancelled']
export const isOver = ({ status }: PipelineRunRow) => ENDED.includes(status)

/** The run that is under way for a card: there is never a second one. */
export const activeRunOf = (cloud: Cloud, cardId: string | null | undefined) =>
  cardId ? pipelineRuns(cloud).find((run) => run.cardId === cardId && !run.isTestRun && !isOver(run)) : undefined

/** For which steps somebody takes over: those of one role, those of the card's agent, or this one alone. */
export function replacementKey({ steps }: PipelineRunRow, index: number) {
  const step = steps[index]
  if (step?.type !== 'agent_execution') return `step:${index}`
  if (step.agentMode === 'context_input' && step.contextInputId) return `role:${step.contextInputId}`
  const isAssigned = ['assigned_agent', 'card_assignee', 'contextual_auto'].includes(step.agentMode ?? '')
  return isAssigned ? 'assigned' : `step:${index}`
}

/** Who works in a run, as it was decided when it started. */
function bindAgents(cloud: Cloud, run: NewRun): PipelineRun['agentBindings'] {
  const assignees = cards(cloud).get(run.cardId ?? '')?.assigneeIds ?? []
  const assigned = agents(cloud).find(({ userId }) => assignees.includes(userId))
  const roles = (run.inputSnapshot?.values ?? []).flatMap(({ inputId, type, value }) => {
    const agent = type === 'agent' && agents(cloud).get(String(value))
    return agent ? [{ inputId, agentConfigId: agent.id, agentName: agent.name }] : []
  })
  return { ...(assigned && { assignedAgentConfigId: assigned.id, assignedAgentName: assigned.name }), roles }
}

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
    startConfig: structuredClone(pipeline.startConfig),
    queue: entries,
    held: [],
    asked: [],
    rounds: {},
    isPlaying: false,
    testInput: null,
    log: new EventLog(),
    testApprovals: [],
    agentBindings: bindAgents(cloud, fields),
    ...fields,
  })
}

/** How the agent who worked last said that it went. */
const outcomeOf = ({ stepResults }: PipelineRunRow) => {
  const said = stepResults.findLast(({ type }) => type === 'agent_execution')?.data?.['resolutionStatus']
  return typeof said === 'string' ? said : null
}

export function toRun(cloud: Cloud, run: PipelineRunRow): PipelineRun {
  const card = cards(cloud).get(run.cardId ?? '')
  const project = projects(cloud).get(run.projectId ?? '')
  const pipeline = pipelines(cloud).get(run.pipelineId)
  const { id, status, isTestRun, isDryRun, pipelineId, stepResults, startedAt, completedAt, currentStep } = run
  return {
    id,
    status,
    isTestRun,
    isDryRun,
    pipelineId,
    stepResults,
    startedAt,
    completedAt,
    currentStep,
    pipeline: { name: pipeline?.name ?? run.name, steps: run.steps },
    definitionSnapshot: { steps: run.steps, ...(run.startConfig && { startConfig: run.startConfig }) },
    dagState: run.dagState,
    retention: run.retention ?? null,
    cardId: run.cardId,
    projectId: run.projectId,
    card: card ? { title: card.title, priority: card.priority, number: card.number } : null,
    agentResolution: run.agentResolution ?? outcomeOf(run),
    project: project ? { name: project.name } : null,
    launchedBy: { name: accounts(cloud).get(run.launcherId)?.name ?? '' },
    inputSnapshot: run.inputSnapshot ?? null,
    agentBindings: run.agentBindings ?? null,
    recoveryState: run.replacements ? { overrides: run.replacements } : null,
  }
}

export const storedEvents = ({ log }: PipelineRunRow) => log.events.map(({ data }) => data as StoredPipelineTestEvent)

/** Says what a test run does, in the form in which the program keeps it. Events count from 1: 0 is before the first. */
export function say(run: PipelineRunRow, type: string, data: Record<string, unknown> = {}, stepIndex?: number) {
  if (!run.isTestRun) return
  const event = { type, timestamp: now(), index: run.log.events.length + 1, data: structuredClone(data) }
  run.log.add(type, stepIndex === undefined ? event : { ...event, stepIndex })
}
