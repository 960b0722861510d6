import type { CodexRuntimeSnapshot } from '../../../../shared/bridge/codexRuntime.ts'
import type { LocalExecutionRecord, LocalExecutionSnapshot } from '../../../../shared/bridge/localExecution.ts'
import type { LocalRepository } from '../../../../shared/bridge/repos.ts'
import type { ToolDescriptor } from '../../../../shared/bridge/tools.ts'

const timeOf = ({ interruptedAt, endedAt, startedAt }: LocalExecutionRecord) =>
  Date.parse(interruptedAt ?? endedAt ?? startedAt ?? '') || 0
const rankOf = ({ status }: LocalExecutionRecord) => (status === 'interrupted' ? 0 : 1)

/** Interrupted runs wait for a decision, so they stand first; within both groups the latest does. */
export const sortRunsInterruptedFirst = (records: readonly LocalExecutionRecord[]) =>
  records.toSorted((a, b) => rankOf(a) - rankOf(b) || timeOf(b) - timeOf(a))

/** Whether the folder that the run worked in is still there. */
export function canResumeRun(record: LocalExecutionRecord, repositories: readonly LocalRepository[]): boolean {
  const { resumeAvailable, repositoryId, repositoryName } = record
  if (resumeAvailable === false) return false
  if (!repositoryId && !repositoryName) return true
  return repositories.some(({ exists, id, name }) => exists && (id === repositoryId || name === repositoryName))
}

export const isCancelledRun = ({ status, cancellationAckPending }: LocalExecutionRecord) =>
  status === 'cancelled' || cancellationAckPending === true

export type Health = 'error' | 'serving' | 'available' | 'starting' | 'idle'

/** How this computer stands as a place where missions run, as one colour. */
export function localExecutionHealthDot(
  codexRuntime: CodexRuntimeSnapshot,
  { error, active }: LocalExecutionSnapshot,
  tools: readonly ToolDescriptor[] = [],
): Health {
  const hasOther = tools.some(({ provider, status }) => provider && provider !== 'codex' && status === 'available')
  // Other versions of the program have more states than this one.
  const state: string = codexRuntime.state
  if (error || state === 'error') return 'error'
  if (active && (codexRuntime.serverAvailable || codexRuntime.cliAvailable || hasOther)) return 'serving'
  if (hasOther) return 'available'
  return state === 'starting' ? 'starting' : 'idle'
}

/** What waits for this computer. Nobody reads the queue while missions are off: then it is not known. */
export const waitingMissions = ({ active, queue }: LocalExecutionSnapshot) =>
  active ? queue.filter(({ status }) => status !== 'running') : undefined
