/*
 * Walks the events once, in the order given, and gathers neighbours into runs. Order is kept and
 * no event is lost: a run too short for a shared row is given back as single ones.
 */
import type { CockpitEvent } from '../../../api/pilotage-records.ts'

/**
 * These neither start a run nor join one, so one of them in the middle also splits its neighbours.
 */
const NEVER_GROUPED_EVENT_TYPES = new Set([
  'mission_created',
  'mission_blocked',
  'proposal_created',
  'decision_created',
  'agent_started',
  'agent_error',
])
const SPAN_MS = 600_000
const FEW = 2

export interface ActivityFeedGroup {
  key: string
  /** The first stands for all. */
  events: readonly CockpitEvent[]
}

const kindOf = ({ eventType }: CockpitEvent) => eventType?.split('_')[0] ?? ''

/** Many events of one kind by one hand within ten minutes become one row. */
export function groupActivityEvents(events: readonly CockpitEvent[]): ActivityFeedGroup[] {
  const groups: ActivityFeedGroup[] = []
  for (let at = 0; at < events.length;) {
    const first = events[at]!
    // Time is measured from the first of the run, not from the neighbour: at 0, 6 and 11 minutes
    // the last stays out.
    const belongs = (other: CockpitEvent | undefined) =>
      other !== undefined &&
      other.actorId === first.actorId &&
      (other.eventType ?? '').startsWith(kindOf(first)) &&
      !NEVER_GROUPED_EVENT_TYPES.has(other.eventType) &&
      !(Math.abs(Date.parse(other.createdAt) - Date.parse(first.createdAt)) > SPAN_MS)
    let end = at + 1
    if (!NEVER_GROUPED_EVENT_TYPES.has(first.eventType)) while (belongs(events[end])) end++
    const run = events.slice(at, end)
    if (run.length > FEW) groups.push({ key: `group-${first.id}`, events: run })
    else groups.push(...run.map((event) => ({ key: event.id, events: [event] })))
    at = end
  }
  return groups
}
