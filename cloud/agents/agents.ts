/*
 * Stores agents, creates them together with the account they act through, and shapes them for the
 * program. The agent's `userId` links everything: `addAgent` makes it up and gives the account the
 * same id, and missions are found by it. `toAgent` leaves out what is internal and works out the
 * tools afresh from the access policy, while `statsOf` sums up recent missions.
 */
import { AGENT_EMAIL_DOMAIN } from '../../shared/agent-accounts.ts'
import type { Agent } from '../../renderer/api/agents.ts'
import { accounts, type Account } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'
import { memberships } from '../server/directory.ts'
import { now } from '../server/input.ts'
import { missions, type MissionRow } from './missions.ts'
import { allowedToolIds, carefulPolicy, policyOf, toolAccessProfiles } from './tool-access.ts'

export interface AgentRow extends Agent {
  workspaceId: string
  /** `pell` for the assistant persona. */
  systemKey?: string
  /**
   * Stays in the cloud: `toAgent` takes it out.
   */
  token: string
  archivedAt: string | null
  /** Takes every computer's runner as it is, until somebody decides about its tools: it has to work wherever it is tried. */
  acceptsNewRunners?: boolean
}

export const agents = (cloud: Cloud) => cloud.table<AgentRow>('agents')

export const agentOfUser = (cloud: Cloud, userId: string | null | undefined) =>
  agents(cloud).find((agent) => agent.userId === userId)

/** An agent acts through a member of its own, which never signs in. */
function addMember(cloud: Cloud, { workspaceId, userId, slug, name, description, archivedAt }: AgentRow) {
  accounts(cloud).add({
    id: userId,
    name,
    email: `${slug}@${AGENT_EMAIL_DOMAIN}`,
    language: 'en',
    pilotageRole: 'contributor',
    emailVerified: true,
    twoFactorEnabled: false,
    hasPassword: false,
    isSuperAdmin: false,
    isAgent: true,
    onboardingCompletedAt: now(),
    preferences: {},
    createdAt: now(),
    passwordHash: '',
    ...(description && { description }),
  } satisfies Account)
  // An agent that is added as archived gets its account but no place in the workspace.
  if (!archivedAt) memberships(cloud).add({ workspaceId, userId, roleSlug: 'member' })
}

export type NewAgent = Pick<AgentRow, 'workspaceId' | 'slug' | 'name'> & Partial<AgentRow>

export function addAgent(cloud: Cloud, fields: NewAgent): AgentRow {
  // The defaults come first, so anything in `fields` replaces them, even a key set to undefined.
  // The careful policy is added only when the caller names neither tools nor a profile; an empty
  // `tools` list counts as named.
  const agent = agents(cloud).add({
    userId: `agent-user-${crypto.randomUUID()}`,
    description: '',
    status: 'active',
    isSystem: false,
    autonomyMode: 'supervised',
    scope: { data: 'workspace' },
    approvalPolicy: {},
    executionMode: 'cloud',
    roleId: 'role-member',
    chatReadScope: 'channels',
    aiProfileMode: 'inherit',
    aiProfileId: null,
    autoPublishMemories: true,
    rules: [],
    skills: [],
    token: newAgentToken(),
    archivedAt: null,
    ...(!fields.tools && !fields.toolAccessProfileId && { toolAccessPolicy: carefulPolicy() }),
    ...fields,
  })
  addMember(cloud, agent)
  return agent
}

export const newAgentToken = () => `qag_${crypto.randomUUID().replaceAll('-', '')}`

/** The agent as the program gets it, with what the cloud knows of its access. */
export function toAgent(cloud: Cloud, agent: AgentRow): Agent {
  // Whatever is not taken out here reaches the program, so a new internal field of `AgentRow`
  // belongs in this list.
  const { workspaceId: _, token: _token, acceptsNewRunners: _accepts, ...fields } = agent
  const profile = toolAccessProfiles(cloud).get(agent.toolAccessProfileId ?? '')
  const policy = policyOf(cloud, agent)
  // `fields` goes first, so that the computed `tools` replace those stored in the row.
  return {
    ...fields,
    tools: allowedToolIds(cloud, agent),
    toolAccess: { mode: policy.mode, profileName: profile?.name ?? null, valid: true },
    toolAccessProfile: profile ? { name: profile.name } : null,
  }
}

const MONTH_MS = 30 * 24 * 3600_000

export const missionsOf = (cloud: Cloud, { userId }: Pick<AgentRow, 'userId'>): MissionRow[] =>
  missions(cloud).filter(({ agentUserId }) => agentUserId === userId)

/** Counted from the missions of the last thirty days. */
export function statsOf(cloud: Cloud, agent: AgentRow) {
  const recent = missionsOf(cloud, agent).filter(({ createdAt }) => Date.parse(createdAt) > Date.now() - MONTH_MS)
  // Missions that are still going or were cancelled count in `missionCount` but not in the success
  // rate.
  const ended = recent.filter(({ status }) => status === 'completed' || status === 'failed')
  const done = ended.filter(({ status }) => status === 'completed')
  // With nothing ended yet the rate is 1, so a new agent shows as healthy and a division by zero
  // is avoided.
  const successRate = ended.length ? done.length / ended.length : 1
  // With ten recent missions, of which eight ended and six of those completed, the rate is 0.75,
  // the health `warning` and the cost 3.7.
  return {
    health: successRate >= 0.8 ? 'healthy' : successRate >= 0.5 ? 'warning' : 'critical',
    missionCount: recent.length,
    successRate,
    costThisMonth: Math.round(recent.length * 37) / 100,
    lastActiveAt:
      recent
        .map(({ updatedAt }) => updatedAt)
        .toSorted()
        .at(-1) ?? null,
  } as const
}
