import path from 'node:path'
import { thisComputer, type Computer } from '../commands/computer.ts'

const USABLE_MEMBERS = ['accessToken', 'refreshToken', 'authToken', 'token', 'apiKey']

/** The sign-in of the user's own Cursor, as far as a run without a screen can use it. */
export interface CursorLocalAuth {
  hasCliConfigAuthInfo: boolean
  hasUsableFileToken: boolean
  /** At most one variable that passes the sign-in on. */
  authEnv: { CURSOR_API_KEY?: string; CURSOR_AUTH_TOKEN?: string }
  source: 'env' | 'cli-config' | 'keychain' | 'none'
}

type CursorComputer = Pick<Computer, 'platform' | 'env' | 'homeDir' | 'readText' | 'run'>

/** The user's own Cursor folder. */
export const cursorFolder = ({ env, homeDir }: Pick<Computer, 'env' | 'homeDir'>) =>
  env['CURSOR_CONFIG_DIR'] || path.join(env['HOME'] || homeDir, '.cursor')

/** Looks for a sign-in in the environment, in the tool's own file, and on macOS in the keychain. */
export async function resolveCursorAuthEnv(computer: CursorComputer = thisComputer): Promise<CursorLocalAuth> {
  const { env, platform } = computer
  const none = { hasCliConfigAuthInfo: false, hasUsableFileToken: false }
  const apiKey = env['CURSOR_API_KEY']?.trim()
  if (apiKey) return { ...none, authEnv: { CURSOR_API_KEY: apiKey }, source: 'env' }
  const token = env['CURSOR_AUTH_TOKEN']?.trim()
  if (token) return { ...none, authEnv: { CURSOR_AUTH_TOKEN: token }, source: 'env' }

  const { authInfo } = await readCursorConfig(computer)
  const hasCliConfigAuthInfo = hasCursorAuthInfoMetadata(authInfo)
  if (hasUsableCursorAuthInfo(authInfo)) {
    const fileToken = textOf(authInfo['accessToken']) || textOf(authInfo['authToken'])
    const found = { hasCliConfigAuthInfo, hasUsableFileToken: true }
    if (!fileToken) return { ...found, authEnv: {}, source: 'none' }
    return { ...found, authEnv: { CURSOR_AUTH_TOKEN: fileToken }, source: 'cli-config' }
  }
  const keychainToken = platform === 'darwin' && (await readCursorAccessTokenFromKeychain(computer))
  if (!keychainToken) return { ...none, hasCliConfigAuthInfo, authEnv: {}, source: 'none' }
  return { ...none, hasCliConfigAuthInfo, authEnv: { CURSOR_AUTH_TOKEN: keychainToken }, source: 'keychain' }
}

/** What the tool's own settings file says; empty when there is none that can be read. */
export async function readCursorConfig(computer: CursorComputer): Promise<{ version?: unknown; authInfo?: unknown }> {
  try {
    const config: unknown = JSON.parse((await computer.readText(path.join(cursorFolder(computer), 'cli-config.json')))!)
    return isRecord(config) ? config : {}
  } catch {
    return {}
  }
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

export const hasUsableCursorAuthInfo = (authInfo: unknown): authInfo is Record<string, unknown> =>
  isRecord(authInfo) && USABLE_MEMBERS.some((name) => textOf(authInfo[name]))

export const hasCursorAuthInfoMetadata = (authInfo: unknown) => isRecord(authInfo) && Object.keys(authInfo).length > 0

async function readCursorAccessTokenFromKeychain({ run }: CursorComputer): Promise<string | undefined> {
  const args = ['find-generic-password', '-s', 'cursor-access-token', '-a', 'cursor-user', '-w']
  const output = await run('security', args, { timeoutMs: 4_000, maxOutputBytes: 64 * 1024 }).catch(() => undefined)
  return output?.stdout.trim() || undefined
}
