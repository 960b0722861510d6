/*
 * Builds the roles of a workspace from fixed presets and stored rows, and decides which
 * permissions a caller may hand on. Roles are put together anew on each call, with their members
 * counted by slug. assertMayGive starts with assertHolds and adds the rule for owners, so a
 * missing permission is reported first.
 */
import {
  ROLE_PRESET_PERMISSIONS,
  SENSITIVE_PERMISSIONS,
  type WorkspacePermission,
} from '../../renderer/api/permissions.ts'
import type { WorkspaceRole } from '../../renderer/api/roles.ts'
import { Refusal, type WorkspaceCall } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { membershipOf, memberships, roles } from '../server/directory.ts'

/**
 * The keys are slugs: they pick the preset, match roleSlug in memberships and form ids such as
 * "role-admin".
 */
const SYSTEM_ROLES = {
  owner: ['Owner', 'Everything, and the workspace itself.'],
  admin: ['Admin', 'Everything but the AI providers.'],
  member: ['Member', 'Works on projects, documents and conversations.'],
  viewer: ['Viewer', 'Reads, and changes nothing.'],
} as const

/** The roles of a workspace: the four of the system, then its own. */
export function rolesOf(cloud: Cloud, workspaceId: string): WorkspaceRole[] {
  const members = memberships(cloud).filter((row) => row.workspaceId === workspaceId)
  const withCount = (role: Omit<WorkspaceRole, 'memberCount'>) => ({
    ...role,
    memberCount: members.filter(({ roleSlug }) => roleSlug === role.slug).length,
  })
  const system = Object.entries(SYSTEM_ROLES).map(([slug, [name, description]]) => {
    // Copied, so that a caller who changes the list doesn't change the shared preset.
    const permissions = [...ROLE_PRESET_PERMISSIONS[slug as keyof typeof SYSTEM_ROLES]]
    return withCount({ id: `role-${slug}`, name, slug, description, permissions, isSystem: true })
  })
  const own = roles(cloud).filter((row) => row.workspaceId === workspaceId)
  return [...system, ...own.map(({ workspaceId: _, ...role }) => withCount(role))]
}

/**
 * Searches this workspace alone: the id of another workspace's own role finds nothing.
 */
export const roleById = (cloud: Cloud, workspaceId: string, roleId: unknown) =>
  rolesOf(cloud, workspaceId).find(({ id }) => id === roleId)

type Given = readonly WorkspacePermission[]

/** Nobody gives what they do not hold. */
export function assertHolds({ permissions }: WorkspaceCall, given: Given) {
  if (given.some((permission) => !permissions.includes(permission)))
    throw new Refusal(403, 'AUTHORIZATION_DELEGATION_MISSING_PERMISSIONS', 'You do not hold all of these.')
}

/** What people give to others, they hold themselves; the sensitive permissions are for owners to give. */
export function assertMayGive(call: WorkspaceCall, given: Given) {
  assertHolds(call, given)
  // The slug decides, not the permissions: a custom role that holds everything still makes no
  // owner.
  const isOwner = membershipOf(call.cloud, call.workspace.id, call.user.id)?.roleSlug === 'owner'
  if (!isOwner && given.some((permission) => SENSITIVE_PERMISSIONS.includes(permission)))
    throw new Refusal(403, 'AUTHORIZATION_SENSITIVE_PERMISSION_OWNER_REQUIRED', 'Only an owner gives these.')
}
