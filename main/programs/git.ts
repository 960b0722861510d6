import { existsSync } from 'node:fs'
import path from 'node:path'
import { defaultLocalCommandRunner } from './run-command.ts'

const QUERY_MS = 5_000
const MAX_OUTPUT_BYTES = 8 * 1024 ** 2

/** A repository may name a program that watches its files; looking at it must not start that. */
const LOOK_ONLY = ['--no-optional-locks', '-c', 'core.fsmonitor=false', '-c', 'core.quotePath=false']

/** By its full path: a search may begin in a folder that holds a `git` of its own. */
export function gitPath(): string {
  const name = process.platform === 'win32' ? 'git.exe' : 'git'
  const folders = (process.env['PATH'] ?? '').split(path.delimiter).filter((folder) => path.isAbsolute(folder))
  return folders.map((folder) => path.join(folder, name)).find(existsSync) ?? name
}

/** Asks git about a folder without changing anything there; fails with a `CommandFailure`. */
export async function queryGit(folder: string, ...args: string[]): Promise<string> {
  const options = { timeoutMs: QUERY_MS, maxOutputBytes: MAX_OUTPUT_BYTES }
  const { stdout } = await defaultLocalCommandRunner(gitPath(), ['-C', folder, ...LOOK_ONLY, ...args], options)
  return stdout
}
