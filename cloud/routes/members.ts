/*
 * Manages who belongs to a workspace: members, their roles and profiles, and invitations from
 * issue to acceptance. Adding somebody directly and accepting an invitation both end in `join`,
 * which also sees to the organization membership. Routes that act on a chosen member find them
 * through `member`, and those that change or remove one run `assertMayChange` before writing. An
 * accepted invitation stays in its table, with `usedAt` marking it as spent.
 */
import type { IssuedInvitation, WorkspaceInvitation } from '../../renderer/api/workspaces.ts'
import { accounts } from '../server/accounts.ts'
import { Refusal, type Routes, type WorkspaceCall } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { membershipOf, memberships, organizationMembers, organizations, workspaces } from '../server/directory.ts'
import { numberIn, rowOf, rowsOf, now } from '../server/input.ts'
import { invitations, issueInvitation, type InvitationRow } from '../people/invitations.ts'
import { memberActivity, memberProfile } from '../work/member-profile.ts'
import {
  addableAccount,
  assertMayChange,
  changeRole,
  membersOf,
  removeMember,
  roleFromBody,
  roleOf,
  toMember,
} from '../people/members.ts'
import { accountByEmail, requiredEmail } from '../people/sign-up.ts'

/**
 * The organization row is added only when missing, so somebody joining a second workspace keeps
 * the organization role they have. The workspace membership is added without looking for an
 * earlier one; both callers check that first.
 */
const join = (cloud: Cloud, workspaceId: string, userId: string, roleSlug: string) => {
  const organizationId = workspaces(cloud).get(workspaceId)!.organizationId
  if (!organizationMembers(cloud).find((row) => row.organizationId === organizationId && row.userId === userId))
    organizationMembers(cloud).add({ organizationId, userId, role: 'member' })
  return memberships(cloud).add({ workspaceId, userId, roleSlug, joinedAt: now() })
}

/**
 * Expiry is worked out at reading time, not stored. An inviter whose account is gone shows as an
 * empty name.
 */
const toInvitation = (cloud: Cloud, row: InvitationRow): WorkspaceInvitation => ({
  id: row.id,
  email: row.email,
  ...roleOf(cloud, row),
  expired: row.expiresAt < now(),
  expiresAt: row.expiresAt,
  invitedByName: accounts(cloud).get(row.invitedById)?.name ?? '',
})

