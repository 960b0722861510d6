/*
 * Checks the verdicts of `probeToolControl` and what `compileMissionTools` grants or refuses on
 * their basis. `readyRuntimes` gives fake runners one common version, `targetOf` supplies a
 * target, and `compile` joins both with a mission. The probes run against fakes, but the target is
 * a real file, so the evidence digest is a real one.
 */
import { expect, it } from 'vitest'
import type { LocalMission } from '../../../../shared/missions.ts'
import { LOCAL_NATIVE_TOOL_IDS, type LocalRunnerProvider } from '../../../../shared/runners.ts'
import { fakeRuntimes, readySnapshot } from '../../../../tests/support/fake-runtimes.ts'
import { compileMissionTools } from './compile.ts'
import { probeToolControl, type ProbeTarget } from './probe.ts'
import type { RunnerRuntimes } from './runtimes.ts'

/**
 * The results list the tools in sorted order, so the expectation is sorted too; comparing with `<`
 * does not depend on the locale.
 */
const ALL = LOCAL_NATIVE_TOOL_IDS.toSorted((a, b) => (a < b ? -1 : 1))
/**
 * Kept in alphabetical order, because the arrays are compared element by element.
 */
const ISOLATION = ['headless_ask_deny', 'mcp_ephemeral_config', 'native_tool_allowlist', 'native_tool_denylist']

/** Every runner is ready, in one version. */
function readyRuntimes(version?: string, more: Partial<RunnerRuntimes> = {}): RunnerRuntimes {
  // `more` is spread last, so a test can replace a part such as the probe operation.
  const { runners, runtimes } = fakeRuntimes()
  for (const runner of Object.values(runners)) runner.snapshot = { ...readySnapshot, version }
  // These four share one `snapshots` call instead of having a runner object each. The cast allows
  // a fake with that method alone.
  const others = ['opencode', 'gemini', 'qwen', 'continue'] as const
  const snapshots = async () => others.map((provider) => ({ provider, name: provider, ...readySnapshot, version }))
  return { ...runtimes, additional: { snapshots } as RunnerRuntimes['additional'], ...more }
}
/**
 * The running Node binary exists wherever the tests run, so there are bytes to hash.
 */
const targetOf = (provider: LocalRunnerProvider, executablePath = process.execPath): ProbeTarget => ({
  provider,
  executablePath,
  argsPrefix: [],
})

// The columns are provider, version, fidelity, tools, controls and limitations. `unknown` and
// `beta` both leave a runner without controls and tools, but only `unknown` adds the note on the
// version. The last row shows that having the isolation controls does not by itself lift a runner
// above unsupported.
it.each<[LocalRunnerProvider, string | undefined, string, string[], string[], string[]]>([
  ['claude', '2.0.1', 'partial', ALL, [...ISOLATION, 'strict_mcp_config'], ['runtime_canary_not_verified']],
  [
    'claude',
    'unknown',
    'partial',
    [],
    [],
    ['documented_controls_not_available', 'runner_version_unknown', 'runtime_canary_not_verified'],
  ],
  ['codex', '1.0', 'partial', ALL, ['mcp_ephemeral_config'], ['builtin_tools_not_fully_isolatable']],
  [
    'opencode',
    '1.0',
    'partial',
    ALL,
    ['mcp_ephemeral_config'],
    ['documented_controls_not_available', 'managed_config_effectiveness_not_verified', 'runtime_canary_not_verified'],
  ],
  [
    'gemini',
    'beta',
    'partial',
    [],
    [],
    ['documented_controls_not_available', 'native_tool_mapping_version_gated', 'runtime_canary_not_verified'],
  ],
  ['continue', '1.0', 'unsupported', [], ISOLATION, ['complete_isolated_model_auth_config_unavailable']],
])('probes %s %s', async (provider, version, fidelity, supportedToolIds, controls, limitations) => {
  // The digest is expected in the unsupported row as well.
  const probe = await probeToolControl(targetOf(provider), '1.0', readyRuntimes(version))
  expect(probe).toMatchObject({ fidelity, supportedToolIds, controls, limitations })
  expect(probe.runtimeEvidenceDigest).toMatch(/^[0-9a-f]{64}$/)
})

