/** The Cursor agent lists one model for each effort; people choose a model and an effort apart. */
import { type LocalRunnerModelOption, REASONING_EFFORTS, type ReasoningEffort } from '../../../../shared/runners.ts'
import { EFFORT_TEXTS } from '../model-ids.ts'

/** What to run when nobody chose an effort. */
const DEFAULT_EFFORTS: ReasoningEffort[] = ['medium', 'high', 'low', 'xhigh']
const DISPLAY_NAMES: Record<string, string> = {
  auto: 'Auto',
  'composer-2.5': 'Composer 2.5',
  'sonnet-4': 'Claude Sonnet 4',
  'sonnet-4-thinking': 'Claude Sonnet 4 Thinking',
  'gpt-5': 'GPT-5',
  'gpt-5-codex': 'GPT-5 Codex',
}
/**
 * Matched against a whole piece of an id, in either case. A family name earlier in the id is what
 * allows two numbers to be joined into a version.
 */
const FAMILIES = /^(claude|sonnet|opus|haiku|gpt|gemini|grok|composer)$/i
const ABBREVIATIONS = /^(gpt|api|mcp|ai|ui)$/i

const partsOf = (id: string) => id.trim().split('-').filter(Boolean)
const isFast = (id: string) => partsOf(id).at(-1)?.toLowerCase() === 'fast'
const withoutFast = (id: string) => (isFast(id) ? partsOf(id).slice(0, -1) : partsOf(id))
const isThinking = (part: string | undefined) => part === 'thinking' || part === 'think'

interface Suffix {
  length: number
  effort?: ReasoningEffort
}

/**
 * Reads the effort from the last part, which must be in lower case already. Splitting at hyphens
 * turns `x-high` into two parts, so that form has length 2, and `max` counts as `xhigh`.
 */
function effortSuffix(parts: string[]): Suffix | undefined {
  const last = parts.at(-1)
  if (last === 'low' || last === 'medium') return { length: 1, effort: last }
  if (last === 'high') return parts.at(-2) === 'x' ? { length: 2, effort: 'xhigh' } : { length: 1, effort: 'high' }
  return last === 'xhigh' || last === 'max' ? { length: 1, effort: 'xhigh' } : undefined
}

/** The parts at the end of an id that tell how hard the model thinks. */
function reasoningSuffix(idParts: string[]): Suffix | undefined {
  // Lower case serves the comparison alone. Callers get back a length, not the parts, so the base
  // id keeps its own spelling.
  const parts = idParts.map((part) => part.toLowerCase())
  // The thinking mark may stand on either side of the effort. `opus-4-high-thinking` and
  // `opus-4-thinking-high` both give length 2 and effort `high`, while a bare `opus-4-thinking`
  // gives length 1 and no effort.
  if (isThinking(parts.at(-1))) {
    const before = effortSuffix(parts.slice(0, -1))
    return before ? { ...before, length: before.length + 1 } : { length: 1 }
  }
  const suffix = effortSuffix(parts)
  return suffix && isThinking(parts.at(-1 - suffix.length)) ? { ...suffix, length: suffix.length + 1 } : suffix
}

export const hasReasoningSuffix = (id: string) => reasoningSuffix(partsOf(id)) !== undefined
export const cursorModelReasoningEffort = (id: string) => reasoningSuffix(withoutFast(id))?.effort

export function cursorModelBaseValue(id: string): string {
  const parts = withoutFast(id)
  // `gpt-5-x-high-fast` first loses `fast`, then the two parts of `x-high`, and leaves `gpt-5`. An
  // id made of nothing but suffixes would end up empty, so it stands for itself.
  return parts.slice(0, parts.length - (reasoningSuffix(parts)?.length ?? 0)).join('-') || id.trim()
}

