import { LOCAL_NATIVE_TOOL_IDS, type LocalRunnerProvider, type ToolFidelity } from '../../../../shared/runners.ts'
import { unique } from './fingerprint.ts'
import { LM_STUDIO_MCP_CONTRACT_CONTROL } from './proofs.ts'

export interface LocalToolAdapter {
  /** Name and revision; part of every fingerprint. */
  id: string
  /**
   * `exact_candidate` can hold a mission to its policy exactly once a run was seen to do so; `partial_native` offers its
   * own tools only as a whole; `unsupported` never holds tool authority.
   */
  kind: 'exact_candidate' | 'partial_native' | 'unsupported'
  /** Of a ready runner. */
  fidelity: Exclude<ToolFidelity, 'exact'>
  supportedToolIds: readonly string[]
  /** The tools are offered even when the runner takes no list of allowed tools. */
  supportsFullSurfaceWithoutControls: boolean
  exactRequirements: readonly string[]
  limitations: readonly string[]
}

const ISOLATION = ['headless_ask_deny', 'mcp_ephemeral_config', 'native_tool_allowlist', 'native_tool_denylist']
const ALL_BUT_SEARCH = LOCAL_NATIVE_TOOL_IDS.filter((id) => id !== 'web.search')

const wholeSurface = (id: string, ...limitations: string[]): LocalToolAdapter => ({
  id,
  kind: 'partial_native',
  fidelity: 'partial',
  supportedToolIds: LOCAL_NATIVE_TOOL_IDS,
  supportsFullSurfaceWithoutControls: true,
  exactRequirements: [],
  limitations,
})

const exactCandidate = (
  id: string,
  supportedToolIds: readonly string[],
  exactRequirements: readonly string[],
  ...limitations: string[]
): LocalToolAdapter => ({
  id,
  kind: 'exact_candidate',
  fidelity: 'partial',
  supportedToolIds,
  supportsFullSurfaceWithoutControls: false,
  exactRequirements,
  limitations,
})

const unsupported = (id: string, limitation: string): LocalToolAdapter => ({
  id,
  kind: 'unsupported',
  fidelity: 'unsupported',
  supportedToolIds: [],
  supportsFullSurfaceWithoutControls: false,
  exactRequirements: [],
  limitations: [limitation],
})

const LM_STUDIO_CONTRACT = ['api_allowed_tools', 'headless_ask_deny', LM_STUDIO_MCP_CONTRACT_CONTROL]
const NOT_PROVABLE = 'session_scoped_tool_enforcement_not_provable'

/** How far each runner can be held to a mission's tool policy. */
export const localToolAdapter: Record<LocalRunnerProvider, LocalToolAdapter> = {
  codex: wholeSurface('codex-cli-v4', 'builtin_tools_not_fully_isolatable'),
  claude: exactCandidate('claude-cli-v4', LOCAL_NATIVE_TOOL_IDS, [...ISOLATION, 'strict_mcp_config']),
  cursor: wholeSurface('cursor-cli-v4', NOT_PROVABLE),
  gemini: exactCandidate('gemini-cli-v4', ['repo.read'], ISOLATION, 'native_tool_mapping_version_gated'),
  antigravity: wholeSurface('antigravity-cli-v4', NOT_PROVABLE),
  cline: wholeSurface('cline-cli-v4', NOT_PROVABLE),
  continue: unsupported('continue-cli-v4', 'complete_isolated_model_auth_config_unavailable'),
  aider: wholeSurface('aider-cli-v4', NOT_PROVABLE),
  opencode: {
    ...exactCandidate('opencode-cli-v4', LOCAL_NATIVE_TOOL_IDS, ISOLATION, 'managed_config_effectiveness_not_verified'),
    supportsFullSurfaceWithoutControls: true,
  },
  qwen: exactCandidate('qwen-cli-v4', ALL_BUT_SEARCH, ISOLATION, 'web_search_not_proven'),
  goose: wholeSurface('goose-cli-v4', NOT_PROVABLE, 'none_requires_runtime_canary'),
  copilot: exactCandidate(
    'copilot-cli-v4',
    ALL_BUT_SEARCH,
    ISOLATION,
    'web_search_not_proven',
    'isolated_copilot_home_required',
  ),
  amp: wholeSurface('amp-cli-v4', 'managed_settings_may_override_runtime_policy'),
  lmstudio: exactCandidate('lmstudio-api-v4', [], LM_STUDIO_CONTRACT, 'per_request_mcp_requires_lmstudio_0_4_or_later'),
  anythingllm: unsupported('anythingllm-api-v4', 'native_tool_enforcement_not_provable'),
  ollama: unsupported('ollama-api-v1', 'native_tool_enforcement_not_provable'),
}

const DOCUMENTED_CONTROLS: Partial<Record<LocalRunnerProvider, string[]>> = {
  codex: ['mcp_ephemeral_config'],
  claude: [...ISOLATION, 'strict_mcp_config'],
  gemini: ISOLATION,
  continue: ISOLATION,
  opencode: ['mcp_ephemeral_config'],
  qwen: ISOLATION,
  copilot: ISOLATION,
  amp: ['mcp_ephemeral_config'],
}

/** What the runner's documentation promises of the installed version; nothing is run to find out. */
export const documentedControls = (provider: LocalRunnerProvider, version: string | undefined): string[] =>
  isVersionKnown(version) && /\d/.test(version) ? (DOCUMENTED_CONTROLS[provider] ?? []) : []

export const isVersionKnown = (version: string | undefined): version is string => !!version && version !== 'unknown'

/** Controls and limitations are names; whatever else a probe reports is dropped. */
export const uniqueControls = (list: Iterable<string>) =>
  unique([...list].filter((name) => /^[a-z][a-z0-9_]{0,79}$/.test(name)))

/** The tools that a runner with these controls can be granted. */
export function grantableToolIds(adapter: LocalToolAdapter, fidelity: ToolFidelity, controls: readonly string[]) {
  const isOffered = adapter.supportsFullSurfaceWithoutControls || controls.includes('native_tool_allowlist')
  return fidelity !== 'unsupported' && isOffered ? unique(adapter.supportedToolIds) : []
}
