import { Activity, Moon } from 'lucide-react'
import type { PilotageAgent } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { ScrollArea } from '../../../../ui/layout/ScrollArea.tsx'
import { formatDollars, formatNumber, formatPercent } from '../../../../ui/format/number-format.ts'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { agentApprovalRate, formatAgeShort, formatTokenCount } from '../../kit/options.ts'
import { scoreHue, WidgetPercentRing } from '../../../../ui/figures/rings.tsx'
import { agentHealthScore, HEALTH_BAND_STYLES, percentToneClass } from './health.ts'

const Figure = ({ label, value, tone = '' }: { label: string; value: string; tone?: string }) => (
  <div className="flex min-w-0 flex-col-reverse rounded-lg border border-line px-2.5 py-1.5">
    <dt className="truncate text-2xs text-muted">{label}</dt>
    <dd className={`font-figure text-md leading-5 font-bold tabular-nums ${tone}`}>{value}</dd>
  </div>
)

/** How an agent does, in a score and the figures of its last month. */
export function OverviewTab({ agent, showAiCosts }: { agent: PilotageAgent; showAiCosts: boolean }) {
  const t = useText()
  const now = useNow('minute')
  const { stats, currentMission, isCurrentlyRunning } = agent
  const { score, band } = agentHealthScore(agent, now)
  const approval = Math.round(agentApprovalRate(agent) * 100)
  const work = isCurrentlyRunning
    ? currentMission?.cockpitMissionObjective || currentMission?.cardTitle || t('cockpit.widgets.agentObs.running')
    : undefined
  return (
    <ScrollArea place={`overview ${agent.agentId}`} label={t('cockpit.widgets.agentObs.tabs.overview')}>
      <div className="grid gap-3">
        <div className="flex items-center gap-3">
          <WidgetPercentRing pct={score} hue={scoreHue(score)} center={score} size={64} />
          <div className="grid min-w-0 justify-items-start gap-1">
            <p className="text-xs text-muted">{t('cockpit.widgets.agentObs.health')}</p>
            <Badge variant={HEALTH_BAND_STYLES[band].badge}>{t(`cockpit.widgets.agentObs.band.${band}`)}</Badge>
          </div>
        </div>
        <p className={`flex items-center gap-1.5 text-xs ${work ? 'text-success' : 'text-muted'}`}>
          {work ? (
            <Activity size={12} className="shrink-0" aria-hidden />
          ) : (
            <Moon size={12} className="shrink-0" aria-hidden />
          )}
          <span className="line-clamp-2">{work ?? t('cockpit.widgets.agentObs.idle')}</span>
        </p>
        <dl className="grid grid-cols-[repeat(auto-fill,minmax(108px,1fr))] gap-2">
          <Figure
            label={t('cockpit.widgets.agentObs.reliability')}
            value={formatPercent(stats.reliabilityScore)}
            tone={percentToneClass(stats.reliabilityScore)}
          />
          <Figure
            label={t('cockpit.widgets.agentObs.approval')}
            value={formatPercent(approval)}
            tone={percentToneClass(approval)}
          />
          <Figure label={t('cockpit.widgets.agentObs.executions')} value={formatNumber(stats.totalExecutions)} />
          <Figure label={t('cockpit.widgets.agentObs.tokens')} value={formatTokenCount(stats.totalTokensLast30d)} />
          {showAiCosts && (
            <Figure label={t('cockpit.widgets.agentObs.cost')} value={formatDollars(stats.estimatedCostLast30d || 0)} />
          )}
          <Figure
            label={t('cockpit.widgets.agentObs.lastActive')}
            value={formatAgeShort(stats.lastActiveAt, now) ?? '—'}
          />
        </dl>
        <p className="text-xs text-faint">{t('cockpit.widgets.agentObs.window30d')}</p>
      </div>
    </ScrollArea>
  )
}
