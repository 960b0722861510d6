/*
 * Manages organizations, their members and the figures on their AI use. Apart from listing and
 * creating, calls find the organization by its slug, so a caller has to carry on with the new slug
 * after changing it. Creating, renaming and adding a member return the resulting record, whereas
 * deletions and role changes return nothing to update a screen with.
 */
import { call, callJson, callList, inTime, path } from './client.ts'
import { memberNeedsInvitation } from './errors.ts'

export type OrganizationRole = 'owner' | 'admin' | 'member'

export interface Organization {
  id: string
  name: string
  /** The first segment of every address below it. */
  slug: string
  /** Former slugs: addresses that hold one still lead here. */
  previousSlugs?: string[]
  ownerId: string
  isPersonal: boolean
  myRole: OrganizationRole
}

export interface OrganizationMember {
  userId: string
  name: string
  email: string
  role: OrganizationRole
}

/** The workspaces that have to go first, and who can see to it. */
export interface OrganizationDeletionBlockers {
  /**
   * `isMember` concerns the reader. `owners` may be absent, so whoever shows whom to ask has to
   * allow for that.
   */
  workspaces: { id: string; name: string; isMember: boolean; owners?: { name: string; email: string }[] }[]
}

/** What the organization's AI work used in the current period. */
export interface OrganizationAiUsage {
  creditsUsed: number
  /** In US dollars. */
  estimatedCost: number
  byDay: { date: string; credits: number }[]
  byPurpose: { purpose: string; credits: number; tokens: number; cost: number }[]
}

/** One without an address can't be entered. */
export const listOrganizations = () =>
  callList<Organization>('GET', '/organizations', 'api.organizations.fetchError', { ...inTime(), texts: ['slug'] })

export const createOrganization = (name: string, slug: string) =>
  callJson<Organization>('POST', '/organizations', 'api.organizations.createError', { json: { name, slug } })

/**
 * Changes the displayed name alone: the slug isn't in the body, so the address used here is still
 * the one to call.
 */
export const renameOrganization = (orgSlug: string, name: string) =>
  callJson<Organization>('PATCH', path`/organizations/${orgSlug}`, 'api.organizations.renameError', { json: { name } })

/**
 * `orgSlug` is the present slug and goes into the address; `slug` is the new one and goes into the
 * body. Swapping them would address another organization.
 */
export const changeOrganizationSlug = (orgSlug: string, slug: string) =>
  callJson<Organization>('PATCH', path`/organizations/${orgSlug}/slug`, 'api.organizations.changeSlugError', {
    json: { slug },
  })

/**
 * `workspaces.owners?` reaches into the entries of `workspaces`, and its question mark matches the
 * optional field.
 */
export const getOrganizationDeletionBlockers = (orgSlug: string) =>
  callJson<OrganizationDeletionBlockers>(
    'GET',
    path`/organizations/${orgSlug}/deletion-blockers`,
    'orgSettings.confirm.deleteOrgWorkspacesError',
    { lists: ['workspaces', 'workspaces.owners?'] },
  )

/**
 * Doesn't look for blockers itself. A caller that wants to name them asks
 * getOrganizationDeletionBlockers first.
 */
export const deleteOrganization = (orgSlug: string) =>
  call('DELETE', path`/organizations/${orgSlug}`, 'api.organizations.deleteError')

export const listOrganizationMembers = (orgSlug: string) =>
  callList<OrganizationMember>('GET', path`/organizations/${orgSlug}/members`, 'api.organizations.fetchMembersError')

/**
 * `memberNeedsInvitation` gives a refusal such as USER_NOT_FOUND its own error class, so a caller
 * can offer an invitation instead of just reporting a failure.
 */
export const addOrganizationMember = (orgSlug: string, email: string, role: OrganizationRole = 'member') =>
  callJson<OrganizationMember>('POST', path`/organizations/${orgSlug}/members`, 'api.organizations.addMemberError', {
    json: { email, role },
    refusal: memberNeedsInvitation,
  })

/**
 * Takes the user's id, whereas adding takes an email, because the person is already a member here.
 */
export const updateOrganizationMemberRole = (orgSlug: string, userId: string, role: OrganizationRole) =>
  call('PATCH', path`/organizations/${orgSlug}/members/${userId}`, 'api.organizations.updateMemberRoleError', {
    json: { role },
  })

export const removeOrganizationMember = (orgSlug: string, userId: string) =>
  call('DELETE', path`/organizations/${orgSlug}/members/${userId}`, 'api.organizations.removeMemberError')

/**
 * Without entries the two breakdowns are empty lists that can be drawn directly. The totals have
 * no such fallback.
 */
export const getOrganizationAiUsage = (orgSlug: string) =>
  callJson<OrganizationAiUsage>(
    'GET',
    path`/organizations/${orgSlug}/ai-usage`,
    'api.organizations.fetchAiUsageError',
    {
      plain: { byDay: [], byPurpose: [] },
    },
  )
