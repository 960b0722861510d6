/*
 * Hands the computer that runs a mission a token with an end, then answers the MCP calls made with
 * it. A member of the workspace trades a mission's id for a lease; the runner posts JSON-RPC
 * messages with the token as bearer, and `leasedMission` turns that into the mission on which
 * `perform` acts. Lease and mission status are read again on each call, so a mission that stops
 * running ends its leases too.
 */
import { randomBytes } from 'node:crypto'
import { answered, Refusal, type PublicCall, type Routes } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { hostOf } from '../agents/desktop-hosts.ts'
import { membershipOf } from '../server/directory.ts'
import { callMissionTool, describeMissionTool } from '../work/mission-tools.ts'
import { missions, type MissionRow } from '../agents/missions.ts'

/** The right of one run to the mission's tools; the token is its id. */
interface LeaseRow {
  id: string
  missionRunId: string
  /**
   * Milliseconds since the epoch, to be compared with `Date.now()`; the route that grants a lease
   * sends it out as ISO text.
   */
  expiresAt: number
}

const leases = (cloud: Cloud) => cloud.table<LeaseRow>('missionLeases')

/** The mission for which the caller holds a lease, as long as it runs. */
function leasedMission({ cloud, request }: PublicCall): MissionRow {
  const token = /^Bearer (\S+)$/.exec(request.get('authorization') ?? '')?.[1] ?? ''
  const lease = leases(cloud).get(token)
  const mission = lease && missions(cloud).get(lease.missionRunId)
  // Unknown token, lease run out and mission no longer running share one refusal, so the caller
  // can't tell them apart.
  if (!mission || lease.expiresAt < Date.now() || mission.status !== 'running')
    throw new Refusal(401, 'MISSION_LEASE_INVALID', 'The mission lease is unknown or has ended.')
  return mission
}

interface RpcMessage {
  id?: unknown
  method?: string
  params?: { protocolVersion?: string; name?: string; arguments?: Record<string, unknown> }
}

/**
 * Spread into the JSON-RPC reply, which has to carry either a result or an error, not both.
 */
type Outcome = { result: unknown } | { error: { code: number; message: string } }

function perform(cloud: Cloud, mission: MissionRow, { method, params = {} }: RpcMessage): Outcome {
  // A mission whose tools were not compiled is granted none: its list is empty and each tool call
  // is refused.
  const granted = mission.toolCompilation?.gatewayToolIds ?? []
  switch (method) {
    case 'initialize':
      return {
        result: {
          protocolVersion: params.protocolVersion ?? '2025-06-18',
          capabilities: { tools: { listChanged: false } },
          serverInfo: { name: 'quillon-missions', version: '1.0.0' },
        },
      }
    case 'ping':
      return { result: {} }
    case 'tools/list':
      return { result: { tools: granted.map(describeMissionTool) } }
    case 'tools/call':
      // Checks the same list that `tools/list` shows. The refusal is an ordinary reply with an
      // error inside, not an HTTP failure.
      if (!params.name || !granted.includes(params.name))
        return {
          error: { code: -32602, message: `This mission may not use ${params.name ?? 'a tool without a name'}.` },
        }
      return { result: callMissionTool(cloud, mission, params.name, params.arguments ?? {}) }
    default:
      return { error: { code: -32601, message: 'Method not found.' } }
  }
}

const routes: Routes = (api, cloud) => {
  api.account.post('/mcp/mission/leases/:missionRunId', (call) => {
    const mission = missions(cloud).get(call.params['missionRunId'] ?? '')
    if (!mission || !membershipOf(cloud, mission.workspaceId, call.user.id))
      throw new Refusal(404, 'MISSION_NOT_FOUND', 'There is no such mission.')
    // The tools have to be compiled already, because the reply carries their `policyHash`.
    if (mission.status !== 'running' || mission.hostId !== hostOf(call) || !mission.toolCompilation)
      throw new Refusal(409, 'MISSION_NOT_RUNNING', 'This computer does not run the mission.')
    // Between a minute and an hour: 30 becomes 60 and 7200 becomes 3600, while a missing, zero or
    // unreadable value falls to 900.
    const seconds = Math.min(3600, Math.max(60, Number(call.body['ttlSeconds']) || 900))
    const expiresAt = Date.now() + seconds * 1000
    // The token is the row's id, so `leasedMission` gets the lease by key and needs no search.
    const { id: token } = leases(cloud).add({
      id: randomBytes(32).toString('base64url'),
      missionRunId: mission.id,
      expiresAt,
    })
    const { policyHash } = mission.toolCompilation
    return {
      missionRunId: mission.id,
      policyHash,
      token,
      url: '/mcp/mission',
      expiresAt: new Date(expiresAt).toISOString(),
    }
  })

  // Runners speak MCP here: one JSON-RPC message a request, one JSON reply.
  api.public.post('/mcp/mission', (call) => {
    const mission = leasedMission(call)
    const message = call.body as RpcMessage
    // A JSON-RPC message without an id is a notification: it expects no reply and is not
    // performed, only acknowledged with 202.
    if (message.id !== undefined) return { jsonrpc: '2.0', id: message.id, ...perform(cloud, mission, message) }
    call.response.status(202).end()
    return answered
  })

  api.public.get('/mcp/mission', ({ response }) => {
    // The server never speaks first.
    response.status(405).set('Allow', 'POST').end()
    return answered
  })
}
export default routes
