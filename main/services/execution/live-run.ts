import type { LocalMission } from '../../../shared/missions.ts'
import type { MissionRunControl } from '../runners/registry/run-control.ts'
import type { WorkspaceCalls } from './calls.ts'

/**
 * Where a mission stands in this process. `preparing` looks for its folder and runner, `claiming` asks the cloud for it,
 * `running` is the cloud's word that it is ours, `delivering` has the result on the disk.
 */
export type RunPhase = 'preparing' | 'claiming' | 'running' | 'delivering'

/** Why a run was told to end. A later one in this list is stronger: the user's stop wins over new guidance. */
const STOPS = ['guidance', 'quit', 'stop', 'cancel'] as const
export type Stop = (typeof STOPS)[number]

export const strongerStop = (current: Stop | undefined, next: Stop): Stop =>
  current && STOPS.indexOf(current) > STOPS.indexOf(next) ? current : next

export type FailureKind = 'conflict' | 'transient' | 'other'

/**
 * What becomes of a run that did not bring its result:
 * - `lost`: another computer has it, nothing is recorded
 * - `blocked`: it cannot run here, and the cloud hears so
 * - `kept`: nothing has happened, it can be resumed as before
 * - `checkpointed`: it goes on with new guidance
 * - `cancelled`: the cloud hears once its runner is gone
 * - `undelivered`: the result is on the disk and will be sent again
 * - `failed`
 */
export type RunEnd = 'lost' | 'blocked' | 'kept' | 'checkpointed' | 'cancelled' | 'undelivered' | 'failed'

interface FailedRun {
  phase: RunPhase
  stop: Stop | undefined
  isResume: boolean
  failure: FailureKind
}

export function endOf({ phase, stop, isResume, failure }: FailedRun): RunEnd {
  if (phase === 'delivering') return stop === 'cancel' ? 'cancelled' : 'undelivered'
  if (phase === 'running') {
    if (stop === 'cancel') return 'cancelled'
    return stop === 'guidance' ? 'checkpointed' : 'failed'
  }
  if (!isResume) return failure === 'conflict' ? 'lost' : 'blocked'
  // The cloud counts this mission as running here already, and would do so for ever.
  if (stop === 'cancel') return 'cancelled'
  if (stop === 'stop') return 'failed'
  return stop !== undefined || failure === 'transient' ? 'kept' : 'failed'
}

/** One mission that this process has in hand, from before its claim until nothing of its runner is left. */
export class LiveRun {
  readonly missionRunId: string
  phase: RunPhase = 'preparing'
  stopped: Stop | undefined
  /** Known from the claim on. */
  calls: WorkspaceCalls | undefined
  folder: string | undefined
  /** As the cloud handed it over: with the guidance that stands in the runner's prompt. */
  claimed: LocalMission | undefined
  /** The guidance for which it was started anew, whether or not the cloud handed it over then. */
  private readonly checkpointedFor = new Set<string | undefined>()
  readonly ended: Promise<void>
  private settle!: () => void
  private control: MissionRunControl
  private readonly begin: () => MissionRunControl

  constructor(missionRunId: string, begin: () => MissionRunControl) {
    this.missionRunId = missionRunId
    this.begin = begin
    this.control = begin()
    this.ended = new Promise((resolve) => (this.settle = resolve))
  }

  /** Whether people have said something since the runner read its prompt. Each word counts once. */
  hearGuidance({ pendingGuidance = [] }: LocalMission): boolean {
    const ids = pendingGuidance.map(({ guidanceId }) => guidanceId)
    const known = new Set(this.claimed?.pendingGuidance?.map(({ guidanceId }) => guidanceId))
    const isNew = ids.some((id) => !known.has(id) && !this.checkpointedFor.has(id))
    for (const id of ids) this.checkpointedFor.add(id)
    return isNew
  }

  get signal(): AbortSignal {
    return this.control.signal
  }

  stop(stop: Stop, reason: string) {
    this.stopped = strongerStop(this.stopped, stop)
    this.control.abort(reason)
  }

  /** Notes that guidance waits; the run goes on until it is stopped for it. */
  announceCheckpoint() {
    this.stopped = strongerStop(this.stopped, 'guidance')
  }

  /** A checkpoint is over: the same mission starts anew, with its whole time, unless it was stopped for good. */
  startAgain() {
    this.phase = 'preparing'
    if (this.stopped !== 'guidance') return
    this.stopped = undefined
    this.control.dispose()
    this.control = this.begin()
  }

  finish() {
    this.control.dispose()
    this.settle()
  }
}

/** Every mission in hand. An entry is made before the first wait, so that no mission ever has two runners. */
export class LiveRuns {
  private readonly runs = new Map<string, LiveRun>()
  private readonly begin: (missionRunId: string) => MissionRunControl

  constructor(begin: (missionRunId: string) => MissionRunControl) {
    this.begin = begin
  }

  get isIdle() {
    return this.runs.size === 0
  }

  /** Whether a runner is at work: a result that is being delivered is on the disk already. */
  get hasRunners() {
    return this.all().some(({ folder, phase }) => folder !== undefined && phase !== 'delivering')
  }

  get(missionRunId: string) {
    return this.runs.get(missionRunId)
  }

  all(): LiveRun[] {
    return [...this.runs.values()]
  }

  /** Nothing when the mission is in hand already. */
  reserve(missionRunId: string): LiveRun | undefined {
    if (this.runs.has(missionRunId)) return undefined
    const run = new LiveRun(missionRunId, () => this.begin(missionRunId))
    this.runs.set(missionRunId, run)
    return run
  }

  /** Settles something about a mission that nobody has in hand, and keeps everybody else off it meanwhile. */
  async hold(missionRunId: string, work: () => Promise<void>) {
    const run = this.reserve(missionRunId)
    if (!run) return
    try {
      await work()
    } finally {
      this.release(run)
    }
  }

  /** Gives a run its folder, unless another runner works in it. */
  takeFolder(run: LiveRun, folder: string): boolean {
    if (this.all().some((other) => other !== run && other.folder === folder)) return false
    run.folder = folder
    return true
  }

  release(run: LiveRun) {
    this.runs.delete(run.missionRunId)
    run.finish()
  }

  /** Waits for every runner; a mission without a folder has none and gives up by itself. */
  async stopAll(stop: Stop, reason: string) {
    const runs = this.all()
    for (const run of runs) run.stop(stop, reason)
    await Promise.all(runs.filter(({ folder }) => folder !== undefined).map(({ ended }) => ended))
  }
}
