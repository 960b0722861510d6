import {
  reconnectDraftProgress,
  reconnectMissionProgress,
  reconnectUnlockProgress,
  streamPipelineTestEvents,
} from '../../api/progress-streams.ts'
import { text } from '../../core/i18n.ts'
import { pause } from '../../core/pause.ts'
import type { TextKey } from '../../core/texts.ts'
import { COMPLETED, FAILED, pipelineEnd, pipelineSuccess, reconcileAiTaskStatus, type TaskPatch } from './reconcile.ts'
import type { AiTask, AiTaskLogEntry } from './task.ts'

type Data = Record<string, unknown>
/** What an event changes; with `ends`, nothing more is to be expected. */
interface Step {
  patch: TaskPatch
  ends?: boolean
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

function openStream({ type, orgSlug, wsSlug, entityId, eventIndex }: AiTask, signal: AbortSignal) {
  if (type === 'pipeline') return streamPipelineTestEvents(entityId, eventIndex, signal)
  const open = { wizard: reconnectDraftProgress, unlock: reconnectUnlockProgress }[type as string]
  return (open ?? reconnectMissionProgress)(orgSlug, wsSlug, entityId, eventIndex, signal)
}

/** What an event of a mission that goes on changes. Adds to `logs`. */
export function missionStep(event: string, data: Data, index: number, logs: AiTaskLogEntry[]): TaskPatch {
  const last = logs.at(-1)
  switch (event) {
    case 'step_started': {
      const toolId = textOf(data['toolId'])
      const stepNumber = typeof data['stepNumber'] === 'number' ? data['stepNumber'] : logs.length
      logs.push({ stepNumber, toolId, reasonSummary: textOf(data['reasonSummary']), status: 'running' })
      const phase = text('aiTasks.phaseStepTool', { step: logs.length, toolId })
      return { progress: Math.min(10 + 8 * index, 85), logs: [...logs], phase }
    }
    case 'step_completed':
      if (last) {
        const error = textOf(data['error'])
        logs[logs.length - 1] = { ...last, status: data['success'] ? 'success' : 'error', ...(error && { error }) }
      }
      return { logs: [...logs] }
    case 'planning':
      return { progress: 5, phase: text('aiTasks.phasePlanning') }
    case 'reviewing':
      return { progress: 90, phase: text('aiTasks.phaseReviewing') }
    case 'finalizing': {
      const phase = text('aiTasks.phasePostingResult')
      return { progress: 95, phase, label: phase }
    }
    default:
      return {}
  }
}

const CANCELLED_BY_USER = /^(?:cancelled by user|annul[ée] par l'?utilisateur)$/

/** Whether somebody stopped a test: its end says so in a sentence alone, in the language of that person. */
export const isCancelledByUserReason = (reason: unknown) => CANCELLED_BY_USER.test(textOf(reason).trim().toLowerCase())

const PIPELINE_PHASES: Record<string, TextKey> = {
  approval_requested: 'aiTasks.pipelinePhaseApproval',
  pipeline_step_waiting_input: 'aiTasks.pipelinePhaseNeedsInput',
  pipeline_step_executing: 'aiTasks.pipelinePhaseExecuting',
  notification_preview: 'aiTasks.pipelinePhaseNotifying',
}

function pipelineStep(event: string, data: Data, index: number, { phase, progress }: AiTask): Step {
  switch (event) {
    case 'test_completed':
      return { ends: true, patch: pipelineSuccess() }
    case 'test_failed':
      return { ends: true, patch: pipelineEnd(isCancelledByUserReason(data['reason'])) }
    case 'test_waiting_input':
      return {
        ends: true,
        patch: {
          status: 'running',
          progress: 96,
          label: text('aiTasks.pipelineNeedsInput'),
          phase: text('aiTasks.pipelinePhaseNeedsInput'),
        },
      }
    default: {
      const key = PIPELINE_PHASES[event]
      // Whoever showed it before may have counted in other steps: it never goes back.
      const reached = Math.max(progress, Math.min(8 + 6 * index, 92))
      return { patch: { progress: reached, phase: key ? text(key) : phase } }
    }
  }
}

/** The last event of everything but a mission, whose end only its detail tells in full. */
function lastStep(event: string, data: Data, { type, projectId }: AiTask): TaskPatch | undefined {
  if (event === 'error') return FAILED
  if (event === 'cancelled') {
    if (type === 'pipeline') return pipelineEnd(true)
    const said = text('aiTasks.missionCancelled')
    return { status: 'error', terminalState: 'cancelled', progress: 100, label: said, phase: said }
  }
  if (event !== 'complete') return undefined
  const key = ({ wizard: 'aiTasks.projectCreated', unlock: 'aiTasks.phaseUnlocked' } as const)[type as string]
  const created = textOf(data['projectId']) || projectId
  return { ...COMPLETED, label: text(key ?? 'aiTasks.missionCompleted'), ...(created && { projectId: created }) }
}

function creationStep(event: string, data: Data, index: number, { type, phase, progress }: AiTask): TaskPatch {
  const phaseName = type === 'unlock' ? textOf(data['phaseName']).trim() : ''
  return {
    phase: phaseName || phase,
    // Whoever followed it before may have counted in other steps: it never goes back.
    ...(event === 'task_created' && { progress: Math.max(progress, Math.min(20 + 5 * index, 90)) }),
  }
}

/** The cloud did not say anything, so nothing is known of the task. */
const isOutOfReach = (error: unknown) =>
  error instanceof Error && [text('api.networkError'), text('api.error.serverError')].includes(error.message)

/** Follows a task as long as its events come. */
async function followEvents(task: AiTask, change: (patch: TaskPatch) => void, signal: AbortSignal) {
  const update = (patch: TaskPatch) => {
    if (!signal.aborted) change(patch)
  }
  if (task.type === 'structure') return update(FAILED)

  const logs: AiTaskLogEntry[] = []
  let index = task.eventIndex
  const reconcile = async (at: number) => update(await reconcileAiTaskStatus(task, at, logs, signal))
  try {
    for await (const { event, data: sent } of openStream(task, signal)) {
      index++
      const data = (sent ?? {}) as Data
      const isMission = task.type === 'mission'
      const last = lastStep(event, data, task)
      if (last && isMission) return await reconcile(index)
      if (last) return update({ ...last, eventIndex: index })
      const { patch, ends }: Step = isMission
        ? { patch: missionStep(event, data, index, logs) }
        : task.type === 'pipeline'
          ? pipelineStep(event, data, index, task)
          : { patch: creationStep(event, data, index, task) }
      update({ ...patch, eventIndex: index })
      if (ends) return
    }
  } catch {
    if (signal.aborted) return
    // Its events can't be had, which says nothing of the work itself: the cloud knows.
    return reconcile(task.eventIndex).catch((error: unknown) =>
      update(isOutOfReach(error) ? { phase: text('aiTasks.phaseReconnecting') } : FAILED),
    )
  }
  await reconcile(index).catch(() => update({ eventIndex: index, phase: text('aiTasks.phaseReconnecting') }))
}

const FIRST_PAUSE_MS = 2000
const LONGEST_PAUSE_MS = 30_000

/**
 * Follows a task that was running when the program was last closed, until it ends or the signal does. Events that break
 * off say nothing of what is being created: as long as the cloud is at it, it is followed on.
 */
export async function followAiTaskProgress(task: AiTask, change: (patch: TaskPatch) => void, signal: AbortSignal) {
  let now = task
  for (let wait = FIRST_PAUSE_MS; ; wait = Math.min(wait * 2, LONGEST_PAUSE_MS)) {
    const note = (patch: TaskPatch) => {
      now = { ...now, ...patch }
      change(patch)
    }
    await followEvents(now, note, signal)
    const isCreation = now.type === 'unlock' || now.type === 'wizard'
    if (!isCreation || now.status !== 'running' || signal.aborted) return
    await pause(wait, signal)
    if (signal.aborted) return
  }
}
