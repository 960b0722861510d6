import type { LocalMission, MissionCompletionPayload } from '../missions.ts'
import type { DesktopWorkspace } from '../records.ts'
import type { ClaudePermissionMode, LocalRunnerProvider, ReasoningEffort } from '../runners.ts'

export interface LocalExecutionSettings {
  enabled: boolean
  runtimeMode: 'auto' | 'cli'
  localRunnerProvider: LocalRunnerProvider | null
  localRunnerModel: string | null
  localRunnerOptions: Record<string, unknown>
  codexModel: string | null
  codexReasoningEffort: ReasoningEffort | null
  claudeModel: string | null
  claudePermissionMode: ClaudePermissionMode
  cursorModel: string | null
}

/** A change of some settings; `preferredRunner` is how earlier pages named the runtime mode. */
export type LocalExecutionSettingsInput = Partial<LocalExecutionSettings> & { preferredRunner?: 'cli' | 'app-server' }

export type LocalExecutionStatus =
  | 'running'
  | 'delivery_pending'
  | 'completed'
  | 'failed'
  | 'blocked'
  | 'interrupted'
  | 'cancelled'

/** What a run keeps of the runner that it used. */
export interface StoredRunnerFields {
  runner?: string
  runnerProvider?: LocalRunnerProvider
  localRunnerModel?: string | null
  localRunnerOptions?: Record<string, unknown>
  codexModel?: string | null
  codexReasoningEffort?: ReasoningEffort | null
  claudeModel?: string | null
  claudePermissionMode?: ClaudePermissionMode | null
  cursorModel?: string | null
}

/** One mission run of this computer, as it outlives the program. */
export interface LocalExecutionRecord extends StoredRunnerFields {
  id: string
  missionRunId: string
  /** Whose session it ran in: it shows to nobody else, and what it owes the cloud goes out under that account. */
  userId?: string
  status: LocalExecutionStatus
  repositoryId?: string
  repositoryName?: string
  repositoryPath?: string
  projectName?: string
  cardTitle?: string
  githubRepoFullName?: string | null
  startedAt?: string
  endedAt?: string
  interruptedAt?: string
  interruptionReason?: string
  resumeAvailable?: boolean
  lastEventSummary?: string
  diffSummary?: string
  summary?: string
  lastError?: string
  completionPayload?: MissionCompletionPayload
  completionWorkspaceId?: string
  completionWorkspace?: DesktopWorkspace
  cancellationAckPending?: boolean
  failureDeliveryPending?: boolean
  terminalFailureReason?: string
  localRunnerBootStartedAt?: string
  localRunnerBootId?: string | null
  /**
   * The runner's process group with the start of its leader, so that a later program can end what a crash left. Null
   * before the runner has a process; missing in records of earlier versions.
   */
  runnerProcess?: { groupId: number; startedAt: string; mark?: string } | null
}

export interface LocalExecutionSnapshot {
  active: boolean
  settings: LocalExecutionSettings
  workspace: DesktopWorkspace | null
  queue: LocalMission[]
  executions: LocalExecutionRecord[]
  lastCheckedAt?: string
  error?: string
}

export interface LocalExecutionBridge {
  getSettings(): Promise<LocalExecutionSettings>
  setSettings(input: LocalExecutionSettingsInput): Promise<LocalExecutionSettings>
  snapshot(): Promise<LocalExecutionSnapshot>
  start(): Promise<LocalExecutionSnapshot>
  stop(): Promise<LocalExecutionSnapshot>
  stopRun(missionRunId: string): Promise<LocalExecutionSnapshot>
  resumeRun(missionRunId: string): Promise<LocalExecutionSnapshot>
  markRunFailed(missionRunId: string): Promise<LocalExecutionSnapshot>
}
