/*
 * Lists, adds, changes, removes and copies the roles of a workspace. Permissions that a request
 * brings in pass through permissionsIn, which checks that they exist and that the caller may give
 * them. Changing and deleting start with ownRole, which keeps system roles out, while copying
 * accepts them as a source. Adding and copying both end in addRole, which settles the slug.
 */
import { PERMISSION_GROUPS, type WorkspacePermission } from '../../renderer/api/permissions.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { memberships, roles, type RoleRow } from '../server/directory.ts'
import { textOf } from '../server/input.ts'
import { freeSlug } from '../people/new-workspace.ts'
import { assertMayGive, roleById, rolesOf } from '../people/roles.ts'

const MANAGE = 'workspace.manage_roles'
const ALL: readonly string[] = Object.values(PERMISSION_GROUPS).flat()

/** The permissions that a role is to have. Only what is new in it is given by the caller. */
function permissionsIn(call: WorkspaceCall, before: readonly WorkspacePermission[] = []): WorkspacePermission[] {
  const asked = call.body['permissions']
  // One unknown name refuses the whole list. An empty list passes and leaves a role without
  // permissions.
  if (!Array.isArray(asked) || asked.some((permission) => !ALL.includes(permission as string)))
    throw new Refusal(400, 'AUTHORIZATION_INVALID_PERMISSIONS', 'These are no permissions.')
  const wanted = asked as WorkspacePermission[]
  // With A and B before and A and C asked for, only C is checked. The caller can thus edit a role
  // holding permissions they could not give themselves, and dropping B needs no check here.
  const added = wanted.filter((permission) => !before.includes(permission))
  assertMayGive(call, added)
  return wanted
}

function ownRole({ cloud, workspace, params }: WorkspaceCall, systemCode: string): RoleRow {
  const role = roleById(cloud, workspace.id, params['roleId'])
  if (!role) throw new Refusal(404, 'AUTHORIZATION_ROLE_NOT_FOUND', 'There is no such role.')
  if (role.isSystem) throw new Refusal(403, systemCode, 'This role belongs to the system.')
  // The lookup by roleById comes first because it can also find system roles, which need their own
  // refusal. What is left after that is taken from the table as a stored row.
  return roles(cloud).get(role.id)!
}

const read = ({ cloud, workspace }: WorkspaceCall, id: string) => roleById(cloud, workspace.id, id)

function addRole(call: WorkspaceCall, role: Pick<RoleRow, 'name' | 'description' | 'permissions'>, slug = '') {
  const { cloud, workspace } = call
  const taken = new Set(rolesOf(cloud, workspace.id).map((known) => known.slug))
  // A slug that was asked for is refused when taken. Without one, freeSlug derives it from the
  // name and is told which slugs are taken.
  if (taken.has(slug)) throw new Refusal(409, 'AUTHORIZATION_ROLE_SLUG_ALREADY_EXISTS', 'This slug is taken.')
  const free = slug || freeSlug(role.name, (asked) => taken.has(asked))
  return read(call, roles(cloud).add({ ...role, workspaceId: workspace.id, slug: free, isSystem: false }).id)
}

const routes: Routes = (api) => {
  api.workspace.get('/roles', 'workspace.read', ({ cloud, workspace }) => rolesOf(cloud, workspace.id))
  api.workspace.post('/roles', MANAGE, (call) => {
    const { body } = call
    const role = {
      name: requiredText(body, 'name'),
      description: textOf(body['description']),
      permissions: permissionsIn(call),
    }
    return addRole(call, role, textOf(body['slug']))
  })
  api.workspace.patch('/roles/:roleId', MANAGE, (call) => {
    const { cloud, body } = call
    const { id, permissions } = ownRole(call, 'AUTHORIZATION_SYSTEM_ROLE_UPDATE_FORBIDDEN')
    // Only fields present in the body are written, so an empty description can still replace the
    // old one. The slug is not touched: memberships refer to a role by its slug, and so they
    // survive a new name.
    roles(cloud).change(id, {
      ...(body['name'] !== undefined && { name: requiredText(body, 'name') }),
      ...(body['description'] !== undefined && { description: textOf(body['description']) }),
      ...(body['permissions'] !== undefined && { permissions: permissionsIn(call, permissions) }),
    })
    return read(call, id)
  })
  api.workspace.delete('/roles/:roleId', MANAGE, (call) => {
    const { cloud, workspace } = call
    const role = ownRole(call, 'AUTHORIZATION_SYSTEM_ROLE_DELETE_FORBIDDEN')
    // Members hold the slug and not the role's id, so the search goes by slug, within this
    // workspace.
    if (memberships(cloud).find((row) => row.workspaceId === workspace.id && row.roleSlug === role.slug))
      throw new Refusal(409, 'AUTHORIZATION_ROLE_IN_USE', 'Members still have this role.')
    roles(cloud).remove(role.id)
  })
  api.workspace.post('/roles/:roleId/duplicate', MANAGE, (call) => {
    const role = roleById(call.cloud, call.workspace.id, call.params['roleId'])
    if (!role) throw new Refusal(404, 'AUTHORIZATION_ROLE_NOT_FOUND', 'There is no such role.')
    const { description } = role
    // Passes no earlier permissions, so all those of the source count as new and the caller must
    // be allowed to give each one. Otherwise copying a strong role would be a way around that
    // check.
    const permissions = permissionsIn({ ...call, body: { permissions: role.permissions } })
    return addRole(call, { name: requiredText(call.body, 'name'), description, permissions })
  })
}
export default routes
