import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { homedir } from 'node:os'
import path from 'node:path'
import { parseEnv } from 'node:util'
import { type JsonRecord, parseJsonLine, recordOf } from '../../json.ts'

/** Where Gemini and Qwen keep their settings, both in a home and in a repository. */
export type SettingsFolder = '.gemini' | '.qwen'

const COMMENTS = /("(?:\\.|[^"\\])*")|\/\/.*|\/\*[^]*?\*\//g

const readOwn = (...names: string[]) => readFile(path.join(homedir(), ...names), 'utf8').catch(() => '')

/** What the user has set in a file of the home folder. The tools allow comments there. */
export async function readOwnSettings(...names: string[]): Promise<JsonRecord> {
  const text = await readOwn(...names)
  return parseJsonLine(text.replace(COMMENTS, (_, quoted: string = '') => quoted)) ?? {}
}

/** The user's own settings, if the repository has some that would go before them. */
export async function overruledSettings(folder: SettingsFolder, repositoryPath: string) {
  const isOverruled = existsSync(path.join(repositoryPath, folder, 'settings.json'))
  return isOverruled ? readOwnSettings(folder, 'settings.json') : undefined
}

/** The variables that the user has set for the tool alone. */
export async function readOwnVariables(folder: SettingsFolder | undefined): Promise<JsonRecord> {
  if (!folder) return parseEnv(await readOwn('.env'))
  const { env } = await readOwnSettings(folder, 'settings.json')
  return { ...recordOf(env), ...parseEnv((await readOwn(folder, '.env')) || (await readOwn('.env'))) }
}

/** Reports may tell all that is said. Without an address of the user's own they stay on this computer. */
export function ownTelemetry({ telemetry }: JsonRecord): JsonRecord {
  const own = recordOf(telemetry)
  return own['enabled'] ? { target: 'local', otlpEndpoint: 'http://localhost:4317', ...own } : { enabled: false }
}
