/*
 * Connects a card on screen with its mission object, whose store holds the state of the run. The
 * hook hands each new card record to the mission and gives back the status with the actions that
 * are possible now.
 */
import { useEffect } from 'react'
import type { Card } from '../../../api/cards.ts'
import { useAiTasks } from '../../../contexts/ai-tasks.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useStore } from '../../../core/store.ts'
import type { CardDetail, CardMission, CardProject } from './card-context.ts'
import { cardMissionOf } from './card-missions.ts'

/** The agent's work on a card, and how to start and stop it. */
export function useCardMission(card: Card, { orgSlug, wsSlug }: CardProject, can: CardDetail['can']): CardMission {
  const { registerTask, updateTask } = useAiTasks()
  const { addNotification } = useNotifications()
  const mission = cardMissionOf(card)
  const { status, runId, isStarting } = useStore(mission.state)
  useEffect(() => mission.take(card), [mission, card])

  const around = { orgSlug, wsSlug, registerTask, updateTask, tell: addNotification }
  // Starting needs the permission and an agent among the assignees. Stopping needs the permission
  // and a status, and is withheld while the run is still starting.
  const hasAgent = card.assignees.some(({ isAgent }) => isAgent)
  return {
    status,
    runId: runId ?? card.activeMissionRunId,
    ...(can.runAgents && hasAgent && { run: (options = {}) => mission.run(card, options, around) }),
    ...(can.runAgents && status && !isStarting && { cancel: () => mission.cancel(around) }),
  }
}
