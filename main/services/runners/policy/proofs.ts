import { LOCAL_NATIVE_TOOL_IDS, type LocalRunnerProvider } from '../../../../shared/runners.ts'

/** The selected model was seen to use the tool server of one request. */
export const LM_STUDIO_MCP_CONTRACT_CONTROL = 'api_mcp_contract_verified'

const isWholeNativeSurface = (nativeToolIds: readonly string[]) =>
  LOCAL_NATIVE_TOOL_IDS.every((tool) => nativeToolIds.includes(tool))

const holds = (controls: readonly string[], ...names: string[]) => names.every((name) => controls.includes(name))

const isNativelyIsolated = (controls: readonly string[]) =>
  holds(controls, 'native_tool_allowlist', 'native_tool_denylist', 'headless_ask_deny')

export function hasVerifiedLmStudioMcpContract(controls: unknown): boolean {
  return (
    Array.isArray(controls) && holds(controls, 'api_allowed_tools', 'headless_ask_deny', LM_STUDIO_MCP_CONTRACT_CONTROL)
  )
}

/** Whether the runner can be kept to these of its own tools. */
export function canProveNativeToolSubset(
  provider: LocalRunnerProvider,
  nativeToolIds: readonly string[],
  controls: readonly string[],
): boolean {
  switch (provider) {
    case 'lmstudio':
      return !nativeToolIds.length && hasVerifiedLmStudioMcpContract(controls)
    case 'opencode':
      return (
        isWholeNativeSurface(nativeToolIds) ||
        (isNativelyIsolated(controls) && holds(controls, 'runtime_canary_verified'))
      )
    case 'goose':
      return nativeToolIds.length ? isWholeNativeSurface(nativeToolIds) : holds(controls, 'runtime_canary_verified')
    case 'codex':
    case 'cursor':
    case 'cline':
    case 'aider':
    case 'amp':
    case 'antigravity':
      return isWholeNativeSurface(nativeToolIds)
    default:
      return isWholeNativeSurface(nativeToolIds) || isNativelyIsolated(controls)
  }
}

/** Whether the runner takes the mission's tool server for one process, and no other server beside it. */
export function canInjectGateway(provider: LocalRunnerProvider, controls: readonly string[]): boolean {
  if (provider === 'lmstudio') return hasVerifiedLmStudioMcpContract(controls)
  if (provider === 'claude') return holds(controls, 'mcp_ephemeral_config', 'strict_mcp_config')
  return holds(controls, 'mcp_ephemeral_config')
}

/** Whether a mission without any tool can be kept from using one. */
export function canProveNoAuthority(provider: LocalRunnerProvider, controls: readonly string[]): boolean {
  if (provider === 'lmstudio') return hasVerifiedLmStudioMcpContract(controls)
  if (provider === 'codex' || provider === 'amp') return false
  if (!holds(controls, 'runtime_canary_verified')) return false
  if (provider === 'goose') return true
  return (
    isNativelyIsolated(controls) &&
    holds(controls, 'mcp_ephemeral_config') &&
    (provider !== 'claude' || holds(controls, 'strict_mcp_config'))
  )
}

/** Runners without a tool list for one process: they run with all their own tools and no mission tool, or not at all. */
export const isBestEffortFullSurfaceProvider = (provider: LocalRunnerProvider) =>
  ['cursor', 'cline', 'aider', 'goose', 'antigravity'].includes(provider)
