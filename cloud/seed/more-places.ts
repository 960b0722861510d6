/*
 * Adds workspaces to a cloud that already holds the accounts of PEOPLE and the organization ORG.
 * The default seed gives Nora an own organization with a first workspace and makes her an owner of
 * the lab; the large one fills a new workspace of ORG with 2000 members and 100 agents. Accounts
 * are looked up with a non-null assertion, so both depend on earlier seeds.
 */
import { addAgent } from '../agents/agents.ts'
import { openFirstWorkspace, openOrganization } from '../people/new-workspace.ts'
import { accounts } from '../server/accounts.ts'
import { memberships, organizationMembers, organizations, workspaces } from '../server/directory.ts'
import type { Seed } from '../server/seeds.ts'
import { LAB_WORKSPACE, ORG, PEOPLE } from './ids.ts'

export const needs = ['directory', 'lab']

/** Nora has a place of her own, still without a project, and owns the lab together with Ada. */
const seed: Seed = (cloud) => {
  const nora = accounts(cloud).get(PEOPLE.nora)!
  const own = openOrganization(cloud, nora, { name: 'Nora Okafor', slug: 'nora', isPersonal: true })
  Object.assign(openFirstWorkspace(cloud, own, nora), { setupCompleted: true })
  memberships(cloud).add({ workspaceId: LAB_WORKSPACE, userId: PEOPLE.nora, roleSlug: 'owner' })
}
export default seed

export const CROWD = { slug: 'crowd', members: 2000, agents: 100 }

/** A workspace in which nearly everybody of a large company works. */
export const large: Seed = (cloud) => {
  const ada = accounts(cloud).get(PEOPLE.ada)!
  const { id: workspaceId } = openFirstWorkspace(cloud, organizations(cloud).get(ORG)!, ada)
  workspaces(cloud).change(workspaceId, { name: 'Everybody', slug: CROWD.slug, setupCompleted: true })
  const model = accounts(cloud).get(PEOPLE.marc)!
  for (let at = 1; at <= CROWD.members; at++) {
    const userId = `user-crowd-${at}`
    // Marc's account is the template; the fields after the spread replace his id, name and e-mail,
    // which must differ per person.
    accounts(cloud).add({ ...model, id: userId, name: `Person ${at}`, email: `person-${at}@acme.test` })
    organizationMembers(cloud).add({ organizationId: ORG, userId, role: 'member' })
    // Numbers divisible by nine become viewers: 9, 18 and so on up to 1998, which makes 222 of the
    // 2000.
    memberships(cloud).add({ workspaceId, userId, roleSlug: at % 9 ? 'member' : 'viewer' })
  }
  for (let at = 1; at <= CROWD.agents; at++)
    addAgent(cloud, { workspaceId, slug: `crowd-${at}`, name: `Assistant ${at}`, tools: ['list_cards'] })
}
