/*
 * Lists the agents that pass the configured status filter, up to the configured limit, under a
 * heading that counts them. The filter comes first, then the limit, and both the heading and the
 * rows use the result, so agents cut off by the limit are not counted.
 */
import { Activity, Bot, Plus } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { FitToHeightList } from '../../kit/FitToHeightList.tsx'
import { readConfigOption, readWidgetLimit } from '../../kit/options.ts'
import { WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { AgentRow } from './AgentRow.tsx'

/**
 * Apart from all, each option is compared directly with an agent's status, so it must be spelled
 * exactly like that status.
 */
const FILTERS = ['all', 'active', 'paused', 'disabled'] as const

/** The agents of the workspace, and what each of them is doing. */
export default function AgentsWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const filter = readConfigOption(config, 'statusFilter', FILTERS, 'all')
  const passing = data.dashboard.agents.filter(({ status }) => filter === 'all' || status === filter)
  // The number that passed goes in as the second argument, so the limit is read against the
  // filtered list and not the whole workspace.
  const agents = passing.slice(0, readWidgetLimit(config, passing.length))
  // With 2 of 5 listed agents running the heading says 2/5; with none running it says 5, and with
  // no agents nothing.
  const running = agents.filter(({ isCurrentlyRunning }) => isCurrentlyRunning).length
  // Costs stay hidden unless the actions ask for them. Without onAgentClick the rows get no
  // handler and are not clickable.
  const { onAgentClick, onConfigureAgents, showAiCosts = false } = actions
  return (
    <>
      <WidgetEyebrow
        icon={Bot}
        hue="violet"
        label={t('cockpit.widgets.agents')}
        meta={
          agents.length > 0 &&
          (running > 0 ? (
            <span className="flex items-center gap-1 text-blue">
              <Activity size={12} aria-hidden />
              {`${running}/${agents.length}`}
            </span>
          ) : (
            agents.length
          ))
        }
        trailing={
          onConfigureAgents && (
            <IconButton size="sm" icon={<Plus />} label={t('cockpit.agents.add')} onClick={onConfigureAgents} />
          )
        }
      />
      {agents.length === 0 ? (
        <WidgetEmptyState icon={Bot} title={t('cockpit.agents.emptyTitle')} hint={t('cockpit.agents.emptyHint')} />
      ) : (
        <FitToHeightList as="ul" className="grid gap-2">
          {agents.map((agent) => (
            <AgentRow
              key={agent.agentId}
              agent={agent}
              showAiCosts={showAiCosts}
              onClick={onAgentClick && (() => onAgentClick(agent.agentId))}
            />
          ))}
        </FitToHeightList>
      )}
    </>
  )
}
