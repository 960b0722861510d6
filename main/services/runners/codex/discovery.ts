/*
 * Looks for a Codex command line tool and learns what it can do. `candidates` hands out paths one
 * by one, and `probe` starts each new one with `--help`; the first that offers `exec` ends the
 * search. Its version and features are asked for after that. A probe that ran out of time is
 * remembered, so that a search without success can tell a slow tool from a missing one.
 */
import path from 'node:path'
import type { CodexCapabilities } from '../../../../shared/bridge/codexRuntime.ts'
import type { Computer } from '../../../programs/computer.ts'
import { findCommand } from '../../../programs/find-command.ts'
import { resolveDirectStart } from '../../../programs/resolve.ts'
import { wasTooSlow } from '../../../programs/run-command.ts'
import { cliCandidatesInsideAppBundle } from '../locations/app-bundle.ts'
import type { RunnerDiscoveryInfo } from '../locations/discovery-cache.ts'
import { type LocalRunnerLocationStore, readManualRunnerPath } from '../locations/location-store.ts'
import { macBundledRunnerCandidates } from '../locations/mac-applications.ts'
import { existing, nvmPlaces } from '../runtime/places.ts'
import { NO_CODEX_CAPABILITIES, parseCodexCapabilities, parseCodexFeatureCapabilities } from './capabilities.ts'

export interface CodexDiscoveryInfo extends RunnerDiscoveryInfo {
  capabilities: CodexCapabilities
}

/** Finds the first Codex on this computer that can run without a person at it. */
export async function discoverCodexRuntime(
  computer: Computer,
  locations?: LocalRunnerLocationStore,
): Promise<CodexDiscoveryInfo> {
  const manual = await readManualRunnerPath(locations, 'codex', computer)
  // Holds undefined from the start, so a missing manual path or a command that was not found is
  // skipped like a repeated one.
  const tried = new Set<string | undefined>([undefined])
  let wasSlow = false
  // The generator runs on only when the next path is wanted, so returning from the loop spares the
  // searches behind it.
  for await (const file of candidates(manual, computer)) {
    if (tried.has(file)) continue
    tried.add(file)
    const found = await probe(file!, computer)
    // A slow candidate does not end the search; a later one may still answer.
    if (found === 'slow') wasSlow = true
    else if (found) return { ...found, source: file === manual ? 'manual' : 'automatic' }
  }
  return { capabilities: NO_CODEX_CAPABILITIES, error: 'Codex CLI not found or not executable.', wasSlow }
}

/** One at a time: the later ones cost a search. */
async function* candidates(manual: string | undefined, computer: Computer) {
  // The path set by hand goes first, so it wins over what the search would find.
  yield manual
  const macPlaces = await findMacCodexCandidates(computer)
  yield await findCommand('codex', macPlaces, computer)
  yield* macPlaces
  yield* await existing(await macBundledRunnerCandidates('codex', computer), computer)
  yield* await findWindowsCodexCandidates(computer)
}

async function probe(file: string, computer: Computer): Promise<CodexDiscoveryInfo | 'slow' | undefined> {
  const start = await resolveDirectStart(file, computer)
  if (!start) return undefined
  // Never rejects: a failed call gives empty text, which the parsers read as nothing offered. Both
  // output streams are joined, so it does not matter on which one the tool answers.
  const ask = (args: string[], timeoutMs: number, maxOutputBytes?: number) =>
    computer
      .run(start.executablePath, [...start.argsPrefix, ...args], { timeoutMs, maxOutputBytes, env: computer.env })
      .then(({ stdout, stderr }) => `${stdout}\n${stderr}`)
      .catch((error: unknown) => {
        isSlow ||= wasTooSlow(error)
        return ''
      })
  // The closure above sets this flag. It may stand below, because `ask` is first called after this
  // line.
  let isSlow = false
  const offered = parseCodexCapabilities(await ask(['--help'], 3_000))
  if (!offered.exec) return isSlow ? 'slow' : undefined
  // These two wait until `exec` is certain, then run side by side. If the features cannot be
  // listed, the flags from the help stay as they are; where both speak, the list wins.
  const [features, version] = await Promise.all([
    ask(['features', 'list'], 2_500, 512 * 1024),
    ask(['--version'], 2_500),
  ])
  return {
    ...start,
    capabilities: { ...offered, ...parseCodexFeatureCapabilities(features) },
    version: version.trim().split(/\r?\n/)[0] || undefined,
  }
}

export async function findMacCodexCandidates(computer: Computer): Promise<string[]> {
  if (computer.platform !== 'darwin') return []
  const home = (...names: string[]) => path.posix.join(computer.homeDir, ...names)
  const applications = ['ChatGPT.app', 'Codex.app'].flatMap((name) => [
    `/Applications/${name}`,
    home('Applications', name),
  ])
  // `Promise.all` keeps the order of the applications, whichever lookup ends first.
  const bundled = await Promise.all(
    applications.map((application) => cliCandidatesInsideAppBundle(application, 'codex', computer)),
  )
  return existing(
    [
      ...bundled.flat(),
      home('.codex/plugins/.plugin-appserver/codex'),
      home('.local/bin/codex'),
      '/opt/homebrew/bin/codex',
      '/usr/local/bin/codex',
      ...(await nvmPlaces('codex', computer)),
    ],
    computer,
  )
}

export async function findWindowsCodexCandidates(computer: Computer): Promise<string[]> {
  if (computer.platform !== 'win32') return []
  // Windows rules for joining are named outright, so the paths come out the same on whatever
  // system this runs.
  const { join } = path.win32
  const packages = join(computer.homeDir, 'AppData', 'Local', 'Packages')
  // The folder name goes on after the underscore, so it has to be found by its beginning.
  const names = (await computer.list(packages)).filter((name) => name.startsWith('OpenAI.Codex_'))
  return existing(
    names.flatMap((name) => [
      join(packages, name, 'LocalCache', 'Local', 'OpenAI', 'Codex', 'bin', 'codex.exe'),
      join(packages, name, 'app', 'resources', 'codex.exe'),
    ]),
    computer,
  )
}
