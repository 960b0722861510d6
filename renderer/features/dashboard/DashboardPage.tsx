import { TriangleAlert } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { useWorkspaceSlugs } from '../../contexts/org-workspace.tsx'
import { useText } from '../../core/i18n.ts'
import { trackEvent } from '../../core/telemetry.ts'
import { Button } from '../../ui/Button.tsx'
import { Callout } from '../../ui/layout/Callout.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../ui/layout/PaneState.tsx'
import { ScrollArea } from '../../ui/layout/ScrollArea.tsx'
import { RemoteCardPanel } from '../cards/public.ts'
import {
  CockpitBoard,
  EMPTY_PILOTAGE_DASHBOARD,
  isChatOnlyLayout,
  useCockpitRoom,
  useCockpitViews,
  type CardPanelTarget,
  type CockpitWidgetData,
} from '../cockpit/public.ts'
import { useDashboardActions } from './data/actions.ts'
import { useDashboardData } from './data/dashboard-data.ts'
import { CockpitPanels } from './panels/CockpitPanels.tsx'
import { CockpitPanelStack } from './panels/CockpitPanelStack.tsx'
import { useHomePanels, widgetOpenings } from './panels/home-panels.ts'

/** The home of a workspace: how things stand, arranged by the people who work there. */
function Dashboard({ orgSlug, wsSlug }: { orgSlug: string; wsSlug: string }) {
  const t = useText()
  const place = { orgSlug, wsSlug }
  const [editing, setEditing] = useState(false)
  const [card, setCard] = useState<CardPanelTarget | null>(null)
  const query = new URLSearchParams(useLocation().search)
  const views = useCockpitViews(place)
  const { activeView } = views
  useEffect(() => trackEvent('cockpit_landing_view', { surface: 'desktop' }), [])

  const hasFigures = activeView?.layout.items.some(({ widgetType }) => widgetType !== 'chat') ?? false
  // A panel reads what it shows from the home's figures, also over a home that shows none.
  const isAsked = ['cockpitPanels', 'dashboardPanel', 'mission'].some((name) => query.has(name))
  const home = useDashboardData(orgSlug, wsSlug, hasFigures || isAsked)
  const panels = useHomePanels(place, home, setCard)
  const actions = { ...useDashboardActions(place, home, setCard), ...widgetOpenings(panels) }
  const room = useCockpitRoom(null, { onActivity: home.refresh, onView: views.hear })
  const dashboard = home.cockpit ?? EMPTY_PILOTAGE_DASHBOARD
  const data: CockpitWidgetData = {
    dashboard,
    events: dashboard.recentEvents,
    orgSlug,
    wsSlug,
    wsBase: `/o/${orgSlug}/w/${wsSlug}`,
    portfolio: home.portfolio,
    pipelines: home.pipelines,
    pendingApprovals: home.pendingApprovals,
    agentPendingProposals: home.agentPendingProposals,
    aiUsage: home.aiUsage,
    documents: home.documents,
    documentsTotal: home.documentsTotal,
    roadmaps: home.roadmaps,
    tier2Loading: home.tier2Loading,
    dashboardLoading: !home.cockpit && home.tier1Loading,
    dashboardUnavailable: !home.cockpit && !home.tier1Loading && home.tier1Error !== null,
  }

  const trouble = home.tier1Error ?? home.tier2Error
  const isTalk = !editing && activeView !== null && isChatOnlyLayout(activeView.layout.items)
  return (
    <>
      <ScrollArea place={`cockpit ${activeView?.id ?? ''}`} label={t('sidebar.cockpit')} className="h-full">
        <div className={`mx-auto flex max-w-400 flex-col px-4 pb-4 ${isTalk ? 'h-full' : 'min-h-full'}`}>
          <h1 className="sr-only">{t('sidebar.cockpit')}</h1>
          {trouble && (
            <Callout
              tone="warning"
              role="alert"
              className="mt-4"
              action={
                <Button size="sm" variant="secondary" onClick={() => void home.reload()}>
                  {t('common.retry')}
                </Button>
              }
            >
              <TriangleAlert size={14} className="inline" aria-hidden /> {trouble}
            </Callout>
          )}
          {activeView ? (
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
            <PaneEmpty title={t('cockpit.emptyView.title')} description={t('cockpit.emptyView.description')} />
          )}
        </div>
        {card && (
          <RemoteCardPanel
            open
            {...place}
            projectId={card.projectId}
            cardId={card.cardId}
            initialPanel={card.panel ?? null}
            onClose={() => setCard(null)}
          />
        )}
      </ScrollArea>
      <CockpitPanels panels={panels} home={home} />
    </>
  )
}

/** Another workspace begins anew: nothing of the one before must show. */
export default function DashboardPage() {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  return (
    <CockpitPanelStack key={`${orgSlug}/${wsSlug}`}>
      <Dashboard orgSlug={orgSlug} wsSlug={wsSlug} />
    </CockpitPanelStack>
  )
}
