import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { thisComputer, type Computer } from './computer.ts'
import { findCommand } from './find-command.ts'
import { sanitizeRuntimeMessage } from './texts.ts'
import { isWindowsBatchLauncher, resolveWindowsLauncherScript } from './windows-launcher.ts'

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
  if (isWindowsBatchLauncher(file, computer.platform)) return resolveWindowsLauncherScript(file, computer)
  return { executablePath: file, argsPrefix: [] }
}

/** Opens a tool's own sign-in, or a model server, which then lives on by itself. */
export async function defaultLocalLoginProcessRunner(file: string, args: string[]): Promise<void> {
  const child = spawn(file, args, { detached: true, stdio: 'ignore', windowsHide: true })
  try {
    await once(child, 'spawn')
  } catch (error) {
    throw new Error(sanitizeRuntimeMessage((error as Error).message))
  }
  child.on('error', () => {})
  child.unref()
}
