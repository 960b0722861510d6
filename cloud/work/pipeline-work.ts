/*
 * Plays pipeline runs by taking steps off the queue of a run, performing them one at a time and
 * choosing from their outcome what comes next. The state lives on the run itself: the queue, the
 * held steps that still wait for others, the edges, the results and the variables. A finished step
 * sends its targets to the held ones, moves those that are ready into the queue and passes over
 * what can no longer be reached. Gates, questions and failed agents leave the run waiting; a
 * decision at a gate finishes that step and enters the same loop again. Only one loop plays a run
 * at a time.
 */
import type { PipelineStepResult } from '../../renderer/api/pipeline-runs.ts'
import type {
  ApprovalGateStep,
  LoopStep,
  NotificationChannel,
  NotificationStep,
  PipelineStep,
} from '../../renderer/api/pipeline-steps.ts'
import { notify } from '../people/notifications.ts'
import { isOver, say, type PipelineRunRow } from '../pipelines/pipeline-runs.ts'
import { cards } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { languageOf } from '../server/directory.ts'
import { now } from '../server/input.ts'
import { sayIn } from '../server/words.ts'
import { act } from './pipeline-actions.ts'
import { AgentFailure, runAgent } from './pipeline-agents.ts'
import { evaluate, fillIn, targetsOf, valuesAt } from './pipeline-values.ts'

/** What came of a step, and where it goes on. */
export interface Outcome {
  /**
   * Left out, it means completed.
   */
  status?: 'completed' | 'skipped' | 'waiting_input'
  /** Why it waits. */
  reason?: string
  /**
   * Kept as the result of the step; outputVariables in it also become variables of the run once
   * the step completes.
   */
  data: Record<string, unknown>
  /**
   * The chosen ways only. Others that the step could have taken are ruled out, and undefined
   * chooses none.
   */
  next: number[] | undefined
}

/** Stops the run at a gate. A test run decides by itself after a while, so nobody has to sit there. */
function waitAtGate(cloud: Cloud, run: PipelineRunRow, index: number, step: ApprovalGateStep) {
  const { approverIds = [] } = step
  const message = fillIn(step.message ?? '', valuesAt(cloud, run, index)).text
  // An open gate keeps the steps behind it within reach and keeps the run from ending while its
  // queue is empty.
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
  // This very object marks the request. The timer below looks for it again, so a later request at
  // the same gate is not mistaken for it.
  const approval = { stepIndex: index, message, approverIds, timeoutMs, requestedAt, expiresAt }
  run.testApprovals.push(approval)
  say(run, 'approval_requested', approval, index)
  // Runs beside the loop, so other ways of the test need not wait for the ten seconds.
  cloud.play(async () => {
    await cloud.pause(timeoutMs / 1000)
    // Gone when somebody has decided already or the run has ended; the timer then has nothing left
    // to do.
    if (!run.testApprovals.includes(approval)) return
    say(run, 'approval_auto', { decision: 'approved', autoApproved: true, afterMs: timeoutMs }, index)
    await decideGate(cloud, run, index, true)
  })
}

/** Only the program itself can be told here: no other system is connected. */
function tell(cloud: Cloud, run: PipelineRunRow, index: number, step: NotificationStep): Outcome {
  const { channels = ['in_app'], severity = 'info', message: template = '' } = step
  const { text: message, missingVariables } = fillIn(template, valuesAt(cloud, run, index))
  const words = sayIn(languageOf(cloud, run.workspaceId))
  // A dry run delivers nothing and lists its channels as skipped. Otherwise each channel is either
  // delivered or refused with an error, and a refusal does not fail the step.
  const isSent = !run.isDryRun
  const isReached = (channel: NotificationChannel) => channel === 'in_app' || channel === 'chat'
  const delivered = isSent ? channels.filter(isReached) : []
  const refused = isSent ? channels.filter((channel) => !isReached(channel)) : []
  const refusal = words('Nobody has connected it to this workspace.', 'Personne ne l’a relié à cet espace de travail.')
  const data = {
    channels,
    severity,
    message,
    template,
    missingVariables,
    deliveredChannels: delivered,
    skippedChannels: isSent ? [] : channels,
    ...(refused.length && { deliveryErrors: Object.fromEntries(refused.map((channel) => [channel, refusal])) }),
  }
  say(run, 'notification_preview', data, index)
  const meta = { message, severity, pipelineName: run.name, pipelineRunId: run.id }
  // One notification to the launcher covers both channels, so asking for in_app and chat does not
  // tell the same thing twice.
  if (delivered.length)
    notify(cloud, run.launcherId, { type: 'pipeline_notification', workspaceId: run.workspaceId, meta })
  return { data, next: step.nextSteps }
}

