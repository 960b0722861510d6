import { expect, it } from 'vitest'
import type { ToolCompilation } from '../../shared/runners.ts'
import { addMission, changeMission, policyHashOf } from '../agents/missions.ts'
import { PEOPLE, SEED_PASSWORD, WORKSPACE } from '../seed/ids.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const local = testCloud()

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

it('lends the tools of a mission to the computer that runs it, for as long as it runs', async () => {
  const account = await post('/auth/login', '', { email: 'ada@acme.test', password: SEED_PASSWORD })
  const session = account.body.access_token as string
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
  const toolCompilation = { policyHash: policyHashOf(mission), gatewayToolIds } as ToolCompilation
  changeMission(local.server.cloud, mission.id, { toolCompilation })

  const lend = (host: string) =>
    post(`/mcp/mission/leases/${mission.id}`, session, { ttlSeconds: 900 }, { 'x-quillon-desktop-host-id': host })
  expect((await lend('another-computer')).status).toBe(409)
  const lease = (await lend('this-computer')).body
  expect(lease).toMatchObject({ missionRunId: mission.id, policyHash: policyHashOf(mission) })

  const ask = (method: string, params?: unknown, token = lease.token) =>
    post('/mcp/mission', token, { jsonrpc: '2.0', id: 1, method, params })
  expect((await ask('tools/list', {}, session)).status).toBe(401)
  expect(
    (await post('/mcp/mission', lease.token, { jsonrpc: '2.0', method: 'notifications/initialized' })).status,
  ).toBe(202)
  expect((await ask('tools/list')).body.result.tools).toMatchObject([{ name: 'get_card_details' }])
  expect((await ask('tools/call', { name: 'get_card_details' })).body.result.isError).toBe(false)
  expect((await ask('tools/call', { name: 'add_comment' })).body.error.code).toBe(-32602)
  expect(mission.toolExecutions).toMatchObject([{ toolId: 'get_card_details', status: 'executed' }])

  changeMission(local.server.cloud, mission.id, { status: 'completed' })
  expect((await ask('tools/list')).status).toBe(401)
})
