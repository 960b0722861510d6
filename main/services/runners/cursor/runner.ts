/*
 * Starts the Cursor agent for one mission, follows its output line by line and turns it into
 * events and a final result. The preparation runs in a fixed order: the state of the repository,
 * the prompt, the sign-in, then a temporary home that is removed at the end. While the agent runs,
 * the line handler collects shell commands and the last answer, and its closure holds the state
 * that the result is built from. Once the agent has ended, the changes in the repository and the
 * collected commands are weighed together with that answer.
 */
import os from 'node:os'
import path from 'node:path'
import { createCursorMissionHome } from '../environment/cursor-home.ts'
import { buildLocalRunnerEnvironment } from '../environment/environment.ts'
import { snapshotRepositoryState, summarizeRepositoryChanges } from '../mission/changes.ts'
import { describeCompletionContract } from '../mission/completion-message.ts'
import { MAX_EVENT_MESSAGE_CHARS, type MissionRunnerInput } from '../mission/input.ts'
import { LastWord } from '../mission/last-word.ts'
import { assertPromptFits, buildLocalPromptTelemetry, buildMissionPrompt } from '../mission/prompt.ts'
import { createOutputRedactor } from '../mission/redaction.ts'
import { type LocalRunnerResult, readCleanCompletion } from '../mission/result.ts'
import { localRunnerAbortError } from '../../../programs/abort.ts'
import { eventBudget } from '../../../programs/event-queue.ts'
import { runTool } from '../../../programs/run-tool.ts'
import { resolveCursorAuthEnv } from './sign-in.ts'
import { cursorLineKind, isCursorCompletionMessage, parseCursorStreamJsonLine } from './stream.ts'
import type { CursorShellExecution } from './tool-calls.ts'
import { listSuccessfulCursorVerificationCommands, summarizeUnresolvedCursorShellFailures } from './verification.ts'

const RUNNER = 'cursor-cli'
/**
 * Commands that report an exit code are of the kind `always` and do not count towards this limit.
 */
const MAX_CURSOR_TOOL_NOTES = 60
const MAX_INCIDENTAL_EVENTS = 20

export interface CursorMissionInput extends MissionRunnerInput {
  /** The concrete variant. */
  cursorModel: string
  trustWorkspace?: boolean
}

/** The prompt is an argument: the agent reads none from its standard input. */
export function buildCursorExecArgs(input: CursorMissionInput, prompt: string): string[] {
  // The prefix has to come before the flags, since the editor's launcher expects `agent` as its
  // first argument. The prompt goes last, behind the arguments of the tool plan.
  const { argsPrefix = [], cursorModel, trustWorkspace, toolPlan } = input
  return [
    ...argsPrefix,
    '-p',
    '--output-format',
    'stream-json',
    '--model',
    cursorModel,
    '--sandbox',
    'enabled',
    ...(trustWorkspace ? ['--trust'] : []),
    ...(toolPlan?.args ?? []),
    prompt,
  ]
}

