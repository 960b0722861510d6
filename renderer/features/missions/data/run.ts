import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { getAgentMissionDetail, listAgentMissions, type MissionEvent, type MissionRun } from '../../../api/missions.ts'
import { reconnectMissionProgress } from '../../../api/progress-streams.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { useCardDetail } from '../../cards/public.ts'
import { takeEvents } from '../logic/followed-run.ts'
import { isLiveMission } from '../logic/run-status.ts'

/** Events that come together are drawn together. */
const DRAWN_EVERY_MS = 100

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
  const queryKey = ['mission-run', orgSlug, wsSlug, runId]
  const detail = useQuery({
    queryKey,
    queryFn: () => getAgentMissionDetail(orgSlug, wsSlug, runId!),
    enabled: isShown,
  })
  const list = useLiveList<MissionRun>(queryKey)
  const run = (isShown && detail.data) || null
  const isLive = isLiveMission(run?.status)

  const follow = useEffectEvent(async (id: string, { signal }: AbortController) => {
    const first = run?.progress?.length ?? 0
    let next = first
    let waiting: MissionEvent[] = []
    const draw = () => {
      const [events, at] = [waiting, next - waiting.length]
      waiting = []
      if (events.length && !signal.aborted) list.change((now) => takeEvents(now, at, events), { isWhole: true })
    }
    let timer: ReturnType<typeof setTimeout> | undefined
    try {
      for await (const event of reconnectMissionProgress(orgSlug, wsSlug, id, first, signal)) {
        if (signal.aborted) return
        waiting.push({
          createdAt: new Date().toISOString(),
          ...(event as { event: string; data: MissionEvent['data'] }),
        })
        next++
        timer ??= setTimeout(() => {
          timer = undefined
          draw()
        }, DRAWN_EVERY_MS)
      }
    } catch {
      // The run may not be read any more: what is known stays.
    }
    clearTimeout(timer)
    draw()
  })
  useEffect(() => {
    if (!isLive || !runId) return
    const following = new AbortController()
    void follow(runId, following)
    return () => following.abort()
  }, [isLive, runId, orgSlug, wsSlug])

  const error = newest.error ?? detail.error
  const fallback = newest.error ? 'aiActivity.error.loadFailed' : 'aiActivity.error.detailFailed'
  return {
    runId: isShown ? runId : null,
    run,
    isLoading: (can.runAgents && !knownId && newest.isLoading) || (isShown && detail.isLoading),
    error: error && safeErrorMessage(error, text(fallback)),
    /** How it stands is read again; the events that are known stay. */
    refresh: list.refresh,
    reload: () => (newest.error ? newest.refetch() : detail.refetch()),
    change: list.change,
  }
}
