import type { LocalExecutionRecord, LocalExecutionSettings } from '../../../shared/bridge/localExecution.ts'
import type { LocalMission } from '../../../shared/missions.ts'
import { messageOf, type WorkspaceCalls } from './calls.ts'
import type { Deliveries } from './deliveries.ts'
import { type ExecutionFile, isOwnedBy } from './file.ts'
import type { LiveRun, LiveRuns } from './live-run.ts'
import type { MissionOwner } from './mission-owner.ts'
import type { MissionRunner } from './mission-run.ts'
import { type Recovery, wasInterrupted } from './recovery.ts'
import type { WorkingFolders } from './working-folders.ts'

interface SelectionServices {
  file: ExecutionFile
  runs: LiveRuns
  owner: MissionOwner
  runner: MissionRunner
  recovery: Recovery
  folders: WorkingFolders
  deliveries: Deliveries
  reportError: (message: string) => void
}

/** Picks the one mission that starts next: missions run one after another. */
export class MissionSelection {
  private readonly services: SelectionServices

  constructor(services: SelectionServices) {
    this.services = services
  }

  async runEligibleMissions(calls: WorkspaceCalls, missions: LocalMission[], signal: AbortSignal) {
    const { file, runs, reportError } = this.services
    const settings = await file.settings()
    if (!settings.enabled) return
    for (const mission of missions) {
      signal.throwIfAborted()
      if (!runs.isIdle) return
      const run = runs.reserve(mission.id)!
      let isLaunched = false
      try {
        isLaunched = await this.takeUp(run, calls, mission, settings, signal)
      } catch (error) {
        signal.throwIfAborted()
        // One mission that cannot be read must not keep the others waiting for ever.
        console.warn(`[local-execution] The mission ${mission.id} could not be taken up.`, error)
        reportError(messageOf(error, 'Local execution failed.'))
      } finally {
        if (!isLaunched) runs.release(run)
      }
      if (isLaunched) return
    }
  }

  /** True when its runner is on its way. */
  private async takeUp(
    run: LiveRun,
    calls: WorkspaceCalls,
    mission: LocalMission,
    settings: LocalExecutionSettings,
    signal: AbortSignal,
  ): Promise<boolean> {
    const { file, owner } = this.services
    // Read only now: the missions before this one may have taken minutes.
    const record = await file.findStoredExecution(mission.id)
    signal.throwIfAborted()
    if (mission.status !== 'running') owner.recovered.delete(mission.id)
    // Its result is there, and on its way.
    if (record?.status === 'delivery_pending') return false
    if (mission.status === 'queued') return this.start(run, calls, mission, settings, signal)
    const isToRecover =
      mission.status === 'running' && record && wasInterrupted(record) && isOwnedBy(calls.userId, record)
    if (!isToRecover || owner.recovered.has(mission.id)) return false
    return this.recover(run, calls, mission, record, settings, signal)
  }

  private async start(
    run: LiveRun,
    calls: WorkspaceCalls,
    mission: LocalMission,
    settings: LocalExecutionSettings,
    signal: AbortSignal,
  ): Promise<boolean> {
    const { folders, deliveries, owner } = this.services
    const folder = await folders.findRepositoryForMission(mission)
    signal.throwIfAborted()
    if (!folder) {
      await deliveries.reportBlockedMission(calls, mission, await folders.whyNone(mission))
      return false
    }
    try {
      const target = await owner.resolveTarget(run, mission, settings, folder)
      signal.throwIfAborted()
      return owner.launchMissionExecution(run, { calls, mission, folder, target })
    } catch (error) {
      signal.throwIfAborted()
      await deliveries.reportBlockedMission(calls, mission, (error as Error).message)
      return false
    }
  }

  private async recover(
    run: LiveRun,
    calls: WorkspaceCalls,
    mission: LocalMission,
    record: LocalExecutionRecord,
    settings: LocalExecutionSettings,
    signal: AbortSignal,
  ): Promise<boolean> {
    const { file, folders, owner, recovery, runner } = this.services
    owner.recovered.add(mission.id)
    const folder = await folders.findRepositoryForMission(mission)
    signal.throwIfAborted()
    await recovery.recordInterruptedMission(calls, mission, record, folder)
    signal.throwIfAborted()
    if (!folder && !record.completionPayload) return false
    try {
      if (!folder) throw new Error('Linked local repository is missing or no longer authorized.')
      const target = await owner.resolveTarget(run, mission, settings, folder)
      const resume = await file.findStoredExecution(mission.id)
      signal.throwIfAborted()
      const isLaunched = owner.launchMissionExecution(run, { calls, mission, folder, target, resume })
      if (!isLaunched) owner.recovered.delete(mission.id)
      return isLaunched
    } catch (error) {
      signal.throwIfAborted()
      const lastError = messageOf(error, 'Automatic mission resume failed.')
      // What an earlier run had finished waits for nobody.
      if (!(await runner.handInEarlier({ calls, mission, resume: record }, lastError)))
        await file.recordExecution(mission.id, { status: 'interrupted', resumeAvailable: true, lastError })
      return false
    }
  }
}
