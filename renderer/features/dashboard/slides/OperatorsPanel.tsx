/*
 * Lists the agents of a workspace with their state, autonomy, current mission and reliability,
 * under a line of totals. The panel derives those totals from the agents on each render and hands
 * the rows to a List inside SlideList, which gives it a bounded height. It fetches and changes
 * nothing itself: opening a row and adding an agent go to the caller, and the team link leads to
 * another page.
 */
import { Bot, Plus } from 'lucide-react'
import type { PilotageAgent } from '../../../api/pilotage-records.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { formatPercent } from '../../../ui/format/number-format.ts'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { Entry } from '../../../ui/rows/Entry.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { agentFleetStatus } from '../../cockpit/public.ts'
import { SlideFacts, SlideList } from './SlideList.tsx'

/**
 * Text key and colour for each state that agentFleetStatus can return. A state without an entry
 * would make OperatorRow fail when it takes the pair apart. With "as const" the entries stay pairs
 * of literal strings rather than arrays of any string.
 */
const STATES = {
  active: ['dashboard.hz.statusActive', 'text-emerald'],
  idle: ['dashboard.hz.statusIdle', 'text-muted'],
  blocked: ['dashboard.hz.statusBlocked', 'text-rose'],
} as const

function OperatorRow({ agent }: { agent: PilotageAgent }) {
  const t = useText()
  const { name, autonomyMode, currentMission, stats } = agent
  const [word, look] = STATES[agentFleetStatus(agent)]
  // The objective wins over the card's title. Only null or undefined falls through to the title:
  // an empty objective is kept, and then no mission is shown.
  const mission = currentMission?.cockpitMissionObjective ?? currentMission?.cardTitle
  return (
    <Entry
      icon={<UserAvatar name={name} isAgent size="lg" />}
      title={name}
      detail={
        <>
          <span className={look}>{t(word)}</span>
          {` · ${t(`agent.autonomy.${autonomyMode}`)}${mission ? ` · ${mission}` : ''}`}
        </>
      }
      time={formatPercent(stats.reliabilityScore)}
    />
  )
}

interface Props {
  agents: readonly PilotageAgent[]
  wsBase: string
  onSelectAgent(agent: PilotageAgent): void
  /**
   * Undefined leaves out the button, for callers that can't offer adding.
   */
  onAddAgent: (() => void) | undefined
}

/** Every agent of the workspace, and what it is doing. */
export function OperatorsPanel({ agents, wsBase, onSelectAgent, onAddAgent }: Props) {
  const t = useText()
  // Counts isCurrentlyRunning, not the state that the rows show through agentFleetStatus.
  const atWork = agents.filter(({ isCurrentlyRunning }) => isCurrentlyRunning).length
  // A plain average in which each agent weighs the same. Without agents it is 0 / 0, so NaN, which
  // is why the badge is drawn only when there are some. Scores of 90 and 85 give 87.5, shown
  // rounded as 88.
  const mean = agents.reduce((sum, { stats }) => sum + stats.reliabilityScore, 0) / agents.length
  // Rows are identified by configId, not agentId. The workspace's base is part of the list's
  // place, so that two workspaces don't share one.
  return (
    <div className="grid gap-3">
      <SlideFacts>
        <span>{t('dashboard.hz.agentCount', { count: agents.length })}</span>
        {atWork > 0 && <span className="text-emerald">{t('dashboard.hz.atWorkCount', { count: atWork })}</span>}
        {agents.length > 0 && (
          <Badge variant="success" className="ml-auto">
            {t('dashboard.hz.reliability', { value: formatPercent(Math.round(mean)) })}
          </Badge>
        )}
      </SlideFacts>
      {agents.length === 0 ? (
        <PaneEmpty icon={<Bot aria-hidden />} title={t('dashboard.hz.noAgents')} />
      ) : (
        <SlideList>
          <List
            label={t('dashboard.hz.agentFleet')}
            rows={agents.map((agent) => ({ id: agent.configId, agent }))}
            nameOf={({ agent }) => agent.name}
            rowHeight={52}
            place={`home agents ${wsBase}`}
            onOpen={({ agent }) => onSelectAgent(agent)}
          >
            {({ agent }) => <OperatorRow agent={agent} />}
          </List>
        </SlideList>
      )}
      <div className="flex flex-wrap gap-2">
        {onAddAgent && (
          <Button variant="secondary" onClick={onAddAgent}>
            <Plus size={14} aria-hidden />
            {t('dashboard.hz.addAgent')}
          </Button>
        )}
        <ButtonLink variant="ghost" to={`${wsBase}/team`}>
          {t('dashboard.hz.wholeTeam')}
        </ButtonLink>
      </div>
    </div>
  )
}
