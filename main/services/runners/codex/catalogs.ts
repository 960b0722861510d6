/** The lists that Codex prints, or keeps in its own cache. */
import type { CodexModelOption, CodexPlugin } from '../../../../shared/bridge/codexRuntime.ts'
import { REASONING_EFFORTS, type ReasoningEffort, type ReasoningEffortOption } from '../../../../shared/runners.ts'
import { recordOf, textOf } from '../../json.ts'

const MAX_MODELS = 50
const MAX_PLUGINS = 200
/**
 * The anchors make the whole slug count: 1 to 120 characters, with no blanks or quotes among them.
 */
const SLUG = /^[A-Za-z0-9._:/+-]{1,120}$/

const FALLBACK_EFFORTS: ReasoningEffortOption[] = [
  { effort: 'low', description: 'Fast responses with lighter reasoning' },
  { effort: 'medium', description: 'Balances speed and reasoning depth for everyday tasks' },
  { effort: 'high', description: 'Greater reasoning depth for complex problems' },
  { effort: 'xhigh', description: 'Extra high reasoning depth for complex problems' },
]

/**
 * Blanks are folded before the cut, so they do not use up the limit. Empty text becomes undefined,
 * which lets the display name fall back to the slug.
 */
const shortText = (value: unknown, maxChars: number) =>
  textOf(value).replace(/\s+/g, ' ').trim().slice(0, maxChars) || undefined
const effortOf = (value: unknown): ReasoningEffort | undefined => REASONING_EFFORTS.find((effort) => effort === value)

function parseReasoningOptions(value: unknown): ReasoningEffortOption[] {
  const options = (Array.isArray(value) ? value : []).flatMap((item) => {
    const effort = effortOf(recordOf(item)['effort'])
    return effort ? [{ effort, description: shortText(recordOf(item)['description'], 180) }] : []
  })
  // A missing list, or one without a known effort, gets the fallback. It is the same array each
  // time, so callers must not change it.
  return options.length ? options : FALLBACK_EFFORTS
}

function parseCodexModelOption(value: unknown): CodexModelOption[] {
  const model = recordOf(value)
  const slug = textOf(model['slug']).trim()
  // A model without a visibility counts as visible; a text other than `list` hides it.
  const isHidden = typeof model['visibility'] === 'string' && model['visibility'] !== 'list'
  // An empty or single-element list lets `flatMap` drop bad models without a second pass.
  if (isHidden || !SLUG.test(slug)) return []
  return [
    {
      slug,
      displayName: shortText(model['display_name'], 80) ?? slug,
      description: shortText(model['description'], 240),
      defaultReasoningEffort: effortOf(model['default_reasoning_level']),
      supportedReasoningEfforts: parseReasoningOptions(model['supported_reasoning_levels']),
    },
  ]
}

export function parseCodexModelCatalog(text: string): CodexModelOption[] {
  // Cuts from the first brace to the last, so that words printed before or after the JSON do no
  // harm. Without such a pair the whole text is parsed, and a failure gives an empty list.
  const [start, end] = [text.indexOf('{'), text.lastIndexOf('}')]
  try {
    const { models } = recordOf(JSON.parse(start >= 0 && end > start ? text.slice(start, end + 1) : text))
    return Array.isArray(models) ? models.flatMap(parseCodexModelOption).slice(0, MAX_MODELS) : []
  } catch {
    return []
  }
}

const MARKETPLACE = /^Marketplace\s+([`'"])(.+?)\1/
/**
 * Columns are parted by two or more blanks. `a@b  installed, disabled  1.2  /p` gives id `a@b`,
 * state `disabled` and version `1.2`; a row saying `not installed` does not match.
 */
const PLUGIN = /^(\S+)\s{2,}installed(?:,\s*(enabled|disabled))?\s{2,}(\S*)\s{2,}\S/i

export function parseCodexPluginCatalog(text: string): CodexPlugin[] {
  const plugins: CodexPlugin[] = []
  let marketplace = ''
  for (const line of text.split('\n')) {
    const heading = MARKETPLACE.exec(line)
    // A heading holds for the rows below it until the next one.
    if (heading) marketplace = heading[2]!
    const row = heading ? null : PLUGIN.exec(line)
    // A row that says `installed` without a state counts as enabled.
    if (row)
      plugins.push({
        id: row[1]!,
        marketplace,
        version: row[3] || undefined,
        enabled: row[2]?.toLowerCase() !== 'disabled',
      })
  }
  return plugins.slice(0, MAX_PLUGINS)
}
