import path from 'node:path'
import type { Computer } from './computer.ts'
import { outputLines, pathVariable } from './find-command.ts'

const { dirname, isAbsolute, join, relative, resolve } = path.win32
const MAX_LAUNCHER_CHARS = 64 * 1024
/** The last line that package managers write: the entry script in the launcher's own folder, with all arguments. */
const ENTRY_SCRIPT = /["']%~?dp0%?[\\/]([^"'\r\n%]+\.(?:c|m)?js)["']\s+%\*/gi

export const isWindowsBatchLauncher = (file: string, platform: NodeJS.Platform = process.platform) =>
  platform === 'win32' && /\.(cmd|bat)$/i.test(file)

/**
 * A package manager's `.cmd` would need a command shell, which reads arguments as commands. It is never run: when it does
 * nothing but start Node on a script of its own folder, that is done directly instead.
 */
export async function resolveWindowsNpmShim(launcher: string, computer: Computer) {
  if (computer.platform !== 'win32' || !/\.cmd$/i.test(launcher)) return undefined
  const text = await computer.readText(launcher)
  if (!text || text.length > MAX_LAUNCHER_CHARS) return undefined
  const script = [...text.matchAll(ENTRY_SCRIPT)].at(-1)?.[1]?.trim()
  if (!script || script.includes('\0')) return undefined

  const folder = await computer.realPath(dirname(launcher))
  const entry = await computer.realPath(resolve(dirname(launcher), script.replaceAll('/', '\\')))
  if (!folder || !entry || !isInside(folder, entry) || !(await computer.isFile(entry))) return undefined
  const executablePath = await resolveNativeWindowsNode(dirname(launcher), computer)
  return executablePath && { executablePath, argsPrefix: [entry] }
}

function isInside(folder: string, file: string) {
  const way = relative(folder, file)
  return way !== '' && !way.startsWith('..') && !isAbsolute(way)
}

async function resolveNativeWindowsNode(folder: string, computer: Computer): Promise<string | undefined> {
  const beside = await verifyNativeWindowsExecutable(join(folder, 'node.exe'), computer)
  if (beside) return beside
  for (const line of await outputLines('where.exe', ['node.exe'], 2_000, computer))
    // What the system itself would start decides, also when it turns out to be unfit.
    if (/^[a-z]:[\\/].*\.exe$/i.test(line) && (await computer.exists(line)))
      return verifyNativeWindowsExecutable(line, computer)

  const programs = computer.env['ProgramFiles'] || computer.env['PROGRAMFILES']
  const folders = [...pathVariable(computer), ...(programs ? [join(programs, 'nodejs')] : [])]
  for (const place of folders) {
    const found = await verifyNativeWindowsExecutable(join(place, 'node.exe'), computer)
    if (found) return found
  }
  return undefined
}

async function verifyNativeWindowsExecutable(file: string, computer: Computer) {
  const real = await computer.realPath(file)
  return real && /\.exe$/i.test(real) && (await computer.isFile(real)) ? real : undefined
}
