/** The Cursor agent's list of models, which it prints as JSON or for people. */
import { extractJsonObjectText, stripTerminalFormatting } from '../../../programs/texts.ts'

const MAX_JSON_LINES = 4_000
const MAX_TEXT_MODELS = 50
const ID_FIELDS = ['id', 'slug', 'model', 'modelId', 'name']
const NOISE =
  /^(cursor-agent not found|installing via |no models available|usage:|options:|commands:|available models:?$|model\s+description)/i
/**
 * One character and up to 119 more, which is the same limit of 120 that isModelId sets.
 */
const TOKEN = /[A-Za-z0-9][A-Za-z0-9._:/+-]{0,119}/g
/**
 * Most names may stand anywhere in the id, but "auto" must be all of it and the o-models must
 * begin it: "o3" and "o1-mini" pass, "foo3" does not.
 */
const FAMILY = /^auto$|gpt|claude|sonnet|opus|haiku|gemini|composer|grok|^o\d(-|$)/i

function isModelId(text: string) {
  return /^[A-Za-z0-9._:/+-]{1,120}$/.test(text) && FAMILY.test(text)
}

function collectIds(value: unknown): string[] {
  if (typeof value === 'string') {
    const text = stripTerminalFormatting(value).trim()
    return isModelId(text) ? [text] : []
  }
  if (Array.isArray(value)) return value.flatMap(collectIds)
  if (typeof value !== 'object' || value === null) return []
  // Text counts only under an id field, while objects and lists are searched under any name. From
  // {"models":[{"id":"gpt-5","owner":"gpt"}]} only "gpt-5" is taken.
  return Object.entries(value).flatMap(([name, item]) =>
    ID_FIELDS.includes(name) || typeof item === 'object' ? collectIds(item) : [],
  )
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

function idsFromJson(text: string): string[] {
  const whole = parseJson(extractJsonObjectText(text))
  // JSON that parsed is final here, even without ids; single lines are tried only when there was
  // none.
  if (whole !== undefined) return collectIds(whole)
  const lines = text.split('\n', MAX_JSON_LINES).filter((line) => line.includes('model'))
  return lines.flatMap((line) => collectIds(parseJson(line)))
}

function idOfLine(line: string): string[] {
  if (NOISE.test(line)) return []
  // Takes off the list mark and a closing remark: "* gpt-5 (default)" becomes "gpt-5".
  const text = line.replace(/^[✓*•\s-]+/, '').replace(/\s+\(.*\)$/, '')
  // Only the first id counts, as a label behind it can look like one too.
  return (text.match(TOKEN) ?? []).filter(isModelId).slice(0, 1)
}

export function parseCursorModelCatalog(output: string): string[] {
  const text = stripTerminalFormatting(output)
  const ids = new Set(idsFromJson(text))
  if (ids.size) return [...ids]
  // Duplicates go before the cut, so they take up none of the 50 places.
  return [...new Set(text.split('\n').flatMap((line) => idOfLine(line.trim())))].slice(0, MAX_TEXT_MODELS)
}

/** The line in which the agent says why it lists nothing. */
export const findNoModelsLine = (output: string) =>
  output
    .split('\n')
    .map((line) => line.trim())
    .find((line) => /^no models available|^not logged in\b|authentication required/i.test(line))

/** Whether a message asks the user to sign in. */
export const isCursorAuthenticationRequiredError = (message: string | undefined) =>
  /authentication required|^\s*not logged in\b|run ["']?(cursor )?agent login/i.test(message ?? '')
