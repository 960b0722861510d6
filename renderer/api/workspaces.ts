/*
 * Covers a workspace's life over HTTP: creating, reading, changing and deleting it, a person's
 * display preferences in it, and its members, invitations and member profiles. The functions hold
 * no state and go through `call`, `callJson` or `callList`, with a text key for failures. Where a
 * reply may lack parts that screens rely on, it is completed first, as with permissions,
 * preferences and recent activity. Adding and inviting a member share `memberBody`, so a role
 * means the same in both.
 */
import { call, callJson, callList, given, inTime, workspaceApiPath, path, query } from './client.ts'
import { memberNeedsInvitation } from './errors.ts'
import type { WorkspacePermission } from './permissions.ts'
import { fillParts } from './plain-parts.ts'
import { normalizeWorkspaceUiPreferences, type WorkspaceUiPreferences } from './workspace-preferences.ts'

export type WorkspaceRoleName = 'owner' | 'admin' | 'member' | 'viewer'
/**
 * Separate from the role in the workspace. `updateWorkspaceMemberRole` can change it without
 * naming that role.
 */
export type PilotageRole = 'viewer' | 'reviewer' | 'owner'

/** A workspace as its member sees it. */
export interface Workspace {
  id: string
  name: string
  /** Unique inside its organization. */
  slug: string
  organizationId: string
  ownerId: string
  isPersonal: boolean
  myRoleSlug: string
  /**
   * One of four fixed names, whereas `myRoleSlug` and `myRoleName` are free strings.
   */
  myRole: WorkspaceRoleName
  myRoleName: string
  /**
   * The calls that read workspaces supply an empty list as the default, so missing rights count as
   * none.
   */
  myPermissions: readonly WorkspacePermission[]
  /**
   * May be missing here. `getWorkspaceUiPreferences` gives a complete record.
   */
  myUiPreferences?: WorkspaceUiPreferences
  locale?: 'fr' | 'en'
  defaultPipelineId?: string | null
  setupCompleted: boolean
  setupDismissed: boolean
}

/** A person or an agent that belongs to the workspace. */
export interface WorkspaceMember {
  userId: string
  name: string
  email: string
  jobTitle?: string | null
  description?: string | null
  isAgent: boolean
  role: WorkspaceRoleName
  roleId?: string
  roleSlug: string
  roleName: string
  pilotageRole?: PilotageRole
}

/**
 * Carries no token. The link can be built only from the `IssuedInvitation` that inviting or
 * resending returns.
 */
export interface WorkspaceInvitation {
  id: string
  email: string
  role: WorkspaceRoleName
  roleSlug: string
  roleName: string
  expired: boolean
  expiresAt: string
  invitedByName?: string
}

/** The token leads to `/invite/<token>`; when no mail went out, the link is there to copy. */
export interface IssuedInvitation {
  token: string
  emailSent: boolean
}

export interface MemberActivityItem {
  id: string
  type: string
  summary: string
  projectName?: string
  createdAt: string
}
export interface MemberActivityPage {
  items: MemberActivityItem[]
  total: number
}

export interface WorkspaceMemberProfile {
  cards: { open: number; done: number }
  commentCount30d: number
  missionsAssigned: number
  todos: { open: number; done: number }
  joinedAt: string
  lastActiveAt: string | null
  /**
   * `getWorkspaceMemberProfile` completes this part separately, because it is nested.
   */
  recentActivity: MemberActivityPage
  projects: { id: string; name: string; role: string }[]
}

/** The name of a built-in role, or a role of the workspace. */
export type MemberRole = string | { role?: string; roleId?: string } | undefined

/**
 * A string is sent as `role`, and no role at all becomes 'member'. An object contributes its own
 * fields instead, without that default: `{ roleId: 'r' }` goes out as the email and `roleId`, with
 * no `role`.
 */
const memberBody = (email: string, role: MemberRole) =>
  typeof role === 'object' ? { email, ...given(role) } : { email, role: role ?? 'member' }

export async function listOrganizationWorkspaces(orgSlug: string) {
  // Built with `path`, since the address names an organization but no workspace.
  const address = path`/orgs/${orgSlug}/workspaces`
  const options = { ...inTime(), texts: ['slug'] }
  const workspaces = await callList<Workspace>('GET', address, 'api.workspaces.fetchError', options)
  // The whole frame asks for them: a workspace without readable rights can still be read.
  return workspaces.map((one) => (Array.isArray(one.myPermissions) ? one : { ...one, myPermissions: [] }))
}

export interface NewWorkspace {
  name: string
  slug: string
  setupMode?: 'assisted' | 'import' | 'blank'
  /** For `import`: the workspace whose set-up is copied. */
  copyFromWorkspaceId?: string
}
/**
 * Picks the four fields by name, so anything else on the caller's object stays out of the request.
 */
export const createWorkspace = (orgSlug: string, { name, slug, setupMode, copyFromWorkspaceId }: NewWorkspace) =>
  callJson<Workspace>('POST', path`/orgs/${orgSlug}/workspaces`, 'api.workspaces.createError', {
    json: { name, slug, ...given({ setupMode, copyFromWorkspaceId }) },
  })

/**
 * The empty template after `workspaceApiPath` adds nothing, which leaves the address of the
 * workspace itself.
 */
export const getWorkspace = (orgSlug: string, wsSlug: string) =>
  callJson<Workspace>('GET', workspaceApiPath(orgSlug, wsSlug)``, 'api.workspaces.fetchError', {
    lists: ['myPermissions?'],
    plain: { myPermissions: [] },
  })

