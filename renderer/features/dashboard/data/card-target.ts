import type { CockpitMission } from '../../../api/pilotage-records.ts'
import type { CardPanelTarget } from '../../cockpit/public.ts'

/** The card that a mission really is, if it is one, and where it opens: where something waits, at that. */
export function missionCardTarget(mission: CockpitMission): CardPanelTarget | null {
  const cardId = mission.linkedCardId?.trim()
  const projectId = mission.linkedCardProjectId?.trim() || mission.linkedProjectId?.trim()
  if (!cardId || !projectId) return null
  const { status, openBlockersCount, openQuestionsCount, pendingProposals } = mission
  const isWaiting = status === 'blocked' || openBlockersCount + openQuestionsCount + pendingProposals > 0
  return { projectId, cardId, panel: isWaiting ? 'attention' : null }
}
