import type { LocalExecutionRecord } from '../../../shared/bridge/localExecution.ts'
import { readProcessStatus } from '../../programs/process-list.ts'
import { defaultLocalCommandRunner } from '../../programs/run-command.ts'
import type { StartedRunner } from '../../programs/run-tool.ts'
import { terminateMarkedProcesses, terminateProcessGroup } from '../../programs/terminate.ts'
import { terminateWindowsProcessTree } from '../../programs/windows-tree.ts'
import { type LocalRunnerBootIdentity, wasExecutionFromPreviousBoot } from './boot-identity.ts'
import type { ExecutionFile } from './file.ts'

const GRACE_MS = 2_000

type RunnerProcess = NonNullable<LocalExecutionRecord['runnerProcess']>

/** When a process started, as the system words it; process ids are given again, this pair is not. */
async function readProcessStart(pid: number): Promise<string | undefined> {
  try {
    if (process.platform === 'linux') return readProcessStatus(pid)[19]
    const [file, args] =
      process.platform === 'win32'
        ? ['powershell.exe', ['-NoProfile', '-NonInteractive', '-Command', `(Get-Process -Id ${pid}).StartTime.Ticks`]]
        : ['ps', ['-o', 'lstart=', '-p', `${pid}`]]
    return (await defaultLocalCommandRunner(file as string, args as string[], { timeoutMs: 3_000 })).stdout.trim()
  } catch {
    return undefined
  }
}

export async function identifyRunner({ groupId, mark }: StartedRunner): Promise<RunnerProcess> {
  return { groupId, startedAt: (await readProcessStart(groupId)) ?? '', mark }
}

/** Ends every runner that the file names: after a crash they work on, whatever this program does next. */
export async function endLeftRunners(file: ExecutionFile, boot: Promise<LocalRunnerBootIdentity | undefined>) {
  const left = (await file.records()).filter(({ runnerProcess }) => runnerProcess)
  await Promise.all(
    left.map(async (record) => {
      await endLeftRunner(record, await boot)
      await file.changeRecord(record.missionRunId, (current) => current && { ...current, runnerProcess: null })
    }),
  )
}

/** Ends the processes of a run that an earlier process of this program left; false when nobody can tell. */
export async function endLeftRunner(
  record: LocalExecutionRecord,
  boot: LocalRunnerBootIdentity | undefined,
): Promise<boolean> {
  if (boot && wasExecutionFromPreviousBoot(record, boot)) return true
  const { runnerProcess } = record
  if (runnerProcess === undefined) return false
  if (runnerProcess === null) return true
  const { groupId, startedAt, mark } = runnerProcess
  const start = await readProcessStart(groupId)
  // The system never gives a process the id of a group that still lives.
  if (start === undefined || start === startedAt) {
    if (process.platform === 'win32') await terminateWindowsProcessTree({ pid: groupId, kill: () => false })
    else await terminateProcessGroup(groupId, GRACE_MS)
  }
  if (mark) await terminateMarkedProcesses(mark, GRACE_MS)
  return true
}
