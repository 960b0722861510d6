/*
 * Answers questions about three local model servers, starts two of them, saves the connection of
 * the third and turns a chosen model into a target that a job can run against. Snapshots,
 * catalogs, targets and the check after a failed start all pass through the private `discover`,
 * which gives the provider's search to that provider's cache. A login, a saved connection or a
 * forced refresh makes the cache forget its result, so that the next question searches again.
 * Missions skip this path: both mission members are plain references to imported functions.
 */
import type { LocalAiJob, LocalAiJobResult } from '../../../../shared/missions.ts'
import {
  isLocalApiRunnerProvider,
  type LocalApiRunnerProvider,
  type LocalRunnerProviderCatalog,
  type LocalRunnerSnapshot,
  runnerProviderLabel,
} from '../../../../shared/runners.ts'
import { thisComputer } from '../../../programs/computer.ts'
import { defaultLocalLoginProcessRunner } from '../../../programs/resolve.ts'
import { isModelId } from '../model-ids.ts'
import { CatalogCache } from '../runtime/catalog-cache.ts'
import type { RuntimeOptions } from '../runtime/coding-agent-runtime.ts'
import type { LocalApiRunnerRuntime, LocalApiRunnerTarget } from '../registry/runtimes.ts'
import { discoverAnythingLlm } from './anythingllm.ts'
import type { LocalApiRunnerSecretStore } from './connection-store.ts'
import type { LocalApiDiscovery } from './discovery.ts'
import { runJob } from './jobs.ts'
import { Launchers } from './launchers.ts'
import { discoverLmStudio } from './lmstudio.ts'
import { probeLmStudioMissionPolicy, runLocalApiMission } from './missions.ts'
import { OllamaDiscovery } from './ollama.ts'

const LOCAL_API_REFRESH_MS = 15_000
/**
 * Sets the order of snapshots and catalogs: `Promise.all` keeps the order of its input, whichever
 * search ends first.
 */
const LOCAL_API_RUNNER_PROVIDERS: LocalApiRunnerProvider[] = ['lmstudio', 'anythingllm', 'ollama']

interface Options extends Pick<RuntimeOptions, 'computer' | 'startLogin'> {
  /** Without it AnythingLLM is known by environment variables alone. */
  secrets?: LocalApiRunnerSecretStore
}

/** The model servers of this computer, which are spoken to over HTTP and nowhere else. */
export class LocalApiRunnerRuntimeService implements LocalApiRunnerRuntime {
  private readonly secrets: LocalApiRunnerSecretStore | undefined
  private readonly startProgram: NonNullable<RuntimeOptions['startLogin']>
  private readonly launchers: Launchers
  private readonly searches: Record<LocalApiRunnerProvider, () => Promise<LocalApiDiscovery>>
  /**
   * One cache for each provider, so that a login or a saved connection drops one result and leaves
   * the other two alone.
   */
  private readonly found = {
    lmstudio: new CatalogCache<LocalApiDiscovery>(() => LOCAL_API_REFRESH_MS),
    anythingllm: new CatalogCache<LocalApiDiscovery>(() => LOCAL_API_REFRESH_MS),
    ollama: new CatalogCache<LocalApiDiscovery>(() => LOCAL_API_REFRESH_MS),
  }

  readonly runMission = runLocalApiMission
  readonly probeLmStudioMissionPolicy = probeLmStudioMissionPolicy

  constructor({ secrets, computer = thisComputer, startLogin = defaultLocalLoginProcessRunner }: Options) {
    this.secrets = secrets
    this.startProgram = startLogin
    this.launchers = new Launchers(computer)
    const ollama = new OllamaDiscovery(computer.env, this.launchers)
    // These are functions, not results: a search runs when `discover` hands one to a cache. The
    // `ollama` object is built once above, so its searches share it.
    this.searches = {
      lmstudio: () => discoverLmStudio(computer, this.launchers),
      anythingllm: () => discoverAnythingLlm(computer.env, secrets),
      ollama: () => ollama.discover(),
    }
  }

  /**
   * The three searches run side by side, and one that rejects makes the whole list reject.
   */
  snapshots(): Promise<LocalRunnerSnapshot[]> {
    return Promise.all(
      LOCAL_API_RUNNER_PROVIDERS.map(async (provider) => {
        const { state, cliAvailable, version, lastError } = await this.discover(provider)
        // A server that answers counts as available even when its command-line tool was not found:
        // `cliAvailable` false with state `ready` gives true.
        const isAvailable = cliAvailable || state === 'ready'
        return { provider, name: runnerProviderLabel(provider), cliAvailable: isAvailable, state, version, lastError }
      }),
    )
  }

