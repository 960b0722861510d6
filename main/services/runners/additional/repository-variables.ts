import { readFile } from 'node:fs/promises'
import path from 'node:path'
import type { AdditionalRunnerDefinition } from './definitions.ts'

/**
 * Variables of a repository could load code into a tool, or lead what it sends, the user's sign-in too, to another
 * server. The tools leave alone what is set already, be it to nothing.
 */
export async function blankRepositoryVariables(
  repositoryPath: string,
  { repositoryVariables }: AdditionalRunnerDefinition,
): Promise<Record<string, string>> {
  if (!repositoryVariables) return {}
  const { folder, names: allowed } = repositoryVariables
  const files = [path.join(repositoryPath, folder, '.env'), path.join(repositoryPath, '.env')]
  const texts = await Promise.all(files.map((file) => readFile(file, 'utf8').catch(() => '')))
  const named = texts.flatMap((text) => [...text.matchAll(/^\s*(?:export\s+)?([\w.-]+)(?:\s*=|:\s)/gm)])
  return Object.fromEntries(named.flatMap(([, name]) => (allowed.test(name!) ? [] : [[name, '']])))
}
