/*
 * Stores what agents remember and shapes it for the program in two forms, a short one for lists
 * and a full one. Links are kept as bare ids and resolved only for the full form, so they show the
 * other memory's present title and status.
 */
import type { AgentMemory, MemoryRelation } from '../../renderer/api/memory.ts'
import type { Cloud } from '../server/cloud.ts'
import { now } from '../server/input.ts'

export interface MemoryRow extends Omit<AgentMemory, 'relations'> {
  workspaceId: string
  /** What it contradicts, replaces, or was replaced by. */
  links: Pick<MemoryRelation, 'type' | 'direction' | 'memoryId'>[]
}

export const memories = (cloud: Cloud) => cloud.table<MemoryRow>('memories')

/**
 * `fields` comes last and overrides any default; without a `key`, the title serves as one.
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
    links: [],
    evidences: [],
    ...fields,
  })

/** As lists show it; the detail has the text and what it rests on too. */
export function toListedMemory({ workspaceId: _, tags, links, evidences, ...memory }: MemoryRow): AgentMemory {
  // Counted from the evidences themselves: a row with two gives 2, whatever its stored
  // `evidenceCount` says.
  return { ...memory, evidenceCount: evidences?.length ?? 0 }
}

export const toMemory = (cloud: Cloud, { workspaceId: _, links, ...memory }: MemoryRow): AgentMemory => ({
  ...memory,
  content: memory.value,
  evidenceCount: memory.evidences?.length ?? 0,
  relations: links.flatMap((link) => {
    // A link whose memory is not found is left out of the relations.
    const other = memories(cloud).get(link.memoryId)
    return other ? [{ ...link, title: other.title, status: other.status }] : []
  }),
})
