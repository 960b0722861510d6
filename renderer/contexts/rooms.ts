import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { openRooms, type Rooms, type RoomsLink, type RoomsListener, type RoomsState } from '../api/realtime.ts'

/** Hands every event to the functions that are the latest by then. */
export const followListener = (latest: () => RoomsListener, onState: (state: RoomsState) => void): RoomsListener => ({
  get on() {
    return latest().on
  },
  onMissed: (unreadEvent) => latest().onMissed?.(unreadEvent),
  onRefused: (room, code) => latest().onRefused?.(room, code),
  onState(state) {
    onState(state)
    latest().onState?.(state)
  },
})

/**
 * `openRooms` for as long as the component is there and the first room has an id; `state` is null without. The link stays
 * when only the rooms after the first change. Each event reaches the functions of the latest drawing.
 */
export function useRooms(namespace: 'scope' | 'chat', rooms: Rooms, listener: RoomsListener) {
  const [attempt, setAttempt] = useState(0)
  const [told, setTold] = useState<{ by: string; state: RoomsState }>()
  const link = useRef<RoomsLink>(null)
  const latest = useEffectEvent(() => ({ rooms, listener }))

  const [name, id] = Object.entries(rooms)[0] ?? []
  const key = id?.length ? JSON.stringify([namespace, name, id, attempt]) : null
  const others = JSON.stringify(rooms)

  useEffect(() => {
    if (!key) return
    const follower = followListener(
      () => latest().listener,
      (state) => setTold({ by: key, state }),
    )
    const opened = openRooms(namespace, latest().rooms, follower)
    link.current = opened
    return () => {
      link.current = null
      opened.close()
    }
  }, [namespace, key])
  useEffect(() => link.current?.enter(latest().rooms), [others])

  return {
    state: !key ? null : told?.by === key ? told.state : 'connecting',
    isIn: (room: string, of: string) => link.current?.isIn(room, of) ?? false,
    /** What is said without a connection is lost. */
    send: (event: string, payload: unknown) => link.current?.send(event, payload),
    /** Begins anew with another link. */
    retry: () => setAttempt((before) => before + 1),
  }
}
