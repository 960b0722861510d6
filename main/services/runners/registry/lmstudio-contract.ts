/*
 * Puts the contract question to an LM Studio model by way of a temporary tool server. Two
 * witnesses must agree: the runtime's verdict on the run, and the server's own record that its
 * tool was called. If either is lacking or a step fails, the result has no controls and a
 * limitation that names the reason.
 */
import { uniqueControls } from '../policy/adapters.ts'
import { startLmStudioPolicyProbeServer } from './lmstudio-probe-server.ts'
import type { LocalApiRunnerRuntime, LocalApiRunnerTarget } from './runtimes.ts'

export interface ContractProbe {
  controls: string[]
  limitations: string[]
  runtimeEvidenceDigest?: string
}

/**
 * Proves that the selected model calls the tools that it is handed for one request. Neither its word for it nor the call
 * alone is enough.
 */
export async function probeLmStudioContract(
  target: LocalApiRunnerTarget | undefined,
  localApi: LocalApiRunnerRuntime | undefined,
): Promise<ContractProbe> {
  if (!localApi || target?.provider !== 'lmstudio')
    return { controls: [], limitations: ['lmstudio_selected_model_mcp_contract_not_verified'] }
  try {
    // Started inside the outer `try`, so a server that cannot start also ends as a failed probe
    // and not as a rejection.
    const server = await startLmStudioPolicyProbeServer()
    try {
      const probe = await localApi.probeLmStudioMissionPolicy(target, server.integration)
      const { controls, limitations, runtimeEvidenceDigest } = probe
      if (probe.verified && server.wasToolCalled()) return { controls, limitations, runtimeEvidenceDigest }
      const reason = probe.verified ? 'probe_tool_not_called' : 'contract_not_verified'
      return {
        controls: [],
        limitations: uniqueControls([...limitations, `lmstudio_selected_model_mcp_${reason}`]),
        runtimeEvidenceDigest,
      }
    } finally {
      // A rejection in `finally` would replace the result that was already decided, so a failed
      // cleanup is only logged.
      await server.close().catch(() => console.warn('[desktop] LM Studio policy probe cleanup failed.'))
    }
  } catch {
    return { controls: [], limitations: ['lmstudio_selected_model_mcp_contract_probe_failed'] }
  }
}