/** Leads back into its steps until it has gone round often enough. */
function goRound(run: PipelineRunRow, index: number, step: LoopStep): Outcome {
  const { maxIterations = 3, onLoopSteps = [], onDoneSteps } = step
  const currentIteration = (run.rounds[index] ?? 0) + 1
  const data = { currentIteration, maxIterations }
  say(run, 'loop_iteration', data, index)
  // With three iterations, rounds 1 and 2 lead back and round 3 leads on, so steps that also come
  // before the loop are taken three times. With nothing to go back to, the loop is done at once.
  const isDone = currentIteration >= maxIterations || !onLoopSteps.length
  // Set back to 0 at the end, so a loop inside another one starts afresh when it is reached again.
  run.rounds[index] = isDone ? 0 : currentIteration
  return { data, next: isDone ? onDoneSteps : onLoopSteps }
}

/**
 * What is thrown here is caught by the loop of the run and fails the step.
 */
async function perform(cloud: Cloud, run: PipelineRunRow, index: number, step: PipelineStep): Promise<Outcome> {
  switch (step.type) {
    case 'agent_execution':
      return runAgent(cloud, run, index, step)
    case 'action': {
      const data = act(cloud, run, index, step)
      say(run, 'action_preview', data, index)
      return { data, next: step.nextSteps }
    }
    case 'notification':
      return tell(cloud, run, index, step)
    case 'condition': {
      const data = evaluate(cloud, run, index, step)
      say(run, 'condition_evaluated', data, index)
      const single = (target: number | undefined) => (target === undefined ? [] : [target])
      // A list wins over the single target, even an empty one, which then leads nowhere.
      return {
        data,
        next: data.conditionMet
          ? (step.onTrueSteps ?? single(step.onTrue))
          : (step.onFalseSteps ?? single(step.onFalse)),
      }
    }
    case 'loop':
      return goRound(run, index, step)
    case 'approval_gate':
      // The loop of the run turns gates aside before it comes here.
      throw new Error('A gate waits; it is not performed.')
  }
}

/** The last word on a step: one that is taken again has a new one. */
function keepResult(run: PipelineRunRow, result: PipelineStepResult) {
  // One result for each step, the newest at the end. Looking for earlier data and deciding whether
  // a step was taken both count on that.
  run.stepResults = [...run.stepResults.filter(({ stepIndex }) => stepIndex !== result.stepIndex), result]
}

/** All steps to which a run can still come from these. */
function reachableFrom({ steps }: PipelineRunRow, starts: readonly number[]) {
  const found = new Set(starts)
  // A set being walked also visits what is added on the way, so this follows the ways to their
  // end. A target found twice is not added again, which ends circles.
  for (const index of found) for (const target of targetsOf(steps[index])) found.add(target)
  return found
}

const comingFrom = ({ steps }: PipelineRunRow, target: number) =>
  steps.flatMap((step, index) => (targetsOf(step).includes(target) ? [index] : []))

/** Whether enough of the steps before it have led here. */
function isReady(run: PipelineRunRow, target: number, alive: ReadonlySet<number>) {
  const { incomingMode = 'any', incomingLimit = 1 } = run.steps[target]!
  // A set, because a loop can record the same source several times and first_n counts different
  // sources.
  const arrived = new Set(run.dagState.satisfiedEdges[target])
  if (incomingMode === 'any') return true
  if (incomingMode === 'first_n') return arrived.size >= incomingLimit
  // A source that can't be reached any more is not waited for; otherwise a branch not taken would
  // block the step for good.
  return comingFrom(run, target).every((source) => arrived.has(source) || !alive.has(source))
}

/** Steps to which no way leads any more are passed over. */
function passOver(run: PipelineRunRow, from: number, ways: readonly number[], alive: ReadonlySet<number>) {
  const { dagState, stepResults } = run
  for (const target of ways) {
    // Noted even if the target can still be reached another way, so the event can later name all
    // that ruled it out.
    dagState.cancelledEdges[target] = [...(dagState.cancelledEdges[target] ?? []), from]
    if (alive.has(target) || !run.steps[target] || stepResults.some(({ stepIndex }) => stepIndex === target)) continue
    const time = now()
    const { type, incomingMode = 'any' } = run.steps[target]
    // Kept before going deeper: the result is what stops the walk when the ways lead back here.
    keepResult(run, { stepIndex: target, type, status: 'skipped', startedAt: time, completedAt: time, data: {} })
    say(run, 'pipeline_step_skipped', { cancelledBy: dagState.cancelledEdges[target], incomingMode }, target)
    passOver(run, target, targetsOf(run.steps[target]), alive)
  }
}

