import { readFile } from 'node:fs/promises'
import path from 'node:path'
import type { AdditionalRunnerDefinition } from './definitions.ts'

/**
 * The first word of a line in a `.env`, or any quoted word: in settings, comments may stand wherever they like. A word
 * too many does no harm. Blank lines are no part of a match, since a file of nothing else would take minutes.
 */
const NAMES = /^[^\S\r\n\u2028\u2029]*(?:export\s+)?([\w.-]+)(?:\s*=|:\s)|(?<=")[\w.-]+(?=")/gm

const unescaped = (text: string) =>
  text.replace(/\\u([\da-f]{4})/gi, (_, code: string) => String.fromCharCode(Number.parseInt(code, 16)))

/**
 * Variables of a repository could load code into a tool, or lead what it sends, the user's sign-in too, to another
 * server. The tools leave alone what is set already, be it to nothing.
 */
export async function blankRepositoryVariables(
  repositoryPath: string,
  { repositoryVariables }: AdditionalRunnerDefinition,
): Promise<Record<string, string>> {
  if (!repositoryVariables) return {}
  const { files, names: allowed } = repositoryVariables
  const read = (file: string) => readFile(path.join(repositoryPath, file), 'utf8').catch(() => '')
  const texts = await Promise.all(files.map(read))
  const found = texts.flatMap((text) => [...unescaped(text).matchAll(NAMES)].map(([word, name = word]) => name))
  return Object.fromEntries(found.filter((name) => !allowed.test(name)).map((name) => [name, '']))
}
