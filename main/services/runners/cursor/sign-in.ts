/** The sign-in that the user's own Cursor agent has on this computer. Nothing of it is kept or written here. */
import { readFile } from 'node:fs/promises'
import os from 'node:os'
import path from 'node:path'
import { defaultLocalCommandRunner } from '../../../programs/run-command.ts'
import { isRecord, type JsonRecord, parseJsonLine, recordOf, textOf } from '../../json.ts'

const KEYCHAIN_ITEM = ['find-generic-password', '-s', 'cursor-access-token', '-a', 'cursor-user', '-w']
const CREDENTIAL_FIELDS = ['accessToken', 'refreshToken', 'authToken', 'token', 'apiKey']

export interface CursorLocalAuth {
  /** The tool's configuration file names an account, with or without a credential. */
  hasCliConfigAuthInfo: boolean
  hasUsableFileToken: boolean
  /** At most one variable that signs the tool in. */
  authEnv: Record<string, string>
  source: 'env' | 'cli-config' | 'keychain' | 'none'
}

export interface CursorAuthOptions {
  env?: NodeJS.ProcessEnv
  homeDir?: string
  configDir?: string
  platform?: NodeJS.Platform
  readKeychainToken?: () => Promise<string | undefined>
}

const fieldOf = (authInfo: unknown, name: string) => textOf(recordOf(authInfo)[name]).trim()

export const cursorCredentials = (authInfo: unknown): string[] =>
  CREDENTIAL_FIELDS.map((name) => fieldOf(authInfo, name)).filter(Boolean)

export const hasUsableCursorAuthInfo = (authInfo: unknown) => cursorCredentials(authInfo).length > 0

export const hasCursorAuthInfoMetadata = (authInfo: unknown) => isRecord(authInfo) && Object.keys(authInfo).length > 0

export async function readCursorAccessTokenFromKeychain(): Promise<string | undefined> {
  const limits = { timeoutMs: 4_000, maxOutputBytes: 64 * 1024 }
  const output = await defaultLocalCommandRunner('security', KEYCHAIN_ITEM, limits).catch(() => undefined)
  return output?.stdout.trim() || undefined
}

/** The agent's own settings; empty when there are none that can be read. */
export async function readCursorSettings(configDir: string): Promise<JsonRecord> {
  const text = await readFile(path.join(configDir, 'cli-config.json'), 'utf8').catch(() => '')
  return parseJsonLine(text) ?? {}
}

/** The first sign-in found in the environment, the tool's configuration file and, on macOS, the keychain. */
export async function resolveCursorAuthEnv(options: CursorAuthOptions = {}): Promise<CursorLocalAuth> {
  const { env = process.env, platform = process.platform } = options
  const { readKeychainToken = readCursorAccessTokenFromKeychain } = options
  for (const name of ['CURSOR_API_KEY', 'CURSOR_AUTH_TOKEN']) {
    const value = env[name]?.trim()
    if (value)
      return { hasCliConfigAuthInfo: false, hasUsableFileToken: false, authEnv: { [name]: value }, source: 'env' }
  }

  const homeDir = options.homeDir ?? (env['HOME'] || os.homedir())
  const { authInfo } = await readCursorSettings(options.configDir ?? path.join(homeDir, '.cursor'))
  const file = {
    hasCliConfigAuthInfo: hasCursorAuthInfoMetadata(authInfo),
    hasUsableFileToken: hasUsableCursorAuthInfo(authInfo),
  }
  if (file.hasUsableFileToken) {
    // The other credentials stay in the file, for the tool to read.
    const token = fieldOf(authInfo, 'accessToken') || fieldOf(authInfo, 'authToken')
    return token
      ? { ...file, authEnv: { CURSOR_AUTH_TOKEN: token }, source: 'cli-config' }
      : { ...file, authEnv: {}, source: 'none' }
  }
  const token = platform === 'darwin' ? await readKeychainToken() : undefined
  return token
    ? { ...file, authEnv: { CURSOR_AUTH_TOKEN: token }, source: 'keychain' }
    : { ...file, authEnv: {}, source: 'none' }
}
