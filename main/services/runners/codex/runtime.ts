/*
 * Tells what the installed Codex is able to do and which models and plugins it offers. Discovery
 * supplies the executable and its capabilities, and the listings then start that executable
 * through one shared method and parse its output. A listing that fails comes back as an empty
 * catalog with a reason instead of an exception. Plugins are held in a cache, while models come
 * from Codex's own file unless a refresh is forced or the file has none.
 */
import path from 'node:path'
import type {
  CodexModelCatalog,
  CodexPluginCatalog,
  CodexRuntimeSnapshot,
} from '../../../../shared/bridge/codexRuntime.ts'
import { sanitizeRuntimeMessage } from '../../../programs/texts.ts'
import { codexFolder } from '../environment/codex-home.ts'
import { CatalogCache } from '../runtime/catalog-cache.ts'
import { CodingAgentRuntime } from '../runtime/coding-agent-runtime.ts'
import { parseCodexModelCatalog, parseCodexPluginCatalog } from './catalogs.ts'
import { type CodexDiscoveryInfo, discoverCodexRuntime } from './discovery.ts'

const LISTING_MS = 8_000
const MIB = 1024 ** 2

const failed = (error: string) => ({ lastLoadedAt: new Date().toISOString(), error })

/** Codex's own reason, without addresses and places of this computer. */
function reasonOf(error: unknown, otherwise: string) {
  // The address is replaced as a whole, port and path included, before the general clean-up sees
  // the message.
  const message = (error as Error).message.replace(
    /\bws:\/\/127\.0\.0\.1:\d+(?:\/[^\s"'<>]*)?\b/g,
    'local Codex server',
  )
  // If the clean-up leaves nothing, the caller's own sentence is used.
  return sanitizeRuntimeMessage(message) || otherwise
}

/** A Codex server that somebody runs beside the program; it is reported, never used. */
function normalizeRemoteUrl(address = '') {
  // The captured "s" is carried over: http becomes ws and https becomes wss. An address with
  // another scheme, or with none, gives undefined and counts as no server.
  const url = address.trim().replace(/^http(s?):\/\//, 'ws$1://')
  return /^wss?:\/\//.test(url) ? url : undefined
}

export class CodexRuntimeService extends CodingAgentRuntime<CodexDiscoveryInfo, CodexModelCatalog> {
  protected readonly provider = 'codex'
  protected readonly loginArgs = ['login']
  /**
   * A catalog with an error gets a lifetime of 0, so the next call loads again; a good one stays
   * until a restart or a forced refresh.
   */
  private readonly pluginCatalog = new CatalogCache<CodexPluginCatalog>(({ error }) =>
    error ? 0 : Number.POSITIVE_INFINITY,
  )

  override async snapshot(): Promise<CodexRuntimeSnapshot> {
    const { capabilities, version, error, executablePath } = await this.discoveryInfo()
    const hasServer = normalizeRemoteUrl(this.computer.env['CODEX_APP_SERVER_URL']) !== undefined
    // Without an executable the state is 'missing' even if a server address is set, though
    // serverAvailable is true then. An error kept by the service goes before the one from
    // discovery.
    return {
      mode: 'auto',
      state: !executablePath ? 'missing' : hasServer ? 'app_server_ready' : 'ready',
      cliAvailable: executablePath !== undefined,
      serverAvailable: hasServer || capabilities.appServer || capabilities.execServer,
      capabilities,
      serverKind: hasServer ? 'app-server' : undefined,
      version,
      lastError: this.lastError ?? error,
    }
  }

  restart(): Promise<CodexRuntimeSnapshot> {
    // Both are dropped before the snapshot is taken, or it would repeat the old discovery.
    this.pluginCatalog.forget()
    this.invalidateDiscovery()
    return this.snapshot()
  }

  async plugins({ forceRefresh = false } = {}): Promise<CodexPluginCatalog> {
    if (forceRefresh) this.pluginCatalog.forget()
    return this.pluginCatalog.get(() => this.loadPlugins())
  }

  async resolveExecutionTarget() {
    return { ...(await this.locate()), runner: 'cli' as const }
  }

  protected search() {
    return discoverCodexRuntime(this.computer, this.locations)
  }

  protected missingMessage() {
    return 'Codex CLI is not executable on this machine.'
  }

  /** Codex keeps its list of models in a file, which saves a start of the tool. */
  protected async loadModels(forceRefresh: boolean): Promise<CodexModelCatalog> {
    const { executablePath, error } = await this.discoveryInfo()
    // Stands before the file is read, so a list left on disk offers no models when the tool is
    // missing.
    if (!executablePath) return { models: [], ...failed(error ?? 'Codex CLI not found.') }
    const { env, homeDir, readText } = this.computer
    const kept = parseCodexModelCatalog(
      (await readText(path.join(codexFolder(env, homeDir), 'models_cache.json'))) ?? '',
    )
    // The time of this call, not the age of Codex's file.
    const lastLoadedAt = new Date().toISOString()
    if (kept.length && !forceRefresh) return { models: kept, lastLoadedAt }
    try {
      const models = parseCodexModelCatalog(await this.ask(['debug', 'models'], 2 * MIB))
      if (models.length) return { models, lastLoadedAt }
      if (!kept.length) return { models: [], ...failed('Codex model catalog did not return any ready local model.') }
    } catch (cause) {
      if (!kept.length) return { models: [], ...failed(reasonOf(cause, 'Codex model catalog unavailable.')) }
    }
    // Reached when the tool failed or listed nothing while the file had models. The kept list is
    // returned without an error, so a failed refresh does not empty the choice.
    return { models: kept, lastLoadedAt }
  }

  private async loadPlugins(): Promise<CodexPluginCatalog> {
    const none = { plugins: [], installedCount: 0, enabledCount: 0 }
    const { executablePath, capabilities, error } = await this.discoveryInfo()
    if (!executablePath || !capabilities.plugins)
      return { ...none, ...failed(error ?? 'This Codex runtime does not expose plugins.') }
    try {
      const plugins = parseCodexPluginCatalog(await this.ask(['plugin', 'list'], 4 * MIB))
      const enabledCount = plugins.filter((plugin) => plugin.enabled).length
      return { plugins, installedCount: plugins.length, enabledCount, lastLoadedAt: new Date().toISOString() }
    } catch (cause) {
      return { ...none, ...failed(reasonOf(cause, 'Codex plugin catalog unavailable.')) }
    }
  }

  private async ask(args: string[], maxOutputBytes: number) {
    const { executablePath, argsPrefix } = await this.locate()
    const options = { timeoutMs: LISTING_MS, maxOutputBytes, env: this.computer.env }
    // The prefix is part of how the program is started, so it must stand before the arguments of
    // the listing.
    const { stdout, stderr } = await this.computer.run(executablePath, [...argsPrefix, ...args], options)
    // Both streams are joined, so the parsers have to find the listing among warnings and other
    // lines.
    return `${stdout}\n${stderr}`
  }
}
