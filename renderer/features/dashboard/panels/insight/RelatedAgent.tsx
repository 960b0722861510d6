/*
 * Shows an agent's name, mode and status, followed by its figures. The agent is passed in, while
 * the home decides whether costs may be seen. Rows that would have nothing to say, such as the
 * approval rate of an agent without answered proposals, are left out.
 */
import type { PilotageAgent } from '../../../../api/pilotage-records.ts'
import { textFor, useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { formatDollars, formatNumber, formatPercent } from '../../../../ui/format/number-format.ts'
import { Property, PropertyList } from '../../../../ui/layout/PropertyList.tsx'
import { ProgressBar } from '../../../../ui/ProgressBar.tsx'
import { useInHomePanels } from '../home-panels.ts'

/**
 * Both limits belong to the better side: 80 is green, 79 and 60 are amber, 59 is red.
 */
const tone = (score: number) => (score >= 80 ? 'text-success' : score >= 60 ? 'text-warning' : 'text-error')

/** The agent that an insight is about, with how well it does. */
export function InsightRelatedAgent({ agent }: { agent: PilotageAgent }) {
  const t = useText()
  const { showAiCosts } = useInHomePanels()
  const { stats, autonomyMode, status } = agent
  // Only proposals that got an answer count. With 6 approved and 2 rejected the bar fills 6 of 8
  // and the red track shows the rest; with none answered the row is dropped, which avoids a bar
  // with a total of zero.
  const answered = stats.approvedProposals + stats.rejectedProposals
  return (
    <>
      <p className="flex flex-wrap items-center gap-2">
        <span className="font-medium">{agent.name}</span>
        <span className="text-muted">
          {textFor(`agent.autonomy.${autonomyMode}`, autonomyMode)} · {textFor(`agent.status.${status}`, status)}
        </span>
        {agent.isCurrentlyRunning && <Badge variant="ai">{t('cockpit.agents.running')}</Badge>}
      </p>
      <PropertyList>
        <Property label={t('cockpit.insightDetail.reliability')}>
          <span className={tone(stats.reliabilityScore)}>{formatPercent(stats.reliabilityScore)}</span>
        </Property>
        <Property label={t('cockpit.insightDetail.executions')}>{formatNumber(stats.totalExecutions)}</Property>
        {showAiCosts && (
          <Property label={t('cockpit.insightDetail.cost30d')}>{formatDollars(stats.estimatedCostLast30d)}</Property>
        )}
        {answered > 0 && (
          <Property label={t('cockpit.insightDetail.approvalRate')}>
            <ProgressBar
              done={stats.approvedProposals}
              total={answered}
              fillClassName="bg-emerald"
              trackClassName="bg-rose"
              className="flex-1"
            />
          </Property>
        )}
      </PropertyList>
    </>
  )
}
