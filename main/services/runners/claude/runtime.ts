/*
 * Answers what the app needs to know about Claude Code on this computer: where it is, which models
 * it offers and whether the user is signed in. The base class drives the search and the catalog
 * through the protected methods here. Models come from session files and from the program file,
 * and the sign-in status is asked for when neither names one, since that means starting a process.
 */
import type { ClaudePermissionMode, LocalRunnerModelOption } from '../../../../shared/runners.ts'
import type { CommandFailure } from '../../../programs/run-command.ts'
import { sanitizeRuntimeMessage } from '../../../programs/texts.ts'
import type { RunnerDiscoveryInfo } from '../locations/discovery-cache.ts'
import { parseJsonLine } from '../../json.ts'
import { CodingAgentRuntime } from '../runtime/coding-agent-runtime.ts'
import { discoverClaudeRuntime } from './discovery.ts'
import { readInstalledClaudeCodeModels } from './installed-models.ts'
import { canonicalClaudeModelId, compareClaudeModelIds, toClaudeLocalRunnerModelOption } from './model-ids.ts'
import { discoverClaudeSessionModels } from './session-models.ts'

/**
 * Scanning sessions is costly, so a catalog serves for a minute.
 */
const CLAUDE_MODELS_CACHE_TTL_MS = 60_000
const SESSION_BUDGET = { maxSessionFiles: 600, maxSessionBytes: 6 * 1024 ** 2 }
const STATUS_MS = 5_000
const NOT_FOUND = 'Claude Code runner was not found on this machine.'
const UNVERIFIED = 'Claude Code sign-in status could not be verified.'

interface ClaudeModelCatalog {
  models: LocalRunnerModelOption[]
  lastLoadedAt: string
  error?: string
}

/**
 * `loggedIn: false` with an `error` means that the status could not be found out.
 */
interface SignInStatus {
  loggedIn: boolean
  error?: string
}

/** What `claude auth status` says, whether it answers with a record or in words. */
export function parseClaudeAuthStatus(text: string): SignInStatus | undefined {
  // Takes everything from the first brace to the last, so words around the record do no harm: in
  // `Welcome!\n{"loggedIn":true}` that is the part from index 9 to 25. Text without braces is
  // tried as a whole.
  const [start, end] = [text.indexOf('{'), text.lastIndexOf('}')]
  const loggedIn = parseJsonLine(end > start && start >= 0 ? text.slice(start, end + 1) : text)?.['loggedIn']
  if (typeof loggedIn === 'boolean') return { loggedIn }
  // Has to come before the next test, which would also match `not logged in` and the key
  // `loggedIn` in a record that was cut off, such as `{"loggedIn": false`.
  if (/\bnot\s+logged\s+in\b/i.test(text) || /"loggedIn"\s*:\s*false/.test(text)) return { loggedIn: false }
  return /\blogged\s*in\b/i.test(text) ? { loggedIn: true } : undefined
}

export class ClaudeRuntimeService extends CodingAgentRuntime<RunnerDiscoveryInfo, ClaudeModelCatalog> {
  protected readonly provider = 'claude'
  protected readonly loginArgs = ['auth', 'login']
  protected override readonly catalogMs = CLAUDE_MODELS_CACHE_TTL_MS

  /** Installed, without a known model, and not signed in as far as Claude Code tells. */
  async needsAuthentication(): Promise<boolean> {
    const { executablePath } = await this.discoveryInfo()
    // A known model settles the question without starting a process for the status.
    if (!executablePath || (await this.models()).models.length) return false
    return !(await this.readClaudeAuthStatus()).loggedIn
  }

  async resolveExecutionTarget(permissionMode: ClaudePermissionMode) {
    return { ...(await this.locate()), runner: 'claude-cli' as const, permissionMode }
  }

  protected search() {
    return discoverClaudeRuntime(this.computer, this.locations)
  }

  protected missingMessage({ error }: RunnerDiscoveryInfo) {
    return error ?? 'Claude Code CLI is not executable on this machine.'
  }

  /** The models that the user's sessions ran, and those that the installed version offers beyond them. */
  protected async loadModels(): Promise<ClaudeModelCatalog> {
    const lastLoadedAt = new Date().toISOString()
    const { executablePath, argsPrefix, error } = await this.discoveryInfo()
    if (!executablePath) return { models: [], lastLoadedAt, error: error ?? NOT_FOUND }
    const [used, installed] = await Promise.all([
      discoverClaudeSessionModels(this.computer, SESSION_BUDGET),
      // Behind a launcher stands a script; the file that starts is Node.
      readInstalledClaudeCodeModels(argsPrefix?.[0] ?? executablePath),
    ])
    // Compared without dates: a session's `claude-haiku-4-5-20251001` hides the installed
    // `claude-haiku-4-5`. A suffix such as `[1m]` stays in the comparison, so
    // `claude-sonnet-4-6[1m]` doesn't hide `claude-sonnet-4-6`.
    const known = new Set(used.map(canonicalClaudeModelId))
    const models = [
      ...used.map((id) => ({ id, origin: 'session' as const })),
      ...installed
        .filter((id) => !known.has(canonicalClaudeModelId(id)))
        .map((id) => ({ id, origin: 'installed' as const })),
    ]
    if (models.length) {
      // An error from an earlier load no longer holds once a model is known.
      this.lastError = undefined
      const sorted = models.sort((a, b) => compareClaudeModelIds(a.id, b.id))
      return { models: sorted.map(({ id, origin }) => toClaudeLocalRunnerModelOption(id, origin)), lastLoadedAt }
    }
    // The status decides which advice the user gets: run Claude Code once, or the reason why the
    // sign-in is in doubt.
    const status = await this.readClaudeAuthStatus()
    this.lastError = status.loggedIn
      ? 'Claude Code is signed in, but no local model was detected yet. Run Claude Code once to populate the catalog.'
      : (status.error ?? 'Claude Code is installed, but no local Claude Code model was detected yet.')
    return { models: [], lastLoadedAt, error: this.lastError }
  }

  private async readClaudeAuthStatus(): Promise<SignInStatus> {
    const { executablePath, argsPrefix } = await this.locate()
    const options = { timeoutMs: STATUS_MS, env: this.computer.env }
    let failure = ''
    const answer = await this.computer
      .run(executablePath, [...argsPrefix, 'auth', 'status'], options)
      .catch((error: CommandFailure) => {
        // Kept in case the output settles nothing. The error itself carries `stdout` and `stderr`,
        // so it can take the place of a normal answer.
        failure = sanitizeRuntimeMessage(error.message)
        // Signed out, Claude Code answers and ends with an error.
        return error
      })
    const status = parseClaudeAuthStatus(`${answer.stdout}\n${answer.stderr}`.trim())
    // Without a clear answer the user counts as signed out, and the error tells this apart from a
    // real sign-out.
    return status ?? { loggedIn: false, error: failure || UNVERIFIED }
  }
}
