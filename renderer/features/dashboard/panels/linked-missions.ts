/*
 * Keeps the panel stack in line with links and cards. A mission named in the address is opened
 * once the dashboard has loaded, and an open mission panel whose mission has a card target is
 * swapped for that card.
 */
import { useEffect, useEffectEvent } from 'react'
import { useLocation } from 'react-router'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import { missionCardTarget } from '../data/card-target.ts'
import type { HomePanels } from './home-panels.ts'

/** Opens the mission that a link names, once; and a mission that is really a card always as that card. */
export function useLinkedMissions({ isLoaded, dashboard, openMission, openCard }: HomePanels) {
  const update = useUpdateSearchParams()
  const { stack, removePanel } = usePanelStack()
  const asked = new URLSearchParams(useLocation().search).get('mission')
  const cardMission = stack.flatMap(({ type, id }) => {
    const mission = type === 'mission' ? dashboard.missions.find((one) => one.id === id) : undefined
    return mission && missionCardTarget(mission) ? [mission] : []
  })[0]

  const followLink = useEffectEvent((id: string) => {
    // Taking the name out of the address keeps the effect from opening it again; replacing the
    // entry keeps the back button from returning to it.
    update((query) => query.delete('mission'), { replace: true })
    openMission(id)
  })
  const openAsCard = useEffectEvent(() => {
    const target = cardMission && missionCardTarget(cardMission)
    if (!target) return
    removePanel(cardMission.id)
    openCard(target)
  })
  useEffect(() => {
    if (isLoaded && asked !== null) followLink(asked)
  }, [isLoaded, asked])
  const cardMissionId = cardMission?.id
  // Depends on the id, so a dashboard that reloads with new objects doesn't trigger it again. Once
  // one panel is swapped, the next such mission comes first and gets its turn.
  useEffect(() => {
    if (cardMissionId) openAsCard()
  }, [cardMissionId])
}
