import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { homedir } from 'node:os'
import path from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { thisComputer, type Computer } from './computer.ts'
import { completeSearchPath, findCommand } from './find-command.ts'
import { sanitizeRuntimeMessage } from './texts.ts'
import { isWindowsBatchLauncher, resolveWindowsNpmShim } from './windows-launcher.ts'

/** Some of these tools take seconds to say anything. */
const GIVES_UP_MS = 3_000

/** One way to find a tool. */
export interface LocalCommandCandidate {
  command: string
  /** Always precede the tool's own arguments. */
  argsPrefix?: string[]
  /** Where this tool is often installed. */
  knownPaths?: string[]
}

export interface ResolvedLocalCommand {
  command: string
  executablePath: string
  argsPrefix: string[]
}

/** Finds the first of the candidates that can be started without a command shell. */
export async function resolveLocalCommand(
  candidates: LocalCommandCandidate[],
  computer: Computer = thisComputer,
): Promise<ResolvedLocalCommand | undefined> {
  for (const { command, argsPrefix = [], knownPaths = [] } of candidates) {
    const executablePath = await findCommand(command, knownPaths, computer)
    const direct = executablePath && (await resolveDirectStart(executablePath, computer))
    if (direct) return { ...direct, command, argsPrefix: [...direct.argsPrefix, ...argsPrefix] }
  }
  return undefined
}

/** How a file starts without a command shell; nothing when it cannot. */
export async function resolveDirectStart(file: string, computer: Computer) {
  if (isWindowsBatchLauncher(file, computer.platform)) return resolveWindowsNpmShim(file, computer)
  await completeSearchPath(computer)
  return { executablePath: file, argsPrefix: [] }
}

/**
 * Opens a tool's own sign-in, or a model server, which then lives on by itself. One that gives up at once, most often for
 * want of a terminal, was not opened.
 */
export async function defaultLocalLoginProcessRunner(file: string, args: string[]): Promise<void> {
  const child = spawn(file, args, { cwd: homedir(), detached: true, stdio: 'ignore', windowsHide: true })
  try {
    await once(child, 'spawn')
  } catch (error) {
    throw new Error(sanitizeRuntimeMessage((error as Error).message))
  }
  child.on('error', () => {})
  child.unref()
  const isOpen = sleep(GIVES_UP_MS, [0])
  const [code] = (await Promise.race([once(child, 'exit'), isOpen])) as [number | null]
  if (code === 0) return
  const command = [path.parse(file).name, ...args].join(' ')
  throw new Error(sanitizeRuntimeMessage(`“${command}” ended at once. Run it in a terminal instead.`))
}
