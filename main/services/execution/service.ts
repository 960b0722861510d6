import path from 'node:path'
import type {
  LocalExecutionSettings,
  LocalExecutionSettingsInput,
  LocalExecutionSnapshot,
} from '../../../shared/bridge/localExecution.ts'
import type { LocalMission } from '../../../shared/missions.ts'
import type { CloudHttpClient } from '../cloud/http-client.ts'
import { openWorkspaceLink } from '../cloud/workspace-link.ts'
import type { ProcessManagerService } from '../processes/manager.ts'
import type { RepositoryRegistryService } from '../repositories/registry.ts'
import { sweepStaleLocalRunnerArtifacts } from '../runners/environment/temporary.ts'
import { isRecord } from '../json.ts'
import type { LocalRunnerRegistryService } from '../runners/registry/registry.ts'
import { type LocalRunnerBootIdentity, readLocalRunnerBootIdentity } from './boot-identity.ts'
import { type CallsTo, type ExecutionCloud, messageOf, WorkspaceCalls } from './calls.ts'
import { ExecutionState, performRefreshAndMaybeRun } from './cycle.ts'
import { Deliveries } from './deliveries.ts'
import { ExecutionFile, isOwnedBy } from './file.ts'
import { performRunningMissionGuidanceCheck } from './guidance.ts'
import { endLeftRunners } from './left-runner.ts'
import { AiJobs } from './host-work.ts'
import { LiveRuns, type Stop } from './live-run.ts'
import { MissionOwner } from './mission-owner.ts'
import { MissionRunner } from './mission-run.ts'
import { Recovery } from './recovery.ts'
import { MissionSelection } from './selection.ts'
import { SingleFlight } from './single-flight.ts'
import { within } from './time-limit.ts'
import { UserActions } from './user-actions.ts'
import { WorkingFolders } from './working-folders.ts'

const POLL_INTERVAL_MS = 15_000
const DEFAULT_MISSION_TIMEOUT_MS = 30 * 60_000
const CATALOG_MS = 60_000
/** The cloud may hear of a vanished repository a minute late: each look costs two processes a repository. */
const REPOSITORIES_RECENT_MS = 60_000
/** How long a stop waits for work that gives up at its next step. */
const SETTLE_MS = 3_000
const SHOWN_RECORDS = 30

export interface LocalExecutionOptions {
  cloud: ExecutionCloud
  client: CloudHttpClient
  repos: RepositoryRegistryService
  runners: Pick<
    LocalRunnerRegistryService,
    | 'beginMissionRun'
    | 'compileMissionTools'
    | 'hostSyncCatalog'
    | 'resolveExecutionTarget'
    | 'runLocalAiJob'
    | 'runMission'
  >
  processes: ProcessManagerService
  filePath: string
  desktopVersion: string
  pollIntervalMs?: number
  missionTimeoutMs?: number
  progressEventRetryDelaysMs?: readonly number[]
}

/** Lets this computer serve the selected workspace: it takes its missions, runs them one by one, and reports. */
export class LocalExecutionService {
  private readonly options: LocalExecutionOptions
  private readonly state = new ExecutionState()
  private readonly file: ExecutionFile
  private readonly folders: WorkingFolders
  private readonly runs: LiveRuns
  private readonly aiJobs: AiJobs
  private readonly actions: UserActions
  private readonly cycle: SingleFlight
  private readonly guidance: SingleFlight
  private readonly startupCleanup: Promise<void>
  /** From one stop to the next: everything that began in it gives up once it is aborted. */
  private period = new AbortController()
  private isActive = false
  private poller: NodeJS.Timeout | undefined
  private link: { close(): void } | undefined
  private linking = 0

