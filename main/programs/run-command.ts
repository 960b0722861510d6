import { spawn } from 'node:child_process'
import { StringDecoder } from 'node:string_decoder'
import type { Readable } from 'node:stream'
import { setImmediate as nextTurn } from 'node:timers/promises'
import { terminateLocalRunnerProcess } from './terminate.ts'

const MAX_OUTPUT_BYTES = 1024 ** 2
const GRACE_MS = 500
/** How long the output is read on after the exit: a background process may hold it open. */
const READ_ON_MS = 1_000

export interface CommandOptions {
  timeoutMs: number
  /** For each of the two outputs; 1 MiB when left out. More is a failure. */
  maxOutputBytes?: number
  cwd?: string
  /** The whole environment; the program's own when left out. */
  env?: NodeJS.ProcessEnv
}

export interface CommandOutput {
  stdout: string
  stderr: string
}

/** The command did not start, ended with an error, took too long or said too much. */
export class CommandFailure extends Error {
  /** The exit code, or the system's word such as `ENOENT`; missing when the command was ended. */
  readonly code: number | string | undefined
  readonly stdout: string
  readonly stderr: string

  constructor(
    message: string,
    code: number | string | undefined,
    { stdout, stderr }: CommandOutput = { stdout: '', stderr: '' },
  ) {
    super(stderr.trim() ? `${message}\n${stderr.trim()}` : message)
    this.name = 'CommandFailure'
    this.code = code
    this.stdout = stdout
    this.stderr = stderr
  }
}

/** The command was ended for its slowness, which says nothing of the next time. */
export const wasTooSlow = (error: unknown) => error instanceof CommandFailure && error.code === undefined

export type LocalCommandRunner = (file: string, args: string[], options: CommandOptions) => Promise<CommandOutput>

let lastStart = Promise.resolve()

/** Runs one command to its end, never through a shell, and gives what it printed. */
export const defaultLocalCommandRunner: LocalCommandRunner = async (file, args, options) => {
  // To start a process holds up the program for some milliseconds: between two of them everybody else has a turn.
  lastStart = lastStart.then(() => nextTurn())
  await lastStart
  return run(file, args, options)
}

const run: LocalCommandRunner = (file, args, options) =>
  new Promise((resolve, reject) => {
    const { cwd, env, timeoutMs, maxOutputBytes = MAX_OUTPUT_BYTES } = options
    const detached = process.platform !== 'win32'
    const child = spawn(file, args, { cwd, env, stdio: ['ignore', 'pipe', 'pipe'], windowsHide: true, detached })
    const command = [file, ...args].join(' ')
    let broken: string | undefined
    const breakOff = (why: string) => {
      if (broken) return
      broken = `${why}: ${command}`
      void terminateLocalRunnerProcess(child, GRACE_MS)
    }
    const onTooMuch = () => breakOff('Command printed too much')
    const stdout = collect(child.stdout, maxOutputBytes, onTooMuch)
    const stderr = collect(child.stderr, maxOutputBytes, onTooMuch)
    let timer = setTimeout(() => breakOff('Command timed out'), timeoutMs)

    child.once('error', (error: NodeJS.ErrnoException) => {
      clearTimeout(timer)
      reject(new CommandFailure(error.message, error.code))
    })
    child.once('exit', () => {
      clearTimeout(timer)
      timer = setTimeout(() => {
        void terminateLocalRunnerProcess(child, GRACE_MS)
        child.stdout.destroy()
        child.stderr.destroy()
      }, READ_ON_MS)
    })
    child.once('close', (code) => {
      clearTimeout(timer)
      const output = { stdout: stdout(), stderr: stderr() }
      if (broken) reject(new CommandFailure(broken, undefined, output))
      else if (code !== 0) reject(new CommandFailure(`Command failed: ${command}`, code ?? undefined, output))
      else resolve(output)
    })
  })

function collect(stream: Readable, maxBytes: number, onTooMuch: () => void): () => string {
  const decoder = new StringDecoder('utf8')
  const texts: string[] = []
  let bytes = 0
  stream.on('data', (chunk: Buffer) => {
    bytes += chunk.length
    if (bytes > maxBytes) onTooMuch()
    else texts.push(decoder.write(chunk))
  })
  return () => texts.join('')
}
