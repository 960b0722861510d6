import type { HostCommand, LocalAiJob } from '../../../shared/missions.ts'
import { sanitizeRuntimeMessage } from '../../programs/texts.ts'
import { textOf } from '../json.ts'
import type { ProcessManagerService } from '../processes/manager.ts'
import type { LocalRunnerRegistryService } from '../runners/registry/registry.ts'
import { isFinalDeliveryRefusal, messageOf, type WorkspaceCalls } from './calls.ts'
import { now } from './deliveries.ts'
import { type ExecutionFile, isOwnedBy } from './file.ts'
import { waitUnlessAborted } from './progress.ts'

const PROCESS_COMMAND_TYPES = ['run_command', 'list_processes', 'stop_process', 'restart_process']
/** After each failed attempt to tell of a command's result. */
const COMPLETION_PAUSES_MS = [1_000, 3_000, 0]

type Processes = Pick<ProcessManagerService, 'run' | 'listInWorkspace' | 'stop' | 'restart'>

/** Carries out what agents of a workspace ask of this computer's command lines, one after another. */
export async function runEligibleHostCommands(calls: WorkspaceCalls, processes: Processes, signal: AbortSignal) {
  const commands = await calls.hostCommands()
  for (const { id, type } of commands) {
    // After a sign-out no agent may start anything any more.
    signal.throwIfAborted()
    if (PROCESS_COMMAND_TYPES.includes(type)) await executeHostCommand(id, calls, processes, signal)
  }
}

async function executeHostCommand(id: string, calls: WorkspaceCalls, processes: Processes, signal: AbortSignal) {
  let result: unknown
  try {
    const command = await calls.claimHostCommand(id)
    signal.throwIfAborted()
    result = await dispatchProcessCommand(command, calls.workspace.id, processes, signal)
  } catch (error) {
    // It may have been claimed elsewhere, or be out of time: then nobody waits for this.
    const reason = sanitizeRuntimeMessage(messageOf(error, 'Process command failed.'))
    await calls.failHostCommand(id, reason).catch(() => {})
    return
  }
  // The command has run: whatever becomes of the answers, it must never be reported as failed.
  for (const pause of COMPLETION_PAUSES_MS) {
    try {
      return await calls.completeHostCommand(id, result)
    } catch (error) {
      console.warn('[local-execution] The result of an agent command could not be delivered.', error)
    }
    if (!(await waitUnlessAborted(pause, signal))) return
  }
}

async function dispatchProcessCommand(
  { type, payload }: HostCommand,
  workspaceId: string,
  processes: Processes,
  signal: AbortSignal,
): Promise<unknown> {
  const { command, repoId, processId, approved } = payload ?? {}
  const agent = { startedBy: 'agent', approved: approved === true, signal } as const
  switch (type) {
    case 'run_command': {
      const repository = typeof repoId === 'string' ? repoId : undefined
      return { process: await processes.run({ ...agent, command: textOf(command), repoId: repository }, workspaceId) }
    }
    case 'list_processes':
      return { processes: await processes.listInWorkspace(workspaceId) }
    case 'stop_process':
      return { process: await processes.stop(textOf(processId), workspaceId) }
    case 'restart_process':
      return { process: await processes.restart(textOf(processId), agent, workspaceId) }
    default:
      throw new Error(`Unsupported process command: ${type}`)
  }
}

interface AiJobServices {
  file: ExecutionFile
  runners: Pick<LocalRunnerRegistryService, 'runLocalAiJob'>
  reportError: (message: string) => void
}

/** Small AI work of a workspace. It takes minutes, so it has a lane of its own beside claims and deliveries. */
export class AiJobs {
  private readonly services: AiJobServices
  private readonly inHand = new Set<string>()
  private lane: Promise<void> = Promise.resolve()

  constructor(services: AiJobServices) {
    this.services = services
  }

  async runEligibleLocalAiJobs(calls: WorkspaceCalls, signal: AbortSignal) {
    if (!(await this.services.file.settings()).enabled) return
    const jobs = await calls.aiJobs()
    signal.throwIfAborted()
    for (const job of jobs.filter(({ id }) => !this.inHand.has(id))) {
      this.inHand.add(job.id)
      this.lane = this.lane
        .then(() => this.executeLocalAiJob(job, calls, signal))
        .catch((error: unknown) => this.services.reportError(messageOf(error, 'Local AI job failed.')))
        .finally(() => this.inHand.delete(job.id))
    }
  }

  idle(): Promise<void> {
    return this.lane
  }

  private async executeLocalAiJob({ id }: LocalAiJob, calls: WorkspaceCalls, signal: AbortSignal) {
    if (signal.aborted) return
    const { file, runners, reportError } = this.services
    try {
      // Asked for first: a session that ends meanwhile must not cost the result.
      const desktopHostId = await calls.hostId()
      const job = await calls.claimAiJob(id)
      signal.throwIfAborted()
      const result = await runners.runLocalAiJob(job, signal)
      const { userId, workspace } = calls
      const place = { userId, workspaceId: workspace.id, desktopHostId }
      await file.recordPendingLocalAiJobDelivery({ ...place, jobId: id, result, completedAt: now() })
    } catch (error) {
      const message = messageOf(error, 'Local AI job failed.')
      if (!signal.aborted) reportError(message)
      await calls.failAiJob(id, sanitizeRuntimeMessage(message)).catch(() => {})
      return
    }
    if (!signal.aborted) await this.deliver(calls, id)
  }

  /** A failed delivery is never a failed job: the cloud may have the result, and only the answer was lost. */
  private async deliver(calls: WorkspaceCalls, jobId: string) {
    const { file, reportError } = this.services
    const delivery = (await file.aiDeliveries()).find((waiting) => waiting.jobId === jobId)
    if (!delivery) return
    try {
      await calls.completeAiJob(jobId, delivery.result, delivery.desktopHostId)
      await file.clearPendingLocalAiJobDelivery(jobId)
    } catch (error) {
      const lastError = messageOf(error, 'Local AI result delivery failed.')
      reportError(lastError)
      if (isFinalDeliveryRefusal(error)) await file.clearPendingLocalAiJobDelivery(jobId)
      else await file.recordPendingLocalAiJobDelivery({ ...delivery, lastError })
    }
  }

  async retryPendingLocalAiJobDeliveries(calls: WorkspaceCalls, signal: AbortSignal) {
    for (const delivery of await this.services.file.aiDeliveries()) {
      const { jobId, workspaceId } = delivery
      signal.throwIfAborted()
      const isOwed = workspaceId === calls.workspace.id && isOwnedBy(calls.userId, delivery)
      if (isOwed && !this.inHand.has(jobId)) await this.deliver(calls, jobId)
    }
  }
}
