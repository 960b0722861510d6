import type { LocalExecutionRecord } from '../../../shared/bridge/localExecution.ts'
import type { LocalMission, MissionCompletionPayload, MissionEvent } from '../../../shared/missions.ts'
import type { ToolCompilation } from '../../../shared/runners.ts'
import { createLocalRunnerEventQueue } from '../../programs/event-queue.ts'
import { sanitizeRuntimeMessage } from '../../programs/texts.ts'
import { redactCodexOutput } from '../runners/mission/redaction.ts'
import type { LocalRunnerResult } from '../runners/mission/result.ts'
import {
  restoreSnapshot,
  snapshotRepositoryState,
  storeSnapshot,
  summarizeRepositoryState,
} from '../runners/mission/changes.ts'
import type { LocalRunnerRegistryService } from '../runners/registry/registry.ts'
import { type ExecutionTarget, storedRunnerFields } from '../runners/registry/targets.ts'
import { stageGuidanceAttachments } from './attachments.ts'
import type { LocalRunnerBootIdentity } from './boot-identity.ts'
import { isClaimConflict, isTransientCloudFailure, messageOf, type WorkspaceCalls } from './calls.ts'
import { claimedIn, type Deliveries, describeMission, now, shortWait } from './deliveries.ts'
import { type ExecutionFile, type RecordUpdate, type StoredRun, summarizeStoredExecution } from './file.ts'
import { identifyRunner } from './left-runner.ts'
import { endOf, type LiveRun, type RunEnd } from './live-run.ts'
import { toPayload } from './payload.ts'
import { progressEventPoster, summarizeLocalRunEvent } from './progress.ts'
import { within } from './time-limit.ts'
import { compilationToClaim, grantedCompilation, missionMcpLeaseTtlSeconds } from './tool-agreement.ts'
import type { WorkingFolder, WorkingFolders } from './working-folders.ts'

const COMPILE_MS = 120_000
/** More than all the time limits and pauses of the calls in it. */
const DELIVERY_MS = 5 * 60_000

/** How long a finished mission waits to hear whether somebody has just said something. */
const LAST_LOOK_MS = 10_000

export const LIVE_GUIDANCE_CHECKPOINT_REASON = 'Local runner checkpointed to apply new human guidance.'
export const GUIDANCE_CHECKPOINT: MissionEvent = {
  event: 'local_guidance_checkpoint',
  data: { reason: LIVE_GUIDANCE_CHECKPOINT_REASON },
}
const STOPPED = 'Local mission was stopped after the local runner and temporary mission resources were cleaned up.'

/** Everything that one attempt at a mission starts from. */
export interface MissionExecutionInput {
  calls: WorkspaceCalls
  mission: LocalMission
  folder: WorkingFolder
  target: ExecutionTarget
  /** The interrupted run that this one goes on with. */
  resume?: StoredRun | undefined
}

export interface MissionRunServices {
  file: ExecutionFile
  runners: Pick<LocalRunnerRegistryService, 'compileMissionTools' | 'runMission'>
  folders: WorkingFolders
  deliveries: Deliveries
  /** Settles to nothing where the system does not tell. */
  boot: Promise<LocalRunnerBootIdentity | undefined>
  syncHost: (signal: AbortSignal) => Promise<void>
  reportError: (message: string) => void
  desktopVersion: string
  missionTimeoutMs: number
  progressEventRetryDelaysMs?: readonly number[] | undefined
}

/** Carries one mission from its claim to the end of everything that its runner started. */
export class MissionRunner {
  private readonly services: MissionRunServices

  constructor(services: MissionRunServices) {
    this.services = services
  }

  /** Answers how a run ended that did not bring its result. It never fails. */
  async executeMission(run: LiveRun, start: MissionExecutionInput): Promise<RunEnd | 'done'> {
    let end: RunEnd | 'done' = 'done'
    try {
      await this.claimAndRun(run, start)
    } catch (error) {
      end = await this.settle(run, start, error)
    }
    await this.services.folders
      .removeAttachments(run.missionRunId)
      .catch((error: unknown) =>
        console.warn('[local-execution] Failed to remove temporary guidance attachments.', error),
      )
    if (end === 'cancelled')
      await this.services.deliveries.acknowledgeCloudCancellation(start.calls, run.missionRunId, shortWait())
    return end
  }

