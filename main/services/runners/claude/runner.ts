/*
 * Runs Claude Code once for a mission and turns its stream of JSON lines into events and a result.
 * The state of the repository is recorded before the start and compared after the end, while the
 * prompt goes in through stdin. Between the two, each line feeds the last word, the reason for a
 * failure and a timer that ends a program with nothing left to do. Text passes the redactor before
 * it goes into an event or the result.
 */
import { buildLocalRunnerEnvironment } from '../environment/environment.ts'
import { snapshotRepositoryState, summarizeRepositoryChanges } from '../mission/changes.ts'
import { readCompletionContract } from '../mission/completion-message.ts'
import { MAX_EVENT_MESSAGE_CHARS, type MissionRunnerInput } from '../mission/input.ts'
import { LastWord } from '../mission/last-word.ts'
import { buildLocalPromptTelemetry, buildMissionPrompt } from '../mission/prompt.ts'
import { createOutputRedactor } from '../mission/redaction.ts'
import { type LocalRunnerResult, readCleanCompletion } from '../mission/result.ts'
import { localRunnerAbortError } from '../../../programs/abort.ts'
import { eventBudget } from '../../../programs/event-queue.ts'
import { runTool } from '../../../programs/run-tool.ts'
import { parseClaudeStreamJsonLine } from './stream.ts'

const RUNNER = 'claude-cli'
/**
 * Messages and error texts draw on the same 80; the start event is sent without asking the budget.
 */
const MAX_EVENTS = 80
/**
 * Claude Code stays for the commands that it left running, such as a server, and goes on when one of them ends. With its
 * work done it has nothing to wait for.
 */
const BACKGROUND_MS = 5 * 60_000
/**
 * After a finished mission, the program gets two seconds to end by itself.
 */
const LEAVE_MS = 2_000
/** Stands on the command line, where others could read the mission itself. */
const CLAUDE_STDIN_QUERY = 'Execute the Quillon local mission described on stdin.'

export interface ClaudeMissionInput extends MissionRunnerInput {
  claudeModel?: string | null
  /** Counts only without a tool plan, which sets its own. */
  permissionMode: string
}

/**
 * The prefix has to come first, because it belongs to the way the program is started. With the
 * mode `plan` and the model `claude-opus-5`, the options end in `--permission-mode plan --model
 * claude-opus-5`, followed by the query. An empty or missing model leaves the choice to Claude
 * Code.
 */
export function buildClaudeExecArgs(input: ClaudeMissionInput): string[] {
  const { argsPrefix = [], toolPlan, permissionMode, claudeModel } = input
  return [
    ...argsPrefix,
    '-p',
    '--output-format',
    'stream-json',
    '--verbose',
    ...(toolPlan?.args ?? ['--permission-mode', permissionMode]),
    ...(claudeModel ? ['--model', claudeModel] : []),
    CLAUDE_STDIN_QUERY,
  ]
}

/** Carries out one mission with Claude Code, under the user's own sign-in and settings. */
export async function runClaudeMission(input: ClaudeMissionInput): Promise<LocalRunnerResult> {
  const { mission, repository, toolPlan, resume, signal, onEvent } = input
  const stopped = localRunnerAbortError(signal)
  if (stopped) throw stopped
  // Has to happen before the program starts, or its first changes would count as having been there
  // already.
  const baseline = input.baseline ?? (await snapshotRepositoryState(repository.path, signal))
  const prompt = buildMissionPrompt(mission, { runnerLabel: 'Claude Code', resume, toolPlan })
  const { env, redactions } = buildLocalRunnerEnvironment({ provider: 'claude', missionEnv: toolPlan?.env })
  const clean = createOutputRedactor({ ...input, executableLabel: '[local-claude-binary]', redactions })
  const mayEmit = eventBudget(MAX_EVENTS)
  const notes = { repositoryPath: repository.path, language: mission.language }
  const answer = new LastWord()
  let patience: NodeJS.Timeout | undefined
  let failure: string | undefined

  const started = { runner: RUNNER, provider: 'claude', ...buildLocalPromptTelemetry(prompt) }
  onEvent({ event: 'local_runner_started', data: started })
  await runTool({
    name: 'Claude Code',
    executable: input.executablePath,
    args: buildClaudeExecArgs(input),
    cwd: repository.path,
    env,
    input: prompt,
    signal,
    onStarted: input.onStarted,
    onEvent,
    clean,
    hasResult: answer.isResult,
    onLine(text, run) {
      const line = parseClaudeStreamJsonLine(text, notes)
      if (line.extracted) answer.say(line.message)
      // Comes after the text, since one line can hold both: words that accompany a tool call are
      // not the last ones.
      answer.goOnWith(line.tools)
      // Any new line shows that the program is still at work, so the wait starts afresh.
      clearTimeout(patience)
      const said = line.rawType === 'result' && !line.failure ? readCompletionContract(answer.text) : 'missing'
      // Only a result that states its outcome starts the timer. With `done` the program is ended
      // after two seconds of silence, with another status after five minutes, as a command in the
      // background may still bring it to go on.
      if (typeof said === 'object')
        patience = setTimeout(run.finish, said.fields.resolutionStatus === 'done' ? LEAVE_MS : BACKGROUND_MS)
      // A later line without a failure doesn't erase an earlier one.
      failure = line.failure ?? failure
      // The budget is asked last, so lines without text use none of it.
      if (!line.message.trim() || !mayEmit()) return
      // Redacting comes before cutting: a secret cut in half would no longer be recognised.
      const message = clean(line.message).slice(0, MAX_EVENT_MESSAGE_CHARS)
      const data = { provider: 'claude', message, rawType: line.rawType || undefined }
      run.emit({ event: 'local_runner_event', data })
    },
    onErrorText(message, run) {
      if (mayEmit()) run.emit({ event: 'local_runner_stderr', data: { provider: 'claude', message } })
    },
    failureReason: () => failure,
  }).finally(() => clearTimeout(patience))

  const changes = await summarizeRepositoryChanges(repository.path, baseline)
  // The changes are spread last, so what was found in the repository wins over a field of the same
  // name in the answer.
  return { runner: RUNNER, ...readCleanCompletion(answer.text, { mission }, clean), ...changes }
}
