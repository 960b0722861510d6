import type {
  LocalExecutionRecord,
  LocalExecutionSettings,
  LocalExecutionSettingsInput,
} from '../../../shared/bridge/localExecution.ts'
import type { LocalAiJobResult } from '../../../shared/missions.ts'
import type { StoredSnapshot } from '../runners/mission/changes.ts'
import { JsonFileStore } from '../stores/json-file-store.ts'
import { applySettingsInput, normalizeLocalExecutionSettings } from './settings.ts'

const OWNER_ONLY = 0o600
const MAX_ENDED_RECORDS = 100
const MAX_AI_DELIVERIES = 100
const MAX_EVENT_SUMMARY = 1_200
/** A line of progress is worth no more than one write of the whole file in this time. */
const PROGRESS_SAVE_MS = 5_000

/** A result of a small AI job that the cloud has not accepted yet. */
export interface LocalAiJobDelivery {
  jobId: string
  userId?: string
  workspaceId: string
  desktopHostId: string
  result: LocalAiJobResult
  completedAt: string
  lastError?: string
}

/** A run with what only this half of the program needs. */
export interface StoredRun extends LocalExecutionRecord {
  /** How its folder was when the mission began, for as long as it can go on. */
  baseline?: StoredSnapshot
}

interface LocalExecutionFile {
  /** In any shape that an earlier version wrote. */
  settings: unknown
  /** Most recently written first, like the deliveries. */
  executions: StoredRun[]
  localAiJobDeliveries: LocalAiJobDelivery[]
}

export type RecordUpdate = Omit<StoredRun, 'id' | 'missionRunId'>

/** Whether something is an account's own; earlier versions did not note whose it was. */
export const isOwnedBy = (userId: string, { userId: owner = userId }: { userId?: string }) => owner === userId

/** Something about the run has still to reach the cloud. */
const isPending = ({ status, cancellationAckPending, failureDeliveryPending }: LocalExecutionRecord) =>
  status === 'delivery_pending' || cancellationAckPending === true || failureDeliveryPending === true

export const canGoOn = ({ status }: Pick<LocalExecutionRecord, 'status'>) =>
  status === 'running' || status === 'interrupted'

/** Drops the oldest runs, but never one that the cloud must still hear of. */
export function keepRecords(records: StoredRun[]): StoredRun[] {
  let ended = 0
  return records.filter((record) => isPending(record) || ++ended <= MAX_ENDED_RECORDS)
}

/** Everything of local execution that outlives the program: settings, runs and undelivered results. */
export class ExecutionFile {
  private readonly store: JsonFileStore<LocalExecutionFile>
  /** The page asks every few seconds, and a full file takes a while to parse. Nobody else writes it. */
  private latest: LocalExecutionFile | undefined
  /** What the disk did not take: the next change is saved along with it. */
  private unsaved: LocalExecutionFile | undefined
  /** Why the last change is not on the disk. */
  problem: string | undefined
  private writing: Promise<unknown> = Promise.resolve()
  /** The newest line of each run that is not in the file yet. */
  private readonly progress = new Map<string, string>()
  private progressTimer: NodeJS.Timeout | undefined

  constructor(filePath: string) {
    const empty: LocalExecutionFile = { settings: {}, executions: [], localAiJobDeliveries: [] }
    this.store = new JsonFileStore(filePath, empty, OWNER_ONLY)
  }

  private async load(): Promise<LocalExecutionFile> {
    await this.writing
    if (this.latest) return this.latest
    const read = await this.store.load()
    // A change may have been written meanwhile.
    return (this.latest ??= read)
  }

  private async update(mutator: (file: LocalExecutionFile) => LocalExecutionFile): Promise<LocalExecutionFile> {
    const change = (stored: LocalExecutionFile) => (this.latest = this.unsaved = mutator(this.unsaved ?? stored))
    const written = this.store.update(change).then((file) => {
      if (this.unsaved === file) this.unsaved = undefined
      this.problem = undefined
      return file
    })
    this.writing = written.catch(() => {})
    return written
  }

  /** For what has happened: that is so, and goes on from there, also when the disk is full. */
  private async note(mutator: (file: LocalExecutionFile) => LocalExecutionFile) {
    try {
      await this.update(mutator)
    } catch (error) {
      if (!this.unsaved) throw error
      this.problem = (error as Error).message
      console.warn('[local-execution] The file of the runs cannot be written.', error)
    }
  }

