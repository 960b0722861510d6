import type { DocumentSummary } from '../../api/documents.ts'
import type { ToolProposal } from '../../api/missions.ts'
import type { OrganizationAiUsage } from '../../api/organizations.ts'
import type {
  AiUsage,
  CockpitEvent,
  CockpitMissionStatus,
  PilotageDashboard,
  PilotageDecision,
} from '../../api/pilotage-records.ts'
import type { PendingPipelineApproval } from '../../api/pipeline-runs.ts'
import type { Pipeline } from '../../api/pipelines.ts'
import type { ProjectPortfolio } from '../../api/projects.ts'
import type { PhaseTracking, ProjectRoadmap, RoadmapProgress } from '../../api/roadmap.ts'
import type { Attempt } from '../../ui/forms/made-once.ts'

/** What is known of a project's roadmap: each part is null while its request fails. */
export interface DashboardRoadmapEntry {
  projectId: string
  projectName: string
  roadmap: ProjectRoadmap | null
  progress: RoadmapProgress | null
  phaseTracking: PhaseTracking | null
}

/** What the page that hosts a cockpit hands to every widget. What a host doesn't load is absent, and reads as empty. */
export interface CockpitWidgetData {
  dashboard: PilotageDashboard
  /** Newest first; more than those of the dashboard once somebody has asked for older ones. */
  events: readonly CockpitEvent[]
  orgSlug: string
  wsSlug: string
  wsBase: string
  /** The project whose cockpit it is. */
  projectId?: string | null | undefined
  portfolio?: ProjectPortfolio | null
  pipelines?: readonly Pipeline[]
  pendingApprovals?: readonly PendingPipelineApproval[]
  /** Those that wait for somebody. */
  agentPendingProposals?: readonly ToolProposal[]
  /** Not all that waits for a decision could be read: none is not "nothing waits". */
  areGatesUnknown?: boolean
  /** What could not be read: an empty list of it is not "none yet". */
  unknown?: readonly ('aiUsage' | 'documents' | 'pipelines')[]
  aiUsage?: OrganizationAiUsage | AiUsage | null
  documents?: readonly DocumentSummary[]
  documentsTotal?: number
  roadmaps?: readonly DashboardRoadmapEntry[]
  tier2Loading?: boolean
  dashboardLoading?: boolean
  dashboardUnavailable?: boolean
}

export interface CardPanelTarget {
  projectId: string
  cardId: string
  panel?: 'attention' | null
}

/**
 * What a widget can have the page do. Without the member there is no control for it. A returned promise rejects after
 * the page has told the person what went wrong.
 */
export interface CockpitWidgetActions {
  openDashboardPanel?(panel: string): void
  openDocument?(documentId: string): void
  openProject?(projectId: string): void
  openProjectRoadmap?(projectId: string): void
  createProject?(): void
  openCard?(target: CardPanelTarget): void
  openMission?(missionId: string): void
  onMissionStatusChange?(missionId: string, status: CockpitMissionStatus): void
  onCreateMission?(): void
  onOpenMissionTrash?(): void
  onToggleStandingOrder?(orderId: string, enabled: boolean): Promise<void>
  onDeleteStandingOrder?(orderId: string): Promise<void>
  onEventClick?(event: CockpitEvent): void
  onLoadMoreEvents?(): void
  hasMoreEvents?: boolean
  /** These two leave it to the approval control to say what went wrong. */
  onApproveProposal?(proposalId: string): Promise<void>
  onRejectProposal?(proposalId: string): Promise<void>
  onApproveDocument?(documentId: string): Promise<void>
  onConfigureAgents?(): void
  /** By the agent's member, as events and proposals name it. */
  onAgentClick?(agentId: string): void
  onDecisionStatusChange?(decisionId: string, status: PilotageDecision['status']): Promise<void>
  onCreateDecision?(): void
  onDecisionClick?(decisionId: string): void
  onTodoToggle?(todoId: string): void
  /** Rejects when it was not done. */
  onCreateTodo?(label: string, attempt: Attempt): Promise<void>
  /** Only false hides controls. */
  canManagePilotage?: boolean
  showAiCosts?: boolean
}
