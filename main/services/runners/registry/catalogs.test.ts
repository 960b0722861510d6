/*
 * Tests how the catalog, the sign-in connections and the tool probes behave over fake runtimes. A
 * test sets the fields of `runners`, and the runtimes then report them, also when they change
 * between two calls. The LM Studio helper adds a local API runtime whose model either calls the
 * probe's tool over HTTP or merely claims success. Host sync and the direct probe both go through
 * it, so the number of its calls shows when an answer was reused.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { LocalRunnerProviderCatalog } from '../../../../shared/runners.ts'
import { fakeRuntimes, modelOf, readySnapshot } from '../../../../tests/support/fake-runtimes.ts'
import type { LmStudioMcpIntegration } from '../policy/plan.ts'
import { runnerModels } from './catalog.ts'
import { RunnerConnections } from './connections.ts'
import { HostSync } from './host-sync.ts'
import { probeToolControl } from './probe.ts'
import type { LocalApiRunnerRuntime } from './runtimes.ts'

beforeEach(() => {
  // Credentials and home folders of the machine that runs the tests would otherwise decide whether
  // a runner looks signed in.
  for (const name of ['CURSOR_API_KEY', 'CURSOR_AUTH_TOKEN']) vi.stubEnv(name, undefined)
  for (const name of ['HOME', 'CODEX_HOME']) vi.stubEnv(name, '/nowhere')
  // Faking nothing but Date leaves timers and network calls running, which the HTTP call of the LM
  // Studio helper relies on.
  vi.useFakeTimers({ toFake: ['Date'] })
})
afterEach(() => {
  vi.unstubAllEnvs()
  vi.useRealTimers()
})
/**
 * Moves the clock without waiting, to age whatever is kept by time.
 */
const seconds = (count: number) => vi.setSystemTime(Date.now() + count * 1000)

it('merges what the runners offer, and speaks of errors only when nothing is ready', async () => {
  const { runners, runtimes } = fakeRuntimes()
  // Codex lists a model and reports an error at once. The error wins, which is why `broken` has no
  // models.
  runners.codex = { ...runners.codex, snapshot: readySnapshot, models: ['gpt'], error: 'Not logged in' }
  runners.claude = { ...runners.claude, error: 'No Claude.' }
  const broken = await runnerModels(runtimes)
  expect(broken).toMatchObject({ models: [], error: 'Not logged in No Claude.' })
  const [codex, claude] = broken.providers
  expect(codex).toMatchObject({ state: 'needs_setup', models: [], actions: [{ kind: 'login', label: 'Connect' }] })
  expect(claude).toMatchObject({ state: 'missing', actions: [], lastError: 'No Claude.' })

  // Claude's error stays in place. The catalog still drops its own, because one ready model is
  // enough.
  runners.codex.error = undefined
  const working = await runnerModels(runtimes)
  expect(working.error).toBeUndefined()
  // Whether Codex reads images is the installed version's matter.
  expect(working.models).toMatchObject([{ value: 'gpt', capabilities: { imageInput: false } }])
  // The same model says true here and false in the flat list above: the provider's entry keeps
  // what the installed version can do.
  expect(working.providers[0]).toMatchObject({
    state: 'ready',
    models: [{ capabilities: { imageInput: true } }],
    capabilities: { localChatReplyV1: true, localMissionOutputVariablesV1: true },
    toolControl: { fidelity: 'partial', adapter: 'codex-cli-v4' },
  })
})

it('opens the sign-in of each signed-out runner once, however often it is asked', async () => {
  const { runners, runtimes } = fakeRuntimes()
  // The two are signed out in different ways: Codex through the wording of its error, odd spacing
  // included, and Claude through a flag beside an error that does not mention sign-in.
  runners.codex = { ...runners.codex, snapshot: readySnapshot, error: 'You are not  logged in.' }
  runners.claude = { ...runners.claude, snapshot: readySnapshot, error: 'No model.', needsAuthentication: true }
  const connections = new RunnerConnections(runtimes)
  // Both calls start before either has settled. `toBe` asks for the very same object, so the
  // second must have joined the first run and not merely reached an equal result.
  const [first, same] = await Promise.all([connections.ensure(), connections.ensure()])
  expect(same).toBe(first)
  expect(first.attempts).toEqual([
    { provider: 'codex', action: 'login_started', message: 'codex opened.' },
    { provider: 'cursor', action: 'skipped', message: 'Cursor Agent was not detected.' },
    { provider: 'claude', action: 'login_started', message: 'claude opened.' },
  ])
  // This call comes after the first run has ended, so the memory of an opened sign-in has to
  // outlive it. The empty object lets Cursor's attempt be anything.
  expect((await connections.ensure()).attempts).toMatchObject([
    { action: 'skipped', message: 'You are not  logged in.' },
    {},
    { action: 'skipped', message: 'Claude Code sign-in was already requested.' },
  ])
  expect([runners.codex.logins, runners.claude.logins]).toEqual([1, 1])
  // A runner that lists a model without an error is reported as ready, whatever was requested
  // before.
  runners.codex = { ...runners.codex, error: undefined, models: ['gpt'] }
  expect((await connections.ensure()).attempts[0]).toEqual({ provider: 'codex', action: 'ready' })
})

