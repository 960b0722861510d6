/*
 * Narrows the feed by kind of event and by age. The kinds are read from a widget's settings, where
 * null stands for no choice, and that result goes into the filter as it is. The caller passes the
 * present time in.
 */
import type { WidgetConfig } from '../../../api/cockpit-views.ts'
import type { CockpitEvent } from '../../../api/pilotage-records.ts'

export const ACTIVITY_EVENT_BUCKETS = ['agent', 'mission', 'decision', 'system'] as const
export type ActivityEventBucket = (typeof ACTIVITY_EVENT_BUCKETS)[number]
export const ACTIVITY_PERIODS = ['all', 'day', 'week', 'month'] as const
export type ActivityPeriod = (typeof ACTIVITY_PERIODS)[number]

const DAY_MS = 86_400_000
const ACTIVITY_PERIOD_MS: Record<ActivityPeriod, number> = {
  all: Infinity,
  day: DAY_MS,
  week: 7 * DAY_MS,
  month: 30 * DAY_MS,
}

export function eventBucketOf(eventType: string): ActivityEventBucket {
  if (/^(agent|proposal)_/.test(eventType)) return 'agent'
  if (/^(mission|todo)_/.test(eventType)) return 'mission'
  return eventType.startsWith('decision_') ? 'decision' : 'system'
}

const isBucket = (value: unknown): value is ActivityEventBucket =>
  ACTIVITY_EVENT_BUCKETS.some((bucket) => bucket === value)

/** The chosen kinds of events, or null for all. Older widgets have one only. */
export function readEventBuckets(config: WidgetConfig | undefined): ActivityEventBucket[] | null {
  const { eventBuckets, eventBucket } = config ?? {}
  // Unknown values and a missing field drop out here, so settings with nothing usable end as null
  // and not as an empty list, which would hide every event.
  const chosen = (Array.isArray(eventBuckets) ? eventBuckets : [eventBucket]).filter(isBucket)
  return chosen.length ? chosen : null
}

export function filterActivityEvents(
  events: readonly CockpitEvent[],
  { buckets, period, now }: { buckets: readonly ActivityEventBucket[] | null; period: ActivityPeriod; now: number },
): readonly CockpitEvent[] {
  // With nothing to narrow, the same array comes back, not a copy.
  if (!buckets && period === 'all') return events
  return events.filter(({ eventType, createdAt }) => {
    const isWanted = !buckets || buckets.includes(eventBucketOf(eventType))
    // An unreadable time lies in no period.
    return isWanted && (period === 'all' || Date.parse(createdAt) >= now - ACTIVITY_PERIOD_MS[period])
  })
}
