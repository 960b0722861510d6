/** The models that the user's Claude sessions really ran. */
import { open } from 'node:fs/promises'
import { setImmediate as nextTurn } from 'node:timers/promises'
import type { Computer } from '../../../programs/computer.ts'
import { parseJsonLine, recordOf, textOf } from '../../json.ts'
import { normalizeClaudeDetectedModel } from './model-ids.ts'
import { type CandidateFile, CLAUDE_SESSION_READ_BYTES, collectClaudeModelFiles } from './session-files.ts'

const MAX_MODELS = 25
const MAX_JSON_LINES = 4_000
const HEAD_CHARS = 512
/** How Claude Code begins the record of an answer. */
const CLAUDE_TRANSCRIPT_MODEL_AT_HEAD = /^\{[^{]*"message":\{"model":"([^"]+)"/
const MODEL_KEY = /"model(?:Id)?"\s*:\s*"([^"]+)"/g
/**
 * The look-ahead refuses a name that runs on into a word character, a hyphen or an opening
 * bracket. In `sonnet-4-5[1m]` backtracking to `sonnet-4` fails as well, because a hyphen follows,
 * so the text yields no name rather than a shortened one.
 */
const HINT = /\b(?:claude-)?(?:opus|sonnet|haiku|fable)-\d+(?:-[A-Za-z0-9]+){0,4}(?![\w[-])|\bopusplan\b/g

async function readClaudeSessionFileTail(file: string): Promise<string> {
  const handle = await open(file)
  try {
    const { size } = await handle.stat()
    const length = Math.min(size, CLAUDE_SESSION_READ_BYTES)
    // Reads the end of the file: the offset is 0 when the file fits the limit, otherwise the size
    // minus the limit. The first line may then be cut in the middle, which the readers of the text
    // must bear.
    const { buffer, bytesRead } = await handle.read(Buffer.alloc(length), 0, length, size - length)
    // Decodes just what was read; a file that shrank after `stat` would otherwise leave zero bytes
    // at the end.
    return buffer.toString('utf8', 0, bytesRead)
  } finally {
    await handle.close()
  }
}

/** Only answers count: a question may quote any model. */
function extractClaudeTranscriptModels(text: string): string[] {
  return text.split(/\r?\n/).flatMap((line) => {
    // Spares a full parse. As no second brace may stand before `"message"`, a model quoted deeper
    // in the record cannot match here.
    const atHead = CLAUDE_TRANSCRIPT_MODEL_AT_HEAD.exec(line.slice(0, HEAD_CHARS))
    if (atHead) return [atHead[1]!]
    // Two cheap searches keep long lines of other kinds away from the JSON parser.
    if (!line.includes('"assistant"') || !line.includes('"model"')) return []
    const record = parseJsonLine(line)
    return record?.['type'] === 'assistant' ? [textOf(recordOf(record['message'])['model'])] : []
  })
}

/**
 * Walks objects and arrays alike, since `Object.entries` serves both. A string under another key
 * ends the walk with nothing.
 */
function collectClaudeModelsFromValue(value: unknown): string[] {
  if (typeof value !== 'object' || value === null) return []
  return Object.entries(value).flatMap(([key, item]) =>
    typeof item === 'string' && (key === 'model' || key === 'modelId') ? [item] : collectClaudeModelsFromValue(item),
  )
}

function collectClaudeModelsFromJson(text: string): string[] {
  try {
    return collectClaudeModelsFromValue(JSON.parse(text))
  } catch {
    // The text as a whole is no JSON, so its first 4,000 lines are tried singly, and those without
    // a model key are not parsed.
    const lines = text.split('\n', MAX_JSON_LINES).filter((line) => /"model(Id)?"/.test(line))
    return lines.flatMap((line) => collectClaudeModelsFromValue(parseJsonLine(line)))
  }
}

export function extractClaudeModelsFromFile(file: string, text: string): string[] {
  const names = /\.jsonl$/i.test(file)
    ? extractClaudeTranscriptModels(text)
    : [
        ...collectClaudeModelsFromJson(text),
        // Records that the cut end of a file has broken.
        ...Array.from(text.matchAll(MODEL_KEY), (match) => match[1]!),
        ...(/\.js$/i.test(file) ? Array.from(text.matchAll(HINT), (match) => match[0]) : []),
      ]
  // Names that the normalizer turns down vanish here; duplicates stay until `modelsOf` puts them
  // in a set.
  return names.flatMap((name) => normalizeClaudeDetectedModel(name) ?? [])
}

interface SessionScanOptions {
  maxSessionFiles?: number
  maxSessionBytes?: number
  includeDesktopAssets?: boolean
}

/** What was read before: the list is made anew every minute, while most sessions never change again. */
const known = new Map<string, { stamp: string; models: string[] }>()

async function modelsOf({ path, stamp }: CandidateFile): Promise<string[]> {
  const read = known.get(path)
  // A file is read again once its stamp differs, and the new entry then replaces the old one under
  // the same path.
  if (read?.stamp === stamp) return read.models
  // An unreadable file counts as one without models, so it cannot spoil the whole list.
  const text = await readClaudeSessionFileTail(path).catch(() => '')
  const models = [...new Set(extractClaudeModelsFromFile(path, text))]
  known.set(path, { stamp, models })
  // Hundreds of files must not hold up the window.
  await nextTurn()
  return models
}

export async function discoverClaudeSessionModels(
  computer: Computer,
  { maxSessionFiles = 40, maxSessionBytes = 6 * 1024 ** 2, includeDesktopAssets = false }: SessionScanOptions = {},
): Promise<string[]> {
  const budget = { files: maxSessionFiles, bytes: maxSessionBytes }
  const models = new Set<string>()
  // The set keeps the order of first sight, so the order of the files decides which 25 ids survive
  // the cut.
  for (const file of await collectClaudeModelFiles(computer, budget, includeDesktopAssets))
    for (const id of await modelsOf(file)) models.add(id)
  return [...models].slice(0, MAX_MODELS)
}
