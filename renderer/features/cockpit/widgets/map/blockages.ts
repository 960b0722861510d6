import type { CockpitEvent, CockpitMission } from '../../../../api/pilotage-records.ts'
import { addDays, toIsoDate, type IsoDate } from '../../../../ui/dates/iso-date.ts'
import { NO_MODULE } from './mission-modules.ts'

const DAYS = 7

const isBlockage = ({ eventType, metadata }: CockpitEvent) =>
  eventType === 'mission_blocked' ||
  (eventType === 'mission_status_changed' && (metadata?.['toStatus'] === 'blocked' || metadata?.['to'] === 'blocked'))

const named = (value: unknown) => (typeof value === 'string' && value ? value : undefined)
const missionOf = ({ targetId, metadata }: CockpitEvent) =>
  named(targetId) ?? named(metadata?.['missionId']) ?? named(metadata?.['targetId'])

/**
 * How often missions were blocked on each of the last days, by module. Before the oldest event that is held, nothing is
 * known while the cloud has older ones: such days are no quiet days.
 */
export function buildBlockageGrid(events: readonly CockpitEvent[], today: IsoDate, hasOlder: boolean) {
  const days = Array.from({ length: DAYS }, (_, at) => addDays(today, at - DAYS + 1))
  const dayOf = ({ createdAt }: CockpitEvent) => {
    const time = new Date(createdAt)
    return Number.isNaN(time.getTime()) ? '' : toIsoDate(time)
  }
  const held = events.map(dayOf).filter(Boolean).toSorted()
  const knownFrom = hasOlder ? (held[0] ?? today) : days[0]!
  const modules = new Map<string, Map<IsoDate, number>>()
  let most = 0
  let total = 0
  for (const event of events) {
    const day = dayOf(event)
    if (!isBlockage(event) || !days.includes(day)) continue
    const module = named(event.metadata?.['module']) ?? NO_MODULE
    const row = modules.get(module) ?? new Map<IsoDate, number>()
    modules.set(module, row)
    const count = (row.get(day) ?? 0) + 1
    row.set(day, count)
    most = Math.max(most, count)
    total++
  }
  return {
    days: days.map((day) => ({ day, isKnown: day >= knownFrom })),
    knownFrom,
    rows: [...modules].toSorted(([one], [other]) => (one < other ? -1 : 1)),
    most,
    total,
  }
}

/** The mission that was blocked last and still is; any other blocked one when no event names it. */
export function stillBlocked(events: readonly CockpitEvent[], missions: readonly CockpitMission[]) {
  const blocked = new Map(missions.filter(({ status }) => status === 'blocked').map((mission) => [mission.id, mission]))
  const last = events
    .filter(isBlockage)
    .map(missionOf)
    .find((id) => id !== undefined && blocked.has(id))
  return blocked.get(last ?? '') ?? [...blocked.values()][0]
}
