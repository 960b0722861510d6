import { useText } from '../../core/i18n.ts'
import { PanelHeader } from '../../shell/panels/PanelHeader.tsx'
import { ActivityFeedWidget, useProposalAnswers } from '../cockpit/public.ts'
import { useEvents } from './data/older-events.ts'
import { useInHomePanels } from './panels/home-panels.ts'

/** Everything that happened in the workspace, as far back as somebody reads. */
export default function ActivityPanel() {
  const t = useText()
  const { orgSlug, wsSlug, dashboard, proposals, openEvent, refresh } = useInHomePanels()
  const { events, hasMore, loadMore } = useEvents(orgSlug, wsSlug, dashboard.recentEvents)
  return (
    <>
      <PanelHeader title={t('dashboard.hz.recentActivity')} />
      <ActivityFeedWidget
        {...useProposalAnswers({ orgSlug, wsSlug }, refresh)}
        showHeader={false}
        events={events}
        hasMore={hasMore}
        onLoadMore={() => void loadMore()}
        pendingProposals={proposals}
        onEventClick={openEvent}
        requireTargetForClick={false}
      />
    </>
  )
}