export const updateWorkspace = (orgSlug: string, wsSlug: string, changes: Partial<Workspace>) =>
  callJson<Workspace>('PATCH', workspaceApiPath(orgSlug, wsSlug)``, 'api.workspaces.updateError', { json: changes })

export const deleteWorkspace = (orgSlug: string, wsSlug: string) =>
  call('DELETE', workspaceApiPath(orgSlug, wsSlug)``, 'api.workspaces.deleteError')

/**
 * The reply may be partial or null and still gives a full record. From `{ showTeam: false }` comes
 * a hidden team module, the other two modules visible, and no last chat space.
 */
export const getWorkspaceUiPreferences = async (orgSlug: string, wsSlug: string) =>
  normalizeWorkspaceUiPreferences(
    await callJson(
      'GET',
      workspaceApiPath(orgSlug, wsSlug)`/me/ui-preferences`,
      'api.workspaces.fetchUiPreferencesError',
    ),
  )

/**
 * Returns the normalized reply, not a merge of `changes` into what the caller had. The reply
 * therefore has to be the whole record: a field it leaves out comes back at its default and not at
 * its earlier value.
 */
export const updateWorkspaceUiPreferences = async (
  orgSlug: string,
  wsSlug: string,
  changes: Partial<WorkspaceUiPreferences>,
) =>
  normalizeWorkspaceUiPreferences(
    await callJson(
      'PATCH',
      workspaceApiPath(orgSlug, wsSlug)`/me/ui-preferences`,
      'api.workspaces.updateUiPreferencesError',
      { json: changes },
    ),
  )

/** With `bypassCache` no cache on the way can answer: for a list read right after a change. */
export const listWorkspaceMembers = (orgSlug: string, wsSlug: string, bypassCache = false) =>
  callList<WorkspaceMember>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/members` + query({ _t: bypassCache && Date.now() }),
    'api.workspaces.fetchMembersError',
  )

/**
 * Passes `memberNeedsInvitation` to the client for refused requests. `inviteWorkspaceMember` takes
 * the same arguments, so a caller can turn to it with the same email and role.
 */
export const addWorkspaceMember = (orgSlug: string, wsSlug: string, email: string, role?: MemberRole) =>
  callJson<WorkspaceMember>('POST', workspaceApiPath(orgSlug, wsSlug)`/members`, 'api.workspaces.addMemberError', {
    json: memberBody(email, role),
    refusal: memberNeedsInvitation,
  })

/**
 * Names `token` under `texts`, because without the token there is no link to give out.
 */
export const inviteWorkspaceMember = (orgSlug: string, wsSlug: string, email: string, role?: MemberRole) =>
  callJson<IssuedInvitation>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/members/invite`,
    'api.workspaces.createInvitationError',
    { json: memberBody(email, role), texts: ['token'] },
  )

export const listWorkspaceInvitations = (orgSlug: string, wsSlug: string) =>
  callList<WorkspaceInvitation>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/invitations`,
    'api.workspaces.fetchInvitationsError',
  )

/**
 * The id in the path says it all, so the body is an empty object. The reply has the shape of a
 * first invitation, and `emailSent` needs checking again.
 */
export const resendWorkspaceInvitation = (orgSlug: string, wsSlug: string, invitationId: string) =>
  callJson<IssuedInvitation>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/invitations/${invitationId}/resend`,
    'api.workspaces.resendInvitationError',
    { json: {}, texts: ['token'] },
  )

export const revokeWorkspaceInvitation = (orgSlug: string, wsSlug: string, invitationId: string) =>
  call(
    'DELETE',
    workspaceApiPath(orgSlug, wsSlug)`/invitations/${invitationId}`,
    'api.workspaces.revokeInvitationError',
  )

/**
 * The change is sent as given, without the 'member' default of `memberBody`. Setting a
 * `pilotageRole` thus doesn't send a role as well.
 */
export const updateWorkspaceMemberRole = (
  orgSlug: string,
  wsSlug: string,
  userId: string,
  change: { roleId: string } | { role: string } | { pilotageRole: PilotageRole },
) =>
  call('PATCH', workspaceApiPath(orgSlug, wsSlug)`/members/${userId}`, 'api.workspaces.updateRoleError', {
    json: change,
  })

export const removeWorkspaceMember = (orgSlug: string, wsSlug: string, userId: string) =>
  call('DELETE', workspaceApiPath(orgSlug, wsSlug)`/members/${userId}`, 'api.workspaces.removeMemberError')

/**
 * Uses the fixed segment `me` where `removeWorkspaceMember` needs a user id, so the caller doesn't
 * have to know its own.
 */
export const leaveWorkspace = (orgSlug: string, wsSlug: string) =>
  call('DELETE', workspaceApiPath(orgSlug, wsSlug)`/members/me`, 'api.workspaces.leaveError')

export async function getWorkspaceMemberProfile(orgSlug: string, wsSlug: string, userId: string) {
  const profile = await callJson<WorkspaceMemberProfile>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/members/${userId}/profile`,
    'api.workspaces.fetchMemberProfileError',
    { lists: ['projects?'], plain: { projects: [], recentActivity: {} } },
  )
  // The default for `recentActivity` above is an empty object, which gives this step something to
  // fill. A profile without activity ends up with no items and a total of 0. The result is
  // dropped, so the filling works on the profile that is returned.
  fillParts(profile.recentActivity, { items: [], total: 0 })
  return profile
}

/** Pages count from 0. */
export const listWorkspaceMemberActivity = (orgSlug: string, wsSlug: string, userId: string, page = 0, limit = 15) =>
  callJson<MemberActivityPage>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/members/${userId}/profile/activity` + query({ page: String(page), limit }),
    'api.workspaces.fetchMemberActivityError',
    { lists: ['items'] },
  )