  /** Fails when something of what was recorded is not on the disk. */
  async assertSaved() {
    if (this.unsaved) await this.update((file) => file)
  }

  async settings(): Promise<LocalExecutionSettings> {
    return normalizeLocalExecutionSettings((await this.load()).settings)
  }

  async changeSettings(input: LocalExecutionSettingsInput): Promise<LocalExecutionSettings> {
    const file = await this.update((current) => ({
      ...current,
      settings: applySettingsInput(current.settings, input),
    }))
    return normalizeLocalExecutionSettings(file.settings)
  }

  async records(): Promise<StoredRun[]> {
    return (await this.load()).executions.map((record) => this.withProgress(record))
  }

  async findStoredExecution(missionRunId: string): Promise<StoredRun | undefined> {
    return (await this.records()).find((record) => record.missionRunId === missionRunId)
  }

  /** The one writer of run records: lays the fields over the record and puts it first. */
  async recordExecution(missionRunId: string, update: RecordUpdate) {
    await this.changeRecord(missionRunId, () => update)
  }

  /** Like `record`, for a change that depends on the record as it is by then; no answer leaves it alone. */
  async changeRecord(missionRunId: string, change: (current: StoredRun | undefined) => RecordUpdate | undefined) {
    await this.note((file) => {
      const stored = file.executions.find((record) => record.missionRunId === missionRunId)
      const current = stored && this.withProgress(stored)
      const update = change(current)
      if (!update) return file
      this.progress.delete(missionRunId)
      const { baseline, ...next } = { ...current, ...update, id: missionRunId, missionRunId }
      const others = file.executions.filter((record) => record !== stored)
      // Somebody may say something while the result is on its way: then the mission goes on after all.
      const isNeeded = canGoOn(next) || next.status === 'delivery_pending'
      return {
        ...file,
        executions: keepRecords([baseline && isNeeded ? { ...next, baseline } : next, ...others]),
      }
    })
  }

  /** For a mission that turned out to be another computer's. */
  async forget(missionRunId: string) {
    await this.note((file) => ({
      ...file,
      executions: file.executions.filter((record) => record.missionRunId !== missionRunId),
    }))
  }

  /** Takes a line of progress, which may reach the file a few seconds later. */
  reportProgress(missionRunId: string, summary: string) {
    this.progress.set(missionRunId, summary)
    if (!this.progressTimer) this.progressTimer = setTimeout(() => void this.saveProgress(), PROGRESS_SAVE_MS).unref()
  }

  private async saveProgress() {
    this.progressTimer = undefined
    const saved = new Map(this.progress)
    try {
      await this.update((file) => ({
        ...file,
        executions: file.executions.map((record) => this.withProgress(record)),
      }))
      for (const [id, summary] of saved) if (this.progress.get(id) === summary) this.progress.delete(id)
    } catch (error) {
      console.warn('[local-execution] The progress of a run could not be saved.', error)
    }
  }

  private withProgress(record: StoredRun): StoredRun {
    const lastEventSummary = this.progress.get(record.missionRunId)
    return lastEventSummary === undefined ? record : { ...record, lastEventSummary }
  }

  async aiDeliveries(): Promise<LocalAiJobDelivery[]> {
    return (await this.load()).localAiJobDeliveries
  }

  async recordPendingLocalAiJobDelivery(delivery: LocalAiJobDelivery) {
    await this.note((file) => {
      const others = file.localAiJobDeliveries.filter(({ jobId }) => jobId !== delivery.jobId)
      return { ...file, localAiJobDeliveries: [delivery, ...others].slice(0, MAX_AI_DELIVERIES) }
    })
  }

  async clearPendingLocalAiJobDelivery(jobId: string) {
    await this.note((file) => ({
      ...file,
      localAiJobDeliveries: file.localAiJobDeliveries.filter((delivery) => delivery.jobId !== jobId),
    }))
  }
}

/** What a run last said of itself. */
export function summarizeStoredExecution(record: LocalExecutionRecord | undefined): string | undefined {
  const text = record?.lastEventSummary ?? record?.summary ?? record?.lastError
  return text?.trim().slice(0, MAX_EVENT_SUMMARY) || undefined
}
