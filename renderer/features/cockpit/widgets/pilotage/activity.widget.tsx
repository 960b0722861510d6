import { useNow } from '../../../../ui/behaviour/useNow.ts'
import ActivityFeed from '../../activity/ActivityFeed.tsx'
import { ACTIVITY_PERIODS, filterActivityEvents, readEventBuckets } from '../../activity/filter.ts'
import { readConfigOption, readWidgetLimit } from '../../kit/options.ts'
import type { CockpitWidgetProps } from '../../registry.ts'

/** The latest events of the kinds that somebody has chosen. */
export default function ActivityWidget({ data, actions, config }: CockpitWidgetProps) {
  const now = useNow('minute')
  const events = filterActivityEvents(data.events, {
    buckets: readEventBuckets(config),
    period: readConfigOption(config, 'period', ACTIVITY_PERIODS, 'all'),
    now,
  })
  return (
    <ActivityFeed
      events={events.slice(0, readWidgetLimit(config, events.length))}
      hasMore={actions.hasMoreEvents === true}
      onLoadMore={actions.onLoadMoreEvents}
      pendingProposals={data.agentPendingProposals}
      onApproveProposal={actions.onApproveProposal}
      onRejectProposal={actions.onRejectProposal}
      onEventClick={actions.onEventClick}
      requireTargetForClick={false}
    />
  )
}
