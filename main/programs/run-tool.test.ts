/*
 * Runs real shell scripts through `runTool` and looks at what it reports and which processes are
 * left. The helper `run` turns callbacks into a list of texts and a rejection into its message, so
 * that a test can compare both with plain values. Scripts write process ids into a temporary
 * folder, their working folder, and `isRunning` looks those up once the run is over.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { runTool, type ToolRun } from './run-tool.ts'

let folder: string
beforeEach(() => {
  folder = mkdtempSync(path.join(os.tmpdir(), 'run-tool-'))
})
afterEach(() => rmSync(folder, { recursive: true, force: true }))

const SECRET = 'tok_12345678'

/** A shell script in the place of a tool: what it said, and how long it took. */
async function run(script: string, more: Partial<ToolRun> = {}) {
  const events: string[] = []
  const startedAt = Date.now()
  // The defaults pass each line on as an event; `more` comes last and can replace any of them, the
  // callbacks included.
  const failure = await runTool({
    name: 'Tool',
    executable: 'sh',
    args: ['-c', script],
    cwd: folder,
    env: { PATH: process.env['PATH']! },
    onEvent: ({ event, data }) => events.push(`${event}: ${String(data['text'])}`),
    clean: (text) => text.replaceAll(SECRET, '[secret]'),
    onLine: (text, tool) => tool.emit({ event: 'out', data: { text } }),
    onErrorText: (text, tool) => tool.emit({ event: 'error', data: { text } }),
    ...more,
  }).then(
    () => undefined,
    (error: Error) => error.message,
  )
  return { events, failure, ms: Date.now() - startedAt }
}

/**
 * Also false when the pid file or `/proc` is missing, so false alone does not prove that a process
 * was ever started.
 */
const isRunning = (pidFile: string) => {
  try {
    // A process that only waits to be collected has ended.
    return !/\) Z /.test(readFileSync(`/proc/${readFileSync(path.join(folder, pidFile), 'utf8').trim()}/stat`, 'utf8'))
  } catch {
    return false
  }
}

it('reads every line, joins characters that the pipe cut, and cleans errors before it cuts them', async () => {
  // `\303` and `\251` are the two bytes of one é, sent 0.1 seconds apart. The secret is split
  // likewise, and is recognized because standard error is held back until its line ends.
  const { events, failure } = await run(
    `cat; printf '\\303'; sleep 0.1; printf '\\251t\\303\\251\\n\\nlast without an end'
     printf 'key tok_1234' >&2; sleep 0.1; echo 5678 >&2`,
    { input: 'prompt\r\n' },
  )
  expect(failure).toBeUndefined()
  // The blank line is dropped. The unfinished line comes last, since it is handed over only after
  // the tool has exited.
  expect(events).toEqual(['out: prompt', 'out: été', 'error: key [secret]', 'out: last without an end'])
})

it('ends what a finished tool left behind, although it holds the output open', async () => {
  const { events, failure, ms } = await run('sleep 300 & echo $! > pid; echo done')
  expect({ events, failure }).toEqual({ events: ['out: done'], failure: undefined })
  // Far less than the 300 seconds for which the sleeping process would keep the output open.
  expect(ms).toBeLessThan(10_000)
  expect(isRunning('pid')).toBe(false)
})

it.runIf(process.platform === 'linux').each([
  ['has ended', 'sleep 0.1; echo done', 0],
  ['is killed', 'sleep 0.1; kill -9 $$', 0],
  ['is stopped', 'sleep 300', 400],
])('ends what a tool that %s has started apart from itself', async (_, then, stopMs) => {
  const stop = new AbortController()
  if (stopMs) setTimeout(() => stop.abort(new Error('Stopped.')), stopMs)
  // Each `setsid` opens a new session and with it a new process group, so ending the tool's own
  // group does not reach the sleeper. The mark in its environment still does.
  await run(`setsid sh -c '(setsid sleep 300 & echo $! > pid) &'; ${then}`, { signal: stop.signal })
  // Proves that the sleeper was started; without it the next check would also pass if nothing had
  // run.
  expect(readFileSync(path.join(folder, 'pid'), 'utf8')).toMatch(/^\d+\n$/)
  expect(isRunning('pid')).toBe(false)
})

it('reports a stop only once the whole tree is gone, even of a tool that ignores the polite signal', async () => {
  const stop = new AbortController()
  setTimeout(() => stop.abort(new Error('Stopped by a test.')), 300)
  // An ignored signal stays ignored in the programs a shell starts, so the sleeping processes are
  // deaf to TERM as well.
  const deaf = `trap '' TERM; (trap '' TERM; echo $$ > child; sleep 300) & sleep 300`
  const { failure, ms } = await run(deaf, { signal: stop.signal })
  expect(failure).toBe('Stopped by a test.')
  expect(ms).toBeLessThan(4_000)
  expect(isRunning('child')).toBe(false)
})

it.each([
  ['its own words, over a pipe that broke because of it', `echo "no ${SECRET}" >&2; exit 2`, {}, 'no [secret]'],
  ['what it said on standard output', 'exit 1', { failureReason: () => `quota ${SECRET}` }, 'quota [secret]'],
  ['its exit code, when it said nothing', 'exit 3', { input: '' }, 'Tool exited with code 3'],
  ['that a signal ended it', 'kill -9 $$', { input: '' }, 'Tool exited with code unknown'],
  ['that it could not start', '', { executable: '/nowhere/tool' }, 'spawn /nowhere/tool ENOENT'],
])('explains a failed tool by %s', async (_, script, more, message) => {
  // Two million characters are more than a pipe holds, and these scripts read none of them, so the
  // writing breaks when the tool exits. The tool's own explanation has to win over that error.
  const { failure } = await run(script, { input: 'x'.repeat(2_000_000), ...more })
  expect(failure).toBe(message)
})

it('takes a reported result for the end, unless the run was stopped', async () => {
  // Ending the tool after `finish` kills its shell, yet the run has to count as a success.
  const finish: ToolRun['onLine'] = (_, tool) => tool.finish()
  expect((await run('echo $$ > pid; echo result; sleep 300', { onLine: finish })).failure).toBeUndefined()
  expect(isRunning('pid')).toBe(false)
  const stop = new AbortController()
  // The stop arrives after `finish` but wins, because this run gives no `hasResult` to say that
  // the result was complete.
  const finishAndStop: ToolRun['onLine'] = (_, tool) => {
    tool.finish()
    stop.abort(new Error('Stopped.'))
  }
  const stopped = await run('echo result; sleep 300', { onLine: finishAndStop, signal: stop.signal })
  expect(stopped.failure).toBe('Stopped.')
})
