/*
 * Derives what a row shows for an AI task (title, subtitle, link and tint) and the order of the
 * rows, without keeping state. The subtitle needs the title already chosen, so that it does not
 * say the same thing twice. For rows of equal time, the order relies on a stable sort applied to
 * the reversed list.
 */
import {
  aiTaskSubjectFromLabel,
  isPipelineDelegationText,
  localizeAiTaskLabel,
} from '../../contexts/ai-tasks/labels.ts'
import type { AiTask } from '../../contexts/ai-tasks/task.ts'
import { workspacePath } from '../../contexts/session/last-workspace.ts'
import { text } from '../../core/i18n.ts'
import type { TextKey } from '../../core/texts.ts'

/** The pipeline run that a task is, or that it was handed to. */
export function aiTaskPipelineRunId({ type, detailPath = '', entityId }: AiTask): string | undefined {
  // The segment ends at the next /, ? or #: '/x/pipelines/run%201?tab=2' gives 'run%201', decoded
  // below to 'run 1'.
  const [, segment] = /\/pipelines\/([^/?#]+)/.exec(detailPath) ?? []
  if (!segment) return type === 'pipeline' ? entityId : undefined
  try {
    return decodeURIComponent(segment)
  } catch {
    // A malformed escape such as '%zz' makes the decoding throw; the task then counts as having no
    // run id.
    return undefined
  }
}

/** Nothing in the task names its pipeline run: its title has to be fetched. */
export const lacksRunTitle = (task: AiTask) =>
  !task.subjectTitle &&
  !aiTaskSubjectFromLabel(task.label) &&
  (task.type === 'pipeline' || isPipelineDelegationText(task.label))

/**
 * Prefers the stored subject, then one read from the label, then a general text for delegated
 * runs, and last the localized label itself.
 */
export function aiTaskTitle({ subjectTitle, label }: AiTask): string {
  const subject = subjectTitle?.trim() || aiTaskSubjectFromLabel(label)
  if (subject) return subject
  if (isPipelineDelegationText(label)) return text('aiTasks.pipelineRunFallbackTitle')
  return localizeAiTaskLabel(label) || text('aiTasks.completedDefault')
}

/** What the title does not say yet. */
export function aiTaskSubtitle({ phase, label, status }: AiTask, title: string): string {
  // The current step comes first, unless it merely announces a delegation or repeats the title.
  const step = isPipelineDelegationText(phase) ? '' : localizeAiTaskLabel(phase).trim()
  if (step && step !== title) return step
  const said = localizeAiTaskLabel(label)
  if (said && said !== title && aiTaskSubjectFromLabel(label) !== title) return said
  return status === 'error' ? text('aiTasks.missionFailed') : ''
}

export function aiTaskLink(task: AiTask): { to: string; label: TextKey } | undefined {
  const { detailPath, status, type, entityId, projectId } = task
  // A task with its own path is linked in any status. Without one, a link is built only once the
  // task is complete.
  if (detailPath) return { to: detailPath, label: status === 'running' ? 'aiTasks.viewLiveRun' : 'aiTasks.viewRun' }
  if (status !== 'complete') return undefined
  if (type === 'pipeline') return { to: `${workspacePath(task)}/pipelines/${entityId}`, label: 'aiTasks.viewRun' }
  return projectId ? { to: `${workspacePath(task)}/projects/${projectId}`, label: 'aiTasks.viewProject' } : undefined
}

export function aiTaskStatusTint({ status, resolutionStatus }: AiTask): string {
  if (status === 'running') return 'bg-violet/12 text-violet'
  if (status === 'error') return 'bg-error/12 text-error'
  // Neither running nor failed: a task without a resolution is shown as a success.
  if (!resolutionStatus || resolutionStatus === 'done') return 'bg-success/12 text-success'
  return resolutionStatus === 'partial' || resolutionStatus === 'needs_input'
    ? 'bg-warning/12 text-warning'
    : 'bg-error/12 text-error'
}

/**
 * The creation time wins, so an update does not move a task up the list. A missing or unreadable
 * date parses to NaN, which cannot be compared; it becomes 0 and sorts last.
 */
const timeOf = ({ createdAt, updatedAt }: Pick<AiTask, 'createdAt' | 'updatedAt'>) =>
  Date.parse(createdAt ?? updatedAt ?? '') || 0

/** The newest first; of two from the same moment, the one that came later. */
export const newestFirst = <Timed extends Pick<AiTask, 'createdAt' | 'updatedAt'>>(rows: readonly Timed[]) =>
  rows.toReversed().toSorted((one, other) => timeOf(other) - timeOf(one))
