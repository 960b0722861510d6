import {
  Ban,
  CircleCheck,
  CircleHelp,
  CircleQuestionMark,
  CircleX,
  LoaderCircle,
  TriangleAlert,
  UserRoundCheck,
  type LucideIcon,
} from 'lucide-react'
import type { PipelineRunStatus } from '../../../api/pipeline-runs.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { BadgeVariant } from '../../../ui/Badge.tsx'

interface RunStatusStyle {
  label: TextKey
  color: `#${string}`
  icon: LucideIcon
  /** Of its badge. */
  variant: BadgeVariant
}

/** How a run of a workflow stands. */
export const RUN_STATUS_STYLES: Readonly<Record<PipelineRunStatus, RunStatusStyle>> = {
  running: { label: 'pipelines.runPage.running', color: '#3b82f6', icon: LoaderCircle, variant: 'accent' },
  waiting_approval: {
    label: 'pipelines.runPage.waitingApproval',
    color: '#f59e0b',
    icon: UserRoundCheck,
    variant: 'warning',
  },
  waiting_input: { label: 'pipelines.runPage.waitingInput', color: '#f59e0b', icon: CircleHelp, variant: 'warning' },
  waiting_recovery: {
    label: 'pipelines.runPage.waitingRecovery',
    color: '#fb7185',
    icon: TriangleAlert,
    variant: 'error',
  },
  completed: { label: 'pipelines.runPage.completed', color: '#22c55e', icon: CircleCheck, variant: 'success' },
  failed: { label: 'pipelines.runPage.failed', color: '#ef4444', icon: CircleX, variant: 'error' },
  cancelled: { label: 'pipelines.runPage.cancelled_status', color: '#6b7280', icon: Ban, variant: 'default' },
  test_running: { label: 'pipelines.runPage.testRunning', color: '#8b5cf6', icon: LoaderCircle, variant: 'ai' },
}

const UNKNOWN = { color: '#6b7280', icon: CircleQuestionMark, variant: 'default' } as const

/** Also for a status that only a newer cloud knows: it has no label, and is shown as it is written. */
export const runStatusStyle = (status: string): Omit<RunStatusStyle, 'label'> & { label?: TextKey } =>
  Object.hasOwn(RUN_STATUS_STYLES, status) ? RUN_STATUS_STYLES[status as PipelineRunStatus] : UNKNOWN

const UNDER_WAY: ReadonlySet<string> = new Set([
  'running',
  'test_running',
  'waiting_approval',
  'waiting_input',
  'waiting_recovery',
])
/** It goes on, or waits for somebody. */
export const isUnderWay = (status: string) => UNDER_WAY.has(status)
/** Something is being done at this moment. */
export const isTurning = (status: string) => status === 'running' || status === 'test_running'

/** `59s`, `1m 1s`, `60m 0s`. */
export function formatDuration(ms: number): string {
  const seconds = Math.max(0, Math.floor(ms / 1000)) || 0
  return seconds < 60 ? `${seconds}s` : `${Math.floor(seconds / 60)}m ${seconds % 60}s`
}

/** Without an end the run still goes on: give the time that the page has now. */
export function formatRunDuration(startedAt: string, completedAt?: string | number | null): string {
  const end = completedAt ? new Date(completedAt).getTime() : Date.now()
  // Two computers may disagree by a moment about when it began: then it has lasted no time.
  return formatDuration(end - Date.parse(startedAt))
}
