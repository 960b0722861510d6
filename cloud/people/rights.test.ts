/*
 * Tests through real requests who may change roles, members and places, and what must hold
 * afterwards. The hook first gives Nora and Iris their higher roles; a table then runs one request
 * per row and compares status or code. The tests below it need several steps, because they check
 * what a change leaves behind: closed sockets, projects with a new owner, forgotten keys. Some
 * prepare rows directly in the cloud's tables where no request is under test.
 */
import { beforeEach, expect, it } from 'vitest'
import { listen } from '../../tests/support/cloud-socket.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { agents } from '../agents/agents.ts'
import { membersOfProject } from '../projects/projects.ts'
import { memberships, organizationMembers, organizations, workspaces } from '../server/directory.ts'
import { FRENCH_WORKSPACE, ORG, PEOPLE, WORKSPACE } from '../seed/ids.ts'
import { PROJECTS } from '../seed/plan.ts'

const WS = '/orgs/acme/workspaces/default'
const WEB = `${WS}/projects/${PROJECTS.relaunch.id}`

const local = testCloud()

type Who = keyof typeof PEOPLE
/**
 * A number as the answer is the expected status; a string is the expected code in the body.
 */
type Case = [who: Who, call: string, body: object | undefined, answer: number | string]

/** Nora is a second owner, everywhere; Iris a second administrator. */
beforeEach(() => {
  const { cloud } = local.server
  const isOne = (userId: string) => (row: { userId: string }) => row.userId === userId
  for (const [userId, role] of [
    [PEOPLE.nora, 'owner'],
    [PEOPLE.iris, 'admin'],
  ] as const) {
    // The role is stored once in the organization and once in each workspace, under different
    // field names, so both tables are changed.
    for (const { id } of organizationMembers(cloud).filter(isOne(userId)))
      organizationMembers(cloud).change(id, { role })
    for (const { id } of memberships(cloud).filter(isOne(userId))) memberships(cloud).change(id, { roleSlug: role })
  }
})

/**
 * Agents with a systemKey are passed over. The result has two ids: its own for the agents route
 * and userId for the members route.
 */
const someAgent = () =>
  agents(local.server.cloud).find(({ workspaceId, systemKey }) => workspaceId === WORKSPACE && !systemKey)!

const NOT_HELD = 'AUTHORIZATION_DELEGATION_MISSING_PERMISSIONS'
const OWNERS_GIVE = 'AUTHORIZATION_SENSITIVE_PERMISSION_OWNER_REQUIRED'
const OWNERS = 'AUTHORIZATION_OWNER_REQUIRED'
const LAST = 'AUTHORIZATION_LAST_OWNER_FORBIDDEN'
const member = (who: Who) => `${WS}/members/${PEOPLE[who]}`
const inOrganization = (who: Who) => `/organizations/acme/members/${PEOPLE[who]}`
const inProject = (who: Who) => `${WEB}/members/${PEOPLE[who]}`
const role = (name: string) => ({ role: name })
/**
 * Marc is refused and Ada accepted with this same body, so the difference lies in who asks.
 */
const statuses = { statuses: [{ name: 'Open', color: '#112233', progress: 0 }] }

// What is allowed stands last where it would change who the others are.
const CASES: Case[] = [
  ['lea', `PATCH ${member('marc')}`, role('owner'), NOT_HELD],
  ['lea', `PATCH ${member('marc')}`, role('admin'), OWNERS_GIVE],
  ['lea', `POST ${WS}/members/invite`, { email: 'new@acme.test', role: 'admin' }, OWNERS_GIVE],
  ['lea', `PATCH ${member('nora')}`, role('member'), NOT_HELD],
  ['lea', `DELETE ${member('nora')}`, undefined, NOT_HELD],
  ['lea', `PATCH ${member('iris')}`, { pilotageRole: 'viewer' }, OWNERS_GIVE],
  ['lea', `DELETE ${member('iris')}`, undefined, OWNERS_GIVE],
  ['lea', `PATCH ${member('marc')}`, role('viewer'), 204],
  ['nora', `PATCH ${member('marc')}`, role('admin'), 204],
  ['nora', `POST ${WS}/roles`, { name: 'Keeper', permissions: ['workspace.manage_roles'] }, 200],
  ['lea', `POST ${WS}/roles`, { name: 'Thief', permissions: ['workspace.manage_roles'] }, OWNERS_GIVE],

  ['lea', `PATCH ${inOrganization('marc')}`, role('admin'), OWNERS],
  ['lea', `PATCH ${inOrganization('nora')}`, role('member'), OWNERS],
  ['lea', `DELETE ${inOrganization('nora')}`, undefined, OWNERS],
  ['lea', `DELETE ${inOrganization('iris')}`, undefined, OWNERS],
  ['nora', `DELETE ${inOrganization('ada')}`, undefined, OWNERS],
  ['nora', `PATCH ${inOrganization('marc')}`, role('admin'), 204],

  ['marc', `DELETE ${inProject('ada')}`, undefined, OWNERS],
  ['marc', `POST ${WEB}/members`, { email: 'victor@acme.test' }, OWNERS],
  ['marc', `PATCH ${WEB}/progress-statuses`, statuses, OWNERS],
  ['marc', `DELETE ${WEB}/progress-statuses`, undefined, OWNERS],
  ['ada', `DELETE ${inProject('ada')}`, undefined, LAST],
  ['ada', `PATCH ${WEB}/progress-statuses`, statuses, 200],
]

