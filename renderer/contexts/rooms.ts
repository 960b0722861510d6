import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { openRooms, type Rooms, type RoomsLink, type RoomsListener, type RoomsState } from '../api/realtime.ts'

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
    const opened = openRooms(namespace, latest().rooms, {
      get on() {
        return latest().listener.on
      },
      onMissed: () => latest().listener.onMissed?.(),
      onRefused: (room, code) => latest().listener.onRefused?.(room, code),
      onState(state) {
        setTold({ by: key, state })
        latest().listener.onState?.(state)
      },
    })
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
