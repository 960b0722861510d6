import { useEffect, useEffectEvent, useState } from 'react'
import { openRooms, type RoomsLink, type RoomsListener, type RoomsState } from '../api/realtime.ts'
import { followListener } from './rooms.ts'

interface Shared {
  link: RoomsLink
  state: RoomsState
  listeners: Set<RoomsListener>
  /** The open conversation of each panel and widget. */
  rooms: Map<object, string>
}

/** One link for each workspace, whoever listens. */
const shared = new Map<string, Shared>()

const roomsOf = (workspaceId: string, { rooms }: Pick<Shared, 'rooms'>) => ({
  'workspace-chat': workspaceId,
  conversation: [...new Set(rooms.values())],
})

function open(workspaceId: string): Shared {
  const listeners = new Set<RoomsListener>()
  const rooms: Shared['rooms'] = new Map()
  const tell = (how: (listener: RoomsListener) => void) => {
    for (const listener of Array.from(listeners)) how(listener)
  }
  const found: Shared = {
    listeners,
    rooms,
    state: 'connecting',
    link: openRooms('chat', roomsOf(workspaceId, { rooms }), {
      on: new Proxy<Record<string, (payload: never) => void>>(
        {},
        {
          // What nobody listens to need not be readable.
          get: (_, event: string) =>
            [...listeners].some(({ on }) => on?.[event])
              ? (payload: never) => tell((listener) => listener.on?.[event]?.(payload))
              : undefined,
        },
      ),
      onMissed: (unreadEvent) => tell((listener) => listener.onMissed?.(unreadEvent)),
      onRefused: (room, code) => tell((listener) => listener.onRefused?.(room, code)),
      onState(state) {
        found.state = state
        tell((listener) => listener.onState?.(state))
      },
    }),
  }
  shared.set(workspaceId, found)
  return found
}

/**
 * Hears what happens in the chat of a workspace. The panel, the widgets and the frame share one link, which closes with
 * the last of them; each event reaches the functions of the latest drawing. `state` is null without a workspace.
 */
export function useChatRealtime(
  workspaceId: string | null | undefined,
  conversationId: string,
  listener: RoomsListener,
) {
  const [told, setTold] = useState<{ by: string; state: RoomsState }>()
  const latest = useEffectEvent(() => listener)
  const [seat] = useState(() => ({}))
  const [attempt, setAttempt] = useState(0)

  useEffect(() => {
    if (!workspaceId) return
    const joined = shared.get(workspaceId) ?? open(workspaceId)
    const own = followListener(
      () => latest(),
      (state) => setTold({ by: workspaceId, state }),
    )
    joined.listeners.add(own)
    own.onState?.(joined.state)
    return () => {
      joined.listeners.delete(own)
      if (joined.listeners.size) return
      joined.link.close()
      if (shared.get(workspaceId) === joined) shared.delete(workspaceId)
    }
  }, [workspaceId, attempt])

  useEffect(() => {
    const joined = shared.get(workspaceId ?? '')
    if (!workspaceId || !joined || !conversationId) return
    joined.rooms.set(seat, conversationId)
    joined.link.enter(roomsOf(workspaceId, joined))
    return () => {
      joined.rooms.delete(seat)
      joined.link.enter(roomsOf(workspaceId, joined))
    }
  }, [workspaceId, conversationId, seat, attempt])

  return {
    state: !workspaceId ? null : told?.by === workspaceId ? told.state : ('connecting' as const),
    /** Tells the others of the open conversation; lost while it is not joined. */
    send(event: string, payload: { conversationId: string }) {
      const link = shared.get(workspaceId ?? '')?.link
      if (link?.isIn('conversation', payload.conversationId)) link.send(event, payload)
    },
    /** Joins anew what was refused. */
    retry() {
      const joined = shared.get(workspaceId ?? '')
      if (!workspaceId || !joined) return
      joined.link.enter({})
      joined.link.enter(roomsOf(workspaceId, joined))
      setAttempt((before) => before + 1)
    },
  }
}
