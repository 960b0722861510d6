/*
 * Serves organizations: listing, founding, renaming, moving to another address, deleting, looking
 * after members and showing AI usage. Routes with an address in the path begin with `enter`, which
 * yields the organization and the caller's membership and checks the role. Changing or removing a
 * member goes through `other` on top of that. Workspaces hang below an organization, so they have
 * to be gone before it is deleted, and a member who is removed leaves them too.
 */
import type { Organization, OrganizationAiUsage } from '../../renderer/api/organizations.ts'
import { isWorkspaceSlug } from '../../renderer/core/slug.ts'
import { missions } from '../agents/missions.ts'
import { accounts } from '../server/accounts.ts'
import { Refusal, requiredText, type Call, type Routes } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import {
  membershipOf,
  organizationAt,
  organizationMembers,
  organizations,
  supportAccessOf,
  workspaces,
} from '../server/directory.ts'
import type { OrganizationMembershipRow, OrganizationRow } from '../server/directory.ts'
import { addableAccount, membersOf, refuseLastOwner, removeMember } from '../people/members.ts'
import { openFirstWorkspace, openOrganization } from '../people/new-workspace.ts'
import { accountByEmail, requiredEmail } from '../people/sign-up.ts'

/** How often an organization may change its address: every former one goes on leading to it. */
const FORMER_SLUGS = 5

/**
 * `myRole` comes from the caller's membership, so the same organization reads differently for each
 * member.
 */
const toOrganization = (organization: OrganizationRow, { role }: OrganizationMembershipRow): Organization => ({
  ...organization,
  myRole: role,
})

const membersIn = (cloud: Cloud, { id }: OrganizationRow) =>
  organizationMembers(cloud).filter(({ organizationId }) => organizationId === id)

/** The organization of the address, for its members; `roles` says who of them. */
function enter({ cloud, user, params }: Call, ...roles: OrganizationMembershipRow['role'][]) {
  const organization = organizationAt(cloud, params['orgSlug'])
  const me = organization && membersIn(cloud, organization).find(({ userId }) => userId === user.id)
  // Outsiders get the same answer as for an address that does not exist.
  if (!organization || !me) throw new Refusal(404, 'ORGANIZATION_NOT_FOUND', 'There is no such organization.')
  // Called without roles, any member passes.
  if (roles.length && !roles.includes(me.role))
    throw new Refusal(403, 'AUTHORIZATION_OWNER_REQUIRED', `This needs to be ${roles.join(' or ')}.`)
  return { organization, me }
}

/**
 * Checks form and availability of an address. `own` is the organization that moves; it is left out
 * of the search so that it may keep its address or go back to a former one.
 */
function freeSlugOf(cloud: Cloud, body: Record<string, unknown>, own?: OrganizationRow) {
  const slug = requiredText(body, 'slug', 'ORGANIZATION_SLUG_INVALID')
  if (!isWorkspaceSlug(slug)) throw new Refusal(400, 'ORGANIZATION_SLUG_INVALID', 'This is no address.')
  // Former addresses of other organizations count as taken, since they still lead there.
  const isTaken = ({ id, slug: taken, previousSlugs }: OrganizationRow) =>
    id !== own?.id && (taken === slug || previousSlugs.includes(slug))
  if (organizations(cloud).find(isTaken)) throw new Refusal(409, 'ORGANIZATION_SLUG_TAKEN', 'The address is taken.')
  return slug
}

const CREDITS_OF_A_MISSION = 12

