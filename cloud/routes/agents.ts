/*
 * Serves the agents of a workspace over HTTP: listing, creating, changing, archiving and reviving
 * them, plus their figures and ended missions. Input from a body goes through `changesOf`, which
 * checks it and gathers one set of changes; the agent table then takes that set, `follow` copies
 * the result to the account and membership that act for the agent, and `shown` shapes the answer.
 * Archiving keeps the row but removes the membership, so reviving has to add a membership again
 * before `follow` can give it the right role. Reads ask for `workspace.read`, writes for the
 * permission in `MANAGE`.
 */
import type { Agent, AgentChanges } from '../../renderer/api/agents.ts'
import { LOCAL_RUNNER_PROVIDERS } from '../../shared/runners.ts'
import { accounts } from '../server/accounts.ts'
import { agentTemplates } from '../agents/agent-templates.ts'
import { addAgent, agents, missionsOf, newAgentToken, statsOf, toAgent, type AgentRow } from '../agents/agents.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { membershipOf, memberships } from '../server/directory.ts'
import { fieldsOf, newestBy, now, numberIn, rowOf, rowsIn, rowsOf } from '../server/input.ts'
import { freeSlug } from '../people/new-workspace.ts'
import { assertHolds, roleById } from '../people/roles.ts'
import { attachments } from '../projects/card-talk.ts'
import { chosenHost } from '../agents/desktop-hosts.ts'
import { toolAccessProfiles } from '../agents/tool-access.ts'
import { assertPolicy } from '../agents/tool-policy.ts'
import { catalogTools } from '../agents/tool-catalog.ts'
import { sendNewAgent } from '../work/agents-in-projects.ts'
import type { Cloud } from '../server/cloud.ts'

const MANAGE = 'workspace.manage_members'

/**
 * An archived agent gets the same status and code as an unknown one, so routes built on this treat
 * it as gone. The routes that must reach archived rows, PATCH and DELETE, call `rowOf` themselves.
 */
const agentOf = (call: WorkspaceCall): AgentRow => {
  const agent = rowOf(call, agents(call.cloud), call.params['agentId'], 'AGENT_NOT_FOUND')
  if (agent.archivedAt) throw new Refusal(404, 'AGENT_NOT_FOUND', 'This agent is archived.')
  return agent
}

const living = (call: WorkspaceCall) => rowsOf(call, agents(call.cloud)).filter(({ archivedAt }) => !archivedAt)

/** A profile of this workspace, and a policy that can be read: anything else would decide in nobody's sense. */
function checkToolAccess(cloud: Cloud, workspaceId: string, changes: Partial<AgentRow>) {
  // This writes into `changes` as well as checking it, so it has to run before the caller stores
  // them.
  const { toolAccessProfileId: profileId, toolAccessPolicy: policy } = changes
  // A profile that doesn't exist yields undefined here and one of another workspace yields a
  // foreign id. Both differ from `workspaceId` and get the same refusal, so the answer doesn't
  // tell that a foreign profile exists.
  if (profileId && toolAccessProfiles(cloud).get(profileId)?.workspaceId !== workspaceId)
    throw new Refusal(404, 'TOOL_ACCESS_PROFILE_NOT_FOUND', 'There is no such profile.')
  // Null passes unchecked because it takes the policy away. It still counts as a decision below,
  // where only undefined means that the request left the field alone.
  if (policy) assertPolicy(policy)
  // From now on somebody has decided which runners this agent may use.
  if (policy !== undefined || profileId !== undefined) changes.acceptsNewRunners = false
}