/** On macOS the agent may work in the user's real home; what was said in earlier conversations stays closed to it. */
export function buildCursorProcessLaunch(
  executable: string,
  args: string[],
  { platform, homeDir }: { platform: NodeJS.Platform; homeDir: string },
) {
  if (platform !== 'darwin') return { executable, args }
  // The path ends up inside a quoted string of the profile, so a quote or backslash in it must be
  // escaped or it would end the string early.
  const transcripts = path.posix.join(homeDir, '.cursor', 'agent-transcripts').replace(/[\\"]/g, '\\$&')
  // In a sandbox profile the later rule wins, so the denial has to follow `allow default`.
  const profile = `(version 1) (allow default) (deny file-read* file-write* (subpath "${transcripts}"))`
  return { executable: '/usr/bin/sandbox-exec', args: ['-p', profile, executable, ...args] }
}

/** Carries out one mission with the Cursor agent, in a home of its own that is gone afterwards. */
export async function runCursorMission(input: CursorMissionInput): Promise<LocalRunnerResult> {
  const { mission, repository, toolPlan, resume, signal, onEvent } = input
  const stopped = localRunnerAbortError(signal)
  if (stopped) throw stopped
  // Must be taken before the agent starts, or its first changes would pass for the earlier state.
  // A caller that already has a baseline can hand it in.
  const baseline = input.baseline ?? (await snapshotRepositoryState(repository.path, signal))
  const prompt = buildMissionPrompt(mission, { runnerLabel: 'Cursor Agent', resume, toolPlan })
  const args = buildCursorExecArgs(input, prompt)
  // Throws before the sign-in is read and the home is made, so there is nothing to clean up for a
  // prompt that is too long.
  assertPromptFits(prompt, 'Cursor Agent')
  const { authEnv } = await resolveCursorAuthEnv()
  const home = await createCursorMissionHome(toolPlan?.nativeToolIds ?? [], { env: { ...process.env, ...authEnv } })
  try {
    const environment = buildLocalRunnerEnvironment({
      provider: 'cursor',
      missionEnv: toolPlan?.env,
      homeDir: home.homeDir,
    })
    const clean = createOutputRedactor({
      ...input,
      executableLabel: '[local-cursor-binary]',
      redactions: [...home.redactions, ...environment.redactions],
    })
    // The keys are the names of line kinds, which lets the line handler look a budget up by kind.
    // `incidental` is shared with the error output, so both together get 20 events.
    const budgets = { 'tool-note': eventBudget(MAX_CURSOR_TOOL_NOTES), incidental: eventBudget(MAX_INCIDENTAL_EVENTS) }
    const notes = { repositoryPath: repository.path, language: mission.language }
    // Kept in the order of completion, because a check that passes can settle failures before it
    // but not those after it.
    const executions: CursorShellExecution[] = []
    const answer = new LastWord()
    let hasSpoken = false
    let hasResult = false

    const started = { runner: RUNNER, provider: 'cursor', ...buildLocalPromptTelemetry(prompt) }
    onEvent({ event: 'local_runner_started', data: started })
    // In `env` the later spreads win: the sign-in variables replace those of the same name from
    // the mission's home, and these replace the ones from the general environment.
    await runTool({
      name: 'Cursor Agent',
      ...buildCursorProcessLaunch(input.executablePath, args, { platform: process.platform, homeDir: os.homedir() }),
      cwd: repository.path,
      env: { ...environment.env, ...home.env, ...authEnv },
      signal,
      onStarted: input.onStarted,
      onEvent,
      clean,
      hasResult: answer.isResult,
      onLine(text, run) {
        // Its turn is over. Workers in the background may go on, and what is cut off there counts for nothing.
        if (hasResult) return
        const line = parseCursorStreamJsonLine(text, notes)
        if (line.shellExecution) executions.push(line.shellExecution)
        const isAnswer = isCursorCompletionMessage(line)
        // The record of the result repeats all that was said, from the first word on.
        if (isAnswer && !(hasSpoken && line.rawType === 'result')) answer.say(line.message)
        // Set after the test above, so an agent whose first words come in the result record still
        // has them taken as its answer.
        hasSpoken ||= isAnswer
        // A tool call means that the text before it was not the end, so a contract quoted there
        // must not count.
        if (line.tool !== undefined) answer.goOnWith([line.tool])
        const kind = cursorLineKind(line)
        // The budget is asked last, so silent lines use up none of it.
        if (kind === 'always' || (kind !== 'silent' && budgets[kind]())) {
          // Secrets are removed before the text is cut. The other way round, a secret split at the
          // limit could leave a half that is no longer recognised.
          const message = clean(line.message)
          run.emit({
            event: 'local_runner_event',
            data: {
              provider: 'cursor',
              message: message.slice(0, MAX_EVENT_MESSAGE_CHARS),
              messageChars: message.length,
              messageTruncated: message.length > MAX_EVENT_MESSAGE_CHARS,
              rawType: line.rawType || undefined,
              ...(isAnswer && { completionContract: describeCompletionContract(line.message) }),
            },
          })
        }
        // Comes after the event is sent, so the text of the result record is still reported.
        // Finishing here matters because the agent's process may stay alive long after its result.
        if (line.rawType === 'result') {
          hasResult = true
          run.finish()
        }
      },
      onErrorText(message, run) {
        if (budgets.incidental()) run.emit({ event: 'local_runner_stderr', data: { provider: 'cursor', message } })
      },
    })

    const changes = await summarizeRepositoryChanges(repository.path, baseline)
    // `processCompleted` can be a plain true, since a run that throws does not get here. The
    // unstructured part supports a verdict when the answer holds no contract.
    const evidence = {
      mission,
      unresolvedToolFailures: summarizeUnresolvedCursorShellFailures(executions),
      unstructuredCompletion: {
        processCompleted: true,
        resultEventReceived: hasResult,
        repositoryChanged: changes.filesChanged.length > 0,
        successfulVerificationCommands: listSuccessfulCursorVerificationCommands(executions),
      },
    }
    // The changes are spread last, so what was measured in the repository wins over a field of the
    // same name in the agent's own account.
    return { runner: RUNNER, ...readCleanCompletion(answer.text, evidence, clean), ...changes }
  } finally {
    // Also runs after a failure or a cancellation, so the home does not outlive the mission.
    await home.cleanup()
  }
}