/** The last two weeks of AI work, quieter at the weekend. Of a new customer it is what their agents did. */
function aiUsage(cloud: Cloud, organization: OrganizationRow): OrganizationAiUsage {
  // A mission reaches its organization through its workspace; one whose workspace no longer exists
  // is not counted.
  const worked = missions(cloud).filter(
    ({ workspaceId }) => workspaces(cloud).get(workspaceId)?.organizationId === organization.id,
  )
  const since = accounts(cloud).get(organization.ownerId)?.createdAt ?? ''
  const byDay = Array.from({ length: 14 }, (_, at) => {
    // Runs from 13 days ago at index 0 to today at index 13; 86,400,000 is a day in milliseconds.
    const date = new Date(Date.now() - (13 - at) * 86_400_000)
    const day = date.toISOString().slice(0, 10)
    // Three missions begun on one day make 36 credits.
    const own = worked.filter(({ createdAt }) => createdAt.startsWith(day)).length * CREDITS_OF_A_MISSION
    // `getDay()` is 0 on Sunday and 6 on Saturday, and the remainder by 6 is 0 for both. On a
    // weekday index 2 gives 140 + 106 % 90 = 156. The figure hangs on the index alone, so loading
    // again on the same day shows the same curve.
    const usual = date.getDay() % 6 === 0 ? 18 : 140 + ((at * 53) % 90)
    // Without a single mission each day takes `own`, which is then 0.
    return { date: day, credits: worked.length > 0 && day > since ? usual : own }
  })
  const creditsUsed = byDay.reduce((sum, { credits }) => sum + credits, 0)
  // The shares add up to 1, but each purpose is rounded by itself, so their credits can differ
  // slightly from the total. Of 1000 credits planning gets 210, which is 210,000 tokens and a cost
  // of 2.52.
  const shares = { execution: 0.44, planning: 0.21, review: 0.17, generation: 0.12, research: 0.06 }
  const byPurpose = Object.entries(shares).map(([purpose, share]) => {
    const credits = Math.round(creditsUsed * share)
    return { purpose, credits, tokens: credits * 1000, cost: Math.round(credits * 1.2) / 100 }
  })
  return { creditsUsed, estimatedCost: Math.round(creditsUsed * 1.2) / 100, byDay, byPurpose }
}

