import { mkdtemp } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import {
  LOCAL_NATIVE_TOOL_IDS,
  runnerProviderLabel,
  type LocalRunnerProvider,
  type ToolCompilation,
} from '../../../../shared/runners.ts'
import type { MissionMcpLease } from '../../cloud/records.ts'
import { once, removeRunnerTree } from '../environment/temporary.ts'
import { assertCompilationProvider, normalizeCompilation } from './compilation.ts'
import { unique } from './fingerprint.ts'
import {
  canInjectGateway,
  canProveNativeToolSubset,
  canProveNoAuthority,
  isBestEffortFullSurfaceProvider,
} from './proofs.ts'
import { canRepresentNativeToolSubset } from './native-names.ts'
import { SESSION_POLICIES } from './session/index.ts'

/** A tool server that a model server is handed for one request. */
export interface LmStudioMcpIntegration {
  serverLabel: string
  serverUrl: string
  allowedTools: string[]
  authorization: string
}

/** What holds one runner to its mission's tool policy. */
export interface LocalRunnerExecutionPlan {
  compilation: ToolCompilation
  nativeToolIds: string[]
  nativeDeniedToolIds: string[]
  gatewayToolIds: string[]
  /** Goes on the runner's command line. */
  args: string[]
  /** Goes into the runner's environment. */
  env: Record<string, string>
  /** Must never be shown, stored or sent. */
  redactions: string[]
  apiMcpIntegration?: LmStudioMcpIntegration
  /** Removes what the plan created; further calls do nothing. */
  cleanup: () => Promise<void>
}

interface PlanInput {
  provider: LocalRunnerProvider
  compilation: unknown
  gateway?: MissionMcpLease
  repositoryPath: string
  /** Where the policy files go. Gemini ignores those below a folder that everybody may write to. */
  privateFolder?: string
}

const nothingToRemove = async () => {}

/** Turns the compilation that the cloud accepted into a launch plan, or refuses: it trusts nothing that it is given. */
export async function createLocalRunnerExecutionPlan(input: PlanInput): Promise<LocalRunnerExecutionPlan> {
  const { provider, gateway, repositoryPath, privateFolder = tmpdir() } = input
  const compilation = normalizeCompilation(input.compilation)
  assertCompilationProvider(compilation, provider)
  assertEnforceable(provider, compilation, gateway)

  const { nativeToolIds, gatewayToolIds } = compilation
  const plan: LocalRunnerExecutionPlan = {
    compilation,
    nativeToolIds,
    nativeDeniedToolIds: LOCAL_NATIVE_TOOL_IDS.filter((id) => !nativeToolIds.includes(id)),
    gatewayToolIds,
    args: [],
    env: {},
    redactions: gateway ? [gateway.token, `Bearer ${gateway.token}`, gateway.url] : [],
    cleanup: nothingToRemove,
  }
  if (provider === 'codex') {
    if (gateway) plan.env['QUILLON_MISSION_MCP_TOKEN'] = gateway.token
    return { ...plan, args: codexArgs(gateway, gatewayToolIds) }
  }
  if (provider === 'lmstudio') return { ...plan, apiMcpIntegration: gatewayIntegration(gateway, gatewayToolIds) }
  if (isBestEffortFullSurfaceProvider(provider) && !gatewayToolIds.length) return plan
  const sessionPolicyPlan = SESSION_POLICIES[provider]
  if (!sessionPolicyPlan) throw new Error(`${planLabel(provider)} has no verified session-scoped tool policy adapter.`)

  // The system gives such a folder to its owner alone.
  const folder = await mkdtemp(path.join(privateFolder, 'quillon-mission-tools-'))
  const cleanup = once(() => removeRunnerTree(folder))
  try {
    const { args, env, sensitivePaths } = await sessionPolicyPlan({ ...plan, gateway, folder, repositoryPath })
    const redactions = unique([...plan.redactions, folder, ...sensitivePaths])
    return { ...plan, args, env, redactions, cleanup }
  } catch (error) {
    await cleanup()
    throw error
  }
}

function assertEnforceable(
  provider: LocalRunnerProvider,
  { policyHash, fidelity, nativeToolIds, gatewayToolIds, controls }: ToolCompilation,
  gateway: MissionMcpLease | undefined,
) {
  const refuse = (message: string) => {
    throw new Error(message)
  }
  if (provider === 'anythingllm' || provider === 'ollama')
    refuse(`${planLabel(provider)} cannot enforce a mission-scoped tool policy.`)
  if (provider === 'continue')
    refuse(
      'Continue cannot run this mission until Quillon can resolve a complete isolated model and authentication configuration.',
    )
  if (fidelity === 'unsupported') refuse('The selected local runner cannot enforce this mission tool policy.')
  if (gatewayToolIds.length && !gateway) refuse('Mission MCP gateway lease is required before launching this runner.')
  if (gateway && (gateway.policyHash !== policyHash || !gateway.missionRunId))
    refuse('Mission MCP gateway lease does not match the compiled policy.')
  if (!canRepresentNativeToolSubset(provider, nativeToolIds))
    refuse('The selected local runner does not expose effective names for every requested native tool.')
  if (!canProveNativeToolSubset(provider, nativeToolIds, controls))
    refuse('The selected local runner cannot prove that native tools are limited to this mission policy.')
  if (gatewayToolIds.length && !canInjectGateway(provider, controls))
    refuse('The selected local runner cannot inject the mission MCP gateway for this policy.')
  if (!nativeToolIds.length && !gatewayToolIds.length && !canProveNoAuthority(provider, controls))
    refuse('The selected local runner cannot prove a no-tools mission is isolated from native and MCP capabilities.')
}

/** These messages name the lesser known runners by their id. */
const planLabel = (provider: LocalRunnerProvider) =>
  ['claude', 'cursor', 'lmstudio', 'anythingllm', 'ollama', 'antigravity'].includes(provider)
    ? runnerProviderLabel(provider)
    : provider

/** Replaces the whole table of tool servers, so that none of the user's own is inherited. The token stays out of it. */
function codexArgs(gateway: MissionMcpLease | undefined, gatewayToolIds: string[]) {
  if (!gateway) return ['-c', 'mcp_servers={}']
  const server = [
    `url=${JSON.stringify(gateway.url)}`,
    'bearer_token_env_var="QUILLON_MISSION_MCP_TOKEN"',
    `enabled_tools=${JSON.stringify(gatewayToolIds)}`,
    'disabled_tools=[]',
    'default_tools_approval_mode="approve"',
    'required=true',
  ]
  return ['-c', `mcp_servers={quillon={${server.join(',')}}}`]
}

function gatewayIntegration(gateway: MissionMcpLease | undefined, allowedTools: string[]) {
  if (!gateway || !allowedTools.length) return undefined
  return { serverLabel: 'quillon', serverUrl: gateway.url, allowedTools, authorization: `Bearer ${gateway.token}` }
}
