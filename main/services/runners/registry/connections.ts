/*
 * Brings codex, cursor and claude to a usable connection in one pass. For each of them the pass
 * reads a snapshot first: without a CLI the runner is skipped, otherwise its own ensure method
 * looks at its models and chooses between a ready state, a skip and a sign-in. The methods share
 * `asked`, which keeps a later pass from opening the same sign-in again, and `pass`, which lets
 * callers that overlap share one run.
 */
import { access } from 'node:fs/promises'
import path from 'node:path'
import type { ConnectionAttempt, EnsureConnectionsResult } from '../../../../shared/bridge/localRunners.ts'
import { runnerProviderLabel, type BuiltInRunnerProvider } from '../../../../shared/runners.ts'
import { toCursorSelectableModelOptions } from '../cursor/model-variants.ts'
import { isCursorAuthenticationRequiredError } from '../cursor/model-list.ts'
import { resolveCursorAuthEnv } from '../cursor/sign-in.ts'
import { codexFolder } from '../environment/codex-home.ts'
import type { RunnerRuntimes, RuntimeModels } from './runtimes.ts'

type Attempt = Omit<ConnectionAttempt, 'provider'>

/** Connects the built-in runners: it reuses a sign-in of this computer, or opens the runner's own, once a process each. */
export class RunnerConnections {
  private readonly runtimes: RunnerRuntimes
  /**
   * No provider is taken out again, so a sign-in opens at most once in the life of this instance.
   */
  private readonly asked = new Set<BuiltInRunnerProvider>()
  private pass: Promise<EnsureConnectionsResult> | undefined

  constructor(runtimes: RunnerRuntimes) {
    this.runtimes = runtimes
  }

  /** Everybody who asks during a pass gets its result. */
  ensure(): Promise<EnsureConnectionsResult> {
    // The field is cleared when the run settles, also after a rejection, so the next call starts
    // anew instead of getting an old result or error.
    this.pass ??= this.run().finally(() => (this.pass = undefined))
    return this.pass
  }

  private async run(): Promise<EnsureConnectionsResult> {
    // A snapshot or model read that rejects makes the whole pass reject; a login that rejects does
    // not, because `openSignIn` turns it into a result.
    const [codex, cursor, claude] = await Promise.all([
      this.attempt('codex', () => this.ensureCodexConnection()),
      this.attempt('cursor', () => this.ensureCursorConnection()),
      this.attempt('claude', () => this.ensureClaudeConnection()),
    ])
    return { attempts: [codex, cursor, claude] }
  }

  private async attempt(provider: BuiltInRunnerProvider, connect: () => Promise<Attempt>): Promise<ConnectionAttempt> {
    const { cliAvailable, lastError } = await this.runtimes[provider].snapshot()
    if (cliAvailable) return { provider, ...(await connect()) }
    return { provider, action: 'skipped', message: lastError || `${runnerProviderLabel(provider)} was not detected.` }
  }

  private async ensureCodexConnection(): Promise<Attempt> {
    const { codex } = this.runtimes
    const { models, error } = await codex.models()
    if (!error && models.length) return { action: 'ready' }
    if (this.asked.has('codex')) return alreadyAsked('codex', error)
    // A missing auth file is enough to open the sign-in, whatever the error says. An empty catalog
    // without an error therefore leads to a login if the file is absent, and to one forced reading
    // of the models if it is there.
    if (isCodexAuthenticationRequiredError(error) || !(await hasCodexAuthFile())) return this.openSignIn('codex')
    const fresh = await codex.models({ forceRefresh: true })
    return !fresh.error && fresh.models.length ? { action: 'ready' } : { action: 'skipped', message: fresh.error }
  }

  private async ensureCursorConnection(): Promise<Attempt> {
    const { cursor } = this.runtimes
    const [{ source }, cached] = await Promise.all([resolveCursorAuthEnv(), cursor.models()])
    const isUsable = ({ models }: RuntimeModels) => toCursorSelectableModelOptions(models).some((model) => model.ready)
    // Without a ready model the catalog is read again, but not when there is no source of
    // credentials: then the cached answer stands and leads to the sign-in below.
    const catalog = isUsable(cached) || source === 'none' ? cached : await cursor.models({ forceRefresh: true })
    if (isUsable(catalog))
      return source === 'keychain' || source === 'cli-config'
        ? { action: 'reused_session', message: 'Reused the local Cursor session.' }
        : { action: 'ready' }
    if (this.asked.has('cursor')) return alreadyAsked('cursor', catalog.error)
    if (source === 'none' || isCursorAuthenticationRequiredError(catalog.error)) return this.openSignIn('cursor')
    return { action: 'skipped', message: catalog.error }
  }

  private async ensureClaudeConnection(): Promise<Attempt> {
    const { claude } = this.runtimes
    const { models, error } = await claude.models()
    if (models.some((model) => model.ready)) return { action: 'ready' }
    if (!(await claude.needsAuthentication())) return { action: 'skipped', message: error }
    return this.asked.has('claude') ? alreadyAsked('claude') : this.openSignIn('claude')
  }

  private async openSignIn(provider: BuiltInRunnerProvider): Promise<Attempt> {
    // Marked before the login is awaited, so that a login that fails counts as asked too.
    this.asked.add(provider)
    try {
      const { message } = await this.runtimes[provider].login()
      return { action: 'login_started', message }
    } catch (error) {
      // `reason` is false for a thrown value that is no Error and empty for an Error without text;
      // both fall back to the general message.
      const reason = error instanceof Error && error.message
      return { action: 'failed', message: reason || `${runnerProviderLabel(provider)} sign-in could not be opened.` }
    }
  }
}

const alreadyAsked = (provider: BuiltInRunnerProvider, error?: string): Attempt => ({
  action: 'skipped',
  message: error || `${runnerProviderLabel(provider)} sign-in was already requested.`,
})

/**
 * Goes by the wording of the message, in upper or lower case. "Run codex login" matches, "relogin"
 * does not, and an absent message gives false.
 */
export const isCodexAuthenticationRequiredError = (message: string | undefined) =>
  /not\s+logged\s+in|authentication required|unauthorized|\blogin\b/i.test(message ?? '')

/**
 * A file that cannot be reached for whatever reason counts as absent, and its content is not
 * looked at.
 */
const hasCodexAuthFile = () =>
  access(path.join(codexFolder(process.env), 'auth.json')).then(
    () => true,
    () => false,
  )