/** Goes on along the ways that a step has chosen. */
function goOn(run: PipelineRunRow, index: number, next: readonly number[] = []) {
  const { dagState, queue } = run
  // A step is taken again only where its own way has led back to it.
  const isNews = (target: number) =>
    !run.stepResults.some(({ stepIndex }) => stepIndex === target) || reachableFrom(run, [target]).has(index)
  // If steps 1 and 3 both lead to 4 and 4 was taken after 1, the arrival from 3 is dropped, since
  // 4 does not lead back to 3. In a loop it does, and the step is taken again.
  const targets = next.filter((target) => run.steps[target] && isNews(target))
  for (const target of targets) {
    // The latest arrival stands last, where the search for the previous step looks. Eight are
    // kept, so a long loop does not make the list grow.
    dagState.satisfiedEdges[target] = [...(dagState.satisfiedEdges[target] ?? []), index].slice(-8)
    // A loop may have ruled out in its first round what it takes in the last.
    const ruledOut = dagState.cancelledEdges[target]?.filter((from) => from !== index)
    if (ruledOut) dagState.cancelledEdges[target] = ruledOut
  }
  run.held = [...new Set([...run.held, ...targets])]
  // Held steps count as alive here, so what lies behind them is not passed over while they wait.
  const alive = reachableFrom(run, [...queue, ...dagState.pendingApprovalIndices, ...run.held])
  // Those that are held wait for others, not for themselves.
  const others = reachableFrom(run, [...queue, ...dagState.pendingApprovalIndices])
  // A step is queued once, however many ways have led to it by now.
  for (const target of run.held) if (isReady(run, target, others) && !queue.includes(target)) queue.push(target)
  run.held = run.held.filter((target) => !queue.includes(target))
  // Worked out after the queue and the held steps are up to date, since passing over depends on
  // what is still alive.
  const left = targetsOf(run.steps[index]).filter((target) => !targets.includes(target))
  passOver(run, index, left, alive)
}

function writeVariables(run: PipelineRunRow, index: number, data: Record<string, unknown>) {
  const { outputVariables = {}, outputVariableDefinitions = [] } = data as {
    outputVariables?: Record<string, unknown>
    outputVariableDefinitions?: { name: string; type: string }[]
  }
  // The highest count of any loop under way. It is 1 once a loop has led back for the first time,
  // so what is written then is marked as iteration 2; the first pass has no mark.
  const round = Math.max(0, ...Object.values(run.rounds))
  // A variable may be called like something that every object has.
  const variables = Object.assign(Object.create(null), run.dagState.variables) as Record<string, unknown>
  // A name written before is replaced, together with its source and time.
  for (const [name, value] of Object.entries(outputVariables))
    variables[name] = {
      value,
      type: outputVariableDefinitions.find((known) => known.name === name)?.type ?? 'json',
      sourceStepIndex: index,
      sourceStepLabel: run.steps[index]!.label,
      updatedAt: now(),
      ...(round > 0 && { loopIteration: round + 1 }),
    }
  run.dagState.variables = variables
}

function finishStep(run: PipelineRunRow, index: number, startedAt: string, outcome: Outcome) {
  const { status = 'completed', reason, data, next } = outcome
  const { type, label: description, incomingMode = 'any' } = run.steps[index]!
  const completedAt = now()
  const error = reason === undefined ? {} : { error: reason }
  keepResult(run, { stepIndex: index, type, status, startedAt, completedAt, ...error, data })
  // Returns before going on, so nothing behind the question is queued until it is answered.
  if (status === 'waiting_input') return say(run, 'pipeline_step_waiting_input', { reason, data }, index)
  // A skipped step writes no variables but still leads on to its next steps.
  if (status === 'skipped') say(run, 'pipeline_step_skipped', { incomingMode }, index)
  else {
    writeVariables(run, index, data)
    const durationMs = Date.parse(completedAt) - Date.parse(startedAt)
    say(run, 'pipeline_step_completed', { description, durationMs, data }, index)
  }
  goOn(run, index, next)
}

/** A step that came to nothing ends the run, unless somebody can have it taken again. */
function failStep(run: PipelineRunRow, index: number, startedAt: string, error: Error) {
  const { type, label: description } = run.steps[index]!
  // Only this kind of error carries an agent and can be recovered from; others end the run.
  const agent = error instanceof AgentFailure ? error.agent : null
  const data = agent ? { data: { agentId: agent.id, agent: { name: agent.name } } } : {}
  const { message } = error
  keepResult(run, {
    stepIndex: index,
    type,
    status: 'failed',
    startedAt,
    completedAt: now(),
    error: message,
    ...data,
  })
  say(run, 'pipeline_step_failed', { description, error: message }, index)
  if (!agent) return endRun(run, 'failed', message)
  // Neither the log nor the queue is closed here, as the run may still go on.
  Object.assign(run.dagState, { activeSteps: [], waitingRecoveryStepIndices: [index] })
  run.status = 'waiting_recovery'
}