it('calls a runner exact only after a run that was watched, and never fails', async () => {
  // All four observations are needed for a canary to count as seen.
  const seen = { catalog: true, allowedCall: true, deniedCall: true, noneWithoutPrompt: true }
  // The last entry is not a valid control name and must be missing from the result.
  const controls = [...ISOLATION, 'strict_mcp_config', 'Not A Name']
  // The report still claims that the canary was not verified. Since the canary is complete, that
  // limitation has to disappear.
  const watched = readyRuntimes('2.0', {
    toolControlProbe: async () => ({ controls, canary: seen, limitations: ['runtime_canary_not_verified'] }),
  })
  const probe = await probeToolControl(targetOf('claude'), '1.0', watched)
  expect(probe).toMatchObject({ fidelity: 'exact', limitations: [] })
  expect(probe.controls).toEqual([...ISOLATION, 'runtime_canary_verified', 'strict_mcp_config'])

  // The same rejection is used in two places, to show that a failed probe and a failed snapshot
  // are told apart by their reasons.
  const failing = async () => Promise.reject(new Error('no'))
  const broken = readyRuntimes('2.0', { toolControlProbe: failing })
  expect((await probeToolControl(targetOf('claude'), '1.0', broken)).limitations).toEqual(['runtime_probe_failed'])
  const { runtimes } = fakeRuntimes()
  const unreadable = { ...runtimes, claude: { ...runtimes.claude, snapshot: failing } }
  expect((await probeToolControl(targetOf('claude'), '1.0', unreadable)).limitations).toEqual([
    'runtime_snapshot_failed',
  ])
})

const HASH = 'c'.repeat(64)
/**
 * `more` goes into the tool policy, not into the mission itself.
 */
const missionWith = (allowedToolIds: string[], more = {}): LocalMission => ({
  id: 'm1',
  project: { name: 'Site' },
  toolPolicy: { state: 'ready', hash: HASH, allowedToolIds, ...more },
})
const compile = (provider: LocalRunnerProvider, mission: LocalMission) =>
  compileMissionTools(mission, targetOf(provider), '1.0', readyRuntimes('1.0'))

it('grants what the runner can be held to, and notes the rest', async () => {
  // `repo.read` is asked for twice, once within the native list, and is granted once. The gateway
  // tool is listed apart from the native ones and again in the joined list.
  expect(await compile('codex', missionWith([...LOCAL_NATIVE_TOOL_IDS, 'create_card', 'repo.read']))).toMatchObject({
    fidelity: 'partial',
    nativeToolIds: ALL,
    gatewayToolIds: ['create_card'],
    toolIds: ['create_card', ...ALL],
    limitations: ['builtin_tools_not_fully_isolatable'],
  })
  // Claude can be narrowed to two tools, and they come back sorted rather than in the order asked
  // for.
  const narrow = await compile('claude', missionWith(['terminal.exec', 'repo.read']))
  expect(narrow.toolIds).toEqual(['repo.read', 'terminal.exec'])
  // A tool that the runner lacks is dropped and noted; the mission is not refused for it.
  const qwen = await compile('qwen', missionWith(['web.search', 'repo.read']))
  expect(qwen.toolIds).toEqual(['repo.read'])
  expect(qwen.limitations).toContain('native_tool_unavailable_web_search')
  // A policy that is itself unsupported grants nothing, although the runner could offer
  // `repo.read`.
  const none = await compile('claude', missionWith(['repo.read', 'card.read'], { fidelity: 'unsupported' }))
  expect(none).toMatchObject({ fidelity: 'unsupported', toolIds: [] })
  expect(none.limitations).toContain('gateway_tool_unavailable_card_read')
})

// The first column is a part of the expected error text. Codex is refused a list with `repo.read`
// alone, because its built-in tools cannot be fully isolated, while Claude accepts a narrow list
// in the test above. An empty list is refused for both.
it.each<[string, LocalRunnerProvider, LocalMission]>([
  ['snapshot is unavailable', 'codex', missionWith([], { state: 'compiling' })],
  ['fingerprint changed', 'codex', missionWith([...LOCAL_NATIVE_TOOL_IDS], { providerFingerprint: 'codex:old' })],
  ['native tools are limited', 'codex', missionWith(['repo.read'])],
  ['no-tools mission', 'codex', missionWith([])],
  ['no-tools mission', 'claude', missionWith([])],
])('refuses a mission: %s', async (message, provider, mission) => {
  await expect(compile(provider, mission)).rejects.toThrow(message)
})
