import type { DocumentContextType } from '../../../api/documents.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { Hue } from '../../../ui/format/hues.ts'

interface ContextLook {
  filter: TextKey
  mark: string
  hue: Hue
}

/** How the places of documents are told apart. */
export const CONTEXTS: Record<DocumentContextType, ContextLook> = {
  organization: { filter: 'knowledge.filter.org', mark: 'O', hue: 'rose' },
  workspace: { filter: 'knowledge.filter.workspace', mark: 'W', hue: 'amber' },
  project: { filter: 'knowledge.filter.project', mark: 'P', hue: 'emerald' },
  scope: { filter: 'knowledge.filter.scope', mark: 'S', hue: 'violet' },
}

export const contextLook = (contextType: string): Omit<ContextLook, 'filter'> =>
  (CONTEXTS as Partial<Record<string, ContextLook>>)[contextType] ?? { mark: '?', hue: 'slate' }
