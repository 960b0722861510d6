/*
 * Arranges the dashboard in four rows that fade in one after another: roadmaps beside the metric
 * cards, three widgets, the agents, and recent activity beside the pipelines. Data and actions
 * come from the parent and are handed on to the sections; the one thing looked up here is the
 * pinned roadmap. Clicks go back up through onOpenPanel with a panel's name, or through
 * onOpenActivity. Each section gets its own loading flag, so one that is ready needn't wait for
 * the others.
 */
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import {
  ActivityFeedWidget,
  FadeUpIn,
  FixedWidget,
  type CockpitWidgetActions,
  type CockpitWidgetData,
} from '../../cockpit/public.ts'
import { AgentFleetSection } from './AgentFleetSection.tsx'
import { HorizonAiContextCard } from './HorizonAiContextCard.tsx'
import { MetricCards } from './MetricCards.tsx'
import { useRoadmapPin } from './roadmap-pin.ts'
import { RoadmapHorizonCarousel } from './RoadmapHorizonCarousel.tsx'

/**
 * The feed gets the first five events and is told that there are no more; the button under it
 * leads to the rest.
 */
const EVENTS = 5

interface Props {
  data: CockpitWidgetData
  actions: CockpitWidgetActions
  /**
   * Gets 'documents' from the card here and 'agents', 'documents', 'gates' or 'pipelines' from the
   * metric cards, so whoever handles it has to know all four.
   */
  onOpenPanel(panel: string): void
  onOpenActivity(): void
}

/** The home of a workspace in which nobody has arranged one. */
export default function HorizonLayout({ data, actions, onOpenPanel, onOpenActivity }: Props) {
  const t = useText()
  // The pin is looked up by the workspace's slug; the carousel gets both the id and the function
  // that changes it.
  const [pinnedId, pin] = useRoadmapPin(data.wsSlug)
  // These fields may be absent. The defaults let the tests for emptiness below work without
  // further checks, and count a missing flag as not loading.
  const { roadmaps = [], documents = [], documentsTotal = 0, tier2Loading = false } = data
  // Bundled because several sections take the same pair of props.
  const widget = { data, actions }
  return (
    <div className="@container py-4">
      <div className="grid gap-4">
        <FadeUpIn delay={120} className="grid gap-4 @min-[880px]:grid-cols-[minmax(0,1.1fr)_minmax(0,1fr)]">
          <div className="min-h-80 min-w-0 rounded-lg border border-accent/30 bg-surface">
            <RoadmapHorizonCarousel
              entries={roadmaps}
              wsBase={data.wsBase}
              isLoading={tier2Loading && roadmaps.length === 0}
              pinnedId={pinnedId}
              onPin={pin}
            />
          </div>
          <MetricCards data={data} onOpen={onOpenPanel} />
        </FadeUpIn>
        <FadeUpIn delay={180} className="grid gap-4 @min-[880px]:grid-cols-3 *:h-76 *:min-w-0">
          <div>
            <FixedWidget widgetType="aiBudget" {...widget} />
          </div>
          <div>
            <FixedWidget widgetType="projectsOverview" {...widget} />
          </div>
          <div>
            {!documentsTotal && data.unknown?.includes('documents') ? (
              <FixedWidget widgetType="knowledgeContext" {...widget} />
            ) : (
              <HorizonAiContextCard
                documentCount={documentsTotal}
                isLoading={tier2Loading && documentsTotal === 0}
                lastUpdate={documents[0]?.updatedAt ?? null}
                onClick={() => onOpenPanel('documents')}
              />
            )}
          </div>
        </FadeUpIn>
        <FadeUpIn delay={260}>
          <AgentFleetSection {...widget} />
        </FadeUpIn>
        <FadeUpIn
          delay={340}
          className="grid gap-4 @min-[880px]:grid-cols-[minmax(0,1.2fr)_minmax(0,1fr)] *:h-95 *:min-w-0"
        >
          <section className="flex flex-col rounded-lg border border-line bg-surface p-4">
            {data.dashboardLoading ? (
              <PaneLoading label={t('dashboard.hz.recentActivity')} />
            ) : (
              <>
                <ActivityFeedWidget
                  events={data.dashboard.recentEvents.slice(0, EVENTS)}
                  hasMore={false}
                  pendingProposals={data.agentPendingProposals}
                  onApproveProposal={actions.onApproveProposal}
                  onRejectProposal={actions.onRejectProposal}
                  onEventClick={actions.onEventClick}
                  requireTargetForClick={false}
                />
                <Button variant="ghost" size="sm" className="mt-1 self-start" onClick={onOpenActivity}>
                  {t('dashboard.hz.allActivity')}
                </Button>
              </>
            )}
          </section>
          <div>
            <FixedWidget widgetType="pipelineStatus" {...widget} />
          </div>
        </FadeUpIn>
      </div>
    </div>
  )
}
