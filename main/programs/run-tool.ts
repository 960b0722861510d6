import { spawn, type ChildProcessWithoutNullStreams } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { once } from 'node:events'
import { setTimeout as sleep } from 'node:timers/promises'
import type { MissionEvent } from '../../shared/missions.ts'
import { bindAbortToLocalRunnerProcess, localRunnerAbortError } from './abort.ts'
import { readLines } from './lines.ts'
import { RUN_MARK } from './process-list.ts'
import { terminateMarkedProcesses } from './terminate.ts'

/** How long the output is read on after the exit: a forgotten background process may hold it open for ever. */
const READ_ON_MS = 1_000
const CLOSE_WAIT_MS = 5_000
/** For what it left in the background. */
const GRACE_MS = 2_000
const MAX_EVENT_CHARS = 1_000
const MAX_ERROR_CHARS = 64_000

/** The process group of a run (on Windows only its first process), by which a later program finds what a crash left. */
export interface StartedRunner {
  groupId: number
  /** Everything that the run starts carries it in its environment. */
  mark: string
}

export interface ToolRun {
  /** As messages call the tool. */
  name: string
  executable: string
  args: string[]
  cwd: string
  /** The whole environment of the tool: nothing is inherited. */
  env: Record<string, string>
  /** What it reads on its standard input. */
  input?: string
  signal?: AbortSignal
  onStarted?: (started: StartedRunner) => void | Promise<void>
  onEvent: (event: MissionEvent) => void
  /** Takes secrets and places of this computer out of a text. */
  clean: (text: string) => string
  /** Blank lines of a text are part of it; between records they say nothing. */
  keepsBlankLines?: boolean
  /** Gets each line of standard output. */
  onLine: (line: string, run: RunningTool) => void
  /** Gets what the tool writes to standard error: whole lines, cleaned, and short enough for an event. */
  onErrorText: (text: string, run: RunningTool) => void
  /** Whether it has said its whole result: who stops it after that comes too late for it to count as stopped. */
  hasResult?: () => boolean
  /** For a tool that explains its failure on standard output. */
  failureReason?: () => string | undefined
}

export interface RunningTool {
  emit: (event: MissionEvent) => void
  /** The tool has reported its result: what still runs is ended, and the run counts as a success. */
  finish: () => void
}

/**
 * Runs one command-line tool from its start to the end of its whole process tree. It fails when the run was cancelled and
 * when the tool failed; a failure says what the tool said.
 */
export async function runTool(tool: ToolRun): Promise<void> {
  const failure = (error: unknown, otherwise: string) =>
    new Error(tool.clean((error instanceof Error && error.message) || otherwise))
  const mark = randomUUID()
  const child = await start(tool, mark).catch((error: unknown) => {
    throw failure(error, `${tool.name} could not be started.`)
  })
  const tree = bindAbortToLocalRunnerProcess(child, tool.signal)
  let isFinished = false
  let pipeError: Error | undefined
  const run: RunningTool = {
    emit: tool.onEvent,
    finish() {
      isFinished = true
      void tree.terminate()
    },
  }
  const exited = new Promise<number | null>((resolve) => child.once('exit', resolve))
  const closed = new Promise<void>((resolve) => child.once('close', () => resolve()))
  const within = (ms: number, end: Promise<unknown>) => Promise.race([end, sleep(ms, undefined, { ref: false })])
  // A tool that breaks off explains itself better than the pipe that broke: it gets a moment to do so.
  const onPipeError = async (error: Error) => {
    await within(READ_ON_MS, exited)
    if (child.exitCode !== null || child.signalCode !== null) return
    pipeError ??= error
    void tree.terminate()
  }

  const lastLine = readLines(child.stdout, (lines) => {
    for (const line of lines) if (tool.keepsBlankLines || line.trim()) tool.onLine(line, run)
  })
  const errorText = readErrorText(child, tool, run)
  for (const stream of [child.stdin, child.stdout, child.stderr]) stream.on('error', (error) => void onPipeError(error))
  try {
    await tool.onStarted?.({ groupId: child.pid!, mark })
    child.stdin.end(tool.input ?? '')
    const code = await exited
    await within(READ_ON_MS, closed)
    await tree.terminate()
    await terminateMarkedProcesses(mark, GRACE_MS)
    await within(CLOSE_WAIT_MS, closed)

    const stopped = localRunnerAbortError(tool.signal)
    if (stopped && !tool.hasResult?.()) throw stopped
    // Many tools end without a line break. What was cut off after a result is half a line.
    const last = isFinished || stopped ? '' : lastLine()
    if (last.trim()) tool.onLine(last, run)
    const said = errorText()
    if (isFinished || stopped || (code === 0 && !pipeError)) return
    const reason = tool.clean(tool.failureReason?.() ?? '') || said
    if (code !== 0 && reason) throw new Error(reason)
    throw failure(pipeError, `${tool.name} exited with code ${code ?? 'unknown'}`)
  } finally {
    tree.unbind()
    await tree.terminate()
    await terminateMarkedProcesses(mark, GRACE_MS)
    child.stdout.destroy()
    child.stderr.destroy()
  }
}

async function start({ executable, args, cwd, env }: ToolRun, mark: string): Promise<ChildProcessWithoutNullStreams> {
  const child = spawn(executable, args, {
    cwd,
    env: { ...env, [RUN_MARK]: mark },
    windowsHide: true,
    detached: process.platform !== 'win32',
  })
  await once(child, 'spawn')
  // Later errors only say that a signal found nobody.
  child.on('error', () => {})
  return child
}

/**
 * Text is cleaned before it is cut: half a secret would not be recognized. The result ends the reading and gives the
 * last of what was written.
 */
function readErrorText(child: ChildProcessWithoutNullStreams, tool: ToolRun, run: RunningTool): () => string {
  let kept = ''
  const take = (lines: string[]) => {
    const text = tool.clean(lines.join('\n')).trim()
    if (!text) return
    kept = `${kept}\n${text}`.slice(-MAX_ERROR_CHARS)
    tool.onErrorText(text.slice(0, MAX_EVENT_CHARS), run)
  }
  const rest = readLines(child.stderr, take)
  return () => {
    take([rest()])
    return kept.trim()
  }
}
