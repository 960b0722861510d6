import { IMPLIED_PERMISSIONS, SENSITIVE_PERMISSIONS, type WorkspacePermission } from '../../../api/permissions.ts'
import { withoutAccents } from '../../../core/slug.ts'

export type Permissions = ReadonlySet<WorkspacePermission>

const LONGEST_SLUG = 60

/** The name by which programs know a role, from the one that people gave it. */
export const normalizeRoleSlug = (name: string) =>
  withoutAccents(name)
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '')
    .slice(0, LONGEST_SLUG)

/** With a permission come all those that it is worth nothing without. */
export function withImpliedPermissions(permission: WorkspacePermission, held: Permissions): Permissions {
  const all = new Set(held)
  const add = (one: WorkspacePermission) => {
    all.add(one)
    for (const needed of IMPLIED_PERMISSIONS[one] ?? []) add(needed)
  }
  add(permission)
  return all
}

/** With a permission go those that name it as needed, and no others: they may have further reasons to be there. */
export function withoutPermission(permission: WorkspacePermission, held: Permissions): Permissions {
  const needsIt = (one: WorkspacePermission) => IMPLIED_PERMISSIONS[one]?.includes(permission) ?? false
  return new Set([...held].filter((one) => one !== permission && !needsIt(one)))
}

export const isSensitive = (permission: WorkspacePermission) => SENSITIVE_PERMISSIONS.includes(permission)

/** Takes a whole group out, or adds whatever of it the person may give. */
export function toggleGroup(group: readonly WorkspacePermission[], held: Permissions, isOwner: boolean): Permissions {
  if (group.every((permission) => held.has(permission)))
    return new Set([...held].filter((permission) => !group.includes(permission)))
  return group
    .filter((permission) => isOwner || !isSensitive(permission))
    .reduce((all, permission) => withImpliedPermissions(permission, all), held)
}
