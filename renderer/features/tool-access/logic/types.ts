import type { Agent } from '../../../api/agents.ts'
import type { ToolAccessPolicy, ToolAccessProfile, ToolCatalog } from '../../../api/tool-access.ts'

/** What is edited: a link to a profile (read only), an agent's exception over it, its own policy, or the profile. */
export type ToolAccessIntent = 'link' | 'exception' | 'custom' | 'profile-edit'
export type ToolAccessViewMode = 'easy' | 'simple' | 'expert'

/** The target of an editor without an agent's record: an agent that is being created. */
export interface ToolAccessContext {
  agentId?: string | undefined
  provider?: string | undefined
  machineId?: string | undefined
  /** False leaves out what only a runner on a computer has. */
  includeLocalTools?: boolean | undefined
  label?: string | undefined
}

/** What an agent form takes: a link to a profile, or a policy. */
export interface ToolAccessSelection {
  profileId: string | null
  profileName?: string | null
  policy: ToolAccessPolicy | null
}

/** Where an editor begins. */
export interface Source {
  agent?: Agent | undefined
  initialSelection?: ToolAccessSelection | undefined
  safeDefault?: ToolAccessPolicy | undefined
  isManager: boolean
}

/** What stands on the desk: the draft, and what it is compared with. */
export interface Work {
  catalog: ToolCatalog
  profiles: ToolAccessProfile[]
  profileId: string | null
  intent: ToolAccessIntent
  draft: ToolAccessPolicy
  baseline: ToolAccessPolicy
  /** Of the profile, as typed. */
  name: string
  description: string
  /** As it was when the work began: others may have changed it since. */
  agent: Agent | undefined
  /** What was sent of it, perhaps without an answer: the agent may have it, and then it is nobody else's. */
  sent: readonly AgentTools[]
}

/** Whose rules an agent follows, and what they come to. */
export type AgentTools = Pick<Work, 'profileId' | 'intent' | 'draft'>
