import type { ToolAccessImpact, ToolAccessPolicy } from '../../renderer/api/tool-access.ts'
import { agents } from '../agents/agents.ts'
import { Refusal, type Routes, type WorkspaceCall } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { isOnline, runnerHosts } from '../agents/desktop-hosts.ts'
import { rowOf, rowsOf, textOf } from '../server/input.ts'
import { toolAccessProfiles, type ToolAccessProfileRow } from '../agents/tool-access.ts'
import { CATALOG_REVISION, catalogCapabilities, catalogTools, countDecisions } from '../agents/tool-catalog.ts'

const MANAGE = 'workspace.manage_members'

/** The runners that the computers of the workspace offer, with how far they can be held to a policy. */
const runnerContexts = (call: WorkspaceCall, provider?: string, machineId?: string) =>
  rowsOf(call, runnerHosts(call.cloud))
    .filter((host) => isOnline(host) && (!machineId || host.machineId === machineId))
    .flatMap((host) =>
      host.providers
        .filter((entry) => entry.state === 'ready' && (!provider || entry.provider === provider))
        .map(({ provider: name, label, toolControl }) => ({
          provider: name,
          machineId: host.machineId,
          label: `${label} · ${host.displayName}`,
          fidelity: toolControl.fidelity,
          fingerprint: toolControl.providerFingerprint,
          trustSignature: toolControl.canary.signature,
          limitations: toolControl.limitations,
        })),
    )

const linkedTo = (cloud: Cloud, { id }: ToolAccessProfileRow) =>
  agents(cloud).filter(({ toolAccessProfileId, archivedAt }) => toolAccessProfileId === id && !archivedAt)

const toProfile = (cloud: Cloud, profile: ToolAccessProfileRow) => {
  const { workspaceId: _, ...fields } = profile
  return { ...fields, linkedAgentCount: linkedTo(cloud, profile).length }
}

const profileOf = (call: WorkspaceCall) =>
  rowOf(call, toolAccessProfiles(call.cloud), call.params['profileId'], 'TOOL_ACCESS_PROFILE_NOT_FOUND')

function policyIn({ body }: WorkspaceCall): ToolAccessPolicy {
  const policy = body['policy'] as ToolAccessPolicy | undefined
  if (policy?.version !== 1 || !Array.isArray(policy.knownToolIds))
    throw new Refusal(400, 'TOOL_ACCESS_POLICY_INVALID', 'This policy cannot be read.')
  if (policy.catalogRevision !== CATALOG_REVISION)
    throw new Refusal(409, 'TOOL_ACCESS_CATALOG_REVISION_CONFLICT', 'The tools have changed meanwhile.')
  return policy
}

function nameIn(call: WorkspaceCall, own?: string): string {
  const name = textOf(call.body['name'])
  if (!name || name.length > 80) throw new Refusal(400, 'TOOL_ACCESS_PROFILE_NAME_INVALID', 'This name is not valid.')
  const others = rowsOf(call, toolAccessProfiles(call.cloud)).filter(({ id }) => id !== own)
  if (others.some((profile) => profile.name.toLowerCase() === name.toLowerCase()))
    throw new Refusal(409, 'TOOL_ACCESS_PROFILE_NAME_CONFLICT', 'Another profile has this name.')
  return name
}

const descriptionIn = ({ body }: WorkspaceCall) => textOf(body['description']).slice(0, 500)

const impactOf = (call: WorkspaceCall, policy: ToolAccessPolicy): ToolAccessImpact => {
  const linked = linkedTo(call.cloud, profileOf(call))
  const summary = countDecisions(policy)
  return {
    linkedAgentCount: linked.length,
    summary,
    agents: linked.map(({ id, name }) => ({ id, name, application: summary })),
    runners: linked.some(({ executionMode }) => executionMode === 'local_desktop') ? runnerContexts(call) : [],
  }
}

const routes: Routes = (api) => {
  api.workspace.get('/tool-access/catalog', 'workspace.read', (call) => {
    const { provider, machineId } = call.query
    return {
      baselineRevision: CATALOG_REVISION,
      tools: catalogTools(call.user.language),
      capabilities: catalogCapabilities(call.user.language),
      runnerContexts: runnerContexts(call, provider, machineId),
      reviewRequired: [{ toolId: 'create_skill' }],
      approvalChannel: 'inbox',
      context: provider ? { provider } : {},
    }
  })

  api.workspace.get('/tool-access/profiles', 'workspace.read', (call) => ({
    profiles: rowsOf(call, toolAccessProfiles(call.cloud)).map((profile) => toProfile(call.cloud, profile)),
  }))
  api.workspace.post('/tool-access/profiles', MANAGE, (call) => {
    const profile = toolAccessProfiles(call.cloud).add({
      workspaceId: call.workspace.id,
      name: nameIn(call),
      description: descriptionIn(call),
      policy: policyIn(call),
      revision: 1,
    })
    return toProfile(call.cloud, profile)
  })
  api.workspace.patch('/tool-access/profiles/:profileId', MANAGE, (call) => {
    const { id, revision, name, description } = profileOf(call)
    const expected = call.body['expectedRevision']
    if (expected === undefined) throw new Refusal(400, 'TOOL_ACCESS_PROFILE_REVISION_REQUIRED')
    if (expected !== revision)
      throw new Refusal(409, 'TOOL_ACCESS_PROFILE_REVISION_CONFLICT', 'Somebody changed the profile meanwhile.')
    const changed = toolAccessProfiles(call.cloud).change(id, {
      name: call.body['name'] === undefined ? name : nameIn(call, id),
      description: call.body['description'] === undefined ? description : descriptionIn(call),
      policy: policyIn(call),
      revision: revision + 1,
    })
    return toProfile(call.cloud, changed)
  })
  api.workspace.delete('/tool-access/profiles/:profileId', MANAGE, (call) => {
    const profile = profileOf(call)
    if (profile.systemKey || linkedTo(call.cloud, profile).length)
      throw new Refusal(409, 'TOOL_ACCESS_PROFILE_IN_USE', 'Agents still use this profile.')
    return { deleted: toolAccessProfiles(call.cloud).remove(profile.id) }
  })

  api.workspace.get('/tool-access/profiles/:profileId/impact', 'workspace.read', (call) =>
    impactOf(call, profileOf(call).policy),
  )
  api.workspace.post('/tool-access/profiles/:profileId/impact', MANAGE, (call) => impactOf(call, policyIn(call)))
}
export default routes
