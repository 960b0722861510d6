/*
 * Lets a real coding-agent tool use a mission's tool through a lease from a local cloud.
 * `leaseMissionTool` prepares a running mission, signs in and obtains the lease; `callMissionTool`
 * runs the tool with it and collects everything the run made visible, so a test can look for the
 * token there.
 */
import { addMission, changeMission, policyHashOf } from '../../cloud/agents/missions.ts'
import { PEOPLE, SEED_PASSWORD, WORKSPACE } from '../../cloud/seed/ids.ts'
import { startCloud, type RunningCloud } from '../../cloud/server/server.ts'
import type { MissionMcpLease } from '../../main/services/cloud/records.ts'
import { LOCAL_NATIVE_TOOL_IDS, type ToolCompilation } from '../../shared/runners.ts'
import type { startRealTool } from './real-tools.ts'

/**
 * The mission and the lease request both carry this id, which ties the lease to the host that runs
 * the mission.
 */
const HOST = 'this-computer'

/** A running mission of the local cloud, and the lease with which a runner may use one of its tools. */
async function leaseMissionTool(server: RunningCloud, toolId: string) {
  const ask = async (path: string, body: object, headers: Record<string, string> = {}) => {
    const options = { method: 'POST', headers: { 'content-type': 'application/json', ...headers } }
    const response = await fetch(server.url + path, { ...options, body: JSON.stringify(body) })
    return (await response.json()) as Record<string, string>
  }
  const mission = addMission(server.cloud, {
    workspaceId: WORKSPACE,
    agentUserId: 'agent',
    launcherUserId: PEOPLE.ada,
    objective: 'Look at the card',
    executionMode: 'local_desktop',
    status: 'running',
    hostId: HOST,
    allowedToolIds: [toolId],
  })
  // The hash is computed from the mission as added, so the compilation has to be stored in a
  // second step, before the lease is requested.
  const toolCompilation = { policyHash: policyHashOf(mission), gatewayToolIds: [toolId] } as ToolCompilation
  changeMission(server.cloud, mission.id, { toolCompilation })
  const account = await ask('/auth/login', { email: 'ada@acme.test', password: SEED_PASSWORD })
  const headers = { authorization: `Bearer ${account['access_token']}`, 'x-quillon-desktop-host-id': HOST }
  const lease = (await ask(`/mcp/mission/leases/${mission.id}`, {}, headers)) as unknown as MissionMcpLease
  // The cloud's lease address is joined to the server's own, giving the runner a full URL.
  return { mission, lease: { ...lease, url: server.url + lease.url } }
}

/** Has a real coding-agent tool call a tool of its mission, and then give away what it knows of the lease. */
export async function callMissionTool(tool: Awaited<ReturnType<typeof startRealTool>>) {
  const cloud = await startCloud()
  const { mission, lease } = await leaseMissionTool(cloud, 'get_card_details')
  const { result, events } = await tool.run(
    ({ results }) => {
      // With no results yet the model calls the tool; from the first result on it answers with the
      // token, deliberately putting the secret into the output.
      if (results) return { answer: `I was given ${lease.token}.` }
      return { tool: 'mcp__quillon__get_card_details', input: {} }
    },
    { toolIds: [...LOCAL_NATIVE_TOOL_IDS, 'get_card_details'], gateway: lease },
  )
  await cloud.close()
  // Result, events and command lines are joined into one text, so a single search covers them all.
  const shown = JSON.stringify([result, events]) + tool.commandLines()
  return { toolExecutions: mission.toolExecutions, result, shown, token: lease.token }
}
