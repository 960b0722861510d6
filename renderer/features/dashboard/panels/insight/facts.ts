/*
 * Derives what the insight panel and its buttons need to know from the raw records: confidence,
 * source, time blocked, sprint progress and whether an agent needs supervision. These are plain
 * functions without state; the current time is passed in.
 */
import type {
  CockpitMission,
  PilotageAgent,
  PilotageDashboard,
  PilotageInsight,
} from '../../../../api/pilotage-records.ts'
import { textFor, text } from '../../../../core/i18n.ts'

const HOUR_MS = 3_600_000

export const confidenceOf = ({ confidence, severity }: PilotageInsight) =>
  confidence ?? (severity === 'high' ? 'high' : 'medium')

/**
 * A stated source wins, then the kind of target, and an insight with neither is credited to the
 * system.
 */
export function insightSourceLabel({ source, targetType }: PilotageInsight): string {
  if (source) return textFor(`cockpit.insights.source.${source}`, source)
  if (!targetType) return text('cockpit.insights.source.system')
  return textFor(
    `cockpit.insights.source.${targetType}`,
    text('cockpit.insights.source.fallback', { type: targetType }),
  )
}

/** Since when it stands still, in whole hours or days; null while it is less than an hour. */
export function blockedSince({ status, updatedAt }: CockpitMission, now: number) {
  const hours = status === 'blocked' ? Math.floor((now - Date.parse(updatedAt)) / HOUR_MS) : 0
  // Written as a negation so that NaN from an unreadable date ends here too, along with zero and
  // negative hours. 23 hours stay hours; 50 become 2 days.
  if (!(hours > 0)) return null
  return hours < 24
    ? ({ key: 'cockpit.insightDetail.blockedHours', count: hours } as const)
    : ({ key: 'cockpit.insightDetail.blockedDays', count: Math.floor(hours / 24) } as const)
}

/** How far a sprint is, beside the time that has gone. */
export function sprintFigures({
  currentSprint: sprint,
  missions,
}: Pick<PilotageDashboard, 'currentSprint' | 'missions'>) {
  if (!sprint) return null
  const own = missions.filter(({ sprintId }) => sprintId === sprint.id)
  const done = own.filter(({ status }) => status === 'done').length
  // Day 3 of 10 gives 30, and a sprint that has run over stays at 100. Ten points of delay are
  // tolerated below, so 20% delivered still counts as on time then.
  const time = sprint.totalDays > 0 ? Math.min(Math.round((sprint.dayNumber / sprint.totalDays) * 100), 100) : 0
  const delivered = own.length ? Math.round((done / own.length) * 100) : 0
  return {
    sprint,
    time,
    delivered,
    isOnTime: delivered >= time - 10,
    blocked: own.filter(({ status }) => status === 'blocked').length,
    daysLeft: Math.max(sprint.totalDays - sprint.dayNumber, 0),
    isFinished: own.length > 0 && done === own.length,
    firstOpen: own.find(({ status }) => status !== 'done'),
  }
}

/**
 * The limit itself is not weak: a score of 70 passes, 69 doesn't.
 */
const WEAK = 70
/** An agent that often fails should ask more. */
export const needsSupervision = ({ stats, autonomyMode }: PilotageAgent) =>
  stats.reliabilityScore < WEAK && autonomyMode !== 'supervised'