const routes: Routes = (api) => {
  api.account.get('/organizations', ({ cloud, user }) =>
    organizations(cloud)
      .all()
      .flatMap((organization) => {
        const me = membersIn(cloud, organization).find(({ userId }) => userId === user.id)
        // Somebody with support access to a workspace sees its organization listed as a member
        // would; a membership of their own goes before that.
        const supported = workspaces(cloud).get(supportAccessOf(cloud, user.id)?.workspaceId ?? '')
        const role = me?.role ?? (supported?.organizationId === organization.id && 'member')
        return role ? [{ ...organization, myRole: role }] : []
      }),
  )

  api.account.post('/organizations', ({ cloud, user, body }) => {
    if (!user.emailVerified) throw new Refusal(403, 'ORGANIZATION_EMAIL_NOT_VERIFIED', 'Confirm your e-mail first.')
    const name = requiredText(body, 'name')
    // `freeSlugOf` runs while the arguments are built, so a bad or taken address is refused before
    // anything is founded. The first workspace needs the organization and comes after it.
    const organization = openOrganization(cloud, user, { name, slug: freeSlugOf(cloud, body) })
    openFirstWorkspace(cloud, organization, user)
    return { ...organization, myRole: 'owner' }
  })

  api.account.patch('/organizations/:orgSlug', (call) => {
    const { organization, me } = enter(call, 'owner', 'admin')
    return toOrganization(Object.assign(organization, { name: requiredText(call.body, 'name') }), me)
  })

  api.account.patch('/organizations/:orgSlug/slug', (call) => {
    // Entered without a role, so that members who are not owners get the refusal of their own
    // below instead of the general one.
    const { organization, me } = enter(call)
    if (me.role !== 'owner') throw new Refusal(403, 'ORGANIZATION_SLUG_OWNER_ONLY', 'Only the owner changes it.')
    const slug = freeSlugOf(call.cloud, call.body, organization)
    // Keeping the address is no change and leaves the list of former ones as it is.
    if (slug === organization.slug) return toOrganization(organization, me)
    // The address being left joins the former ones, and the new one drops out if it was among
    // them: going from 'b' back to 'a' turns ['a'] into ['b'].
    const previousSlugs = [...organization.previousSlugs, organization.slug].filter((former) => former !== slug)
    // With five former addresses a move to a new one would make six and is refused, while a return
    // to one of the five leaves five and passes.
    if (previousSlugs.length > FORMER_SLUGS)
      throw new Refusal(409, 'ORGANIZATION_SLUG_CHANGE_LIMIT', 'The address changed too often.')
    return toOrganization(Object.assign(organization, { slug, previousSlugs }), me)
  })

  const workspacesOf = (cloud: Cloud, { id }: OrganizationRow) =>
    workspaces(cloud).filter(({ organizationId }) => organizationId === id)

  // Names the workspaces that make the deletion below fail, with their owners to turn to, since
  // the organization's owner need not belong to each of them.
  api.account.get('/organizations/:orgSlug/deletion-blockers', (call) => {
    const { cloud, user } = call
    const { organization } = enter(call, 'owner')
    return {
      workspaces: workspacesOf(cloud, organization).map(({ id, name }) => ({
        id,
        name,
        isMember: Boolean(membershipOf(cloud, id, user.id)),
        owners: membersOf(cloud, id)
          .filter(({ roleSlug }) => roleSlug === 'owner')
          .map(({ userId }) => accounts(cloud).get(userId)!)
          .map((owner) => ({ name: owner.name, email: owner.email })),
      })),
    }
  })

  api.account.delete('/organizations/:orgSlug', (call) => {
    const { cloud } = call
    const { organization } = enter(call, 'owner')
    if (organization.isPersonal)
      throw new Refusal(403, 'PERSONAL_PLACE_STAYS', 'It goes with the account of its owner.')
    if (workspacesOf(cloud, organization).length)
      throw new Refusal(409, 'ORGANIZATION_HAS_WORKSPACES', 'Its workspaces have to go first.')
    cloud.removeWhole(organization.id)
  })

  const toMember = (cloud: Cloud, { userId, role }: OrganizationMembershipRow) => {
    // Counts on an account behind each membership; a row without one would make the whole list
    // fail.
    const { name, email } = accounts(cloud).get(userId)!
    return { userId, name, email, role }
  }

  api.account.get('/organizations/:orgSlug/members', (call) =>
    membersIn(call.cloud, enter(call).organization).map((row) => toMember(call.cloud, row)),
  )

  type Role = OrganizationMembershipRow['role']
  /** Administrators look after the members; administrators and owners are for the owners. */
  const assertMayGive = (me: OrganizationMembershipRow, role: Role) => {
    if (me.role !== 'owner' && role !== 'member')
      throw new Refusal(403, 'AUTHORIZATION_OWNER_REQUIRED', 'Only an owner decides on this.')
  }
  // A body without a role means 'member'. 'owner' is refused whoever asks, so these routes cannot
  // make an owner.
  const roleIn = ({ role = 'member' }: Record<string, unknown>, me: OrganizationMembershipRow) => {
    if (role !== 'member' && role !== 'admin') throw new Refusal(400, 'INVALID_REQUEST_BODY', 'This is no role.')
    assertMayGive(me, role)
    return role
  }

  api.account.post('/organizations/:orgSlug/members', (call) => {
    const { cloud, body } = call
    const { organization, me } = enter(call, 'owner', 'admin')
    // The role is settled before the e-mail is looked up, so an administrator who asks for too
    // much learns nothing about the account.
    const role = roleIn(body, me)
    const { id: userId } = addableAccount(accountByEmail(cloud, requiredEmail(body)))
    const known = membersIn(cloud, organization).find((row) => row.userId === userId)
    if (known) throw new Refusal(409, 'UNIQUE_CONSTRAINT_VIOLATION', 'They belong to it already.')
    return toMember(cloud, organizationMembers(cloud).add({ organizationId: organization.id, userId, role }))
  })

  /** Another member than its first owner and oneself: nobody changes those. */
  const other = (call: Call) => {
    const { organization, me } = enter(call, 'owner', 'admin')
    const member = membersIn(call.cloud, organization).find(({ userId }) => userId === call.params['userId'])
    if (!member) throw new Refusal(404, 'USER_NOT_FOUND', 'They do not belong to it.')
    if (member.userId === organization.ownerId || member.userId === call.user.id)
      throw new Refusal(403, 'AUTHORIZATION_OWNER_REQUIRED', 'This member stays as it is.')
    // Judges the role the member has now: an administrator cannot touch another administrator.
    assertMayGive(me, member.role)
    return { organization, me, member }
  }
  api.account.patch('/organizations/:orgSlug/members/:userId', (call) => {
    const { me, member } = other(call)
    // `other` has checked the old role and `roleIn` checks the new one, so both ends of the change
    // are covered.
    organizationMembers(call.cloud).change(member.id, { role: roleIn(call.body, me) })
  })
  api.account.delete('/organizations/:orgSlug/members/:userId', (call) => {
    const { cloud } = call
    const { organization, member } = other(call)
    // The empty list makes `flatMap` drop the workspaces the member is not in.
    const places = workspacesOf(cloud, organization).flatMap(
      ({ id }) => membersOf(cloud, id).find(({ userId }) => userId === member.userId) ?? [],
    )
    // All of them or none: whoever alone owns a workspace stays until somebody else does.
    for (const place of places) refuseLastOwner(cloud, place)
    for (const place of places) removeMember(cloud, place)
    // Comes last, so a refusal above leaves the membership standing.
    organizationMembers(cloud).remove(member.id)
  })

  api.account.get('/organizations/:orgSlug/ai-usage', (call) => {
    const { organization } = enter(call)
    return aiUsage(call.cloud, organization)
  })
}
export default routes
