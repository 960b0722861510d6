/*
 * Holds the tool policy code to its promises: stable fingerprints, strict reading of a
 * compilation, proofs drawn from controls, and launch plans that keep secrets off the command
 * line. `compilationOf` builds an acceptable compilation and `planFor` turns it into a real plan,
 * with policy files on disk. Refusal cases start from such an input and spoil one thing. Plans
 * make their folders below a fresh `temp`, so an empty listing shows that nothing was left behind.
 */
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  utimesSync,
  writeFileSync,
} from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { LOCAL_NATIVE_TOOL_IDS, type LocalRunnerProvider, type ToolCompilation } from '../../../../shared/runners.ts'
import { localToolAdapter } from './adapters.ts'
import { normalizeCompilation } from './compilation.ts'
import { fingerprintSegment, normalizedCanary, providerFingerprint, runnerBinaryEvidenceDigest } from './fingerprint.ts'
import { createLocalRunnerExecutionPlan } from './plan.ts'
import { canProveNoAuthority } from './proofs.ts'
import { copilotVisibleMcpToolNames } from './session/copilot.ts'

let temp: string
beforeEach(() => {
  // Must come before `TMPDIR` is replaced, so that the folder itself lies in the system's own
  // temporary place.
  temp = mkdtempSync(path.join(os.tmpdir(), 'policy-'))
  // `planFor` names no private folder, so the plan falls back to `tmpdir()`, which reads this
  // variable at the call.
  vi.stubEnv('TMPDIR', temp)
})
afterEach(() => {
  // Otherwise the next test would try to make its folder inside one that is already removed.
  vi.unstubAllEnvs()
  rmSync(temp, { recursive: true, force: true })
})

it('makes the fingerprints that the cloud knows', () => {
  // Changed values would have every stored policy reviewed again.
  const proof = {
    adapter: 'codex-cli-v4',
    controls: ['b', 'a', 'b', ' '],
    fidelity: 'partial' as const,
    supportedToolIds: ['repo.write', 'repo.read'],
    limitations: ['builtin_tools_not_fully_isolatable'],
    evidenceDigest: 'ABCDEF0123456789',
  }
  // Spaces and capitals do not count: ` Codex CLI 0.1 ` becomes `codex-cli-0.1`.
  expect(providerFingerprint('codex', ' Codex CLI 0.1 ', '', proof)).toMatchInlineSnapshot(
    `"codex:codex-cli-0.1:desktop-unknown:adapter-codex-cli-v4:controls-29c74ab93c5a8395da49e4b152e218af"`,
  )
  // The text `true` does not pass for the boolean, and the signature that came with the result is
  // replaced, so neither can be claimed from outside.
  expect(normalizedCanary({ catalog: 'true', signature: 'forged' })).toMatchInlineSnapshot(`
    {
      "allowedCall": false,
      "catalog": false,
      "deniedCall": false,
      "noneWithoutPrompt": false,
      "signature": "99d7a1d51502b37fee08fedac98cddc8fac5c3e94be5c2941847e3aa7a968e8e",
    }
  `)
  // What is left after dropping unusable characters counts: `ÀB_c.` keeps `b_c.` without a leading
  // dash, and a value with nothing left becomes `unknown`.
  expect([' / + ', undefined, 'ÀB_c.'].map(fingerprintSegment)).toEqual(['unknown', 'unknown', 'b_c.'])
})

it('reads an executable again only when it changed, whatever its date says', async () => {
  const file = path.join(temp, 'tool')
  writeFileSync(file, 'one')
  const before = await runnerBinaryEvidenceDigest(file)
  expect(before).toMatch(/^[0-9a-f]{64}$/)
  const { atime, mtime } = statSync(file)
  // Both texts have three bytes and the times are put back below, so neither size nor modification
  // time tells the versions apart.
  writeFileSync(file, 'two')
  utimesSync(file, atime, mtime)
  expect(await runnerBinaryEvidenceDigest(file)).not.toBe(before)
  // A path that leads to no file gives this word instead of a rejected promise.
  for (const none of ['', '[local-api]', path.join(temp, 'gone')])
    expect(await runnerBinaryEvidenceDigest(none)).toBe('unavailable')
})

/**
 * The order matters to the cases below: `slice(1)` drops the allowlist, `slice(0, 3)` drops the
 * tool server configuration.
 */