  private async claimAndRun(run: LiveRun, start: MissionExecutionInput) {
    const { calls, mission, resume } = start
    run.phase = 'claiming'
    run.calls = calls
    const asked = await this.agreeOnTools(run, start)
    // A crash can come between the cloud's yes and our knowledge of it: the record must be there before.
    if (!resume) {
      await this.recordRunning(start)
      await this.services.file.assertSaved()
    }
    const reply = await (resume ? calls.resume : calls.claim)(mission.id, asked)
    // The id of the list was checked: it names folders.
    const claimed = { ...reply, id: mission.id }
    run.phase = 'running'
    run.claimed = claimed
    if (claimed.status === 'cancelled') throw cancelled(run)
    if (claimed.status !== 'running') {
      // The claim met the mission's end: there is nothing left to do.
      const status = claimed.status === 'completed' ? 'completed' : 'failed'
      return this.record(start, { status, endedAt: now(), resumeAvailable: false })
    }
    run.signal.throwIfAborted()
    if (resume) await this.recordRunning(start)
    const progress = this.reportProgress(run, start)
    const result = await this.work(run, start, claimed, grantedCompilation(claimed, asked), progress.emit)
    // The work is done: a quit, the time limit and guidance came too late, everybody else wants nothing more of it.
    if (run.stopped === 'stop' || run.stopped === 'cancel') run.signal.throwIfAborted()
    await this.deliver(run, start, toPayload(start, result, claimed, this.services.desktopVersion), progress.flush)
  }

  private async recordRunning(start: MissionExecutionInput) {
    const boot = await this.services.boot
    await this.record(start, {
      ...NOTHING_OWED,
      // What an earlier run had finished is owed until this one has a result.
      completionPayload: start.resume?.completionPayload,
      ...(start.resume ? {} : NOTHING_DONE),
      ...this.describe(start),
      ...claimedIn(start.calls),
      status: 'running',
      startedAt: now(),
      endedAt: undefined,
      localRunnerBootStartedAt: boot?.startedAt,
      localRunnerBootId: boot?.id ?? null,
      runnerProcess: null,
      interruptedAt: undefined,
      interruptionReason: undefined,
      resumeAvailable: false,
      lastError: undefined,
    })
  }

  private async agreeOnTools(
    run: LiveRun,
    { mission, target, resume }: MissionExecutionInput,
  ): Promise<ToolCompilation> {
    const { runners, desktopVersion, syncHost } = this.services
    run.signal.throwIfAborted()
    await syncHost(run.signal)
    run.signal.throwIfAborted()
    const compiling = runners.compileMissionTools(mission, target, desktopVersion)
    const fresh = await within(COMPILE_MS, compiling, 'The local runner did not answer in time.', run.signal)
    return compilationToClaim(mission, fresh, resume !== undefined)
  }

  private async work(
    run: LiveRun,
    { calls, folder, target, resume }: MissionExecutionInput,
    claimed: LocalMission,
    compilation: ToolCompilation,
    onEvent: (event: MissionEvent) => void,
  ): Promise<LocalRunnerResult> {
    const { file, folders, runners, missionTimeoutMs, desktopVersion } = this.services
    const { missionRunId, signal } = run
    const gateway = compilation.gatewayToolIds.length
      ? await calls.lease(missionRunId, missionMcpLeaseTtlSeconds(missionTimeoutMs))
      : undefined
    signal.throwIfAborted()
    const staged = await stageGuidanceAttachments(claimed, calls, folders.attachments(missionRunId), signal)
    signal.throwIfAborted()
    const baseline = await this.baselineOf(run, folder, resume)
    const language = claimed.language ?? (calls.workspace.locale === 'fr' ? 'fr' : 'en')
    return runners.runMission({
      target,
      repository: folder,
      mission: { ...staged, language },
      compilation,
      baseline,
      ...(gateway ? { gateway } : {}),
      ...(resume ? { resume: toResumeContext(resume) } : {}),
      desktopVersion,
      signal,
      async onStarted(started) {
        const runnerProcess = await identifyRunner(started)
        await file.changeRecord(missionRunId, (record) => record && { ...record, runnerProcess })
      },
      onEvent,
    })
  }

  /** What an earlier runner of the same mission changed is the mission's too: it counts from its first moment. */
  private async baselineOf({ missionRunId, signal }: LiveRun, folder: WorkingFolder, resume: StoredRun | undefined) {
    if (resume?.baseline) return restoreSnapshot(resume.baseline)
    const baseline = await snapshotRepositoryState(folder.path, signal)
    const stored = storeSnapshot(baseline)
    await this.services.file.changeRecord(missionRunId, (record) => record && { ...record, baseline: stored })
    return baseline
  }

  /** Shows here and in the cloud what a run is doing. The run waits for none of it. */
  private reportProgress({ missionRunId, signal }: LiveRun, { calls }: MissionExecutionInput) {
    const { file, progressEventRetryDelaysMs } = this.services
    const post = (event: MissionEvent) => calls.postEvent(missionRunId, event)
    const events = createLocalRunnerEventQueue(progressEventPoster(post, signal, progressEventRetryDelaysMs))
    return {
      emit(event: MissionEvent) {
        file.reportProgress(missionRunId, summarizeLocalRunEvent(event))
        events.emit(event)
      },
      flush: events.flush,
    }
  }

