/*
 * Finds the program of one command-line runner on this computer and judges whether it can carry
 * out missions. A file that the user located is tried first, then the usual places. Both ways end
 * in the same check, which starts the program for its version and its help text and compares them
 * with the runner's definition. Failures of these two starts come back as a state with a message,
 * not as an exception.
 */
import { runnerProviderLabel } from '../../../../shared/runners.ts'
import { type CommandFailure, wasTooSlow } from '../../../programs/run-command.ts'
import type { Computer } from '../../../programs/computer.ts'
import { type ResolvedLocalCommand, resolveDirectStart, resolveLocalCommand } from '../../../programs/resolve.ts'
import { compareVersionLikeDesc, sanitizeRuntimeMessage } from '../../../programs/texts.ts'
import type { RunnerDiscoveryInfo } from '../locations/discovery-cache.ts'
import { type LocalRunnerLocationStore, readManualRunnerPath } from '../locations/location-store.ts'
import { macBundledRunnerCandidates } from '../locations/mac-applications.ts'
import type { AdditionalRunnerDefinition } from './definitions.ts'

export interface AdditionalRunnerDiscovery extends RunnerDiscoveryInfo {
  /**
   * 'not_executable' covers two cases: a chosen file that can't be started, and a program that
   * starts but is too old or lacks needed options. 'error' means that asking for the help text
   * failed.
   */
  state: 'ready' | 'missing' | 'not_executable' | 'error'
  helpText?: string
}

/** Some of these tools take three seconds to say anything, and ten at their first start. */
const ANSWER_MS = 20_000
const MAX_HELP_BYTES = 2 * 1024 ** 2

/** Finds one tool, and whether it can run missions: the file that the user located while it works, else any other copy. */
export async function discoverAdditionalRunner(
  definition: AdditionalRunnerDefinition,
  computer: Computer,
  locations?: LocalRunnerLocationStore,
): Promise<AdditionalRunnerDiscovery> {
  const located = await readManualRunnerPath(locations, definition.provider, computer)
  const manual = located && (await checkLocated(definition, located, computer))
  if (manual && manual.state === 'ready') return manual
  const automatic = await discoverAdditionalRunnerAutomatically(definition, computer)
  // When neither copy works, the result for the chosen file wins, so the user learns what is wrong
  // with that one.
  return manual && automatic.state !== 'ready' ? manual : automatic
}

async function checkLocated(
  definition: AdditionalRunnerDefinition,
  file: string,
  computer: Computer,
): Promise<AdditionalRunnerDiscovery> {
  const start = await resolveDirectStart(file, computer)
  if (!start) {
    const error = `${runnerProviderLabel(definition.provider)} could not be started from the chosen location.`
    return { executablePath: file, argsPrefix: [], state: 'not_executable', source: 'manual', error }
  }
  // The bare name tells which candidate the file is: C:\Tools\GH.CMD becomes gh. A backslash parts
  // folders only on Windows; elsewhere it may belong to a file's name.
  const name = file
    .split(computer.platform === 'win32' ? /[\\/]/ : '/')
    .at(-1)!
    .replace(/\.(exe|cmd|ps1)$/i, '')
    .toLowerCase()
  const { candidates } = definition
  // For Copilot, a file named gh brings the argument copilot with it. A file with an unknown name,
  // perhaps a renamed one, is treated as the first candidate.
  const { command, argsPrefix = [] } = candidates.find((candidate) => candidate.command === name) ?? candidates[0]!
  // What starting the file itself takes comes first, then the tool's own arguments.
  const located = { ...start, command, argsPrefix: [...start.argsPrefix, ...argsPrefix] }
  return { ...(await validateAdditionalRunner(definition, located, computer)), source: 'manual' }
}

async function discoverAdditionalRunnerAutomatically(
  definition: AdditionalRunnerDefinition,
  computer: Computer,
): Promise<AdditionalRunnerDiscovery> {
  const bundled = await macBundledRunnerCandidates(definition.provider, computer)
  // Only the first candidate gets the places inside Mac applications, behind its own known ones.
  // It is copied, because the definitions are shared and must not grow with each search.
  const candidates = definition.candidates.map((candidate, at) =>
    at ? candidate : { ...candidate, knownPaths: [...(candidate.knownPaths ?? []), ...bundled] },
  )
  const found = await resolveLocalCommand(candidates, computer)
  if (found) return validateAdditionalRunner(definition, found, computer)
  const error = `${runnerProviderLabel(definition.provider)} was not found on this machine.`
  return { argsPrefix: [], state: 'missing', error }
}

/** By its own words: what it is started with must stand in its help text. */
async function validateAdditionalRunner(
  definition: AdditionalRunnerDefinition,
  { executablePath, argsPrefix }: ResolvedLocalCommand,
  computer: Computer,
): Promise<AdditionalRunnerDiscovery> {
  const label = runnerProviderLabel(definition.provider)
  const ask = async (question: string) => {
    const options = { timeoutMs: ANSWER_MS, maxOutputBytes: MAX_HELP_BYTES, env: computer.env }
    const { stdout, stderr } = await computer.run(executablePath, [...argsPrefix, question], options)
    // Both streams count, as some tools print their help to the error stream.
    return `${stdout}\n${stderr}`
  }
  // Without its version nothing is known of how it can be held to its tools, so a slow answer is asked for again soon.
  let wasSlow = false
  // A failed question for the version does not end the check; the version just stays unknown.
  const versionText = await ask('--version').catch((error: unknown) => {
    wasSlow = wasTooSlow(error)
    return ''
  })
  // Trimming comes first, because an empty standard output leaves a line break at the start. No
  // text at all gives undefined.
  const version = versionText.trim().split('\n')[0]!.trim() || undefined
  const found = { executablePath, argsPrefix, version, wasSlow }
  let helpText: string
  try {
    helpText = await ask('--help')
  } catch (error) {
    const reason = sanitizeRuntimeMessage((error as CommandFailure).message) || `${label} is not executable.`
    // The slowness of this question replaces that of the version, since it is what decided the
    // result.
    return { ...found, state: 'error', error: reason, wasSlow: wasTooSlow(error) }
  }
  const { requiredHelpPatterns: requiredHelp, minimumVersion } = definition
  const refuse = (error: string) => ({ ...found, helpText, state: 'not_executable' as const, error })
  if (!requiredHelp.every((pattern) => pattern.test(helpText)))
    return refuse(`${label} is installed, but required headless execution flags were not detected.`)
  if (minimumVersion && isOlderVersion(version, minimumVersion))
    return refuse(
      `${label} ${version} is older than ${minimumVersion}, the first version that runs missions without a terminal. Update it, then search again.`,
    )
  return { ...found, helpText, state: 'ready' }
}

/** A version that can't be read blocks nothing. */
export function isOlderVersion(version: string | undefined, minimum: string): boolean {
  // Takes the first number with two or three parts out of each text: "agy 1.0.9" against 1.1.1
  // compares 1.0.9 and is older, while "1.1.1-beta" reads as 1.1.1 and passes as equal. In
  // descending order the older version sorts behind, hence the positive result.
  const [own, least] = [version ?? '', minimum].map((text) => /\d+\.\d+(?:\.\d+)?/.exec(text)?.[0])
  return own !== undefined && least !== undefined && own !== least && compareVersionLikeDesc(own, least) > 0
}
