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

export type ReasoningEffort = 'low' | 'medium' | 'high' | 'xhigh'
export type ClaudePermissionMode = 'default' | 'acceptEdits' | 'plan'

export type ToolFidelity = 'exact' | 'partial' | 'unsupported'

/** The part of a mission's tool policy that a runner, as probed at that moment, can be held to. */
export interface ToolCompilation {
  version: 3
  policyHash: string
  providerFingerprint: string
  fidelity: ToolFidelity
  toolIds: string[]
  nativeToolIds: string[]
  gatewayToolIds: string[]
  adapter: string
  controls: string[]
  limitations: string[]
  compiledAt: string
}
