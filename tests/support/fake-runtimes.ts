/*
 * Builds in-memory runtimes for the three built-in runners, so that code using the registry's
 * runtimes can be tested without their command-line tools. `fakeRuntimes` returns `runners`, the
 * plain state that a test edits, together with `runtimes`, whose methods read that state. Cursor
 * uses the common methods as they are, while Codex and Claude replace those whose answers differ
 * in shape.
 */
import { NO_CODEX_CAPABILITIES } from '../../main/services/runners/codex/capabilities.ts'
import type { RunnerRuntimes, RuntimeSnapshot } from '../../main/services/runners/registry/runtimes.ts'
import type { BuiltInRunnerProvider, LocalRunnerModelOption } from '../../shared/runners.ts'

export const readySnapshot: RuntimeSnapshot = { cliAvailable: true, state: 'ready', version: '2.0.1' }
export const missingSnapshot: RuntimeSnapshot = { cliAvailable: false, state: 'missing' }

export const modelOf = (provider: LocalRunnerModelOption['provider'], value: string): LocalRunnerModelOption => ({
  provider,
  value,
  label: value,
  source: 'test',
  ready: true,
  capabilities: { chat: true, reasoning: false, repoEdits: true },
})

/**
 * `error` is handed out along with the models rather than thrown, and `needsAuthentication` is
 * read for Claude alone.
 */
export interface FakeRunner {
  snapshot: RuntimeSnapshot
  models: string[]
  error?: string
  needsAuthentication?: boolean
  /** How often its sign-in was opened. */
  logins: number
}

/** The built-in runners as a test wants them: what it changes later is seen at the next question. */
export function fakeRuntimes(executablePath = process.execPath) {
  // All three start out missing and without models. The shared snapshot object should be replaced,
  // not changed in place, or the other runners would change too.
  const runners: Record<BuiltInRunnerProvider, FakeRunner> = {
    codex: { snapshot: missingSnapshot, models: [], logins: 0 },
    claude: { snapshot: missingSnapshot, models: [], logins: 0 },
    cursor: { snapshot: missingSnapshot, models: [], logins: 0 },
  }
  const lastLoadedAt = '2026-01-01T00:00:00.000Z'
  // Each method looks up `runners[provider]` when called, so even a replaced entry takes effect.
  const runtimeOf = (provider: BuiltInRunnerProvider) => ({
    snapshot: async () => runners[provider].snapshot,
    models: async () => {
      const { models, error } = runners[provider]
      return { models: models.map((value) => modelOf(provider, value)), lastLoadedAt, error }
    },
    login: async () => {
      runners[provider].logins++
      return { provider, started: true as const, message: `${provider} opened.` }
    },
    invalidateDiscovery() {},
    discoveryInfo: async () => ({ executablePath }),
    resolveExecutionTarget: async () => ({ executablePath, argsPrefix: [], runner: 'test' }),
  })
  const [codex, claude, cursor] = [runtimeOf('codex'), runtimeOf('claude'), runtimeOf('cursor')]
  const runtimes: RunnerRuntimes = {
    codex: {
      ...codex,
      // The order matters: the test's snapshot overrides the defaults, and `state` is then derived
      // from `cliAvailable`, whatever state the snapshot itself names.
      snapshot: async () => ({
        mode: 'auto',
        serverAvailable: false,
        capabilities: { ...NO_CODEX_CAPABILITIES, imageInput: true },
        ...runners.codex.snapshot,
        state: runners.codex.snapshot.cliAvailable ? 'ready' : 'missing',
      }),
      // Codex lists its models by slug, so the strings are not passed through `modelOf` here.
      models: async () => {
        const { models, error } = runners.codex
        const options = models.map((slug) => ({ slug, displayName: slug, supportedReasoningEfforts: [] }))
        return { models: options, lastLoadedAt, error }
      },
      discoveryInfo: async () => ({ executablePath, capabilities: { ...NO_CODEX_CAPABILITIES, exec: true } }),
    },
    claude: {
      ...claude,
      needsAuthentication: async () => runners.claude.needsAuthentication === true,
      // Keeps the common target and adds the permission mode it was asked for.
      resolveExecutionTarget: async (permissionMode) => ({
        ...(await claude.resolveExecutionTarget()),
        permissionMode,
      }),
    },
    cursor,
  }
  return { runners, runtimes }
}
