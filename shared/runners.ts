/** The coding-agent tools and model servers that this computer can run missions with, in the order in which lists show them. */
export const LOCAL_RUNNER_PROVIDERS = [
  'codex',
  'claude',
  'cursor',
  'gemini',
  'antigravity',
  'cline',
  'continue',
  'aider',
  'opencode',
  'qwen',
  'goose',
  'copilot',
  'amp',
  'lmstudio',
  'anythingllm',
  'ollama',
] as const
export type LocalRunnerProvider = (typeof LOCAL_RUNNER_PROVIDERS)[number]

export type BuiltInRunnerProvider = 'codex' | 'claude' | 'cursor'
export type LocalApiRunnerProvider = 'lmstudio' | 'anythingllm' | 'ollama'
export type AdditionalRunnerProvider = Exclude<LocalRunnerProvider, BuiltInRunnerProvider | LocalApiRunnerProvider>

const RUNNER_LABELS: Record<LocalRunnerProvider, string> = {
  codex: 'Codex',
  claude: 'Claude Code',
  cursor: 'Cursor Agent',
  gemini: 'Gemini CLI',
  antigravity: 'Antigravity CLI',
  cline: 'Cline',
  continue: 'Continue',
  aider: 'Aider',
  opencode: 'OpenCode',
  qwen: 'Qwen Code',
  goose: 'Goose',
  copilot: 'GitHub Copilot CLI',
  amp: 'Amp',
  lmstudio: 'LM Studio',
  anythingllm: 'AnythingLLM',
  ollama: 'Ollama',
}

export function isLocalRunnerProvider(value: unknown): value is LocalRunnerProvider {
  return (LOCAL_RUNNER_PROVIDERS as readonly unknown[]).includes(value)
}

export function isLocalApiRunnerProvider(provider: unknown): provider is LocalApiRunnerProvider {
  return provider === 'lmstudio' || provider === 'anythingllm' || provider === 'ollama'
}

/** The command-line runners beyond the three that the program knows in depth. */
export function isAdditionalRunnerProvider(provider: unknown): provider is AdditionalRunnerProvider {
  return (
    isLocalRunnerProvider(provider) &&
    !isLocalApiRunnerProvider(provider) &&
    !['codex', 'claude', 'cursor'].includes(provider)
  )
}

export const runnerProviderLabel = (provider: string) =>
  isLocalRunnerProvider(provider) ? RUNNER_LABELS[provider] : RUNNER_LABELS.codex

export const REASONING_EFFORTS = ['low', 'medium', 'high', 'xhigh'] as const
export type ReasoningEffort = (typeof REASONING_EFFORTS)[number]

export interface ReasoningEffortOption {
  effort: ReasoningEffort
  description?: string
}

export const CLAUDE_PERMISSION_MODES = ['default', 'acceptEdits', 'plan'] as const
export type ClaudePermissionMode = (typeof CLAUDE_PERMISSION_MODES)[number]

/** What a runner can do by itself, without the cloud's mission tools. */
export const LOCAL_NATIVE_TOOL_IDS = ['repo.read', 'repo.write', 'terminal.exec', 'web.fetch', 'web.search'] as const
export type LocalNativeToolId = (typeof LOCAL_NATIVE_TOOL_IDS)[number]

export function isLocalNativeToolId(value: unknown): value is LocalNativeToolId {
  return (LOCAL_NATIVE_TOOL_IDS as readonly unknown[]).includes(value)
}

/** How faithfully a runner can be held to a tool policy. */
export type ToolFidelity = 'exact' | 'partial' | 'unsupported'

/** What a disposable run of the runner was seen to do; the signature is computed from the four facts. */
export interface RuntimeCanary {
  catalog: boolean
  allowedCall: boolean
  deniedCall: boolean
  noneWithoutPrompt: boolean
  signature: string
}

/** The part of a mission's tool policy that a runner, as probed at that moment, can be held to. */
export interface ToolCompilation {
  version: 3
  policyHash: string
  providerFingerprint: string
  fidelity: ToolFidelity
  /** The union of the next two lists. */
  toolIds: string[]
  nativeToolIds: string[]
  /** Served to the runner by the cloud's mission tool gateway. */
  gatewayToolIds: string[]
  adapter: string
  controls: string[]
  limitations: string[]
  /** For people; never compared. */
  compiledAt: string
}

export interface LocalRunnerToolControl {
  provider?: LocalRunnerProvider
  adapter: string
  providerFingerprint: string
  fidelity: ToolFidelity
  runtimeEvidenceDigest: string
  supportedToolIds: string[]
  controls: string[]
  limitations: string[]
  canary: RuntimeCanary
}

/** What this computer knows of one runner without asking for its models. */
export interface LocalRunnerSnapshot {
  provider: LocalRunnerProvider
  name: string
  cliAvailable: boolean
  state: string
  version?: string
  lastError?: string
}

export interface LocalRunnerModelCapabilities {
  chat: boolean
  reasoning: boolean
  repoEdits: boolean
  imageInput?: boolean
  imageGeneration?: boolean
  imageEditing?: boolean
  audioTranscription?: boolean
  streaming?: boolean
  responsesApi?: boolean
  toolCallsApi?: boolean
  requiresApiKey?: boolean
  requiresLocalServer?: boolean
  workspaceBacked?: boolean
}

export interface LocalRunnerModelOption {
  provider: LocalRunnerProvider
  value: string
  label: string
  description?: string
  /** Where the runner's model was found. */
  source: string
  ready: boolean
  capabilities: LocalRunnerModelCapabilities
  supportedReasoningEfforts?: ReasoningEffortOption[]
}

export interface LocalRunnerProviderCapabilities extends LocalRunnerModelCapabilities {
  headless: boolean
  models: boolean
  login: boolean
  localChatReplyV1?: boolean
  localMissionOutputVariablesV1?: boolean
}

export interface LocalRunnerProviderCatalog {
  provider: LocalRunnerProvider
  label: string
  state: 'ready' | 'needs_setup' | 'missing' | 'not_executable' | 'error'
  version?: string
  models: LocalRunnerModelOption[]
  /** What the user can do to make the runner ready. */
  actions: { kind: 'login' | 'setup'; label: string }[]
  capabilities: LocalRunnerProviderCapabilities
  lastError?: string
  toolControl?: LocalRunnerToolControl
}

export interface LocalRunnerModelCatalog {
  models: LocalRunnerModelOption[]
  providers: LocalRunnerProviderCatalog[]
  lastLoadedAt: string
  error?: string
}

/** What this computer declares to the cloud: every provider with a tool control that was probed just now. */
export type HostSyncCatalog = LocalRunnerModelCatalog

export interface SharedLocalRunnerModel {
  provider: LocalRunnerProvider
  value: string
}
