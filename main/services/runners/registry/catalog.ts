/*
 * Merges what the runtimes of this computer report into one model catalog with an entry per
 * provider. Codex, Claude and Cursor give a snapshot and a model list, from which their entries
 * are built here; the additional and local API runtimes hand over finished entries. All entries
 * then pass through `complete`, which adds mission capabilities and the tool control known without
 * a probe. The flat model list is drawn from the same entries and keeps the ready models.
 */
import type {
  CodexModelCatalog,
  CodexModelOption,
  CodexRuntimeSnapshot,
} from '../../../../shared/bridge/codexRuntime.ts'
import {
  runnerProviderLabel,
  type LocalRunnerModelCatalog,
  type LocalRunnerModelOption,
  type LocalRunnerProvider,
  type LocalRunnerProviderCatalog,
} from '../../../../shared/runners.ts'
import { toCursorSelectableModelOptions } from '../cursor/model-variants.ts'
import { catalogToolControl } from '../policy/tool-control.ts'
import type { RunnerRuntimes, RuntimeSnapshot } from './runtimes.ts'

const readyOnes = (models: LocalRunnerModelOption[]) => models.filter((model) => model.ready)

/** What the runners of this computer offer, merged into one catalog. Each runtime decides how fresh its part is. */
export async function runnerModels(
  runtimes: RunnerRuntimes,
  options: { forceRefresh?: boolean } = {},
): Promise<LocalRunnerModelCatalog> {
  const lastLoadedAt = new Date().toISOString()
  const { codex, claude, cursor, additional, localApi } = runtimes
  // The calls run side by side, and one rejection fails the whole catalog; a listing that went
  // wrong is expected as an `error` field instead. An absent optional runtime gives undefined,
  // which the defaults turn into an empty list.
  const [snapshots, codexModels, claudeModels, cursorModels, additionalEntries = [], localApiEntries = []] =
    await Promise.all([
      Promise.all([codex.snapshot(), claude.snapshot(), cursor.snapshot()]),
      codex.models(options),
      claude.models(options),
      cursor.models(options),
      additional?.catalogs(options),
      localApi?.catalogs(options),
    ])
  const [codexSnapshot, claudeSnapshot, cursorSnapshot] = snapshots
  const entries = [
    codexProviderCatalog(codexSnapshot, codexModels),
    localProviderCatalog('claude', claudeSnapshot, readyOnes(claudeModels.models), claudeModels.error),
    localProviderCatalog(
      'cursor',
      cursorSnapshot,
      toCursorSelectableModelOptions(cursorModels.models),
      cursorModels.error,
    ),
    ...additionalEntries,
    ...localApiEntries,
  ]
  // This maps to copies, so the provider entries below keep the image ability that Codex really
  // reported.
  const models = entries.flatMap((entry) => readyOnes(entry.models)).map(withoutCodexImages)
  const errors = [codexModels.error, claudeModels.error, cursorModels.error]
  for (const entry of [...additionalEntries, ...localApiEntries]) errors.push(entry.lastError)
  const error = errors.filter(Boolean).join(' ')
  // With one ready model the errors stay in `lastError` of their own entries. Spreading false or
  // an empty string adds no key, so `error` is then absent rather than empty.
  return { models, providers: entries.map(complete), lastLoadedAt, ...(!models.length && error && { error }) }
}

/** Whether Codex reads images depends on the installed version, so only its own entry tells. */
const withoutCodexImages = (model: LocalRunnerModelOption): LocalRunnerModelOption =>
  model.provider === 'codex' ? { ...model, capabilities: { ...model.capabilities, imageInput: false } } : model

/** Adds what the cloud needs to know of every runner. */
function complete(entry: LocalRunnerProviderCatalog): LocalRunnerProviderCatalog {
  const { provider, state, capabilities } = entry
  // For Codex both flags follow from the CLI being there, so it counts as answering chats even
  // while it has no models. Output variables ask for more: the state must be `ready`.
  const answersChats = provider === 'codex' && capabilities.chat && capabilities.headless
  return {
    ...entry,
    capabilities: {
      ...capabilities,
      localChatReplyV1: capabilities.localChatReplyV1 === true || answersChats,
      localMissionOutputVariablesV1: state === 'ready' && capabilities.headless,
    },
    toolControl: catalogToolControl(entry),
  }
}

/**
 * Without reasoning efforts the length is 0, and spreading 0 adds nothing, so the key is left out.
 */
const toCodexLocalRunnerModelOption = (model: CodexModelOption, imageInput: boolean): LocalRunnerModelOption => ({
  provider: 'codex',
  value: model.slug,
  label: model.displayName,
  description: model.description,
  source: 'codex-cli',
  ready: true,
  capabilities: {
    chat: true,
    reasoning: model.supportedReasoningEfforts.length > 0,
    imageInput,
    imageGeneration: false,
    imageEditing: false,
    audioTranscription: false,
    repoEdits: true,
  },
  ...(model.supportedReasoningEfforts.length && { supportedReasoningEfforts: model.supportedReasoningEfforts }),
})

function codexProviderCatalog(snapshot: CodexRuntimeSnapshot, { models, error }: CodexModelCatalog) {
  const { imageInput } = snapshot.capabilities
  // An error outweighs models listed beside it: the entry gets none, and with the CLI present it
  // becomes `needs_setup`.
  const options = error ? [] : models.map((model) => toCodexLocalRunnerModelOption(model, imageInput))
  const entry = localProviderCatalog('codex', snapshot, options, error)
  // The generic entry derives image input from its models and would say false when there are none,
  // so the snapshot's answer replaces it.
  return { ...entry, capabilities: { ...entry.capabilities, imageInput } }
}

/**
 * The state follows from two facts: no CLI gives `missing` without an action, a CLI without models
 * gives `needs_setup` with Connect, and both together give `ready`.
 */
function localProviderCatalog(
  provider: LocalRunnerProvider,
  snapshot: RuntimeSnapshot,
  models: LocalRunnerModelOption[],
  error: string | undefined,
): LocalRunnerProviderCatalog {
  const { cliAvailable, version, lastError } = snapshot
  const hasModels = models.length > 0
  // An ability that a model leaves undefined counts as absent, so the result is a plain boolean.
  const some = (capability: 'imageInput' | 'imageGeneration' | 'imageEditing' | 'audioTranscription') =>
    models.some((model) => model.capabilities[capability] === true)
  return {
    provider,
    label: runnerProviderLabel(provider),
    state: cliAvailable ? (hasModels ? 'ready' : 'needs_setup') : 'missing',
    version,
    models,
    actions: cliAvailable && !hasModels ? [{ kind: 'login', label: 'Connect' }] : [],
    capabilities: {
      headless: cliAvailable,
      models: hasModels,
      login: true,
      reasoning: models.some((model) => model.supportedReasoningEfforts?.length),
      chat: cliAvailable,
      imageInput: some('imageInput'),
      imageGeneration: some('imageGeneration'),
      imageEditing: some('imageEditing'),
      audioTranscription: some('audioTranscription'),
      repoEdits: true,
    },
    lastError: error || lastError,
  }
}
