import type { LocalRunnerProvider, ToolCompilation, ToolFidelity } from './runners.ts'

/** Missions as the cloud hands them to this computer, and what a run reports back. */

export interface ChecklistItem {
  id?: string
  title: string
  done: boolean
  order: number
}

export interface MissionSubtask {
  id: string
  title: string
  status?: string | null
  priority?: string | null
  dueDate?: string | null
  description?: string | null
  checklist?: ChecklistItem[]
  subtasks?: MissionSubtask[]
}

export interface MissionCard {
  id?: string
  title?: string
  description?: string | null
  subtasks?: MissionSubtask[]
  checklist?: ChecklistItem[]
}

export interface GuidanceAttachment {
  id?: string
  originalName: string
  mimeType: string
  /** The private copy on this computer; missing when it could not be fetched. */
  localPath?: string
}

/** What a person wrote to a mission that was already under way. */
export interface MissionGuidance {
  guidanceId?: string
  content: string
  authorName?: string | null
  createdAt?: string
  attachments?: GuidanceAttachment[]
}

export interface MissionPipeline {
  /** Where the cloud found the pipeline: the card, its board, the project. */
  resolvedFrom: string
  pipeline: { id: string; name: string; enabled: boolean; description?: string | null; stepDescriptions?: string[] }
}

export interface OutputVariableDefinition {
  name: string
  type: 'text' | 'number' | 'boolean' | 'json'
  description?: string | null
  defaultValue?: unknown
}

/** What the cloud allows a mission to use. */
export interface MissionToolPolicy {
  state: string
  hash: string
  allowedToolIds: string[]
  fidelity?: ToolFidelity
  providerFingerprint?: string
}

export interface MissionRunnerBlock {
  provider?: string | null
  model?: string | null
  options?: Record<string, unknown> | null
}

export interface LocalMission {
  id: string
  kind?: string
  /** `queued`, `running`, `cancelled`, `completed` or another end. */
  status?: string
  cardId?: string | null
  projectId?: string
  workspaceId?: string
  agentUserId?: string
  launcherUserId?: string
  createdAt?: string
  updatedAt?: string
  /** `decision` for a session that steers a project instead of working on a card. */
  orchestrationRole?: string | null
  orchestrationRunId?: string | null
  objective?: string | null
  project: { id?: string; name: string; githubRepoFullName?: string | null }
  card?: MissionCard | null
  pendingGuidance?: MissionGuidance[]
  pipeline?: MissionPipeline | null
  outputVariableDefinitions?: OutputVariableDefinition[]
  language?: 'fr' | 'en'
  agent?: { localRunner?: MissionRunnerBlock | null } | null
  toolPolicy?: MissionToolPolicy | null
  /** What the cloud accepted at the first claim. */
  toolCompilation?: ToolCompilation | null
}

/** One step of progress of a run, as the mission's card shows it. */
export interface MissionEvent {
  event: string
  data: Record<string, unknown>
}

export type ResolutionStatus = 'done' | 'partial' | 'blocked' | 'needs_input' | 'impossible'

export interface MissionVerification {
  status: 'passed' | 'not_required' | 'failed' | 'not_run'
  summary: string
}

export interface RunnerUsage {
  promptTokens?: number
  completionTokens?: number
  cachedPromptTokens?: number
  durationMs?: number
}

/** The result of a local run as the cloud receives it. */
export interface MissionCompletionPayload {
  summary: string
  filesChanged: string[]
  diffSummary: string
  verification: MissionVerification
  remainingWork: string[]
  resolutionStatus: ResolutionStatus
  objectiveMet: boolean
  completedSubtaskIds: string[]
  completedChecklistItemIds: string[]
  outputVariables: Record<string, unknown>
  usage?: RunnerUsage & {
    idempotencyKey: string
    channel: 'desktop'
    provider: LocalRunnerProvider
    model: string
    runnerVersion: string
  }
}

/** A small piece of AI work: a chat reply, a text or an image. */
export interface LocalAiJob {
  id: string
  purpose?: string
  callbackType?: string
  candidate: { provider: LocalRunnerProvider; model?: string | null; options?: Record<string, unknown> }
  input: Record<string, unknown>
}

export type LocalAiJobResult = Record<string, unknown>

export interface HostCommand {
  id: string
  type: string
  status?: string
  payload?: Record<string, unknown> | null
}