const ISOLATED = ['native_tool_allowlist', 'native_tool_denylist', 'headless_ask_deny', 'mcp_ephemeral_config']
const [SEEN, STRICT] = ['runtime_canary_verified', 'strict_mcp_config']

// Codex and Amp are turned down before any control is looked at, so even the full set gives false.
// Goose needs the canary control alone, and fails without it however many others it has.
it.each<[LocalRunnerProvider, string[], boolean]>([
  ['claude', [...ISOLATED, SEEN, STRICT], true],
  // Without this one the servers of the user's own settings would stay.
  ['claude', [...ISOLATED, SEEN], false],
  ['claude', [...ISOLATED, STRICT], false],
  ['claude', [...ISOLATED.slice(1), SEEN, STRICT], false],
  ['gemini', [...ISOLATED, SEEN], true],
  ['gemini', [...ISOLATED.slice(0, 3), SEEN], false],
  ['goose', [SEEN], true],
  ['goose', [...ISOLATED, STRICT], false],
  ['codex', [...ISOLATED, SEEN, STRICT], false],
  ['amp', [...ISOLATED, SEEN, STRICT], false],
])('can keep %s with %j from every tool: %s', (provider, controls, canKeep) =>
  expect(canProveNoAuthority(provider, controls)).toBe(canKeep),
)

/**
 * It has to be a letter: upper-casing a hash of digits alone would change nothing, and the refusal
 * of capitals below would go untested.
 */
const HASH = 'a'.repeat(64)
/**
 * The whole native surface, which runners such as Codex, Cursor and Amp must be given, because
 * they cannot prove a smaller set.
 */
const NATIVE = [...LOCAL_NATIVE_TOOL_IDS]

/**
 * Native ids are listed twice in `toolIds` and left unsorted, so that normalizing has something to
 * do. The adapter's exact requirements join the given controls, which is why the Claude plans
 * below pass the native and gateway proofs without naming a control. The canary control is not
 * among what Claude gets this way.
 */
function compilationOf(
  provider: LocalRunnerProvider,
  nativeToolIds: string[],
  gatewayToolIds: string[] = [],
  controls: string[] = [],
): ToolCompilation {
  return {
    version: 3,
    policyHash: HASH,
    providerFingerprint: `${provider}:1.0:desktop-1:adapter-x:controls-y`,
    fidelity: 'partial',
    toolIds: [...gatewayToolIds, ...nativeToolIds, ...nativeToolIds],
    nativeToolIds,
    gatewayToolIds,
    adapter: localToolAdapter[provider].id,
    controls: [...controls, ...localToolAdapter[provider].exactRequirements],
    limitations: [],
    compiledAt: '2026-01-01T00:00:00.000Z',
  }
}

// One row has the gateway ids `a` and `b` against a single id `a\nb`. Joined with line breaks,
// both lists read the same, so the union has to be compared id by id.
it.each([
  ['unsupported version', { version: 2 }],
  ['invalid fidelity', { fidelity: 'full' }],
  ['invalid policy hash', { policyHash: HASH.toUpperCase() }],
  ['missing a provider fingerprint', { providerFingerprint: ' ' }],
  ['invalid adapter', { adapter: '-x' }],
  ['invalid native tool ids', { nativeToolIds: [' repo.read'] }],
  ['unknown native tool', { nativeToolIds: ['repo.delete'] }],
  ['native tool through the mission gateway', { gatewayToolIds: ['repo.read'] }],
  ['invalid gateway tool', { gatewayToolIds: ['Create'] }],
  ['not a canonical union', { toolIds: ['repo.read'] }],
  ['not a canonical union', { gatewayToolIds: ['a', 'b'], toolIds: ['a\nb', 'repo.read', 'repo.write'] }],
  ['Unsupported local runner compilation', { fidelity: 'unsupported' }],
  ['invalid controls', { controls: 'all' }],
])('refuses a compilation with %s', (message, change) => {
  const compilation = compilationOf('codex', ['repo.write', 'repo.read'])
  // The unchanged compilation must pass first, or the refusal after it would prove nothing.
  expect(normalizeCompilation(compilation).toolIds).toEqual(['repo.read', 'repo.write'])
  expect(() => normalizeCompilation({ ...compilation, ...change })).toThrow(message)
})