  /**
   * The result is on the disk before anything waits for the cloud: neither a lost answer nor a restart makes the work run
   * twice. One that the disk does not take is sent all the same.
   */
  private async deliver(
    run: LiveRun,
    start: MissionExecutionInput,
    payload: MissionCompletionPayload,
    progressSent: () => Promise<{ error: unknown } | undefined>,
  ) {
    const unlessStopped = <Result>(work: Promise<Result>) =>
      within(DELIVERY_MS, work, 'Quillon Cloud did not take the mission result in time.', run.signal)
    const { summary, diffSummary } = payload
    const result = { completionPayload: payload, summary, diffSummary }
    await this.record(start, { status: 'delivery_pending', runnerProcess: null, ...result }).catch((error: unknown) =>
      console.warn('[local-execution] A mission result could not be recorded.', error),
    )
    // The mission goes on, with this result in its record.
    if (run.stopped === 'guidance') run.signal.throwIfAborted()
    run.phase = 'delivering'
    const refused = await unlessStopped(progressSent())
    if (refused) {
      // The cloud wants to hear nothing of this run, so its result neither.
      run.phase = 'running'
      throw refused.error
    }
    if (await this.isGuidedAtTheEnd(run, start)) {
      run.phase = 'running'
      throw new Error(LIVE_GUIDANCE_CHECKPOINT_REASON)
    }
    const reply = await unlessStopped(start.calls.complete(run.missionRunId, payload))
    if (reply?.status === 'cancelled') throw cancelled(run)
    await this.services.deliveries.recordCompleted(run.missionRunId)
  }

  /** What people say in a mission's last seconds is meant for it, too: it goes on, unless somebody has stopped it. */
  private async isGuidedAtTheEnd(run: LiveRun, { calls }: MissionExecutionInput): Promise<boolean> {
    const isGuided = () => run.stopped === 'guidance'
    // It was seen while the runner came to its end.
    if (isGuided()) return true
    try {
      const missions = await within(LAST_LOOK_MS, calls.missions(), 'Quillon Cloud did not answer in time.', run.signal)
      const mission = missions.find(({ id }) => id === run.missionRunId)
      if (!mission || !run.hearGuidance(mission)) return false
      run.announceCheckpoint()
      await within(LAST_LOOK_MS, calls.postEvent(run.missionRunId, GUIDANCE_CHECKPOINT), 'No answer.', run.signal)
    } catch {
      // The result waits for nothing: without an answer it is handed in.
    }
    return isGuided()
  }

  /** Decides what becomes of a run without a result, and says so in the file and to the cloud. */
  private async settle(run: LiveRun, start: MissionExecutionInput, error: unknown): Promise<RunEnd> {
    const { phase, stopped: stop } = run
    const failure = isClaimConflict(error) ? 'conflict' : isTransientCloudFailure(error) ? 'transient' : 'other'
    const end = endOf({ phase, stop, isResume: start.resume !== undefined, failure })
    const wasStopped = run.signal.aborted && end !== 'undelivered'
    const message = wasStopped ? STOPPED : this.clean(start, messageOf(error, 'Local execution failed.'))
    try {
      return await this.settleAs(end, start, message)
    } catch (cause) {
      console.error('[local-execution] The end of a local mission could not be recorded.', cause)
      this.services.reportError(messageOf(cause, 'Local execution failed.'))
      return end
    }
  }

  private async settleAs(end: RunEnd, start: MissionExecutionInput, message: string): Promise<RunEnd> {
    const { deliveries, file, reportError } = this.services
    const { calls, mission } = start
    const ended = { ...claimedIn(calls), endedAt: now(), resumeAvailable: false, runnerProcess: null }
    if (end === 'blocked' || end === 'kept' || end === 'undelivered') reportError(message)
    switch (end) {
      case 'lost':
        await file.forget(mission.id)
        break
      case 'blocked':
        await deliveries.reportBlockedMission(calls, mission, message)
        break
      case 'kept':
        await this.recordInterrupted(start, { resumeAvailable: true, lastError: message })
        break
      case 'checkpointed':
        await this.recordCheckpoint(start)
        break
      case 'undelivered':
        await this.record(start, { status: 'delivery_pending', lastError: message })
        break
      case 'cancelled':
        await this.record(start, { ...ended, ...TO_CONFIRM, lastError: message })
        break
      case 'failed':
        return (await this.handInEarlier(start, message)) ?? this.reportFailed(start, message)
    }
    return end
  }

