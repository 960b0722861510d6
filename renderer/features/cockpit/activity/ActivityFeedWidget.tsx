/*
 * Shows the activity feed as a scrolling list, with an optional header and an empty state. The
 * events are first gathered into groups, and each group becomes one row that shows its first event
 * and counts the rest. Handlers for clicks and answers pass through to the rows untouched.
 */
import { Activity } from 'lucide-react'
import type { ToolProposal } from '../../../api/missions.ts'
import type { CockpitEvent } from '../../../api/pilotage-records.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { fadeIn } from '../../../ui/behaviour/fade-in.ts'
import { WidgetEmptyState } from '../kit/states.tsx'
import { WidgetEyebrow } from '../kit/tiles.tsx'
import { ActivityFeedItem, type ActivityFeedItemProps } from './ActivityFeedItem.tsx'
import { groupActivityEvents } from './groups.ts'

/**
 * The button for more needs more than this many events, not rows: with ten events it stays away
 * even if hasMore is true, while twelve events folded into four rows do show it.
 */
const FIRST_PAGE = 10

/**
 * Takes the settings of a row except three that are worked out here: the event and the number of
 * others come from its group, and the proposals arrive as a list instead of a map.
 */
interface Props extends Omit<ActivityFeedItemProps, 'event' | 'others' | 'pendingProposals'> {
  /** Newest first. */
  events: readonly CockpitEvent[]
  hasMore: boolean
  /**
   * Without it there is no button, even when hasMore is true.
   */
  onLoadMore?: (() => void) | undefined
  pendingProposals?: readonly ToolProposal[] | undefined
  showHeader?: boolean
}

/** What people and agents did, with everything that waits for a decision among it. */
export default function ActivityFeedWidget({
  events,
  hasMore,
  onLoadMore,
  pendingProposals,
  showHeader = true,
  ...item
}: Props) {
  const t = useText()
  const { onApproveProposal, onRejectProposal, onEventClick, requireTargetForClick = true } = item
  // Each row finds its proposal by id in this one map. With no list given the map is empty, so no
  // row offers a decision.
  const proposals = new Map(pendingProposals?.map((proposal) => [proposal.id, proposal]))
  return (
    <>
      {showHeader && (
        <WidgetEyebrow
          icon={Activity}
          hue="emerald"
          label={t('cockpit.widgets.activity')}
          meta={
            events.length > 0 && (
              <span className="flex items-center gap-1.5">
                <i aria-hidden className="size-1.5 rounded-full bg-emerald motion-safe:animate-pulse-briefly" />
                {t('cockpit.activity.live')}
              </span>
            )
          }
        />
      )}
      {events.length === 0 ? (
        <WidgetEmptyState icon={Activity} title={t('cockpit.activity.empty')} />
      ) : (
        <div
          role="region"
          aria-label={t('cockpit.widgets.activity')}
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard scrolls what has the focus
          tabIndex={0}
          className="relative min-h-0 flex-1 overflow-y-auto"
        >
          <ul ref={fadeIn} className="grid gap-0.5">
            {groupActivityEvents(events).map((group) => (
              <ActivityFeedItem
                key={group.key}
                event={group.events[0]!}
                others={group.events.length - 1}
                pendingProposals={proposals}
                onApproveProposal={onApproveProposal}
                onRejectProposal={onRejectProposal}
                onEventClick={onEventClick}
                requireTargetForClick={requireTargetForClick}
              />
            ))}
          </ul>
          {hasMore && onLoadMore && events.length > FIRST_PAGE && (
            <Button variant="ghost" size="sm" className="mt-1 w-full" onClick={onLoadMore}>
              {t('cockpit.activity.loadMore')}
            </Button>
          )}
        </div>
      )}
    </>
  )
}
