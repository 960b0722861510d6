/*
 * Holds a snapshot of one workspace's active missions and renews it in two ways: a timer, and a
 * live link to the cloud whose updates set off the same read. start reads once, opens the link and
 * sets the timer; stop ends both and keeps the last list. Each start or stop aborts the signal of
 * the one before, and refresh and connectRealtime look at theirs after waiting, so a late answer
 * does not overwrite newer state.
 */
import type { MissionSyncSnapshot } from '../../../shared/bridge/missions.ts'
import type { DesktopWorkspace } from '../../../shared/records.ts'
import type { CloudConnectionService } from '../cloud/connection-service.ts'
import type { CloudHttpClient } from '../cloud/http-client.ts'
import { openWorkspaceLink } from '../cloud/workspace-link.ts'

const POLL_INTERVAL_MS = 30_000

const messageOf = (error: unknown, fallback: string) => (error instanceof Error && error.message) || fallback

/**
 * Shared as the empty state, so changes to current build a new object and leave this one as it is.
 */
const NOTHING: MissionSyncSnapshot = { active: false, realtime: 'stopped', workspace: null, missions: [] }

/** Keeps the list of the workspace's active missions current, between a start and a stop. */
export class MissionSyncService {
  private readonly cloud: CloudConnectionService
  private readonly client: CloudHttpClient
  private readonly pollIntervalMs: number
  private current = NOTHING
  private link: { close(): void } | undefined
  private poller: NodeJS.Timeout | undefined
  /** Ends with each start and stop: what an earlier one still waits for comes to nothing. */
  private run = new AbortController()

  constructor(cloud: CloudConnectionService, client: CloudHttpClient, pollIntervalMs = POLL_INTERVAL_MS) {
    this.cloud = cloud
    this.client = client
    this.pollIntervalMs = pollIntervalMs
  }

  snapshot(): MissionSyncSnapshot {
    return this.current
  }

  async start(): Promise<MissionSyncSnapshot> {
    const { signal } = this.renew()
    // Drops the earlier error but keeps the old list on view until the first read is done.
    const { error: _error, ...rest } = this.current
    this.current = { ...rest, active: true, realtime: 'connecting' }
    await this.refresh(signal)
    if (!signal.aborted) await this.connectRealtime(signal)
    // A second start without a stop keeps the timer it finds. The signal is looked up at each
    // tick, so that timer goes on working for the newest run.
    if (!signal.aborted) this.poller ??= setInterval(() => void this.refresh(this.run.signal), this.pollIntervalMs)
    return this.current
  }

  stop(): MissionSyncSnapshot {
    // Comes first, so that a read still under way can no longer write its result.
    this.renew()
    clearInterval(this.poller)
    this.poller = undefined
    this.link?.close()
    this.link = undefined
    this.setRealtime('stopped')
    this.current = { ...this.current, active: false }
    return this.current
  }

  /** The next account sees nothing of this one's workspace. */
  signOut(): MissionSyncSnapshot {
    this.stop()
    return (this.current = NOTHING)
  }

  private renew(): AbortController {
    this.run.abort()
    this.run = new AbortController()
    return this.run
  }

  private async refresh(signal: AbortSignal) {
    try {
      const { apiUrl, accessToken, selectedWorkspace } = await this.cloud.getAuthContext()
      // The workspace is returned along with its missions, so the snapshot takes over the address
      // under which the read succeeded.
      const read = async (workspace: DesktopWorkspace) => ({
        workspace,
        missions: await this.client.fetchMissionRuns(apiUrl, accessToken, workspace, { activeOnly: true }),
      })
      const found = selectedWorkspace && (await this.cloud.atItsAddress(selectedWorkspace, read))
      if (signal.aborted) return
      const { error: _error, ...rest } = this.current
      this.current = found
        ? { ...rest, ...found, lastSyncedAt: new Date().toISOString() }
        : { ...rest, workspace: null, missions: [], error: 'Selectionne un workspace pour synchroniser les missions.' }
    } catch (error) {
      // A failed read leaves the last list in place and adds the error; the timer tries again.
      if (!signal.aborted) this.setRealtime('polling', messageOf(error, 'Mission sync failed.'))
    }
  }

  private async connectRealtime(signal: AbortSignal) {
    this.link?.close()
    this.link = undefined
    try {
      const { apiUrl, selectedWorkspace } = await this.cloud.getAuthContext()
      if (signal.aborted) return
      if (!selectedWorkspace) return this.setRealtime('polling', 'Aucun workspace selectionne.')
      const link = await openWorkspaceLink({
        apiUrl,
        workspaceId: selectedWorkspace.id,
        fetchToken: () => this.cloud.fetchSocketToken(),
        onJoined: () => this.setRealtime('connected'),
        onProblem: (message) => this.setRealtime('polling', message),
        onDropped: () => this.setRealtime('polling'),
        // Bound to the signal of its own start, so an update arriving over an older link changes
        // nothing.
        onMissionUpdated: () => void this.refresh(signal),
      })
      // A stop during the opening found no link to close, so this one is closed here.
      if (signal.aborted) link.close()
      else this.link = link
    } catch (error) {
      if (!signal.aborted) this.setRealtime('polling', messageOf(error, 'Realtime connection failed.'))
    }
  }

  private setRealtime(realtime: 'stopped' | 'connected' | 'polling', error?: string) {
    this.cloud.updateRealtimeState(realtime, error)
    // Without a new error the old one stays; start and a refresh that gets its answer are what
    // remove it.
    this.current = { ...this.current, realtime, ...(error ? { error } : {}) }
  }
}
