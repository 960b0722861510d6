import type { MissionResolution } from '../../api/missions.ts'

export interface AiTaskLogEntry {
  stepNumber: number
  toolId: string
  reasonSummary: string
  status: 'running' | 'success' | 'error'
  error?: string
}

/** A long piece of AI work that the person started: it is followed wherever they are in the program. */
export interface AiTask {
  /** `mission-<run>`, `pipeline-<run>`, `draft-<draft>`, `unlock-<project>` or `structure-<card>`. */
  id: string
  type: 'mission' | 'pipeline' | 'wizard' | 'unlock' | 'structure'
  /** In the language of the moment at which it was written. */
  label?: string
  /** The name of the card, phase or pipeline that it is about. */
  subjectTitle?: string
  status: 'running' | 'complete' | 'error'
  terminalState?: 'completed' | 'failed' | 'cancelled'
  resolutionStatus?: MissionResolution | null
  /** It runs, and has not moved for a long time. */
  possiblyInterrupted?: boolean
  /** In percent. */
  progress: number
  projectId?: string
  orgSlug: string
  wsSlug: string
  /** The run, draft, project or card that is followed. */
  entityId: string
  /** How many events were taken in: from there it goes on after a reload. */
  eventIndex: number
  /** Null while the person has not seen it. */
  readAt?: string | null
  /** A screen that shows it live. */
  detailPath?: string
  /** What it does now. */
  phase?: string
  notifyOnComplete?: boolean
  /** The steps of a mission. */
  logs?: AiTaskLogEntry[]
  createdAt?: string
  updatedAt?: string
}

export const storageKeyOf = (userId: string) => `quillon_ai_tasks:v2:${userId}`

const isTask = (value: unknown): value is AiTask =>
  typeof value === 'object' && value !== null && typeof (value as AiTask).id === 'string'

/** Tasks from before there was a mark for them count as read. */
const withReadMark = (task: AiTask): AiTask =>
  'readAt' in task ? task : { ...task, readAt: task.updatedAt ?? task.createdAt ?? new Date().toISOString() }

export function loadAiTasks(userId: string): AiTask[] {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(storageKeyOf(userId)) ?? '[]')
    return Array.isArray(stored) ? stored.filter(isTask).map(withReadMark) : []
  } catch {
    return []
  }
}

export function saveAiTasks(userId: string, tasks: readonly AiTask[]) {
  try {
    const kept = tasks.map(({ logs: _logs, phase: _phase, ...task }) => task)
    localStorage.setItem(storageKeyOf(userId), JSON.stringify(kept))
  } catch {
    // the list in memory stays
  }
}
