/*
 * Serves the catalog of tools and the profiles that decide how agents may use them. Agents point
 * to a profile by its id, so a change of its policy reaches all that follow it; the impact routes
 * count beforehand what a policy would mean for them. Changes are guarded by a revision number
 * that the client has to send back. A profile that agents still follow can't be deleted.
 */
import type { ToolAccessImpact, ToolAccessPolicy } from '../../renderer/api/tool-access.ts'
import { isLocalRunnerProvider } from '../../shared/runners.ts'
import { mergeProfileAndAgentOverride } from '../../shared/tool-access/policy.ts'
import { agents } from '../agents/agents.ts'
import {
  catalogFor,
  catalogOfAgent,
  countDecisions,
  runnerContexts,
  toolAccessProfiles,
  type ToolAccessProfileRow,
} from '../agents/tool-access.ts'
import { assertPolicy } from '../agents/tool-policy.ts'
import { Refusal, type Routes, type WorkspaceCall } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { rowOf, rowsOf, textOf } from '../server/input.ts'

const MANAGE = 'workspace.manage_members'

/**
 * Archived agents don't count as followers, neither in the numbers shown nor when a profile is to
 * be deleted.
 */
const linkedTo = (cloud: Cloud, { id }: ToolAccessProfileRow) =>
  agents(cloud).filter(({ toolAccessProfileId, archivedAt }) => toolAccessProfileId === id && !archivedAt)

/**
 * The count is worked out each time a profile is sent and isn't part of the row; the workspace id
 * is kept back.
 */
const toProfile = (cloud: Cloud, profile: ToolAccessProfileRow) => {
  const { workspaceId: _, ...fields } = profile
  return { ...fields, linkedAgentCount: linkedTo(cloud, profile).length }
}

const profileOf = (call: WorkspaceCall) =>
  rowOf(call, toolAccessProfiles(call.cloud), call.params['profileId'], 'TOOL_ACCESS_PROFILE_NOT_FOUND')

/**
 * Here own is the id of the profile being changed, so it may keep its name or alter just the case.
 * A name of 80 characters passes, one of 81 is refused, and so is an empty one.
 */
function nameIn(call: WorkspaceCall, own?: string): string {
  const name = textOf(call.body['name'])
  if (!name || name.length > 80) throw new Refusal(400, 'TOOL_ACCESS_PROFILE_NAME_INVALID', 'This name is not valid.')
  const others = rowsOf(call, toolAccessProfiles(call.cloud)).filter(({ id }) => id !== own)
  if (others.some((profile) => profile.name.toLowerCase() === name.toLowerCase()))
    throw new Refusal(409, 'TOOL_ACCESS_PROFILE_NAME_CONFLICT', 'Another profile has this name.')
  return name
}

/**
 * Unlike a name, a description that is too long is cut instead of refused: of 600 characters the
 * first 500 are kept.
 */
const descriptionIn = ({ body }: WorkspaceCall) => textOf(body['description']).slice(0, 500)

/** What the policy, as a profile, would mean for each agent that follows it. */
function impactOf(call: WorkspaceCall, policy: ToolAccessPolicy): ToolAccessImpact {
  const { cloud, workspace } = call
  // The profile from the path only tells which agents follow it. The policy to weigh comes as an
  // argument, so it can be one that hasn't been saved.
  const linked = linkedTo(cloud, profileOf(call))
  const local = linked.filter(({ executionMode }) => executionMode === 'local_desktop')
  // Two local agents on the same machine and provider bring the same runner twice. The Map in the
  // result, keyed by both, keeps one entry for each pair.
  const runners = local.flatMap((agent) => catalogOfAgent(cloud, agent).runnerContexts ?? [])
  const all = catalogFor(cloud, 'en', { runners: runnerContexts(cloud, workspace.id) })
  // The summary counts the bare policy over a catalog with the workspace's runners. The figures
  // for an agent can differ from it, because there its own override is merged in first and its own
  // catalog is counted.
  return {
    linkedAgentCount: linked.length,
    summary: countDecisions(policy, all),
    agents: linked.map((agent) => ({
      id: agent.id,
      name: agent.name,
      application: countDecisions(
        mergeProfileAndAgentOverride(policy, agent.toolAccessPolicy),
        catalogOfAgent(cloud, agent),
      ),
    })),
    runners: [...new Map(runners.map((runner) => [`${runner.machineId} ${runner.provider}`, runner])).values()],
  }
}

