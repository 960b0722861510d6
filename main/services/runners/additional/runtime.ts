/*
 * Tells which of the further tools can be used and with which models, opens their sign-in, and
 * hands missions to `runAdditionalMission`. Each tool has one entry in a shared map with two
 * caches: the discovery says where the tool is and what its help offers, and the catalog of models
 * is built on that. A discovery that changes must therefore let the catalog go. A caller resolves
 * a target first, which checks tool and model, and then passes it to `runMission`, which does not
 * repeat those checks.
 */
import {
  type AdditionalRunnerProvider,
  type LocalRunnerProviderCatalog,
  type LocalRunnerSnapshot,
  runnerProviderLabel,
} from '../../../../shared/runners.ts'
import { type Computer, thisComputer } from '../../../programs/computer.ts'
import { defaultLocalLoginProcessRunner } from '../../../programs/resolve.ts'
import { RunnerDiscoveryCache } from '../locations/discovery-cache.ts'
import { isModelId } from '../model-ids.ts'
import type { RuntimeOptions } from '../runtime/coding-agent-runtime.ts'
import { CatalogCache } from '../runtime/catalog-cache.ts'
import type { AdditionalRunnerRuntime, AdditionalRunnerTarget, RunnerMission } from '../registry/runtimes.ts'
import { ADDITIONAL_RUNNER_DEFINITIONS, type AdditionalRunnerDefinition } from './definitions.ts'
import { type AdditionalRunnerDiscovery, discoverAdditionalRunner } from './discovery.ts'
import { discoverModels, offers } from './models.ts'
import { runAdditionalMission } from './runner.ts'

/** To list models costs some of these tools seconds, and the cloud hears of this computer every 15 s. */
const READY_MS = 10 * 60_000
/**
 * A tool that is not ready is looked at again sooner, so that a set-up finished elsewhere shows
 * within about a minute.
 */
const NOT_READY_MS = 60_000

/** What is known of one tool. */
interface Tool {
  definition: AdditionalRunnerDefinition
  discovery: RunnerDiscoveryCache<AdditionalRunnerDiscovery>
  /**
   * Derived from the discovery, and of no use once that has changed.
   */
  catalog: CatalogCache<LocalRunnerProviderCatalog>
  lastError?: string
}

/** The further command-line runners: one service, for which each tool is a row of the table. */
export class AdditionalRunnerRuntimeService implements AdditionalRunnerRuntime {
  private readonly computer: Computer
  private readonly locations: RuntimeOptions['locations']
  private readonly startLogin: NonNullable<RuntimeOptions['startLogin']>
  /**
   * A map keeps the order in which it was filled, so snapshots and catalogs come in the order of
   * the definitions.
   */
  private readonly tools = new Map<AdditionalRunnerProvider, Tool>()

  constructor({ locations, computer = thisComputer, startLogin = defaultLocalLoginProcessRunner }: RuntimeOptions) {
    this.locations = locations
    this.computer = computer
    this.startLogin = startLogin
    for (const definition of ADDITIONAL_RUNNER_DEFINITIONS) {
      // How long a catalog is kept depends on the state within it, and so is known only once it is
      // loaded.
      const catalog = new CatalogCache<LocalRunnerProviderCatalog>(({ state }) =>
        state === 'ready' ? READY_MS : NOT_READY_MS,
      )
      this.tools.set(definition.provider, { definition, discovery: new RunnerDiscoveryCache(), catalog })
    }
  }

  /**
   * Does not list models. A tool can therefore be `ready` here and `needs_setup` in its catalog.
   * An error kept from an earlier attempt goes before the one of the discovery.
   */
  snapshots(): Promise<LocalRunnerSnapshot[]> {
    return Promise.all(
      [...this.tools].map(async ([provider, tool]) => {
        const { state, version, error } = await this.discoveryInfo(provider)
        const name = runnerProviderLabel(provider)
        return { provider, name, cliAvailable: state === 'ready', state, version, lastError: tool.lastError ?? error }
      }),
    )
  }

  catalogs({ forceRefresh = false } = {}): Promise<LocalRunnerProviderCatalog[]> {
    // Must come first, or the catalogs below could be answered from the caches.
    if (forceRefresh) this.invalidateDiscovery()
    return Promise.all([...this.tools.values()].map((tool) => this.catalogOf(tool)))
  }

  discoveryInfo(provider: AdditionalRunnerProvider): Promise<AdditionalRunnerDiscovery> {
    const { definition, discovery, catalog } = this.tools.get(provider)!
    // The second callback lets the cache of locations reach the list of models, which would
    // otherwise outlive a change of the tool.
    return discovery.get(
      () => discoverAdditionalRunner(definition, this.computer, this.locations),
      () => catalog.expire(),
    )
  }

  /** Forgets what was found of one tool, or of all. */
  invalidateDiscovery(provider?: AdditionalRunnerProvider) {
    for (const [id, tool] of this.tools) {
      if (provider && id !== provider) continue
      tool.discovery.invalidate()
      tool.catalog.forget()
      // A message left here would still hide the new finding in `snapshots`.
      tool.lastError = undefined
    }
  }

