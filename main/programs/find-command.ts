import path from 'node:path'
import type { Computer } from './computer.ts'
import { compareVersionLikeDesc } from './texts.ts'

const LOCATOR_TIMEOUT_MS = 2_000
const LOGIN_SHELL_TIMEOUT_MS = 3_000
const LOGIN_PATH_MS = 60_000

/** Path rules of the computer that is searched, which in tests need not be this one. */
export const pathsOf = ({ platform }: Computer) => (platform === 'win32' ? path.win32 : path.posix)

/**
 * Finds a command on this computer: by Windows' own look-up, on the search path, in the user's login shell, in the
 * places given, and where package managers install.
 */
export async function findCommand(command: string, knownPaths: string[], computer: Computer) {
  return (
    (await findWithLocator(command, computer)) ??
    (await firstFile(pathVariable(computer), command, computer)) ??
    (await findWithLoginShell(command, computer)) ??
    (await firstExecutable(knownPaths, computer)) ??
    (await firstExecutable(await genericKnownCommandPaths(command, computer), computer))
  )
}

/** Windows also lists a script without an extension, which it cannot start. */
export const commandNames = (command: string, { platform }: Computer) =>
  platform === 'win32' ? [`${command}.exe`, `${command}.cmd`] : [command]

/** The folders of the search path, but for those that depend on where the program was started. */
export const pathVariable = (computer: Computer) =>
  (computer.env['PATH'] ?? computer.env['Path'] ?? '')
    .split(computer.platform === 'win32' ? ';' : ':')
    .filter(pathsOf(computer).isAbsolute)

export async function firstExecutable(files: string[], computer: Computer): Promise<string | undefined> {
  for (const file of files) if (await computer.isExecutable(file)) return file
  return undefined
}

const firstFile = (folders: string[], command: string, computer: Computer) =>
  firstExecutable(inFolders(folders, command, computer), computer)

const inFolders = (folders: string[], command: string, computer: Computer) =>
  folders.flatMap((folder) => commandNames(command, computer).map((name) => pathsOf(computer).join(folder, name)))

/** Elsewhere, `which` tells what the search path does. To start one for each tool holds the page's calls up at the start. */
async function findWithLocator(command: string, computer: Computer) {
  if (computer.platform !== 'win32') return undefined
  const found = await outputLines('where.exe', [command], LOCATOR_TIMEOUT_MS, computer)
  return ['.exe', '.cmd'].map((ending) => found.find((line) => line.toLowerCase().endsWith(ending))).find(Boolean)
}

const loginPaths = new WeakMap<Computer, { at: number; folders: Promise<string[]> }>()

async function findWithLoginShell(command: string, computer: Computer) {
  return computer.platform === 'win32' ? undefined : firstFile(await loginPath(computer), command, computer)
}

/** The start-up files of a shell can cost seconds: they are run once for all the commands of one search. */
function loginPath(computer: Computer): Promise<string[]> {
  let known = loginPaths.get(computer)
  if (!known || Date.now() - known.at > LOGIN_PATH_MS) {
    known = { at: Date.now(), folders: readLoginPath(computer) }
    loginPaths.set(computer, known)
  }
  return known.folders
}

/**
 * A program that is started from the desktop knows the system's own folders alone. Many tools are scripts for Node, and all
 * of them call what people have installed: from then on both are found as in the user's own terminal.
 */
export async function completeSearchPath(computer: Computer) {
  if (computer.platform === 'win32') return
  const folders = await loginPath(computer)
  const known = pathVariable(computer)
  if (folders.every((folder) => known.includes(folder))) return
  // What somebody has added for this start alone goes first, as it did before.
  const added = known.filter((folder) => !folders.includes(folder))
  computer.env['PATH'] = [...new Set([...added, ...folders])].join(':')
}

/** The start-up files may print a greeting, so only the last line counts. */
async function readLoginPath(computer: Computer): Promise<string[]> {
  const { platform, env } = computer
  const shell = env['SHELL']?.trim() || (platform === 'darwin' ? '/bin/zsh' : '/bin/bash')
  const lines = await outputLines(shell, ['-lic', `printf '\\n%s\\n' "$PATH"`], LOGIN_SHELL_TIMEOUT_MS, computer)
  return (lines.at(-1) ?? '').split(':').filter(path.posix.isAbsolute)
}

export async function outputLines(file: string, args: string[], timeoutMs: number, { run, env }: Computer) {
  const output = await run(file, args, { timeoutMs, env }).catch(() => undefined)
  const lines = output?.stdout.split('\n').map((line) => line.trim())
  return lines?.filter(Boolean) ?? []
}

async function genericKnownCommandPaths(command: string, computer: Computer): Promise<string[]> {
  const { platform, env, homeDir, list } = computer
  const { join } = pathsOf(computer)
  const home = (...names: string[]) => join(homeDir, ...names)
  if (platform === 'win32') {
    const roaming = env['APPDATA'] || home('AppData', 'Roaming')
    const local = env['LOCALAPPDATA'] || home('AppData', 'Local')
    const own = [home('.local', 'bin'), home('.cargo', 'bin'), home('.deno', 'bin')]
    const programs = [join(local, 'Programs'), join(local, 'Microsoft', 'WindowsApps')]
    return inFolders([join(roaming, 'npm'), ...own, ...programs], command, computer)
  }
  const system = ['/opt/homebrew/bin', '/usr/local/bin', '/usr/bin', '/bin']
  const own = [
    '.local/bin',
    '.npm-global/bin',
    '.bun/bin',
    '.volta/bin',
    '.cargo/bin',
    '.deno/bin',
    '.local/share/pnpm',
  ]
  const nvm = home('.nvm/versions/node')
  const nodeVersions = (await list(nvm)).sort(compareVersionLikeDesc)
  const pythonTools = await Promise.all(
    [home('.local/pipx/venvs'), home('.local/share/uv/tools')].map(async (folder) =>
      (await list(folder)).map((name) => join(folder, name, 'bin', command)),
    ),
  )
  return [
    ...[...system, ...own.map((folder) => home(folder))].map((folder) => join(folder, command)),
    ...nodeVersions.map((version) => join(nvm, version, 'bin', command)),
    ...pythonTools.flat(),
  ]
}
