/*
 * Lists, creates, changes, copies and deletes the roles of a workspace. Reading and saving are
 * tied together: listRoles marks a role whose permissions came incomplete, and updateRole looks
 * for that mark before it sends permissions. Both must build the same name for it, such as `role
 * r1`, or the check finds nothing.
 */
import { call, callJson, callList, workspaceApiPath } from './client.ts'
import type { WorkspacePermission } from './permissions.ts'
import { isShortened, noteReading, refuseReadInPart } from './sound-replies.ts'

export interface WorkspaceRole {
  id: string
  name: string
  slug: string
  description: string
  permissions: WorkspacePermission[]
  /** One of owner, admin, member and viewer. */
  isSystem: boolean
  memberCount: number
}

export async function listRoles(org: string, ws: string) {
  const address = workspaceApiPath(org, ws)`/roles`
  const roles = await callList<WorkspaceRole>('GET', address, 'api.roles.fetchError', { lists: ['permissions'] })
  for (const role of roles) {
    // Looking for what is no string isn't enough, since a null may have been dropped from the list
    // before this point. isShortened finds the note of that under this very object, so a copy of
    // the role would have none. ['a', null] cut down to ['a'] still counts as read in part, and a
    // later sound reading takes the mark away.
    const isKnown = role.permissions.every((permission) => typeof permission === 'string')
    noteReading(`role ${role.id}`, !isKnown || isShortened(role, 'permissions'))
  }
  return roles
}

export const createRole = (org: string, ws: string, role: Partial<WorkspaceRole>) =>
  callJson<WorkspaceRole>('POST', workspaceApiPath(org, ws)`/roles`, 'api.roles.createError', { json: role })

export async function updateRole(org: string, ws: string, roleId: string, changes: Partial<WorkspaceRole>) {
  // An empty list is truthy and so is refused too, while a change of name alone goes through. The
  // throw comes before the request, and reaches the caller as a rejection with status 422.
  if (changes.permissions) refuseReadInPart(`role ${roleId}`, 'api.roles.updateError')
  const address = workspaceApiPath(org, ws)`/roles/${roleId}`
  return callJson<WorkspaceRole>('PATCH', address, 'api.roles.updateError', { json: changes })
}

export const deleteRole = (org: string, ws: string, roleId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/roles/${roleId}`, 'api.roles.deleteError')

export const duplicateRole = (org: string, ws: string, roleId: string, name: string) =>
  callJson<WorkspaceRole>('POST', workspaceApiPath(org, ws)`/roles/${roleId}/duplicate`, 'api.roles.duplicateError', {
    json: { name },
  })
