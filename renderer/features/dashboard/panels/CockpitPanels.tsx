/*
 * Hosts the stacked panels and the dialog of the home, and gives both one shared context. That
 * context is the panels value it receives, widened by the workspace members and the trash filter.
 * Each stack entry is rendered either as a panel of the home, which needs the dashboard loaded, or
 * as a registered one, which doesn't. Panel content and dialogs are loaded on first use.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense, useEffect, useEffectEvent, useState } from 'react'
import { listWorkspaceMembers } from '../../../api/workspaces.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { PanelStackEntry } from '../../../core/panel-stack.ts'
import { RouteErrorBoundary } from '../../../shell/ErrorBoundary.tsx'
import { PanelLoading } from '../../../shell/panels/PanelLoading.tsx'
import { RegisteredPanel } from '../../../shell/panels/PanelHost.tsx'
import { StackedPanelHost } from '../../../shell/panels/StackedPanelHost.tsx'
import { PaneFailed } from '../../../ui/layout/PaneState.tsx'
import type { DashboardDataState } from '../data/dashboard-data.ts'
import { EVERY_PROJECT } from './dialogs/trash-groups.ts'
import { InHomePanels, type HomePanels } from './home-panels.ts'
import { useLinkedMissions } from './linked-missions.ts'
import { isOwnPanel, registeredPanel } from './panel-kinds.ts'
import { resolveCockpitPanelTitle } from './titles.ts'

/**
 * Lazy, so that the code of the panels is fetched when the first one is rendered and not together
 * with the home.
 */
const CockpitPanelContent = lazy(() => import('./CockpitPanelContent.tsx'))
const HomeDialogs = lazy(() => import('./HomeDialogs.tsx'))

interface Props {
  panels: HomePanels
  home: DashboardDataState
}

/** Everything that slides over the home of a workspace or asks something there. */
export default function CockpitPanels({ panels, home }: Props) {
  const t = useText()
  const { orgSlug, wsSlug, dashboard, isLoaded } = panels
  const { stack } = usePanelStack()
  // Lives above the dialogs, which are unmounted when closed, so the chosen filter is still set
  // when the trash is opened again.
  const [trashFilter, setTrashFilter] = useState(EVERY_PROJECT)
  // Members are asked for once a panel is open; a home without panels doesn't cause the request.
  // The key holds both slugs, so workspaces don't share a cached list.
  const members = useQuery({
    queryKey: ['workspace-members', orgSlug, wsSlug],
    queryFn: () => listWorkspaceMembers(orgSlug, wsSlug),
    enabled: stack.length > 0,
  })
  // Null without an error, else a text. As a string it compares by value in the effect below, so
  // renders with the same message don't announce it again.
  const membersError = members.error && safeErrorMessage(members.error, t('api.workspaces.fetchMembersError'))
  const { addNotification } = useNotifications()
  // An effect event reads the current message and notifier without being a dependency; the effect
  // then runs only when the message changes.
  const tell = useEffectEvent(() => membersError && addNotification({ type: 'error', message: membersError }))
  // Without them nobody can be chosen: people shall know why.
  useEffect(() => void tell(), [membersError])
  useLinkedMissions(panels)

  // Three cases in order. Once loaded, own panels and agents get the lazy content, inside a
  // boundary keyed by the record so that an error in one doesn't stick to the next. Other types
  // need no dashboard data and are rendered at once. What remains is an own panel before the load:
  // the error with a retry, or a loading state.
  const render = (entry: PanelStackEntry, goBack: () => void) => {
    if (isLoaded && (isOwnPanel(entry.type) || entry.type === 'agent'))
      return (
        <RouteErrorBoundary key={entry.id}>
          <Suspense fallback={<PanelLoading />}>
            <CockpitPanelContent entry={entry} onPop={goBack} />
          </Suspense>
        </RouteErrorBoundary>
      )
    if (!isOwnPanel(entry.type)) return <RegisteredPanel entry={entry} onClose={goBack} />
    return home.tier1Error ? <PaneFailed description={home.tier1Error} onRetry={home.reload} /> : <PanelLoading />
  }
  // An empty list can mean no members or not loaded yet; areMembersKnown tells the two apart.
  const value = {
    ...panels,
    members: members.data ?? [],
    areMembersKnown: members.data !== undefined,
    membersError,
    reloadMembers: () => members.refetch(),
    trashFilter,
    setTrashFilter,
  }
  // Types without a registration get a width of 540, padding and a scrolling body. Bare ones get
  // neither padding nor scrolling from the host and have to bring their own.
  return (
    <InHomePanels value={value}>
      <StackedPanelHost
        resolveTitle={resolveCockpitPanelTitle(dashboard, value.members, t)}
        width={({ type }) => registeredPanel(type)?.width ?? 540}
        bodyClassName={({ type }) => (registeredPanel(type)?.isBare ? '' : 'p-5')}
        bodyScrollable={({ type }) => !registeredPanel(type)?.isBare}
        renderContent={render}
      />
      {panels.dialog.value && (
        <Suspense>
          <HomeDialogs />
        </Suspense>
      )}
    </InHomePanels>
  )
}
