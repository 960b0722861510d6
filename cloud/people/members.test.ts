/*
 * Walks through invitations, roles, leaving, deleting and moving by calling the routes of a local
 * cloud, mostly as ada, and checks the codes of what is refused. The tests share one cloud and
 * build on what earlier ones left: atelier is gone after the third, and acme is a former address
 * after the fourth.
 */
import { expect, it } from 'vitest'
import type { ProjectMember } from '../../renderer/api/projects.ts'
import { projects } from '../projects/projects.ts'
import { FRENCH_WORKSPACE, PEOPLE } from '../seed/ids.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const WS = '/orgs/acme/workspaces/default'

const local = testCloud()
const ada = local.as('ada')

it('invites by mail, lets in whom the invitation is for, and nobody twice', async () => {
  const invited = await ada('POST', `${WS}/members/invite`, { email: 'tom@acme.test', role: 'viewer' })
  const accept = `/invitations/${invited.body.token}/accept`
  const nora = local.as('nora')
  // The wrong person's try leaves the invitation unused, so tom can still accept it below.
  expect((await nora('POST', accept)).body.code).toBe('INVITATION_EMAIL_MISMATCH')
  const tom = local.as('tom')
  expect((await tom('POST', accept)).body).toEqual({
    orgSlug: 'acme',
    slug: 'default',
    name: 'Studio',
    alreadyMember: false,
  })
  // Accepting again is answered like the first time instead of being refused as used.
  expect((await tom('POST', accept)).body.alreadyMember).toBe(true)
  expect((await tom('GET', WS)).body).toMatchObject({ myRole: 'viewer', myRoleName: 'Viewer' })
})

it('keeps an owner in every workspace, and gives nobody more than the giver holds', async () => {
  const role = (userId: string, name: string) => ada('PATCH', `${WS}/members/${userId}`, { role: name })
  // Ada is the only owner here, so stepping down and leaving both fail by the same rule.
  expect((await role(PEOPLE.ada, 'member')).body.code).toBe('AUTHORIZATION_LAST_OWNER_FORBIDDEN')
  expect((await ada('DELETE', `${WS}/members/me`)).body.code).toBe('AUTHORIZATION_LAST_OWNER_FORBIDDEN')
  const lea = local.as('lea')
  // Lea holds less than an owner does, so she cannot make marc one.
  const owner = await lea('PATCH', `${WS}/members/${PEOPLE.marc}`, { role: 'owner' })
  expect(owner.body.code).toBe('AUTHORIZATION_DELEGATION_MISSING_PERMISSIONS')
})

it('lets whoever leaves a workspace go from its projects too, and a workspace with all it holds', async () => {
  const { body: project } = await ada('POST', `${WS}/projects`, { name: 'Short' })
  await ada('POST', `${WS}/projects/${project.id}/members`, { email: 'nora@acme.test' })
  // Only the workspace is told that nora goes; the project has to lose her by itself.
  await ada('DELETE', `${WS}/members/${PEOPLE.nora}`)
  const members: ProjectMember[] = (await ada('GET', `${WS}/projects/${project.id}/members`)).body
  // Agents can be given work in every new project.
  expect(members.some(({ isAgent }) => isAgent)).toBe(true)
  expect(members.filter(({ isAgent }) => !isAgent)).toMatchObject([{ userId: PEOPLE.ada }])

  const { cloud } = local.server
  const rowsHere = () => projects(cloud).filter(({ workspaceId }) => workspaceId === FRENCH_WORKSPACE).length
  // Without rows beforehand, finding none afterwards would prove nothing.
  expect(rowsHere()).toBeGreaterThan(0)
  expect((await ada('DELETE', '/orgs/acme/workspaces/atelier')).status).toBe(204)
  expect(rowsHere()).toBe(0)
  // The rankings must still answer once a workspace's rows are gone.
  expect((await ada('GET', '/admin/rankings')).status).toBe(200)
})

it('moves an organization to a free address only, and remembers the former one', async () => {
  const move = (slug: string) => ada('PATCH', '/organizations/acme/slug', { slug })
  expect((await move('harbour-tea')).body.code).toBe('ORGANIZATION_SLUG_TAKEN')
  expect((await move('Not a slug')).body.code).toBe('ORGANIZATION_SLUG_INVALID')
  // Former addresses stand with the latest at the end: acme joins behind one that was there
  // already.
  expect((await move('acme-works')).body).toMatchObject({ slug: 'acme-works', previousSlugs: ['acme-labs', 'acme'] })
  // What runs meanwhile still asks there.
  expect((await ada('GET', '/orgs/acme/workspaces/default')).status).toBe(200)
  // The organization still holds its default workspace, so it cannot go yet.
  expect((await ada('DELETE', '/organizations/acme-works')).body.code).toBe('ORGANIZATION_HAS_WORKSPACES')
})

it('opens a new organization with a workspace to go to', async () => {
  await ada('POST', '/organizations', { name: 'Fresh', slug: 'fresh' })
  // Nobody asked for this workspace: it comes with the organization, and whoever opened that is
  // its owner.
  expect((await ada('GET', '/orgs/fresh/workspaces/default')).body).toMatchObject({ myRole: 'owner' })
})
