import type { PipelineStartConfig } from '../../../api/pipeline-steps.ts'
import type { Steps } from '../model/links.ts'
import { buildVariableCatalog, type VariableCatalogEntry, type VariableType } from '../variables/catalog.ts'
import { toTemplateToken } from '../model/tokens.ts'

/** Ends a text in which a value is being named: one brace is enough to ask for the list. */
const OPEN_TOKEN = /(?<braces>\{\{?)\s*(?<query>[A-Za-z0-9_.]*)$/
/** One that stands there already. In JSON `{"a":{"b":1}}` is none. */
const WRITTEN_TOKEN = /\{\{[\w.\s-]*\}\}/g

export function findOpenTokenQuery(beforeCaret: string) {
  const found = OPEN_TOKEN.exec(beforeCaret)
  if (!found) return undefined
  const { braces = '', query = '' } = found.groups ?? {}
  // A single brace with nothing behind it may as well begin an object, or a line of its own.
  return { start: found.index, query, isCertain: braces.length === 2 || query !== '' }
}

/** Puts a value in the place of the selection, and of whatever token was begun or stands around it. */
export function insertTemplateToken(text: string, start: number, end: number, path: string) {
  let [from, to] = [start, end]
  for (const { index, 0: token } of text.matchAll(WRITTEN_TOKEN)) {
    const after = index + token.length
    if (index < start && start < after) from = index
    if (index < end && end < after) to = after
  }
  if (from === start) from = findOpenTokenQuery(text.slice(0, start))?.start ?? start
  const before = text.slice(0, from) + toTemplateToken(path)
  return { nextValue: before + text.slice(to), cursor: before.length }
}

export interface VariableFilter {
  allowedTypes?: readonly VariableType[] | undefined
  excludedValues?: readonly string[] | undefined
}

export function filterVariableOptions(
  options: readonly VariableCatalogEntry[],
  query: string,
  { allowedTypes = [], excludedValues = [] }: VariableFilter,
) {
  const wanted = query.trim().toLowerCase()
  return options.filter((option) => {
    if (excludedValues.includes(option.value)) return false
    if (allowedTypes.length && !allowedTypes.includes(option.type)) return false
    const { value, label, description, type, sourceStepLabel } = option
    const words = [value, label, description, type, sourceStepLabel].filter(Boolean).join(' ')
    return words.toLowerCase().includes(wanted)
  })
}

/** What Enter chooses. */
export const firstVariableOptionMatch = (
  steps: Steps,
  startConfig: PipelineStartConfig,
  query: string,
  filter: VariableFilter,
) => filterVariableOptions(buildVariableCatalog(steps, startConfig), query, filter)[0]?.value
