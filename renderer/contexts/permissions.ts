import type { WorkspacePermission } from '../api/permissions.ts'
import { text, textFor } from '../core/i18n.ts'
import { useOptionalOrgWorkspace, useOrgWorkspace } from './org-workspace.tsx'

/** What the person may do in the current workspace. It only decides what shows: the cloud checks every call. */
export function usePermissions() {
  const { currentWorkspace } = useOrgWorkspace()
  const permissions = currentWorkspace?.myPermissions ?? []
  const can = (permission: WorkspacePermission) => permissions.includes(permission)
  return {
    permissions,
    roleSlug: currentWorkspace?.myRoleSlug,
    isOwner: currentWorkspace?.myRoleSlug === 'owner',
    can,
    canAny: (...wanted: WorkspacePermission[]) => wanted.some(can),
    canAll: (...wanted: WorkspacePermission[]) => wanted.every(can),
  }
}

/** For controls that also stand outside a workspace: what is not known yet is not held back. */
export function useOptionalPermissions() {
  const permissions = useOptionalOrgWorkspace()?.currentWorkspace?.myPermissions
  return { can: (permission: WorkspacePermission) => permissions?.includes(permission) ?? true }
}

const BUILT_IN_ROLES = ['owner', 'admin', 'member', 'viewer']

/** What a role is called: a built-in one by the program, any other by the people who made it. */
export function roleLabel(roleSlug?: string | null, customName?: string | null): string {
  if (roleSlug && BUILT_IN_ROLES.includes(roleSlug)) return textFor(`team.members.role.${roleSlug}`, roleSlug)
  return customName || roleSlug || text('team.members.role.member')
}