/**
 * The hash equals that of `compilationOf` and the run id is filled, as the plan demands of a
 * lease.
 */
const gateway = { missionRunId: 'm1', policyHash: HASH, token: 'lease-token', url: 'https://cloud.test/mcp/mission' }
/**
 * In order: runner, native tools, gateway tools, further controls, lease.
 */
type Planned = [LocalRunnerProvider, string[], string[]?, string[]?, typeof gateway?]
const planFor = ([provider, native, tools, controls, lease]: Planned) =>
  createLocalRunnerExecutionPlan({
    provider,
    compilation: compilationOf(provider, native, tools, controls),
    gateway: lease,
    repositoryPath: temp,
  })

// The first failing check gives the message, so each row passes those before it. Gemini has no
// name for `repo.write` and stops there, while Cursor has no name table, passes that check and
// fails the proof after it. Codex without tools fails the native proof before the no-tools one is
// reached; Claude gets as far as the latter and lacks the canary control.
it.each<[string, Planned]>([
  ['cannot enforce a mission-scoped tool policy', ['ollama', []]],
  ['complete isolated model and authentication', ['continue', NATIVE]],
  ['gateway lease is required', ['codex', NATIVE, ['create_card']]],
  ['does not match the compiled policy', ['codex', NATIVE, [], [], { ...gateway, policyHash: 'b'.repeat(64) }]],
  ['effective names', ['gemini', ['repo.write']]],
  ['native tools are limited', ['cursor', ['repo.read']]],
  ['native tools are limited', ['codex', []]],
  ['cannot inject the mission MCP gateway', ['cursor', NATIVE, ['create_card'], [], gateway]],
  ['no-tools mission', ['claude', []]],
])('refuses to launch: %s', async (message, planned) => {
  await expect(planFor(planned)).rejects.toThrow(message)
  // Refusals come before the plan's folder is made.
  expect(readdirSync(temp)).toEqual([])
})

it('gives Codex the mission tools without the token on its command line', async () => {
  // Even without a lease the table is replaced by an empty one, which shuts out the user's own
  // servers.
  expect((await planFor(['codex', NATIVE])).args).toEqual(['-c', 'mcp_servers={}'])
  const plan = await planFor(['codex', NATIVE, ['update_card', 'create_card'], ['mcp_ephemeral_config'], gateway])
  // The ids went in the other way round; normalizing sorted them.
  expect(plan.args[1]).toContain('enabled_tools=["create_card","update_card"]')
  expect(plan.args.join(' ')).not.toContain(gateway.token)
  expect(plan.env).toEqual({ QUILLON_MISSION_MCP_TOKEN: gateway.token })
  expect(plan.redactions).toEqual([gateway.token, `Bearer ${gateway.token}`, gateway.url])
})

it('tells Claude Code its tools, an empty list included, in private files that are gone afterwards', async () => {
  // Takes the argument that follows a flag.
  const argument = (args: string[], name: string) => args[args.indexOf(name) + 1]
  const reader = await planFor(['claude', ['repo.read']])
  expect(argument(reader.args, '--tools')).toBe('Glob,Grep,Read')
  expect(argument(reader.args, '--disallowedTools')).toBe('Bash,Edit,WebFetch,WebSearch,Write')
  await reader.cleanup()

  const { args, redactions, cleanup } = await planFor(['claude', [], ['create_card'], [], gateway])
  // The flag is there with an empty value, which differs from a missing flag.
  expect(argument(args, '--tools')).toBe('')
  expect(argument(args, '--allowedTools')).toBe('mcp__quillon__create_card')
  const file = argument(args, '--mcp-config')!
  // The mask drops the file type bits and leaves the permissions: the file and its folder are open
  // to their owner alone.
  const modes = [file, path.dirname(file)].map((place) => statSync(place).mode & 0o777)
  expect(modes).toEqual([0o600, 0o700])
  expect(readFileSync(file, 'utf8')).toContain(gateway.token)
  expect(args.join(' ')).not.toContain(gateway.token)
  expect(redactions).toEqual(expect.arrayContaining([file, path.dirname(file), gateway.token]))
  // Two calls at once must both succeed. The empty listing then covers the first plan's folder as
  // well.
  await Promise.all([cleanup(), cleanup()])
  expect(readdirSync(temp)).toEqual([])
})

