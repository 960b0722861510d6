/*
 * Turns an insight into a row of buttons for what this person may do about it. The kind of target
 * picks a branch, the dashboard's records and the person's rights decide which of its offers
 * survive, and an AI briefing comes last for those who may use AI. Some offers go straight to the
 * home, to open a mission or an agent or to change a status; the others send an action for this
 * insight and then remove its panel. A suggested action that the insight carries is considered
 * only when it names no target, and its own label is never shown.
 */
import { Bot, CheckCheck, PauseCircle, PlayCircle, Rocket, ShieldCheck, Sparkles, Target, Users } from 'lucide-react'
import type { ReactNode } from 'react'
import type { PilotageAgent, PilotageInsight } from '../../../../api/pilotage-records.ts'
import { usePanelStack } from '../../../../contexts/panel-stack.tsx'
import { useText } from '../../../../core/i18n.ts'
import { useBusyIds } from '../../../../ui/behaviour/useBusyIds.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { quietly } from '../../data/panel-actions.ts'
import { useInHomePanels } from '../home-panels.ts'
import { needsSupervision, sprintFigures } from './facts.ts'

/**
 * Offers that don't go through `act` leave `isBusy` out, which the button reads as false.
 */
interface Offer {
  id: string
  label: string
  icon: ReactNode
  isBusy?: boolean
  run(): void
}

/** What can be done about an insight by this person. The words are ours, whatever wrote the insight. */
function useOffers({ id, targetType, targetId, action }: PilotageInsight): Offer[] {
  const t = useText()
  const home = useInHomePanels()
  const { dashboard, canManage, canUseAi, canManageMembers, actions, openMission, openAgent, setMissionStatus } = home
  const { removePanel } = usePanelStack()
  // Busy marks are kept by action type, so a request to pause an agent puts the spinner on that
  // button and leaves the others usable.
  const { isBusy, during } = useBusyIds()
  /** What was done about it is over: the cloud forgets it, and its panel goes. A second press would find nothing. */
  const act = (type: string, payload: Record<string, unknown>) => ({
    isBusy: isBusy(type),
    run() {
      // A busy button is marked but not disabled, so a second click still arrives here and has to
      // be dropped. The panel is removed in `then`, so a rejected request leaves it open for
      // another try.
      if (!isBusy(type))
        quietly(during(type, () => actions.actOnInsight(id, type, payload)).then(() => removePanel(id)))
    },
  })
  // Conditions stand inline with their offers and may leave false or undefined here; the filter at
  // the end drops those. The order of pushing is the order on screen, and the first survivor
  // becomes the primary button.
  const offers: (Offer | false | undefined)[] = []
  const briefing: Offer | false = canUseAi && {
    id: 'briefing',
    label: t('cockpit.insights.getBriefing'),
    icon: <Sparkles />,
    run: home.getBriefing,
  }
  // The text key doubles as the id, so two offers that open the same mission still have different
  // React keys.
  const open = (missionId: string, key: 'cockpit.insights.openMission' | 'cockpit.insightDetail.deployAgent') => ({
    id: key,
    label: t(key),
    icon: key === 'cockpit.insights.openMission' ? <Target /> : <Rocket />,
    run: () => openMission(missionId),
  })
  const close = (sprintId: string): Offer | false =>
    canManage && {
      id: 'close',
      label: t('cockpit.insightDetail.closeSprint'),
      icon: <CheckCheck />,
      ...act('complete_sprint', { sprintId }),
    }
  // Changing an agent takes both rights: managing the workspace alone is not enough to pause it or
  // to switch its autonomy.
  const mayChange = canManage && canManageMembers
  // An agent that is supervised already gets no offer. The score is not looked at here: the agent
  // branch asks `needsSupervision` first, while an action that the insight brings along does
  // without.
  const supervise = ({ agentId, autonomyMode }: PilotageAgent): Offer | false =>
    mayChange &&
    autonomyMode !== 'supervised' && {
      id: 'supervise',
      label: t('cockpit.insightDetail.switchSupervised'),
      icon: <ShieldCheck />,
      ...act('change_autonomy', { agentId, suggestedMode: 'supervised' }),
    }
  const pause = ({ agentId, status }: PilotageAgent): Offer | false =>
    mayChange &&
    status === 'active' && {
      id: 'pause',
      label: t('cockpit.insightDetail.pauseAgent'),
      icon: <PauseCircle />,
      ...act('pause_agent', { agentId }),
    }
  const figures = sprintFigures(dashboard)
  // Takes unknown because ids from an action's payload are not checked beforehand; a value that
  // matches no agent simply gives undefined, and then no offer.
  const agentOf = (asked: unknown) => dashboard.agents.find(({ agentId }) => agentId === asked)

  if (targetType === 'mission') {
    // A mission that is no longer on the dashboard adds nothing, so at most the briefing is left.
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
    // With three blocked missions the label counts 3, while a press opens the first of them. No
    // right is asked for, since this only opens a mission.
    const blocked = dashboard.missions.filter(({ status }) => status === 'blocked')
    const [first] = blocked
    offers.push(
      first && {
        id: 'blockers',
        label: t('cockpit.insightDetail.resolveBlockers', { count: blocked.length }),
        icon: <Target />,
        run: () => openMission(first.id),
      },
      figures?.isFinished && close(figures.sprint.id),
      canManage && figures?.firstOpen && open(figures.firstOpen.id, 'cockpit.insightDetail.deployAgent'),
    )
  } else if (targetType === 'agent') {
    const agent = agentOf(targetId)
    if (agent)
      offers.push(needsSupervision(agent) && supervise(agent), pause(agent), {
        id: 'configure',
        label: t('cockpit.insightDetail.configureAgent'),
        icon: <Bot />,
        run: () => openAgent(agent.agentId),
      })
  } else if (!targetType && action) {
    // It is about nothing that the home knows, and brings what to do along.
    const { missionId, sprintId, agentId, suggestedMode } = action.payload ?? {}
    const agent = agentOf(agentId)
    // A named mission has to be on the dashboard, or nothing is offered; it is not replaced by
    // another. Only when no mission is named does the first unfinished one of the current sprint
    // step in.
    const mission = missionId ? dashboard.missions.find(({ id: one }) => one === missionId) : figures?.firstOpen
    if (action.type === 'launch_agent')
      offers.push(canManage && mission && open(mission.id, 'cockpit.insightDetail.deployAgent'))
    // The payload's values are untyped, so the sprint id is checked to be a string before it is
    // sent on.
    if (action.type === 'complete_sprint') offers.push(typeof sprintId === 'string' && close(sprintId))
    if (action.type === 'pause_agent') offers.push(agent && pause(agent))
    if (action.type === 'change_autonomy') offers.push(suggestedMode === 'supervised' && agent && supervise(agent))
  }
  // The briefing is added after everything else, so it is the primary button only when no other
  // offer is left.
  return [...offers, briefing].filter((offer) => offer !== false && offer !== undefined)
}

export function InsightActions({ insight }: { insight: PilotageInsight }) {
  const offers = useOffers(insight)
  return (
    <div className="flex flex-wrap gap-1.5">
      {offers.map(({ id, label, icon, isBusy = false, run }, at) => (
        <Button
          key={id}
          size="sm"
          variant={at ? 'secondary' : 'primary'}
          aria-busy={isBusy || undefined}
          className="[&_svg]:size-3.5"
          onClick={() => run()}
        >
          {isBusy ? <Spinner size={14} /> : icon}
          {label}
        </Button>
      ))}
    </div>
  )
}
