import type { LocalRunnerProvider, ToolFidelity } from '../runners.ts'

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
