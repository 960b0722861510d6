/*
 * Looks for a Cursor agent that can run without a terminal user, trying a path set by hand, then
 * the agent itself, then the editor's launcher. Each candidate is started with --help, and only
 * one that names the needed flags comes back with an executablePath. A result without that path
 * carries an error instead, which is how the steps tell success from failure. The functions at the
 * end list the usual folders for each platform.
 */
import type { Computer } from '../../../programs/computer.ts'
import { findCommand, firstExecutable, pathsOf } from '../../../programs/find-command.ts'
import { resolveDirectStart } from '../../../programs/resolve.ts'
import { wasTooSlow } from '../../../programs/run-command.ts'
import { compareVersionLikeDesc, sanitizeRuntimeMessage } from '../../../programs/texts.ts'
import type { RunnerDiscoveryInfo } from '../locations/discovery-cache.ts'
import { type LocalRunnerLocationStore, readManualRunnerPath } from '../locations/location-store.ts'
import { macBundledRunnerCandidates } from '../locations/mac-applications.ts'
import { nvmPlaces } from '../runtime/places.ts'

const HEADLESS_FLAGS = ['--print', '--output-format', '--model']
/** The editor's launcher starts the agent under this name. */
const EDITOR_PREFIX = ['agent']

/** Finds the agent by itself, else the editor's launcher, and makes sure that it works without a person at it. */
export async function discoverCursorRuntime(
  computer: Computer,
  locations?: LocalRunnerLocationStore,
): Promise<RunnerDiscoveryInfo> {
  const manual = await readManualRunnerPath(locations, 'cursor', computer)
  const located = manual && (await validateLocated(manual, computer))
  if (located && located.executablePath) return { ...located, source: 'manual' }

  const agent = await findCommand('cursor-agent', await agentPlaces(computer), computer)
  const found = agent && (await validateCursorCandidate(agent, [], computer))
  if (found && found.executablePath) return found

  const editor =
    (await findCommand('cursor', editorPlaces(computer), computer)) ??
    (await firstExecutable(
      (await macBundledRunnerCandidates('cursor', computer)).filter((file) => file.endsWith('/cursor')),
      computer,
    ))
  const launched = editor && (await validateCursorCandidate(editor, EDITOR_PREFIX, computer))
  // When a path set by hand has failed, its error is kept in place of the launcher's, so the user
  // hears about the file they chose.
  if (launched && (launched.executablePath || !located)) return launched
  return located || { argsPrefix: [], error: 'Cursor Agent was not found on this machine.' }
}

async function validateLocated(file: string, computer: Computer) {
  const isEditor = /^cursor(\.exe|\.cmd)?$/i.test(pathsOf(computer).basename(file))
  // The file name only decides what is tried first. For cursor.cmd that is "agent" as first
  // argument and then none; for cursor-agent it is the reverse. If both fail, the error of the
  // second try is returned.
  const [first, second] = isEditor ? [EDITOR_PREFIX, []] : [[], EDITOR_PREFIX]
  const found = await validateCursorCandidate(file, first, computer)
  return found.executablePath ? found : validateCursorCandidate(file, second, computer)
}

async function validateCursorCandidate(
  file: string,
  prefix: string[],
  computer: Computer,
): Promise<RunnerDiscoveryInfo> {
  const start = await resolveDirectStart(file, computer)
  if (!start) return { argsPrefix: prefix, error: 'Cursor Agent CLI is not executable.' }
  // What starts the program comes first and "agent" after it, since the launcher has to be running
  // before it can read that word.
  const argsPrefix = [...start.argsPrefix, ...prefix]
  const ask = async (args: string[], timeoutMs: number, maxOutputBytes?: number) => {
    const { stdout, stderr } = await computer.run(start.executablePath, args, {
      timeoutMs,
      maxOutputBytes,
      env: computer.env,
    })
    // Help printed to either stream is found this way.
    return `${stdout}\n${stderr}`
  }
  try {
    const help = await ask([...argsPrefix, '--help'], 7_000, 2 * 1024 ** 2)
    // The flag must not run on into a longer word: "--model <id>" counts, "--models" does not. One
    // missing flag is enough to refuse the candidate.
    if (!HEADLESS_FLAGS.every((flag) => new RegExp(`${flag}(?!\\w)`).test(help)))
      return { argsPrefix, error: 'Cursor Agent CLI is installed, but headless execution flags are unavailable.' }
  } catch (error) {
    // No executablePath here, so callers go on to the next candidate; wasSlow keeps a timeout
    // apart from a program that doesn't work.
    return {
      argsPrefix,
      error: sanitizeRuntimeMessage((error as Error).message) || 'Cursor Agent CLI is not executable.',
      wasSlow: wasTooSlow(error),
    }
  }
  // Asked without the "agent" prefix, so a launcher gives its own version. A failure here only
  // leaves the version out, as the candidate has already passed.
  const version = await ask([...start.argsPrefix, '--version'], 3_000).catch(() => '')
  // Splitting an empty text still gives one element, so the first line exists, and an empty one
  // becomes undefined.
  return {
    executablePath: start.executablePath,
    argsPrefix,
    version: version.trim().split('\n')[0]!.trim() || undefined,
  }
}

function editorPlaces(computer: Computer): string[] {
  const { platform, env, homeDir } = computer
  const { join } = pathsOf(computer)
  if (platform === 'win32') {
    // An empty variable counts as unset, and the usual folder under the home is taken.
    const programs = join(env['LOCALAPPDATA'] || join(homeDir, 'AppData', 'Local'), 'Programs')
    const bin = join(programs, 'Cursor', 'resources', 'app', 'bin')
    return [join(bin, 'cursor.cmd'), join(bin, 'code.cmd')]
  }
  // For each applications folder both launcher names are listed, the shared folder before the
  // user's own.
  const applications = ['/Applications', join(homeDir, 'Applications')].flatMap((folder) => {
    const bin = join(folder, 'Cursor.app/Contents/Resources/app/bin')
    return [join(bin, 'cursor'), join(bin, 'code')]
  })
  return ['/usr/local/bin/cursor', '/opt/homebrew/bin/cursor', ...applications]
}

async function agentPlaces(computer: Computer): Promise<string[]> {
  const { platform, env, homeDir, list } = computer
  const { join } = pathsOf(computer)
  const home = (...names: string[]) => join(homeDir, ...names)
  if (platform === 'win32') {
    const bin = home('.cursor', 'bin')
    const roaming = env['APPDATA'] || home('AppData', 'Roaming')
    return [join(bin, 'cursor-agent.exe'), join(bin, 'cursor-agent.cmd'), join(roaming, 'npm', 'cursor-agent.cmd')]
  }
  const versions = home('.local/share/cursor-agent/versions')
  // Sorted so that the newest installed version stands before older ones in the list below.
  const newestFirst = (await list(versions)).sort(compareVersionLikeDesc)
  const own = (folder: string) => home(folder, 'cursor-agent')
  return [
    '/usr/local/bin/cursor-agent',
    '/opt/homebrew/bin/cursor-agent',
    own('.cursor/bin'),
    own('.local/bin'),
    ...newestFirst.map((version) => join(versions, version, 'cursor-agent')),
    ...['.npm-global/bin', '.bun/bin', '.volta/bin'].map(own),
    ...(await nvmPlaces('cursor-agent', computer)),
  ]
}
