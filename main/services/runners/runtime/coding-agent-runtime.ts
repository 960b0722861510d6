import type { LocalRunnerLoginResult } from '../../../../shared/bridge/localRunners.ts'
import { type LocalRunnerProvider, type LocalRunnerSnapshot, runnerProviderLabel } from '../../../../shared/runners.ts'
import { type Computer, thisComputer } from '../../../programs/computer.ts'
import { defaultLocalLoginProcessRunner } from '../../../programs/resolve.ts'
import { RunnerDiscoveryCache, type RunnerDiscoveryInfo } from '../locations/discovery-cache.ts'
import type { LocalRunnerLocationStore } from '../locations/location-store.ts'
import { CatalogCache } from './catalog-cache.ts'

const EMPTY_CATALOG_MS = 15_000

export interface RuntimeOptions {
  locations?: LocalRunnerLocationStore
  computer?: Computer
  /** Opens a tool's own sign-in. */
  startLogin?: (file: string, args: string[]) => Promise<void>
}

export interface RuntimeCatalog {
  models: unknown[]
  lastLoadedAt: string
  error?: string
}

type ToolSnapshot = Pick<LocalRunnerSnapshot, 'cliAvailable' | 'state' | 'version' | 'lastError'>

/** What the program knows of one coding-agent tool: where it is, which models it offers, how to sign in to it. */
export abstract class CodingAgentRuntime<Info extends RunnerDiscoveryInfo, Catalog extends RuntimeCatalog> {
  protected readonly computer: Computer
  protected readonly locations: LocalRunnerLocationStore | undefined
  protected lastError: string | undefined
  private readonly startLogin: NonNullable<RuntimeOptions['startLogin']>
  private readonly discovery = new RunnerDiscoveryCache<Info>()
  private readonly catalog = new CatalogCache<Catalog>(({ models, error }) =>
    models.length && !error ? this.catalogMs : EMPTY_CATALOG_MS,
  )

  protected abstract readonly provider: LocalRunnerProvider
  protected abstract readonly loginArgs: string[]
  /** How long a list of models stays good. */
  protected readonly catalogMs: number = Number.POSITIVE_INFINITY

  constructor({ locations, computer = thisComputer, startLogin = defaultLocalLoginProcessRunner }: RuntimeOptions) {
    this.locations = locations
    this.computer = computer
    this.startLogin = startLogin
  }

  protected abstract search(): Promise<Info>
  protected abstract loadModels(forceRefresh: boolean): Promise<Catalog>
  /** Why the tool can't be started. */
  protected abstract missingMessage(info: Info): string

  async snapshot(): Promise<ToolSnapshot> {
    const { executablePath, version, error } = await this.discoveryInfo()
    const cliAvailable = executablePath !== undefined
    const state = cliAvailable ? 'ready' : error ? 'error' : 'missing'
    return { state, cliAvailable, version, lastError: this.lastError ?? error }
  }

  /** What the search of this computer found; searched again when the found file has changed. */
  discoveryInfo(): Promise<Info> {
    return this.discovery.get(
      () => this.search(),
      () => this.catalog.expire(),
    )
  }

  /** Forgets all that was found; the next question searches the computer again. */
  invalidateDiscovery() {
    this.discovery.invalidate()
    this.catalog.forget()
    this.lastError = undefined
  }

  async models({ forceRefresh = false } = {}): Promise<Catalog> {
    if (forceRefresh) {
      this.discovery.retryMisses()
      this.catalog.forget()
    }
    return this.catalog.get(() => this.loadModels(forceRefresh))
  }

  /** Opens the tool's own sign-in and does not wait for its end. */
  async login(): Promise<LocalRunnerLoginResult> {
    const { executablePath, argsPrefix } = await this.locate()
    await this.startLogin(executablePath, [...argsPrefix, ...this.loginArgs])
    this.catalog.forget()
    this.lastError = undefined
    return { provider: this.provider, started: true, message: `${runnerProviderLabel(this.provider)} sign-in opened.` }
  }

  /** How to start the tool; fails when it is not there, also after a new search. */
  protected async locate() {
    let info = await this.discoveryInfo()
    if (!info.executablePath) {
      this.discovery.retryMisses()
      info = await this.discoveryInfo()
    }
    if (info.executablePath) return { executablePath: info.executablePath, argsPrefix: info.argsPrefix ?? [] }
    this.lastError = this.missingMessage(info)
    throw new Error(this.lastError)
  }
}
