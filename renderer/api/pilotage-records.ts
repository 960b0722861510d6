/**
 * Describes the records that the cockpit's calls pass between the cloud and the screens: missions,
 * to-dos, decisions, agents, insights, events and the dashboard that holds them together. It is
 * types alone, so nothing here checks a reply. The reading functions in pilotage.ts fill in many
 * parts that a reply leaves out, and a field marked optional or nullable still has to be tested by
 * whoever shows it. Missions, to-dos and agents refer to each other by id, and people are embedded
 * as small copies.
 */
export interface CockpitPerson {
  id: string
  name: string
  avatar?: string | null
  role?: string
  isAgent: boolean
}

/**
 * These four values also key the mission counts in `PilotageStats`, next to `total`, so a further
 * status needs a count there as well.
 */
export type CockpitMissionStatus = 'to_launch' | 'in_progress' | 'blocked' | 'done'

/** An objective that people and agents work on; not to be confused with one run of an agent. */
export interface CockpitMission {
  id: string
  objective: string
  label?: string | null
  status: CockpitMissionStatus
  /** `projected`: the status follows the linked cards. */
  statusMode: 'manual' | 'projected'
  lastProjectedStatus?: CockpitMissionStatus | null
  blockedReason?: string | null
  module?: string | null
  priorityId?: string | null
  priorityLabel?: string | null
  sprintId?: string | null
  sprintName?: string | null
  position: number
  progress?: { doneCards: number; totalCards: number } | null
  todoCount: number
  todoDoneCount: number
  assignees: CockpitPerson[]
  agentId?: string | null
  agentName?: string | null
  resolutionText?: string | null
  pendingProposals: number
  openBlockersCount: number
  openQuestionsCount: number
  blockingIds: string[]
  blockedByIds: string[]
  blockingCount: number
  blockedByCount: number
  /**
   * Runs of agents, each with its own id. When the reply has null here, the dashboard reader puts
   * in an empty list.
   */
  activeMissionRuns: { id: string; agentId: string; agentName: string; cardTitle?: string }[]
  linkedCardId?: string | null
  linkedCardProjectId?: string | null
  linkedProjectId?: string | null
  linkedScopeId?: string | null
  createdAt: string
  updatedAt: string
  /** In the trash: when it goes for good. */
  purgeAt?: string | null
}

export interface PilotageTodo {
  id: string
  label: string
  status: 'todo' | 'in_progress' | 'blocked' | 'done'
  missionId?: string | null
  assignees: CockpitPerson[]
  /**
   * What a change of the people sends. `updatePilotageTodo` refuses such a change while the people
   * of this to-do could not be read properly.
   */
  assigneeIds: string[]
  blockedReason?: string | null
  createdAt: string
}

export interface PilotageDecision {
  id: string
  title: string
  impact?: string | null
  status: 'proposed' | 'validated' | 'rejected' | 'superseded'
  decidedBy?: { name: string } | null
  decidedAt?: string | null
  createdAt: string
}

export interface CockpitEvent {
  id: string
  eventType: string
  actorId: string | null
  actorName?: string | null
  actorIsAgent: boolean
  actorType: 'human' | 'agent' | 'system'
  targetType: string
  targetId: string
  summary: string
  /**
   * Open in shape: check a value before using it. The readers give an empty record when there is
   * none.
   */
  metadata: Record<string, unknown>
  createdAt: string
}

/** What an agent does again and again, without being asked. */
export interface StandingOrder {
  id: string
  objective: string
  /** Five cron fields. */
  schedule: string
  enabled: boolean
  lastRunAt?: string | null
}

export interface PilotageAgent {
  /** The agent's member: events and proposals name it so. */
  agentId: string
  /** Its configuration: agent panels open by it. */
  configId: string
  name: string
  avatar?: string | null
  status: 'active' | 'paused' | 'disabled'
  autonomyMode: 'autonomous' | 'supervised' | 'approval'
  isCurrentlyRunning: boolean
  currentMission: { cockpitMissionObjective?: string; cardTitle?: string } | null
  /**
   * Zeros stand in when the reply has no stats, so a zero may also mean that nothing is known.
   */
  stats: {
    reliabilityScore: number
    approvedProposals: number
    rejectedProposals: number
    totalExecutions: number
    totalTokensLast30d: number
    estimatedCostLast30d: number
    lastActiveAt?: string | null
  }
  standingOrders: StandingOrder[]
}

export interface PilotageInsight {
  id: string
  type: 'risk' | 'warning' | 'suggestion' | 'prediction'
  severity: 'high' | 'medium' | 'low'
  title: string
  description: string
  estimatedImpact?: string
  reasoning?: string
  confidence?: 'high' | 'medium' | 'low'
  source?: string
  targetType?: string
  targetId?: string
  /**
   * `type` and `payload` have the shapes that `executePilotageInsight` takes as its action type
   * and payload.
   */
  action?: { type: string; label: string; payload: Record<string, unknown> }
}

export interface PilotageBriefing {
  summary: string
  highlights: string[]
  concerns: string[]
  suggestedActions: string[]
  generatedAt: string
}

export interface PilotageStats {
  activePriorities: number
  /**
   * If the reply has no counts, this is an empty record, and a single count then reads as
   * undefined.
   */
  missions: Record<CockpitMissionStatus | 'total', number>
  todos: Record<PilotageTodo['status'] | 'total', number>
  pendingProposals: number
  /** None: there is nothing to judge by. */
  healthScore: number | null
  activeAgents: number
  totalAgentCostLast30d: number
}

export interface PilotageDashboard {
  currentSprint: { id: string; name: string; goal?: string; dayNumber: number; totalDays: number } | null
  priorities: {
    id: string
    label: string
    status: 'active' | 'deferred' | 'completed'
    position: number
    module?: string
  }[]
  missions: CockpitMission[]
  todos: PilotageTodo[]
  decisions: PilotageDecision[]
  stats: PilotageStats
  recentEvents: CockpitEvent[]
  agents: PilotageAgent[]
  insights: PilotageInsight[]
  /**
   * Null stays null when read: there is no briefing to show. One that exists gets its missing
   * texts and lists filled.
   */
  lastBriefing: PilotageBriefing | null
}

export interface AiUsage {
  creditsUsed: number
  estimatedCost: number
  byDay: { date: string; credits: number }[]
  byPurpose: { purpose: string; credits: number; tokens: number; cost: number }[]
}

/**
 * Only `status` and `resolutionText` can be changed through `updatePilotageMissionAttention`.
 */
export interface MissionAttention {
  id: string
  kind: 'blocker' | 'question'
  title: string
  details?: string | null
  status: 'open' | 'resolved' | 'dismissed'
  resolutionText: string | null
}

/**
 * Every key may be missing, which leaves the choice to the cockpit's defaults. An empty list is a
 * value of its own and is kept.
 */
export interface CockpitUserPrefs {
  pinnedMissionIds?: string[]
  pinnedDecisionIds?: string[]
  favoriteExecMode?: string | null
  collapsedSections?: string[]
  sectionOrder?: string[]
}
