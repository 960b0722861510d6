/*
 * Shows the agents from the dashboard data as a grid of cards under a header that can open the
 * full panel. Nothing is fetched here; the data and the handlers come in as props. The configured
 * limit and the measured height decide how many cards there are and how tall.
 */
import { Bot } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { useWidgetHeight } from '../../kit/density.tsx'
import { FitToHeightList } from '../../kit/FitToHeightList.tsx'
import { readWidgetLimit } from '../../kit/options.ts'
import { WidgetEmptyState } from '../../kit/states.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { HorizonAgentCard } from './HorizonAgentCard.tsx'
import { HorizonSectionHeader } from './parts.tsx'

/**
 * Height under which the cards take their low form: 164 is low, 165 is not.
 */
const LOW = 165

/** What every agent is doing right now, and how reliable it is. */
export default function AgentFleetWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const height = useWidgetHeight()
  const { agents } = data.dashboard
  // The handlers may be absent, so each is tested before it's wrapped. A wrapper made regardless
  // would look clickable and fail on the click.
  const { onConfigureAgents, onAgentClick, openDashboardPanel, showAiCosts = false } = actions
  // The button for adding an agent appears only if there's a handler for it.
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
  // The header counts the whole fleet, not the cards shown: 10 agents with a limit of 4 read 10
  // above at most 4 cards. A height of 0 doesn't make the cards low.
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
      <FitToHeightList as="ul" className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,240px),1fr))] gap-2">
        {agents.slice(0, readWidgetLimit(config, 4)).map((agent) => (
          <HorizonAgentCard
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
