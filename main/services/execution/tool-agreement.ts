import type { LocalMission } from '../../../shared/missions.ts'
import type { ToolCompilation } from '../../../shared/runners.ts'

const canonical = ({ compiledAt: _, ...compilation }: ToolCompilation) => ({
  version: compilation.version,
  policyHash: compilation.policyHash,
  providerFingerprint: compilation.providerFingerprint,
  fidelity: compilation.fidelity,
  adapter: compilation.adapter,
  toolIds: compilation.toolIds.toSorted(),
  nativeToolIds: compilation.nativeToolIds.toSorted(),
  gatewayToolIds: compilation.gatewayToolIds.toSorted(),
  controls: compilation.controls.toSorted(),
  limitations: compilation.limitations.toSorted(),
})

/** Whether two compilations grant the same, whenever they were made. */
export const sameToolCompilation = (left: ToolCompilation, right: ToolCompilation) =>
  JSON.stringify(canonical(left)) === JSON.stringify(canonical(right))

/** What a mission may use is settled with its first claim: a resume has to bring the same runner. */
export function compilationToClaim(mission: LocalMission, fresh: ToolCompilation, isResume: boolean): ToolCompilation {
  if (isResume && !mission.toolCompilation)
    throw new Error('The immutable mission tool compilation is unavailable for this resume.')
  if (isResume && mission.toolCompilation && !sameToolCompilation(mission.toolCompilation, fresh))
    throw new Error('The local runner fingerprint or tool controls changed since this mission was claimed.')
  if (fresh.fidelity === 'unsupported')
    throw new Error('The selected local runner cannot enforce this mission tool policy.')
  return isResume && mission.toolCompilation ? mission.toolCompilation : fresh
}

/** The compilation that the cloud granted: the one that the runner gets. */
export function grantedCompilation(claimed: LocalMission, asked: ToolCompilation): ToolCompilation {
  const granted = claimed.toolCompilation
  if (!granted || !sameToolCompilation(granted, asked))
    throw new Error('Quillon Cloud did not return the immutable compilation accepted for this mission.')
  return granted
}

/** Long enough for the clean-up after the mission's own limit, never a credential that lasts. */
export const missionMcpLeaseTtlSeconds = (missionTimeoutMs: number) =>
  Math.min(3_600, Math.max(60, Math.ceil(Math.max(0, missionTimeoutMs) / 1_000) + 60))
