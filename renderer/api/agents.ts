/*
 * Reads and changes the agents of a workspace, along with their tokens, statistics, history and
 * memories. Each function builds its path from the organisation and workspace, then passes the
 * method, path and key of an error text to a shared client helper; nothing is kept between calls.
 * Reads return `Agent` records, while creating and updating take `AgentChanges`, which spells the
 * local runner differently. Some reads also tell the helper which lists or plain values the caller
 * relies on.
 */
import type { LocalRunnerProvider } from '../../shared/runners.ts'
import { call, callJson, callList, workspaceApiPath } from './client.ts'
import type { AgentMemory } from './memory.ts'
import type { ToolAccessMode, ToolAccessPolicy } from './tool-access.ts'

export type AgentStatus = 'active' | 'paused' | 'disabled'
export type AgentAutonomyMode = 'supervised' | 'approval' | 'autonomous'
export type AgentExecutionMode = 'cloud' | 'external_mcp' | 'local_desktop'

/**
 * The runner as the record holds it, in one object. To change it, use the `localRunner…` fields of
 * `AgentChanges`, which leave this object out.
 */
export interface AgentLocalRunner {
  provider: LocalRunnerProvider
  model?: string | null
  targetMode?: 'any_compatible' | 'specific_host'
  hostId?: string | null
  options?: { reasoningEffort?: string; trustWorkspace?: boolean; permissionMode?: string }
}

/**
 * Two ids live side by side here and both are strings, so the compiler won't notice when one is
 * passed for the other. The functions below take `id` as their `agentId`. Many fields are
 * optional, and code that reads them must cope with their absence.
 */
export interface Agent {
  /** The agent's configuration: routes name agents by it. */
  id: string
  /** The member that acts for it: missions, proposals and messages name agents by it. */
  userId: string
  slug: string
  name: string
  description?: string | null
  roleId?: string | null
  roleName?: string | null
  status: AgentStatus
  isSystem: boolean
  createdById?: string | null
  autonomyMode: AgentAutonomyMode
  /** Whose data it works with: its own, its team's or all of the workspace. */
  scope?: { data?: string; [kind: string]: unknown }
  /** What it asks for, by kind of step. */
  approvalPolicy?: Record<string, unknown>
  chatReadScope?: 'channels' | 'selected' | 'none'
  aiProfileMode?: 'inherit' | 'server' | 'profile'
  aiProfileId?: string | null
  /** Absent on agents from before there was a choice. */
  executionMode?: AgentExecutionMode
  mcpOnly?: boolean
  localRunner?: AgentLocalRunner | null
  pollingEnabled?: boolean
  autoPublishMemories?: boolean
  rules?: string[]
  skills?: string[]
  tools?: string[]
  toolAccessProfileId?: string | null
  toolAccessPolicy?: ToolAccessPolicy | null
  toolAccess?: { mode: ToolAccessMode; profileName?: string | null; valid: boolean }
  toolAccessProfile?: { name: string } | null
  archivedAt?: string | null
}

/** What a person sets of an agent. Its runner goes field by field, though the record holds it together. */
export interface AgentChanges extends Partial<Omit<Agent, 'localRunner'>> {
  /**
   * Stands for `localRunner.provider`. A runner `{ provider, hostId }` in the record is thus
   * written as `localRunnerProvider` and `localRunnerHostId`.
   */
  localRunnerProvider?: LocalRunnerProvider
  /**
   * Null and absent differ: JSON keeps a null but drops an undefined field, so null is a value
   * that is sent.
   */
  localRunnerModel?: string | null
  /**
   * Taken from `AgentLocalRunner`, so a new target mode has to be added in one place.
   * `NonNullable` removes the undefined that the optional field brings along.
   */
  localRunnerTargetMode?: NonNullable<AgentLocalRunner['targetMode']>
  localRunnerHostId?: string | null
  localRunnerOptions?: NonNullable<AgentLocalRunner['options']>
}

export interface AgentTool {
  id: string
  name: string
  category: string
}

export interface AgentStats {
  health: 'healthy' | 'warning' | 'critical'
  missionCount: number
  /** From 0 to 1. */
  successRate: number
  /** In US dollars. */
  costThisMonth: number
  lastActiveAt: string | null
}

export interface AgentStatsSummary {
  activeAgents: number
  totalMissionsThisMonth: number
  successRateThisMonth: number
  totalCostThisMonth: number
}

/**
 * One past piece of work. The duration is in milliseconds, and screenshots come as ids and names
 * without their image data.
 */
