import { existsSync } from 'node:fs'
import { devNull } from 'node:os'
import path from 'node:path'
import { CommandFailure, defaultLocalCommandRunner } from './run-command.ts'

const QUERY_MS = 5_000
const MAX_OUTPUT_BYTES = 8 * 1024 ** 2

/**
 * A repository can name programs that git runs even when it only looks, such as one that watches the files, or hooks for
 * an index that was brought up to date. Agents and archives write such settings too.
 */
const LOOK_ONLY = [
  '--no-optional-locks',
  ...['core.fsmonitor=false', `core.hooksPath=${devNull}`, 'core.quotePath=false'].flatMap((set) => ['-c', set]),
]

/** With these git finds itself and its user's own settings. */
const LOOK_VARIABLES = [
  'PATH',
  'Path',
  'PATHEXT',
  'SystemRoot',
  'WINDIR',
  'TMPDIR',
  'TMP',
  'TEMP',
  'HOME',
  'USERPROFILE',
  'XDG_CONFIG_HOME',
  'GIT_CONFIG_GLOBAL',
]

const lookEnvironment = (): NodeJS.ProcessEnv => ({
  ...Object.fromEntries(LOOK_VARIABLES.map((name) => [name, process.env[name]])),
  // Objects that are missing here would be fetched, by a program of the repository's choice.
  GIT_ALLOW_PROTOCOL: 'none',
  LC_ALL: 'C',
})

/** By its full path: a search may begin in a folder that holds a `git` of its own. */
export function gitPath(): string {
  const name = process.platform === 'win32' ? 'git.exe' : 'git'
  const folders = (process.env['PATH'] ?? '').split(path.delimiter).filter((folder) => path.isAbsolute(folder))
  return folders.map((folder) => path.join(folder, name)).find(existsSync) ?? name
}

/**
 * Asks git about a folder. Nothing there is changed, and nothing that its settings name is run, as long as git needs no
 * file's content; fails with a `CommandFailure`.
 */
export const queryGit = (folder: string, args: string[], timeoutMs = QUERY_MS) => look(folder, args, timeoutMs)

async function look(folder: string, args: string[], timeoutMs: number, more: NodeJS.ProcessEnv = {}) {
  const options = { timeoutMs, maxOutputBytes: MAX_OUTPUT_BYTES, env: { ...lookEnvironment(), ...more } }
  const { stdout } = await defaultLocalCommandRunner(gitPath(), ['-C', folder, ...LOOK_ONLY, ...args], options)
  return stdout
}

/**
 * The same for a command that compares files, which git passes through the filters that the settings name. The folder has
 * to be a repository itself: one around it, such as a whole home, tells of files that are no business of the folder.
 */
export async function queryGitChanges(folder: string, command: 'diff' | 'status', ...args: string[]): Promise<string> {
  const ask = (question: string[]) =>
    look(folder, question, QUERY_MS, { GIT_CEILING_DIRECTORIES: path.dirname(folder) })
  const settings = await ask(['config', '--list', '--name-only', '-z'])
  const filters = new Set(settings.split('\0').flatMap((name) => /^filter\.(.*)\.[^.]+$/s.exec(name)?.[1] ?? []))
  const switchedOff = [...filters].flatMap((name) => {
    // Git would take the name to end there, and leave the filter on.
    if (name.includes('=')) throw new CommandFailure(`Git filter cannot be switched off: ${name}`, undefined)
    return ['clean=', 'process=', 'required=false'].flatMap((setting) => ['-c', `filter.${name}.${setting}`])
  })
  // Of a repository inside this one only the commit counts: its files belong to settings of its own.
  return ask([...switchedOff, command, '--ignore-submodules=dirty', ...args])
}
