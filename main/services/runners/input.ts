/*
 * Checks what the page sends about local runners and gives it back with a precise type, or throws
 * an error. The functions build on one another: an optional check turns absent values into null, a
 * stricter one rejects that null, and the checks of whole inputs use both. Optional fields that
 * are absent are left out of the results, so that callers can spread them.
 */
import {
  isLocalRunnerProvider,
  type LocalRunnerProvider,
  type SharedLocalRunnerModel,
} from '../../../shared/runners.ts'
import { assertRecord, assertStringField, optionalStringField } from '../input.ts'
import { isLoopbackHost } from '../settings/api-url.ts'
import { normalizeSharedModels } from '../settings/repair.ts'
import { isModelId } from './model-ids.ts'
import { isLocatableRunnerProvider, type LocatableRunnerProvider } from './locations/runner-commands.ts'

/**
 * Only these three count as absent. Values such as 0 and false are present and must pass the check
 * that follows.
 */
export const isAbsent = (value: unknown) => value === undefined || value === null || value === ''

/**
 * Null means that nothing was given, while an unknown provider throws. Callers that need a
 * provider must handle the null themselves.
 */
export function assertOptionalLocalRunnerProvider(value: unknown): LocalRunnerProvider | null {
  if (isAbsent(value)) return null
  if (!isLocalRunnerProvider(value)) throw new Error('Invalid localRunnerProvider.')
  return value
}

export function assertLocalRunnerProvider(input: unknown): LocalRunnerProvider {
  const provider = assertOptionalLocalRunnerProvider(assertRecord(input)['provider'])
  if (!provider) throw new Error('Invalid local runner provider.')
  return provider
}

/**
 * Narrows in two steps, so an unknown provider and a known one without an executable of its own
 * fail with different messages.
 */
export function assertLocatableRunnerProvider(input: unknown): LocatableRunnerProvider {
  const provider = assertLocalRunnerProvider(input)
  if (!isLocatableRunnerProvider(provider)) throw new Error('This runner is not a local executable.')
  return provider
}

export function assertLocalRunnerModelsInput(input: unknown): { forceRefresh?: true } {
  if (isAbsent(input)) return {}
  const { forceRefresh } = assertRecord(input)
  if (forceRefresh !== undefined && typeof forceRefresh !== 'boolean')
    throw new Error('forceRefresh must be a boolean.')
  // False is dropped, as the type knows only true or nothing: { forceRefresh: false } gives {}.
  return forceRefresh ? { forceRefresh } : {}
}

/** A model server of this computer, never one that the page names elsewhere. */
export function assertLoopbackApiUrl(value: string): string {
  // An address that cannot be parsed already throws here, with the error of URL itself. An
  // accepted one is returned exactly as given, not in normalized form.
  const { protocol, hostname } = new URL(value)
  if (!['http:', 'https:'].includes(protocol) || !isLoopbackHost(hostname)) throw new Error('Invalid local API URL.')
  return value
}

export function assertLocalRunnerConfigureInput(input: unknown) {
  const provider = assertLocalRunnerProvider(input)
  const record = assertRecord(input)
  const baseUrl = optionalStringField(record, 'baseUrl')
  const apiKey = optionalStringField(record, 'apiKey')
  // Lengths from 8 to 400 pass, both ends included, which are the limits of the connection store
  // too. An empty key is no error; it counts as not given.
  if (apiKey && (apiKey.length < 8 || apiKey.length > 400)) throw new Error('Invalid local API key.')
  return { provider, ...(baseUrl ? { baseUrl: assertLoopbackApiUrl(baseUrl) } : {}), ...(apiKey ? { apiKey } : {}) }
}

export function assertOptionalModel(value: unknown): string | null {
  if (isAbsent(value)) return null
  // Trimmed before the check, so ' llama3 ' is tested and returned as 'llama3'. A value that is no
  // string reaches the check unchanged.
  const model = typeof value === 'string' ? value.trim() : value
  if (!isModelId(model)) throw new Error('Invalid codexModel.')
  return model
}

export function assertLocalRunnerSharedModelsInput(input: unknown) {
  const record = assertRecord(input)
  const { sharedModels } = record
  if (!Array.isArray(sharedModels)) throw new Error('Invalid sharedModels.')
  // One bad item rejects the whole list, so a part of it is never saved. An empty list passes this
  // step.
  const models = sharedModels.map((item): SharedLocalRunnerModel => {
    const { provider: given, value: model } = assertRecord(item)
    const provider = assertOptionalLocalRunnerProvider(given)
    const value = assertOptionalModel(model)
    // The optional checks answer null for absent values, but a shared model needs both halves.
    if (!provider || !value) throw new Error('Invalid sharedModels item.')
    return { provider, value }
  })
  return { workspaceId: assertStringField(record, 'workspaceId'), sharedModels: normalizeSharedModels(models) }
}