  catalogs({ forceRefresh = false } = {}): Promise<LocalRunnerProviderCatalog[]> {
    // This must come before the first `discover` below, or the list could be built from remembered
    // results.
    if (forceRefresh) {
      for (const cache of Object.values(this.found)) cache.forget()
      this.launchers.retryMisses()
    }
    return Promise.all(
      LOCAL_API_RUNNER_PROVIDERS.map(async (provider) => {
        const { state, version, models, actions, capabilities, lastError } = await this.discover(provider)
        const label = runnerProviderLabel(provider)
        // The `lastError` key is left out when there is no error, while `snapshots` keeps the key
        // with an undefined value.
        return { provider, label, state, version, models, actions, capabilities, ...(lastError && { lastError }) }
      }),
    )
  }

  /** Starts a server and does not wait until it answers. */
  async login(provider: LocalApiRunnerProvider) {
    // Refused before any launcher is looked up, because the code below knows only two launchers
    // and would take every provider other than Ollama for LM Studio.
    if (provider === 'anythingllm')
      throw new Error('Connect AnythingLLM by saving its local API URL and API key in Quillon.')
    const isOllama = provider === 'ollama'
    const { executablePath, args } = await (isOllama
      ? this.launchers.findOllamaLauncher()
      : this.launchers.resolveLms())
    if (!executablePath)
      throw new Error(isOllama ? 'Ollama was not detected on this machine.' : 'LM Studio CLI was not detected.')
    // A rejected start is kept as a value, because it is not yet final: it is thrown only if the
    // server has no base URL after a new search.
    const failure = await this.startProgram(executablePath, args).catch((error: Error) => error)
    // Forgotten after success and failure alike. Otherwise the check below could judge the failed
    // start by what was found before it.
    this.found[provider].forget()
    // A second server gives up where somebody has started one meanwhile.
    if (failure && !(await this.discover(provider)).baseUrl) throw failure
    const message = isOllama ? 'Ollama start requested.' : 'LM Studio server start requested.'
    return { provider, started: true as const, message }
  }

  /**
   * Providers without credentials get an answer with `saved: false` instead of an error; a missing
   * store does throw. Omitted fields reach the store as empty strings.
   */
  async configure(
    provider: LocalApiRunnerProvider,
    { baseUrl = '', apiKey = '' }: { baseUrl?: string; apiKey?: string },
  ) {
    if (provider !== 'anythingllm')
      return { provider, saved: false, message: 'This local application does not require saved credentials.' }
    if (!this.secrets) throw new Error('Secure local configuration storage is unavailable.')
    await this.secrets.setAnythingLlm({ baseUrl, apiKey })
    // Runs only once the save has succeeded; a save that fails throws first and leaves the cached
    // result in place.
    this.found.anythingllm.forget()
    return { provider, saved: true, message: 'AnythingLLM connection saved.' }
  }

  async resolveExecutionTarget(
    provider: LocalApiRunnerProvider,
    selected: string | undefined,
  ): Promise<LocalApiRunnerTarget> {
    // Undefined, empty and blank selections all become `default`, which must then be listed as a
    // ready model like any other name. `' abc '` becomes `abc`.
    const model = selected?.trim() || 'default'
    if (!isModelId(model)) throw new Error('Selected local model is invalid.')
    const label = runnerProviderLabel(provider)
    const { state, models, baseUrl, apiKey, lastError } = await this.discover(provider)
    // The model is checked before the server, so a server that is down and lists no models fails
    // here, with its own `lastError` if it has one.
    if (!models.some(({ value, ready }) => ready && value === model))
      throw new Error(lastError ?? `No ready ${label} model is selected.`)
    if (state !== 'ready' || !baseUrl) throw new Error(lastError ?? `${label} is not ready.`)
    return { provider, runner: `${provider}-api`, model, baseUrl, ...(apiKey && { apiKey }), responsesApi: false }
  }

  async runLocalAiJob(job: LocalAiJob, signal?: AbortSignal): Promise<LocalAiJobResult> {
    const { provider, model } = job.candidate
    if (!isLocalApiRunnerProvider(provider)) throw new Error(`${provider} cannot run workspace local AI jobs.`)
    // A null model is passed on as undefined and so ends up as `default`. The signal reaches only
    // the job, not the search that comes before it.
    return runJob(job, await this.resolveExecutionTarget(provider, model ?? undefined), signal)
  }

  private discover(provider: LocalApiRunnerProvider): Promise<LocalApiDiscovery> {
    return this.found[provider].get(this.searches[provider])
  }
}
