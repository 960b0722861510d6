import { Bot, CheckCheck, PauseCircle, PlayCircle, Rocket, ShieldCheck, Sparkles, Target, Users } from 'lucide-react'
import type { ReactNode } from 'react'
import type { PilotageInsight } from '../../../../api/pilotage.ts'
import { usePanelStack } from '../../../../contexts/panel-stack.tsx'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { quietly } from '../../data/panel-actions.ts'
import { useInHomePanels } from '../home-panels.ts'
import { needsSupervision, sprintFigures } from './facts.ts'

interface Offer {
  id: string
  label: string
  icon: ReactNode
  run(): void
}

/** What can be done about an insight by this person. The words are ours, whatever wrote the insight. */
function useOffers({ id, targetType, targetId, action }: PilotageInsight): Offer[] {
  const t = useText()
  const home = useInHomePanels()
  const { dashboard, canManage, canUseAi, canManageMembers, actions, openMission, openAgent, setMissionStatus } = home
  const { removePanel } = usePanelStack()
  /** What was done about it is over: the cloud forgets it, and its panel goes. */
  const act = (type: string, payload: Record<string, unknown>) =>
    quietly(actions.actOnInsight(id, type, payload).then(() => removePanel(id)))
  const offers: (Offer | false | undefined)[] = []
  const briefing: Offer | false = canUseAi && {
    id: 'briefing',
    label: t('cockpit.insights.getBriefing'),
    icon: <Sparkles />,
    run: home.getBriefing,
  }
  const open = (missionId: string, key: 'cockpit.insights.openMission' | 'cockpit.insightDetail.deployAgent') => ({
    id: key,
    label: t(key),
    icon: key === 'cockpit.insights.openMission' ? <Target /> : <Rocket />,
    run: () => openMission(missionId),
  })

  if (targetType === 'mission') {
    const mission = dashboard.missions.find((one) => one.id === targetId)
    if (mission)
      offers.push(
        canManage &&
          mission.status === 'blocked' && {
            id: 'unblock',
            label: t('cockpit.insightDetail.unblock'),
            icon: <PlayCircle />,
            run: () => setMissionStatus(mission.id, 'in_progress'),
          },
        open(mission.id, 'cockpit.insights.openMission'),
        canManage && open(mission.id, 'cockpit.insightDetail.deployAgent'),
        canManage &&
          mission.assignees.length === 0 && {
            id: 'team',
            label: t('cockpit.insightDetail.assignTeam'),
            icon: <Users />,
            run: () => openMission(mission.id),
          },
      )
  } else if (targetType === 'sprint') {
    const figures = sprintFigures(dashboard)
    const blocked = dashboard.missions.filter(({ status }) => status === 'blocked')
    const [first] = blocked
    offers.push(
      first && {
        id: 'blockers',
        label: t('cockpit.insightDetail.resolveBlockers', { count: blocked.length }),
        icon: <Target />,
        run: () => openMission(first.id),
      },
      canManage &&
        figures?.isFinished && {
          id: 'close',
          label: t('cockpit.insightDetail.closeSprint'),
          icon: <CheckCheck />,
          run: () => act('complete_sprint', { sprintId: figures.sprint.id }),
        },
      canManage && figures?.firstOpen && open(figures.firstOpen.id, 'cockpit.insightDetail.deployAgent'),
    )
  } else if (targetType === 'agent') {
    const agent = dashboard.agents.find(({ agentId }) => agentId === targetId)
    const mayChange = canManage && canManageMembers
    if (agent)
      offers.push(
        mayChange &&
          needsSupervision(agent) && {
            id: 'supervise',
            label: t('cockpit.insightDetail.switchSupervised'),
            icon: <ShieldCheck />,
            run: () => act('change_autonomy', { agentId: agent.agentId, suggestedMode: 'supervised' }),
          },
        mayChange &&
          agent.status === 'active' && {
            id: 'pause',
            label: t('cockpit.insightDetail.pauseAgent'),
            icon: <PauseCircle />,
            run: () => act('pause_agent', { agentId: agent.agentId }),
          },
        {
          id: 'configure',
          label: t('cockpit.insightDetail.configureAgent'),
          icon: <Bot />,
          run: () => openAgent(agent.agentId),
        },
      )
  } else if (action?.type === 'launch_agent' && typeof action.payload['missionId'] === 'string')
    offers.push(canManage && open(action.payload['missionId'], 'cockpit.insightDetail.deployAgent'))
  return [...offers, briefing].filter((offer) => offer !== false && offer !== undefined)
}

export function InsightActions({ insight }: { insight: PilotageInsight }) {
  const offers = useOffers(insight)
  return (
    <div className="flex flex-wrap gap-1.5">
      {offers.map(({ id, label, icon, run }, at) => (
        <Button key={id} size="sm" variant={at ? 'secondary' : 'primary'} className="[&_svg]:size-3.5" onClick={run}>
          {icon}
          {label}
        </Button>
      ))}
    </div>
  )
}