it.each(CASES)('%s: %s %j gives %s', async (who, call, body, answer) => {
  // Method and path are parted at the space, so a path in the table must not contain one.
  const [method, path] = call.split(' ') as [string, string]
  const { status, body: said } = await local.as(who)(method, path, body)
  // Where a code is expected, the status itself isn't compared.
  expect(typeof answer === 'number' ? status : said.code).toBe(answer)
})

it('makes no agent an owner, nor gives it more than whoever sets it up holds', async () => {
  const { id, userId } = someAgent()
  const ada = local.as('ada')
  expect((await ada('PATCH', `${WS}/members/${userId}`, role('owner'))).body.code).toBe('AGENT_OWNER_ROLE_FORBIDDEN')
  // Marc gets a role with just these two permissions. He may then manage members, yet setting the
  // agent to role-admin fails, since that role holds more than he does.
  const keeper = { name: 'People', permissions: ['workspace.read', 'workspace.manage_members'] }
  const { body: people } = await ada('POST', `${WS}/roles`, keeper)
  await ada('PATCH', member('marc'), { roleId: people.id })
  const marc = local.as('marc')
  expect((await marc('PATCH', `${WS}/agents/${id}`, { roleId: 'role-admin' })).body.code).toBe(NOT_HELD)
})

it('lets whoever is removed from an organization neither read nor hear its workspaces', async () => {
  const [ada, victor] = [local.as('ada'), local.as('victor')]
  const { socket, events } = await listen(local.server.url, victor, 'scope')
  // The join must succeed first; otherwise the silence at the end would prove nothing.
  expect(await socket.emitWithAck('join:workspace-projects', WORKSPACE)).toEqual({ ok: true })
  // Registered before the removal, because a disconnect that came earlier than the listener would
  // be missed and the test would hang.
  const ended = new Promise((done) => socket.once('disconnect', done))
  expect((await ada('DELETE', inOrganization('victor'))).status).toBe(204)
  await ended
  // The answer is 404: to Victor the workspace looks as if it didn't exist.
  expect((await victor('GET', `${WS}/projects`)).status).toBe(404)
  // Creates something that members would hear about, after the socket has closed.
  await ada('POST', `${WS}/projects`, { name: 'Behind closed doors' })
  expect(events()).toEqual([])
})

it('keeps an owner for every workspace and project that somebody leaves', async () => {
  const { cloud } = local.server
  const [ada, nora] = [local.as('ada'), local.as('nora')]
  // Nora opens the restricted project herself, so it needs another owner once she is gone.
  const { id } = (await nora('POST', `${WS}/projects`, { name: 'Mine', accessMode: 'restricted' })).body
  // With Ada a mere member here, Nora is the last owner of the French workspace. That alone must
  // stop her removal from the whole organization.
  for (const row of memberships(cloud).filter(({ workspaceId }) => workspaceId === FRENCH_WORKSPACE))
    if (row.userId === PEOPLE.ada) memberships(cloud).change(row.id, { roleSlug: 'member' })
  expect((await ada('DELETE', inOrganization('nora'))).body.code).toBe(LAST)
  // Refused as a whole: nothing is half done.
  expect((await nora('GET', WS)).status).toBe(200)
  // Leaving only the default workspace works, since Ada is still an owner there.
  expect((await ada('DELETE', member('nora'))).status).toBe(204)
  // toMatchObject compares the length of the list too: Ada must be the only member left, as owner.
  expect(membersOfProject(cloud, id)).toMatchObject([{ userId: PEOPLE.ada, role: 'owner' }])
})

it('deletes no personal place', async () => {
  const { cloud } = local.server
  const ada = local.as('ada')
  // The flag is kept on the organization and on the workspace separately, so changing one row
  // doesn't change the other; both are set by hand.
  organizations(cloud).change(ORG, { isPersonal: true })
  workspaces(cloud).change(WORKSPACE, { isPersonal: true })
  for (const path of [WS, '/organizations/acme'])
    expect((await ada('DELETE', path)).body.code).toBe('PERSONAL_PLACE_STAYS')
})

it('forgets the key of an AI account that moves to another address', async () => {
  const ada = local.as('ada')
  const at = `${WS}/ai-config/profiles`
  const first = { name: 'Ours', provider: 'custom', baseUrl: 'https://models.acme.test/v1', apiKey: 'sk-secret-1234' }
  const { id } = (await ada('POST', at, first)).body
  // Gives back the hint of the key after saving, or undefined when no key is kept.
  const save = async (changes: object) => (await ada('PUT', `${at}/${id}`, changes)).body.apiKeyHint
  // Sending the same address again is no move, so the key stays.
  expect(await save({ name: 'Renamed', baseUrl: first.baseUrl })).toBe('…1234')
  expect(await save({ baseUrl: 'https://elsewhere.test/v1' })).toBeUndefined()
  expect(await save({ baseUrl: first.baseUrl, apiKey: 'sk-secret-5678' })).toBe('…5678')
  // Another provider loses the key as well. The step before had to store a new one, or undefined
  // would show nothing here.
  expect(await save({ provider: 'openrouter' })).toBeUndefined()
})
