import { listOrganizations, type Organization } from '../../api/organizations.ts'
import { getWorkspace, listOrganizationWorkspaces, type Workspace } from '../../api/workspaces.ts'
import { findBySlug } from '../../core/slug.ts'
import { preferredPlace } from '../session/first-workspace.ts'
import type { WorkspacePair } from '../session/last-workspace.ts'

/** The organizations and workspaces of the person, and the two they are in. */
export interface Places {
  organizations: readonly Organization[]
  currentOrg: Organization | null
  /** Those of the current organization. */
  workspaces: readonly Workspace[]
  currentWorkspace: Workspace | null
  /** The lists could not be loaded, and there is nothing to show instead. */
  unreachable: boolean
}

export interface FoundPlaces extends Places {
  /** The address named a place that does not exist, or not for this person: they are in another one now. */
  outOfReach: boolean
}

/** Stands in an address whose workspace nobody has chosen yet. */
export const ANY_WORKSPACE = 'default'

const personalFirst = (organizations: readonly Organization[]) =>
  organizations.toSorted((one, other) => Number(other.isPersonal) - Number(one.isPersonal))

const workspacesOf = (orgSlug: string) => listOrganizationWorkspaces(orgSlug).catch(() => null)

/** The frame needs the one workspace, also while the list of them can't be read. */
const workspaceAlone = ({ orgSlug, wsSlug }: WorkspacePair) =>
  getWorkspace(orgSlug, wsSlug).then(
    (workspace) => (workspace.slug === wsSlug ? [workspace] : null),
    () => null,
  )

/** Whoever reads its workspaces belongs to an organization, also while the list of these can't be read. */
function withOrganizationOf(organizations: readonly Organization[], slug: string, workspace: Workspace | undefined) {
  if (!workspace || findBySlug(organizations, slug)) return organizations
  const { organizationId: id, ownerId } = workspace
  return [...organizations, { id, name: slug, slug, ownerId, isPersonal: false, myRole: 'member' as const }]
}

async function findInhabited(organizations: readonly Organization[]) {
  for (const org of personalFirst(organizations)) {
    const workspaces = await workspacesOf(org.slug)
    if (workspaces?.length) return { org, workspaces }
  }
  return undefined
}

/**
 * Finds what an address means: the place itself, by an older address perhaps, else the last one, the personal one or
 * the first. Lists that can't be loaded are replaced by the known ones.
 */
export async function resolvePlaces(
  asked: WorkspacePair,
  last: WorkspacePair | null,
  known: Places,
): Promise<FoundPlaces> {
  const nothing = { workspaces: [], currentWorkspace: null, unreachable: false, outOfReach: false }
  // Most addresses name a place that exists, so its workspaces need not wait for the organizations.
  const [listed, expected] = await Promise.all([listOrganizations().catch(() => null), workspacesOf(asked.orgSlug)])
  const organizations = listed ?? withOrganizationOf(known.organizations, asked.orgSlug, expected?.[0])
  const requested = findBySlug(organizations, asked.orgSlug)
  const wanted = requested ?? findBySlug(organizations, last?.orgSlug) ?? preferredPlace(organizations)
  if (!wanted) return { ...nothing, organizations, currentOrg: null, unreachable: !listed }

  const isKnown = known.currentOrg?.id === wanted.id && known.workspaces.length > 0
  const loaded = wanted.slug === asked.orgSlug ? expected : await workspacesOf(wanted.slug)
  const own =
    loaded ?? (isKnown ? known.workspaces : listed && (await workspaceAlone({ ...asked, orgSlug: wanted.slug })))
  if (!own) return { ...nothing, organizations, currentOrg: wanted, unreachable: true }
  const home = own.length ? { org: wanted, workspaces: own } : await findInhabited(organizations)
  if (!home) return { ...nothing, organizations, currentOrg: wanted }

  const { org, workspaces } = home
  const bySlug = (slug: string | undefined) => workspaces.find((workspace) => workspace.slug === slug)
  const exact = bySlug(asked.wsSlug)
  const remembered = findBySlug([org], last?.orgSlug) && bySlug(last?.wsSlug)
  return {
    organizations,
    currentOrg: org,
    workspaces,
    currentWorkspace: exact ?? remembered ?? preferredPlace(workspaces) ?? null,
    unreachable: false,
    outOfReach: org !== requested || (!exact && asked.wsSlug !== ANY_WORKSPACE),
  }
}
