/*
 * Holds the rules for choosing a card's source documents: how a stored choice is checked, which
 * documents are on offer, which count as chosen and what a tick changes. The functions keep no
 * state and leave their arguments as they are, handing back selections and lists for the caller to
 * store or show.
 */
import type { StructureDocumentSelection, StructureContextPreview } from '../../../api/card-structure.ts'
import type { CardDocumentsByLevel, Document } from '../../../api/documents.ts'

export const MAX_STRUCTURE_SOURCE_DOCUMENTS = 6
/**
 * Handed out as this same object for each unsound choice, so callers must not change it.
 */
const AUTO: StructureDocumentSelection = { mode: 'auto', documentIds: [] }
/**
 * The order matters: a document found on several levels keeps the first of them.
 */
const DOCUMENT_SOURCE_LEVELS = ['direct', 'scope', 'project', 'workspace', 'organization'] as const

/** A stored choice that can't be right leaves the choice to the AI. */
export function normalizeStructureDocumentSelection(value: unknown): StructureDocumentSelection {
  // The value may be anything, null included, so each field is checked before it is used.
  const { mode, documentIds } = (value ?? {}) as Partial<StructureDocumentSelection>
  // One flaw drops the whole choice: seven ids, a repeated id or one that isn't a string all lead
  // to auto.
  const isSound =
    mode === 'custom' &&
    Array.isArray(documentIds) &&
    documentIds.length <= MAX_STRUCTURE_SOURCE_DOCUMENTS &&
    documentIds.every((id) => typeof id === 'string') &&
    new Set(documentIds).size === documentIds.length
  return isSound ? { mode, documentIds: [...documentIds] } : AUTO
}

export interface SourceDocument {
  document: Document
  level: (typeof DOCUMENT_SOURCE_LEVELS)[number]
}

/** Every document that the card sees, once, from near to far. */
export function flattenContextDocuments(documents: CardDocumentsByLevel | null): SourceDocument[] {
  // A Map keeps the order of insertion, so the result stays sorted by level.
  const found = new Map<string, SourceDocument>()
  for (const level of DOCUMENT_SOURCE_LEVELS)
    for (const document of documents?.[level] ?? [])
      if (!found.has(document.id)) found.set(document.id, { document, level })
  return [...found.values()]
}

/** The documents that will be read: those that people chose, or else the AI. */
export const selectedSourceIds = (
  { mode, documentIds }: StructureDocumentSelection,
  preview: StructureContextPreview | null,
) => (mode === 'custom' ? documentIds : (preview?.documents.map(({ documentId }) => documentId) ?? []))

export function toggleSource(ids: readonly string[], id: string): StructureDocumentSelection {
  const without = ids.filter((other) => other !== id)
  // Equal lengths mean that the id wasn't there yet. At six ids a new one is not added and the
  // same six come back.
  const isAdded = without.length === ids.length && ids.length < MAX_STRUCTURE_SOURCE_DOCUMENTS
  return { mode: 'custom', documentIds: isAdded ? [...ids, id] : without }
}
