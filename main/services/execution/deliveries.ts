import type { LocalExecutionRecord } from '../../../shared/bridge/localExecution.ts'
import type { LocalMission, MissionCompletionPayload } from '../../../shared/missions.ts'
import type { DesktopWorkspace } from '../../../shared/records.ts'
import { type CallsTo, isFinalDeliveryRefusal, messageOf, type WorkspaceCalls } from './calls.ts'
import { type ExecutionFile, isOwnedBy, type RecordUpdate } from './file.ts'
import type { LiveRuns } from './live-run.ts'
import { settleRecords } from './settle-records.ts'

/** A sign-out and a quit wait for the first word of an end. It is on the disk, and later ones get more time. */
export const shortWait = () => AbortSignal.timeout(3_000)

export const now = () => new Date().toISOString()

interface DeliveryServices {
  file: ExecutionFile
  runs: LiveRuns
  callsTo: CallsTo
  reportError: (message: string) => void
}

/** What ended runs still owe the cloud, each under its own account. Everything stays in the file until it has answered. */
export class Deliveries {
  private readonly file: ExecutionFile
  private readonly runs: LiveRuns
  private readonly callsTo: CallsTo
  private readonly reportError: (message: string) => void

  constructor({ file, runs, callsTo, reportError }: DeliveryServices) {
    this.file = file
    this.runs = runs
    this.callsTo = callsTo
    this.reportError = reportError
  }

  /** Sends results again. The cloud accepts a repeat, so a lost answer does no harm. */
  async retryPendingMissionCompletions(calls: WorkspaceCalls, signal: AbortSignal) {
    const isPending = (record: LocalExecutionRecord) =>
      record.status === 'delivery_pending' &&
      record.completionWorkspaceId === calls.workspace.id &&
      isOwnedBy(calls.userId, record)
    const { file, runs } = this
    await settleRecords({ file, runs }, isPending, signal, async ({ missionRunId, completionPayload }) => {
      if (completionPayload) await this.handIn(calls, missionRunId, completionPayload)
    })
  }

  /** Sends a result that is on the disk, and notes what the cloud made of it. */
  async handIn(calls: WorkspaceCalls, missionRunId: string, result: MissionCompletionPayload, signal?: AbortSignal) {
    try {
      const reply = await calls.complete(missionRunId, result, signal)
      if (reply?.status === 'cancelled') await this.confirmLateCancellation(calls, missionRunId, signal)
      else await this.recordCompleted(missionRunId)
    } catch (error) {
      await this.recordUndelivered(missionRunId, error)
    }
  }

  async recordCompleted(missionRunId: string) {
    await this.file.recordExecution(missionRunId, {
      status: 'completed',
      endedAt: now(),
      resumeAvailable: false,
      lastError: undefined,
    })
  }

  private async confirmLateCancellation(calls: WorkspaceCalls, missionRunId: string, signal?: AbortSignal) {
    await this.file.recordExecution(missionRunId, {
      status: 'cancelled',
      endedAt: now(),
      resumeAvailable: false,
      cancellationAckPending: true,
      completionPayload: undefined,
    })
    await this.acknowledgeCloudCancellation(calls, missionRunId, signal)
  }

  private async recordUndelivered(missionRunId: string, error: unknown) {
    const message = messageOf(error, 'Mission result delivery failed.')
    if (isFinalDeliveryRefusal(error)) {
      await this.file.recordExecution(missionRunId, {
        status: 'failed',
        endedAt: now(),
        resumeAvailable: false,
        completionPayload: undefined,
        lastError: `Quillon Cloud refused this result: ${message}`,
      })
      return
    }
    await this.file.recordExecution(missionRunId, { status: 'delivery_pending', lastError: message })
    this.reportError(message)
  }

  /** Tells again that runners have stopped and that runs have failed, each in the workspace of its run. */
  async retryPendingCancellationAcknowledgements({ workspace, userId }: WorkspaceCalls, signal: AbortSignal) {
    const isPending = (record: LocalExecutionRecord) =>
      (record.cancellationAckPending === true || record.failureDeliveryPending === true) && isOwnedBy(userId, record)
    const { file, runs } = this
    await settleRecords({ file, runs }, isPending, signal, async (record) => {
      const place = workspaceOf(record, workspace)
      if (place) await this.acknowledgeCloudCancellation(this.callsTo(place, userId), record.missionRunId)
    })
  }

