/*
 * Takes one mission from its prompt to a `LocalRunnerResult`: it refuses what cannot run, records
 * the state of the repository, starts the command-line tool there, passes its lines on as events,
 * and reads the last answer. The refusals come before the temporary home and folder are made, and
 * the baseline before the tool can write. Everything that the tool needs on disk for this mission
 * lives as long as the `try` block. One redactor, `clean`, serves the events, the failure text and
 * the completion.
 */
import { chmod, mkdtemp } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { runnerProviderLabel } from '../../../../shared/runners.ts'
import { localRunnerAbortError } from '../../../programs/abort.ts'
import { eventBudget } from '../../../programs/event-queue.ts'
import { runTool } from '../../../programs/run-tool.ts'
import { createCopilotMissionHome } from '../environment/copilot-home.ts'
import { buildLocalRunnerEnvironment, providerCredentialKeys } from '../environment/environment.ts'
import { removeRunnerTree, writeSecureText } from '../environment/temporary.ts'
import { snapshotRepositoryState, summarizeRepositoryChanges } from '../mission/changes.ts'
import { isWholeResult } from '../mission/completion-message.ts'
import { MAX_EVENT_MESSAGE_CHARS } from '../mission/input.ts'
import { assertPromptFits, buildLocalPromptTelemetry, buildMissionPrompt } from '../mission/prompt.ts'
import { createOutputRedactor } from '../mission/redaction.ts'
import { type LocalRunnerResult, readCleanCompletion } from '../mission/result.ts'
import type { AdditionalRunnerTarget, RunnerMission } from '../registry/runtimes.ts'
import type { AdditionalRunnerDefinition } from './definitions.ts'
import { OutputReader, readableFailure } from './output.ts'
import { overruleRepositoryVariables, refuseRepositoryFiles } from './repository-variables.ts'

/**
 * Notes from the output and from the error text draw on this one budget. When it is spent, further
 * ones are dropped, but the output is still read for the answer.
 */
const MAX_EVENTS = 80

/**
 * Puts a backslash before each quote and backslash, so that `ada's` becomes `'ada\'s'` and the
 * value cannot end its own quotes.
 */
const quoted = (text: string) => `'${text.replace(/['\\]/g, '\\$&')}'`

