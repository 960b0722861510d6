import type { LocalExecutionSettings } from '../../../shared/bridge/localExecution.ts'
import type { LocalMission } from '../../../shared/missions.ts'
import { sanitizeRuntimeMessage } from '../../programs/texts.ts'
import { redactCodexOutput } from '../runners/mission/redaction.ts'
import type { LocalRunnerRegistryService } from '../runners/registry/registry.ts'
import type { ExecutionTarget } from '../runners/registry/targets.ts'
import { messageOf } from './calls.ts'
import type { ExecutionFile } from './file.ts'
import type { LiveRun, LiveRuns } from './live-run.ts'
import type { MissionRunner, MissionExecutionInput } from './mission-run.ts'
import { within } from './time-limit.ts'
import type { WorkingFolder, WorkingFolders } from './working-folders.ts'

const RESOLVE_MS = 60_000

interface OwnerServices {
  file: ExecutionFile
  runs: LiveRuns
  runner: MissionRunner
  runners: Pick<LocalRunnerRegistryService, 'resolveExecutionTarget'>
  folders: WorkingFolders
  reportError: (message: string) => void
}

/** The one owner of every mission that runs here: it starts it, and goes on with it after a checkpoint. */
export class MissionOwner {
  private readonly services: OwnerServices
  /** Interrupted missions that were taken up again: each is tried once by itself, later by its user. */
  readonly recovered = new Set<string>()

  constructor(services: OwnerServices) {
    this.services = services
  }

  /** Starts a mission in the background. False when another runner works in its folder. */
  launchMissionExecution(run: LiveRun, start: MissionExecutionInput): boolean {
    const { runs, reportError } = this.services
    if (!runs.takeFolder(run, start.folder.path)) return false
    void this.carryOut(run, start)
      .catch((error: unknown) => {
        console.error('[local-execution] A local mission ended with an unexpected error.', error)
        reportError(messageOf(error, 'Local execution failed.'))
      })
      .finally(() => runs.release(run))
    return true
  }

  private async carryOut(run: LiveRun, first: MissionExecutionInput) {
    let start: MissionExecutionInput | undefined = first
    while (start) {
      const end = await this.services.runner.executeMission(run, start)
      // The cloud was away: the next cycle may try again.
      if (end === 'kept') this.recovered.delete(run.missionRunId)
      start = end === 'checkpointed' ? await this.startAgain(run, start) : undefined
    }
  }

  /** The answer to the next claim brings the new guidance. */
  private async startAgain(run: LiveRun, last: MissionExecutionInput): Promise<MissionExecutionInput | undefined> {
    const { file, folders, reportError } = this.services
    const mission = run.claimed!
    run.startAgain()
    const again = { ...last, mission, resume: await file.findStoredExecution(mission.id) }
    try {
      const [folder, settings] = await Promise.all([folders.findRepositoryForMission(mission), file.settings()])
      if (!folder) throw new Error('The local mission cannot resume because its authorized repository is unavailable.')
      return { ...again, folder, target: await this.resolveTarget(run, mission, settings, folder) }
    } catch (error) {
      // Somebody has stopped the mission for good: the next attempt says so to the cloud, and starts nothing.
      if (run.signal.aborted) return again
      const lastError = messageOf(error, 'Could not resume the local runner with new guidance.')
      reportError(lastError)
      await file.recordExecution(mission.id, { status: 'interrupted', resumeAvailable: true, lastError })
      this.recovered.delete(mission.id)
      return undefined
    }
  }

  /** Finds the runner that a mission asks for; a refusal can be shown to anybody. */
  async resolveTarget(
    run: LiveRun,
    mission: LocalMission,
    settings: LocalExecutionSettings,
    folder: WorkingFolder,
  ): Promise<ExecutionTarget> {
    try {
      const resolving = this.services.runners.resolveExecutionTarget(mission, settings)
      return await within(RESOLVE_MS, resolving, 'The local runner did not answer in time.', run.signal)
    } catch (error) {
      const message = messageOf(error, 'Requested local runner is not executable on this machine.')
      throw new Error(sanitizeRuntimeMessage(redactCodexOutput(message, { repository: folder })), { cause: error })
    }
  }
}
