import { lazy, Suspense, useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { usePanelStack } from '../../contexts/panel-stack.tsx'
import { useWorkspaceSlugs } from '../../contexts/org-workspace.tsx'
import { usePermissions } from '../../contexts/permissions.ts'
import { usePlatform } from '../../contexts/platform.tsx'
import { useText } from '../../core/i18n.ts'
import { trackEvent } from '../../core/telemetry.ts'
import { PanelLoading } from '../../shell/panels/PanelLoading.tsx'
import { useWaiting } from '../../ui/approval/answers.ts'
import { LAYERS } from '../../ui/behaviour/layers.ts'
import { PaneFailed, PaneLoading } from '../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../ui/layout/RetryCallout.tsx'
import { ScrollArea } from '../../ui/layout/ScrollArea.tsx'
import { CockpitBoard, isChatOnlyLayout, useCockpitRoom, useCockpitViews } from '../cockpit/public.ts'
import { CreatePilotageItemModal } from './create/CreatePilotageItemModal.tsx'
import { useCreation } from './create/useCreation.ts'
import { useDashboardActions } from './data/actions.ts'
import { useDashboardData } from './data/dashboard-data.ts'
import { useEvents } from './data/older-events.ts'
import { openedBy, useOpenedCard } from './data/opened-card.ts'
import { useSteadyActions } from './data/steady-actions.ts'
import { widgetDataOf } from './data/widget-data.ts'
import { CockpitPanelStack } from './panels/CockpitPanelStack.tsx'
import { useHomePanels, widgetOpenings } from './panels/home-panels.ts'
import { HomeSlides } from './slides/HomeSlides.tsx'

const HorizonLayout = lazy(() => import('./horizon/HorizonLayout.tsx'))
const CockpitPanels = lazy(() => import('./panels/CockpitPanels.tsx'))
const OpenedCard = lazy(() => import('./panels/OpenedCard.tsx'))
const MobileDashboardPage = lazy(() => import('./mobile/MobileDashboardPage.tsx'))

// Its code comes while the page asks for its data, not after that. What fails here is tried again where it is shown.
CockpitBoard.load().catch(() => {})

const NO_EVENTS = [] as const

/** Stands where a card opens whose code takes longer than a blink. */
const CardOnItsWay = () => (
  <div
    className={`fixed top-13 right-0 bottom-0 w-105 max-w-full animate-fade-in border-l border-line bg-surface [animation-delay:150ms] ${LAYERS.sidePanel}`}
  >
    <PanelLoading isBare />
  </div>
)

/** The home of a workspace: how things stand, arranged by the people who work there. */
function DashboardPageContent({ orgSlug, wsSlug }: { orgSlug: string; wsSlug: string }) {
  const t = useText()
  const place = { orgSlug, wsSlug }
  const { can } = usePermissions()
  const { pushPanel, stack } = usePanelStack()
  const [editing, setEditing] = useState(false)
  const { card, openCard, closeCard } = useOpenedCard()
  const { search } = useLocation()
  const views = useCockpitViews(place)
  const { activeView } = views
  useEffect(() => trackEvent('cockpit_landing_view', { surface: 'desktop' }), [])

  const isUnarranged = !activeView && !views.isLoading && !views.isFailed
  const hasFigures = isUnarranged || activeView?.layout.items.some(({ widgetType }) => widgetType !== 'chat') === true
  // A panel reads what it shows from the home's figures, also over a home that shows none.
  const isAsked = openedBy(search).trim() !== ''
  const home = useDashboardData(orgSlug, wsSlug, hasFigures || isAsked)
  const panels = useHomePanels(place, home, openCard)
  const { open } = panels.dialog
  // From the first one on: a panel that closes still slides away.
  const [hasPanels, setHasPanels] = useState(false)
  const isLinked = new URLSearchParams(search).has('mission')
  if (!hasPanels && (stack.length > 0 || panels.dialog.value || isLinked)) setHasPanels(true)
  const creation = useCreation(orgSlug, wsSlug, home.refresh)
  const { events, hasMore, loadMore } = useEvents(orgSlug, wsSlug, home.cockpit?.recentEvents ?? NO_EVENTS)
  const actions = useSteadyActions({
    ...useDashboardActions(place, home, openCard),
    ...widgetOpenings(panels),
    ...creation.actions,
    openDashboardPanel: open,
    ...(can('project.create') && { createProject: () => open('create-project') }),
    ...(can('workspace.manage_members') && { onConfigureAgents: () => open('create-agent') }),
    onLoadMoreEvents: () => void loadMore(),
    hasMoreEvents: hasMore,
  })
  const openings = useSteadyActions({
    onOpenPanel: open,
    onOpenActivity: () => pushPanel({ type: 'dashboard_activity_feed', id: 'feed' }),
  })
  const room = useCockpitRoom(null, { onActivity: home.refresh, onView: views.hear })
  // What was decided in this window waits no more, before the cloud's next list says so.
  const agentPendingProposals = useWaiting(home.agentPendingProposals)
  const data = widgetDataOf(place, { ...home, agentPendingProposals }, events)

  const trouble = home.tier1Error ?? home.tier2Error
  // A view keeps its place: some of its widgets read their own figures.
  const isEmptyHanded = home.tier1Error !== null && !home.cockpit && !activeView
  const isTalk = !editing && activeView !== null && isChatOnlyLayout(activeView.layout.items)
  return (
    <>
      <ScrollArea place={`cockpit ${activeView?.id ?? ''}`} label={t('sidebar.cockpit')} isLanding className="h-full">
        <div className={`mx-auto flex max-w-400 flex-col px-4 pb-4 ${isTalk ? 'h-full' : 'min-h-full'}`}>
          <h1 className="sr-only">{t('sidebar.cockpit')}</h1>
          {trouble && !isEmptyHanded && (
            <RetryCallout tone="warning" className="mt-4" onRetry={() => void home.reload()}>
              {trouble}
            </RetryCallout>
          )}
          <Suspense fallback={<PaneLoading label={t('sidebar.cockpit')} />}>
            {isEmptyHanded && hasFigures ? (
              <PaneFailed description={home.tier1Error} onRetry={home.reload} />
            ) : activeView ? (
              <CockpitBoard
                place={place}
                views={views}
                activeView={activeView}
                room={room}
                editing={editing}
                setEditing={setEditing}
                data={data}
                actions={actions}
                showPresets
                className="flex-1"
              />
            ) : views.isLoading ? (
              <PaneLoading label={t('sidebar.cockpit')} />
            ) : views.isFailed ? (
              <PaneFailed onRetry={() => void views.reload()} />
            ) : (
              <HorizonLayout data={data} actions={actions} {...openings} />
            )}
          </Suspense>
        </div>
      </ScrollArea>
      {hasPanels && (
        <Suspense>
          <CockpitPanels panels={panels} home={home} />
        </Suspense>
      )}
      {/* Of panels that cover each other, the last of the document lies on top: a card is opened from the others. */}
      {card && (
        <Suspense fallback={<CardOnItsWay />}>
          <OpenedCard {...place} card={card} onClose={closeCard} />
        </Suspense>
      )}
      <HomeSlides panels={panels} home={home} actions={actions} />
      <CreatePilotageItemModal {...creation.dialog} />
    </>
  )
}

/** Another workspace begins anew: nothing of the one before must show. */
export default function DashboardPage() {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  if (usePlatform()?.isMobile) return <MobileDashboardPage />
  return (
    <CockpitPanelStack key={`${orgSlug}/${wsSlug}`}>
      <DashboardPageContent orgSlug={orgSlug} wsSlug={wsSlug} />
    </CockpitPanelStack>
  )
}