export function cursorModelDisplayName(id: string): string {
  const known = DISPLAY_NAMES[id.toLowerCase()]
  if (known) return known
  const pieces = id.split(/[-_]/).filter(Boolean)
  const words: string[] = []
  for (let i = 0; i < pieces.length; i++) {
    const piece = pieces[i]!
    const next = pieces[i + 1] ?? ''
    // `claude-opus-4-5` becomes `Claude Opus 4.5`. The second number may have two digits at most,
    // so a long number such as a date stays a word of its own.
    const isVersion = /^\d+$/.test(piece) && /^\d{1,2}$/.test(next) && pieces.slice(0, i).some((p) => FAMILIES.test(p))
    if (isVersion) words.push(`${piece}.${pieces[++i]}`)
    else if (ABBREVIATIONS.test(piece)) words.push(piece.toUpperCase())
    else words.push(piece[0]!.toUpperCase() + piece.slice(1))
  }
  // Runs after the loop because the version has to be joined first: `gpt-5-1-mini` gives the words
  // `GPT`, `5.1` and `Mini`, and then `GPT-5.1 Mini`.
  if (words[0] === 'GPT' && /^\d/.test(words[1] ?? '')) words.splice(0, 2, `GPT-${words[1]}`)
  return words.join(' ')
}

const isUsable = (option: LocalRunnerModelOption) => option.provider === 'cursor' && option.ready

/** One option for each model, with the efforts that exist for it. */
export function toCursorSelectableModelOptions(options: LocalRunnerModelOption[]): LocalRunnerModelOption[] {
  const usable = options.filter(isUsable)
  const models = new Set(usable.map((option) => cursorModelBaseValue(option.value)))
  return [...models].map((value) => {
    const members = usable.filter((option) => cursorModelBaseValue(option.value) === value)
    // Holds undefined for a variant without an effort. Filtering the shared list drops that and
    // puts the efforts in the list's order, whatever order the agent used.
    const found = new Set(members.map((member) => cursorModelReasoningEffort(member.value)))
    const efforts = REASONING_EFFORTS.filter((effort) => found.has(effort))
    const detected = 'Detected by Cursor Agent.'
    // The value is a base id, which the agent may not list itself. It has to pass through
    // resolveCursorConcreteModel before a launch.
    return {
      provider: 'cursor',
      value,
      label: cursorModelDisplayName(value),
      description: efforts.length ? `${detected} Reasoning is selected separately.` : detected,
      source: 'cursor-agent-models',
      ready: true,
      capabilities: {
        chat: true,
        reasoning: members.some((member) => hasReasoningSuffix(member.value) || member.capabilities.reasoning),
        repoEdits: true,
      },
      ...(efforts.length && {
        supportedReasoningEfforts: efforts.map((effort) => ({ effort, description: EFFORT_TEXTS[effort] })),
      }),
    }
  })
}

/**
 * Ids without `fast` come first, then alphabetical order decides. An empty list gives undefined,
 * which lets the caller fall through to its next choice.
 */
const preferredVariant = (ids: string[]) =>
  ids.toSorted((a, b) => Number(isFast(a)) - Number(isFast(b)) || a.localeCompare(b))[0]

/** The id to start the tool with, for a choice of model and effort. */
export function resolveCursorConcreteModel(
  options: LocalRunnerModelOption[],
  selected: string,
  effort?: ReasoningEffort | null,
): string | undefined {
  const value = selected.trim()
  if (!value) return undefined
  const base = cursorModelBaseValue(value)
  const ids = options.filter(isUsable).map((option) => option.value)
  const candidates = ids.filter((id) => cursorModelBaseValue(id) === base)
  const withEffort = (wanted: ReasoningEffort) =>
    preferredVariant(candidates.filter((id) => cursorModelReasoningEffort(id) === wanted))
  // The order is the rule: the wanted effort, the exact id, the bare base, the default efforts,
  // then whatever is left. With `gpt-5-low` and `gpt-5-high` listed, `gpt-5` without an effort
  // finds no `medium` and gives `gpt-5-high`. An effort that no variant has is passed over without
  // an error.
  return (
    (effort && withEffort(effort)) ||
    ids.find((id) => id === value) ||
    ids.find((id) => id === base) ||
    DEFAULT_EFFORTS.map(withEffort).find(Boolean) ||
    preferredVariant(candidates)
  )
}
