/*
 * Finds the Cursor agent on a computer and lists the models that it offers to the signed-in user.
 * Discovery yields the program and the arguments that go before a command, the sign-in adds its
 * variables, and the printed list is parsed into one option for each id. The base class supplies
 * the computer, the location and the last error that the methods here share. Problems with the
 * listing come back as an error text beside an empty list.
 */
import type { LocalRunnerModelOption } from '../../../../shared/runners.ts'
import type { CommandFailure } from '../../../programs/run-command.ts'
import { sanitizeRuntimeMessage } from '../../../programs/texts.ts'
import type { RunnerDiscoveryInfo } from '../locations/discovery-cache.ts'
import { CodingAgentRuntime } from '../runtime/coding-agent-runtime.ts'
import { discoverCursorRuntime } from './discovery.ts'
import { findNoModelsLine, parseCursorModelCatalog } from './model-list.ts'
import { cursorModelDisplayName, hasReasoningSuffix } from './model-variants.ts'
import { resolveCursorAuthEnv } from './sign-in.ts'

/**
 * Holds for each question separately, so a listing that needs both commands may take up to 20
 * seconds.
 */
const LISTING = { timeoutMs: 10_000, maxOutputBytes: 2 * 1024 ** 2 }

interface CursorModelCatalog {
  models: LocalRunnerModelOption[]
  /**
   * Taken before the agent is asked, so it tells when loading began.
   */
  lastLoadedAt: string
  /**
   * Set only when `models` is empty.
   */
  error?: string
}

/**
 * Keeps the full id with its effort and `fast`, as the agent needs it at the start. Merging the
 * variants into one model is left to toCursorSelectableModelOptions.
 */
const toConcreteOption = (id: string): LocalRunnerModelOption => ({
  provider: 'cursor',
  value: id,
  label: cursorModelDisplayName(id),
  description: 'Detected by Cursor Agent.',
  source: 'cursor-agent-models',
  ready: true,
  capabilities: { chat: true, repoEdits: true, reasoning: hasReasoningSuffix(id) },
})

export class CursorRuntimeService extends CodingAgentRuntime<RunnerDiscoveryInfo, CursorModelCatalog> {
  protected readonly provider = 'cursor'
  protected readonly loginArgs = ['login']

  /**
   * The result can be spread straight into the input of runCursorMission, which takes the path and
   * the prefix from it.
   */
  async resolveExecutionTarget() {
    return { ...(await this.locate()), runner: 'cursor-cli' as const }
  }

  protected search() {
    return discoverCursorRuntime(this.computer, this.locations)
  }

  protected missingMessage({ error }: RunnerDiscoveryInfo) {
    return error ?? 'Cursor Agent is not executable on this machine.'
  }

  /** One option for each variant that the agent lists for the user's own sign-in. */
  protected async loadModels(): Promise<CursorModelCatalog> {
    const lastLoadedAt = new Date().toISOString()
    const { executablePath, error } = await this.discoveryInfo()
    if (!executablePath)
      return { models: [], lastLoadedAt, error: error ?? 'Cursor Agent was not found on this machine.' }

    const { env, homeDir, platform } = this.computer
    // Everything comes from the given computer and not from the running process, so the sign-in
    // belongs to the same environment that the agent is run with.
    const { authEnv } = await resolveCursorAuthEnv({ env, homeDir, platform })
    // A line saying that there are no models is an answer too, and spares the second question.
    let output = await this.ask('models', authEnv)
    // Earlier versions know only the second way.
    if (!parseCursorModelCatalog(output).length && !findNoModelsLine(output))
      output = await this.ask('--list-models', authEnv)
    const models = parseCursorModelCatalog(output).map(toConcreteOption)
    if (models.length) {
      // Clears what an earlier failed listing left behind.
      this.lastError = undefined
      return { models, lastLoadedAt }
    }
    const reason = findNoModelsLine(output)
    this.lastError = reason
      ? sanitizeRuntimeMessage(reason)
      : 'Cursor Agent did not report any ready model for this account.'
    return { models, lastLoadedAt, error: this.lastError }
  }

  /** What the agent prints, or what it said when it failed. */
  private async ask(command: string, authEnv: Record<string, string>): Promise<string> {
    const { executablePath, argsPrefix } = await this.locate()
    const env = { ...this.computer.env, ...authEnv }
    // A failed run becomes text and not an exception, so the caller can search it for the agent's
    // reason in the same way as a normal answer.
    return this.computer.run(executablePath, [...argsPrefix, command], { ...LISTING, env }).then(
      ({ stdout, stderr }) => `${stdout}\n${stderr}`.trim(),
      (error: CommandFailure) => error.stderr.trim(),
    )
  }
}
