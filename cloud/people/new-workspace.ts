import type { Account } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'
import { memberships, organizationMembers, organizations, workspaces } from '../server/directory.ts'
import type { OrganizationRow, WorkspaceRow } from '../server/directory.ts'
import { now } from '../server/input.ts'

/** A slug made of a name; a number follows when it is taken. */
export function freeSlug(name: string, isTaken: (slug: string) => boolean) {
  const plain = name
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
  const base =
    plain
      .replace(/[^a-z0-9]+/g, '-')
      .replace(/^-|-$/g, '')
      .slice(0, 56)
      .replace(/-$/, '') || 'space'
  let slug = base
  for (let number = 2; isTaken(slug); number++) slug = `${base}-${number}`
  return slug
}

/** Adds an organization with its owner as the first member. */
export function openOrganization(
  cloud: Cloud,
  owner: Account,
  { name, slug, isPersonal = false }: Pick<OrganizationRow, 'name' | 'slug'> & { isPersonal?: boolean },
) {
  const organization = organizations(cloud).add({ name, slug, isPersonal, previousSlugs: [], ownerId: owner.id })
  organizationMembers(cloud).add({ organizationId: organization.id, userId: owner.id, role: 'owner' })
  return organization
}

/** Adds a workspace that still has to be set up, with its owner as the first member. */
export function openWorkspace(
  cloud: Cloud,
  organization: OrganizationRow,
  owner: Account,
  fields: Pick<WorkspaceRow, 'name' | 'slug'> & Partial<WorkspaceRow>,
) {
  const workspace = workspaces(cloud).add({
    organizationId: organization.id,
    ownerId: owner.id,
    isPersonal: organization.isPersonal,
    locale: owner.language,
    defaultPipelineId: null,
    setupCompleted: false,
    setupDismissed: false,
    ...fields,
  })
  memberships(cloud).add({ workspaceId: workspace.id, userId: owner.id, roleSlug: 'owner', joinedAt: now() })
  return workspace
}

/** The workspace that every organization begins with: the program leads there by its address alone. */
export const openFirstWorkspace = (cloud: Cloud, organization: OrganizationRow, owner: Account) =>
  openWorkspace(cloud, organization, owner, {
    name: owner.language === 'fr' ? 'Mon espace' : 'My workspace',
    slug: 'default',
  })