const routes: Routes = (api) => {
  api.workspace.get('/tool-access/catalog', 'workspace.read', (call) => {
    const { cloud, workspace, user, query } = call
    const { agentId, provider, machineId } = query
    // With an agent given, its own catalog is the answer, and provider and machineId in the query
    // are ignored.
    if (agentId)
      return catalogOfAgent(cloud, rowOf(call, agents(cloud), agentId, 'TOOL_ACCESS_AGENT_NOT_FOUND'), user.language)
    const runners = runnerContexts(cloud, workspace.id, { provider, machineId })
    // The provider is passed on only if it is one that runs locally. Otherwise the spread of false
    // adds no key at all.
    return catalogFor(cloud, user.language, { runners, ...(isLocalRunnerProvider(provider) && { provider }) })
  })

  api.workspace.get('/tool-access/profiles', 'workspace.read', (call) => ({
    profiles: rowsOf(call, toolAccessProfiles(call.cloud)).map((profile) => toProfile(call.cloud, profile)),
  }))
  api.workspace.post('/tool-access/profiles', MANAGE, (call) => {
    const profile = toolAccessProfiles(call.cloud).add({
      workspaceId: call.workspace.id,
      name: nameIn(call),
      description: descriptionIn(call),
      policy: assertPolicy(call.body['policy']),
      revision: 1,
    })
    return toProfile(call.cloud, profile)
  })
  api.workspace.patch('/tool-access/profiles/:profileId', MANAGE, (call) => {
    const { id, revision, name, description } = profileOf(call)
    const expected = call.body['expectedRevision']
    // The revision guards against overwriting. If two people both read revision 3, the first save
    // makes it 4, and the second, still sending 3, gets a 409 and has to load the profile again.
    // The comparison is strict, so '3' as text is refused too.
    if (expected === undefined) throw new Refusal(400, 'TOOL_ACCESS_PROFILE_REVISION_REQUIRED')
    if (expected !== revision)
      throw new Refusal(409, 'TOOL_ACCESS_PROFILE_REVISION_CONFLICT', 'Somebody changed the profile meanwhile.')
    // Name and description stay if they aren't sent, whereas the policy is read from the body each
    // time. All values are worked out before the row changes, so a refused name or policy leaves
    // it and its revision as they were.
    const changed = toolAccessProfiles(call.cloud).change(id, {
      name: call.body['name'] === undefined ? name : nameIn(call, id),
      description: call.body['description'] === undefined ? description : descriptionIn(call),
      policy: assertPolicy(call.body['policy']),
      revision: revision + 1,
    })
    return toProfile(call.cloud, changed)
  })
  api.workspace.delete('/tool-access/profiles/:profileId', MANAGE, (call) => {
    const profile = profileOf(call)
    // A profile with a systemKey stays even when no agent follows it, and the refusal has the same
    // code.
    if (profile.systemKey || linkedTo(call.cloud, profile).length)
      throw new Refusal(409, 'TOOL_ACCESS_PROFILE_IN_USE', 'Agents still use this profile.')
    return { deleted: toolAccessProfiles(call.cloud).remove(profile.id) }
  })

  api.workspace.get('/tool-access/profiles/:profileId/impact', 'workspace.read', (call) =>
    impactOf(call, profileOf(call).policy),
  )
  // Weighs the policy in the body without storing it, whereas the GET above weighs the saved one.
  api.workspace.post('/tool-access/profiles/:profileId/impact', MANAGE, (call) =>
    impactOf(call, assertPolicy(call.body['policy'])),
  )
}
export default routes
