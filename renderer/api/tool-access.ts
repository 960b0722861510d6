/*
 * Reads the tool catalog of a workspace and manages the profiles that hold a tool access policy.
 * Two replies are worked on before a caller gets them: the tools of the catalog are filled in, and
 * profiles with an unreadable policy are left out. An edit starts from a listed profile, whose
 * revision goes back with the changes, and the impact call can show beforehand what a draft policy
 * would do.
 */
import { isReadablePolicy } from '../../shared/tool-access/policy.ts'
import type { RunnerContext, ToolAccessPolicy, ToolCatalog } from '../../shared/tool-access/records.ts'
import { callJson, workspaceApiPath, query } from './client.ts'
import { filling } from './plain-parts.ts'
import { unexpected } from './sound-replies.ts'

export type {
  CapabilityAccessLevel,
  RunnerContext,
  ToolAccessInheritance,
  ToolAccessMode,
  ToolAccessPolicy,
  ToolCatalog,
  ToolCatalogCapability,
  ToolCatalogTool,
  ToolDecision,
} from '../../shared/tool-access/records.ts'

export interface ToolAccessProfile {
  id: string
  name: string
  description: string
  policy: ToolAccessPolicy
  /**
   * The number to send back as `expectedRevision` when the profile is updated.
   */
  revision: number
  /** Set on the profiles that the system provides. */
  systemKey?: string | null
  linkedAgentCount: number
}

/**
 * One shape for two uses: the summary of an impact and the figures of a single agent in it.
 */
export interface ToolAccessCounts {
  allow: number
  ask: number
  deny: number
}

export interface ToolAccessImpact {
  linkedAgentCount: number
  summary: ToolAccessCounts
  agents: { id: string; name: string; application: ToolAccessCounts }[]
  runners: RunnerContext[]
}

/** Of a tool that doesn't say where it works, nobody can say that it does. */
const fillTool = filling<ToolCatalog['tools'][number]>({
  aliases: [],
  name: '',
  availability: { role: false, plugin: false, provider: false, machine: false },
})

export async function getToolAccessCatalog(
  org: string,
  ws: string,
  context: { agentId?: string; provider?: string; machineId?: string } = {},
) {
  // The context narrows the request through the query string. It defaults to an empty object, so
  // all three of its fields may be missing.
  const catalog = await callJson<ToolCatalog>(
    'GET',
    workspaceApiPath(org, ws)`/tool-access/catalog` + query({ ...context }),
    'api.agents.fetchToolsError',
    { lists: ['tools', 'capabilities', 'runnerContexts?', 'reviewRequired?'], plain: { reviewRequired: [] } },
  )
  // Changes the tools in place, so it must run before the catalog is handed out.
  catalog.tools.forEach(fillTool)
  return catalog
}

export async function listToolAccessProfiles(org: string, ws: string) {
  const { profiles: all } = await callJson<{ profiles: ToolAccessProfile[] }>(
    'GET',
    workspaceApiPath(org, ws)`/tool-access/profiles`,
    'api.agents.fetchToolsError',
    { lists: ['profiles'] },
  )
  // The check for a policy comes first, so `isReadablePolicy` isn't given null or undefined.
  const profiles = all.filter(({ policy }) => policy && isReadablePolicy(policy))
  // Some unreadable profiles are dropped without a word, but losing all of them is an error, as an
  // empty list would look like a workspace that has none. With 0 stored the result is empty, with
  // 1 of 2 readable it holds that one, and with 0 of 2 readable it throws.
  if (all.length && !profiles.length) throw unexpected('api.agents.fetchToolsError')
  return { profiles }
}

export const createToolAccessProfile = (
  org: string,
  ws: string,
  profile: { name: string; description: string; policy: ToolAccessPolicy },
) =>
  callJson<ToolAccessProfile>('POST', workspaceApiPath(org, ws)`/tool-access/profiles`, 'api.agents.updateError', {
    json: profile,
  })

/** Refused when the profile is no longer at the expected revision. */
export const updateToolAccessProfile = (
  org: string,
  ws: string,
  profileId: string,
  changes: { name?: string; description?: string; policy: ToolAccessPolicy; expectedRevision: number },
) =>
  callJson<ToolAccessProfile>(
    'PATCH',
    workspaceApiPath(org, ws)`/tool-access/profiles/${profileId}`,
    'api.agents.updateError',
    { json: changes },
  )

/**
 * The reply is typed `unknown`, so callers can't build on its shape.
 */
export const deleteToolAccessProfile = (org: string, ws: string, profileId: string) =>
  callJson<unknown>('DELETE', workspaceApiPath(org, ws)`/tool-access/profiles/${profileId}`, 'api.agents.updateError')

/** What the stored profile means for its agents, or what a draft of it would mean. */
export const getToolAccessProfileImpact = (org: string, ws: string, profileId: string, draft?: ToolAccessPolicy) =>
  callJson<ToolAccessImpact>(
    draft ? 'POST' : 'GET',
    workspaceApiPath(org, ws)`/tool-access/profiles/${profileId}/impact`,
    'api.agents.fetchToolsError',
    { lists: ['agents', 'runners'], plain: { summary: {} }, ...(draft && { json: { policy: draft } }) },
  )
