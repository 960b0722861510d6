/*
 * Connects the activity feed to the cockpit: it filters the events by the widget's configured
 * kinds and period, cuts them to its limit and passes the proposal and paging actions through.
 */
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import ActivityFeedWidget from '../../activity/ActivityFeedWidget.tsx'
import { ACTIVITY_PERIODS, filterActivityEvents, readEventBuckets } from '../../activity/filter.ts'
import { readConfigOption, readWidgetLimit } from '../../kit/options.ts'
import type { CockpitWidgetProps } from '../../registry.ts'

/** The latest events of the kinds that somebody has chosen. */
export default function ActivityWidgetAdapter({ data, actions, config }: CockpitWidgetProps) {
  const now = useNow('minute')
  // Filtering comes before the limit, so events of other kinds do not use up places in the list.
  const events = filterActivityEvents(data.events, {
    buckets: readEventBuckets(config),
    period: readConfigOption(config, 'period', ACTIVITY_PERIODS, 'all'),
    now,
  })
  // The comparison with true turns a missing hasMoreEvents into a plain false.
  return (
    <ActivityFeedWidget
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
