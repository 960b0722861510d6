import type { CockpitEvent, CockpitMission, CockpitMissionStatus } from '../../../../api/pilotage-records.ts'
import type { TextKey, TextValues } from '../../../../core/texts.ts'
import { formatPercent } from '../../../../ui/format/number-format.ts'
import { MISSION_STATUSES, statusChangeOf } from '../../../cockpit/public.ts'

const DAY_MS = 86_400_000

type SignalTone = 'error' | 'warning' | 'accent' | 'success'
interface Said {
  key: TextKey
  values?: TextValues
}

/** How much waits or stands in the way, each thing counted. */
export function riskLevelOf(mission: CockpitMission) {
  const { blockingCount, blockedByCount, pendingProposals, openBlockersCount, openQuestionsCount } = mission
  const open = pendingProposals + 2 * openBlockersCount + openQuestionsCount
  const score = blockingCount + blockedByCount + open + (mission.assignees.length ? 0 : 2)
  if (score >= 5) return 'critical'
  if (score >= 3) return 'high'
  return score >= 1 ? 'moderate' : 'low'
}

/** Whether more happens than two days before. */
export function momentumOf(events: readonly CockpitEvent[], now: number) {
  const ages = events.map(({ createdAt }) => now - Date.parse(createdAt))
  const recent = ages.filter((age) => age < 2 * DAY_MS).length
  const prior = ages.filter((age) => age >= 2 * DAY_MS && age < 4 * DAY_MS).length
  if (recent + prior === 0) return 'inactive'
  if (recent === prior) return 'steady'
  return recent > prior ? 'accelerating' : 'slowing'
}

export function progressPercent({ progress }: Pick<CockpitMission, 'progress'>): number | null {
  if (!progress || progress.totalCards <= 0) return null
  return Math.round((progress.doneCards / progress.totalCards) * 100)
}

/** Why somebody should look at it, most urgent first. */
export function attentionOf(mission: CockpitMission): Said | null {
  const { openBlockersCount, openQuestionsCount, pendingProposals, status, assignees } = mission
  const waiting = (count: number): Said => ({ key: 'cockpit.warroom.attentionProposals', values: { count } })
  if (openBlockersCount > 0) return { key: 'cockpit.warroom.attentionBlocked' }
  if (openQuestionsCount > 0) return waiting(openQuestionsCount)
  if (status === 'blocked') return { key: 'cockpit.warroom.attentionBlocked' }
  if (pendingProposals > 0) return waiting(pendingProposals)
  return assignees.length ? null : { key: 'cockpit.warroom.attentionUnassigned' }
}

/** What moves it forward now. */
export function nextActionOf(mission: CockpitMission): (Said & { tone: SignalTone }) | null {
  const { status, pendingProposals, assignees, progress } = mission
  if (status === 'blocked') return { tone: 'error', key: 'cockpit.warroom.nextResolveBlock' }
  if (pendingProposals > 0)
    return { tone: 'warning', key: 'cockpit.warroom.nextReviewProposals', values: { count: pendingProposals } }
  if (!assignees.length) return { tone: 'warning', key: 'cockpit.warroom.nextAssignTeam' }
  if (progress && progress.doneCards < progress.totalCards)
    return {
      tone: 'accent',
      key: 'cockpit.warroom.nextContinue',
      values: { pct: formatPercent(progressPercent(mission) ?? 0) },
    }
  return status === 'to_launch' ? { tone: 'success', key: 'cockpit.warroom.nextLaunch' } : null
}

/** How much happened on each of the last seven days, oldest first. */
export const weekOf = (events: readonly CockpitEvent[], now: number): number[] =>
  Array.from({ length: 7 }, (_, day) => {
    const from = now - (7 - day) * DAY_MS
    return events.filter(({ createdAt }) => {
      const at = Date.parse(createdAt)
      return at >= from && at < from + DAY_MS
    }).length
  })

/** The beginning, the end and the failure of an agent's work have two names each, by who wrote them down. */
const KEY_MOMENTS = new Set([
  'mission_created',
  'mission_status_changed',
  'mission_updated',
  'assignee_added',
  'assignee_removed',
  'proposal_created',
  'agent_started',
  'agent_launched',
  'agent_completed',
  'agent_mission_completed',
  'agent_failed',
  'agent_mission_failed',
  'dependency_added',
])
const MOST_MOMENTS = 8

export const keyMomentsOf = (events: readonly CockpitEvent[]) =>
  events.filter(({ eventType }) => KEY_MOMENTS.has(eventType)).slice(0, MOST_MOMENTS)

/** The status to which a change can be taken back: only the one that brought the present status can. */
export function formerStatusOf(event: CockpitEvent, { status }: CockpitMission): CockpitMissionStatus | null {
  const change = statusChangeOf(event)
  return change?.to === status ? (MISSION_STATUSES.find((one) => one === change.from) ?? null) : null
}