const routes: Routes = (api) => {
  const member = ({ cloud, workspace, params, user }: WorkspaceCall) => {
    // `me` stands for the caller, so the routes below accept it in place of a user id.
    const id = params['userId'] === 'me' ? user.id : params['userId']
    const membership = membershipOf(cloud, workspace.id, id ?? '')
    if (!membership) throw new Refusal(404, 'USER_NOT_FOUND', 'They do not belong to the workspace.')
    return membership
  }

  api.workspace.get('/members', 'workspace.read', ({ cloud, workspace }) =>
    membersOf(cloud, workspace.id).map((row) => toMember(cloud, row)),
  )

  api.workspace.post('/members', 'workspace.manage_members', (call) => {
    const { cloud, workspace, body } = call
    const roleSlug = roleFromBody(call)
    const { id } = addableAccount(accountByEmail(cloud, requiredEmail(body)))
    // Needed because `join` would add a second membership.
    if (membershipOf(cloud, workspace.id, id))
      throw new Refusal(409, 'UNIQUE_CONSTRAINT_VIOLATION', 'They belong to the workspace already.')
    return toMember(cloud, join(cloud, workspace.id, id, roleSlug))
  })

  api.workspace.post('/members/invite', 'workspace.manage_members', (call): IssuedInvitation => {
    const { cloud, workspace, user, body } = call
    if (!user.emailVerified) throw new Refusal(403, 'INVITATION_EMAIL_NOT_VERIFIED', 'Confirm your e-mail first.')
    const row = { workspaceId: workspace.id, email: requiredEmail(body), roleSlug: roleFromBody(call) }
    return issueInvitation(cloud, { ...row, invitedById: user.id })
  })

  // Used invitations are left out, while expired ones stay in the list, marked as such, and can
  // still be resent or deleted.
  api.workspace.get('/invitations', 'workspace.manage_members', (call) =>
    rowsOf(call, invitations(call.cloud))
      .filter(({ usedAt }) => !usedAt)
      .map((row) => toInvitation(call.cloud, row)),
  )
  // Shared by resending and deleting, so neither works on an invitation that has been accepted.
  const invitation = (call: WorkspaceCall) => {
    const row = rowOf(call, invitations(call.cloud), call.params['invitationId'], 'INVITATION_NOT_FOUND')
    if (row.usedAt) throw new Refusal(410, 'INVITATION_ALREADY_USED', 'They have come already.')
    return row
  }
  api.workspace.post('/invitations/:invitationId/resend', 'workspace.manage_members', (call) =>
    issueInvitation(call.cloud, invitation(call)),
  )
  api.workspace.delete('/invitations/:invitationId', 'workspace.manage_members', (call) => {
    invitations(call.cloud).remove(invitation(call).id)
  })

  api.workspace.patch('/members/:userId', 'workspace.manage_members', (call) => {
    const { cloud, body } = call
    const membership = member(call)
    assertMayChange(call, membership)
    const { pilotageRole } = body
    // A valid `pilotageRole` is the only thing changed: the handler returns here, and a workspace
    // role in the same body is ignored. Any other value falls through to the workspace role.
    if (pilotageRole === 'viewer' || pilotageRole === 'reviewer' || pilotageRole === 'owner')
      return void memberships(cloud).change(membership.id, { pilotageRole })
    const roleSlug = roleFromBody(call)
    if (roleSlug === 'owner' && accounts(cloud).get(membership.userId)?.isAgent)
      throw new Refusal(400, 'AGENT_OWNER_ROLE_FORBIDDEN', 'An agent is no owner.')
    changeRole(cloud, membership, roleSlug)
  })

  // Whoever leaves needs no right for it.
  api.workspace.delete('/members/me', 'workspace.read', (call) => {
    // The `!` takes it that a caller let into this workspace route has a membership there.
    const membership = membershipOf(call.cloud, call.workspace.id, call.user.id)!
    removeMember(call.cloud, membership)
  })
  // Keep this below the `/members/me` route. With matching in order of registration, this path
  // would also catch `me` and demand the right to manage members from somebody who only wants to
  // leave.
  api.workspace.delete('/members/:userId', 'workspace.manage_members', (call) => {
    const membership = member(call)
    assertMayChange(call, membership)
    removeMember(call.cloud, membership)
  })

  api.workspace.get('/members/:userId/profile', 'workspace.read', (call) => memberProfile(call, member(call)))
  api.workspace.get('/members/:userId/profile/activity', 'workspace.read', (call) =>
    memberActivity(call.cloud, member(call), call.user.id, numberIn(call.query['page'], 0), call.query['limit']),
  )

  // An account route, so there is no workspace in the call: the token alone leads to the
  // invitation and from there to the workspace. An invitation whose workspace is gone answers like
  // an unknown token.
  api.account.post('/invitations/:token/accept', ({ cloud, user, params }) => {
    const found = invitations(cloud).find(({ token }) => token === params['token'])
    const workspace = found && workspaces(cloud).get(found.workspaceId)
    if (!found || !workspace) throw new Refusal(404, 'INVITATION_NOT_FOUND', 'There is no such invitation.')
    const place = {
      orgSlug: organizations(cloud).get(workspace.organizationId)!.slug,
      slug: workspace.slug,
      name: workspace.name,
    }
    // Comes before the membership, used and expiry checks, so a caller with another address learns
    // only of the mismatch.
    if (found.email !== user.email)
      throw new Refusal(403, 'INVITATION_EMAIL_MISMATCH', 'The invitation is for another address.')
    // Placed before the `usedAt` check so that opening the link a second time answers
    // `alreadyMember: true` and not an error. The used check then stops somebody who joined, was
    // removed and tries the old link again.
    if (membershipOf(cloud, workspace.id, user.id)) return { ...place, alreadyMember: true }
    if (found.usedAt) throw new Refusal(410, 'INVITATION_ALREADY_USED', 'The invitation was used.')
    const inviterName = accounts(cloud).get(found.invitedById)?.name
    // The refusal carries the inviter's name as an extra detail, undefined if that account is
    // gone.
    if (found.expiresAt < now())
      throw new Refusal(410, 'INVITATION_EXPIRED', 'The invitation has expired.', { inviterName })
    join(cloud, workspace.id, user.id, found.roleSlug)
    // Whoever opens the mailed link has shown that the address is theirs.
    accounts(cloud).change(user.id, { emailVerified: true })
    // Marked as used last, so if `join` throws, the invitation can still be accepted.
    invitations(cloud).change(found.id, { usedAt: now() })
    return { ...place, alreadyMember: false }
  })
}
export default routes
