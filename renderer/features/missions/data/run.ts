import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { listAgentMissions, type MissionRun } from '../../../api/missions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { useCardDetail } from '../../cards/public.ts'
import { useFollowedRun } from './followed-run.ts'

const newestFirst = (a: MissionRun, b: MissionRun) =>
  (Date.parse(b.updatedAt || b.createdAt) || 0) - (Date.parse(a.updatedAt || a.createdAt) || 0)

/** The run that the open card shows: the one that goes on, else its last one. It is followed to its end. */
export function useCardRun() {
  const { card, project, mission, can } = useCardDetail()
  const { orgSlug, wsSlug } = project
  // Once a run is over the card names none.
  const [lastId, setLastId] = useState(mission.runId)
  if (mission.runId && mission.runId !== lastId) setLastId(mission.runId)
  const knownId = mission.runId ?? lastId
  const newest = useQuery({
    queryKey: ['card-newest-run', orgSlug, wsSlug, card.id],
    queryFn: async () => {
      const runs = await listAgentMissions(orgSlug, wsSlug)
      return runs.filter(({ cardId }) => cardId === card.id).toSorted(newestFirst)[0]?.id ?? null
    },
    enabled: can.runAgents && !knownId,
  })
  const runId = knownId ?? newest.data ?? null
  const isShown = can.runAgents && runId !== null
  const detail = useFollowedRun(orgSlug, wsSlug, isShown ? runId : null)

  const error = newest.error ?? detail.error
  const fallback = newest.error ? 'aiActivity.error.loadFailed' : 'aiActivity.error.detailFailed'
  return {
    runId: isShown ? runId : null,
    run: detail.run,
    isLoading: (can.runAgents && !knownId && newest.isLoading) || detail.isLoading,
    error: error && safeErrorMessage(error, text(fallback)),
    /** How it stands is read again; the events that are known stay. */
    refresh: detail.refresh,
    reload: () => (newest.error ? newest.refetch() : detail.reload()),
    change: detail.change,
  }
}
