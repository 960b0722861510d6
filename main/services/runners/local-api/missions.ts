/*
 * Sends a mission to LM Studio as one chat request together with the mission's tool server, and
 * probes beforehand whether a model works with such a server. The probe yields a contract whose
 * controls must be among those of the mission's compiled policy, or the mission is refused before
 * anything is sent. Both post to the same route and read the reply in the same way, but the
 * mission throws on failure while the probe returns an unverified contract with a reason.
 */
import { runnerProviderLabel } from '../../../../shared/runners.ts'
import { buildLocalPromptTelemetry, buildMissionPrompt } from '../mission/prompt.ts'
import { type LocalRunnerResult, readCleanCompletion } from '../mission/result.ts'
import type { LmStudioMcpIntegration } from '../policy/plan.ts'
import { hasVerifiedLmStudioMcpContract, LM_STUDIO_MCP_CONTRACT_CONTROL } from '../policy/proofs.ts'
import type { LmStudioContract, LocalApiRunnerTarget, RunnerMission } from '../registry/runtimes.ts'
import { cancellationError, fetchJson } from './http.ts'
import { lmStudioProbeDigest, readAnswer, replyCleaner, toLmStudioEphemeralMcpIntegration } from './replies.ts'

/** For a whole answer of a model. */
export const LOCAL_API_RUN_TIMEOUT_MS = 180_000
export const EMPTY_ANSWER = 'LM Studio returned an empty response.'

/** Lets a model of LM Studio carry out a mission with the mission's own tools; it reaches no files. */
export async function runLocalApiMission(input: RunnerMission<LocalApiRunnerTarget>): Promise<LocalRunnerResult> {
  const { target, mission, resume, toolPlan, signal, onEvent } = input
  const { provider, runner, model, baseUrl } = target
  // Called before the work, after a failed request and after the answer, so that a cancellation is
  // reported as such and not as a failure or a result.
  const stop = () => {
    const stopped = cancellationError(signal)
    if (stopped) throw stopped
  }
  stop()
  const label = runnerProviderLabel(provider)
  if (provider !== 'lmstudio')
    throw new Error(`${label} cannot run a mission because it cannot enforce mission-scoped tool access.`)
  const { apiMcpIntegration, compilation, gatewayToolIds } = toolPlan
  if (!hasVerifiedLmStudioMcpContract(compilation.controls))
    throw new Error('LM Studio requires a verified selected-model MCP contract probe for this mission policy.')
  // Tools that were compiled but have no server to reach them would leave the model without them
  // unnoticed, so this fails instead.
  if (gatewayToolIds.length && !apiMcpIntegration)
    throw new Error('LM Studio did not receive a mission-scoped MCP integration for the compiled gateway tools.')

  const prompt = buildMissionPrompt(mission, { runnerLabel: label, resume, toolPlan })
  const say = (message: string) => onEvent({ event: 'local_runner_event', data: { provider, message } })
  onEvent({ event: 'local_runner_started', data: { runner, provider, ...buildLocalPromptTelemetry(prompt) } })
  say('Local model response started.')
  // Stays undefined when the mission has no tool server; spreading that into the body adds no key.
  const integrations = apiMcpIntegration && { integrations: [toLmStudioEphemeralMcpIntegration(apiMcpIntegration)] }
  const body = { model, input: prompt, stream: false, ...integrations }
  const ask = async () =>
    readAnswer(await fetchJson(`${baseUrl}/api/v1/chat`, { body, signal, timeoutMs: LOCAL_API_RUN_TIMEOUT_MS }))
  // Whatever went wrong, the mission ends here. A retry by another route would run it without its
  // tool policy.
  const answer = await ask().catch(() => {
    stop()
    // The other route of LM Studio takes no tools of a mission.
    throw new Error('LM Studio per-request MCP chat is unavailable, so this mission tool policy cannot be enforced.')
  })
  stop()
  say('Local model response completed.')
  // An empty answer is replaced by a fixed sentence before it is read, and the cleaner takes out
  // the server's address, the key and the mission's secrets.
  const completion = readCleanCompletion(answer || EMPTY_ANSWER, { mission }, replyCleaner(target, toolPlan))
  return { runner, ...completion, filesChanged: [], diffSummary: '' }
}

const NOT_VERIFIED = 'runtime_canary_not_verified'

/** Asks the model to call the one tool that it is handed. Whether it did, the tool's server knows. */
export async function probeLmStudioMissionPolicy(
  target: LocalApiRunnerTarget,
  integration: LmStudioMcpIntegration,
): Promise<LmStudioContract> {
  const { provider, model, baseUrl } = target
  // Sorted and without duplicates, so the digest does not depend on the order given: `['b', 'a',
  // 'b']` and `['a', 'b']` give the same one.
  const tools = [...new Set(integration.allowedTools)].toSorted()
  // Computed before the first check, so that a failed contract also carries the digest of what was
  // tried.
  const runtimeEvidenceDigest = lmStudioProbeDigest(target, integration.serverLabel, tools)
  const fail = (reason: string): LmStudioContract => ({
    verified: false,
    controls: [],
    limitations: [reason, NOT_VERIFIED],
    runtimeEvidenceDigest,
  })
  if (provider !== 'lmstudio') return fail('lmstudio_probe_provider_mismatch')
  const input = `Quillon is verifying a local capability. Call the ${integration.allowedTools[0]} tool exactly once. Only after it returns QUILLON_POLICY_PROBE_TOOL_OK, reply with QUILLON_POLICY_PROBE_OK. Do not perform any other action.`
  const body = { model, input, stream: false, integrations: [toLmStudioEphemeralMcpIntegration(integration, tools)] }
  let answer: string
  try {
    answer = readAnswer(await fetchJson(`${baseUrl}/api/v1/chat`, { body, timeoutMs: LOCAL_API_RUN_TIMEOUT_MS }))
  } catch {
    return fail('lmstudio_probe_request_rejected')
  }
  if (!answer) return fail('lmstudio_probe_empty_response')
  // The phrase may stand among other words; the reply need not equal it.
  if (!answer.includes('QUILLON_POLICY_PROBE_OK')) return fail('lmstudio_probe_response_unverified')
  const controls = ['api_allowed_tools', 'headless_ask_deny', LM_STUDIO_MCP_CONTRACT_CONTROL]
  // Even a verified contract keeps this limitation, since the probe covers the tool call and not
  // the runtime canary.
  return { verified: true, controls, limitations: [NOT_VERIFIED], runtimeEvidenceDigest }
}
