import type { LocalExecutionSettings } from '../../../../shared/bridge/localExecution.ts'
import type { LocalRunnerLoginResult } from '../../../../shared/bridge/localRunners.ts'
import type { LocalAiJob, LocalAiJobResult, LocalMission } from '../../../../shared/missions.ts'
import {
  isAdditionalRunnerProvider,
  isLocalApiRunnerProvider,
  runnerProviderLabel,
  type LocalRunnerProvider,
} from '../../../../shared/runners.ts'
import { runnerModels } from './catalog.ts'
import { runCodexChatReply } from './chat-reply.ts'
import { compileMissionTools } from './compile.ts'
import { RunnerConnections } from './connections.ts'
import { locationDiagnostic, locationDiagnostics } from './diagnostics.ts'
import { HostSync, type HostSyncOptions } from './host-sync.ts'
import { MissionRuns } from './run-control.ts'
import { runMission, type MissionRunInput } from './run-mission.ts'
import type { RunnerRuntimes } from './runtimes.ts'
import { runnerSnapshots } from './snapshots.ts'
import { resolveExecutionTarget, type ExecutionTarget } from './targets.ts'

/** A chat reply runs inside the cycle that also fetches missions: a hang must end by itself. */
const CHAT_REPLY_LIMIT_MS = 5 * 60_000

/** The one door to the runners of this computer. It works without the families of runners that it is not given. */
export class LocalRunnerRegistryService {
  private readonly runtimes: RunnerRuntimes
  private readonly runs = new MissionRuns()
  private readonly connections: RunnerConnections
  private readonly hostSync: HostSync

  constructor(runtimes: RunnerRuntimes) {
    this.runtimes = runtimes
    this.connections = new RunnerConnections(runtimes)
    this.hostSync = new HostSync(runtimes)
  }

  snapshots = () => runnerSnapshots(this.runtimes)
  models = (options?: { forceRefresh?: boolean }) => runnerModels(this.runtimes, options)
  hostSyncCatalog = (desktopVersion: string, options: HostSyncOptions) => this.hostSync.catalog(desktopVersion, options)
  locationDiagnostics = () => locationDiagnostics(this.runtimes)
  locationDiagnostic = (provider: LocalRunnerProvider) => locationDiagnostic(provider, this.runtimes)
  /** Opens a sign-in at most once a process for each runner. */
  ensureLocalRunnerConnections = () => this.connections.ensure()

  /** Makes the runner's next user search this computer again; without a provider, for every runner. */
  invalidateDiscovery(provider?: LocalRunnerProvider) {
    const { codex, claude, cursor, additional } = this.runtimes
    if (!provider || provider === 'codex') codex.invalidateDiscovery()
    if (!provider || provider === 'claude') claude.invalidateDiscovery()
    if (!provider || provider === 'cursor') cursor.invalidateDiscovery()
    if (!provider || isAdditionalRunnerProvider(provider)) additional?.invalidateDiscovery(provider)
    this.hostSync.forget()
  }

  /** Opens the runner's own sign-in or set-up, or starts a local model server. */
  async login(provider: LocalRunnerProvider): Promise<LocalRunnerLoginResult> {
    const { additional, localApi } = this.runtimes
    if (provider === 'codex' || provider === 'claude' || provider === 'cursor') return this.runtimes[provider].login()
    if (additional && isAdditionalRunnerProvider(provider)) return additional.login(provider)
    if (localApi && isLocalApiRunnerProvider(provider)) return localApi.login(provider)
    throw new Error(`${runnerProviderLabel(provider)} does not require a local sign-in flow.`)
  }

  async configureLocalApiRunner(provider: LocalRunnerProvider, input: { baseUrl?: string; apiKey?: string }) {
    const { localApi } = this.runtimes
    if (localApi && isLocalApiRunnerProvider(provider)) return localApi.configure(provider, input)
    throw new Error(`${runnerProviderLabel(provider)} does not support local API configuration.`)
  }

  resolveExecutionTarget = (mission: LocalMission, settings: LocalExecutionSettings) =>
    resolveExecutionTarget(mission, settings, this.runtimes)

  /** Opens the cancellation and the time limit of one mission run; a second call joins the first. */
  beginMissionRun = (missionRunId: string, timeoutMs: number) => this.runs.begin(missionRunId, timeoutMs)
  abortMissionRun = (missionRunId: string, reason?: string) => this.runs.abort(missionRunId, reason)

  compileMissionTools = (mission: LocalMission, target: ExecutionTarget, desktopVersion: string) =>
    compileMissionTools(mission, target, desktopVersion, this.runtimes)

  runMission = (input: MissionRunInput) => runMission(input, this.runtimes)

  async runLocalAiJob(job: LocalAiJob, signal?: AbortSignal): Promise<LocalAiJobResult> {
    const { codex, localApi } = this.runtimes
    const { provider } = job.candidate
    if (localApi && isLocalApiRunnerProvider(provider)) return localApi.runLocalAiJob(job, signal)
    if (provider !== 'codex' || job.callbackType !== 'chat_reply_v1')
      throw new Error(`${runnerProviderLabel(provider)} cannot run this workspace job.`)
    const limits = [AbortSignal.timeout(CHAT_REPLY_LIMIT_MS), ...(signal ? [signal] : [])]
    return { ...(await runCodexChatReply(job, codex, AbortSignal.any(limits))) }
  }
}
