import type {
  LocalApiRunnerProvider,
  LocalRunnerModelCatalog,
  LocalRunnerProvider,
  SharedLocalRunnerModel,
} from '../runners.ts'

export interface LocalRunnerLoginResult {
  provider: LocalRunnerProvider
  started: true
  message: string
}

export interface LocalApiRunnerConfigureResult {
  provider: LocalApiRunnerProvider
  saved: boolean
  message: string
}

export interface ConnectionAttempt {
  provider: LocalRunnerProvider
  action: 'ready' | 'skipped' | 'login_started' | 'reused_session' | 'failed'
  message?: string
}

export interface EnsureConnectionsResult {
  attempts: ConnectionAttempt[]
}

export type RunnerSearchPlace = 'manual' | 'path' | 'login_shell' | 'package_managers' | 'applications'

/** Where a runner was looked for on this computer, and what the search found. */
export interface RunnerLocationDiagnostic {
  provider: LocalRunnerProvider
  label: string
  commands: string[]
  state: 'found' | 'missing' | 'unusable'
  executablePath?: string
  source?: 'manual' | 'automatic'
  manualPath?: string
  /** Why a file that the user located is not the one in use. */
  manualIssue?: 'missing' | 'rejected'
  version?: string
  error?: string
  searched: RunnerSearchPlace[]
}

export type RunnerSelectionRefusal = 'not_found' | 'no_cli_in_app' | 'not_a_file' | 'not_executable'

export type LocateRunnerResult =
  | { status: 'cancelled' }
  | { status: 'invalid'; reason: RunnerSelectionRefusal }
  | { status: 'saved'; diagnostic: RunnerLocationDiagnostic }

/** The cloud's record of this computer, as far as the page reads it. */
export interface SyncedRunnerHost {
  id: string
  desktopHostId: string
  [field: string]: unknown
}

export interface LocalRunnersBridge {
  models(options?: { forceRefresh?: boolean }): Promise<LocalRunnerModelCatalog>
  login(input: { provider: LocalRunnerProvider }): Promise<LocalRunnerLoginResult>
  configure(input: {
    provider: LocalRunnerProvider
    baseUrl?: string
    apiKey?: string
  }): Promise<LocalApiRunnerConfigureResult>
  ensureConnections(): Promise<EnsureConnectionsResult>
  sync(options?: { forceRefresh?: boolean }): Promise<SyncedRunnerHost>
  getSharedModels(input: { workspaceId: string }): Promise<SharedLocalRunnerModel[]>
  setSharedModels(input: {
    workspaceId: string
    sharedModels: SharedLocalRunnerModel[]
  }): Promise<SharedLocalRunnerModel[]>
  locations(): Promise<RunnerLocationDiagnostic[]>
  locate(input: { provider: LocalRunnerProvider }): Promise<LocateRunnerResult>
  forgetLocation(input: { provider: LocalRunnerProvider }): Promise<RunnerLocationDiagnostic>
  redetect(input?: { provider?: LocalRunnerProvider }): Promise<RunnerLocationDiagnostic[]>
}