  /** Opens the tool's own sign-in or set-up and does not wait for its end. */
  async login(provider: AdditionalRunnerProvider) {
    const tool = this.tools.get(provider)!
    const label = runnerProviderLabel(provider)
    const { executablePath, argsPrefix, helpText } = await this.locate(tool)
    // Decided from the help of the tool just located, so a version without the command is refused
    // before anything starts.
    const args = signInArgs(tool.definition, helpText)
    if (!args) return refuse(tool, `${label} does not expose a local sign-in flow that Quillon can open safely.`)
    await this.startLogin(executablePath, [...argsPrefix, ...args])
    // Signing in may change the models but not where the tool is, so only the catalog goes and the
    // discovery stays.
    tool.catalog.forget()
    tool.lastError = undefined
    return { provider, started: true as const, message: `${label} setup opened.` }
  }

  async resolveExecutionTarget(
    provider: AdditionalRunnerProvider,
    selected: string | undefined,
  ): Promise<AdditionalRunnerTarget> {
    const tool = this.tools.get(provider)!
    const model = selected || 'default'
    // Checked before the tool is located, so a malformed name starts no program. An empty choice
    // has already become `default`.
    if (!isModelId(model)) throw new Error('Selected local runner model is invalid.')
    const { executablePath, argsPrefix } = await this.locate(tool)
    const { models, lastError } = await this.catalogOf(tool)
    // The model must be listed and ready, and `default` is no exception. The catalog's own error
    // explains more than the general message, so it goes first.
    if (!models.some(({ value, ready }) => ready && value === model))
      return refuse(tool, lastError ?? `No ready ${runnerProviderLabel(provider)} model is selected.`)
    const { runner, promptMode } = tool.definition
    return { provider, executablePath, argsPrefix, runner, model, promptMode }
  }

  async runMission(mission: RunnerMission<AdditionalRunnerTarget>) {
    const { provider } = mission.target
    // The help text decides which arguments the mission may use. It comes through the cache, so
    // the target need not carry it.
    const { helpText = '' } = await this.discoveryInfo(provider)
    return runAdditionalMission(mission, this.tools.get(provider)!.definition, helpText, this.computer.env)
  }

  /** How to start the tool. Before it is refused, and when it was slow, it is asked once more. */
  private async locate(tool: Tool) {
    const { provider } = tool.definition
    let info = await this.discoveryInfo(provider)
    // A ready and quick tool is looked up once. One that was slow is asked again but accepted if
    // it is still slow, since only `state` counts below. One that is not ready is refused only
    // after the second finding.
    if (info.state !== 'ready' || info.wasSlow) {
      tool.discovery.retryMisses()
      info = await this.discoveryInfo(provider)
    }
    const { executablePath, argsPrefix = [], helpText = '', state, error } = info
    if (executablePath && state === 'ready') return { executablePath, argsPrefix, helpText }
    return refuse(tool, error ?? `${runnerProviderLabel(provider)} is not executable on this machine.`)
  }

  private async catalogOf(tool: Tool): Promise<LocalRunnerProviderCatalog> {
    // It notices a file that has changed, and lets the old list of models go.
    const discovery = await this.discoveryInfo(tool.definition.provider)
    return tool.catalog.get(() => this.loadCatalog(tool, discovery))
  }

  private async loadCatalog(tool: Tool, discovery: AdditionalRunnerDiscovery): Promise<LocalRunnerProviderCatalog> {
    const { provider, loginArgs, noModelMessage } = tool.definition
    const isReady = discovery.state === 'ready'
    const models = isReady ? await discoverModels(provider, discovery, this.computer) : []
    // With the tool not ready, its own state stands, for example `missing`. A ready tool without
    // models becomes `needs_setup`, and one with models is `ready`.
    const state = !isReady ? discovery.state : models.length ? 'ready' : 'needs_setup'
    const lastError = isReady && !models.length ? noModelMessage : discovery.error
    // A ready tool replaces the old error, or clears it when there is none. Otherwise the message
    // of an earlier refusal stays.
    if (isReady) tool.lastError = lastError
    // Shown to the user by the same test that `login` applies, so no button is offered for a
    // command that would be refused.
    const canSignIn = signInArgs(tool.definition, discovery.helpText) !== undefined
    const action = { kind: 'setup' as const, label: loginArgs ? 'Connect' : 'Setup' }
    return {
      provider,
      label: runnerProviderLabel(provider),
      state,
      version: discovery.version,
      models,
      actions: state === 'needs_setup' && canSignIn ? [action] : [],
      capabilities: {
        headless: isReady,
        chat: isReady,
        login: canSignIn,
        models: models.length > 1,
        reasoning: models.some(({ capabilities }) => capabilities.reasoning),
        repoEdits: true,
        imageInput: false,
        imageGeneration: false,
        imageEditing: false,
        requiresApiKey: false,
        requiresLocalServer: false,
        workspaceBacked: false,
      },
      ...(lastError && { lastError }),
    }
  }
}

/** Gemini has dropped its command, and would take it for a question to its model. */
function signInArgs({ loginArgs, setupArgs }: AdditionalRunnerDefinition, helpText = '') {
  // A sign-in command goes before a set-up command. Only its first word is looked for in the help,
  // and the result is undefined if the tool has neither or does not offer it.
  const args = loginArgs ?? setupArgs
  return args && offers(helpText, args[0]!) ? args : undefined
}

/**
 * Keeps the reason for `snapshots` before it throws. The type `never` lets callers write `return
 * refuse(...)` where a value is due.
 */
function refuse(tool: Tool, message: string): never {
  tool.lastError = message
  throw new Error(message)
}
