/*
 * Judges how far a runner can be held to a tool policy. `probeToolControl` reads the snapshot,
 * lets `readReport` collect the reported controls, and passes them to `judge`, which weighs them
 * against the provider's adapter and adds a digest of what would run. For LM Studio the contract
 * question is asked as well, and its answer decides whether the runner is supported at all. A
 * snapshot or report that fails becomes an unsupported verdict with the failed step as its reason.
 */
import { isAbsolute } from 'node:path'
import type { LocalRunnerProvider } from '../../../../shared/runners.ts'
import { isWindowsBatchLauncher } from '../../../programs/windows-launcher.ts'
import {
  documentedControls,
  grantableToolIds,
  isVersionKnown,
  localToolAdapter,
  uniqueControls,
} from '../policy/adapters.ts'
import {
  LOCAL_API_PATH,
  NO_EVIDENCE,
  normalizedCanary,
  runnerBinaryEvidenceDigest,
  sha256,
} from '../policy/fingerprint.ts'
import { hasVerifiedLmStudioMcpContract, LM_STUDIO_MCP_CONTRACT_CONTROL } from '../policy/proofs.ts'
import {
  applyLocalRunnerPlatformFidelity,
  isRunnableState,
  toToolControlProbe,
  unsupportedProbe,
  type ToolControlProbe,
} from '../policy/tool-control.ts'
import { probeLmStudioContract } from './lmstudio-contract.ts'
import type { LocalApiRunnerTarget, RunnerRuntimes } from './runtimes.ts'
import { snapshotForProvider } from './snapshots.ts'

/** As much of an execution target as a probe needs. */
export interface ProbeTarget {
  provider: LocalRunnerProvider
  executablePath: string
  /**
   * May hold the script that the executable is to run, which then becomes part of the evidence.
   */
  argsPrefix: string[]
  localApiRunner?: LocalApiRunnerTarget
}

/** What is known of a runner's controls; a canary is a disposable run that was watched. */
export interface RunnerToolControlReport {
  controls: string[]
  /**
   * Left untyped because it comes from a probe; `judge` normalizes it before reading it.
   */
  canary?: unknown
  runtimeEvidenceDigest?: string
  limitations?: string[]
}

/**
 * The runtimes can supply another operation in place of the default. It may reject:
 * `probeToolControl` turns that into `runtime_probe_failed`.
 */
export type ToolControlProbeOperation = (
  target: ProbeTarget,
  version: string | undefined,
) => Promise<RunnerToolControlReport>

/** Trusts the documentation of the installed version, and starts nothing. */
export const defaultRunnerToolControlProbe: ToolControlProbeOperation = async (target, version) => {
  if (target.executablePath !== LOCAL_API_PATH) return { controls: documentedControls(target.provider, version) }
  // Behind the local API marker there is no installed program to go by, so the answer depends on
  // the server: LM Studio with the responses API has two controls, and other local APIs have none.
  const isCapable = target.provider === 'lmstudio' && target.localApiRunner?.responsesApi
  return { controls: isCapable ? ['api_allowed_tools', 'headless_ask_deny'] : [] }
}

/** Asks a runner, as it is installed now, how faithfully it can be held to a tool policy. It never fails. */
export async function probeToolControl(
  target: ProbeTarget,
  desktopVersion: string,
  runtimes: RunnerRuntimes,
  askContract = probeLmStudioContract,
): Promise<ToolControlProbe> {
  const { provider } = target
  const fail = (reason: string, version?: string) => unsupportedProbe(provider, desktopVersion, reason, version)
  // Decided from the path alone, before the runner is asked for anything.
  if (isWindowsBatchLauncher(target.executablePath)) return fail('windows_batch_launcher_unsupported')
  // The marker keeps a rejected snapshot apart from an absent one. An absent one goes on and is
  // judged as not ready.
  const snapshot = await snapshotForProvider(provider, runtimes).catch(() => 'failed' as const)
  if (snapshot === 'failed') return fail('runtime_snapshot_failed')
  const version = snapshot?.version
  const isReady = snapshot?.cliAvailable === true && isRunnableState(snapshot.state)
  // A runner that is not ready is not probed. Its empty report still reaches `judge`, so the
  // verdict is unsupported but carries the adapter's limitations and the evidence. Undefined is
  // left for a probe that failed.
  const report = isReady ? await readReport(target, version, runtimes, askContract).catch(() => undefined) : NO_REPORT
  return report ? judge(target, version, desktopVersion, isReady, report) : fail('runtime_probe_failed', version)
}

const NO_REPORT: RunnerToolControlReport = { controls: [] }

