import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { CockpitViewEvent } from '../../../api/cockpit-views.ts'
import type { CockpitEvent } from '../../../api/pilotage-records.ts'
import { useOptionalOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { useRooms } from '../../../contexts/rooms.ts'
import { useSupportAccess } from '../../../contexts/support-access.tsx'
import { isSame } from '../../../core/is-same.ts'

const HEARTBEAT_MS = 10_000

interface Person {
  userId: string
  name: string
}
interface WidgetLock extends Person {
  viewId: string
  widgetId: string
}
interface CockpitPresence {
  presence: readonly Person[]
  locks: readonly WidgetLock[]
}

const NOBODY: CockpitPresence = { presence: [], locks: [] }
const presenceOf = ({ presence, locks }: Partial<CockpitPresence>): CockpitPresence =>
  Array.isArray(presence) && Array.isArray(locks)
    ? { presence: presence.filter(Boolean), locks: locks.filter(Boolean) }
    : NOBODY

interface Listener {
  /**
   * Something that a dashboard's figures may rest on has changed: a record of this kind, or anything at all while there
   * was no connection.
   */
  onActivity?(kind?: string): void
  /** A view has changed, or any of them while there was no connection. */
  onView(event?: CockpitViewEvent): void
}

export interface CockpitRoom extends CockpitPresence {
  hasTrouble: boolean
  /** Tells the others which widget is in hand. It informs, it never refuses anything. */
  acquireLock(viewId: string, widgetId: string): void
  releaseLock(): void
}

/** Who has the cockpit of a workspace or project open, and the news of it. */
export function useCockpitRoom(projectId: string | null, { onActivity, onView }: Listener): CockpitRoom {
  const workspaceId = useOptionalOrgWorkspace()?.currentWorkspace?.id
  const support = useSupportAccess()?.currentSupportAccess
  /** Somebody who helps from outside looks on unseen. */
  const isSeen = !support || support.workspace.id !== workspaceId
  const [known, setKnown] = useState({ of: '', ...NOBODY })
  const held = useRef<{ viewId: string; widgetId: string }>(null)

  const id = projectId ?? workspaceId
  const scope = projectId ? { projectId } : { workspaceId }
  const { state, send } = useRooms('scope', projectId ? { 'cockpit-project': projectId } : { cockpit: workspaceId }, {
    on: {
      'cockpit:presence'(payload: Partial<CockpitPresence>) {
        const next = { of: id ?? '', ...presenceOf(payload) }
        // It comes with every heartbeat of everybody.
        setKnown((before) => (isSame(before, next) ? before : next))
      },
      'cockpit:event': (event: Partial<CockpitEvent>) => onActivity?.(event.targetType),
      'cockpit:update': (news: { type?: string }) => onActivity?.(news.type),
      'cockpit:batch-update'({ type, ids }: { type?: string; ids?: unknown[] }) {
        if (ids?.length) onActivity?.(type)
      },
      'cockpit:view': onView,
    },
    onMissed() {
      onActivity?.()
      onView()
      if (!isSeen) return
      send('cockpit:heartbeat', scope)
      if (held.current) send('cockpit:lock', { ...scope, ...held.current })
    },
  })

  const isJoined = state === 'joined'
  const beat = useEffectEvent(() => send('cockpit:heartbeat', scope))
  useEffect(() => {
    if (!isJoined || !isSeen) return
    const beating = setInterval(() => beat(), HEARTBEAT_MS)
    return () => clearInterval(beating)
  }, [isJoined, isSeen])

  const { presence, locks } = isSeen && known.of === id ? known : NOBODY
  return {
    presence,
    locks,
    hasTrouble: isSeen && (state === 'unreachable' || state === 'refused'),
    acquireLock(viewId, widgetId) {
      held.current = { viewId, widgetId }
      if (isSeen) send('cockpit:lock', { ...scope, viewId, widgetId })
    },
    releaseLock() {
      held.current = null
      if (isSeen) send('cockpit:unlock', scope)
    },
  }
}