  constructor(options: LocalExecutionOptions) {
    this.options = options
    const { cloud, runners, processes, filePath, desktopVersion } = options
    const { missionTimeoutMs = DEFAULT_MISSION_TIMEOUT_MS, progressEventRetryDelaysMs } = options
    const { state } = this
    const { reportError } = state
    const callsTo: CallsTo = (workspace, userId) => new WorkspaceCalls(options.client, cloud, workspace, userId)
    const syncHost = (signal: AbortSignal) => this.syncHostCapabilities(signal)
    const boot = readLocalRunnerBootIdentity().catch((error: unknown) => {
      console.warn('[local-execution] The start of this computer could not be identified.', error)
      return undefined
    })
    const file = new ExecutionFile(filePath)
    const folders = new WorkingFolders(options.repos, path.join(path.dirname(filePath), 'isolated-mission-workspaces'))
    const runs = new LiveRuns((id) => runners.beginMissionRun(id, missionTimeoutMs))
    const deliveries = new Deliveries({ file, runs, callsTo, reportError })
    const runner = new MissionRunner({
      file,
      runners,
      folders,
      deliveries,
      boot,
      syncHost,
      reportError,
      desktopVersion,
      missionTimeoutMs,
      progressEventRetryDelaysMs,
    })
    const owner = new MissionOwner({ file, runs, runner, runners, folders, reportError })
    const recovery = new Recovery({ file, runs, folders, deliveries, boot, callsTo, reportError })
    const selection = new MissionSelection({ file, runs, owner, runner, recovery, folders, deliveries, reportError })
    const aiJobs = new AiJobs({ file, runners, reportError })
    const parts = { cloud, callsTo, syncHost, processes, state, deliveries, aiJobs, recovery, selection }
    const onMissions = (missions: LocalMission[]) => (state.queue = missions)

    this.file = file
    this.folders = folders
    this.runs = runs
    this.aiJobs = aiJobs
    this.actions = new UserActions({ cloud, callsTo, syncHost, state, file, deliveries, runs, owner, folders, boot })
    const watched = { cloud, runs, callsTo, onMissions, reportError }
    // One that was asked for before a stop may only come to its turn after it.
    const whileActive = (work: (signal: AbortSignal) => Promise<void>) =>
      new SingleFlight(async () => (this.isActive ? work(this.period.signal) : undefined))
    this.cycle = whileActive((signal) => performRefreshAndMaybeRun(parts, signal))
    this.guidance = whileActive((signal) => performRunningMissionGuidanceCheck(watched, signal))
    this.startupCleanup = this.cleanUp(boot)
  }

  /** Nothing is claimed before it: whichever workspace is served now, two agents must never meet in one folder. */
  private async cleanUp(boot: Promise<LocalRunnerBootIdentity | undefined>) {
    const own = path.dirname(this.options.filePath)
    const sweeps = [sweepStaleLocalRunnerArtifacts(), sweepStaleLocalRunnerArtifacts(own), this.folders.sweep()]
    const steps = [endLeftRunners(this.file, boot), ...sweeps]
    for (const step of await Promise.allSettled(steps))
      if (step.status === 'rejected')
        console.warn('[local-execution] What earlier runs left could not be removed.', step.reason)
  }

  getSettings(): Promise<LocalExecutionSettings> {
    return this.file.settings()
  }

  /** Turning execution on waits for its first look at the cloud, turning it off for the end of every run. */
  async setSettings(input: LocalExecutionSettingsInput): Promise<LocalExecutionSettings> {
    if (input.enabled === false) await this.stop()
    const { signal } = this.period
    const settings = await this.file.changeSettings(input)
    // A sign-out that came meanwhile wins.
    if (settings.enabled && !this.isActive && !signal.aborted) await this.start()
    return settings
  }

  async snapshot(): Promise<LocalExecutionSnapshot> {
    const { queue, workspace, lastCheckedAt } = this.state
    const session = this.options.cloud.getAuthContext().catch(() => undefined)
    const [settings, records, account] = await Promise.all([this.file.settings(), this.file.records(), session])
    const own = records.filter((record) => account && isOwnedBy(account.userId, record))
    // The page shows runs, not their whole results.
    const executions = own.slice(0, SHOWN_RECORDS).map(({ completionPayload: _, baseline: __, ...record }) => record)
    const error = this.file.problem ?? this.state.error
    return { active: this.isActive, settings, workspace, queue, executions, lastCheckedAt, error }
  }

  async start(): Promise<LocalExecutionSnapshot> {
    const { signal } = this.period
    await this.startupCleanup
    await this.activate(signal)
    // A cycle in progress may know nothing of the workspace that this start is for.
    if (!signal.aborted) await this.cycle.runAfresh()
    return this.snapshot()
  }

  /** Link and timer stand before any runner, so that guidance and cancellations reach it. */
  private async activate(signal: AbortSignal) {
    if (signal.aborted) return
    const { enabled } = await this.file.settings()
    // The word of a stop that came meanwhile must be the last one in the file.
    if (signal.aborted) return
    // A disk that takes no word of it must not keep this computer from what it has served before.
    if (!enabled) await this.file.changeSettings({ enabled: true })
    if (signal.aborted) return
    this.isActive = true
    await this.connect(signal)
    if (signal.aborted) return
    this.poller ??= setInterval(() => {
      void this.guidance.run()
      void this.cycle.run()
    }, this.options.pollIntervalMs ?? POLL_INTERVAL_MS)
  }

  stop(): Promise<LocalExecutionSnapshot> {
    return this.deactivate('stop', 'Local execution was stopped by the user.')
  }

  /** The account's missions end with its session, and the next account decides for itself. */
  async signOut(): Promise<LocalExecutionSnapshot> {
    try {
      await this.deactivate('stop', 'Local execution stopped because the user signed out.')
    } finally {
      this.state.forget()
    }
    return this.snapshot()
  }

