/*
 * Prepares a disposable set of folders for one Cursor run and writes the configuration that limits
 * what the agent may do. The sign-in is resolved first, from the environment, the keychain or the
 * user's settings, and only then is anything created on disk. Where the sign-in was found decides
 * whether the run gets a home of its own or, on macOS, the user's real one. The returned object
 * carries the variables, the values to redact and a cleanup that removes the temporary root alone.
 */
import { mkdtemp } from 'node:fs/promises'
import { homedir, tmpdir } from 'node:os'
import path from 'node:path'
import {
  cursorCredentials,
  hasCursorAuthInfoMetadata,
  readCursorSettings,
  resolveCursorAuthEnv,
  type CursorAuthOptions,
} from '../cursor/sign-in.ts'
import {
  homeVariables,
  mkdirSecure,
  once,
  removeRunnerTree,
  writeSecureJson,
  type RunnerMissionHome,
} from './temporary.ts'

/** The right to a terminal never covers a change of the project's packages. */
const DEPENDENCY_COMMANDS = [
  'npm install',
  'npm i',
  'npm ci',
  'npm update',
  'npm uninstall',
  'pnpm install',
  'pnpm add',
  'pnpm update',
  'pnpm remove',
  'pnpm dlx',
  'pnpm exec playwright install',
  'npx playwright install',
  'yarn install',
  'yarn add',
  'yarn up',
  'yarn remove',
  'yarn dlx',
  'bun install',
  'bun add',
  'bun update',
  'bun remove',
  'bunx',
]

/**
 * Turns the mission's tool ids into Cursor's rules. `['repo.read']` gives `Read(**)` and an empty
 * deny list; adding `terminal.exec` adds `Shell(**)` together with all the denials.
 */
export function cursorMissionPermissions(nativeToolIds: readonly string[]) {
  const mayRun = nativeToolIds.includes('terminal.exec')
  const allow = [
    nativeToolIds.includes('repo.read') && 'Read(**)',
    nativeToolIds.includes('repo.write') && 'Write(**)',
    mayRun && 'Shell(**)',
  ]
  // A tool that was not granted left `false` in the list, which must not reach the configuration
  // file.
  return {
    allow: allow.filter((rule) => rule !== false),
    deny: mayRun ? DEPENDENCY_COMMANDS.map((command) => `Shell(${command})`) : [],
  }
}

/** A home with the mission's own permissions, and of the user's Cursor nothing but the sign-in. */
export async function createCursorMissionHome(
  nativeToolIds: readonly string[],
  options: CursorAuthOptions = {},
  tempRoot = tmpdir(),
): Promise<RunnerMissionHome> {
  const { env = process.env, platform = process.platform } = options
  // An empty `HOME` counts as unset, while an explicit option wins even when empty.
  const userHome = options.homeDir ?? (env['HOME'] || homedir())
  const userConfig = options.configDir ?? (env['CURSOR_CONFIG_DIR'] || path.join(userHome, '.cursor'))
  const auth = await resolveCursorAuthEnv({ ...options, homeDir: userHome, configDir: userConfig })
  const { version, authInfo } = await readCursorSettings(userConfig)
  const credentials = cursorCredentials(authInfo)
  // The settings then hold only metadata about the account, with the secret in the keychain; the
  // metadata has to be copied for the run to use it.
  const isInKeychain = platform === 'darwin' && auth.source === 'keychain' && hasCursorAuthInfoMetadata(authInfo)
  const isReusable = credentials.length > 0 || isInKeychain
  // Refusing before `mkdtemp` means that a failed sign-in leaves no folder behind.
  if (!isReusable && auth.source === 'none')
    throw new Error('Cursor authentication is unavailable for an isolated local mission.')

  const root = await mkdtemp(path.join(tempRoot, 'quillon-cursor-home-'))
  const folder = (name: string) => path.join(root, name)
  const [config, data, cache] = [folder('config'), folder('data'), folder('cache')]
  // Cursor finds its sign-in in the macOS keychain only through the user's real home.
  const usesRealHome = platform === 'darwin' && auth.source !== 'env'
  // With the real home in use, `homeDir` lies outside `root`: it is neither created below nor
  // removed by the cleanup.
  const homeDir = usesRealHome ? userHome : folder('home')
  try {
    // The folders must exist before the configuration is written into one of them.
    await Promise.all([config, data, cache, ...(usesRealHome ? [] : [homeDir])].map(mkdirSecure))
    await writeSecureJson(config, 'cli-config.json', {
      ...(isReusable && { version, authInfo }),
      approvalMode: 'allowlist',
      permissions: cursorMissionPermissions(nativeToolIds),
      sandbox: { mode: 'enabled', networkAccess: 'user_config_only', networkAllowlist: [] },
    })
  } catch (error) {
    // The caller gets no cleanup function when this throws, so the half-made root has to go here.
    await removeRunnerTree(root)
    throw error
  }
  // Both configuration files, the user's and the mission's, are listed only to be redacted.
  const files = [userConfig, config].map((place) => path.join(place, 'cli-config.json'))
  return {
    homeDir,
    env: {
      CURSOR_CONFIG_DIR: config,
      CURSOR_DATA_DIR: data,
      XDG_CONFIG_HOME: config,
      XDG_DATA_HOME: data,
      XDG_CACHE_HOME: cache,
      NODE_COMPILE_CACHE: cache,
      ...auth.authEnv,
      ...homeVariables(homeDir, platform),
    },
    redactions: [
      root,
      homeDir,
      config,
      data,
      cache,
      userConfig,
      ...files,
      ...credentials,
      ...Object.values(auth.authEnv),
    ],
    cleanup: once(() => removeRunnerTree(root)),
  }
}
