/*
 * Finds a Claude Code that starts on this computer and reads its version. The file chosen by the
 * user is tried first, then the first match in a list of usual folders. Both go through the same
 * probe, which runs the file with `--version` and returns a failure as a value instead of throwing
 * it. The result therefore holds either a way to start with its source, or an error.
 */
import type { Computer } from '../../../programs/computer.ts'
import { findCommand, pathsOf } from '../../../programs/find-command.ts'
import { resolveDirectStart } from '../../../programs/resolve.ts'
import { wasTooSlow } from '../../../programs/run-command.ts'
import { compareVersionLikeDesc, sanitizeRuntimeMessage } from '../../../programs/texts.ts'
import type { RunnerDiscoveryInfo } from '../locations/discovery-cache.ts'
import { type LocalRunnerLocationStore, readManualRunnerPath } from '../locations/location-store.ts'
import { nvmPlaces } from '../runtime/places.ts'

const VERSION_MS = 3_000

/** Finds Claude Code: the file that the user located, else the first one that this computer offers. */
export async function discoverClaudeRuntime(
  computer: Computer,
  locations?: LocalRunnerLocationStore,
): Promise<RunnerDiscoveryInfo> {
  const manual = await readManualRunnerPath(locations, 'claude', computer)
  // The user may have picked just about any program, so this one must name itself. A file found
  // under the name `claude` need not.
  const located = manual && (await probeClaudeExecutable(manual, computer, true))
  if (located && !located.error) return { ...located, source: 'manual' }
  const found = await findCommand('claude', await knownClaudePlaces(computer), computer)
  const automatic: RunnerDiscoveryInfo = found
    ? await probeClaudeExecutable(found, computer, false)
    : { error: 'Claude Code runner was not found on this machine.' }
  if (!automatic.error) return { ...automatic, source: 'automatic' }
  // When both fail, the error about the user's own file is the more useful one. Without such a
  // file, the error of the search remains.
  return located || automatic
}

async function probeClaudeExecutable(
  file: string,
  computer: Computer,
  mustSaySo: boolean,
): Promise<RunnerDiscoveryInfo> {
  const start = await resolveDirectStart(file, computer)
  if (!start) return { error: 'Claude Code CLI is not executable.' }
  try {
    const options = { timeoutMs: VERSION_MS, env: computer.env }
    // `argsPrefix` must stand before the tool's own arguments, here as in a later start.
    const { stdout, stderr } = await computer.run(start.executablePath, [...start.argsPrefix, '--version'], options)
    // Takes the first line of either stream: with stdout empty and `1.2.3` on stderr, it is
    // `1.2.3`. Splitting gives at least one piece, so two empty streams lead to an empty text,
    // returned below as undefined.
    const version = `${stdout}\n${stderr}`.trim().split('\n')[0]!.trim()
    if (mustSaySo && !/claude code/i.test(version))
      return { error: 'The chosen file is not Claude Code (its --version does not mention Claude Code).' }
    return { ...start, version: version || undefined }
  } catch (error) {
    const reason = sanitizeRuntimeMessage((error as Error).message) || 'Claude Code CLI is not executable.'
    // Tells a timeout from a real failure, so that a caller can ask again.
    return { error: reason, wasSlow: wasTooSlow(error) }
  }
}

/**
 * The order matters, since the first match is taken.
 */
async function knownClaudePlaces(computer: Computer): Promise<string[]> {
  const { platform, env, homeDir, list } = computer
  const { join } = pathsOf(computer)
  const home = (...names: string[]) => join(homeDir, ...names)
  // Each folder inside is named after a version, and the newest comes first.
  const newestIn = async (folder: string, ...rest: string[]) =>
    (await list(folder)).sort(compareVersionLikeDesc).map((name) => join(folder, name, ...rest))
  const own = [home('.local', 'bin'), home('.claude', 'local'), home('.claude', 'local', 'node_modules', '.bin')]
  if (platform === 'win32') {
    const local = env['LOCALAPPDATA'] || home('AppData', 'Local')
    const folders = [...own, home('AppData', 'Roaming', 'npm'), join(local, 'Programs', 'Claude Code')]
    // In each folder the `.exe` goes before the `.cmd`.
    return [
      ...folders.flatMap((folder) => [join(folder, 'claude.exe'), join(folder, 'claude.cmd')]),
      ...(await newestIn(join(local, 'Claude-3p', 'claude-code'), 'claude.exe')),
    ]
  }
  const system = ['/opt/homebrew/bin', '/usr/local/bin', '/usr/bin']
  const managers = ['.npm-global/bin', '.bun/bin', '.volta/bin'].map((folder) => home(folder))
  const data = home('Library', 'Application Support')
  const inApplication = ['claude.app', 'Contents', 'MacOS', 'claude']
  // Fixed folders come first, then those of nvm, and last the copies kept by version.
  return [
    ...[...system, ...own, ...managers].map((folder) => join(folder, 'claude')),
    ...(await nvmPlaces('claude', computer)),
    ...(await newestIn(join(data, 'Claude', 'claude-code'), ...inApplication)),
    ...(await newestIn(join(data, 'Claude-3p', 'claude-code'), ...inApplication)),
  ]
}
