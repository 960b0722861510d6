import {
  isLocalApiRunnerProvider,
  type LocalRunnerProvider,
  type LocalRunnerProviderCatalog,
  type LocalRunnerToolControl,
  type RuntimeCanary,
  type ToolFidelity,
} from '../../../../shared/runners.ts'
import { documentedControls, grantableToolIds, isVersionKnown, localToolAdapter, uniqueControls } from './adapters.ts'
import { NO_EVIDENCE, normalizedCanary, providerFingerprint } from './fingerprint.ts'

/** The live answer to how faithfully a runner, as installed now, can be held to a tool policy. */
export interface ToolControlProbe {
  providerFingerprint: string
  fidelity: ToolFidelity
  supportedToolIds: string[]
  adapter: string
  controls: string[]
  limitations: string[]
  canary: RuntimeCanary
  runtimeEvidenceDigest: string
}

type Proof = Omit<ToolControlProbe, 'providerFingerprint'>

export const isRunnableState = (state: string) => state === 'ready' || state === 'app_server_ready'

/** Binds a proof to the installed runner and this program. */
export function toToolControlProbe(
  provider: LocalRunnerProvider,
  version: string | undefined,
  desktopVersion: string | undefined,
  proof: Proof,
): ToolControlProbe {
  const bound = { ...proof, evidenceDigest: proof.runtimeEvidenceDigest }
  return { ...proof, providerFingerprint: providerFingerprint(provider, version, desktopVersion, bound) }
}

/** The answer when the runner could not be asked. */
export function unsupportedProbe(
  provider: LocalRunnerProvider,
  desktopVersion: string | undefined,
  reason: string,
  version?: string,
): ToolControlProbe {
  const adapter = localToolAdapter[provider]
  const limitations = uniqueControls([...adapter.limitations, reason])
  return toToolControlProbe(provider, version, desktopVersion, withoutAuthority(adapter.id, limitations))
}

const withoutAuthority = (adapter: string, limitations: string[]): Proof => ({
  fidelity: 'unsupported',
  supportedToolIds: [],
  adapter,
  controls: [],
  limitations,
  canary: normalizedCanary(undefined),
  runtimeEvidenceDigest: NO_EVIDENCE,
})

/** What a provider's entry in the catalog says before anything was probed. */
export function catalogToolControl(entry: LocalRunnerProviderCatalog): LocalRunnerToolControl {
  const { provider, version } = entry
  const adapter = localToolAdapter[provider]
  const isReady = isRunnableState(entry.state) && isVersionKnown(version)
  const isLmStudio = provider === 'lmstudio'
  const controls = isReady && !isLmStudio ? uniqueControls(documentedControls(provider, version)) : []
  const fidelity = isReady && !isLmStudio ? adapter.fidelity : 'unsupported'
  const limitations = uniqueControls([
    ...adapter.limitations,
    ...(isVersionKnown(version) ? [] : ['runner_version_unknown']),
    ...(adapter.kind === 'exact_candidate' ? ['runtime_canary_not_verified'] : []),
    ...(isLmStudio ? ['lmstudio_selected_model_mcp_contract_not_verified'] : []),
  ])
  const proof: Proof = {
    ...withoutAuthority(adapter.id, limitations),
    fidelity,
    controls,
    supportedToolIds: grantableToolIds(adapter, fidelity, controls),
  }
  return { provider, ...toToolControlProbe(provider, version, undefined, proof) }
}

/** Replaces a provider's entry when its probe brought no answer: never the hopeful one from before the probe. */
export function failedCatalogToolControl(entry: LocalRunnerProviderCatalog, reason: string): LocalRunnerToolControl {
  const { provider, version } = entry
  const { adapter, limitations } = catalogToolControl(entry)
  const proof = withoutAuthority(adapter, uniqueControls([...limitations, reason]))
  return { provider, ...toToolControlProbe(provider, version, undefined, proof) }
}

/** On Windows no process can be kept from leaving its tree, so nothing that runs as a process is exact. */
export function applyLocalRunnerPlatformFidelity(
  provider: LocalRunnerProvider,
  fidelity: ToolFidelity,
  limitations: Iterable<string>,
  platform: NodeJS.Platform,
): { fidelity: ToolFidelity; limitations: string[] } {
  if (platform !== 'win32' || isLocalApiRunnerProvider(provider) || fidelity === 'unsupported')
    return { fidelity, limitations: uniqueControls(limitations) }
  return { fidelity: 'partial', limitations: uniqueControls([...limitations, 'windows_process_tree_best_effort']) }
}
