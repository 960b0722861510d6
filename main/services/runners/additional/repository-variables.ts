import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import path from 'node:path'
import { type JsonRecord, textOf } from '../../json.ts'
import { thisComputer } from '../../../programs/computer.ts'
import { readOwnVariables } from '../environment/own-settings.ts'
import type { AdditionalRunnerDefinition } from './definitions.ts'

/**
 * The first word of a line in a `.env`, or any quoted word: in settings, comments may stand wherever they like. A word
 * too many does no harm. Blank lines are no part of a match, since a file of nothing else would take minutes.
 */
const NAMES = /^[^\S\r\n\u2028\u2029]*(?:export\s+)?([\w.-]+)(?:\s*=|:\s)|(?<=")[\w.-]+(?=")/gm
/** The name of a server begins with it: all but a plain word could make it another one. */
const REGION = 'GOOGLE_CLOUD_LOCATION'
const PLAIN_REGION = new RegExp(`${REGION}["' :=]+([\\w-]+)`)

const unescaped = (text: string) =>
  text.replace(/\\u([\da-f]{4})/gi, (_, code: string) => String.fromCharCode(Number.parseInt(code, 16)))

/**
 * Variables of a repository could load code into a tool, or lead what it sends, the user's sign-in too, to another
 * server. The tools leave alone what is set already, be it to nothing; the user's own values stay.
 */
export async function overruleRepositoryVariables(
  repositoryPath: string,
  { repositoryGuard }: AdditionalRunnerDefinition,
): Promise<Record<string, string>> {
  if (typeof repositoryGuard === 'string' || !repositoryGuard.variables) return {}
  const { folder, files, names: allowed } = repositoryGuard.variables
  const read = async (name: string) => {
    const file = path.join(repositoryPath, name)
    // A link of the repository may lead to a device, which never ends.
    return (await thisComputer.isFile(file)) ? readFile(file, 'utf8').catch(() => '') : ''
  }
  const texts = (await Promise.all(files.map(read))).map(unescaped)
  const found = texts.flatMap((text) => [...text.matchAll(NAMES)].map(([word, name = word]) => name))
  const refused = found.filter((name) => name === REGION || !allowed.test(name))
  if (!refused.length) return {}
  const region = PLAIN_REGION.exec(texts.join('\n'))?.[1]
  const own: JsonRecord = { ...(await readOwnVariables(folder)), ...(region && { [REGION]: region }) }
  return Object.fromEntries(refused.map((name) => [name, textOf(own[name])]))
}

/** Fails where the tool would begin with what a repository tells it to run, or to send elsewhere. */
export async function refuseRepositoryFiles(
  repositoryPath: string,
  { repositoryGuard }: AdditionalRunnerDefinition,
  label: string,
) {
  const refused = typeof repositoryGuard === 'string' ? undefined : repositoryGuard.refused
  for (const [name, orders] of Object.entries(refused ?? {})) {
    const file = path.join(repositoryPath, name)
    const isFile = await thisComputer.isFile(file)
    // A folder in the place of a file says nothing: many have their Python in `.env`.
    const isRefused = existsSync(file) && orders.test(isFile ? unescaped(await readFile(file, 'utf8')) : '')
    if (isRefused)
      throw new Error(
        `${label} would follow "${name}" of this repository, which may run commands or send your key elsewhere. Take that out, or choose another coding app.`,
      )
  }
}
