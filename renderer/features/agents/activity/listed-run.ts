import { useEffect, useEffectEvent, useRef } from 'react'
import type { MissionRun } from '../../../api/missions.ts'
import { useFollowedRun } from '../../missions/public.ts'

interface List {
  /** The events of a run say how it stands before the list does. */
  noteStatus(runId: string, status: MissionRun['status']): void
  refresh(): void
}

/**
 * A run that was opened from a list. What the list knows first, the detail is asked for, and the other way round: after
 * an approval, for instance, the run goes on here.
 */
export function useListedRun(orgSlug: string, wsSlug: string, listed: MissionRun, list: List) {
  const followed = useFollowedRun(orgSlug, wsSlug, listed.id)
  const { run, isLive, refresh } = followed
  const status = run?.status
  const { status: listedStatus, updatedAt } = listed
  const knownAt = useRef(updatedAt)
  const hear = useEffectEvent(() => {
    if (knownAt.current !== updatedAt || (status && status !== listedStatus)) refresh()
    knownAt.current = updatedAt
  })
  useEffect(() => hear(), [listedStatus, updatedAt])
  const tell = useEffectEvent((now: MissionRun['status']) => {
    list.noteStatus(listed.id, now)
    if (isLive) return
    refresh()
    list.refresh()
  })
  const before = useRef(status)
  useEffect(() => {
    if (status && before.current && before.current !== status) tell(status)
    before.current = status
  }, [status])
  return followed
}
