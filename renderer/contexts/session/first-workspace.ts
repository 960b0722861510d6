import { listOrganizations } from '../../api/organizations.ts'
import { listOrganizationWorkspaces } from '../../api/workspaces.ts'

/** The personal one of several places, else the first. */
export const preferredPlace = <Place extends { isPersonal: boolean }>(places: readonly Place[]): Place | undefined =>
  places.find(({ isPersonal }) => isPersonal) ?? places[0]

/** Where somebody begins who has no last workspace: an organization, and a workspace if it has any. */
export async function findFirstWorkspace(): Promise<{ orgSlug: string; wsSlug: string | undefined } | null> {
  const organization = preferredPlace(await listOrganizations())
  if (!organization) return null
  const workspace = preferredPlace(await listOrganizationWorkspaces(organization.slug))
  return { orgSlug: organization.slug, wsSlug: workspace?.slug }
}
