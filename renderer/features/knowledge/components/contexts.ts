/*
 * Gives each kind of document context the text key of its filter and a hue.
 */
import type { DocumentContextType } from '../../../api/documents.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { Hue } from '../../../ui/format/hues.ts'

interface ContextLook {
  filter: TextKey
  hue: Hue
}

/** How the places of documents are told apart. */
export const CONTEXTS: Record<DocumentContextType, ContextLook> = {
  organization: { filter: 'knowledge.filter.org', hue: 'rose' },
  workspace: { filter: 'knowledge.filter.workspace', hue: 'amber' },
  project: { filter: 'knowledge.filter.project', hue: 'emerald' },
  scope: { filter: 'knowledge.filter.scope', hue: 'violet' },
}

/**
 * Accepts any string: 'project' gives 'emerald', while a type that the table lacks falls back to
 * 'slate' instead of failing on the missing entry.
 */
export const hueOfContext = (contextType: string): Hue =>
  (CONTEXTS as Partial<Record<string, ContextLook>>)[contextType]?.hue ?? 'slate'
