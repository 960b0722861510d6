/*
 * Shows one agent of the dashboard: at the smallest density as a health score, otherwise as a head
 * with four tabs below it. The widget first settles which agent is meant, and answers with a
 * separate empty state when there are no agents, when the configured one isn't among them, or when
 * several exist and none is configured. Only then does it draw AgentDetail, which holds the chosen
 * tab as state and mounts just the content of that tab.
 */
import { ArrowUpRight, Bot, HeartPulse, ScanEye, UserRoundX } from 'lucide-react'
import { useId, useState } from 'react'
import type { PilotageAgent } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge, type BadgeVariant } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { TabPanel } from '../../../../ui/layout/TabList.tsx'
import { Tabs } from '../../../../ui/layout/Tabs.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { isXsDensity, useWidgetDensity, useWidgetWidth } from '../../kit/density.tsx'
import { readConfigOption } from '../../kit/options.ts'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { AgentFace } from './AgentFace.tsx'
import { ActivityTab } from './ActivityTab.tsx'
import { agentHealthScore, HEALTH_BAND_STYLES } from './health.ts'
import { MemoryTab } from './MemoryTab.tsx'
import { OrdersTab } from './OrdersTab.tsx'
import { OverviewTab } from './OverviewTab.tsx'
import { AGENT_OBS_TABS, type AgentObsTab } from './tabs.ts'

const AUTONOMY: Record<PilotageAgent['autonomyMode'], BadgeVariant> = {
  autonomous: 'success',
  supervised: 'accent',
  approval: 'default',
}
/** From where on the tabs have room for their words, and for icons beside them. */
const WORDS_WIDTH = 300
/**
 * Below 300 the tabs show icons alone, from 300 up to 460 words alone, from 460 on both. A width
 * of 350 thus gives words without icons.
 */
const BOTH_WIDTH = 460

/** The agent that somebody has chosen, or the only one. */
function chosenAgent(agents: readonly PilotageAgent[], agentId: unknown) {
  // A configured id that matches no agent gives undefined, even if just one agent exists, so that
  // the widget reports the missing one instead of quietly showing another.
  if (typeof agentId === 'string' && agentId) return agents.find((agent) => agent.agentId === agentId)
  return agents.length === 1 ? agents[0] : undefined
}

interface DetailProps extends CockpitWidgetProps {
  agent: PilotageAgent
}

/**
 * A component of its own, so its tab state exists only while an agent is shown at a larger
 * density.
 */
function AgentDetail({ agent, data, actions, config }: DetailProps) {
  const t = useText()
  const panelId = useId()
  const width = useWidgetWidth()
  const startTab = readConfigOption(
    config,
    'defaultTab',
    AGENT_OBS_TABS.map(({ id }) => id),
    'overview',
  )
  // Keeps the configured tab next to the picked one. With overview configured and memory picked it
  // holds from overview, shown memory; once the settings say orders, from no longer matches and
  // orders shows, without an effect to reset anything.
  const [tab, setTab] = useState<{ from: AgentObsTab; shown: AgentObsTab }>({ from: startTab, shown: startTab })
  // A new choice in the settings of the widget shows at once.
  const shown = tab.from === startTab ? tab.shown : startTab
  const { onAgentClick, showAiCosts = false } = actions
  // MemoryTab has the agent's id as its key, so another agent mounts it afresh and none of its
  // state carries over. The shared panel id ties the tabs to the panel they switch.
  return (
    <>
      <WidgetEyebrow
        icon={ScanEye}
        hue="emerald"
        label={t('cockpit.widgets.agentObservability')}
        trailing={
          onAgentClick && (
            <IconButton
              size="sm"
              icon={<ArrowUpRight />}
              label={t('cockpit.widgets.agentObs.openDetail')}
              onClick={() => onAgentClick(agent.agentId)}
            />
          )
        }
      />
      <div className="flex shrink-0 items-center gap-2">
        <AgentFace agent={agent} />
        <span className="min-w-0 flex-1 truncate font-medium">{agent.name}</span>
        <Badge variant={AUTONOMY[agent.autonomyMode]}>{t(`agent.autonomy.${agent.autonomyMode}`)}</Badge>
      </div>
      <Tabs
        label={t('cockpit.widgets.agentObs.tabsLabel')}
        panelId={panelId}
        tabs={AGENT_OBS_TABS.map(({ id, labelKey, Icon }) => ({
          id,
          label: t(labelKey),
          icon: (width < WORDS_WIDTH || width >= BOTH_WIDTH) && <Icon aria-hidden />,
          hidesLabel: width < WORDS_WIDTH,
        }))}
        current={shown}
        onChange={(next) => setTab({ from: startTab, shown: next })}
        className=""
      />
      <TabPanel id={panelId} current={shown} className="flex min-h-0 flex-1 flex-col pt-3">
        {shown === 'overview' && <OverviewTab agent={agent} showAiCosts={showAiCosts} />}
        {shown === 'memory' && (
          <MemoryTab key={agent.agentId} orgSlug={data.orgSlug} wsSlug={data.wsSlug} agent={agent} />
        )}
        {shown === 'activity' && <ActivityTab agent={agent} data={data} actions={actions} />}
        {shown === 'orders' && <OrdersTab agent={agent} actions={actions} />}
      </TabPanel>
    </>
  )
}

/** One agent in detail: how it does, what it remembers, asks for and does by itself. */
export default function AgentObservabilityWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  // The hooks stand above the early returns, since React needs them called in the same order on
  // each render. Only the big number at the end uses this time.
  const now = useNow('minute')
  const isXs = isXsDensity(useWidgetDensity())
  const { agents } = data.dashboard
  const { onConfigureAgents } = actions
  // Has to be checked first: with an id configured, an empty list would otherwise be reported as a
  // missing agent.
  if (!agents.length)
    return (
      <WidgetEmptyState
        icon={Bot}
        title={t('cockpit.widgets.agentObs.noAgents')}
        hint={t('cockpit.widgets.agentObs.noAgentsHint')}
        action={
          onConfigureAgents && (
            <Button size="sm" variant="secondary" onClick={onConfigureAgents}>
              {t('cockpit.widgets.agentObs.configureAgents')}
            </Button>
          )
        }
      />
    )
  const agent = chosenAgent(agents, config?.['agentId'])
  if (!agent && config?.['agentId'])
    return (
      <WidgetEmptyState
        icon={UserRoundX}
        title={t('cockpit.widgets.agentObs.unavailable')}
        hint={t('cockpit.widgets.agentObs.unavailableHint')}
      />
    )
  // Reached with two or more agents and no id configured; a single agent would have been picked by
  // itself.
  if (!agent)
    return (
      <WidgetEmptyState
        icon={ScanEye}
        title={t('cockpit.widgets.agentObs.pickAgent')}
        hint={t('cockpit.widgets.agentObs.pickAgentHint')}
      />
    )
  if (!isXs) return <AgentDetail agent={agent} data={data} actions={actions} config={config} />
  const { score, band } = agentHealthScore(agent, now)
  return (
    <WidgetBigNumber
      icon={HeartPulse}
      value={score}
      label={agent.name}
      tone={HEALTH_BAND_STYLES[band].tone}
      sub={t(`cockpit.widgets.agentObs.band.${band}`)}
    />
  )
}