export interface AgentHistoryEntry {
  id: string
  status: string
  summary: string
  startedAt: string
  durationMs: number
  screenshots: { id: string; name: string }[]
  cardId: string | null
  projectId: string | null
}

/**
 * The names with a question mark are the arrays that are optional in `Agent`. A caller still has
 * to handle an agent without them.
 */
export const listAgents = (org: string, ws: string) =>
  callList<Agent>('GET', workspaceApiPath(org, ws)`/agents`, 'api.agents.fetchError', {
    lists: ['rules?', 'skills?', 'tools?'],
  })

/** The token is shown only now. */
export const createAgent = (org: string, ws: string, agent: AgentChanges) =>
  callJson<{ agent: Agent; token: string }>('POST', workspaceApiPath(org, ws)`/agents`, 'api.agents.createError', {
    json: agent,
  })

/**
 * Sends `changes` as given, without comparing them to the stored agent. An empty list is a change
 * too: `{ rules: [] }` goes out with its empty array.
 */
export const updateAgent = (org: string, ws: string, agentId: string, changes: AgentChanges) =>
  callJson<Agent>('PATCH', workspaceApiPath(org, ws)`/agents/${agentId}`, 'api.agents.updateError', { json: changes })

/**
 * Archived agents have a route of their own. The records have the same shape as in `listAgents`,
 * so the same lists are named here.
 */
export const listArchivedAgents = (org: string, ws: string) =>
  callList<Agent>('GET', workspaceApiPath(org, ws)`/agents/archived`, 'api.agents.fetchArchivedError', {
    lists: ['rules?', 'skills?', 'tools?'],
  })

/**
 * Uses DELETE on the path that `updateAgent` patches, and doesn't hand back an agent record.
 */
export const archiveAgent = (org: string, ws: string, agentId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/agents/${agentId}`, 'api.agents.archiveError')

/**
 * The reply holds the token without the agent, so the caller has to take the token from this
 * result.
 */
export const regenerateAgentToken = (org: string, ws: string, agentId: string) =>
  callJson<{ token: string }>(
    'POST',
    workspaceApiPath(org, ws)`/agents/${agentId}/regenerate-token`,
    'api.agents.regenerateTokenError',
  )

export const listAvailableAgentTools = (org: string, ws: string) =>
  callList<AgentTool>('GET', workspaceApiPath(org, ws)`/agents/available-tools`, 'api.agents.fetchToolsError')

export const getAgentStatsSummary = (org: string, ws: string) =>
  callJson<AgentStatsSummary>('GET', workspaceApiPath(org, ws)`/agents/stats/summary`, 'api.agents.fetchStatsFailed')

export const getAgentStats = (org: string, ws: string, agentId: string) =>
  callJson<AgentStats>('GET', workspaceApiPath(org, ws)`/agents/${agentId}/stats`, 'api.agents.fetchStatsFailed')

/**
 * Pages count from 0: with the default size, the second page is `page=1&limit=20`. Both values are
 * numbers and need no escaping, so they are joined on behind the tagged path. `items` has no
 * question mark, unlike the optional lists of an agent.
 */
export const listAgentHistory = (org: string, ws: string, agentId: string, page = 0, limit = 20) =>
  callJson<{ items: AgentHistoryEntry[]; total: number }>(
    'GET',
    workspaceApiPath(org, ws)`/agents/${agentId}/history` + `?page=${page}&limit=${limit}`,
    'api.agents.fetchHistoryFailed',
    { lists: ['items'] },
  )

/**
 * Title and value have an empty text as their plain value, so that a memory lacking one can still
 * be shown.
 */
export const listAgentMemories = (org: string, ws: string, agentId: string) =>
  callList<AgentMemory>(
    'GET',
    workspaceApiPath(org, ws)`/agents/${agentId}/memories`,
    'api.agents.fetchMemoriesFailed',
    {
      plain: { title: '', value: '' },
    },
  )

/**
 * The path names the agent but no memory, so what identifies the memory must be in the body, for
 * example `{ key: 'k' }`. The type can't enforce this, because `Partial` makes all fields
 * optional.
 */
export const upsertAgentMemory = (org: string, ws: string, agentId: string, memory: Partial<AgentMemory>) =>
  callJson<AgentMemory>(
    'PUT',
    workspaceApiPath(org, ws)`/agents/${agentId}/memories`,
    'api.agents.upsertMemoryFailed',
    {
      json: memory,
    },
  )