async function readReport(
  target: ProbeTarget,
  version: string | undefined,
  { localApi, toolControlProbe = defaultRunnerToolControlProbe }: RunnerRuntimes,
  askContract: typeof probeLmStudioContract,
): Promise<RunnerToolControlReport> {
  const report = await toolControlProbe(target, version)
  if (target.provider !== 'lmstudio') return report
  // Only the model's own behaviour counts as a proof of the contract.
  const contract = await askContract(target.localApiRunner, localApi)
  // The limitations of both sources are kept, while for the digest the contract's own comes first
  // and the report's is the fallback.
  return {
    ...report,
    controls: [...report.controls.filter((name) => name !== LM_STUDIO_MCP_CONTRACT_CONTROL), ...contract.controls],
    limitations: [...(report.limitations ?? []), ...contract.limitations],
    runtimeEvidenceDigest: contract.runtimeEvidenceDigest ?? report.runtimeEvidenceDigest,
  }
}

async function judge(
  target: ProbeTarget,
  version: string | undefined,
  desktopVersion: string,
  isReady: boolean,
  report: RunnerToolControlReport,
): Promise<ToolControlProbe> {
  const { provider } = target
  const adapter = localToolAdapter[provider]
  const canary = normalizedCanary(report.canary)
  // One missing observation is enough to discard the canary as proof; the fidelity then stays at
  // what the adapter allows.
  const isSeen = canary.catalog && canary.allowedCall && canary.deniedCall && canary.noneWithoutPrompt
  const controls = uniqueControls([...report.controls, ...(isSeen ? ['runtime_canary_verified'] : [])])
  // An adapter without requirements passes, since `every` is true for an empty list.
  const hasRequirements = adapter.exactRequirements.every((name) => controls.includes(name))
  const lacksContract = provider === 'lmstudio' && !hasVerifiedLmStudioMcpContract(controls)
  const isExact = adapter.kind === 'exact_candidate' && isSeen && hasRequirements && isVersionKnown(version)
  // The order decides: not being ready or lacking the contract outweighs everything else. Claude
  // at 2.0 with a complete canary and its required controls is exact; without the canary it falls
  // back to the adapter's partial.
  const fidelity = !isReady || lacksContract ? 'unsupported' : isExact ? 'exact' : adapter.fidelity

  const reported = report.limitations ?? []
  // Starts with what holds for the adapter in general and adds what this probe showed. A complete
  // canary contradicts a reported `runtime_canary_not_verified`, so that entry is dropped.
  const limitations = [
    ...adapter.limitations,
    ...(isSeen ? reported.filter((name) => name !== 'runtime_canary_not_verified') : reported),
    ...(isVersionKnown(version) ? [] : ['runner_version_unknown']),
    ...(adapter.kind === 'exact_candidate' && !isSeen ? ['runtime_canary_not_verified'] : []),
    ...(hasRequirements ? [] : ['documented_controls_not_available']),
    ...(lacksContract ? ['lmstudio_selected_model_mcp_contract_not_verified'] : []),
  ]
  // The files are hashed only if the report brought no digest, and an empty digest counts as none.
  return toToolControlProbe(provider, version, desktopVersion, {
    ...applyLocalRunnerPlatformFidelity(provider, fidelity, limitations, process.platform),
    supportedToolIds: grantableToolIds(adapter, fidelity, controls),
    adapter: adapter.id,
    controls,
    canary,
    runtimeEvidenceDigest: report.runtimeEvidenceDigest || (await runnerTargetEvidenceDigest(target)),
  })
}

/** Names the bytes that would run: the executable, and the script that it is given to run. */
export async function runnerTargetEvidenceDigest(target: ProbeTarget): Promise<string> {
  const executableDigest = await runnerBinaryEvidenceDigest(target.executablePath)
  // Takes the first absolute path to a JavaScript file: `/opt/x/cli.mjs` qualifies, `./cli.js` and
  // `/opt/x/cli.ts` do not. Without such a script the digest of the executable stands alone.
  const script = target.argsPrefix.find((argument) => isAbsolute(argument) && /\.(c|m)?js$/i.test(argument))
  if (!script) return executableDigest
  const entrypointDigest = await runnerBinaryEvidenceDigest(script)
  // If one half cannot be read, the whole counts as no evidence, because the other half would not
  // show a change in the unread file.
  if (executableDigest === NO_EVIDENCE || entrypointDigest === NO_EVIDENCE) return NO_EVIDENCE
  // Both digests go in under fixed names and in a fixed order, so the same pair gives the same
  // result and a change in either file gives another.
  return sha256(JSON.stringify({ executableDigest, entrypointDigest }))
}