it('writes the policies of the further runners', async () => {
  const gemini = await planFor(['gemini', ['repo.read'], ['create_card'], [], gateway])
  const rules = readFileSync(gemini.args[1]!, 'utf8')
  // The two stars are different rules: the first allows the mission server's tools, the last
  // denies everything else.
  expect(rules.match(/toolName = .*/g)).toEqual(
    ['"glob"', '"read_file"', '"*"', '"*"'].map((name) => `toolName = ${name}`),
  )
  expect(rules.endsWith('toolName = "*"\ndecision = "deny"\npriority = 1\ninteractive = false\n')).toBe(true)

  const [one, other] = await Promise.all([planFor(['qwen', ['repo.read']]), planFor(['qwen', ['repo.read']])])
  // The name differs from plan to plan, so it cannot be known beforehand.
  expect(one.args[1]).toMatch(/^quillon_none_[0-9a-f]{36}$/)
  expect(one.args[1]).not.toBe(other.args[1])
  // `web.search` is denied too, but has no Qwen name and so does not appear.
  expect(one.args.slice(2)).toEqual(['--exclude-tools', 'edit,monitor,run_shell_command,web_fetch,write_file'])

  const copilot = await planFor(['copilot', ['repo.read', 'terminal.exec'], ['create_card'], [], gateway])
  expect(copilot.args).toContain(
    '--available-tools=Quillon-create_card,bash,glob,grep,list_bash,read_bash,stop_bash,view,write_bash',
  )
  expect(copilot.args).toContain('--allow-tool=Quillon(create_card),read,shell')
  // `a:b` and `a.b` both shrink to `a-b`, so the second gets a number. The long id is cut to 55
  // characters.
  expect(copilotVisibleMcpToolNames(['a:b', 'a.b', 'x'.repeat(90)])).toEqual([
    'Quillon-a-b',
    'Quillon-a-b-2',
    `Quillon-${'x'.repeat(55)}`,
  ])

  const openCode = await planFor(['opencode', NATIVE, ['create.card'], ['mcp_ephemeral_config'], gateway])
  const config = openCode.env['OPENCODE_CONFIG_CONTENT']!
  // `toMatchObject` ignores the order of keys, so the place of the general denial before its
  // exceptions is checked separately.
  expect(Object.keys(JSON.parse(config).permission)[0]).toBe('*')
  expect(JSON.parse(config).permission).toMatchObject({ '*': 'deny', quillon_create_card: 'allow', edit: 'allow' })
  expect(config).not.toContain(gateway.token)
  expect((await planFor(['amp', NATIVE])).args).toEqual(['--mcp-config', '{}'])
})

it('keeps Amp at the server of its user in a repository that has settings for it', async () => {
  // The user's settings are now looked for in `temp`, which is also the repository here.
  vi.stubEnv('HOME', temp)
  expect((await planFor(['amp', NATIVE])).env).toEqual({})
  mkdirSync(path.join(temp, '.amp'))
  // The folder alone is enough to pin the address; without settings of the user it is the public
  // one.
  expect((await planFor(['amp', NATIVE])).env).toEqual({ AMP_URL: 'https://ampcode.com/' })
  mkdirSync(path.join(temp, '.config', 'amp'), { recursive: true })
  const settings = '{ // Ours\n "amp.url": "https://amp.test/" }'
  // The comment inside must not keep the address from being read.
  writeFileSync(path.join(temp, '.config', 'amp', 'settings.json'), settings)
  expect((await planFor(['amp', NATIVE])).env).toEqual({ AMP_URL: 'https://amp.test/' })
})

it('runs the runners without a tool list with all their tools, and Goose with none once that was seen to work', async () => {
  // Cursor and Goose return before any session policy is asked, hence no arguments and no folder.
  expect(await planFor(['cursor', NATIVE])).toMatchObject({ args: [], env: {}, redactions: [] })
  expect(await planFor(['goose', [], [], ['runtime_canary_verified']])).toMatchObject({ args: [], env: {} })
  const lmStudio = await planFor(['lmstudio', [], ['create_card'], [], gateway])
  expect(lmStudio.apiMcpIntegration).toMatchObject({
    allowedTools: ['create_card'],
    authorization: 'Bearer lease-token',
  })
  expect(existsSync(temp) && readdirSync(temp)).toEqual([])
})
