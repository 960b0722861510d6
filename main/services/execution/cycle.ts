import type { LocalMission } from '../../../shared/missions.ts'
import type { DesktopWorkspace } from '../../../shared/records.ts'
import type { ProcessManagerService } from '../processes/manager.ts'
import { type CallsTo, type ExecutionCloud, messageOf } from './calls.ts'
import { type Deliveries, now } from './deliveries.ts'
import { type AiJobs, runEligibleHostCommands } from './host-work.ts'
import type { Recovery } from './recovery.ts'
import type { MissionSelection } from './selection.ts'

/** What the page sees beside the stored records. */
export class ExecutionState {
  queue: LocalMission[] = []
  workspace: DesktopWorkspace | null = null
  lastCheckedAt: string | undefined
  error: string | undefined

  readonly reportError = (message: string) => {
    this.error = message
  }

  /** For the next account, which is no business of what this one was doing. */
  forget() {
    this.queue = []
    this.workspace = null
    this.lastCheckedAt = undefined
    this.error = undefined
  }

  takeMissions(missions: LocalMission[]) {
    this.queue = missions
    this.lastCheckedAt = now()
    this.error = undefined
  }
}

interface CycleServices {
  cloud: Pick<ExecutionCloud, 'getAuthContext'>
  callsTo: CallsTo
  syncHost: (signal: AbortSignal) => Promise<void>
  processes: ProcessManagerService
  state: ExecutionState
  deliveries: Deliveries
  aiJobs: AiJobs
  recovery: Recovery
  selection: MissionSelection
}

/**
 * Brings this computer in line with the cloud, once. The order matters: a workspace that does not know this computer
 * gives it nothing, and old results go before new work. After each step the signal says whether to go on.
 */
export async function performRefreshAndMaybeRun(services: CycleServices, signal: AbortSignal) {
  const { cloud, callsTo, syncHost, processes, state, deliveries, aiJobs, recovery, selection } = services
  try {
    const { selectedWorkspace: workspace, userId } = await cloud.getAuthContext()
    signal.throwIfAborted()
    state.workspace = workspace
    if (!workspace) {
      state.queue = []
      state.error = 'Select a workspace before enabling local execution.'
      return
    }
    const calls = callsTo(workspace, userId)
    let missions: LocalMission[] = []
    const steps = [
      () => syncHost(signal),
      () => deliveries.retryPendingCancellationAcknowledgements(calls, signal),
      () => aiJobs.retryPendingLocalAiJobDeliveries(calls, signal),
      () => deliveries.retryPendingMissionCompletions(calls, signal),
      async () => {
        missions = await calls.missions()
        signal.throwIfAborted()
        state.takeMissions(missions)
      },
      () => recovery.reconcileUnlistedInterruptedMissions(calls, missions, signal),
      () => selection.runEligibleMissions(calls, missions, signal),
      () => aiJobs.runEligibleLocalAiJobs(calls, signal),
      () => runEligibleHostCommands(calls, processes, signal),
    ]
    for (const step of steps) {
      await step()
      signal.throwIfAborted()
    }
  } catch (error) {
    if (!signal.aborted) state.error = messageOf(error, 'Local execution sync failed.')
  }
}
