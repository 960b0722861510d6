/*
 * Types for the inventory that a computer sends to a workspace, derived from the runner catalog's
 * own types.
 */
import type { LocalRunnerProviderCatalog, LocalRunnerToolControl, SharedLocalRunnerModel } from './runners.ts'

/** What this computer declares to a workspace: rebuilt whole each time, and numbered. */
export interface HostSyncPayload {
  schemaVersion: 3
  desktopHostId: string
  machineId: string
  inventoryRevision: number
  inventoryIssuedAt: string
  displayName: string
  platform: string
  appVersion?: string
  providers: SyncProvider[]
  sharedModels: SharedLocalRunnerModel[]
  repositoryRefs: RepositoryRef[]
  acceptsMissions: boolean
}

/**
 * Tool control is optional in the catalog but required here; actions stay behind.
 */
export type SyncProvider = Omit<LocalRunnerProviderCatalog, 'actions' | 'toolControl'> & {
  toolControl: LocalRunnerToolControl
}

/**
 * No tag field: test which key is present.
 */
export type RepositoryRef = { projectId: string } | { githubFullName: string }