/** A runner is named field by field; the record holds it together. */
function runnerIn(call: WorkspaceCall, before: Agent['localRunner']): Pick<Agent, 'localRunner'> {
  // The flat `localRunner…` fields of the body become one nested `localRunner` object. The result
  // is meant to be merged into the changes: an empty object leaves the stored runner as it is.
  const asked = fieldsOf<AgentChanges>(call.body, {
    localRunnerProvider: LOCAL_RUNNER_PROVIDERS,
    localRunnerModel: 'text?',
    localRunnerTargetMode: ['any_compatible', 'specific_host'],
    localRunnerHostId: 'text?',
    localRunnerOptions: 'record?',
  })
  const provider = asked.localRunnerProvider ?? before?.provider
  // Without a provider, asked for now or stored before, there is nothing to attach the other
  // fields to, so they are dropped. A body that names no runner field also ends here, which keeps
  // a plain rename from rewriting the runner.
  if (!provider || Object.keys(asked).length === 0) return {}
  const { localRunnerModel, localRunnerTargetMode, localRunnerHostId, localRunnerOptions } = asked
  // Only a host that is really named is looked up. Null skips this and is stored below, which
  // clears the choice.
  if (localRunnerHostId) chosenHost(call, localRunnerHostId)
  // The old runner comes first and each named field lies over it. With a stored model "a" and
  // target mode `any_compatible`, a body with only `localRunnerModel` "b" changes the model and
  // keeps the mode. Model and host are compared with undefined so that null can clear them; mode
  // and options only replace when they have a value.
  return {
    localRunner: {
      ...before,
      provider,
      ...(localRunnerModel !== undefined && { model: localRunnerModel }),
      ...(localRunnerTargetMode && { targetMode: localRunnerTargetMode }),
      ...(localRunnerHostId !== undefined && { hostId: localRunnerHostId }),
      ...(localRunnerOptions && { options: localRunnerOptions }),
    },
  }
}

/** What a person may set of an agent. */
function changesOf(call: WorkspaceCall, before?: AgentRow): Partial<AgentRow> {
  // Used for creating, where `before` is missing, and for patching, where it supplies what the
  // request leaves out. It stores nothing itself: any refusal here comes before the agent is
  // touched.
  const { cloud, workspace, body } = call
  const changes: Partial<AgentRow> = fieldsOf<Agent>(body, {
    name: 'text',
    description: 'text?',
    roleId: 'text?',
    status: ['active', 'paused', 'disabled'],
    autonomyMode: ['supervised', 'approval', 'autonomous'],
    chatReadScope: ['channels', 'selected', 'none'],
    aiProfileMode: ['inherit', 'server', 'profile'],
    aiProfileId: 'text?',
    executionMode: ['cloud', 'external_mcp', 'local_desktop'],
    mcpOnly: 'flag',
    pollingEnabled: 'flag',
    autoPublishMemories: 'flag',
    rules: 'texts',
    skills: 'texts',
    toolAccessProfileId: 'text?',
    toolAccessPolicy: 'record?',
    scope: 'record',
    approvalPolicy: 'record',
  })
  // The field check lets a name of blanks through to here, so it is trimmed for the test. An
  // absent name is fine, since a patch need not send one.
  if (changes.name !== undefined && !changes.name.trim())
    throw new Refusal(400, 'INVALID_REQUEST_BODY', 'An agent needs a name.')
  checkToolAccess(cloud, workspace.id, changes)
  // The role is searched in this workspace only, so the id of a role elsewhere counts as unknown.
  const role = changes.roleId && roleById(cloud, workspace.id, changes.roleId)
  if (changes.roleId && !role) throw new Refusal(400, 'AGENT_INVALID_ROLE', 'There is no such role.')
  if (role && role.slug === 'owner') throw new Refusal(400, 'AGENT_OWNER_ROLE_FORBIDDEN', 'An agent is no owner.')
  // An agent obeys whoever has its token: it never holds more than the person who sets it up.
  if (role && role.id !== before?.roleId) assertHolds(call, role.permissions)
  // The runner is merged in before the model check below, which has to see the runner as it will
  // be after this request.
  Object.assign(changes, runnerIn(call, before?.localRunner))
  // Falling back to the stored runner lets a patch switch to `local_desktop` alone when a model
  // was set earlier. If the request changes the runner too, the merged one counts.
  const runner = changes.localRunner ?? before?.localRunner
  if (changes.executionMode === 'local_desktop' && !runner?.model)
    throw new Refusal(400, 'AGENT_LOCAL_RUNNER_MODEL_REQUIRED', 'A local agent needs a model.')
  return changes
}

