/*
 * Turns what the runners report about themselves into the list of tools shown to the user. Each
 * call asks for new snapshots, describes Codex first, then every other runner in the order of its
 * snapshot, and ends with a fixed shell entry. Codex has its own description because it can run
 * through a server or its CLI, while the others share one wording filled in from a table. Nothing
 * is kept between calls, and a failure to get the snapshots reaches the caller.
 */
import type { ToolDescriptor } from '../../../shared/bridge/tools.ts'
import { type LocalRunnerProvider, type LocalRunnerSnapshot, runnerProviderLabel } from '../../../shared/runners.ts'

/** For each runner but Codex: its id, what it is, and as what it is detected. */
const TOOLS: Record<Exclude<LocalRunnerProvider, 'codex'>, [id: string, description: string, subject: string]> = {
  claude: ['claude-code', 'Claude Code CLI runner for Quillon missions', 'Claude Code runner'],
  cursor: ['cursor-agent', 'Cursor Agent CLI runner for Quillon missions', 'Cursor Agent runner'],
  gemini: ['gemini-cli', 'Gemini CLI runner for Quillon missions', 'Gemini CLI'],
  antigravity: ['antigravity-cli', 'Google Antigravity CLI (agy) runner for Quillon missions', 'Antigravity CLI'],
  cline: ['cline-cli', 'Cline CLI runner for Quillon missions', 'Cline CLI'],
  continue: ['continue-cli', 'Continue CLI runner for Quillon missions', 'Continue CLI'],
  aider: ['aider-cli', 'Aider CLI runner for Quillon missions', 'Aider CLI'],
  opencode: ['opencode-cli', 'OpenCode CLI runner for Quillon missions', 'OpenCode CLI'],
  qwen: ['qwen-code', 'Qwen Code CLI runner for Quillon missions', 'Qwen Code CLI'],
  goose: ['goose-cli', 'Goose CLI runner for Quillon missions', 'Goose CLI'],
  copilot: ['copilot-cli', 'GitHub Copilot CLI runner for Quillon missions', 'GitHub Copilot CLI'],
  amp: ['amp-cli', 'Amp CLI runner for Quillon missions', 'Amp CLI'],
  lmstudio: ['lmstudio-local', 'LM Studio model server for Quillon responses', 'LM Studio local server'],
  anythingllm: ['anythingllm-local', 'AnythingLLM workspace API for Quillon responses', 'AnythingLLM local API'],
  ollama: ['ollama-local', 'Ollama model server for Quillon responses', 'Ollama local server'],
}

/**
 * Does not depend on any snapshot: it is listed on every computer, disabled and with its reason.
 */
const SHELL: ToolDescriptor = {
  id: 'shell',
  name: 'Shell local',
  description: 'Execution shell prevue plus tard avec consentement explicite.',
  status: 'disabled',
  executionEnabled: false,
  reason: 'Desactive volontairement dans le squelette MVP.',
  requiresApproval: true,
}

/**
 * Ties the status to whether the tool may run, so the two cannot disagree. Approval is required
 * either way. The const assertion keeps the literal status values, which a plain string type would
 * lose.
 */
const readiness = (isAvailable: boolean) =>
  ({ status: isAvailable ? 'available' : 'missing', executionEnabled: isAvailable, requiresApproval: true }) as const

/**
 * Codex is described even when no snapshot mentions it. It then counts as missing, so the list has
 * an entry for it in any case.
 */
function describeCodex(snapshot: LocalRunnerSnapshot | undefined): ToolDescriptor {
  const { cliAvailable = false, state = 'missing' } = snapshot ?? {}
  // These are the states in which a server is not running but may still be started. For
  // 'fallback_cli' with the CLI present, the details read 'CLI available', 'Local server can be
  // started automatically' and 'Using CLI fallback'.
  const canStartServer = state === 'ready' || state === 'fallback_cli'
  const server = canStartServer ? 'Local server can be started automatically' : 'Server fallback unavailable'
  return {
    id: 'codex-runtime',
    name: 'Codex Runtime',
    description: 'Automatic local Codex runtime with CLI fallback.',
    provider: 'codex',
    ...readiness(cliAvailable),
    reason: cliAvailable ? 'Automatic mode ready.' : 'Codex CLI not found or not executable.',
    details: [
      cliAvailable ? 'CLI available' : 'CLI missing',
      state === 'app_server_ready' ? 'Local server ready' : server,
      ...(state === 'fallback_cli' ? ['Using CLI fallback'] : []),
    ],
    runtimeState: state,
  }
}

/**
 * Gives a list of one or none, so that flatMap can leave a runner out without a separate filter.
 */
function describeRunner({ provider, cliAvailable, version, lastError }: LocalRunnerSnapshot): ToolDescriptor[] {
  // Codex already has its entry from describeCodex and would otherwise appear twice. The check
  // also narrows the provider to the keys that the table has.
  if (provider === 'codex') return []
  const [id, description, subject] = TOOLS[provider]
  // Used only when the runner is absent and gave no error of its own. Antigravity also names its
  // command here: 'Antigravity CLI (agy) was not detected.'
  const missing = `${provider === 'antigravity' ? `${subject} (agy)` : subject} was not detected.`
  return [
    {
      id,
      name: runnerProviderLabel(provider),
      description: `Local ${description}.`,
      provider,
      ...readiness(cliAvailable),
      reason: cliAvailable ? `${subject} is available.` : lastError || missing,
      details: [version, lastError].filter((detail) => detail !== undefined),
    },
  ]
}

/** The tools of this computer that missions and AI jobs can use, and whether each is ready. */
export class ToolRegistryService {
  /**
   * Only the one method is asked for, so any object that can give snapshots will do.
   */
  private readonly runners: { snapshots(): Promise<LocalRunnerSnapshot[]> }

  constructor(runners: { snapshots(): Promise<LocalRunnerSnapshot[]> }) {
    this.runners = runners
  }

  async list(): Promise<ToolDescriptor[]> {
    const snapshots = await this.runners.snapshots()
    const codex = snapshots.find(({ provider }) => provider === 'codex')
    return [describeCodex(codex), ...snapshots.flatMap(describeRunner), SHELL]
  }
}
