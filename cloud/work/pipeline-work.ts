import type { PipelineStepResult } from '../../renderer/api/pipeline-runs.ts'
import type {
  ActionStep,
  AgentExecutionStep,
  ApprovalGateStep,
  PipelineStep,
} from '../../renderer/api/pipeline-steps.ts'
import { playMission, subjectOf } from './agent-work.ts'
import { agents, type AgentRow } from '../agents/agents.ts'
import { addComment } from '../projects/card-talk.ts'
import { placeInColumn } from '../projects/card-places.ts'
import { cards, changeCard } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { now } from '../server/input.ts'
import { addMission } from '../agents/missions.ts'
import { notify } from '../people/notifications.ts'
import { isOver, replacementKey, say, type PipelineRunRow } from '../pipelines/pipeline-runs.ts'
import { columnsOfScope, defaultScopeOf } from '../projects/projects.ts'
import { workspaceStatuses } from '../projects/progress-statuses.ts'

/** An agent's work that came to nothing. A person decides how the run goes on. */
class AgentFailure extends Error {
  readonly agent: AgentRow
  constructor(message: string, agent: AgentRow) {
    super(message)
    this.agent = agent
  }
}

type Outcome = { data: Record<string, unknown>; next: number[] | undefined }

/** The agent of a step: one who took over, the one of its role, a fixed one, the card's own, or the first that has time. */
function agentFor(cloud: Cloud, run: PipelineRunRow, index: number, step: AgentExecutionStep) {
  const role = run.agentBindings?.roles.find(({ inputId }) => inputId === step.contextInputId)
  const agentId = run.replacements?.[replacementKey(run, index)] ?? role?.agentConfigId ?? step.agentId
  const assigned = cards(cloud).get(run.cardId ?? '')?.assigneeIds ?? []
  const known = agents(cloud).filter(({ workspaceId }) => workspaceId === run.workspaceId)
  const found =
    known.find(({ id }) => id === agentId) ??
    known.find(({ userId }) => assigned.includes(userId)) ??
    known.find(({ status, isSystem }) => status === 'active' && !isSystem)
  if (!found) throw new Error('No agent can take this step.')
  return found
}

async function runAgent(cloud: Cloud, run: PipelineRunRow, index: number, step: AgentExecutionStep): Promise<Outcome> {
  const agent = agentFor(cloud, run, index, step)
  const card = cards(cloud).get(run.cardId ?? '')
  const objective = step.objective ?? step.label ?? ''
  const summary = { objectiveMet: true, confidence: 'high', actionsPerformed: [objective], openQuestions: [] }
  const result = {
    data: { agentId: agent.id, agent: { name: agent.name }, agentRunStatus: 'completed', stepsExecuted: 4, summary },
    next: step.nextSteps,
  }
  if (run.isTestRun) {
    const tokens = { promptTokens: 1840, completionTokens: 260, totalTokens: 2100 }
    say(run, 'agent_prompt', { systemPrompt: `You are ${agent.name}.`, userMessage: objective }, index)
    await cloud.pause(0.6)
    say(
      run,
      'agent_llm_call',
      { phase: 'planning', model: 'quillon-large', durationMs: 900, tokens, cost: 0.01 },
      index,
    )
    say(run, 'agent_tool_call', { toolName: 'get_card_details', args: {}, isDryRun: run.isDryRun }, index)
    await cloud.pause(0.6)
    say(run, 'agent_tool_result', { toolName: 'get_card_details', success: true }, index)
    say(run, 'agent_review', { summary: objective, review: summary, status: 'completed', stepsExecuted: 1 }, index)
    return result
  }
  const mission = addMission(cloud, {
    workspaceId: run.workspaceId,
    agentUserId: agent.userId,
    launcherUserId: run.launcherId,
    objective,
    ...subjectOf(cloud, card, run.projectId),
  })
  run.dagState.activeAgentMissionRuns[index] = mission.id
  await playMission(cloud, mission)
  delete run.dagState.activeAgentMissionRuns[index]
  if (mission.status === 'failed' || mission.status === 'cancelled') throw new AgentFailure(mission.status, agent)
  return { ...result, data: { ...result.data, agentRunStatus: mission.status } }
}

