/*
 * Turns the runner model catalogue into what pickers and lists can show. Readiness of the single
 * model is the root of it: groups, fallback entries and sign-in candidates are all decided by
 * which models of a provider are ready. When the catalogue names no providers, entries are built
 * from its flat model list instead, in the order of RUNNER_PROVIDER_ORDER. The functions share no
 * state and leave their input as it was, because filtering and toSorted make new arrays.
 */
import type { CodexRuntimeSnapshot } from '../../../../../shared/bridge/codexRuntime.ts'
import type { ToolDescriptor } from '../../../../../shared/bridge/tools.ts'
import {
  runnerProviderLabel,
  type LocalRunnerModelCatalog,
  type LocalRunnerModelOption,
  type LocalRunnerProvider,
  type LocalRunnerProviderCatalog,
  type SharedLocalRunnerModel,
} from '../../../../../shared/runners.ts'
import type { Translate } from '../../../../core/i18n.ts'
import { byProvider, isRunnerAvailable, RUNNER_PROVIDER_ORDER } from '../../rules/providers.ts'
import { keyOfModel } from '../../rules/selection.ts'

export interface ReadyModelGroup {
  provider: LocalRunnerProvider
  label: string
  models: LocalRunnerModelOption[]
}

/**
 * Accepts a whole provider entry as well as a bare `{ models }`, since nothing but the list is
 * read.
 */
export const readyModelsOf = ({ models }: { models: readonly LocalRunnerModelOption[] }) =>
  models.filter(({ ready }) => ready).toSorted((a, b) => a.label.localeCompare(b.label))

const modelsOf = (catalog: LocalRunnerModelCatalog, wanted: LocalRunnerProvider) =>
  catalog.models.filter(({ provider }) => provider === wanted)

export function groupReadyModelsByProvider(catalog: LocalRunnerModelCatalog): ReadyModelGroup[] {
  // One provider entry is enough for the flat list to be ignored. Without entries, a flat list
  // with two ready models of one provider and an unready one of another ends as a single group of
  // two, because empty groups are dropped below.
  const entries =
    catalog.providers.length > 0
      ? catalog.providers
      : RUNNER_PROVIDER_ORDER.map((provider) => ({
          provider,
          label: runnerProviderLabel(provider),
          models: modelsOf(catalog, provider),
        }))
  return entries
    .map(({ provider, label, models }) => ({ provider, label, models: readyModelsOf({ models }) }))
    .filter(({ models }) => models.length > 0)
    .toSorted(byProvider)
}

/**
 * One ready model is enough to keep a provider off this list, even if its other models are not
 * ready. A provider without actions stays off too, as there would be nothing to press.
 */
export const providersNeedingSignIn = ({ providers }: LocalRunnerModelCatalog) =>
  providers
    .filter(
      ({ state, models, actions }) => state !== 'missing' && actions.length > 0 && !models.some(({ ready }) => ready),
    )
    .toSorted(byProvider)

/** What can be said of the runners while the catalogue says nothing. */
export const fallbackProviderCatalog = (
  catalog: LocalRunnerModelCatalog,
  codexRuntime: CodexRuntimeSnapshot,
  tools: readonly ToolDescriptor[],
  t: Translate,
): LocalRunnerProviderCatalog[] =>
  RUNNER_PROVIDER_ORDER.map((provider) => {
    const models = readyModelsOf({ models: modelsOf(catalog, provider) })
    // Availability outranks the models: an absent runner is 'missing' even if the catalogue holds
    // ready models for it. An available one with 0 ready models becomes 'needs_setup' with one
    // login action, and with 2 it becomes 'ready' with none.
    const isAvailable = isRunnerAvailable(provider, codexRuntime, tools)
    const isReady = models.length > 0
    return {
      provider,
      label: runnerProviderLabel(provider),
      state: !isAvailable ? 'missing' : isReady ? 'ready' : 'needs_setup',
      models,
      actions: isAvailable && !isReady ? [{ kind: 'login', label: t('desktop.localRunners.share.connect') }] : [],
      capabilities: {
        headless: isAvailable,
        models: isReady,
        login: true,
        chat: isAvailable,
        repoEdits: true,
        reasoning: models.some(({ supportedReasoningEfforts }) => supportedReasoningEfforts?.length),
      },
    }
  })

export function localRunnerProviderStateText({ state, models }: LocalRunnerProviderCatalog, t: Translate): string {
  // These three states are answered before counting, so ready models of an entry in 'error' go
  // unmentioned. Any other state is described by its models alone: 'needs_setup' with 1 ready
  // model still reads as one ready.
  if (state === 'not_executable') return t('desktop.localRunners.provider.notExecutable')
  if (state === 'error') return t('desktop.localRunners.provider.error')
  if (state === 'missing') return t('desktop.localRunners.provider.missing')
  const count = models.filter(({ ready }) => ready).length
  return count === 0
    ? t('desktop.localRunners.provider.noReadyModel')
    : t('desktop.localRunners.provider.readyModels', { count })
}

/** How many of the ready models this computer shares. */
export function sharedReadyModelCount(
  groups: readonly Pick<ReadyModelGroup, 'models'>[],
  shared: readonly SharedLocalRunnerModel[],
): number {
  // A set of keys makes a repeated entry in `shared` harmless. Of 3 different shared models, one
  // of which is no longer ready, 2 are counted.
  const keys = new Set(shared.map(keyOfModel))
  return groups.flatMap(({ models }) => models).filter((model) => keys.has(keyOfModel(model))).length
}
