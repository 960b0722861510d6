import type { DesktopWorkspace } from '../records.ts'

/** A mission of the workspace as the cloud lists it. */
export interface MissionRun {
  id: string
  status: string
  [field: string]: unknown
}

export interface MissionSyncSnapshot {
  active: boolean
  realtime: 'stopped' | 'connecting' | 'connected' | 'polling'
  workspace: DesktopWorkspace | null
  missions: MissionRun[]
  lastSyncedAt?: string
  error?: string
}

export interface MissionsBridge {
  snapshot(): Promise<MissionSyncSnapshot>
  startSync(): Promise<MissionSyncSnapshot>
  stopSync(): Promise<MissionSyncSnapshot>
}
