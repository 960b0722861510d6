/*
 * Checks what an agent may do with its tools, and what happens when people have to approve. The
 * first two tests go through the HTTP gateway: a lease ties a mission to one computer, and its
 * token then opens the mission's tools. The last test calls callMissionTool directly to follow
 * proposals over several missions. All of them reach into the rows of the running test server, so
 * they can prepare a state and read the effect without another request.
 */
import { expect, it } from 'vitest'
import type { ToolCompilation } from '../../shared/runners.ts'
import { addAgent } from '../agents/agents.ts'
import { addMission, changeMission, policyHashOf } from '../agents/missions.ts'
import { proposals } from '../agents/proposals.ts'
import { allowedToolIds } from '../agents/tool-access.ts'
import { presetPolicy } from '../agents/tool-catalog.ts'
import { documents } from '../documents/documents.ts'
import { comments } from '../projects/card-talk.ts'
import { cards, changeCard } from '../projects/cards.ts'
import { columnsOfScope, defaultScopeOf } from '../projects/projects.ts'
import { PEOPLE, SEED_PASSWORD, WORKSPACE } from '../seed/ids.ts'
import { CARDS } from '../seed/plan.ts'
import { playMission, queueCardMission, subjectOf } from './agent-work.ts'
import { callMissionTool } from './mission-tools.ts'
import { moveCard } from './tool-deeds.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const local = testCloud()

/**
 * Sends a real request, because these tests need their own tokens and headers. An empty answer
 * stays an empty string, as JSON.parse would throw on it.
 */
const post = async (path: string, token: string, body: unknown, headers: Record<string, string> = {}) => {
  const response = await fetch(local.server.url + path, {
    method: 'POST',
    headers: { 'content-type': 'application/json', authorization: `Bearer ${token}`, ...headers },
    body: JSON.stringify(body),
  })
  const text = await response.text()
  // oxlint-disable-next-line typescript/no-explicit-any -- the test reads whatever the cloud answers
  return { status: response.status, body: (text && JSON.parse(text)) as any }
}

const RPC = { jsonrpc: '2.0', id: 1, method: 'tools/call' }

it('lends the tools of a mission to the computer that runs it, for as long as it runs', async () => {
  const account = await post('/auth/login', '', { email: 'ada@acme.test', password: SEED_PASSWORD })
  const session = account.body.access_token as string
  // The mission may use two tools, but the compilation below hands only one of them to the
  // gateway. That difference is what the refused call further down relies on.
  const mission = addMission(local.server.cloud, {
    workspaceId: WORKSPACE,
    agentUserId: 'agent',
    launcherUserId: PEOPLE.ada,
    objective: 'Tidy up',
    executionMode: 'local_desktop',
    status: 'running',
    hostId: 'this-computer',
    allowedToolIds: ['get_card_details', 'add_comment'],
  })
  const gatewayToolIds = ['get_card_details']
  // The lease is expected to repeat this hash, so it is computed from the mission's own policy and
  // not made up.
  const toolCompilation = { policyHash: policyHashOf(mission), gatewayToolIds } as ToolCompilation
  changeMission(local.server.cloud, mission.id, { toolCompilation })

  const lend = (host: string) =>
    post(`/mcp/mission/leases/${mission.id}`, session, { ttlSeconds: 900 }, { 'x-quillon-desktop-host-id': host })
  // Only the computer named in the mission's hostId gets a lease, even with a valid session.
  expect((await lend('another-computer')).status).toBe(409)
  const lease = (await lend('this-computer')).body
  expect(lease).toMatchObject({ missionRunId: mission.id, policyHash: policyHashOf(mission) })

  // Uses the lease's token unless told otherwise, which lets the next line show that the session
  // of a person does not open the gateway.
  const ask = (method: string, params?: unknown, token = lease.token) =>
    post('/mcp/mission', token, { jsonrpc: '2.0', id: 1, method, params })
  expect((await ask('tools/list', {}, session)).status).toBe(401)
  // A JSON-RPC message without an id is a notification and gets no result, only the 202.
  expect(
    (await post('/mcp/mission', lease.token, { jsonrpc: '2.0', method: 'notifications/initialized' })).status,
  ).toBe(202)
  expect((await ask('tools/list')).body.result.tools).toMatchObject([{ name: 'get_card_details' }])
  expect((await ask('tools/call', { name: 'get_card_details' })).body.result.isError).toBe(false)
  // The mission allows this tool but the gateway does not offer it, so it is refused as invalid
  // parameters.
  expect((await ask('tools/call', { name: 'add_comment' })).body.error.code).toBe(-32602)
  // The list must have exactly this one entry: the refused call leaves no trace.
  expect(mission.toolExecutions).toMatchObject([{ toolId: 'get_card_details', status: 'executed' }])

  // Ending the mission is enough to make the token worthless; nobody has to withdraw the lease.
  changeMission(local.server.cloud, mission.id, { status: 'completed' })
  expect((await ask('tools/list')).status).toBe(401)
})