/** Plays a run on from where it stands: until it ends, or has to wait for somebody. */
export async function playRun(cloud: Cloud, run: PipelineRunRow): Promise<void> {
  // Whoever plays it already takes what has come meanwhile.
  if (run.isPlaying) return
  // Nothing is awaited between the check and this line, so two callers can't both get past it.
  run.isPlaying = true
  try {
    await play(cloud, run)
  } finally {
    // Given back even after an error; a run left marked as playing could not be played again.
    run.isPlaying = false
  }
}

async function play(cloud: Cloud, run: PipelineRunRow): Promise<void> {
  while (run.queue.length && !isOver(run)) {
    const index = run.queue.shift()!
    const step = run.steps[index]
    // A number without a step is dropped and the run goes on with the rest of the queue.
    if (!step) continue
    run.currentStep = index
    run.dagState.activeSteps = [index]
    const startedAt = now()
    const common = { description: step.label, incomingMode: step.incomingMode ?? 'any' }
    say(
      run,
      'pipeline_step_executing',
      { ...common, incomingEdges: run.dagState.satisfiedEdges[index]?.slice(-1) ?? [] },
      index,
    )
    await cloud.pause(0.7)
    // The run may have been stopped during the pause; nothing more is written to it then.
    if (isOver(run)) return
    if (step.type === 'approval_gate') {
      // Asked once more, it has no answer yet.
      run.stepResults = run.stepResults.filter(({ stepIndex }) => stepIndex !== index)
      waitAtGate(cloud, run, index, step)
      // Other ways of a test go on meanwhile.
      if (run.isTestRun) continue
      // A real run leaves its queue as it is, and the decision at the gate takes it up again.
      return
    }
    try {
      const outcome = await perform(cloud, run, index, step)
      // An agent can take long. What it brings after the run was stopped is not kept.
      if (isOver(run)) return
      finishStep(run, index, startedAt, outcome)
      if (outcome.status === 'waiting_input') return waitForInput(run, index, outcome.reason)
    } catch (error) {
      if (isOver(run)) return
      return failStep(run, index, startedAt, error as Error)
    }
  }
  // An empty queue is not the end while a gate of a test is open; its decision fills the queue and
  // plays on.
  if (!isOver(run) && !run.dagState.pendingApprovalIndices.length) endRun(run, 'completed')
}

/** An agent has asked something. A test ends with the question. */
function waitForInput(run: PipelineRunRow, index: number, reason?: string) {
  Object.assign(run.dagState, { activeSteps: [], waitingInputStepIndices: [index] })
  run.status = 'waiting_input'
  say(run, 'test_waiting_input', { reason, stepIndex: index })
  // A real run keeps its log open because it goes on with the answer.
  if (!run.isTestRun) return
  run.completedAt = now()
  run.log.end()
}

export function endRun(run: PipelineRunRow, status: 'completed' | 'failed' | 'cancelled', reason?: string) {
  const nothingWaits = { pendingApprovalIndices: [], waitingInputStepIndices: [], waitingRecoveryStepIndices: [] }
  // Cleared before the event is said, because the event carries this state and should show nothing
  // as open.
  Object.assign(run.dagState, { activeSteps: [], ...nothingWaits })
  // Emptying the test approvals also makes timers still running at gates do nothing.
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
  // Only tests keep such a request. For a real run the time of the decision stands in as the start
  // of the step.
  const asked = run.testApprovals.find(({ stepIndex }) => stepIndex === index)
  // Taken away first, so that the timer of the gate does not decide a second time.
  run.testApprovals = run.testApprovals.filter((approval) => approval !== asked)
  run.dagState.pendingApprovalIndices = run.dagState.pendingApprovalIndices.filter((pending) => pending !== index)
  // The run has to count as running again before it is played on.
  run.status = run.isTestRun ? 'test_running' : 'running'
  const data = { decision: isApproved ? 'approved' : 'rejected', ...(reason && { reason }) }
  finishStep(run, index, asked?.requestedAt ?? now(), {
    data,
    next: isApproved ? step.onApprovedSteps : step.onRejectedSteps,
  })
  // If other ways of a test are being played, this returns at once and that loop finds the new
  // steps in the queue.
  await playRun(cloud, run)
}
