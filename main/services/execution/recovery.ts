import type { LocalExecutionRecord } from '../../../shared/bridge/localExecution.ts'
import type { LocalMission } from '../../../shared/missions.ts'
import { summarizeRepositoryState } from '../runners/mission/changes.ts'
import type { LocalRunnerBootIdentity } from './boot-identity.ts'
import { type CallsTo, isUnknownToCloud, messageOf, type WorkspaceCalls } from './calls.ts'
import { claimedIn, type Deliveries, describeMission, now, workspaceOf } from './deliveries.ts'
import { type ExecutionFile, isOwnedBy, summarizeStoredExecution } from './file.ts'
import { endLeftRunner } from './left-runner.ts'
import type { LiveRuns } from './live-run.ts'
import { settleRecords } from './settle-records.ts'
import type { WorkingFolder, WorkingFolders } from './working-folders.ts'

const INTERRUPTED = 'Local execution was interrupted because Quillon stopped before the runner returned a result.'
const MAY_STILL_RUN =
  'The cancelled mission may still have a local runner. Restart the computer before confirming its stop.'

/** A run that an earlier process of this program had in hand, or was about to take up again. */
export const wasInterrupted = ({ status, resumeAvailable }: LocalExecutionRecord) =>
  status === 'running' || (status === 'interrupted' && resumeAvailable === true)

interface RecoveryServices {
  file: ExecutionFile
  runs: LiveRuns
  folders: WorkingFolders
  deliveries: Deliveries
  boot: Promise<LocalRunnerBootIdentity | undefined>
  callsTo: CallsTo
  reportError: (message: string) => void
}

/** Settles what a crash has left: runners that still live, runs that can go on, runs that the cloud has ended. */
export class Recovery {
  private readonly services: RecoveryServices

  constructor(services: RecoveryServices) {
    this.services = services
  }

  /** Ends the runner of an interrupted run, tells the cloud of the interruption, and makes the record fit to resume. */
  async recordInterruptedMission(
    calls: WorkspaceCalls,
    mission: LocalMission,
    record: LocalExecutionRecord,
    folder: WorkingFolder | undefined,
  ) {
    const { file, boot, reportError } = this.services
    await endLeftRunner(record, await boot)
    // This one was told of before; the program ended once more before the runner was back at work.
    if (record.status === 'interrupted') return
    const changes = folder && (await summarizeRepositoryState(folder.path))
    await calls
      .postEvent(mission.id, { event: 'local_runner_interrupted', data: { reason: INTERRUPTED } })
      .catch((error: unknown) =>
        reportError(messageOf(error, 'Could not report the interrupted local execution to Quillon Cloud.')),
      )
    await file.recordExecution(mission.id, {
      ...describeMission(mission),
      ...(folder ? { repositoryId: folder.id, repositoryName: folder.name, repositoryPath: folder.path } : {}),
      status: 'interrupted',
      runnerProcess: null,
      interruptedAt: now(),
      interruptionReason: INTERRUPTED,
      resumeAvailable: folder !== undefined,
      lastEventSummary: summarizeStoredExecution(record),
      diffSummary: changes?.diffSummary || changes?.filesChanged.join('\n') || record.diffSummary,
    })
  }

  /** The cloud's list leaves ended missions out: those that are still stored as running take over its word. */
  async reconcileUnlistedInterruptedMissions(served: WorkspaceCalls, missions: LocalMission[], signal: AbortSignal) {
    const { file, callsTo, reportError } = this.services
    const listed = new Set(missions.map(({ id }) => id))
    const isUnlisted = (record: LocalExecutionRecord) =>
      wasInterrupted(record) && !listed.has(record.missionRunId) && isOwnedBy(served.userId, record)
    await settleRecords(this.services, isUnlisted, signal, async (record) => {
      const workspace = workspaceOf(record, served.workspace)
      if (!workspace) return
      try {
        await this.takeOverEnd(callsTo(workspace, served.userId), record)
      } catch (error) {
        const lastError = messageOf(error, 'Could not recover the interrupted local mission.')
        await file.recordExecution(record.missionRunId, { status: record.status, lastError })
        reportError(lastError)
      }
    })
  }

  private async takeOverEnd(calls: WorkspaceCalls, record: LocalExecutionRecord) {
    const { file, folders, deliveries, boot, reportError } = this.services
    const { missionRunId } = record
    const { status } = await calls.status(missionRunId).catch((error: unknown) => {
      if (isUnknownToCloud(error)) return { status: 'failed' }
      throw error
    })
    if (!['cancelled', 'completed', 'failed', 'budget_exhausted'].includes(status)) return
    const isGone = await endLeftRunner(record, await boot)
    const ended = { endedAt: now(), resumeAvailable: false, runnerProcess: null, lastError: undefined }
    if (status !== 'cancelled') {
      await file.recordExecution(missionRunId, { ...ended, status: status === 'completed' ? 'completed' : 'failed' })
      return
    }
    if (!isGone) {
      // The cloud gives the mission's rights away with our word: without certainty it keeps them.
      await file.recordExecution(missionRunId, { status: 'running', resumeAvailable: false, lastError: MAY_STILL_RUN })
      reportError(MAY_STILL_RUN)
      return
    }
    await folders.removeAttachments(missionRunId)
    await file.recordExecution(missionRunId, {
      ...ended,
      ...claimedIn(calls),
      status: 'cancelled',
      cancellationAckPending: true,
      completionPayload: undefined,
    })
    await deliveries.acknowledgeCloudCancellation(calls, missionRunId)
  }
}
