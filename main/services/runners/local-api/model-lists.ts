/** What the model servers say of their models, each in a shape of its own. */
import type { LocalRunnerModelCapabilities } from '../../../../shared/runners.ts'
import { isRecord, type JsonRecord, recordOf, textOf } from '../../json.ts'
import { isModelId, modelDisplayName } from '../model-ids.ts'

const MAX_MODELS = 80

/**
 * The single list of flag names: the type, the detection and the merging all run over it, so a new
 * flag also needs its entry in `NO_FLAGS` and `SIGNS`.
 */
const FLAGS = ['imageInput', 'imageGeneration', 'imageEditing', 'reasoning'] as const
type ModelFlags = Record<(typeof FLAGS)[number], boolean>
const NO_FLAGS: ModelFlags = { imageInput: false, imageGeneration: false, imageEditing: false, reasoning: false }

/** Fields that say true, and words in the lists of what a model can do. */
const SIGNS: Record<keyof ModelFlags, { fields: string[]; words: string[] }> = {
  imageInput: {
    fields: ['vision', 'imageInput', 'image_input', 'imageInputs', 'image_inputs', 'multimodal'],
    words: ['image', 'vision', 'visual'],
  },
  imageGeneration: {
    fields: ['imageGeneration', 'image_generation', 'imageOutput', 'image_output'],
    words: ['image_generation', 'text-to-image', 'image-output'],
  },
  imageEditing: {
    fields: ['imageEditing', 'image_editing', 'imageEdit', 'image_edit'],
    words: ['image_editing', 'image-edit'],
  },
  reasoning: { fields: ['reasoning', 'thinking'], words: ['reasoning', 'thinking'] },
}
/**
 * Each may hold one word or a list of words; other values are ignored.
 */
const WORD_FIELDS = [
  'modality',
  'modalities',
  'input_modalities',
  'output_modalities',
  'type',
  'family',
  'features',
  'capability',
  'capabilities',
]

/** A word of a name, between its separators. */
const word = (pattern: string) => new RegExp(`(?:^|[/:._-])(?:${pattern})(?=$|[/:._-])`)
/**
 * The separators keep a match to whole parts of a name: `nomic-embed-text` matches,
 * `embedded-chat` does not.
 */
const NON_GENERATIVE = word('embed|embedding|rerank|reranker')
const REASONING = word(
  'qwen3(?:\\d[^/:._-]*)?|qwq|deepseek[._-]?r1|r1|gpt[._-]?oss|phi[._-]?4[._-]?reasoning|reasoning|thinking',
)
/**
 * The version and the separator are optional, so `qwen2.5-vl-7b` and `qwen2.5vl:7b` both match.
 */
const VISION = word('qwen\\d?(?:\\.\\d+)?[._-]?vl|llava|bakllava|moondream|idefics|paligemma|pixtral|vlm|vision')
/**
 * Kept apart from the list above because it asks for no separator at the end: `minicpm-v4` must
 * match too.
 */
const MINICPM = /(?:^|[/:._-])minicpm[._-]?v/

export const localApiModelNameIsNonGenerative = (name: string) => NON_GENERATIVE.test(name.toLowerCase())
/**
 * Unlike the test above, this one and the next do not lower-case the name, while their patterns
 * are in lower case. `extractModels` lowers it before it asks.
 */
export const localModelNameSuggestsReasoning = (name: string) => REASONING.test(name)
export const localModelNameSuggestsVision = (name: string) => VISION.test(name) || MINICPM.test(name)

/**
 * Looks at the record and at those of its known parts that are records themselves. `{
 * capabilities: { vision: true } }` counts through the field, and `{ capabilities: ['vision'] }`
 * through the word; both set `imageInput`. Words are compared whole, so `vision-language` sets
 * nothing.
 */
function detectedModelCapabilities(record: JsonRecord): ModelFlags {
  const parts = ['capabilities', 'metadata', 'meta', 'info', 'config', 'architecture'].map((name) => record[name])
  const examined = [record, ...parts.filter(isRecord)]
  const words = examined
    .flatMap((part) => WORD_FIELDS.flatMap((field) => part[field]))
    .filter((value) => typeof value === 'string')
    .map((text) => text.toLowerCase())
  const flags = FLAGS.map((flag) => {
    const { fields, words: signs } = SIGNS[flag]
    const isTrue = examined.some((part) => fields.some((field) => part[field] === true))
    return [flag, isTrue || signs.some((sign) => words.includes(sign))]
  })
  return Object.fromEntries(flags) as ModelFlags
}

