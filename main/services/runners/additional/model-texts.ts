/** Finding the ids of models in what tools print and in their settings. */
import { isRecord } from '../../json.ts'
import { extractJsonObjectText, stripTerminalFormatting } from '../../../programs/texts.ts'
import { isModelId } from '../model-ids.ts'

const MAX_LINES = 4_000
const FAMILY = /\/|gpt|claude|sonnet|opus|haiku|gemini|qwen|deepseek|kimi|llama|mistral|codestral|grok/
const WHOLE_NAME = /^(?:default|auto|o\d(?:-.*)?)$/
const ID_FIELDS = ['id', 'slug', 'model', 'modelId', 'modelName', 'name', 'default_model']
const LABELLED = /\b(?:model|modelId|default_model|name|id)\s*[:=]\s*["']?([A-Za-z0-9._:/+-]{1,120})/i
const RUNS = /(?<![A-Za-z0-9._:/+-])[A-Za-z0-9][A-Za-z0-9._:/+-]{2,119}/g

/** The id in a text that names a model and nothing else. */
export function normalizeModelToken(text: string): string | undefined {
  const id = stripTerminalFormatting(text)
    .trim()
    .replace(/^["']|,$/g, '')
    .replace(/["']$/, '')
  const name = id.toLowerCase()
  return isModelId(id) && (WHOLE_NAME.test(name) || FAMILY.test(name)) ? id : undefined
}

/** Some tools print the same name once more with a capital, as its title. */
function uniqueModelTokens(texts: Iterable<string>): string[] {
  const models = new Map<string, string>()
  for (const text of texts) {
    const id = normalizeModelToken(text)
    if (id && !models.has(id.toLowerCase())) models.set(id.toLowerCase(), id)
  }
  return [...models.values()]
}

function collectModelValues(value: unknown): string[] {
  if (typeof value === 'string') return [value]
  if (Array.isArray(value)) return value.flatMap(collectModelValues)
  if (!isRecord(value)) return []
  return Object.entries(value).flatMap(([name, field]) =>
    ID_FIELDS.includes(name) || typeof field === 'object' ? collectModelValues(field) : [],
  )
}

function parsedValues(text: string): string[] | undefined {
  if (!/^\s*[[{"]/.test(text)) return undefined
  try {
    return collectModelValues(JSON.parse(text))
  } catch {
    return undefined
  }
}

/** The models that a file of settings names as such. */
export const modelsInSettings = (text: string) => uniqueModelTokens(parsedValues(text) ?? [])

/** In running text the name of a family alone, such as “Gemini”, names no model. */
const namesOneModel = (word: string) => /[\d/]|.-./.test(word) || /^(?:auto|default)$/i.test(word)

export function extractModelsFromText(output: string): string[] {
  const text = stripTerminalFormatting(output)
  const whole = parsedValues(extractJsonObjectText(text)) ?? []
  const lines = text.split('\n').slice(0, MAX_LINES)
  const found = lines.flatMap((line) => {
    const labelled = LABELLED.exec(line)?.[1]
    const words = [...(line.match(RUNS) ?? [])].map((word) => word.replace(/[.:]+$/, '')).filter(namesOneModel)
    return parsedValues(line) ?? [...(labelled ? [labelled] : []), ...words]
  })
  return uniqueModelTokens([...whole, ...found])
}
