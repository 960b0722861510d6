import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { getAgentMissionDetail, type MissionEvent, type MissionRun } from '../../../api/missions.ts'
import { reconnectMissionProgress } from '../../../api/progress-streams.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { takeEvents } from '../logic/followed-run.ts'
import { isLiveMission } from '../logic/run-status.ts'

/** Events that come together are drawn together. */
const DRAWN_EVERY_MS = 100

/** Outside of the hook, whose compiler can't read such a loop. */
async function takeEach<Item>(items: AsyncIterable<Item>, signal: AbortSignal, take: (item: Item) => void) {
  for await (const item of items) {
    if (signal.aborted) return
    take(item)
  }
}

/** One run with all that it tells. While it waits for its turn or works, its events are followed. */
export function useFollowedRun(orgSlug: string, wsSlug: string, runId: string | null) {
  const queryKey = ['mission-run', orgSlug, wsSlug, runId]
  const detail = useQuery({
    queryKey,
    queryFn: () => getAgentMissionDetail(orgSlug, wsSlug, runId!),
    enabled: runId !== null,
  })
  const list = useLiveList<MissionRun>(queryKey)
  const run = (runId !== null && detail.data) || null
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
      await takeEach(reconnectMissionProgress(orgSlug, wsSlug, id, first, signal), signal, (event) => {
        waiting.push({
          createdAt: new Date().toISOString(),
          ...(event as { event: string; data: MissionEvent['data'] }),
        })
        next++
        timer ??= setTimeout(() => {
          timer = undefined
          draw()
        }, DRAWN_EVERY_MS)
      })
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

  return {
    run,
    isLive,
    isLoading: detail.isLoading,
    error: detail.error,
    refresh: list.refresh,
    reload: detail.refetch,
    change: list.change,
  }
}
