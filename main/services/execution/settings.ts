import type { LocalExecutionSettings, LocalExecutionSettingsInput } from '../../../shared/bridge/localExecution.ts'
import { isLocalRunnerProvider, REASONING_EFFORTS } from '../../../shared/runners.ts'
import { isRecord } from '../json.ts'
import { normalizeClaudePermissionMode, normalizeRunnerModel } from '../runners/registry/targets.ts'

type StoredSettings = Record<string, unknown>

const normalizeLocalRunnerModel = (value: unknown) => normalizeRunnerModel(value) ?? null

/** Before there was one choice of runner, each runner had a model of its own. */
function legacyChoice({ codexModel, claudeModel, cursorModel }: StoredSettings) {
  const choices = {
    cursor: normalizeLocalRunnerModel(cursorModel),
    claude: normalizeLocalRunnerModel(claudeModel),
    codex: normalizeLocalRunnerModel(codexModel),
  }
  const provider = (['cursor', 'claude', 'codex'] as const).find((name) => choices[name] !== null)
  return { provider: provider ?? null, model: provider ? choices[provider] : null }
}

export function normalizeLocalExecutionSettings(value: unknown): LocalExecutionSettings {
  const stored = isRecord(value) ? value : {}
  const legacy = legacyChoice(stored)
  const { localRunnerProvider, localRunnerOptions, codexReasoningEffort } = stored
  return {
    enabled: stored['enabled'] === true,
    runtimeMode: stored['runtimeMode'] === 'cli' || stored['preferredRunner'] === 'cli' ? 'cli' : 'auto',
    localRunnerProvider: isLocalRunnerProvider(localRunnerProvider) ? localRunnerProvider : legacy.provider,
    localRunnerModel: normalizeLocalRunnerModel(stored['localRunnerModel']) ?? legacy.model,
    localRunnerOptions: isRecord(localRunnerOptions) ? localRunnerOptions : {},
    codexModel: normalizeLocalRunnerModel(stored['codexModel']),
    codexReasoningEffort: REASONING_EFFORTS.find((effort) => effort === codexReasoningEffort) ?? null,
    claudeModel: normalizeLocalRunnerModel(stored['claudeModel']),
    claudePermissionMode: normalizeClaudePermissionMode(stored['claudePermissionMode']),
    cursorModel: normalizeLocalRunnerModel(stored['cursorModel']),
  }
}

/** A key that is there replaces the setting, also with nothing; a key that is missing leaves it. */
export function applySettingsInput(
  stored: unknown,
  { preferredRunner, ...input }: LocalExecutionSettingsInput,
): LocalExecutionSettings {
  const current = normalizeLocalExecutionSettings(stored)
  const runtimeMode = preferredRunner ? (preferredRunner === 'cli' ? 'cli' : 'auto') : current.runtimeMode
  return normalizeLocalExecutionSettings({ ...current, runtimeMode, ...input })
}