  /** For the end of the program. The user's choice stays, so that the next start serves again. */
  async dispose() {
    await this.deactivate('quit', 'Local execution was interrupted because Quillon is restarting.')
    await sweepStaleLocalRunnerArtifacts()
  }

  /** Returns once nothing of any runner is left, and nothing more goes to the cloud. */
  private async deactivate(stop: Extract<Stop, 'stop' | 'quit'>, reason: string): Promise<LocalExecutionSnapshot> {
    const { period } = this
    period.abort(new Error(reason))
    // After a quit nothing starts any more.
    if (stop !== 'quit') this.period = new AbortController()
    this.isActive = false
    clearInterval(this.poller)
    this.poller = undefined
    this.closeLink()
    const givingUp = Promise.all([this.cycle.idle(), this.guidance.idle(), this.aiJobs.idle()])
    // Runs end even when the file cannot be written; that is raised afterwards.
    const [saved] = await Promise.allSettled([
      stop === 'stop' ? this.file.changeSettings({ enabled: false }) : undefined,
      this.runs.stopAll(stop, reason),
      within(SETTLE_MS, givingUp, 'Some work did not give up in time.'),
    ])
    if (saved.status === 'rejected') throw saved.reason
    return this.snapshot()
  }

  async onWorkspaceChanged() {
    const { signal } = this.period
    if (!this.isActive) return
    await this.connect(signal)
    if (!signal.aborted) void this.cycle.runAfresh()
  }

  async stopRun(missionRunId: string): Promise<LocalExecutionSnapshot> {
    const run = this.runs.get(missionRunId)
    if (!run) return this.markRunFailed(missionRunId)
    run.stop('stop', 'Local mission was stopped by the user.')
    await run.ended
    // Stopped before it was under way, it would be taken up again by the next start of the program.
    const status = (await this.file.findStoredExecution(missionRunId))?.status
    return status === 'running' || status === 'interrupted' ? this.markRunFailed(missionRunId) : this.snapshot()
  }

  async resumeRun(missionRunId: string): Promise<LocalExecutionSnapshot> {
    const { signal } = this.period
    await this.startupCleanup
    if (!signal.aborted) await this.actions.resume(missionRunId, () => this.activate(signal))
    return this.snapshot()
  }

  async markRunFailed(missionRunId: string): Promise<LocalExecutionSnapshot> {
    if (this.runs.get(missionRunId)) return this.stopRun(missionRunId)
    await this.actions.markFailed(missionRunId)
    return this.snapshot()
  }

  /** A mission that runs now fails when the program quits: only a crash resumes one. */
  hasRunningMissions(): boolean {
    return this.runs.hasRunners
  }

  /** A workspace that does not know this computer, its runners and its repositories gives it no missions. */
  private async syncHostCapabilities(signal: AbortSignal) {
    const { cloud, repos, runners, desktopVersion } = this.options
    const { localRunnerProvider: selectedProvider, localRunnerModel: selectedModel } = await this.file.settings()
    const [catalog, repositories] = await Promise.all([
      within(
        CATALOG_MS,
        runners.hostSyncCatalog(desktopVersion, { selectedProvider, selectedModel }),
        'The local runners did not answer in time.',
        signal,
      ),
      repos.list({ maxAgeMs: REPOSITORIES_RECENT_MS }),
    ])
    signal.throwIfAborted()
    await cloud.syncLocalRunnerHost({ catalog, repositories, acceptsMissions: true, appVersion: desktopVersion })
  }

  private closeLink() {
    this.linking++
    this.link?.close()
    this.link = undefined
  }

  private async connect(signal: AbortSignal) {
    const { cloud } = this.options
    const { state } = this
    this.closeLink()
    const { linking } = this
    const isStale = () => signal.aborted || linking !== this.linking
    try {
      const { apiUrl, selectedWorkspace } = await cloud.getAuthContext()
      if (isStale() || !selectedWorkspace) return
      const link = await openWorkspaceLink({
        apiUrl,
        workspaceId: selectedWorkspace.id,
        fetchToken: () => cloud.fetchSocketToken(),
        onProblem: state.reportError,
        onDropped: () => (state.error = undefined),
        onMissionUpdated: (payload) => this.onMissionUpdated(payload),
      })
      if (isStale()) link.close()
      else this.link = link
    } catch (error) {
      if (!isStale()) state.error = messageOf(error, 'Realtime connection failed.')
    }
  }

  private onMissionUpdated(payload: unknown) {
    const { missionRunId, status } = isRecord(payload) ? payload : {}
    if (status === 'cancelled' && typeof missionRunId === 'string')
      this.runs.get(missionRunId)?.stop('cancel', 'Mission cancelled in Cloud.')
    void this.guidance.runAfresh()
    void this.cycle.runAfresh()
  }
}
