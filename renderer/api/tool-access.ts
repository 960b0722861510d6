import type { LocalRunnerProvider, ToolFidelity } from '../../shared/runners.ts'
import { callJson, inWorkspace, query } from './client.ts'

export type ToolAccessMode = 'none' | 'managed' | 'all' | 'custom'
export type ToolDecision = 'allow' | 'ask' | 'deny'
export type CapabilityAccessLevel = 'none' | 'read' | 'act'

/** What happens to tools that a policy does not know yet. */
export interface ToolAccessInheritance {
  safeNewTools: 'allow' | 'review' | 'deny'
  sensitiveNewTools: 'ask' | 'review' | 'deny'
  degradedTools: 'review' | 'deny'
}

export interface ToolAccessPolicy {
  version: 1
  mode: ToolAccessMode
  capabilityLevels: Record<string, CapabilityAccessLevel>
  decisions: Record<string, ToolDecision>
  inheritance: ToolAccessInheritance
  /** Fingerprints, by provider, that the owner accepted although the runner enforces the policy only in part. */
  acceptedPartialFingerprints: Record<string, string[]>
  /** Trust signatures, by provider and machine. */
  trustedPartialRunnerUpdates: Record<string, Record<string, string>>
  reviewedToolSignatures: Record<string, string>
  knownToolIds: string[]
  catalogRevision: string
}

export interface ToolCatalogTool {
  id: string
  aliases?: string[]
  name: string
  description: string
  capabilityId: string
  category: 'read' | 'write' | 'collab'
  /** `safe`, or another level. */
  riskLevel: string
  accessLevel: 'read' | 'act'
  fidelity: ToolFidelity
  availability: { role: boolean; plugin: boolean; provider: boolean; machine: boolean }
  securitySignature: string
  /** Absent for a core tool. */
  pluginSlug?: string
  supportsApprovalReplay: boolean
}

export interface ToolCatalogCapability {
  id: string
  group: string
  name: string
  readCount: number
  actionCount: number
}

export interface RunnerContext {
  provider: LocalRunnerProvider
  machineId?: string
  label: string
  fidelity: ToolFidelity
  fingerprint: string
  trustSignature?: string
  limitations: string[]
}

export interface ToolCatalog {
  baselineRevision: string
  tools: ToolCatalogTool[]
  capabilities: ToolCatalogCapability[]
  runnerContexts?: RunnerContext[]
  reviewRequired: { toolId: string }[]
  approvalChannel: string
  context: { provider?: LocalRunnerProvider }
}

export interface ToolAccessProfile {
  id: string
  name: string
  description: string
  policy: ToolAccessPolicy
  revision: number
  /** Set on the profiles that the system provides. */
  systemKey?: string | null
  linkedAgentCount: number
}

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

export const getToolAccessCatalog = (
  org: string,
  ws: string,
  context: { agentId?: string; provider?: string; machineId?: string } = {},
) =>
  callJson<ToolCatalog>(
    'GET',
    inWorkspace(org, ws)`/tool-access/catalog` + query({ ...context }),
    'api.agents.fetchToolsError',
  )

export const listToolAccessProfiles = (org: string, ws: string) =>
  callJson<{ profiles: ToolAccessProfile[] }>(
    'GET',
    inWorkspace(org, ws)`/tool-access/profiles`,
    'api.agents.fetchToolsError',
  )

export const createToolAccessProfile = (
  org: string,
  ws: string,
  profile: { name: string; description: string; policy: ToolAccessPolicy },
) =>
  callJson<ToolAccessProfile>('POST', inWorkspace(org, ws)`/tool-access/profiles`, 'api.agents.updateError', {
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
    inWorkspace(org, ws)`/tool-access/profiles/${profileId}`,
    'api.agents.updateError',
    { json: changes },
  )

export const deleteToolAccessProfile = (org: string, ws: string, profileId: string) =>
  callJson<unknown>('DELETE', inWorkspace(org, ws)`/tool-access/profiles/${profileId}`, 'api.agents.updateError')

/** What the stored profile means for its agents, or what a draft of it would mean. */
export const getToolAccessProfileImpact = (org: string, ws: string, profileId: string, draft?: ToolAccessPolicy) =>
  callJson<ToolAccessImpact>(
    draft ? 'POST' : 'GET',
    inWorkspace(org, ws)`/tool-access/profiles/${profileId}/impact`,
    'api.agents.fetchToolsError',
    draft && { json: { policy: draft } },
  )