/** Carries out one mission with one of the further tools. */
export async function runAdditionalMission(
  input: RunnerMission<AdditionalRunnerTarget>,
  definition: AdditionalRunnerDefinition,
  helpText: string,
  baseEnv: NodeJS.ProcessEnv,
): Promise<LocalRunnerResult> {
  const { target, mission, repository, resume, toolPlan, signal, onEvent } = input
  const { provider, runner, promptMode } = definition
  const label = runnerProviderLabel(provider)
  // A mission that was stopped while it waited ends here, before the repository is looked at.
  const stopped = localRunnerAbortError(signal)
  if (stopped) throw stopped
  if (provider === 'continue')
    throw new Error(
      'Continue cannot run this mission until Quillon can resolve a complete isolated model and authentication configuration.',
    )
  // A variable that holds only spaces counts as missing, and one filled variable is enough.
  if (provider === 'copilot' && !providerCredentialKeys(provider).some((name) => baseEnv[name]?.trim()))
    throw new Error(
      'Copilot mission execution requires COPILOT_GITHUB_TOKEN, GH_TOKEN, or GITHUB_TOKEN because personal Copilot configuration is not used.',
    )
  await refuseRepositoryFiles(repository.path, definition, label)
  // A baseline of the caller goes first. Otherwise it is taken now, since
  // `summarizeRepositoryChanges` would count changes from before the snapshot as none of the
  // tool's.
  const baseline = input.baseline ?? (await snapshotRepositoryState(repository.path, signal))
  const prompt = buildMissionPrompt(mission, { runnerLabel: label, resume, toolPlan })
  // Only in this mode does the whole prompt become part of the command line, which an operating
  // system limits in length.
  if (promptMode === 'argument') assertPromptFits(prompt, label)

  const home = provider === 'copilot' ? await createCopilotMissionHome() : undefined
  const folder = promptMode === 'message-file' ? await mkdtemp(path.join(tmpdir(), 'quillon-runner-')) : undefined
  try {
    if (folder) await chmod(folder, 0o700)
    const promptFile = folder ? await writeSecureText(folder, 'mission.md', prompt) : ''
    const environment = buildLocalRunnerEnvironment({
      provider,
      baseEnv,
      missionEnv: { ...toolPlan.env, ...home?.env },
      homeDir: home?.homeDir,
    })
    const overruled = await overruleRepositoryVariables(repository.path, definition)
    // The later spread wins: a value of the mission's environment replaces the one from
    // `overruled`. The filter then keeps only names that the repository's files brought up, so the
    // file holds no other variable of the environment.
    const variables = Object.entries({ ...overruled, ...environment.env }).filter(([name]) => name in overruled)
    const variablesFile =
      folder && variables.length
        ? await writeSecureText(
            folder,
            'variables.env',
            variables.map(([name, value]) => `${name}=${quoted(value)}\n`).join(''),
          )
        : ''
    // It is made after both environments, because each adds its own texts to hide.
    const clean = createOutputRedactor({
      repository,
      toolPlan,
      executablePath: target.executablePath,
      executableLabel: `[local-${provider}-binary]`,
      redactions: [...(home?.redactions ?? []), ...environment.redactions],
    })
    const mayEmit = eventBudget(MAX_EVENTS)
    const output = new OutputReader(definition)
    onEvent({ event: 'local_runner_started', data: { runner, provider, ...buildLocalPromptTelemetry(prompt) } })
    await runTool({
      name: label,
      executable: target.executablePath,
      args: [
        ...target.argsPrefix,
        ...definition.runArgs({
          policy: toolPlan.args,
          query:
            promptMode === 'argument' ? prompt : `Execute the Quillon local mission described on stdin using ${label}.`,
          promptFile,
          variablesFile,
          model: definition.takesModel && target.model !== 'default' ? ['--model', target.model] : [],
          helpText,
        }),
      ],
      cwd: repository.path,
      env: { ...overruled, ...environment.env, ...definition.env },
      input: promptMode === 'stdin' ? prompt : '',
      signal,
      onStarted: input.onStarted,
      onEvent,
      clean,
      hasResult: () => isWholeResult(output.lastWord()),
      keepsBlankLines: true,
      onLine(text, run) {
        // `read` runs for every line, even with no budget left, because `lastWord` depends on it.
        // An empty message is skipped before `mayEmit` is asked, and so costs nothing.
        for (const { message, rawType } of output.read(text)) {
          if (!message || !mayEmit()) continue
          // Redaction comes before the cut: a secret cut in half at the limit would no longer be
          // recognised.
          const data = { provider, message: clean(message).slice(0, MAX_EVENT_MESSAGE_CHARS), rawType }
          run.emit({ event: 'local_runner_event', data })
        }
      },
      onErrorText(message, run) {
        if (mayEmit()) run.emit({ event: 'local_runner_stderr', data: { provider, message } })
      },
      failureReason: () => output.failure,
    }).catch((error: Error) => {
      // After a stop, the tool's own complaint is only a consequence, so the abort error takes its
      // place.
      throw localRunnerAbortError(signal) ?? new Error(readableFailure(error.message))
    })
    const answer = output.lastWord()
    // A run may end without an error and still be marked as unanswered. Then the failure that the
    // reader kept is thrown, and no result is built.
    if (output.isUnanswered) throw new Error(clean(output.failure!))
    const changes = await summarizeRepositoryChanges(repository.path, baseline)
    return { runner, ...readCleanCompletion(answer, { mission }, clean), ...changes }
  } finally {
    // This also runs when the tool fails or is stopped. Both removals are awaited, so the prompt
    // and variables are gone before the caller hears of the end.
    await home?.cleanup()
    if (folder) await removeRunnerTree(folder)
  }
}
