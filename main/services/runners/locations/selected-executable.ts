/*
 * Decides whether the file that a user picked can serve as a runner, and gives either its path or
 * one reason for refusing it. Existence is checked first, then a macOS application is searched for
 * its tool, and anything else must be an executable file.
 */
import type { RunnerSelectionRefusal } from '../../../../shared/bridge/localRunners.ts'
import { thisComputer, type Computer } from '../../../programs/computer.ts'
import { cliCandidatesInsideAppBundle } from './app-bundle.ts'
import { LOCATABLE_RUNNER_COMMANDS, type LocatableRunnerProvider } from './runner-commands.ts'

export type RunnerSelectionResult = { ok: true; executablePath: string } | { ok: false; reason: RunnerSelectionRefusal }

/** Judges the file that the user chose for a runner; a macOS application is searched for the tool that it carries. */
export async function resolveSelectedRunnerExecutable(
  provider: LocatableRunnerProvider,
  selected: string,
  computer: Computer = thisComputer,
): Promise<RunnerSelectionResult> {
  const refuse = (reason: RunnerSelectionRefusal) => ({ ok: false, reason }) as const
  // On Windows the ending decides, in any letter case, so `Codex.EXE` passes; elsewhere the
  // computer is asked.
  const isExecutable = (file: string) =>
    computer.platform === 'win32' ? /\.(exe|cmd)$/i.test(file) : computer.isExecutable(file)

  if (!(await computer.exists(selected))) return refuse('not_found')
  // Must come before the file check, because an application is a folder and would be refused as
  // `not_a_file`.
  if (computer.platform === 'darwin' && selected.endsWith('.app')) {
    // Candidates are tried one after another, so the first executable in search order wins.
    for (const command of LOCATABLE_RUNNER_COMMANDS[provider])
      for (const candidate of await cliCandidatesInsideAppBundle(selected, command, computer))
        if (await computer.isExecutable(candidate)) return { ok: true, executablePath: candidate }
    return refuse('no_cli_in_app')
  }
  if (!(await computer.isFile(selected))) return refuse('not_a_file')
  return (await isExecutable(selected)) ? { ok: true, executablePath: selected } : refuse('not_executable')
}
