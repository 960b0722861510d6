import { useNavigate } from 'react-router'
import type { PilotageDashboard } from '../../../api/pilotage-records.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useAttempt } from '../data/attempt.ts'
import { updateDecision, updateMission, updateTodo } from '../data/change-records.ts'
import { useProposalAnswers } from '../data/proposal-answers.ts'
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
  const navigate = useNavigate()
  const { can } = usePermissions()
  const { user } = useAuth()
  const base = `/o/${orgSlug}/w/${wsSlug}`
  const projectPath = (id: string, query = '') => `${base}/projects/${encodeURIComponent(id)}${query}`
  const toActivity = () => void navigate(`${base}/ai-activity`)

  const ask = useAttempt(refresh)
  const attempt = async (work: Promise<unknown>) => {
    await ask(work, 'api.pilotage.actionFailed')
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
    onMissionStatusChange: (id, status) => quietly(updateMission(orgSlug, wsSlug, id, { status })),
    onDecisionStatusChange: (id, status) => attempt(updateDecision(orgSlug, wsSlug, id, { status })),
    onTodoToggle(id) {
      const todo = dashboard.todos.find((one) => one.id === id)
      const status = todo?.status === 'done' ? 'todo' : 'done'
      if (todo) quietly(updateTodo(orgSlug, wsSlug, id, { status }))
    },
    ...useProposalAnswers({ orgSlug, wsSlug }, refresh),
    onConfigureAgents: toActivity,
    onAgentClick: toActivity,
    hasMoreEvents: false,
    canManagePilotage: can('pilotage.manage'),
    showAiCosts: user?.isSuperAdmin === true,
  }
}