/** The models in an answer of LM Studio or of its command, each once, with what is known of them. */
export function extractModels(answer: unknown): { id: string; flags: ModelFlags }[] {
  // Keyed by the trimmed id with its case kept; the order is that of first appearance.
  const models = new Map<string, ModelFlags>()
  const merge = (text: string, flags: ModelFlags) => {
    const id = text.trim()
    const name = id.toLowerCase()
    const isGenerative = !localApiModelNameIsNonGenerative(name)
    const inferred = {
      ...NO_FLAGS,
      reasoning: isGenerative && localModelNameSuggestsReasoning(name),
      imageInput: isGenerative && localModelNameSuggestsVision(name),
    }
    // A flag once true stays true: a later mention of the same id can add abilities but never
    // remove them.
    const known = models.get(id) ?? NO_FLAGS
    const merged = FLAGS.map((flag) => [flag, known[flag] || flags[flag] || inferred[flag]])
    if (id) models.set(id, Object.fromEntries(merged) as ModelFlags)
  }
  // A string is taken as an id and gets the flags of the record around it. A record works out
  // flags of its own and ignores those passed in, so a model does not inherit from the list that
  // holds it. Missing fields are walked as undefined, which does nothing.
  const walk = (value: unknown, flags: ModelFlags) => {
    if (typeof value === 'string') merge(value, flags)
    else if (Array.isArray(value)) for (const item of value) walk(item, flags)
    else if (isRecord(value)) {
      const own = detectedModelCapabilities(value)
      // Each of these fields that holds text becomes an entry, so a record with a differing `id`
      // and `name` yields two models.
      for (const field of ['id', 'model', 'modelKey', 'identifier', 'name'])
        if (typeof value[field] === 'string') merge(value[field], own)
      for (const field of ['data', 'models', 'loaded', 'items']) walk(value[field], own)
    }
  }
  walk(answer, NO_FLAGS)
  // Unusable names are dropped before the cut, so they do not use up places among the 80.
  const named = [...models].filter(([id]) => isModelId(id)).slice(0, MAX_MODELS)
  return named.map(([id, flags]) => ({ id, flags }))
}

/** A model list never gives a model the right to use tools. */
export function lmStudioModelCapabilities(id: string, flags: ModelFlags): LocalRunnerModelCapabilities {
  // A name that marks an embedding or reranking model clears all the flags, whatever the server
  // said.
  const chat = !localApiModelNameIsNonGenerative(id)
  const served = { streaming: false, responsesApi: false, toolCallsApi: false, repoEdits: false }
  return { chat, ...(chat ? flags : NO_FLAGS), ...served, requiresLocalServer: true }
}

export interface OllamaTagEntry {
  name: string
  isRemote: boolean
  size: string
  digest: string
}

export function readOllamaTags(answer: unknown): OllamaTagEntry[] {
  const { models } = recordOf(answer)
  return (Array.isArray(models) ? models : []).filter(isRecord).flatMap((model) => {
    const name = textOf(model['name']) || textOf(model['model'])
    if (!isModelId(name)) return []
    const { parameter_size, quantization_level } = recordOf(model['details'])
    // A missing part leaves no stray separator: `8B` and `Q4` give `8B · Q4`, and `8B` alone stays
    // `8B`.
    const size = [parameter_size, quantization_level].map(textOf).filter(Boolean).join(' · ')
    const isRemote = Boolean(model['remote_model'] || model['remote_host'])
    return [{ name, isRemote, size, digest: textOf(model['digest']) }]
  })
}

export function extractAnythingWorkspaces(answer: unknown): { slug: string; name: string }[] {
  const { workspaces, workspace } = recordOf(answer)
  // The list may be the answer itself or stand under either key; the first array found wins, and
  // without one the result is empty.
  const list = [answer, workspaces, workspace].find(Array.isArray) ?? []
  return list.flatMap((item) => {
    const { slug: given, id, name } = recordOf(item)
    const slug = (textOf(given) || textOf(id)).trim()
    // An entry without a usable slug is dropped, while one without a name shows its slug instead.
    return isModelId(slug) ? [{ slug, name: textOf(name).trim() || slug }] : []
  })
}

export const displayModelName = (id: string) => modelDisplayName(id, /^(?:ai|api|gguf|gpt|llm|mlx|qwen)$/i)
