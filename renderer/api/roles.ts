import { call, callJson, callList, inWorkspace } from './client.ts'
import type { WorkspacePermission } from './permissions.ts'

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

export const listRoles = (org: string, ws: string) =>
  callList<WorkspaceRole>('GET', inWorkspace(org, ws)`/roles`, 'api.roles.fetchError', { lists: ['permissions'] })

export const createRole = (org: string, ws: string, role: Partial<WorkspaceRole>) =>
  callJson<WorkspaceRole>('POST', inWorkspace(org, ws)`/roles`, 'api.roles.createError', { json: role })

export const updateRole = (org: string, ws: string, roleId: string, changes: Partial<WorkspaceRole>) =>
  callJson<WorkspaceRole>('PATCH', inWorkspace(org, ws)`/roles/${roleId}`, 'api.roles.updateError', { json: changes })

export const deleteRole = (org: string, ws: string, roleId: string) =>
  call('DELETE', inWorkspace(org, ws)`/roles/${roleId}`, 'api.roles.deleteError')

export const duplicateRole = (org: string, ws: string, roleId: string, name: string) =>
  callJson<WorkspaceRole>('POST', inWorkspace(org, ws)`/roles/${roleId}/duplicate`, 'api.roles.duplicateError', {
    json: { name },
  })
