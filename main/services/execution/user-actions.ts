/*
 * Carries out the two decisions about one mission run: going on with it after an interruption, or
 * giving it up as failed. Both first take hold of the run through the shared live runs, then read
 * the stored record and the account, and refuse a record of another account once the session is
 * known. Going on checks the mission against the cloud, finds a folder, deals with the runner that
 * was left and launches; any way out short of a launch releases the run. Giving up tells the
 * cloud, or only the local file when there is no session or workspace.
 */
import type { LocalExecutionRecord } from '../../../shared/bridge/localExecution.ts'
import type { LocalRunnerBootIdentity } from './boot-identity.ts'
import { type CallsTo, type ExecutionCloud, messageOf } from './calls.ts'
import type { ExecutionState } from './cycle.ts'
import { type Deliveries, describeMission, failedFor, now, workspaceOf } from './deliveries.ts'
import { canGoOn, type ExecutionFile, isOwnedBy } from './file.ts'
import { endLeftRunner } from './left-runner.ts'
import type { LiveRun, LiveRuns } from './live-run.ts'
import type { MissionOwner } from './mission-owner.ts'
import type { WorkingFolders } from './working-folders.ts'

const NOT_YOURS = 'This run belongs to another account.'
const MARKED_FAILED = 'Interrupted local execution was marked failed by the user.'

interface ActionServices {
  cloud: Pick<ExecutionCloud, 'getAuthContext'>
  callsTo: CallsTo
  syncHost: (signal: AbortSignal) => Promise<void>
  state: ExecutionState
  file: ExecutionFile
  deliveries: Deliveries
  runs: LiveRuns
  owner: MissionOwner
  folders: WorkingFolders
  /**
   * Awaited only where a record exists, so a run without one never waits for it.
   */
  boot: Promise<LocalRunnerBootIdentity | undefined>
}

/** What the user decides about one run. */
export class UserActions {
  private readonly services: ActionServices

  constructor(services: ActionServices) {
    this.services = services
  }

  /** Goes on with an interrupted run; a run that is in hand already stays as it is. */
  async resume(missionRunId: string, activate: () => Promise<void>) {
    const { runs, state } = this.services
    // Returning before the try keeps the finally from releasing a reservation that this call did
    // not get.
    const run = runs.reserve(missionRunId)
    if (!run) return
    let isLaunched = false
    try {
      isLaunched = await this.prepareAndLaunch(run, activate)
    } catch (error) {
      // An aborted run leaves by a throw as well; that is no failure to show the user.
      if (!run.signal.aborted) state.error = messageOf(error, 'Local execution resume failed.')
    } finally {
      // A launched run stays reserved; after a false or a throw it is given back.
      if (!isLaunched) runs.release(run)
    }
  }

  private async prepareAndLaunch(run: LiveRun, activate: () => Promise<void>): Promise<boolean> {
    const { cloud, callsTo, syncHost, state, file, owner, folders, boot } = this.services
    const { missionRunId: id, signal } = run
    const [{ selectedWorkspace, userId }, record] = await Promise.all([
      cloud.getAuthContext(),
      file.findStoredExecution(id),
    ])
    // The signal is looked at again after the waits, so a run aborted meanwhile goes no further.
    signal.throwIfAborted()
    if (record && !isOwnedBy(userId, record)) throw new Error(NOT_YOURS)
    // Its result is there already, and on its way.
    if (record?.status === 'delivery_pending') return false
    // The record's own workspace goes first; the selected one serves when there is no record or
    // workspaceOf finds nothing.
    const workspace = (record && workspaceOf(record, selectedWorkspace)) ?? selectedWorkspace
    if (!workspace) throw new Error('Select a workspace before resuming local execution.')
    await syncHost(signal)
    signal.throwIfAborted()
    const calls = callsTo(workspace, userId)
    const missions = await calls.missions()
    signal.throwIfAborted()
    // The state follows the selected workspace, so the missions of another one, reached through
    // the record, are kept out of it.
    if (workspace.id === selectedWorkspace?.id) state.takeMissions(missions)
    // Time and reason come from the record where it has them, so a resume that fails again still
    // shows the first interruption.
    const interrupted = {
      interruptedAt: record?.interruptedAt ?? now(),
      interruptionReason: record?.interruptionReason ?? 'Local execution was interrupted.',
      status: 'interrupted' as const,
      resumeAvailable: false,
    }
    const mission = missions.find((listed) => listed.id === id && listed.status === 'running')
    if (!mission) {
      // It has come to its end since the user saw it interrupted.
      if (record && !canGoOn(record)) return false
      const lastError = 'Mission is no longer recoverable from Quillon Cloud.'
      await file.recordExecution(id, { ...interrupted, lastError })
      return false
    }
    const folder = await folders.findRepositoryForMission(mission)
    signal.throwIfAborted()
    if (!folder) {
      const lastError = 'Linked local repository is missing or no longer authorized.'
      await file.recordExecution(id, { ...interrupted, ...describeMission(mission), lastError })
      return false
    }
    // Stands before activate and the launch, so the earlier runner is dealt with before a new one
    // starts.
    if (record) await endLeftRunner(record, await boot)
    await activate()
    const target = await owner.resolveTarget(run, mission, await file.settings(), folder)
    signal.throwIfAborted()
    const resume: LocalExecutionRecord = record ?? { ...interrupted, id, missionRunId: id }
    // A refused launch becomes an error, which resume shows to the user while it releases the run.
    if (owner.launchMissionExecution(run, { calls, mission, folder, target, resume })) return true
    throw new Error('Another mission is running in this folder. Resume this one when it has ended.')
  }

  /** Gives up on a run that has no runner here. */
  async markFailed(missionRunId: string) {
    const { cloud, callsTo, state, file, runs, boot, deliveries } = this.services
    await runs.hold(missionRunId, async () => {
      const record = await file.findStoredExecution(missionRunId)
      // A failed read leaves session undefined and its message in the state; the failure is then
      // recorded in the file alone.
      const session = await cloud.getAuthContext().catch((error: unknown) => {
        state.error = messageOf(error, 'Could not read Quillon Cloud session.')
      })
      if (session && record && !isOwnedBy(session.userId, record)) throw new Error(NOT_YOURS)
      // It has come to its end since the user saw it interrupted.
      if (record && !canGoOn(record)) return
      // Stays false without a record, since then no runner was looked for.
      const runnerStopped = record !== undefined && (await endLeftRunner(record, await boot))
      const selected = session?.selectedWorkspace ?? null
      // Unlike in resume, a record for which workspaceOf finds nothing does not fall back to the
      // selected workspace.
      const workspace = record ? workspaceOf(record, selected) : selected
      const problem = 'Could not mark the interrupted mission failed in Quillon Cloud.'
      const failed = { status: 'failed' } as const
      // The cloud may have cancelled the mission, and then waits for the word that nothing of its runner is left.
      const told = { reason: MARKED_FAILED, runnerStopped, problem }
      if (session && workspace)
        await deliveries.reportFailure(callsTo(workspace, session.userId), missionRunId, failed, told)
      else await file.recordExecution(missionRunId, { ...failed, ...failedFor(MARKED_FAILED) })
    })
  }
}
