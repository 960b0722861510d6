import type { CockpitMission, CockpitMissionStatus } from '../../../api/pilotage-records.ts'
import type { Hue } from '../../../ui/format/hues.ts'

export const MISSION_STATUSES = ['to_launch', 'in_progress', 'blocked', 'done'] as const
/** Colours of their own, since a status is neither good nor bad news by itself. */
export const MISSION_STATUS_HUES: Record<CockpitMissionStatus, Hue> = {
  to_launch: 'slate',
  in_progress: 'amber',
  blocked: 'rose',
  done: 'emerald',
}

export type RiskReason = 'blocked' | 'proposals_piling' | 'dependencies' | 'no_owner' | 'no_progress'
export type MissionRisk = { level: 'none'; reason: null } | { level: 'low' | 'medium' | 'high'; reason: RiskReason }

const NO_RISK: MissionRisk = { level: 'none', reason: null }
const MANY_PROPOSALS = 3

/** What holds a mission up, or soon will: the first that applies. */
export function assessMissionRisk(mission: CockpitMission): MissionRisk {
  const { status, progress } = mission
  const isRunning = status === 'in_progress'
  if (status === 'done') return NO_RISK
  if (mission.openBlockersCount > 0) return { level: 'high', reason: 'blocked' }
  if (mission.openQuestionsCount > 0) return { level: 'medium', reason: 'proposals_piling' }
  if (status === 'blocked') return { level: 'high', reason: 'blocked' }
  if (mission.blockedByCount > 0) return { level: 'high', reason: 'dependencies' }
  if (isRunning && mission.assignees.length === 0) return { level: 'medium', reason: 'no_owner' }
  if (mission.pendingProposals >= MANY_PROPOSALS) return { level: 'medium', reason: 'proposals_piling' }
  if (isRunning && progress && progress.totalCards > 0 && progress.doneCards === 0)
    return { level: 'low', reason: 'no_progress' }
  return NO_RISK
}
