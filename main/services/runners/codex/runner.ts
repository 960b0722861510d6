/*
 * Runs a mission through the Codex command line tool and turns what it prints into a result. The
 * prompt goes in on the tool's input, and readCodexLine reads the lines that come back. Answer,
 * usage and failure are gathered from them for the time after the run, while the events to be
 * shown are cleaned, cut and held to a budget. The repository is looked at before and after the
 * run, and the difference joins the result.
 */
import type { RunnerUsage } from '../../../../shared/missions.ts'
import { createCodexMissionHome } from '../environment/codex-home.ts'
import { buildLocalRunnerEnvironment } from '../environment/environment.ts'
import { snapshotRepositoryState, summarizeRepositoryChanges } from '../mission/changes.ts'
import { MAX_EVENT_MESSAGE_CHARS } from '../mission/input.ts'
import { LastWord } from '../mission/last-word.ts'
import { buildLocalPromptTelemetry, buildMissionPrompt } from '../mission/prompt.ts'
import { createOutputRedactor } from '../mission/redaction.ts'
import { type LocalRunnerResult, readCleanCompletion } from '../mission/result.ts'
import { localRunnerAbortError } from '../../../programs/abort.ts'
import { eventBudget } from '../../../programs/event-queue.ts'
import { runTool } from '../../../programs/run-tool.ts'
import { buildCodexExecArgs, type CodexMissionInput } from './args.ts'
import { readCodexLine } from './stream.ts'

const RUNNER = 'cli'
const MAX_EVENTS = 80
/** Codex minds that its home is a temporary one, in every run and at no loss. */
const HOME_WARNING = /^WARNING: .*could not create PATH aliases: .* under the system temporary directory .*\n?/m

/** Carries out one mission with `codex exec`, in a home of its own that is gone afterwards. */
export async function runCodexMission(input: CodexMissionInput): Promise<LocalRunnerResult> {
  const { mission, repository, toolPlan, signal, onEvent } = input
  const stopped = localRunnerAbortError(signal)
  if (stopped) throw stopped
  // Must come before the tool starts, as the summary of changes is measured against it.
  const baseline = input.baseline ?? (await snapshotRepositoryState(repository.path, signal))
  const prompt = buildMissionPrompt(mission, input)
  // Made right before the try: if an earlier step throws, there is no home to clear away.
  const home = await createCodexMissionHome()
  try {
    const environment = buildLocalRunnerEnvironment({
      provider: 'codex',
      missionEnv: toolPlan?.env,
      homeDir: home.homeDir,
    })
    // The home and the environment each bring texts to hide, so the redactor has to wait for both.
    const redact = createOutputRedactor({ ...input, redactions: [...home.redactions, ...environment.redactions] })
    // The warning is taken out first, because redaction could change the words that its pattern
    // looks for.
    const clean = (text: string) => redact(text.replace(HOME_WARNING, ''))
    const mayEmit = eventBudget(MAX_EVENTS)
    const startedAt = performance.now()
    const notes = { repositoryPath: repository.path, language: mission.language }
    const answer = new LastWord()
    let usage: RunnerUsage | undefined
    let failure: string | undefined

    onEvent({ event: 'local_runner_started', data: { runner: RUNNER, ...buildLocalPromptTelemetry(prompt) } })
    await runTool({
      name: 'Codex',
      executable: input.executablePath,
      args: buildCodexExecArgs(input),
      cwd: repository.path,
      env: { ...environment.env, ...home.env },
      input: prompt,
      signal,
      onStarted: input.onStarted,
      onEvent,
      clean,
      hasResult: answer.isResult,
      onLine(text, run) {
        const line = readCodexLine(text, notes)
        // Answer, tools, usage and failure are read before the budget is asked, so they still
        // count when no more events may be shown.
        if (line.isAnswer) answer.say(line.message)
        answer.goOnWith(line.tools)
        usage = line.usage ?? usage
        failure = line.failure ?? failure
        // The empty message is tested first, so a silent line uses up none of the budget that
        // events share with error text.
        if (!line.message || !mayEmit()) return
        // Cleaning comes before the cut; a secret cut in half would no longer be recognised.
        const message = clean(line.message).slice(0, MAX_EVENT_MESSAGE_CHARS)
        run.emit({ event: 'codex_event', data: { message, rawType: line.rawType || undefined } })
      },
      onErrorText(message, run) {
        if (mayEmit()) run.emit({ event: 'codex_stderr', data: { message } })
      },
      // A function, since the failure is known only after lines have been read.
      failureReason: () => failure,
    })

    const changes = await summarizeRepositoryChanges(repository.path, baseline)
    const completion = readCleanCompletion(answer.text, { mission }, clean)
    return {
      runner: RUNNER,
      ...completion,
      ...changes,
      ...(usage && { usage: { ...usage, durationMs: Math.round(performance.now() - startedAt) } }),
    }
  } finally {
    await home.cleanup()
  }
}
