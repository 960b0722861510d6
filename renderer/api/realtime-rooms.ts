import type { Socket } from 'socket.io-client'
import type { Rooms, RoomsState } from './realtime.ts'

const ANSWER_WITHIN_MS = 5000

interface Told {
  onState(state: RoomsState): void
  onMissed(): void
  onRefused(room: string, code: string): void
}

/**
 * Keeps a link in its rooms. They are joined one after the other; a refusal keeps the link out of those after it until
 * the next connection, or until it is sent into others.
 */
export function keepRooms(socket: Socket, first: Rooms, { onState, onMissed, onRefused }: Told) {
  let wanted: Rooms = {}
  /** What has become of each room that was asked for over this connection. */
  let rooms = new Map<string, 'joining' | 'joined' | 'refused'>()
  let hasNews = false

  const idsOf = (ids: Rooms[string]) => (typeof ids === 'string' ? [ids] : (ids ?? [])).filter(Boolean)
  const roomsOf = (all: Rooms) =>
    Object.entries(all).flatMap(([name, ids]) => idsOf(ids).map((id) => [name, id] as const))
  const isWanted = (name: string, id: string) => idsOf(wanted[name]).includes(id)

  function join(name: string, id: string) {
    const connection = rooms
    const room = `${name}:${id}`
    rooms.set(room, 'joining')
    const refuse = (code: string) => {
      rooms.set(room, 'refused')
      onState('refused')
      onRefused(name, code)
    }
    const timer = setTimeout(() => {
      if (connection !== rooms || rooms.get(room) !== 'joining') return
      if (isWanted(name, id)) refuse('timeout')
      else rooms.delete(room)
    }, ANSWER_WITHIN_MS)
    socket.emit(`join:${name}`, id, (answer?: { ok?: unknown; code?: string }) => {
      clearTimeout(timer)
      if (connection !== rooms) return
      if (answer?.ok !== true) {
        if (isWanted(name, id)) refuse(answer?.code ?? 'forbidden')
        else rooms.delete(room)
      } else if (isWanted(name, id)) {
        rooms.set(room, 'joined')
        hasNews = true
        proceed()
      } else {
        // Only now does the service have something to leave; whoever came back meanwhile stays.
        rooms.delete(room)
        socket.emit(`leave:${name}`, id)
      }
    })
  }

  function proceed() {
    const states = roomsOf(wanted).map(([name, id]) => {
      const state = rooms.get(`${name}:${id}`)
      return { name, id, state }
    })
    const next = states.find(({ state }) => state === undefined || state === 'joining')
    if (next) {
      if (!next.state) join(next.name, next.id)
      return
    }
    if (!hasNews && states.some(({ state }) => state === 'refused')) return
    onState('joined')
    if (hasNews) onMissed()
    hasNews = false
  }

  function enter(next: Rooms) {
    const before = wanted
    wanted = next
    if (!socket.connected) return
    for (const [name, id] of roomsOf(before).reverse()) {
      const room = `${name}:${id}`
      if (isWanted(name, id) || rooms.get(room) === 'joining') continue
      if (rooms.get(room) === 'joined') socket.emit(`leave:${name}`, id)
      rooms.delete(room)
    }
    proceed()
  }

  socket.on('connect', () => {
    rooms = new Map()
    hasNews = true
    proceed()
  })
  socket.on('disconnect', () => {
    rooms = new Map()
    onState('connecting')
  })
  socket.on('connect_error', () => onState('unreachable'))
  enter(first)
  return { enter, isIn: (name: string, id: string) => isWanted(name, id) && rooms.get(`${name}:${id}`) === 'joined' }
}