// The last column counts the comments that are there right after the first call, before anybody
// approves: 1 for the autonomous agent with all tools, 0 for the others.
it.each([
  ['read', 'supervised', false, 0],
  ['supervised', 'supervised', true, 0],
  ['all', 'supervised', true, 0],
  ['all', 'autonomous', true, 1],
] as const)('lets an agent with “%s” that is %s do what its page says', async (preset, autonomyMode, mayWrite, at) => {
  const { cloud } = local.server
  const session = (await post('/auth/login', '', { email: 'ada@acme.test', password: SEED_PASSWORD })).body.access_token
  const slug = `${preset}-${autonomyMode}`
  const rights = { toolAccessPolicy: presetPolicy(preset), autonomyMode }
  const agent = addAgent(cloud, { workspaceId: WORKSPACE, slug, name: slug, ...rights })
  const allowed = allowedToolIds(cloud, agent)
  expect(allowed.includes('add_comment')).toBe(mayWrite)
  const card = cards(cloud).get(CARDS.checkout.id)!
  // Clears the card of older proposals, so each case begins with nothing asked or approved.
  for (const { id } of proposals(cloud).filter(({ cardId }) => cardId === card.id)) proposals(cloud).remove(id)
  const order = { workspaceId: WORKSPACE, agentUserId: agent.userId, launcherUserId: PEOPLE.ada, objective: 'Look' }
  const said = () => comments(cloud).filter(({ authorId }) => authorId === agent.userId)

  const there = { executionMode: 'local_desktop', status: 'running', hostId: 'this-computer' } as const
  const mission = addMission(cloud, { ...order, ...there, ...subjectOf(cloud, card), allowedToolIds: allowed })
  const toolCompilation = { policyHash: policyHashOf(mission), gatewayToolIds: allowed } as ToolCompilation
  changeMission(cloud, mission.id, { toolCompilation })
  const host = { 'x-quillon-desktop-host-id': 'this-computer' }
  const { token } = (await post(`/mcp/mission/leases/${mission.id}`, session, {}, host)).body
  const params = { name: 'add_comment', arguments: { content: 'Seen' } }
  // Tells whether the gateway took the call, not whether the deed was done: a refusal has an error
  // in place of a result, while a proposal is a result too.
  const write = async () => 'result' in (await post('/mcp/mission', token, { ...RPC, params })).body
  expect(await write()).toBe(mayWrite)
  expect(said()).toHaveLength(at)
  const asked = () => proposals(cloud).filter(({ actorId, status }) => actorId === agent.userId && status === 'pending')
  // One proposal for the supervised agents that may write (1 - 0), none for the autonomous one (1
  // - 1), and none for the reader.
  expect(asked()).toHaveLength(mayWrite ? 1 - at : 0)
  for (const { id } of asked())
    await post(`/orgs/acme/workspaces/default/agent-runtime/proposals/${id}/approve`, session, {})
  // Nobody is asked twice.
  if (!at) await write()
  // The repeated call finds the approved proposal, so it neither asks again nor writes a second
  // comment.
  expect(asked()).toEqual([])
  // Approving has carried out the deed, so in the end every agent that may write has exactly one
  // comment.
  expect(said()).toHaveLength(mayWrite ? 1 : 0)
  // Whoever takes the card up again knows that it is done.
  const next = queueCardMission(cloud, agent, card, PEOPLE.ada).objective
  // Only the supervised writers needed an approval, so only their next objective speaks of one.
  expect(next.includes('Approved by people and done since')).toBe(mayWrite && !at)

  // In the cloud it is the same with the document that it would write.
  const played = addMission(cloud, order)
  // No computer is involved here. The supervised writer stops and waits with its document
  // unwritten, the autonomous one writes it, and the reader completes without any.
  await playMission(cloud, played)
  expect(played.status).toBe(mayWrite && !at ? 'awaiting_approval' : 'completed')
  expect(documents(cloud).filter(({ ownerId }) => ownerId === agent.userId)).toHaveLength(at)
})