/** The member that acts for the agent follows it. */
function follow({ cloud, workspace }: WorkspaceCall, agent: AgentRow) {
  accounts(cloud).change(agent.userId, { name: agent.name, description: agent.description ?? '' })
  const membership = membershipOf(cloud, workspace.id, agent.userId)
  const role = roleById(cloud, workspace.id, agent.roleId)
  if (membership && role) membership.roleSlug = role.slug
}

/** The pictures on the card of a mission. */
const picturesOf = (cloud: Cloud, ofCardId: string | undefined) =>
  attachments(cloud)
    .filter(({ cardId, mimeType }) => cardId === ofCardId && mimeType.startsWith('image/'))
    .map(({ id, originalName }) => ({ id, name: originalName }))

/**
 * Keyed by role slug. A slug that isn't listed falls back to the role's own name in `shown`.
 */
const ROLES_IN_FRENCH: Record<string, string> = { admin: 'Administrateur', member: 'Membre', viewer: 'Lecteur' }

/**
 * Only system roles are translated, since a role made by the workspace carries the name its people
 * chose. A French reader sees "Membre" for the system role `member`, but a custom role keeps its
 * name; an agent whose role isn't found gets null.
 */
function shown({ cloud, workspace, user }: WorkspaceCall, agent: AgentRow): Agent {
  const role = roleById(cloud, workspace.id, agent.roleId)
  const french = user.language === 'fr' && role?.isSystem && ROLES_IN_FRENCH[role.slug]
  return { ...toAgent(cloud, agent), roleName: french || (role?.name ?? null) }
}

