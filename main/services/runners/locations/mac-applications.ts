/*
 * Finds installed macOS applications by bundle identifier and lists the places inside them where a
 * runner's tool may lie. The register is asked through `osascript`, and its answer is kept for a
 * minute per computer object and set of identifiers. Whether the applications still exist is
 * checked on each call. Failures end as an empty list, so a caller cannot tell them from a missing
 * application.
 */
import type { LocalRunnerProvider } from '../../../../shared/runners.ts'
import type { Computer } from '../../../programs/computer.ts'
import { cliCandidatesInsideAppBundle } from './app-bundle.ts'
import { isLocatableRunnerProvider, LOCATABLE_RUNNER_COMMANDS, RUNNER_MAC_BUNDLE_IDS } from './runner-commands.ts'

const APP_LOOKUP_TTL_MS = 60_000
const APP_LOOKUP_TIMEOUT_MS = 2_500

interface Lookup {
  at: number
  applications: Promise<string[]>
}

/**
 * Weak keys let the answers go together with their computer object, and separate objects never
 * share an answer.
 */
const lookups = new WeakMap<Computer, Map<string, Lookup>>()

/** Asks the system's register of applications, which knows them on every disk; it starts none of them. */
export async function findMacApplicationsByBundleId(bundleIds: string[], computer: Computer): Promise<string[]> {
  // Sorting and removing duplicates give equal sets one key: `b, a, a` becomes `a,b`. The pattern
  // keeps quotes out of the script and commas out of the key.
  const ids = [...new Set(bundleIds)].filter((id) => /^[A-Za-z0-9.-]+$/.test(id)).sort()
  if (computer.platform !== 'darwin' || !ids.length) return []
  const known = lookups.get(computer) ?? new Map<string, Lookup>()
  lookups.set(computer, known)
  const key = ids.join(',')
  let lookup = known.get(key)
  if (!lookup || Date.now() - lookup.at >= APP_LOOKUP_TTL_MS) {
    // The promise is stored before it settles, so callers that come meanwhile share one process.
    // An empty answer after a failure is kept for the minute too.
    lookup = { at: Date.now(), applications: askApplicationRegister(ids, computer) }
    known.set(key, lookup)
  }
  const found = await lookup.applications
  const present = await Promise.all(found.map(computer.exists))
  return found.filter((_, at) => present[at])
}

async function askApplicationRegister(ids: string[], { run, env }: Computer): Promise<string[]> {
  // The value of the last expression is what `osascript` prints, here a JSON list of paths.
  const script = `ObjC.import('AppKit')
const workspace = $.NSWorkspace.sharedWorkspace
const urls = ${JSON.stringify(ids)}.map((id) => workspace.URLForApplicationWithBundleIdentifier(id))
JSON.stringify(urls.filter((url) => !url.isNil()).map((url) => url.path.js))`
  const args = ['-l', 'JavaScript', '-e', script]
  const output = await run('osascript', args, { timeoutMs: APP_LOOKUP_TIMEOUT_MS, env }).catch(() => undefined)
  return parseApplicationPaths(output?.stdout ?? '')
}

export function parseApplicationPaths(text: string): string[] {
  try {
    const paths: unknown = JSON.parse(text)
    if (!Array.isArray(paths)) return []
    return paths.filter((entry) => typeof entry === 'string' && entry.startsWith('/') && entry.endsWith('.app'))
  } catch {
    return []
  }
}

/** Where installed macOS applications may carry this runner; the places need not exist. */
export async function macBundledRunnerCandidates(provider: LocalRunnerProvider, computer: Computer): Promise<string[]> {
  const bundleIds = RUNNER_MAC_BUNDLE_IDS[provider]
  // Providers without bundle identifiers end here; the second check also narrows the type for the
  // command table.
  if (!bundleIds || !isLocatableRunnerProvider(provider)) return []
  const applications = await findMacApplicationsByBundleId(bundleIds, computer)
  // The order is kept: application by application, then command by command, so every place for
  // `cursor-agent` comes before those for `cursor`.
  const candidates = applications.flatMap((application) =>
    LOCATABLE_RUNNER_COMMANDS[provider].map((command) => cliCandidatesInsideAppBundle(application, command, computer)),
  )
  return (await Promise.all(candidates)).flat()
}
