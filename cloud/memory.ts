/*
 * Stores what agents remember and shapes it for lists and for the detail view. Both views drop the
 * workspace and count the evidence from the evidence itself, not from the stored number.
 */
import type { AgentMemory } from '../renderer/api/memory.ts'
import type { Cloud } from './cloud.ts'
import { now } from './input.ts'

export interface MemoryRow extends AgentMemory {
  workspaceId: string
}

export const memories = (cloud: Cloud) => cloud.table<MemoryRow>('memories')

/**
 * Title, value and workspace are enough for a memory. The title doubles as its key unless the
 * given fields, which are spread last, bring another.
 */
export const addMemory = (
  cloud: Cloud,
  fields: Pick<MemoryRow, 'workspaceId' | 'title' | 'value'> & Partial<MemoryRow>,
) =>
  memories(cloud).add({
    agentConfigId: null,
    key: fields.title,
    kind: 'fact',
    category: 'general',
    horizon: 'medium_term',
    status: 'draft',
    confidence: 0.7,
    pinned: false,
    distilled: false,
    source: 'manual',
    evidenceCount: 0,
    maskedEvidenceCount: 0,
    updatedAt: now(),
    tags: [],
    usageCount: 0,
    relations: [],
    evidences: [],
    ...fields,
  })

/** As lists show it; the detail has the text and what it rests on too. */
export function toListedMemory({ workspaceId: _, tags, relations, evidences, ...memory }: MemoryRow): AgentMemory {
  // Tags, relations and evidence are left out, but their number is still told; without evidence it
  // is 0.
  return { ...memory, evidenceCount: evidences?.length ?? 0 }
}

export const toMemory = ({ workspaceId: _, ...memory }: MemoryRow): AgentMemory => ({
  ...memory,
  content: memory.value,
  evidenceCount: memory.evidences?.length ?? 0,
})
