import type { LocalApiRunnerProvider, LocalRunnerProvider } from '../../../../shared/runners.ts'

export type LocatableRunnerProvider = Exclude<LocalRunnerProvider, LocalApiRunnerProvider>

/** The commands of each runner that is a file on this computer, in the order of the search. */
export const LOCATABLE_RUNNER_COMMANDS: Record<LocatableRunnerProvider, string[]> = {
  codex: ['codex'],
  claude: ['claude'],
  cursor: ['cursor-agent', 'cursor'],
  gemini: ['gemini'],
  antigravity: ['agy'],
  cline: ['cline'],
  continue: ['cn', 'continue'],
  aider: ['aider'],
  opencode: ['opencode'],
  qwen: ['qwen'],
  goose: ['goose'],
  copilot: ['copilot', 'gh'],
  amp: ['amp'],
}

export const isLocatableRunnerProvider = (provider: string): provider is LocatableRunnerProvider =>
  Object.hasOwn(LOCATABLE_RUNNER_COMMANDS, provider)

/** macOS applications that carry a runner, under the identifiers by which the system knows them wherever they are. */
export const RUNNER_MAC_BUNDLE_IDS: Partial<Record<LocalRunnerProvider, string[]>> = {
  codex: ['com.openai.codex'],
  cursor: ['com.todesktop.230313mzl4w4u92'],
}
