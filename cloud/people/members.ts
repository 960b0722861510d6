import { normalizeWorkspaceUiPreferences } from '../../renderer/api/workspace-preferences.ts'
import type { Workspace, WorkspaceMember, WorkspaceRoleName } from '../../renderer/api/workspaces.ts'
import { accounts, type Account } from '../server/accounts.ts'
import { Refusal, type WorkspaceCall } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { memberships, permissionsOf, workspaces, type MembershipRow, type WorkspaceRow } from '../server/directory.ts'
import { leaveProject, membersOfProject, projects } from '../projects/projects.ts'
import { assertMayGive, roleById, rolesOf } from './roles.ts'
import { teams } from './teams.ts'

const isRoleName = (slug: string): slug is WorkspaceRoleName => ['owner', 'admin', 'member', 'viewer'].includes(slug)

/** A role of the workspace's own counts as `member` wherever only the four names are known. */
export function roleOf(cloud: Cloud, { workspaceId, roleSlug }: Pick<MembershipRow, 'workspaceId' | 'roleSlug'>) {
  const found = rolesOf(cloud, workspaceId).find(({ slug }) => slug === roleSlug)
  const role: WorkspaceRoleName = isRoleName(roleSlug) ? roleSlug : 'member'
  return { role, roleSlug, roleName: found?.name ?? roleSlug, ...(found && { roleId: found.id }) }
}

export function toWorkspace(cloud: Cloud, workspace: WorkspaceRow, membership: MembershipRow): Workspace {
  const { role, roleName, roleSlug } = roleOf(cloud, membership)
  return {
    ...workspace,
    myRole: role,
    myRoleName: roleName,
    myRoleSlug: roleSlug,
    myPermissions: permissionsOf(cloud, membership),
    myUiPreferences: normalizeWorkspaceUiPreferences(membership.uiPreferences),
  }
}

export function toMember(cloud: Cloud, membership: MembershipRow): WorkspaceMember {
  const { id, name, email, jobTitle, description, isAgent } = accounts(cloud).get(membership.userId)!
  return {
    userId: id,
    name,
    email,
    jobTitle: jobTitle ?? null,
    description: description ?? null,
    isAgent: Boolean(isAgent),
    ...roleOf(cloud, membership),
    pilotageRole: membership.pilotageRole ?? 'viewer',
  }
}

export const membersOf = (cloud: Cloud, workspaceId: string) =>
  memberships(cloud).filter((row) => row.workspaceId === workspaceId)

/** The role that a body names by its id or its name, if the caller may give it. */
export function roleFromBody(call: WorkspaceCall) {
  const { cloud, workspace, body } = call
  const { roleId, role = 'member' } = body
  const roles = rolesOf(cloud, workspace.id)
  const found = roleId ? roleById(cloud, workspace.id, roleId) : roles.find(({ slug }) => slug === role)
  if (!found) throw new Refusal(404, 'AUTHORIZATION_ROLE_NOT_FOUND', 'There is no such role.')
  assertMayGive(call, found.permissions)
  return found.slug
}

/** A workspace keeps an owner. */
export function refuseLastOwner(cloud: Cloud, { workspaceId, userId, roleSlug }: MembershipRow) {
  const isOwner = (row: MembershipRow) => row.roleSlug === 'owner' && row.userId !== userId
  if (roleSlug === 'owner' && !membersOf(cloud, workspaceId).some(isOwner))
    throw new Refusal(409, 'AUTHORIZATION_LAST_OWNER_FORBIDDEN', 'A workspace keeps an owner.')
}

/** Nobody changes or removes a member whose role they could not give; themselves they may. */
export function assertMayChange(call: WorkspaceCall, membership: MembershipRow) {
  if (membership.userId !== call.user.id) assertMayGive(call, permissionsOf(call.cloud, membership))
}

/** A workspace belongs to one of its owners: to another one when the first no longer is. */
function passOn(cloud: Cloud, workspaceId: string) {
  const owners = membersOf(cloud, workspaceId).filter(({ roleSlug }) => roleSlug === 'owner')
  const workspace = workspaces(cloud).get(workspaceId)
  if (workspace && owners[0] && !owners.some(({ userId }) => userId === workspace.ownerId))
    workspace.ownerId = owners[0].userId
}

export function changeRole(cloud: Cloud, membership: MembershipRow, roleSlug: string) {
  if (roleSlug !== 'owner') refuseLastOwner(cloud, membership)
  memberships(cloud).change(membership.id, { roleSlug })
  passOn(cloud, membership.workspaceId)
}

/** Whoever leaves a workspace leaves its projects and teams too, and hears nothing more of it. */
export function removeMember(cloud: Cloud, membership: MembershipRow) {
  refuseLastOwner(cloud, membership)
  const { id, workspaceId, userId } = membership
  memberships(cloud).remove(id)
  passOn(cloud, workspaceId)
  for (const project of projects(cloud).filter((row) => row.workspaceId === workspaceId)) {
    const member = membersOfProject(cloud, project.id).find((row) => row.userId === userId)
    if (member) leaveProject(cloud, project, member)
  }
  for (const team of teams(cloud).filter((row) => row.workspaceId === workspaceId))
    team.memberIds = team.memberIds.filter((id) => id !== userId)
  cloud.realtime.drop(userId)
}

/** The account behind an e-mail that can be added at once; anybody else has to be invited. */
export function addableAccount(account: Account | undefined): Account {
  if (!account || account.isAgent) throw new Refusal(404, 'USER_NOT_FOUND', 'Nobody has this e-mail.')
  if (!account.emailVerified) throw new Refusal(409, 'MEMBER_EMAIL_NOT_VERIFIED', 'The e-mail is not confirmed.')
  return account
}
