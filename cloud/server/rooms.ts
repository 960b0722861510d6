import type { WorkspacePermission } from '../../renderer/api/permissions.ts'
import type { Cloud } from './cloud.ts'
import { membershipOf, permissionsOf } from './directory.ts'
import type { RealtimeNamespace } from './realtime.ts'

interface Room {
  /** `workspace` answers `join:workspace` and `leave:workspace`; its rooms are `workspace:<id>`. */
  name: string
  permission: WorkspacePermission
  /** The workspace that the joined id belongs to; the id is the workspace's own when left out. */
  workspaceOf?: (id: string) => string | undefined
  /** Whether somebody who has the right may also join this one room. */
  admits?: (id: string, userId: string) => boolean
}

type Acknowledge = (answer: { ok: boolean; code?: string }) => void

export const may = (cloud: Cloud, userId: string, workspaceId: string | undefined, permission: WorkspacePermission) => {
  const membership = workspaceId && membershipOf(cloud, workspaceId, userId)
  return membership ? permissionsOf(cloud, membership).includes(permission) : false
}

type Action = 'created' | 'updated' | 'deleted'

/** Tells every open cockpit of the workspace to read again: its figures rest on cards, documents and runs too. */
export const tellCockpit = (cloud: Cloud, workspaceId: string, type: string, id: string, action: Action = 'updated') =>
  cloud.realtime.emit('scope', `cockpit:${workspaceId}`, 'cockpit:update', { type, id, action })

/** Where one person alone hears what is said in a room that they have joined. */
export const ownRoom = (room: string, userId: string) => `${room}:${userId}`

/** Lets members of a workspace subscribe to what happens in a room. */
export function offerRoom(cloud: Cloud, namespace: RealtimeNamespace, room: Room) {
  const { name, permission, workspaceOf = (id: string) => id, admits = () => true } = room
  cloud.realtime.onConnection(namespace, (socket, userId) => {
    socket.on(`join:${name}`, async (id: unknown, acknowledge?: Acknowledge) => {
      const ok = typeof id === 'string' && may(cloud, userId, workspaceOf(id), permission) && admits(id, userId)
      const room = `${name}:${String(id)}`
      if (ok) await socket.join([room, ownRoom(room, userId)])
      acknowledge?.(ok ? { ok } : { ok, code: 'AUTHORIZATION_MISSING_PERMISSION' })
    })
    socket.on(`leave:${name}`, async (id: unknown) => {
      const room = `${name}:${String(id)}`
      await Promise.all([socket.leave(room), socket.leave(ownRoom(room, userId))])
    })
  })
}
