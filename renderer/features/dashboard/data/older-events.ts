import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import type { CockpitEvent } from '../../../api/pilotage-records.ts'
import { listPilotageEvents } from '../../../api/pilotage.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'

const AT_ONCE = 30

interface Older {
  events: readonly CockpitEvent[]
  hasMore: boolean
}
const NONE: Older = { events: [], hasMore: true }

/** The first list, then whatever the second one has beyond it. */
export function mergeEventsById(first: readonly CockpitEvent[], second: readonly CockpitEvent[]): CockpitEvent[] {
  const known = new Set(first.map(({ id }) => id))
  return [...first, ...second.filter(({ id }) => !known.has(id))]
}

/**
 * What happened lately before what somebody has read back. When so much has happened since that the two no longer meet,
 * what lies between is missing, and people read back anew.
 */
export function joinEvents(recent: readonly CockpitEvent[], read: readonly CockpitEvent[]): readonly CockpitEvent[] {
  const known = new Set(recent.map(({ id }) => id))
  return read.some(({ id }) => known.has(id)) ? mergeEventsById(recent, read) : recent
}

/** By workspace: the panel of the activity and the widgets read on in one list. */
const reading = new Set<string>()

/** What happened lately, and before that as far as somebody has read back. */
export function useEvents(orgSlug: string, wsSlug: string, recent: readonly CockpitEvent[]) {
  const t = useText()
  const { addNotification } = useNotifications()
  const queries = useQueryClient()
  const queryKey = ['cockpit-older-events', orgSlug, wsSlug]
  // Nothing loads by itself: people ask for each page.
  const { data: older } = useQuery({ queryKey, queryFn: () => NONE, initialData: NONE, enabled: false })
  const events = joinEvents(recent, older.events)
  const isRead = events !== recent
  // What leaves the latest ones as others come stays with what was read back.
  const isAhead = isRead && events.length > older.events.length
  useEffect(() => {
    if (isAhead) queries.setQueryData<Older>(queryKey, { ...older, events })
  })
  return {
    events,
    hasMore: !isRead || older.hasMore,
    async loadMore() {
      const last = events.at(-1)
      const name = queryKey.join('/')
      if (!last || reading.has(name)) return
      reading.add(name)
      try {
        const answer = await listPilotageEvents(orgSlug, wsSlug, AT_ONCE, last.id)
        queries.setQueryData<Older>(queryKey, (held = NONE) => ({
          // It may have grown meanwhile.
          events: mergeEventsById(held.events.some(({ id }) => id === last.id) ? held.events : events, answer),
          hasMore: answer.length >= AT_ONCE,
        }))
      } catch (failure) {
        addNotification({
          type: 'error',
          message: safeErrorMessage(failure, t('cockpit.activity.loadMoreFailed')),
        })
      }
      reading.delete(name)
    },
  }
}
