/*
 * Reports where locatable runners were looked for and what turned up. `locationDiagnostics`
 * chooses the providers and has `locationDiagnostic` join the stored manual path of each with what
 * its runtime discovered. The runtimes answer in different shapes, which `discoveryState` reduces
 * to found, unusable or missing. Nothing is kept between calls.
 */
import { access } from 'node:fs/promises'
import type { RunnerLocationDiagnostic, RunnerSearchPlace } from '../../../../shared/bridge/localRunners.ts'
import {
  isAdditionalRunnerProvider,
  runnerProviderLabel,
  type LocalRunnerProvider,
} from '../../../../shared/runners.ts'
import type { RunnerDiscoveryInfo } from '../locations/discovery-cache.ts'
import {
  isLocatableRunnerProvider,
  LOCATABLE_RUNNER_COMMANDS,
  RUNNER_MAC_BUNDLE_IDS,
  type LocatableRunnerProvider,
} from '../locations/runner-commands.ts'
import type { RunnerRuntimes } from './runtimes.ts'

type RunnerDiscoveryState = Pick<RunnerDiscoveryInfo, 'executablePath' | 'version' | 'source' | 'error'> & {
  state: RunnerLocationDiagnostic['state']
}

/** Tells for every runner that is a file on this computer where it was looked for and what was found. */
export function locationDiagnostics(runtimes: RunnerRuntimes): Promise<RunnerLocationDiagnostic[]> {
  const providers = Object.keys(LOCATABLE_RUNNER_COMMANDS).filter(isLocatableRunnerProvider)
  // Without the additional runtime its providers are left out of the list, rather than reported as
  // missing.
  const known = providers.filter((provider) => runtimes.additional || !isAdditionalRunnerProvider(provider))
  return Promise.all(known.map((provider) => locationDiagnostic(provider, runtimes)))
}

/**
 * Rejects for a provider that is not locatable; `locationDiagnostics` filters those out
 * beforehand.
 */
export async function locationDiagnostic(
  provider: LocalRunnerProvider,
  runtimes: RunnerRuntimes,
): Promise<RunnerLocationDiagnostic> {
  const label = runnerProviderLabel(provider)
  if (!isLocatableRunnerProvider(provider)) throw new Error(`${label} is not a local executable.`)
  const manualPath = await runtimes.locations?.get(provider)
  const found = await discoveryState(provider, runtimes)
  // A discovery that says `manual` while no manual path is stored is reported as automatic.
  const isManual = found.source === 'manual' && manualPath !== undefined
  // Spreading `undefined`, `false` or an empty string adds nothing, so an optional field is left
  // out rather than present without a value.
  return {
    provider,
    label,
    commands: LOCATABLE_RUNNER_COMMANDS[provider],
    state: found.state,
    ...(found.executablePath && {
      executablePath: found.executablePath,
      source: isManual ? ('manual' as const) : ('automatic' as const),
    }),
    ...(manualPath && { manualPath, ...(await manualIssue(manualPath, isManual && found.state === 'found')) }),
    ...(found.version && { version: found.version }),
    ...(found.state !== 'found' && found.error && { error: found.error }),
    searched: searchedPlaces(provider, manualPath),
  }
}

async function manualIssue(
  manualPath: string,
  isInUse: boolean,
): Promise<Pick<RunnerLocationDiagnostic, 'manualIssue'>> {
  const exists = await access(manualPath).then(
    () => true,
    () => false,
  )
  // A path that exists but is not the one in use counts as rejected, for example when the
  // discovery settled on an executable from another place.
  if (!exists) return { manualIssue: 'missing' }
  return isInUse ? {} : { manualIssue: 'rejected' }
}

function searchedPlaces(provider: LocatableRunnerProvider, manualPath: string | undefined): RunnerSearchPlace[] {
  // Claude gets the applications place whether or not the table has a bundle id for it.
  const hasApplications = provider === 'claude' || RUNNER_MAC_BUNDLE_IDS[provider] !== undefined
  return [
    ...(manualPath ? (['manual'] as const) : []),
    ...(['path', 'login_shell', 'package_managers'] as const),
    ...(hasApplications ? (['applications'] as const) : []),
  ]
}

async function discoveryState(
  provider: LocatableRunnerProvider,
  { codex, claude, cursor, additional }: RunnerRuntimes,
): Promise<RunnerDiscoveryState> {
  if (provider === 'codex') {
    const info = await codex.discoveryInfo()
    // An executable that cannot `exec` leaves the state at missing, though its path is still
    // passed on.
    return { ...info, state: info.executablePath && info.capabilities.exec ? 'found' : 'missing' }
  }
  if (provider === 'claude' || provider === 'cursor') {
    const info = await { claude, cursor }[provider].discoveryInfo()
    if (info.executablePath) return { ...info, state: 'found' }
    // Cursor may be there without the options that a run needs.
    const isUnusable = provider === 'cursor' && info.error && !/not found/i.test(info.error)
    // For Cursor the error text decides: "not found" in it, or no error at all, means missing, and
    // other text means unusable. Claude without a path is missing in either case.
    return { ...info, state: isUnusable ? 'unusable' : 'missing' }
  }
  const info = await additional?.discoveryInfo(provider)
  if (!info?.executablePath) return { state: 'missing', error: info?.error }
  // Here the executable exists, so a state other than ready means unusable and not missing.
  return { ...info, state: info.state === 'ready' ? 'found' : 'unusable' }
}
