import { useNavigate } from 'react-router'
import { approveProposal, rejectProposal } from '../../../api/missions.ts'
import type { PilotageDashboard } from '../../../api/pilotage-records.ts'
import { updatePilotageDecision, updatePilotageMission, updatePilotageTodo } from '../../../api/pilotage.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { CockpitWidgetActions } from '../widget-data.ts'

interface Place {
  orgSlug: string
  wsSlug: string
  projectId: string
}

/** What the widgets of a project's cockpit can have the page do. */
export function useProjectCockpitActions(
  { orgSlug, wsSlug, projectId }: Place,
  dashboard: PilotageDashboard,
  refresh: () => void,
): CockpitWidgetActions {
  const t = useText()
  const navigate = useNavigate()
  const { can } = usePermissions()
  const { user } = useAuth()
  const { addNotification } = useNotifications()
  const base = `/o/${orgSlug}/w/${wsSlug}`
  const projectPath = (id: string, query = '') => `${base}/projects/${encodeURIComponent(id)}${query}`
  const toActivity = () => void navigate(`${base}/ai-activity`)

  const attempt = async (work: Promise<unknown>) => {
    try {
      await work
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t('api.pilotage.actionFailed')) })
      throw error
    }
    refresh()
  }
  /** For controls that have nothing to take back. */
  const quietly = (work: Promise<unknown>) => void attempt(work).catch(() => {})

  return {
    openProject: (id) => void navigate(projectPath(id)),
    openProjectRoadmap: (id) => void navigate(projectPath(id, '?view=roadmap')),
    openCard({ cardId, panel }) {
      const query = new URLSearchParams({ card: cardId, ...(panel && { panel }) })
      void navigate(projectPath(projectId, `?${query}`))
    },
    onMissionStatusChange: (id, status) => quietly(updatePilotageMission(orgSlug, wsSlug, id, { status })),
    onDecisionStatusChange: (id, status) => attempt(updatePilotageDecision(orgSlug, wsSlug, id, { status })),
    onTodoToggle(id) {
      const todo = dashboard.todos.find((one) => one.id === id)
      if (todo) quietly(updatePilotageTodo(orgSlug, wsSlug, id, { status: todo.status === 'done' ? 'todo' : 'done' }))
    },
    // What fails is said where it was asked, beside the buttons.
    async onApproveProposal(id) {
      await approveProposal(orgSlug, wsSlug, id)
      addNotification({ type: 'success', message: t('aiActivity.notification.proposalApproved') })
      refresh()
    },
    async onRejectProposal(id) {
      await rejectProposal(orgSlug, wsSlug, id)
      addNotification({ type: 'info', message: t('aiActivity.notification.proposalRejected') })
      refresh()
    },
    onConfigureAgents: toActivity,
    onAgentClick: toActivity,
    hasMoreEvents: false,
    canManagePilotage: can('pilotage.manage'),
    showAiCosts: user?.isSuperAdmin === true,
  }
}