const routes: Routes = (api) => {
  api.workspace.get('/agents/templates', 'workspace.read', ({ user }) => agentTemplates(user.language))
  api.workspace.get('/agents/available-tools', 'workspace.read', ({ user }) =>
    catalogTools(user.language).map(({ id, name, category }) => ({ id, name, category })),
  )
  api.workspace.get('/agents/archived', 'workspace.read', (call) =>
    rowsOf(call, agents(call.cloud))
      .filter(({ archivedAt }) => archivedAt)
      .map((agent) => shown(call, agent)),
  )
  api.workspace.get('/agents/stats/summary', 'workspace.read', (call) => {
    const all = living(call)
    const stats = all.map((agent) => statsOf(call.cloud, agent))
    // Agents without missions are left out of the sums and of the average, so an idle agent
    // doesn't pull the success rate down.
    const busy = stats.filter(({ missionCount }) => missionCount)
    const sum = (field: 'missionCount' | 'successRate' | 'costThisMonth') =>
      busy.reduce((total, entry) => total + entry[field], 0)
    // The success rate is the plain mean over busy agents, not weighted by missions: rates of 100
    // and 50 give 75 even if the first had one mission and the second nine. With no busy agent it
    // is 0 instead of a division by zero. Costs are rounded to two decimals after summing, so
    // 1.234 and 2.342 give 3.58.
    return {
      activeAgents: all.filter(({ status }) => status === 'active').length,
      totalMissionsThisMonth: sum('missionCount'),
      successRateThisMonth: busy.length ? sum('successRate') / busy.length : 0,
      totalCostThisMonth: Math.round(sum('costThisMonth') * 100) / 100,
    }
  })

  api.workspace.get('/agents', 'workspace.read', (call) => living(call).map((agent) => shown(call, agent)))
  api.workspace.post('/agents', MANAGE, (call) => {
    const { cloud, workspace, user, body } = call
    const name = requiredText(body, 'name')
    // Archived agents are included on purpose in this list, because their slugs stay taken and
    // they may come back.
    const taken = rowsOf(call, agents(cloud))
    // A blank or missing slug ends up falsy, and one is then made from the name. A slug that was
    // asked for is never altered: if it is taken, the request is refused, with a code that tells
    // whether an archived agent holds it.
    const asked = typeof body['slug'] === 'string' && body['slug'].trim()
    const clash = asked && taken.find(({ slug }) => slug === asked)
    if (clash) throw new Refusal(409, clash.archivedAt ? 'AGENT_SLUG_ARCHIVED' : 'AGENT_SLUG_ALREADY_EXISTS')
    const slug = asked || freeSlug(name, (free) => taken.some((agent) => agent.slug === free))
    // The checked changes are spread first so that the name, slug, workspace and creator set here
    // win over anything in them.
    const agent = addAgent(cloud, { ...changesOf(call), name, slug, workspaceId: workspace.id, createdById: user.id })
    sendNewAgent(cloud, agent)
    follow(call, agent)
    return { agent: shown(call, agent), token: agent.token }
  })
  api.workspace.patch('/agents/:agentId', MANAGE, (call) => {
    const known = rowOf(call, agents(call.cloud), call.params['agentId'], 'AGENT_NOT_FOUND')
    // Only being made active again leads out of the archive.
    const isBack = known.archivedAt !== null && call.body['status'] === 'active'
    // For any other change to an archived agent, `agentOf` refuses with a 404.
    const before = isBack ? known : agentOf(call)
    // Clearing `archivedAt` goes into the same change as the rest, so the agent is never stored as
    // active and archived at once.
    const changes = { ...changesOf(call, before), ...(isBack && { archivedAt: null }) }
    const agent = agents(call.cloud).change(before.id, changes)
    if (isBack) {
      // Archiving removed the membership. It starts as `member` only for a moment: `follow` below
      // sets the slug of the agent's actual role, and it can do so only if the membership is
      // already there.
      memberships(call.cloud).add({ workspaceId: agent.workspaceId, userId: agent.userId, roleSlug: 'member' })
      sendNewAgent(call.cloud, agent)
    }
    follow(call, agent)
    return shown(call, agent)
  })
  api.workspace.delete('/agents/:agentId', MANAGE, (call) => {
    const agent = rowOf(call, agents(call.cloud), call.params['agentId'], 'AGENT_NOT_FOUND')
    if (agent.isSystem) throw new Refusal(403, 'AGENT_SYSTEM_ARCHIVE_FORBIDDEN', 'This agent belongs to the system.')
    if (agent.archivedAt) throw new Refusal(409, 'AGENT_ALREADY_ARCHIVED', 'This agent is archived already.')
    // The row stays, with its slug and missions, and is marked instead of deleted. The membership
    // goes, which is why PATCH adds a new one on the way back.
    agents(call.cloud).change(agent.id, { archivedAt: now(), status: 'disabled' })
    const membership = membershipOf(call.cloud, call.workspace.id, agent.userId)
    if (membership) memberships(call.cloud).remove(membership.id)
  })
  api.workspace.post('/agents/:agentId/regenerate-token', MANAGE, (call) => {
    const agent = agentOf(call)
    if (agent.status !== 'active') throw new Refusal(409, 'AGENT_TOKEN_REQUIRES_ACTIVE', 'The agent is not active.')
    // The agent holds one token, so the new one overwrites the old. The answer is read from the
    // changed row.
    return { token: agents(call.cloud).change(agent.id, { token: newAgentToken() }).token }
  })

  api.workspace.get('/agents/:agentId/stats', 'workspace.read', (call) => statsOf(call.cloud, agentOf(call)))
  api.workspace.get('/agents/:agentId/history', 'workspace.read', (call) => {
    const { page, limit } = call.query
    // Queued and running missions are left out because they have no outcome yet. Sorting comes
    // before paging, or the pages would not follow on from each other.
    const ended = missionsOf(call.cloud, agentOf(call))
      .filter(({ status }) => status !== 'queued' && status !== 'running')
      .toSorted(newestBy('createdAt'))
    // Pages count from 0 in the query and from 1 in `rowsIn`: page 0 asks for 1, page 2 for 3.
    const items = rowsIn(ended, numberIn(page, 0) + 1, limit).rows.map((mission) => ({
      id: mission.id,
      status: mission.status,
      summary: mission.summaryText ?? mission.objective,
      startedAt: mission.createdAt,
      durationMs: Date.parse(mission.updatedAt) - Date.parse(mission.createdAt),
      screenshots: picturesOf(call.cloud, mission.card?.id),
      cardId: mission.card?.id ?? null,
      projectId: mission.project?.id ?? null,
    }))
    // The total counts all ended missions rather than those on this page, so a reader can work out
    // how many pages there are.
    return { items, total: ended.length }
  })
}
export default routes