it('asks once more for what people have undone since, and leaves alone what they have written since', async () => {
  const { cloud } = local.server
  const { userId: agentUserId } = addAgent(cloud, { workspaceId: WORKSPACE, slug: 'asks', name: 'Asks' })
  const card = cards(cloud).get(CARDS.checkout.id)!
  const order = { workspaceId: WORKSPACE, agentUserId, launcherUserId: PEOPLE.ada, objective: 'Look' }
  const own = () => proposals(cloud).filter(({ actorId }) => actorId === agentUserId)
  // Approves the pending proposal and returns its status afterwards. The row is the live one, so
  // it already shows how the deed went.
  const decide = async () => {
    const asked = own().find(({ status }) => status === 'pending')!
    await local.as('ada')('POST', `/orgs/acme/workspaces/default/agent-runtime/proposals/${asked.id}/approve`)
    return asked.status
  }
  // Every call starts a new mission with a fresh look at the card, so none of these is held back
  // for an outdated description.
  const use = (toolId: string, input: Record<string, unknown>) =>
    callMissionTool(cloud, addMission(cloud, { ...order, ...subjectOf(cloud, card) }), toolId, input)

  const [first, second] = columnsOfScope(cloud, defaultScopeOf(cloud, card.projectId)!.id)
  // Asks for the same move from two different columns. The wish is the same and still pending, so
  // there is one proposal.
  for (const column of [first!, second!]) {
    moveCard(cloud, card, column)
    use('move_card', { column: 'Done' })
  }
  expect(own()).toHaveLength(1)
  expect(await decide()).toBe('approved')
  // The card is still where the approval put it, so nobody is asked again. Once it is moved back,
  // the same call makes a new proposal.
  use('move_card', { column: 'Done' })
  expect(own()).toHaveLength(1)
  moveCard(cloud, card, first!)
  use('move_card', { column: 'Done' })
  expect(await decide()).toBe('approved')

  use('update_card', { description: 'Shorter' })
  // The text changes between asking and approving. The approval then fails and leaves the team's
  // words alone.
  changeCard(cloud, card.id, { description: 'What the team has agreed on' })
  expect(await decide()).toBe('failed')
  expect(card.description).toBe('What the team has agreed on')
  // A failed proposal does not block the same wish: this one starts from the current text and goes
  // through.
  use('update_card', { description: 'Shorter' })
  expect(await decide()).toBe('approved')
  expect(card.description).toBe('Shorter')

  // An agent that has read an older text asks only once it knows the newest.
  const mission = addMission(cloud, { ...order, ...subjectOf(cloud, card) })
  // The mission was made before this change, so its own copy of the card still has the older text.
  changeCard(cloud, card.id, { description: 'Written while it worked' })
  const ask = () => callMissionTool(cloud, mission, 'update_card', { description: 'Shortest' }).content[0]!.text
  // The first try returns the new text in place of a proposal. The second passes, since the agent
  // has now been told.
  expect(ask()).toContain('Written while it worked')
  expect(own().filter(({ status }) => status === 'pending')).toEqual([])
  ask()
  expect(mission.toolExecutions.map(({ status }) => status)).toEqual(['failed', 'proposal_created'])
  expect(await decide()).toBe('approved')
})
