/*
 * Removes an account with its sessions, its memberships and the places it owns. Both reasons to
 * refuse, a legal hold and places that others still use, are checked before the first row goes, so
 * a refused account loses nothing. The second refusal carries the list of those places.
 */
import { accounts, sessions, type Account } from '../server/accounts.ts'
import { Refusal } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { memberships, organizationMembers, organizations, workspaces } from '../server/directory.ts'
import { projectMembers } from '../projects/projects.ts'

/** What somebody else still works in and nobody else owns. */
function sharedBelongings(cloud: Cloud, { id }: Account) {
  // Agents do not count as others: a workspace with its owner and two agents may go. A member
  // whose account is not found does count.
  const hasOthers = (rows: { userId: string }[]) =>
    rows.some(({ userId }) => userId !== id && !accounts(cloud).get(userId)?.isAgent)
  const shared = organizations(cloud).filter(
    (row) => row.ownerId === id && hasOthers(organizationMembers(cloud).filter((m) => m.organizationId === row.id)),
  )
  const places = workspaces(cloud).filter(
    (row) => row.ownerId === id && hasOthers(memberships(cloud).filter((m) => m.workspaceId === row.id)),
  )
  return {
    organizations: shared.map(({ slug, name }) => ({ slug, name })),
    workspaces: places.map(({ slug, name, organizationId }) => ({
      slug,
      name,
      organizationSlug: organizations(cloud).get(organizationId)?.slug,
    })),
    projects: [],
  }
}

/** Deletes an account with its own places, unless its data must stay. */
export function deleteAccount(cloud: Cloud, account: Account) {
  if (account.underLegalHold)
    throw new Refusal(409, 'ACCOUNT_DATA_UNDER_LEGAL_HOLD', 'The data of this account must be kept.')
  const blockers = sharedBelongings(cloud, account)
  if (blockers.organizations.length || blockers.workspaces.length)
    throw new Refusal(409, 'ACCOUNT_SHARED_DATA_OWNED', 'Others still work in what this account owns.', { blockers })
  const isOwn = ({ userId }: { userId: string }) => userId === account.id
  // The filter gives a new list, so rows can leave the table while the loop runs.
  for (const table of [sessions(cloud), memberships(cloud), organizationMembers(cloud), projectMembers(cloud)])
    for (const row of table.filter(isOwn)) table.remove(row.id)
  // After the check above, no other person is left in these places, at most agents.
  for (const table of [workspaces(cloud), organizations(cloud)])
    for (const row of table.filter(({ ownerId }) => ownerId === account.id)) cloud.removeWhole(row.id)
  accounts(cloud).remove(account.id)
}
