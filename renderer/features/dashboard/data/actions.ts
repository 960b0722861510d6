/*
 * Gives the widgets of the home their actions: moving to other pages, changing records in the
 * cloud, and flags for what this person may do. Most changes pass through `attempt`, which takes
 * the work already begun and the key of a fallback text. `onTodoToggle` swallows a rejection,
 * while `onDecisionStatusChange`, for one, passes it on so that the widget can take its change
 * back.
 */
import { useNavigate } from 'react-router'
import { reviewDocument } from '../../../api/documents.ts'
import { deleteStandingOrder, updateStandingOrder } from '../../../api/pilotage.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import {
  type CardPanelTarget,
  type CockpitWidgetActions,
  updateDecision,
  updateTodo,
  useAttempt,
  useProposalAnswers,
} from '../../cockpit/public.ts'
import { cockpitMaker } from '../create/made-once.ts'
import type { DashboardDataState } from './dashboard-data.ts'

interface Place {
  orgSlug: string
  wsSlug: string
}

/** What widgets can have the home do, beside what opens its panels. Whatever fails says so, and then rejects. */
export function useDashboardActions(
  { orgSlug, wsSlug }: Place,
  { cockpit, refresh }: DashboardDataState,
  openCard: (target: CardPanelTarget) => void,
): CockpitWidgetActions {
  const t = useText()
  const navigate = useNavigate()
  const { can } = usePermissions()
  const { user } = useAuth()
  const base = `/o/${orgSlug}/w/${wsSlug}`
  const go = (path: string) => void navigate(base + path)

  // Orders, decisions and to-dos are read again alike.
  const ask = useAttempt(() => refresh('todo'))
  // Drops the result, so widgets get a promise of nothing; a rejection still comes through.
  const attempt = async (...asked: Parameters<typeof ask>) => {
    await ask(...asked)
  }
  /** For controls that have nothing to take back. */
  const quietly = (work: Promise<unknown>, fallback: TextKey) => void attempt(work, fallback).catch(() => {})

  return {
    openDocument: (id) => go(`/knowledge?document=${encodeURIComponent(id)}`),
    // Encoding keeps an id within one segment of the path: `a/b` becomes `a%2Fb`.
    openProject: (id) => go(`/projects/${encodeURIComponent(id)}`),
    openProjectRoadmap: (id) => go(`/projects/${encodeURIComponent(id)}?view=roadmap`),
    openCard,
    // Sends the wanted value and not a flip, so sending it twice ends in the same state.
    onToggleStandingOrder: (id, enabled) =>
      attempt(
        sendAgainIfLost(() => updateStandingOrder(orgSlug, wsSlug, id, { enabled })),
        'api.pilotage.updateStandingOrderFailed',
      ),
    onDeleteStandingOrder: (id) =>
      attempt(deleteStandingOrder(orgSlug, wsSlug, id), 'api.pilotage.deleteStandingOrderFailed'),
    ...useProposalAnswers({ orgSlug, wsSlug }, refresh),
    ...(can('document.update') && {
      // Spreading `false` adds nothing: without the right, this action is absent altogether.
      async onApproveDocument(id: string) {
        await attempt(
          sendAgainIfLost(() => reviewDocument(orgSlug, wsSlug, id, 'approved')),
          'documents.reviewFailed',
          {
            type: 'success',
            message: t('documents.reviewApprovedSuccess'),
          },
        )
        refresh('document')
      },
    }),
    onDecisionStatusChange: (id, status) =>
      attempt(updateDecision(orgSlug, wsSlug, id, { status }), 'api.pilotage.updateDecisionFailed'),
    onTodoToggle(id) {
      const todo = cockpit?.todos.find((one) => one.id === id)
      const status = todo?.status === 'done' ? 'todo' : 'done'
      if (todo) quietly(updateTodo(orgSlug, wsSlug, id, { status }), 'api.pilotage.updateTodoFailed')
    },
    /** Its line says what failed. */
    async onCreateTodo(label, entry) {
      // Goes without `attempt`, so a rejection passes straight to the caller and skips the
      // refresh.
      await cockpitMaker(orgSlug, wsSlug).todo({ label }, entry)
      refresh('todo')
    },
    canManagePilotage: can('pilotage.manage'),
    showAiCosts: user?.isSuperAdmin === true,
  }
}
