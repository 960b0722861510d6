import { createContext, use } from 'react'
import { useNavigate, useParams } from 'react-router'
import type { CockpitEvent, CockpitMission, CockpitMissionStatus, PilotageTodo } from '../../../api/pilotage-records.ts'
import type { WorkspaceMember } from '../../../api/workspaces.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { EMPTY_PILOTAGE_DASHBOARD, type CardPanelTarget, type CockpitWidgetActions } from '../../cockpit/public.ts'
import { missionCardTarget } from '../data/card-target.ts'
import type { DashboardDataState } from '../data/dashboard-data.ts'
import { quietly, usePanelActions } from '../data/panel-actions.ts'
import { useHomeBriefing } from './briefing.ts'
import { useDashboardPanel } from './dashboard-panel.ts'

interface Place {
  orgSlug: string
  wsSlug: string
}

/** What opens over the home of a workspace, what it shows and what it can do. */
export function useHomePanels(place: Place, home: DashboardDataState, openCard: (target: CardPanelTarget) => void) {
  const { orgSlug, wsSlug } = place
  const navigate = useNavigate()
  const address = useParams()
  const { pushPanel } = usePanelStack()
  const { can } = usePermissions()
  const { user } = useAuth()
  const dialog = useDashboardPanel()
  const actions = usePanelActions(place, home)
  const dashboard = home.cockpit ?? EMPTY_PILOTAGE_DASHBOARD
  const briefing = useHomeBriefing(orgSlug, wsSlug, dashboard.lastBriefing)
  const wsBase = `/o/${orgSlug}/w/${wsSlug}`

  return {
    ...place,
    wsBase,
    // For a moment after a step to another workspace these are still the figures of the one before.
    isLoaded: home.cockpit !== null && address['orgSlug'] === orgSlug && address['wsSlug'] === wsSlug,
    dashboard,
    proposals: home.agentPendingProposals,
    currentUserId: user?.id,
    canManage: can('pilotage.manage'),
    canUseAi: can('ai.use'),
    canManageMembers: can('workspace.manage_members'),
    showAiCosts: user?.isSuperAdmin === true,
    refresh: home.refresh,
    actions,
    dialog,
    briefing,
    openCard,

    /** A mission that is really a card opens as that card. One that the home doesn't know opens nothing. */
    openMission(id: string) {
      const mission = dashboard.missions.find((one) => one.id === id)
      const target = mission && missionCardTarget(mission)
      if (target) openCard(target)
      else if (mission) pushPanel({ type: 'mission', id })
    },
    openTodo: (id: string) => pushPanel({ type: 'todo', id }),
    openDecision: (id: string) => pushPanel({ type: 'decision', id }),
    openMember: (id: string) => pushPanel({ type: 'member', id }),
    /** By the agent's member, as events and missions name it. */
    openAgent(agentId: string) {
      const agent = dashboard.agents.find((one) => one.agentId === agentId)
      pushPanel({ type: 'agent', id: agent?.configId ?? agentId })
    },
    openEvent: (event: CockpitEvent) =>
      pushPanel({ type: 'event', id: event.id || `evt-${event.createdAt}`, data: event }),
    openBoard({ linkedProjectId, linkedScopeId }: CockpitMission) {
      if (!linkedProjectId || !linkedScopeId) return
      const [project, scope] = [linkedProjectId, linkedScopeId].map(encodeURIComponent)
      void navigate(`${wsBase}/projects/${project}?scope=${scope}`)
    },
    setMissionStatus(id: string, status: CockpitMissionStatus) {
      if (status === 'blocked') dialog.open(`blocked:mission:${id}`)
      else quietly(actions.changeMission(id, { status }))
    },
    setTodoStatus(id: string, status: PilotageTodo['status']) {
      if (status === 'blocked') dialog.open(`blocked:todo:${id}`)
      else quietly(actions.changeTodo(id, { status }))
    },
    getBriefing() {
      dialog.open('briefing')
      void briefing.write()
    },
  }
}

export type HomePanels = ReturnType<typeof useHomePanels>

/** The part of it that widgets may use. */
export const widgetOpenings = (panels: HomePanels): CockpitWidgetActions => ({
  openMission: panels.openMission,
  onMissionStatusChange: panels.setMissionStatus,
  onOpenMissionTrash: () => panels.dialog.open('trash'),
  onEventClick: panels.openEvent,
  onAgentClick: panels.openAgent,
  onDecisionClick: panels.openDecision,
})

interface InPanels extends HomePanels {
  members: readonly WorkspaceMember[]
  areMembersKnown: boolean
  /** Why the list is missing, or as it was before. */
  membersError: string | null
  reloadMembers(): Promise<unknown>
  /** The project whose deleted missions are shown, for as long as the home stays open. */
  trashFilter: string
  setTrashFilter(projectId: string): void
}

export const InHomePanels = createContext<InPanels | null>(null)

/** For whatever stands in a panel or dialog of the home. */
export function useInHomePanels(): InPanels {
  const panels = use(InHomePanels)
  if (!panels) throw new Error('useInHomePanels must be used inside CockpitPanels')
  return panels
}
