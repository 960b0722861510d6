/*
 * Keeps in memory which sockets have a cockpit open and what each one holds, and sends a room the
 * full picture after a change. Heartbeat, lock and unlock all pass through `enter`, which checks
 * the room and renews the person's time; `tell` then drops the silent ones and broadcasts. A lock
 * is part of its holder's entry, so it goes when the entry goes.
 */
import { accounts } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'

interface Present {
  userId: string
  name: string
  seenAt: number
  /**
   * One at most: locking another widget in the same room replaces it.
   */
  lock: { viewId: string; widgetId: string } | null
}
interface Message {
  workspaceId?: unknown
  projectId?: unknown
  viewId?: unknown
  widgetId?: unknown
}

const GONE_AFTER_MS = 30_000

/** Who has a cockpit open, and which widget somebody holds for editing. Whoever joined its room may take part. */
export function followCockpits(cloud: Cloud) {
  /** Each room's people by the socket that speaks for them. */
  const rooms = new Map<string, Map<string, Present>>()

  const tell = (room: string) => {
    const people = rooms.get(room) ?? new Map<string, Present>()
    // No timer does this; it happens whenever the room is told something. Deleting from a Map
    // while looping over it is fine.
    for (const [id, { seenAt }] of people) if (seenAt < Date.now() - GONE_AFTER_MS) people.delete(id)
    const all = [...people.values()]
    cloud.realtime.emit('scope', room, 'cockpit:presence', {
      presence: all.map(({ userId, name }) => ({ userId, name })),
      locks: all.flatMap(({ userId, name, lock }) => (lock ? [{ ...lock, userId, name }] : [])),
    })
  }

  cloud.realtime.onConnection('scope', (socket, userId) => {
    const enter = (message: Message | undefined) => {
      const { projectId, workspaceId } = message ?? {}
      // A project id wins when both ids are given.
      const room = typeof projectId === 'string' ? `cockpit-project:${projectId}` : `cockpit:${String(workspaceId)}`
      if (!socket.rooms.has(room)) return undefined
      const people = rooms.get(room) ?? new Map<string, Present>()
      rooms.set(room, people)
      const name = accounts(cloud).get(userId)?.name ?? ''
      // The old entry is reused, so a heartbeat doesn't lose the lock.
      const me = people.get(socket.id) ?? { userId, name, seenAt: 0, lock: null }
      people.set(socket.id, Object.assign(me, { seenAt: Date.now() }))
      return { room, me }
    }
    socket.on('cockpit:heartbeat', (message?: Message) => {
      const entered = enter(message)
      if (entered) tell(entered.room)
    })
    socket.on('cockpit:lock', (message?: Message) => {
      const entered = enter(message)
      const { viewId, widgetId } = message ?? {}
      if (!entered || typeof viewId !== 'string' || typeof widgetId !== 'string') return
      entered.me.lock = { viewId, widgetId }
      tell(entered.room)
    })
    socket.on('cockpit:unlock', (message?: Message) => {
      const entered = enter(message)
      if (!entered) return
      entered.me.lock = null
      tell(entered.room)
    })
    socket.on('disconnect', () => {
      // `delete` is true just for rooms that knew this socket, so the others hear nothing.
      for (const [room, people] of rooms) if (people.delete(socket.id)) tell(room)
    })
  })
}