const INTENTS = { todo: 0, in_progress: 50, done: 100 }

/** Changes the card as the step says; a dry run only tells what it would do. */
function act(cloud: Cloud, run: PipelineRunRow, index: number, step: ActionStep): Outcome {
  const { actionType = 'move_card', targetColumnIntent = 'in_progress', commentTemplate = '' } = step
  const card = cards(cloud).get(run.cardId ?? '')
  const data = { actionType, targetColumnIntent, comment: commentTemplate, cardTitle: card?.title }
  const isReal = card && !run.isTestRun && !run.isDryRun
  if (isReal && actionType === 'add_card_comment') addComment(cloud, card, run.launcherId, { content: commentTemplate })
  if (isReal && actionType === 'update_card_fields') changeCard(cloud, card.id, step.fieldUpdates as never)
  if (isReal && actionType === 'move_card') {
    const wanted = workspaceStatuses(cloud, run.workspaceId).find(
      ({ progress }) => progress === INTENTS[targetColumnIntent],
    )
    const columns = columnsOfScope(cloud, defaultScopeOf(cloud, card.projectId)?.id)
    const column = columns.find(({ progressStatusId }) => progressStatusId === wanted?.id)
    if (column) placeInColumn(cloud, card, column.id)
    changeCard(cloud, card.id, { status: targetColumnIntent === 'done' ? 'done' : 'open' })
  }
  const outcome = { ...data, actionStatus: isReal ? 'applied' : 'dry_run' }
  say(run, 'action_preview', outcome, index)
  return { data: outcome, next: step.nextSteps }
}

/** Stops the run at a gate. A test run decides by itself after a while, so nobody has to sit there. */
function waitAtGate(cloud: Cloud, run: PipelineRunRow, index: number, step: ApprovalGateStep) {
  const { message = '', approverIds = [] } = step
  run.dagState.pendingApprovalIndices.push(index)
  if (!run.isTestRun) {
    run.status = 'waiting_approval'
    const card = cards(cloud).get(run.cardId ?? '')
    for (const approver of approverIds)
      notify(cloud, approver, {
        type: 'pipeline_notification',
        workspaceId: run.workspaceId,
        ...(card && { taskId: card.id, taskTitle: card.title, projectId: card.projectId }),
        meta: {
          message,
          severity: 'warning',
          pipelineName: run.name,
          pipelineRunId: run.id,
          requiresHumanAction: true,
        },
      })
    return
  }
  const timeoutMs = 10_000
  const requestedAt = now()
  const expiresAt = new Date(Date.now() + timeoutMs).toISOString()
  const approval = { stepIndex: index, message, approverIds, timeoutMs, requestedAt, expiresAt }
  run.testApprovals.push(approval)
  say(run, 'approval_requested', approval, index)
  cloud.play(async () => {
    await cloud.pause(timeoutMs / 1000)
    if (!run.testApprovals.includes(approval)) return
    say(run, 'approval_auto', { decision: 'approved', autoApproved: true, afterMs: timeoutMs }, index)
    await decideGate(cloud, run, index, true)
  })
}

async function perform(cloud: Cloud, run: PipelineRunRow, index: number, step: PipelineStep): Promise<Outcome> {
  switch (step.type) {
    case 'agent_execution':
      return runAgent(cloud, run, index, step)
    case 'action':
      return act(cloud, run, index, step)
    case 'notification': {
      const { channels = ['in_app'], severity = 'info', message = '' } = step
      const data = { channels, severity, message, deliveredChannels: channels, skippedChannels: [] }
      say(run, 'notification_preview', data, index)
      const meta = { message, severity, pipelineName: run.name, pipelineRunId: run.id }
      if (!run.isTestRun)
        notify(cloud, run.launcherId, { type: 'pipeline_notification', workspaceId: run.workspaceId, meta })
      return { data, next: step.nextSteps }
    }
    case 'condition': {
      const { field = '', operator = 'eq', value = '' } = step
      const data = { field, fieldValue: value, operator, expectedValue: value, conditionMet: true }
      say(run, 'condition_evaluated', data, index)
      return { data, next: step.onTrueSteps }
    }
    case 'loop': {
      const data = { currentIteration: 1, maxIterations: step.maxIterations ?? 3 }
      say(run, 'loop_iteration', data, index)
      return { data, next: step.onDoneSteps }
    }
    case 'approval_gate':
      throw new Error('A gate waits; it is not performed.')
  }
}

