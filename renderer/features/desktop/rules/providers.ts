/*
 * Gathers what the screens need to know about each runner: its place in lists, its install page,
 * its accent colour and whether it is available here. The tables are keyed by provider, and the
 * lookups cover a provider that a partial table leaves out.
 */
import type { CodexRuntimeSnapshot } from '../../../../shared/bridge/codexRuntime.ts'
import type { ToolDescriptor } from '../../../../shared/bridge/tools.ts'
import type { LocalRunnerProvider } from '../../../../shared/runners.ts'
import type { Hue } from '../../../ui/format/hues.ts'

/** The order in which this computer's screens list the runners: those that most people have come first. */
export const RUNNER_PROVIDER_ORDER: readonly LocalRunnerProvider[] = [
  'cursor',
  'codex',
  'claude',
  'lmstudio',
  'anythingllm',
  'ollama',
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
]

/**
 * A provider missing from the order would get -1 from the search and come first; 99 puts it last.
 * That works while the list stays shorter than that: its last index is now 15.
 */
const rankOf = (provider: LocalRunnerProvider) => {
  const rank = RUNNER_PROVIDER_ORDER.indexOf(provider)
  return rank < 0 ? 99 : rank
}
/**
 * For `sort`: claude (2) against ollama (5) gives -3, so claude comes first. Two unlisted
 * providers give 0 and keep the order they had.
 */
export const byProvider = (a: { provider: LocalRunnerProvider }, b: { provider: LocalRunnerProvider }) =>
  rankOf(a.provider) - rankOf(b.provider)

/** Under which id the list of tools has a runner; Codex has a runtime of its own instead. */
const TOOL_IDS: Partial<Record<LocalRunnerProvider, string>> = {
  claude: 'claude-code',
  cursor: 'cursor-agent',
  gemini: 'gemini-cli',
  antigravity: 'antigravity-cli',
  cline: 'cline-cli',
  continue: 'continue-cli',
  aider: 'aider-cli',
  opencode: 'opencode-cli',
  qwen: 'qwen-code',
  goose: 'goose-cli',
  copilot: 'copilot-cli',
  amp: 'amp-cli',
  lmstudio: 'lmstudio-local',
  anythingllm: 'anythingllm-local',
  ollama: 'ollama-local',
}

/** Where people read how to install a runner. */
export const RUNNER_INSTALL_DOC_LINKS: Partial<Record<LocalRunnerProvider, string>> = {
  codex: 'https://developers.openai.com/codex/cli',
  claude: 'https://docs.claude.com/en/docs/claude-code/setup',
  cursor: 'https://docs.cursor.com/en/cli/installation',
  gemini: 'https://github.com/google-gemini/gemini-cli#readme',
  antigravity: 'https://antigravity.google/docs',
  cline: 'https://docs.cline.bot/cline-cli/installation',
  continue: 'https://docs.continue.dev/guides/cli',
  aider: 'https://aider.chat/docs/install.html',
  opencode: 'https://opencode.ai/docs',
  qwen: 'https://github.com/QwenLM/qwen-code#readme',
  goose: 'https://block.github.io/goose/docs/getting-started/installation',
  copilot: 'https://docs.github.com/en/copilot/how-tos/set-up/install-copilot-cli',
  amp: 'https://ampcode.com/manual',
}

export function isRunnerAvailable(
  provider: LocalRunnerProvider,
  codexRuntime: CodexRuntimeSnapshot,
  tools: readonly ToolDescriptor[],
): boolean {
  // Must come before the tool lookup, because codex has no tool id and would count as unavailable
  // there.
  if (provider === 'codex') return codexRuntime.cliAvailable
  // Being listed is not enough, the status must be available too. A provider without a tool id
  // compares against undefined, matches no tool and gives false.
  return tools.some(({ id, status }) => id === TOOL_IDS[provider] && status === 'available')
}

/**
 * Runners without an entry, such as aider, get slate from the function below.
 */
const ACCENTS: Partial<Record<LocalRunnerProvider, Hue>> = {
  cursor: 'cyan',
  codex: 'blue',
  claude: 'amber',
  gemini: 'indigo',
  antigravity: 'indigo',
  lmstudio: 'emerald',
  anythingllm: 'emerald',
  ollama: 'emerald',
}
export const runnerProviderAccent = (provider: LocalRunnerProvider): Hue => ACCENTS[provider] ?? 'slate'
