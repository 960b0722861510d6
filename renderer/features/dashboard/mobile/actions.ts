/*
 * Builds the actions that cockpit widgets call on a phone. It starts from the shared dashboard
 * actions and replaces those that would open a panel with navigation inside the workspace. Cards,
 * missions and projects all end in a project address, the first two with the card named in the
 * query.
 */
import { useNavigate } from 'react-router'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { type CardPanelTarget, type CockpitWidgetActions, updateMission, useAttempt } from '../../cockpit/public.ts'
import { useDashboardActions } from '../data/actions.ts'
import { missionCardTarget } from '../data/card-target.ts'
import type { DashboardDataState } from '../data/dashboard-data.ts'

/** Where the phone shows what slides over the home elsewhere. */
const PAGES: Partial<Record<string, string>> = {
  documents: '/knowledge',
  pipelines: '/pipelines',
  agents: '/ai-activity',
  gates: '/ai-activity',
  'ai-budget': '/ai-activity',
}

interface Place {
  orgSlug: string
  wsSlug: string
}

/** What widgets can have the phone's home do: it has no panels, so everything leads to a page. */
export function useMobileActions(
  place: Place,
  home: DashboardDataState,
  createProject: () => void,
): CockpitWidgetActions {
  const t = useText()
  const navigate = useNavigate()
  const { can } = usePermissions()
  const { addNotification } = useNotifications()
  const attempt = useAttempt(home.refresh)
  const { orgSlug, wsSlug } = place
  const go = (path: string) => void navigate(`/o/${orgSlug}/w/${wsSlug}${path}`)
  const openCard = ({ projectId, cardId, panel }: CardPanelTarget) => {
    // The panel is added only if there is one, as a spread of undefined adds nothing: card 'c1'
    // alone gives ?card=c1, and with panel 'x' it gives ?card=c1&panel=x. URLSearchParams does the
    // escaping.
    const query = new URLSearchParams({ card: cardId, ...(panel && { panel }) })
    go(`/projects/${encodeURIComponent(projectId)}?${query}`)
  }
  // The two document actions are taken out so that they don't reach the widgets through the spread
  // below.
  const { onApproveDocument: _, openDocument: _open, ...shared } = useDashboardActions(place, home, openCard)
  return {
    ...shared,
    createProject,
    openDashboardPanel(panel) {
      // Undefined while the portfolio is not loaded as well as when it has no projects; both take
      // the same way below.
      const [project] = home.portfolio?.projects ?? []
      // Panels without an entry in the table lead to the activity page. 'projects' opens the first
      // project, else offers creation to those who may create, else says that there are none.
      if (panel !== 'projects') go(PAGES[panel] ?? '/ai-activity')
      else if (project) go(`/projects/${encodeURIComponent(project.id)}`)
      else if (can('project.create')) createProject()
      else addNotification({ type: 'info', message: t('dashboard.noProjects') })
    },
    openMission(id) {
      const mission = home.cockpit?.missions.find((one) => one.id === id)
      // Stays undefined both for an unknown mission and for one without a card. Only the second
      // gets a message; an unknown id does nothing.
      const target = mission && missionCardTarget(mission)
      if (target) openCard(target)
      else if (mission) addNotification({ type: 'info', message: t('dashboard.hz.missionHasNoCard') })
    },
    onMissionStatusChange(id, status) {
      const work = updateMission(orgSlug, wsSlug, id, { status })
      // The rejection is swallowed here because the caller gets no promise to handle; without the
      // catch it would surface as an unhandled rejection.
      void attempt(work, 'api.pilotage.updateMissionFailed').catch(() => {})
    },
    onConfigureAgents: () => go('/ai-activity'),
    onAgentClick: () => go('/ai-activity'),
  }
}
