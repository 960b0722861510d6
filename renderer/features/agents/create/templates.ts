/*
 * Turns agent templates into words for the screen and picks those that a filter or a search asks
 * for. Each text is looked up by a key built from the template's or tool's id, with the cloud's
 * own text or a readable form of the id as fallback. filterTemplates searches those same words, so
 * what is found matches what is shown.
 */
import type { AgentTemplate, AgentTemplateCategory } from '../../../api/agent-templates.ts'
import type { Translate } from '../../../core/i18n.ts'

export const DEFAULT_TEMPLATE_ID = 'developer'
export const TEMPLATE_FILTERS = ['featured', 'build', 'operate', 'analyze', 'communicate', 'all'] as const
export type TemplateFilter = 'featured' | AgentTemplateCategory | 'all'

/** Of a text that the tables may not have: the cloud's own words then show. */
const say = (t: Translate, key: string, defaultValue: string) =>
  (t as (key: string, values: { defaultValue: string }) => string)(key, { defaultValue })

const SEPARATORS = /[.:_-]+/g

/** `github_read_file` reads "Github Read File". */
export const humanizeId = (id: string) =>
  id
    .replaceAll(SEPARATORS, ' ')
    .trim()
    .replaceAll(/(^|\s)\S/g, (letter) => letter.toUpperCase())

/**
 * Separators become underscores in the key, so github.read-file and github:read_file share one
 * label.
 */
export const toolLabel = (t: Translate, id: string) =>
  say(t, `team.create.toolLabels.${id.replaceAll(SEPARATORS, '_')}`, humanizeId(id))

export interface TemplateWords {
  name: string
  description: string
  rules: string[]
}

/**
 * Rules are numbered from 1 in the keys: the first one is looked up as rule1.
 */
export const templateWords = (t: Translate, { id, name, description, rules }: AgentTemplate): TemplateWords => ({
  name: say(t, `team.create.templates.${id}.name`, name),
  description: say(t, `team.create.templates.${id}.description`, description),
  rules: rules.map((rule, at) => say(t, `team.create.templates.${id}.rule${at + 1}`, rule)),
})

/** A search goes through all categories. */
export function filterTemplates(
  templates: readonly AgentTemplate[],
  filter: TemplateFilter,
  search: string,
  t: Translate,
) {
  const wanted = search.trim().toLocaleLowerCase()
  // 'featured' goes by a flag and not by category, so one template can appear under both.
  if (!wanted)
    return templates.filter(({ featured, category }) =>
      filter === 'featured' ? featured : filter === 'all' || category === filter,
    )
  // The cloud's own name and description are searched beside the translated ones, so either finds
  // the template. Rules are not searched.
  return templates.filter((template) => {
    const words = templateWords(t, template)
    const tools = template.toolRecommendations.map(({ toolId }) => toolLabel(t, toolId))
    return [words.name, words.description, template.name, template.description, ...template.skills, ...tools]
      .join(' ')
      .toLocaleLowerCase()
      .includes(wanted)
  })
}
