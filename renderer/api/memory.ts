/*
 * Reads and changes the memories of a workspace through requests under its `/memory` address.
 * Filters become a query string for the list, while calls on one memory put its id in the address
 * and share the DETAIL options. Those calls answer with the memory itself, so a caller can replace
 * its copy instead of loading the list again. Nothing is kept here between calls.
 */
import { callJson, workspaceApiPath } from './client.ts'

export type MemoryHorizon = 'short_term' | 'medium_term' | 'long_term'
export type MemoryStatus = 'draft' | 'active' | 'confirmed' | 'deprecated' | 'conflicted'

/**
 * `as const` keeps the literal names, from which MemoryKind is derived. Without it the type would
 * widen to `string`, and a misspelt kind would compile.
 */
export const MEMORY_KINDS = [
  'preference',
  'fact',
  'decision',
  'code_convention',
  'architecture',
  'api_contract',
  'risk',
  'workflow',
  'project_state',
  'team_rule',
  'user_instruction',
  'issue_pattern',
  'episode',
] as const
export type MemoryKind = (typeof MEMORY_KINDS)[number]

export interface MemoryRelation {
  type: string
  direction: string
  memoryId: string
  title: string
  status: MemoryStatus
}

/** What the workspace, or one of its agents, remembers. */
export interface AgentMemory {
  id: string
  agentConfigId: string | null
  key: string
  title: string
  /** An agent's own list gives the text as `value`, the workspace's detail as `content`. */
  value: string
  content?: string
  kind: MemoryKind
  category: string
  horizon: MemoryHorizon
  status: MemoryStatus
  /** From 0 to 1. */
  confidence: number
  pinned: boolean
  /** Learned by an agent by itself. */
  distilled: boolean
  source: string
  evidenceCount: number
  /** Evidence that the reader may not see. */
  maskedEvidenceCount: number
  updatedAt: string
  /** In the detail only. */
  tags?: string[]
  distillationReason?: string | null
  distillationTrigger?: string | null
  usageCount?: number
  relations?: MemoryRelation[]
  evidences?: { id: string; type: string; createdAt: string; quote: string; sourceLabel: string }[]
}

export interface MemoryFilters {
  q?: string
  agentConfigId?: string
  statuses?: readonly MemoryStatus[]
  horizons?: readonly MemoryHorizon[]
  distilled?: boolean
  limit?: number
}

/** Unlike other filters, `distilled` says something when it is false. */
function memoryQuery(filters: MemoryFilters) {
  const parameters = new URLSearchParams()
  // The field names of MemoryFilters go out as parameter names, so renaming a field changes the
  // request.
  for (const [name, value] of Object.entries(filters)) {
    // A list is joined with commas, and undefined or null becomes ''. With `String`, false turns
    // into 'false' and 0 into '0', both of which pass the check below.
    const sent = Array.isArray(value) ? value.join(',') : String(value ?? '')
    // An empty list joins to '' and is dropped, so `statuses: []` asks the same as no `statuses`
    // at all.
    if (sent) parameters.set(name, sent)
  }
  // The question mark depends on what was left in: { q: 'tea', limit: 5 } gives `?q=tea&limit=5`,
  // and {} gives ''.
  return parameters.size ? `?${parameters}` : ''
}

export const listMemories = (org: string, ws: string, filters: MemoryFilters = {}) =>
  callJson<{ items: AgentMemory[]; total: number; truncated: boolean }>(
    'GET',
    workspaceApiPath(org, ws)`/memory` + memoryQuery(filters),
    'api.memory.fetchFailed',
    { lists: ['items'] },
  )

/**
 * Empty lists for parts that AgentMemory declares optional because a list doesn't carry them.
 */
const DETAIL = { plain: { tags: [], relations: [], evidences: [] } }

export const getMemory = (org: string, ws: string, memoryId: string) =>
  callJson<AgentMemory>('GET', workspaceApiPath(org, ws)`/memory/${memoryId}`, 'api.memory.fetchDetailFailed', DETAIL)

/**
 * Passes `changes` on as given. The type admits every field of a memory, `id` included, so the
 * caller picks what to send.
 */
export const updateMemory = (org: string, ws: string, memoryId: string, changes: Partial<AgentMemory>) =>
  callJson<AgentMemory>('PATCH', workspaceApiPath(org, ws)`/memory/${memoryId}`, 'api.memory.updateFailed', {
    ...DETAIL,
    json: changes,
  })

export const confirmMemory = (org: string, ws: string, memoryId: string) =>
  callJson<AgentMemory>(
    'POST',
    workspaceApiPath(org, ws)`/memory/${memoryId}/confirm`,
    'api.memory.confirmFailed',
    DETAIL,
  )

export const deprecateMemory = (org: string, ws: string, memoryId: string) =>
  callJson<AgentMemory>(
    'POST',
    workspaceApiPath(org, ws)`/memory/${memoryId}/deprecate`,
    'api.memory.deprecateFailed',
    DETAIL,
  )

/**
 * `pinned` is the state wanted, not a switch: sending true twice asks for the same thing twice.
 */
export const pinMemory = (org: string, ws: string, memoryId: string, pinned: boolean) =>
  callJson<AgentMemory>('POST', workspaceApiPath(org, ws)`/memory/${memoryId}/pin`, 'api.memory.pinFailed', {
    ...DETAIL,
    json: { pinned },
  })

/**
 * A dry run and a real one answer in this same shape, so whoever shows the counts has to remember
 * which was ordered.
 */
export interface MemoryConsolidationResult {
  deduped: number
  merged: number
  conflictsResolved: number
  promoted: number
  pruned: number
}

/** Counts what tidying up would do, or does it. */
export const consolidateMemories = (
  org: string,
  ws: string,
  order: { agentConfigId?: string } & ({ dryRun: true } | { mode: 'apply' }),
) =>
  callJson<MemoryConsolidationResult>(
    'POST',
    workspaceApiPath(org, ws)`/memory/consolidate`,
    'api.memory.consolidateFailed',
    {
      isLong: true,
      json: order,
    },
  )

/**
 * The address names one memory and the body names the pair, so the caller supplies all three ids.
 */
export const resolveMemoryConflict = (
  org: string,
  ws: string,
  memoryId: string,
  decision: { winnerId: string; loserId: string; action: 'supersede' },
) =>
  callJson<AgentMemory>(
    'POST',
    workspaceApiPath(org, ws)`/memory/${memoryId}/resolve-conflict`,
    'api.memory.resolveConflictFailed',
    { ...DETAIL, json: decision },
  )
