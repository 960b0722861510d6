import { Bot } from 'lucide-react'
import type { PilotageAgent } from '../../../../api/pilotage.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { formatDollars } from '../../../../ui/number-format.ts'
import { UserAvatar } from '../../../../ui/people/UserAvatar.tsx'
import { useWidgetHeight } from '../../kit/density.tsx'
import { FitToHeightList } from '../../kit/FitToHeightList.tsx'
import { readWidgetLimit } from '../../kit/options.ts'
import { ScoreRing } from '../../kit/rings.tsx'
import { WidgetEmptyState } from '../../kit/states.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { Faint, HorizonSectionHeader, ROW } from './parts.tsx'

const LOW = 165
const BADGES = {
  active: ['success', 'dashboard.hz.statusActive'],
  idle: ['default', 'dashboard.hz.statusIdle'],
  blocked: ['error', 'dashboard.hz.statusBlocked'],
} as const

export const agentFleetStatus = ({ isCurrentlyRunning, status }: PilotageAgent) =>
  isCurrentlyRunning ? 'active' : status === 'active' ? 'idle' : 'blocked'

interface CardProps {
  agent: PilotageAgent
  isLow: boolean
  showAiCosts: boolean
  onClick: (() => void) | undefined
}

function AgentCard({ agent, isLow, showAiCosts, onClick }: CardProps) {
  const t = useText()
  const { name, currentMission, stats } = agent
  const [variant, status] = BADGES[agentFleetStatus(agent)]
  const objective =
    currentMission?.cockpitMissionObjective ?? currentMission?.cardTitle ?? t('dashboard.hz.waitingBrief')
  return (
    <li>
      <button
        type="button"
        disabled={!onClick}
        onClick={onClick}
        className={`${ROW} grid-cols-[minmax(0,1fr)_auto] items-center`}
      >
        <span className="grid min-w-0 gap-1">
          <span className="flex items-center gap-2">
            <UserAvatar name={name} isAgent />
            <span className="truncate font-medium">{name}</span>
            <Badge variant={variant}>{t(status)}</Badge>
          </span>
          <span className={`text-xs text-muted ${isLow ? 'truncate' : 'line-clamp-2'}`}>{objective}</span>
          {!isLow && (
            <Faint>
              {[
                t('dashboard.hz.actionsLabel', { count: stats.totalExecutions }),
                ...(showAiCosts && stats.estimatedCostLast30d > 0 ? [formatDollars(stats.estimatedCostLast30d)] : []),
              ].join(' · ')}
            </Faint>
          )}
        </span>
        <ScoreRing value={stats.reliabilityScore} size={isLow ? 36 : 40} />
      </button>
    </li>
  )
}

/** What every agent is doing right now, and how reliable it is. */
export default function AgentFleetWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const height = useWidgetHeight()
  const { agents } = data.dashboard
  const { onConfigureAgents, onAgentClick, openDashboardPanel, showAiCosts = false } = actions
  if (!agents.length)
    return (
      <WidgetEmptyState
        icon={Bot}
        title={t('dashboard.hz.noAgents')}
        action={
          onConfigureAgents && (
            <Button size="sm" onClick={onConfigureAgents}>
              {t('dashboard.hz.addAgent')}
            </Button>
          )
        }
      />
    )
  return (
    <>
      <HorizonSectionHeader
        icon={Bot}
        hue="emerald"
        label={t('dashboard.hz.agentFleet')}
        count={`${agents.length}`}
        ariaLabel={t('dashboard.hz.openAgentsPanel')}
        onClick={openDashboardPanel && (() => openDashboardPanel('agents'))}
      />
      <FitToHeightList as="ul" className="grid grid-cols-[repeat(auto-fill,minmax(240px,1fr))] gap-2">
        {agents.slice(0, readWidgetLimit(config, 4)).map((agent) => (
          <AgentCard
            key={agent.agentId}
            agent={agent}
            isLow={height > 0 && height < LOW}
            showAiCosts={showAiCosts}
            onClick={onAgentClick && (() => onAgentClick(agent.agentId))}
          />
        ))}
      </FitToHeightList>
    </>
  )
}