function finishStep(run: PipelineRunRow, index: number, startedAt: string, { data, next = [] }: Outcome) {
  const result: PipelineStepResult = {
    ...{ stepIndex: index, type: run.steps[index]!.type, status: 'completed', startedAt, completedAt: now(), data },
  }
  run.stepResults.push(result)
  const durationMs = Date.parse(result.completedAt!) - Date.parse(startedAt)
  say(run, 'pipeline_step_completed', { description: run.steps[index]!.label, durationMs, data }, index)
  for (const target of next) {
    if (target < 0) continue
    run.dagState.satisfiedEdges[target] = [...(run.dagState.satisfiedEdges[target] ?? []), index]
    if (!run.queue.includes(target) && !run.stepResults.some(({ stepIndex }) => stepIndex === target))
      run.queue.push(target)
  }
}

/** Plays a run on from where it stands: until it ends, or has to wait for somebody. */
export async function playRun(cloud: Cloud, run: PipelineRunRow): Promise<void> {
  while (run.queue.length && !isOver(run)) {
    const index = run.queue.shift()!
    const step = run.steps[index]
    if (!step) continue
    run.currentStep = index
    run.dagState.activeSteps = [index]
    const startedAt = now()
    say(run, 'pipeline_step_executing', { description: step.label, incomingMode: step.incomingMode ?? 'any' }, index)
    await cloud.pause(0.7)
    if (isOver(run)) return
    if (step.type === 'approval_gate') return waitAtGate(cloud, run, index, step)
    try {
      finishStep(run, index, startedAt, await perform(cloud, run, index, step))
    } catch (error) {
      const { message } = error as Error
      const common = { stepIndex: index, type: step.type, startedAt, completedAt: now() }
      const agent = error instanceof AgentFailure ? error.agent : null
      const data = agent && { data: { agentId: agent.id, agent: { name: agent.name } } }
      run.stepResults.push({ ...common, status: 'failed', error: message, ...data })
      if (!agent) return endRun(run, 'failed', message)
      Object.assign(run.dagState, { activeSteps: [], waitingRecoveryStepIndices: [index] })
      run.status = 'waiting_recovery'
      return
    }
  }
  if (!isOver(run)) endRun(run, 'completed')
}

export function endRun(run: PipelineRunRow, status: 'completed' | 'failed' | 'cancelled', reason?: string) {
  const nothingWaits = { pendingApprovalIndices: [], waitingInputStepIndices: [], waitingRecoveryStepIndices: [] }
  Object.assign(run.dagState, { activeSteps: [], ...nothingWaits })
  Object.assign(run, { status, completedAt: now(), testApprovals: [] })
  if (status === 'completed') say(run, 'test_completed', { totalSteps: run.steps.length, dagState: run.dagState })
  else say(run, 'test_failed', { reason })
  run.log.end()
}

/** Takes somebody's word at a gate and goes on along its branch. */
export async function decideGate(
  cloud: Cloud,
  run: PipelineRunRow,
  index: number,
  isApproved: boolean,
  reason?: string,
) {
  const step = run.steps[index] as ApprovalGateStep
  run.testApprovals = run.testApprovals.filter(({ stepIndex }) => stepIndex !== index)
  run.dagState.pendingApprovalIndices = run.dagState.pendingApprovalIndices.filter((pending) => pending !== index)
  run.status = run.isTestRun ? 'test_running' : 'running'
  const data = { decision: isApproved ? 'approved' : 'rejected', ...(reason && { reason }) }
  finishStep(run, index, now(), { data, next: isApproved ? step.onApprovedSteps : step.onRejectedSteps })
  await playRun(cloud, run)
}
