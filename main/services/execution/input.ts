import type { LocalExecutionSettingsInput } from '../../../shared/bridge/localExecution.ts'
import { CLAUDE_PERMISSION_MODES, REASONING_EFFORTS } from '../../../shared/runners.ts'
import { assertRecord } from '../input.ts'
import { assertOptionalLocalRunnerProvider, assertOptionalModel, isAbsent } from '../runners/input.ts'

const oneOf = <Value>(values: readonly Value[], value: unknown) => values.find((known) => known === value)

function assertEffort(value: unknown) {
  if (isAbsent(value)) return null
  const effort = oneOf(REASONING_EFFORTS, value)
  if (!effort) throw new Error('Invalid codexReasoningEffort.')
  return effort
}

function assertOptions(value: unknown): Record<string, unknown> {
  if (value === undefined || value === null) return {}
  if (typeof value !== 'object' || Array.isArray(value)) throw new Error('Invalid localRunnerOptions.')
  return value as Record<string, unknown>
}

/** How each setting is checked once it is named at all. */
const NAMED = {
  codexModel: assertOptionalModel,
  codexReasoningEffort: assertEffort,
  localRunnerProvider: assertOptionalLocalRunnerProvider,
  localRunnerModel: assertOptionalModel,
  localRunnerOptions: assertOptions,
  claudeModel: assertOptionalModel,
  claudePermissionMode: (value: unknown) => oneOf(CLAUDE_PERMISSION_MODES, value) ?? 'acceptEdits',
  cursorModel: assertOptionalModel,
}

/** Only the settings that the page names, each one valid; whatever else it sends is left out. */
export function assertLocalExecutionSettings(input: unknown): LocalExecutionSettingsInput {
  const record = assertRecord(input)
  const { enabled } = record
  const runtimeMode = oneOf(['auto', 'cli'] as const, record['runtimeMode'])
  const preferredRunner = oneOf(['cli', 'app-server'] as const, record['preferredRunner'])
  const named = Object.entries(NAMED).filter(([field]) => field in record)
  return {
    ...(typeof enabled === 'boolean' ? { enabled } : {}),
    ...(runtimeMode ? { runtimeMode } : {}),
    ...Object.fromEntries(named.map(([field, check]) => [field, check(record[field])])),
    ...(preferredRunner ? { preferredRunner } : {}),
  }
}
