/*
 * Narrows verdicts by category, plugin and search text, and prepares the plugin choices and the
 * searchable text of each tool.
 */
import type { ToolCatalog, ToolCatalogTool } from '../../../api/tool-access.ts'
import type { Translate } from '../../../core/i18n.ts'
import { localizeOrchestrationTool } from './tool-words.ts'
import type { Verdict } from './verdicts.ts'

/**
 * Stands for tools without a plugin slug, in the list of choices and in the filter alike, so the
 * two agree.
 */
export const CORE = 'core'

export interface ToolFilter {
  query: string
  category: 'all' | 'read' | 'write' | 'collab'
  plugin: string
}

export const pluginsOf = ({ tools }: Pick<ToolCatalog, 'tools'>) =>
  [...new Set(tools.map(({ pluginSlug }) => pluginSlug ?? CORE))].toSorted()

/** What each tool is found by, in small letters. */
export const searchTexts = (tools: readonly ToolCatalogTool[], t: Translate) =>
  new Map(
    tools.map((tool) => {
      // Built from the localised words, so the map has to be made again when the language changes.
      const { id, name, description, capabilityId, pluginSlug = '' } = localizeOrchestrationTool(tool, t)
      return [id, [name, id, description, capabilityId, pluginSlug].join(' ').toLowerCase()]
    }),
  )

export function filterTools(
  verdicts: readonly Verdict[],
  texts: ReadonlyMap<string, string>,
  { query, category, plugin }: ToolFilter,
) {
  // A query of blanks becomes empty and excludes nothing. With any other query, texts must have an
  // entry for each tool that is tested.
  const wanted = query.trim().toLowerCase()
  return verdicts.filter(
    ({ tool }) =>
      (category === 'all' || tool.category === category) &&
      (plugin === 'all' || (tool.pluginSlug ?? CORE) === plugin) &&
      (!wanted || texts.get(tool.id)!.includes(wanted)),
  )
}
