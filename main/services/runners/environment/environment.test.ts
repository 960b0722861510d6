/*
 * Checks the homes and variables that runners are given, against real files in a temporary folder.
 * Each test starts with a fresh `root` holding an empty `temp`: the user's files are set up beside
 * `temp`, and mission homes are created inside it. An empty `temp` at the end therefore shows that
 * nothing was left behind. Some tests behave differently when run as root, since ownership and
 * permissions mean something else there.
 */
import {
  chmodSync,
  chownSync,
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
import { afterEach, beforeEach, expect, it } from 'vitest'
import { createCodexMissionHome } from './codex-home.ts'
import { createCopilotMissionHome } from './copilot-home.ts'
import { createCursorMissionHome } from './cursor-home.ts'
import { buildLocalRunnerEnvironment } from './environment.ts'
import { sweepStaleLocalRunnerArtifacts } from './temporary.ts'

/**
 * Stands in for the user's side of the disk; `temp` below it is passed as the temporary root of
 * the homes.
 */
let root: string
let temp: string
beforeEach(() => {
  root = mkdtempSync(path.join(os.tmpdir(), 'environment-'))
  temp = path.join(root, 'temp')
  mkdirSync(temp)
})
afterEach(() => rmSync(root, { recursive: true, force: true }))

/**
 * Holds secrets of several providers at once, so a test can tell the one that is let through from
 * those held back.
 */
const baseEnv = {
  PATH: '/usr/bin:/opt/bin',
  HOME: '/home/ada',
  LANG: 'fr_FR.UTF-8',
  NO_PROXY: '*',
  AWS_SECRET_ACCESS_KEY: 'aws-secret',
  ANTHROPIC_API_KEY: 'anthropic-key',
  OPENAI_API_KEY: 'openai-key',
  CURSOR_API_KEY: 'cursor-key',
}

// The plan also tries to set `PATH` and `HOME`, which are not among the keys a plan may set, so
// the base values must survive.
it('lets a runner see the system, its own sign-in and the plan, and hides all that tells something', () => {
  const missionEnv = { QUILLON_MISSION_MCP_URL: 'https://cloud.test/mcp', PATH: '/evil', HOME: '/evil' }
  const { env, redactions } = buildLocalRunnerEnvironment({ provider: 'claude', baseEnv, missionEnv })
  const { PATH, HOME, LANG, NO_PROXY, ANTHROPIC_API_KEY } = baseEnv
  const { QUILLON_MISSION_MCP_URL } = missionEnv
  expect(env).toEqual({ PATH, HOME, LANG, NO_PROXY, ANTHROPIC_API_KEY, QUILLON_MISSION_MCP_URL })
  // Longest first: 22, 17, 13 and 9 characters. `LANG` tells nothing, and the single `*` of
  // `NO_PROXY` is below the minimum of 4.
  expect(redactions).toEqual([QUILLON_MISSION_MCP_URL, PATH, ANTHROPIC_API_KEY, HOME])
})

it('keeps the real home from runners that have one of their own', () => {
  const homeOf = (provider: 'codex' | 'cursor', homeDir?: string) =>
    buildLocalRunnerEnvironment({ provider, baseEnv, homeDir }).env['HOME']
  // Codex loses the real home even when no other is passed; Cursor loses it only in exchange for
  // one.
  expect(homeOf('codex')).toBeUndefined()
  expect(homeOf('cursor')).toBe('/home/ada')
  expect(homeOf('cursor', '/tmp/own')).toBe('/tmp/own')
})

/**
 * Masks off the file type, leaving the permission bits.
 */
const modeOf = (file: string) => statSync(file).mode & 0o777

function codexUser(auth?: object) {
  const source = path.join(root, 'codex')
  // Recursive, because one test calls this twice and the folder then already exists.
  mkdirSync(source, { recursive: true })
  writeFileSync(path.join(source, 'config.toml'), 'secret = true')
  if (auth) writeFileSync(path.join(source, 'auth.json'), JSON.stringify(auth))
  return { CODEX_HOME: source }
}
const signIn = (token: string, account_id = 'ada') => ({ tokens: { access_token: token, account_id } })

it('gives Codex nothing but its sign-in, which it may be given a key instead of', async () => {
  await expect(createCodexMissionHome(codexUser(), temp)).rejects.toThrow('Codex authentication is unavailable')
  // The refusal comes before any folder is made.
  expect(readdirSync(temp)).toEqual([])
  const home = await createCodexMissionHome({ ...codexUser(), OPENAI_API_KEY: 'key' }, temp)
  const auth = path.join(home.homeDir, 'auth.json')
  expect(readdirSync(home.homeDir)).toEqual(['auth.json', 'config.toml'])
  expect(JSON.parse(readFileSync(auth, 'utf8'))).toEqual({ OPENAI_API_KEY: 'key' })
  expect([modeOf(home.homeDir), modeOf(auth)]).toEqual([0o700, 0o600])
  // Both calls must resolve, though the folder can be removed only once.
  await Promise.all([home.cleanup(), home.cleanup()])
  expect(existsSync(home.homeDir)).toBe(false)
})

// The columns are the mission's file after the run, the user's file at that moment, and what the
// user's file must hold after cleanup. In the second row the user's file no longer matches what
// was read at the start, so it stays; in the third the account differs; in the fourth only the
// tokens cross over, not the added key.
it.each([
  ['keeps a sign-in that the run renewed', signIn('new'), signIn('old'), signIn('new')],
  ['prefers what the user did meanwhile', signIn('new'), signIn('newest'), signIn('newest')],
  ["takes over nobody else's sign-in", signIn('new', 'mallory'), signIn('old'), signIn('old')],
  ['takes over nothing but the renewal', { ...signIn('new'), OPENAI_API_KEY: 'theirs' }, signIn('old'), signIn('new')],
])('%s', async (_, afterRun, meanwhile, kept) => {
  const env = codexUser(signIn('old'))
  const auth = path.join(env.CODEX_HOME, 'auth.json')
  const home = await createCodexMissionHome(env, temp)
  writeFileSync(path.join(home.homeDir, 'auth.json'), JSON.stringify(afterRun))
  // Writing `old` again yields the very same text, which counts as unchanged. Both files must be
  // in place before the cleanup, where they are compared.
  writeFileSync(auth, JSON.stringify(meanwhile))
  await home.cleanup()
  // The redactions are fixed when the home is created, so they hold the token from before the run.
  expect(home.redactions).toContain('old')
  expect(JSON.parse(readFileSync(auth, 'utf8'))).toEqual(kept)
})

it("gives Cursor the mission's permissions and the user's sign-in, and macOS the home with the keychain", async () => {
  const homeDir = path.join(root, 'ada')
  const options = { env: {}, homeDir, platform: 'linux' as NodeJS.Platform }
  // The empty `env` keeps the sign-in of whoever runs the tests out of this one.
  await expect(createCursorMissionHome(['repo.read'], options, temp)).rejects.toThrow('Cursor authentication')
  mkdirSync(path.join(homeDir, '.cursor'), { recursive: true })
  const settings = { version: 1, authInfo: { accessToken: 'token', refreshToken: 'renewal' }, mcpServers: { mine: {} } }
  writeFileSync(path.join(homeDir, '.cursor', 'cli-config.json'), JSON.stringify(settings))

  const home = await createCursorMissionHome(['terminal.exec'], options, temp)
  const file = path.join(home.env['CURSOR_CONFIG_DIR']!, 'cli-config.json')
  const written = JSON.parse(readFileSync(file, 'utf8'))
  // The user's `mcpServers` must not be carried over.
  expect(Object.keys(written)).toEqual(['version', 'authInfo', 'approvalMode', 'permissions', 'sandbox'])
  expect(written.permissions.allow).toEqual(['Shell(**)'])
  expect(written.permissions.deny).toContain('Shell(npm install)')
  expect(home.homeDir.startsWith(temp)).toBe(true)
  expect(home.redactions).toEqual(expect.arrayContaining(['token', 'renewal']))
  await home.cleanup()

  const readKeychainToken = async () => 'from the keychain'
  // This config folder does not exist, so the sign-in has to come from the injected keychain
  // reader.
  const onMac = { ...options, configDir: path.join(root, 'none'), platform: 'darwin' as const, readKeychainToken }
  const macHome = await createCursorMissionHome([], onMac, temp)
  expect(macHome.homeDir).toBe(homeDir)
  await macHome.cleanup()
  // The real home outlives the cleanup, and both temporary roots are gone.
  expect([existsSync(homeDir), readdirSync(temp)]).toEqual([true, []])
})

it('removes folders that a run has made read-only, as package managers do', async () => {
  // `mkdtemp` gives access to the owner alone, so the user switched to below could not get in
  // otherwise.
  chmodSync(root, 0o777)
  chmodSync(temp, 0o777)
  // Nothing is read-only to root, as whom the tests may run.
  const user = process.geteuid?.()
  // Switched before the home is created, so that its folders belong to the unprivileged user.
  if (user === 0) process.seteuid?.(65_534)
  try {
    const home = await createCopilotMissionHome(temp)
    const folder = path.join(home.homeDir, 'go', 'pkg')
    mkdirSync(folder, { recursive: true })
    writeFileSync(path.join(folder, 'module.go'), '')
    // Deleting a file needs write permission on its folder, so `module.go` cannot go until that is
    // restored.
    chmodSync(folder, 0o500)
    await home.cleanup()
    expect(readdirSync(temp)).toEqual([])
  } finally {
    // Without this, the removal of `root` and the later tests would run as the other user.
    if (user === 0) process.seteuid?.(0)
  }
})

it('sweeps what crashed runs left a day ago, and nothing else', async () => {
  // Left without cleanup on purpose: its age is near zero, so the sweep must spare it.
  await createCopilotMissionHome(temp)
  const [recent] = readdirSync(temp)
  // `utimesSync` takes seconds, while `Date.now()` counts milliseconds.
  const hoursAgo = (hours: number) => Date.now() / 1000 - hours * 3600
  for (const [name, hours] of [
    ['quillon-local-chat-a', 25],
    ['quillon-runner-b', 23],
    ['somebody-else', 99],
    ['quillon-runner-of-another-user', 99],
  ] as const) {
    mkdirSync(path.join(temp, name, 'inner'), { recursive: true })
    // Only root can give a folder away; for anyone else it stays their own and is swept like the
    // rest.
    if (name.endsWith('user') && process.getuid?.() === 0) chownSync(path.join(temp, name), 65_534, 65_534)
    // Set last, since creating `inner` renews the time of the folder around it.
    utimesSync(path.join(temp, name), hoursAgo(hours), hoursAgo(hours))
  }
  await sweepStaleLocalRunnerArtifacts(temp)
  const others = process.getuid?.() === 0 ? ['quillon-runner-of-another-user'] : []
  // At 25 hours the chat folder is gone, at 23 the runner's stays, and a foreign name stays at any
  // age.
  expect(new Set(readdirSync(temp))).toEqual(new Set([recent, 'quillon-runner-b', 'somebody-else', ...others]))
  // A missing temporary folder must not make the sweep reject.
  await sweepStaleLocalRunnerArtifacts(path.join(temp, 'nowhere'))
})