  /**
   * The report that an earlier run had finished reaches the cloud, whatever became of the one after it. It isn't taken
   * from the file, which may hold this run's own result, just refused by the cloud.
   */
  async handInEarlier(
    { calls, mission, resume }: Pick<MissionExecutionInput, 'calls' | 'mission' | 'resume'>,
    reason: string,
  ) {
    const earlier = resume?.completionPayload
    if (!earlier) return undefined
    const { deliveries, file } = this.services
    const isFrench = (mission.language ?? calls.workspace.locale) === 'fr'
    const note = isFrench ? 'Ce qui a été dit ensuite n’a pas été suivi' : 'What was said afterwards was not followed'
    // The words for a stop are the program's own, and tell people nothing more.
    const why = reason === STOPPED ? '.' : `${isFrench ? ' ' : ''}: ${reason}`
    const completionPayload = { ...earlier, summary: `${earlier.summary}\n\n${note}${why}` }
    const { summary, diffSummary } = completionPayload
    const result = { ...claimedIn(calls), completionPayload, summary, diffSummary, lastError: reason }
    await file.recordExecution(mission.id, { status: 'delivery_pending', runnerProcess: null, ...result })
    // After a sign-out nobody may come back to send it.
    await deliveries.handIn(calls, mission.id, completionPayload, shortWait())
    return 'undelivered' as const
  }

  private async reportFailed({ calls, mission }: MissionExecutionInput, reason: string): Promise<RunEnd> {
    const problem = 'Failed to report the local mission failure to Cloud.'
    const { deliveries, file } = this.services
    const isCancelled = await deliveries.reportFailure(calls, mission.id, { status: 'failed' }, { reason, problem })
    if (!isCancelled) return 'failed'
    await file.recordExecution(mission.id, TO_CONFIRM)
    return 'cancelled'
  }

  private async recordCheckpoint(start: MissionExecutionInput) {
    const { filesChanged, diffSummary } = await summarizeRepositoryState(start.folder.path)
    await this.recordInterrupted(start, {
      interruptedAt: now(),
      interruptionReason: LIVE_GUIDANCE_CHECKPOINT_REASON,
      resumeAvailable: true,
      diffSummary: diffSummary || filesChanged.join('\n') || undefined,
      lastError: undefined,
    })
  }

  private recordInterrupted(start: MissionExecutionInput, fields: Omit<RecordUpdate, 'status'>) {
    const { interruptedAt = now(), interruptionReason = 'Local execution was interrupted.' } = start.resume ?? {}
    return this.record(start, {
      ...this.describe(start),
      status: 'interrupted',
      interruptedAt,
      interruptionReason,
      runnerProcess: null,
      ...fields,
    })
  }

  private describe({ target, folder, mission }: MissionExecutionInput): Omit<RecordUpdate, 'status'> {
    return {
      ...storedRunnerFields(target),
      repositoryId: folder.id,
      repositoryName: folder.name,
      repositoryPath: folder.path,
      ...describeMission(mission),
    }
  }

  private record({ mission }: MissionExecutionInput, update: RecordUpdate) {
    return this.services.file.recordExecution(mission.id, update)
  }

  /** Paths and secrets of this computer reach neither the cloud nor the page. */
  private clean({ folder, target }: MissionExecutionInput, message: string) {
    const context = { repository: folder, executablePath: target.executablePath }
    return sanitizeRuntimeMessage(redactCodexOutput(message, context))
  }
}

/** The same mission may have failed here before. */
const NOTHING_DONE = { summary: undefined, diffSummary: undefined, lastEventSummary: undefined }
const NOTHING_OWED = {
  completionPayload: undefined,
  cancellationAckPending: undefined,
  failureDeliveryPending: undefined,
  terminalFailureReason: undefined,
}

const ALREADY_REPORTED =
  'The work was finished, with the report below. People get it together with yours: report only what is new.'
const ALREADY_GIVEN = 'Its outputVariables, to be given again where they still hold:'

/** The cloud still waits for the word that the runner is gone. */
const TO_CONFIRM = { status: 'cancelled', cancellationAckPending: true, completionPayload: undefined } as const

function cancelled(run: LiveRun): Error {
  const reason = 'Mission cancelled in Cloud.'
  run.stop('cancel', reason)
  return new Error(reason)
}

const summarizeReport = ({ summary, outputVariables }: MissionCompletionPayload) =>
  [
    ALREADY_REPORTED,
    summary,
    ...(Object.keys(outputVariables).length ? [ALREADY_GIVEN, JSON.stringify(outputVariables)] : []),
  ].join('\n')

const toResumeContext = (record: LocalExecutionRecord) => ({
  interruptedAt: record.interruptedAt,
  interruptionReason: record.interruptionReason,
  lastEventSummary: record.completionPayload
    ? summarizeReport(record.completionPayload)
    : summarizeStoredExecution(record),
  diffSummary: record.diffSummary,
})
