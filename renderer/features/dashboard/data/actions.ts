import { useNavigate } from 'react-router'
import { reviewDocument } from '../../../api/documents.ts'
import { approveProposal, rejectProposal } from '../../../api/missions.ts'
import {
  createPilotageTodo,
  deleteStandingOrder,
  updatePilotageDecision,
  updatePilotageMission,
  updatePilotageTodo,
  updateStandingOrder,
} from '../../../api/pilotage.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { CardPanelTarget, CockpitWidgetActions } from '../../cockpit/public.ts'
import { missionCardTarget } from './card-target.ts'
import type { DashboardData } from './dashboard-data.ts'

interface Place {
  orgSlug: string
  wsSlug: string
}

/** What widgets can have the home do. Whatever fails says so, and then rejects, so that typed text stays. */
export function useDashboardActions(
  { orgSlug, wsSlug }: Place,
  { cockpit, refresh }: DashboardData,
  openCard: (target: CardPanelTarget) => void,
): CockpitWidgetActions {
  const t = useText()
  const navigate = useNavigate()
  const { can } = usePermissions()
  const { user } = useAuth()
  const { addNotification } = useNotifications()
  const base = `/o/${orgSlug}/w/${wsSlug}`
  const go = (path: string) => void navigate(base + path)

  const attempt = async (
    work: Promise<unknown>,
    fallback: TextKey,
    success?: Parameters<typeof addNotification>[0],
  ) => {
    try {
      await work
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t(fallback)) })
      throw error
    }
    if (success) addNotification(success)
    refresh()
  }
  /** For controls that have nothing to take back. */
  const quietly = (work: Promise<unknown>, fallback: TextKey) => void attempt(work, fallback).catch(() => {})

  return {
    openDocument: (id) => go(`/knowledge?document=${encodeURIComponent(id)}`),
    openProject: (id) => go(`/projects/${encodeURIComponent(id)}`),
    openProjectRoadmap: (id) => go(`/projects/${encodeURIComponent(id)}?view=roadmap`),
    openCard,
    openMission(id) {
      const mission = cockpit?.missions.find((one) => one.id === id)
      const target = mission && missionCardTarget(mission)
      if (target) openCard(target)
    },
    onMissionStatusChange: (id, status) =>
      quietly(updatePilotageMission(orgSlug, wsSlug, id, { status }), 'api.pilotage.updateMissionFailed'),
    onToggleStandingOrder: (id, enabled) =>
      attempt(updateStandingOrder(orgSlug, wsSlug, id, { enabled }), 'api.pilotage.updateStandingOrderFailed'),
    onDeleteStandingOrder: (id) =>
      attempt(deleteStandingOrder(orgSlug, wsSlug, id), 'api.pilotage.deleteStandingOrderFailed'),
    onApproveProposal: (id) =>
      attempt(approveProposal(orgSlug, wsSlug, id), 'api.agents.approveProposalFailed', {
        type: 'success',
        message: t('aiActivity.notification.proposalApproved'),
      }),
    onRejectProposal: (id) =>
      attempt(rejectProposal(orgSlug, wsSlug, id), 'api.agents.rejectProposalFailed', {
        type: 'info',
        message: t('aiActivity.notification.proposalRejected'),
      }),
    onApproveDocument: (id) =>
      attempt(reviewDocument(orgSlug, wsSlug, id, 'approved'), 'documents.reviewFailed', {
        type: 'success',
        message: t('documents.reviewApprovedSuccess'),
      }),
    onDecisionStatusChange: (id, status) =>
      quietly(updatePilotageDecision(orgSlug, wsSlug, id, { status }), 'api.pilotage.updateDecisionFailed'),
    onTodoToggle(id) {
      const todo = cockpit?.todos.find((one) => one.id === id)
      const status = todo?.status === 'done' ? 'todo' : 'done'
      if (todo) quietly(updatePilotageTodo(orgSlug, wsSlug, id, { status }), 'api.pilotage.updateTodoFailed')
    },
    onCreateTodo: (label) => attempt(createPilotageTodo(orgSlug, wsSlug, { label }), 'api.pilotage.createTodoFailed'),
    canManagePilotage: can('pilotage.manage'),
    showAiCosts: user?.isSuperAdmin === true,
  }
}