  /** The cloud lets a cancelled mission go only with the word that nothing of its runner is left. */
  async acknowledgeCloudCancellation(calls: WorkspaceCalls, missionRunId: string, signal?: AbortSignal) {
    const record = await this.file.findStoredExecution(missionRunId)
    const wasCancelled = record?.status === 'cancelled'
    const reason = record?.terminalFailureReason ?? 'Local runner stopped after Cloud cancellation.'
    const settled = { cancellationAckPending: false, failureDeliveryPending: false }
    try {
      const reply = await calls.fail(missionRunId, reason, true, signal)
      const isCancelled = reply?.status === 'cancelled' || (reply?.status !== 'failed' && wasCancelled)
      await this.file.recordExecution(missionRunId, {
        status: isCancelled ? 'cancelled' : 'failed',
        ...settled,
        lastError: isCancelled ? undefined : record?.terminalFailureReason,
      })
    } catch (error) {
      const lastError = messageOf(error, 'Could not confirm that the local runner stopped.')
      this.reportError(lastError)
      await this.file.recordExecution(missionRunId, {
        status: wasCancelled ? 'cancelled' : 'failed',
        ...claimedIn(calls),
        lastError,
        // The run ended or is gone in the cloud: asking on would never end.
        ...(isFinalDeliveryRefusal(error) ? settled : {}),
      })
    }
  }

  /**
   * Tells the cloud that a mission failed. That is in the file first, so that a quit in the middle is no crash, after
   * which the mission would go on. True when the cloud had cancelled the mission.
   */
  async reportFailure(
    calls: WorkspaceCalls,
    missionRunId: string,
    update: RecordUpdate,
    { reason, runnerStopped = false, problem }: { reason: string; runnerStopped?: boolean; problem: string },
  ): Promise<boolean> {
    await this.file.recordExecution(missionRunId, {
      ...update,
      ...claimedIn(calls),
      ...failedFor(reason),
    })
    const settled = { failureDeliveryPending: false }
    try {
      const reply = await calls.fail(missionRunId, reason, runnerStopped, shortWait())
      const isCancelled = reply?.status === 'cancelled'
      await this.file.recordExecution(missionRunId, { status: isCancelled ? 'cancelled' : update.status, ...settled })
      return isCancelled
    } catch (error) {
      this.reportError(messageOf(error, problem))
      if (isFinalDeliveryRefusal(error))
        await this.file.recordExecution(missionRunId, { status: update.status, ...settled })
      return false
    }
  }

  /** Tells the cloud that a mission cannot run here. A claim may have reached it though its answer was lost. */
  async reportBlockedMission(calls: WorkspaceCalls, mission: LocalMission, reason: string) {
    const problem = 'Could not report the blocked local mission to Quillon Cloud.'
    const update = { ...describeMission(mission), status: 'blocked', cancellationAckPending: false } as const
    await this.reportFailure(calls, mission.id, update, { reason, runnerStopped: true, problem })
  }
}

export const claimedIn = ({ workspace, userId }: Pick<WorkspaceCalls, 'workspace' | 'userId'>) => ({
  userId,
  completionWorkspaceId: workspace.id,
  completionWorkspace: workspace,
})

/** A run that has failed here, which the cloud has still to hear. */
export const failedFor = (reason: string) => ({
  endedAt: now(),
  resumeAvailable: false,
  runnerProcess: null,
  lastError: reason,
  completionPayload: undefined,
  failureDeliveryPending: true,
  terminalFailureReason: reason,
})

export const describeMission = ({ project, card }: LocalMission) => ({
  projectName: project.name,
  cardTitle: card?.title,
  githubRepoFullName: project.githubRepoFullName,
})

/** Where a run was claimed; records of earlier versions may only hold the id. */
export const workspaceOf = (
  { completionWorkspace, completionWorkspaceId }: LocalExecutionRecord,
  served: DesktopWorkspace | null,
): DesktopWorkspace | undefined =>
  completionWorkspace ?? (served && (completionWorkspaceId ?? served.id) === served.id ? served : undefined)
