import { Bot, CircleCheck, CircleDollarSign, Target, Users } from 'lucide-react'
import type { AgentStatsSummary } from '../../../api/agents.ts'
import { useText } from '../../../core/i18n.ts'
import { fadeIn } from '../../../ui/behaviour/fade-in.ts'
import { formatDollars, formatPercent } from '../../../ui/format/number-format.ts'
import { FigureTile } from '../../../ui/layout/FigureTile.tsx'

interface Props {
  summary: AgentStatsSummary
  /** Unknown while the people could not be loaded. */
  memberCount: number | undefined
  showAiCosts: boolean
}

/** What the agents did this month. */
export function TeamStatsSummary({ summary, memberCount, showAiCosts }: Props) {
  const t = useText()
  // Nothing has failed where nothing was begun.
  const rate = summary.totalMissionsThisMonth ? formatPercent(Math.round(summary.successRateThisMonth * 100)) : '—'
  return (
    <div className="@container">
      <div
        ref={fadeIn}
        className={`grid grid-cols-2 gap-3 *:justify-between ${showAiCosts ? '@2xl:grid-cols-5' : '@2xl:grid-cols-4'}`}
      >
        <FigureTile
          label={t('team.stats.activeAgents')}
          value={summary.activeAgents}
          icon={<Bot aria-hidden />}
          hue="violet"
        />
        {memberCount !== undefined && (
          <FigureTile label={t('team.stats.members')} value={memberCount} icon={<Users aria-hidden />} hue="sky" />
        )}
        <FigureTile
          label={t('team.stats.missionsThisMonth')}
          value={summary.totalMissionsThisMonth}
          icon={<Target aria-hidden />}
          hue="blue"
        />
        <FigureTile label={t('team.stats.successRate')} value={rate} icon={<CircleCheck aria-hidden />} hue="emerald" />
        {showAiCosts && (
          <FigureTile
            label={t('team.stats.costThisMonth')}
            value={formatDollars(summary.totalCostThisMonth)}
            icon={<CircleDollarSign aria-hidden />}
            hue="amber"
          />
        )}
      </div>
    </div>
  )
}
