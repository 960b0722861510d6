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

export interface LocalMission {
  id: string
  kind?: string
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
}

/** One step of progress of a run, as the mission's card shows it. */
export interface MissionEvent {
  event: string
  data: Record<string, unknown>
}
