import type { LocalExecutionSettings } from '../../../../shared/bridge/localExecution.ts'
import {
  isLocalRunnerProvider,
  type LocalRunnerModelCatalog,
  type LocalRunnerModelOption,
  type LocalRunnerProvider,
  type SharedLocalRunnerModel,
} from '../../../../shared/runners.ts'

/** One model of one runner as one text, such as `codex:gpt-5`; the empty text is no choice. */
const runnerModelKey = (provider: LocalRunnerProvider, value: string) => `${provider}:${value}`
export const keyOfModel = ({ provider, value }: SharedLocalRunnerModel) => runnerModelKey(provider, value)

export function parseModelValue(value: string): { provider: LocalRunnerProvider; model: string } {
  const at = value.indexOf(':')
  if (at < 0) return { provider: 'codex', model: value }
  const provider = value.slice(0, at)
  return { provider: isLocalRunnerProvider(provider) ? provider : 'codex', model: value.slice(at + 1) }
}

export type SelectedProvider = LocalRunnerProvider | 'default'
export const selectedRunnerProvider = (value: string): SelectedProvider =>
  value ? parseModelValue(value).provider : 'default'

/** Earlier versions stored these short names. */
const CLAUDE_ALIASES = new Map([
  ['best', 'claude-opus-5'],
  ['opus', 'claude-opus-5'],
  ['sonnet', 'claude-sonnet-4-6'],
  ['haiku', 'claude-haiku-4-5-20251001'],
  ['sonnet[1m]', 'claude-sonnet-4-6[1m]'],
  ['opus[1m]', 'claude-opus-5[1m]'],
])
const claudeModelAlias = (name: string) => CLAUDE_ALIASES.get(name) ?? name

const CURSOR_EFFORTS = new Set(['low', 'medium', 'high', 'xhigh', 'max'])

/** Cursor names a model once for each effort and speed: this is the model alone. */
export function normalizeCursorModel(id: string): string {
  const parts = id.trim().split('-').filter(Boolean)
  const last = () => parts.at(-1)?.toLowerCase() ?? ''
  if (last() === 'fast') parts.pop()
  if (CURSOR_EFFORTS.has(last())) {
    const isSplit = last() === 'high' && parts.at(-2)?.toLowerCase() === 'x'
    parts.splice(isSplit ? -2 : -1)
  }
  return parts.join('-') || id
}

const NORMALIZE: Partial<Record<LocalRunnerProvider, (model: string) => string>> = {
  claude: claudeModelAlias,
  cursor: normalizeCursorModel,
}
const valueOf = (provider: LocalRunnerProvider, model: string) =>
  runnerModelKey(provider, NORMALIZE[provider]?.(model) ?? model)

/** The model that local missions run with, by the settings of this version or of an earlier one. */
export function selectedModelValue(settings: LocalExecutionSettings): string {
  const { localRunnerProvider, localRunnerModel, cursorModel, claudeModel, codexModel } = settings
  if (localRunnerProvider && localRunnerModel) return valueOf(localRunnerProvider, localRunnerModel)
  if (cursorModel) return valueOf('cursor', cursorModel)
  if (claudeModel) return valueOf('claude', claudeModel)
  return codexModel ? valueOf('codex', codexModel) : ''
}

/** What to store so that local missions run with this model. */
export function executionSettingsForModel(value: string): Partial<LocalExecutionSettings> {
  const { provider, model } = value ? parseModelValue(value) : { provider: null, model: null }
  return {
    localRunnerProvider: provider,
    localRunnerModel: model,
    localRunnerOptions: {},
    codexModel: provider === 'codex' ? model : null,
    claudeModel: provider === 'claude' ? model : null,
    cursorModel: provider === 'cursor' ? model : null,
    ...(provider === 'claude' && { codexReasoningEffort: null }),
  }
}

export function findReadyModel({ models }: LocalRunnerModelCatalog, value: string): LocalRunnerModelOption | undefined {
  if (!value) return undefined
  const wanted = parseModelValue(value)
  return models.find((model) => model.ready && model.provider === wanted.provider && model.value === wanted.model)
}

export function dedupeSharedModels(list: readonly SharedLocalRunnerModel[]): SharedLocalRunnerModel[] {
  const seen = new Set<string>()
  return list.filter((model) => {
    const key = keyOfModel(model)
    return !seen.has(key) && seen.add(key)
  })
}