/** A model server whose model does as it is told, or only says so. */
function lmStudio(models: string[], answer: { callsTool: boolean }) {
  // Takes the place of the question to the model server and receives the address, tools and
  // authorization that a real one would be given.
  const questions = vi.fn(
    async (_target: unknown, { serverUrl, allowedTools, authorization }: LmStudioMcpIntegration) => {
      const call = { jsonrpc: '2.0', id: 1, method: 'tools/call', params: { name: allowedTools[0] } }
      const headers = { authorization }
      // The returned value is the same in both cases, with `verified: true`. Whether this request
      // arrives is the one difference the probe can notice.
      if (answer.callsTool) await fetch(serverUrl, { method: 'POST', headers, body: JSON.stringify(call) })
      const controls = ['api_allowed_tools', 'api_mcp_contract_verified', 'headless_ask_deny']
      const limitations = ['runtime_canary_not_verified']
      return { verified: true, controls, limitations, runtimeEvidenceDigest: 'e'.repeat(64) }
    },
  )
  const entry: LocalRunnerProviderCatalog = {
    provider: 'lmstudio',
    label: 'LM Studio',
    state: 'ready',
    version: '0.4.1',
    models: models.map((value) => modelOf('lmstudio', value)),
    actions: [],
    capabilities: { headless: true, models: true, login: true, reasoning: false, chat: true, repoEdits: false },
  }
  // The model is missing here on purpose: `resolveExecutionTarget` adds the one it is asked for.
  const target = { provider: 'lmstudio', runner: 'lmstudio-api', baseUrl: 'http://localhost:1234', responsesApi: false }
  const localApi = {
    snapshots: async () => [{ provider: 'lmstudio', name: 'LM Studio', ...readySnapshot }],
    catalogs: async () => [entry],
    resolveExecutionTarget: async (_: string, model: string) => ({ ...target, model }),
    probeLmStudioMissionPolicy: questions,
  } as unknown as LocalApiRunnerRuntime
  return { localApi, questions }
}
const controlOf = async (sync: HostSync, options = {}) =>
  (await sync.catalog('1.0', options)).providers.find(({ provider }) => provider === 'lmstudio')!.toolControl!

it('asks a local model once how it keeps to its tools, for the cloud; a claim asks again', async () => {
  const { localApi, questions } = lmStudio(['qwen3'], { callsTool: true })
  const runtimes = { ...fakeRuntimes().runtimes, localApi }
  const sync = new HostSync(runtimes)
  // The catalog alone calls LM Studio unsupported, so `partial` and this digest can come from
  // nothing but the probe.
  expect(await controlOf(sync)).toMatchObject({ fidelity: 'partial', runtimeEvidenceDigest: 'e'.repeat(64) })
  // After 61 seconds the earlier answer still serves, as the count of one shows.
  seconds(61)
  await controlOf(sync)
  expect(questions).toHaveBeenCalledTimes(1)
  const localApiRunner = await localApi.resolveExecutionTarget('lmstudio', 'qwen3')
  const target = { provider: 'lmstudio' as const, executablePath: '[local-api]', argsPrefix: [], localApiRunner }
  // A direct probe, as `compileMissionTools` makes it, does not settle for the answer that host
  // sync keeps.
  await probeToolControl(target, '1.0', runtimes)
  expect(questions).toHaveBeenCalledTimes(2)
  await controlOf(sync, { forceRefresh: true })
  expect(questions).toHaveBeenCalledTimes(3)
})

it('trusts no model that only says that it called the tool, and none of several', async () => {
  const liar = new HostSync({ ...fakeRuntimes().runtimes, ...lmStudio(['qwen3'], { callsTool: false }) })
  const lied = await controlOf(liar)
  expect(lied.fidelity).toBe('unsupported')
  expect(lied.limitations).toContain('lmstudio_selected_model_mcp_probe_tool_not_called')
  // With two ready models and no selection it is unclear which one the answer would hold for.
  // Naming `b` below settles that, and the probe goes ahead.
  const two = new HostSync({ ...fakeRuntimes().runtimes, ...lmStudio(['a', 'b'], { callsTool: true }) })
  const reason = 'lmstudio_provider_tool_control_requires_single_ready_model'
  expect((await controlOf(two)).limitations).toContain(reason)
  expect((await controlOf(two, { selectedProvider: 'lmstudio', selectedModel: 'b' })).fidelity).toBe('partial')
})

it('declares no authority for a runner whose executable cannot be read', async () => {
  const { runners, runtimes } = fakeRuntimes('/gone/codex')
  // Codex is otherwise ready, and in the first test such an entry had `partial` fidelity. The
  // unreadable executable must replace that answer, not just add a limitation to it.
  runners.codex = { ...runners.codex, snapshot: readySnapshot, models: ['gpt'] }
  const [codex] = (await new HostSync(runtimes).catalog('1.0', {})).providers
  expect(codex!.toolControl).toMatchObject({ fidelity: 'unsupported', supportedToolIds: [] })
  expect(codex!.toolControl!.limitations).toContain('runtime_evidence_unavailable')
})
