/*
 * Turns the dialog value from the address into the dialog it names: a reason for blocking, the
 * launch of an agent, the briefing or the trash. Since an address can be old or mistyped, the
 * value is first checked against the loaded records, and one that leads nowhere is closed again.
 */
import { useEffect, useEffectEvent } from 'react'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import { LaunchAgentModal } from '../../agents/public.ts'
import { blockedTargetOf } from './dashboard-panel.ts'
import { BlockedReasonModal } from './dialogs/BlockedReasonModal.tsx'
import { BriefingModal } from './dialogs/BriefingModal.tsx'
import { MissionTrashPanel } from './dialogs/MissionTrashPanel.tsx'
import { useInHomePanels } from './home-panels.ts'

/** What the home asks or shows beside its stack of panels, as the address names it. */
export default function HomeDialogs() {
  const { dialog, isLoaded, dashboard, actions, canManage } = useInHomePanels()
  const { stack } = usePanelStack()
  const value = dialog.value ?? ''
  // 'blocked:mission:m1' gives kind 'mission' and id 'm1'; any other shape gives null.
  const blocked = blockedTargetOf(value)
  const top = stack.at(-1)
  // The address of the launch dialog names no mission: it means the one whose panel lies on top of
  // the stack.
  const mission = top?.type === 'mission' ? dashboard.missions.find(({ id }) => id === top.id) : undefined

  // A malformed value such as 'blocked:team:7' is gone at once. A missing record counts only after
  // loading, as until then every id would look deleted and a good link would be closed.
  const isGone =
    (value.startsWith('blocked:') && !blocked) ||
    (isLoaded && value === 'launch-agent' && !mission) ||
    (isLoaded &&
      blocked !== null &&
      !(blocked.kind === 'mission' ? dashboard.missions : dashboard.todos).some(({ id }) => id === blocked.id))
  const close = () => dialog.close(value)
  const leave = useEffectEvent(close)
  // Closing changes state outside this component, so it waits for an effect; the render itself
  // just returns null.
  useEffect(() => {
    if (isGone) leave()
  }, [isGone])
  if (isGone || (!canManage && (blocked || value === 'launch-agent'))) return null

  if (blocked)
    return (
      <BlockedReasonModal
        key={value}
        target={value}
        onClose={close}
        onSubmit={(blockedReason) =>
          (blocked.kind === 'mission' ? actions.changeMission : actions.changeTodo)(blocked.id, {
            status: 'blocked',
            blockedReason,
          })
        }
      />
    )
  if (value === 'launch-agent' && mission)
    return (
      <LaunchAgentModal
        key={mission.id}
        open
        onClose={close}
        agents={dashboard.agents}
        missionObjective={mission.objective}
        onLaunch={(agentId, objective) => actions.launchAgent(mission, agentId, objective)}
      />
    )
  if (value === 'briefing' && isLoaded) return <BriefingModal onClose={close} />
  // Any other value renders nothing, and that includes a briefing or launch that still waits for
  // the dashboard.
  return value === 'trash' && <MissionTrashPanel onClose={close} />
}
