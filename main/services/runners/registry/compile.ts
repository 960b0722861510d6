/*
 * Decides which tools of a mission's policy the installed runner gets, and later confirms that the
 * decision still holds. Compiling probes the runner, takes the weaker of two fidelities, splits
 * the tools into native and gateway ones, and throws where their limits cannot be proved. The
 * later check needs that compilation: it probes anew and compares the two in a common text form.
 */
import type { LocalMission } from '../../../../shared/missions.ts'
import { isLocalNativeToolId, type ToolCompilation, type ToolFidelity } from '../../../../shared/runners.ts'
import { uniqueControls } from '../policy/adapters.ts'
import { unique } from '../policy/fingerprint.ts'
import { canInjectGateway, canProveNativeToolSubset, canProveNoAuthority } from '../policy/proofs.ts'
import type { ToolControlProbe } from '../policy/tool-control.ts'
import { probeToolControl, type ProbeTarget } from './probe.ts'
import type { RunnerRuntimes } from './runtimes.ts'

/**
 * Weakest first: `lowerFidelity` takes the smaller index, so another order would change which
 * bound wins.
 */
const RANKS: ToolFidelity[] = ['unsupported', 'partial', 'exact']

/** Works out which part of a mission's tool policy the runner, as it is now, can be held to. */
export async function compileMissionTools(
  mission: LocalMission,
  target: ProbeTarget,
  desktopVersion: string,
  runtimes: RunnerRuntimes,
): Promise<ToolCompilation> {
  const policy = mission.toolPolicy
  if (policy?.state !== 'ready' || !policy.hash || !Array.isArray(policy.allowedToolIds))
    throw new Error('Mission tool policy snapshot is unavailable for local compilation.')
  const probe = await probeToolControl(target, desktopVersion, runtimes)
  // A policy without a fingerprint is bound to no particular runner and passes.
  if (policy.providerFingerprint && policy.providerFingerprint !== probe.providerFingerprint)
    throw new Error('The local runner fingerprint changed and the mission policy must be reviewed before launch.')

  const { provider } = target
  const fidelity = lowerFidelity(policy.fidelity, probe.fidelity)
  // Unsupported does not throw here. Both tool lists stay empty, the two proofs below are skipped,
  // and each allowed tool ends up as a note.
  const isEnforceable = fidelity !== 'unsupported'
  const allowed = unique(policy.allowedToolIds)
  const [native, gateway] = [allowed.filter(isLocalNativeToolId), allowed.filter((id) => !isLocalNativeToolId(id))]
  const nativeToolIds = isEnforceable ? native.filter((id) => probe.supportedToolIds.includes(id)) : []
  // Native tools are kept one by one, but gateway tools stand or fall together with the way to
  // inject the gateway.
  const gatewayToolIds = isEnforceable && canInjectGateway(provider, probe.controls) ? gateway : []
  const toolIds = unique([...nativeToolIds, ...gatewayToolIds])
  // An empty list is a promise too: the runner must be provably without tools, not merely told of
  // none.
  if (isEnforceable && !toolIds.length && !canProveNoAuthority(provider, probe.controls))
    throw new Error(
      'The selected local runner cannot prove a no-tools mission is isolated from native and MCP capabilities.',
    )
  if (isEnforceable && !canProveNativeToolSubset(provider, nativeToolIds, probe.controls))
    throw new Error('The selected local runner cannot prove that native tools are limited to this mission policy.')

  const notes = allowed.filter((id) => !toolIds.includes(id)).map(unavailableNote)
  return {
    version: 3,
    policyHash: policy.hash,
    providerFingerprint: probe.providerFingerprint,
    fidelity,
    toolIds,
    nativeToolIds,
    gatewayToolIds,
    adapter: probe.adapter,
    controls: probe.controls,
    limitations: unique([...probe.limitations, ...notes]),
    compiledAt: new Date().toISOString(),
  }
}

/**
 * A gateway tool `a.b` becomes `gateway_tool_unavailable_a_b`, a prefix that the comparison before
 * launch filters out by name.
 */
const unavailableNote = (id: string) =>
  `${isLocalNativeToolId(id) ? 'native' : 'gateway'}_tool_unavailable_${id.replaceAll('.', '_')}`

/** A policy without a bound, or with one that nobody knows, leaves it to the probe. */
function lowerFidelity(bound: ToolFidelity | undefined, probed: ToolFidelity): ToolFidelity {
  // A bound of `partial` (1) against a probed `exact` (2) gives `partial`. No bound counts as
  // `exact`, and an unknown one has index -1, so both yield the probed value.
  const rank = RANKS.indexOf(bound ?? 'exact')
  return rank < 0 ? probed : RANKS[Math.min(rank, RANKS.indexOf(probed))]!
}

/** Refuses a launch when the runner is no longer the one for which the cloud accepted the compilation. */
export async function assertCompilationStillMatchesHost(
  target: ProbeTarget,
  compilation: ToolCompilation,
  desktopVersion: string,
  runtimes: RunnerRuntimes,
) {
  const probe = await probeToolControl(target, desktopVersion, runtimes)
  const isSameAuthority = canonicalCompilationAuthority(probe) === canonicalCompilationAuthority(compilation)
  // Supported tools are not part of the compared text, so they are checked apart. Extra ones do no
  // harm; a compiled native tool that is gone stops the launch.
  if (!isSameAuthority || !compilation.nativeToolIds.every((id) => probe.supportedToolIds.includes(id)))
    throw new Error('The local runner probe changed after claim; the mission must be reviewed before launch.')
}

/** The notes on unavailable tools follow from the mission's policy, not from this computer. */
function canonicalCompilationAuthority(of: ToolControlProbe | ToolCompilation): string {
  // Without the filter, a compilation with a dropped tool would never equal a fresh probe, which
  // carries no such notes.
  const { providerFingerprint, fidelity, adapter, controls, limitations } = of
  return JSON.stringify({
    providerFingerprint,
    fidelity,
    adapter,
    controls: uniqueControls(controls),
    limitations: uniqueControls(limitations.filter((name) => !/^(native|gateway)_tool_unavailable_/.test(name))),
  })
}
