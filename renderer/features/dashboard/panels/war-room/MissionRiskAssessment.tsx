/*
 * Turns the assessed risk of a mission into one callout, with a heading and a detail text that
 * both follow from the reason, or into nothing when there is no risk.
 */
import type { CockpitMission } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import type { TextKey } from '../../../../core/texts.ts'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { assessMissionRisk, type RiskReason } from '../../../cockpit/public.ts'

/**
 * Needed because the detail keys do not follow the reason's spelling: no_owner gives
 * cockpit.risk.no_owner as the heading, but riskDetailNoOwner as the detail.
 */
const DETAILS: Record<RiskReason, TextKey> = {
  blocked: 'cockpit.warroom.riskDetailBlocked',
  dependencies: 'cockpit.warroom.riskDetailDeps',
  no_owner: 'cockpit.warroom.riskDetailNoOwner',
  proposals_piling: 'cockpit.warroom.riskDetailProposals',
  no_progress: 'cockpit.warroom.riskDetailNoProgress',
}

/** What endangers a mission most, and what that leads to. */
export function MissionRiskAssessment({ mission }: { mission: CockpitMission }) {
  const t = useText()
  const { level, reason } = assessMissionRisk(mission)
  if (level === 'none') return null
  // Only the level high is shown as an error; any other that gets here is a warning.
  return (
    <section aria-label={t('cockpit.warroom.riskAssessment')}>
      <Callout tone={level === 'high' ? 'error' : 'warning'}>
        <span className="block font-medium">{t(`cockpit.risk.${reason}`)}</span>
        <span className="text-muted">{t(DETAILS[reason])}</span>
      </Callout>
    </section>
  )
}
