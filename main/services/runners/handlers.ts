/*
 * Connects the page's calls about Codex and the local runners to the services that do the work.
 * What the page sends has an unknown type, so a handler that takes input passes it through an
 * assert function before a service gets it. Two inner functions hold the longer flows: one gathers
 * the repositories, the settings and the runner catalog and sends them to the cloud, the other
 * turns a file picked in a dialog into a stored location. Whenever a stored location changes,
 * discovery is invalidated before a diagnostic is asked for.
 */
import type { LocalExecutionSettings } from '../../../shared/bridge/localExecution.ts'
import type { LocateRunnerResult } from '../../../shared/bridge/localRunners.ts'
import type { Handlers, Page } from '../../handlers.ts'
import type { Dialogs } from '../../host.ts'
import type { CloudConnectionService } from '../cloud/connection-service.ts'
import { assertRecord, assertStringField } from '../input.ts'
import type { RepositoryRegistryService } from '../repositories/registry.ts'
import type { CodexRuntimeService } from './codex/runtime.ts'
import {
  assertLocalRunnerConfigureInput,
  assertLocalRunnerModelsInput,
  assertLocalRunnerProvider,
  assertLocalRunnerSharedModelsInput,
  assertLocatableRunnerProvider,
} from './input.ts'
import type { LocalRunnerLocationStore } from './locations/location-store.ts'
import type { LocatableRunnerProvider } from './locations/runner-commands.ts'
import { resolveSelectedRunnerExecutable } from './locations/selected-executable.ts'
import type { LocalRunnerRegistryService } from './registry/registry.ts'

/** The dialog in which somebody shows the program where a tool is. */
const LOCATE = {
  fr: { title: 'Localiser l’application', buttonLabel: 'Utiliser' },
  en: { title: 'Locate the application', buttonLabel: 'Use' },
}

interface Services {
  cloud: CloudConnectionService
  repos: RepositoryRegistryService
  execution: { getSettings(): Promise<LocalExecutionSettings> }
  runners: LocalRunnerRegistryService
  codex: CodexRuntimeService
  locations: LocalRunnerLocationStore
  dialogs: Dialogs
  version: string
}

export function runnerHandlers(services: Services) {
  const { cloud, repos, execution, runners, codex, locations, dialogs, version } = services

  /** Tells the selected workspace what this computer offers now. */
  async function declareHost(options: { forceRefresh?: true }) {
    // The two reads do not need each other and run together. The catalog has to wait, since it
    // takes the selected provider and model from the settings.
    const [repositories, settings] = await Promise.all([repos.list(), execution.getSettings()])
    const catalog = await runners.hostSyncCatalog(version, {
      ...options,
      selectedProvider: settings.localRunnerProvider,
      selectedModel: settings.localRunnerModel,
    })
    // The catalog and the repositories are sent even while local execution is disabled;
    // acceptsMissions alone tells the workspace whether it may send missions here.
    return cloud.syncLocalRunnerHost({ catalog, repositories, acceptsMissions: settings.enabled, appVersion: version })
  }

  /** The path of an executable comes from this dialog alone: the page can never make the program run a file it names. */
  async function locate(provider: LocatableRunnerProvider, { window }: Page): Promise<LocateRunnerResult> {
    // The language of the cloud session picks the texts of the dialog.
    const { language } = await cloud.getSession()
    const selected = await dialogs.choose(
      {
        ...LOCATE[language],
        properties: ['openFile', 'showHiddenFiles'],
        ...(process.platform === 'darwin' ? { defaultPath: '/Applications' } : {}),
      },
      window,
    )
    // A cancelled dialog, like an unusable file below, ends here without touching the stored
    // location or what was discovered.
    if (!selected) return { status: 'cancelled' }
    const resolved = await resolveSelectedRunnerExecutable(provider, selected)
    if (!resolved.ok) return { status: 'invalid', reason: resolved.reason }
    // The order matters: store, invalidate, then diagnose. If discovery were invalidated first, a
    // run that started before the write could still find the old path and keep it.
    await locations.set(provider, resolved.executablePath)
    runners.invalidateDiscovery(provider)
    return { status: 'saved', diagnostic: await runners.locationDiagnostic(provider) }
  }

  return {
    'codexRuntime.snapshot': () => codex.snapshot(),
    'codexRuntime.restart': () => codex.restart(),
    'codexRuntime.models': () => codex.models(),
    'codexRuntime.plugins': () => codex.plugins(),
    'localRunner.models': ([input]) => runners.models(assertLocalRunnerModelsInput(input)),
    'localRunner.login': ([input]) => runners.login(assertLocalRunnerProvider(input)),
    'localRunner.configure'([input]) {
      // The provider goes as its own argument. What remains holds baseUrl and apiKey, each present
      // only if the page gave a value that is not empty.
      const { provider, ...connection } = assertLocalRunnerConfigureInput(input)
      return runners.configureLocalApiRunner(provider, connection)
    },
    'localRunner.ensureConnections': () => runners.ensureLocalRunnerConnections(),
    'localRunner.sync': ([input]) => declareHost(assertLocalRunnerModelsInput(input)),
    'localRunner.sharedModels.get': ([input]) =>
      cloud.getSharedLocalRunnerModels(assertStringField(assertRecord(input), 'workspaceId')),
    // The models are saved before the host is declared again, and the caller gets the result of
    // the save. If the declaration fails, the call rejects although the save has already gone
    // through.
    async 'localRunner.sharedModels.set'([input]) {
      const { workspaceId, sharedModels } = assertLocalRunnerSharedModelsInput(input)
      const saved = await cloud.setSharedLocalRunnerModels(workspaceId, sharedModels)
      await declareHost({})
      return saved
    },
    'localRunner.locations': () => runners.locationDiagnostics(),
    'localRunner.locate': ([input], page) => locate(assertLocatableRunnerProvider(input), page),
    async 'localRunner.forgetLocation'([input]) {
      const provider = assertLocatableRunnerProvider(input)
      // Same order as when a location is set: the stored path must be gone before discovery is
      // invalidated and the diagnostic is made.
      await locations.clear(provider)
      runners.invalidateDiscovery(provider)
      return runners.locationDiagnostic(provider)
    },
    'localRunner.redetect'([input]) {
      // No input, null and a record without a provider all mean every runner. A provider of null
      // does not: it goes on to the assert, which throws.
      const isForAll = input === undefined || input === null || assertRecord(input)['provider'] === undefined
      runners.invalidateDiscovery(isForAll ? undefined : assertLocatableRunnerProvider(input))
      return runners.locationDiagnostics()
    },
  } satisfies Handlers
}
