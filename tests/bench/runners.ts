/*
 * Measures the services that drive the local coding tools: listing models, reading a flood of
 * output, stopping a mission and looking at a repository with many changes. The tools are shell
 * scripts placed on a made-up computer, so no real one has to be installed. All four parts share
 * that computer and run one after the other. The look at the repository comes last because it
 * fills it with files that the missions before would otherwise run among.
 */
import { mkdirSync, truncateSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { ClaudeRuntimeService } from '../../main/services/runners/claude/runtime.ts'
import { runClaudeMission } from '../../main/services/runners/claude/runner.ts'
import { CodexRuntimeService } from '../../main/services/runners/codex/runtime.ts'
import { CursorRuntimeService } from '../../main/services/runners/cursor/runtime.ts'
import { snapshotRepositoryState } from '../../main/services/runners/mission/changes.ts'
import { LocalRunnerRegistryService } from '../../main/services/runners/registry/registry.ts'
import { toolComputer } from '../support/tool-computer.ts'
import type { Bench } from './bench.ts'

const TOOL_BYTES = 200 * 1024 ** 2
const MIB = 1024 ** 2
type Place = ReturnType<typeof toolComputer>

/** How long an operation takes, and the longest time for which it let nothing else happen. */
async function measure(operation: () => Promise<unknown>) {
  const start = performance.now()
  let last = start
  let delay = 0
  const look = () => {
    // The timer is due every millisecond, so a gap of 40 ms between two looks means that something
    // held the thread for about that long.
    delay = Math.max(delay, performance.now() - last)
    last = performance.now()
  }
  const timer = setInterval(look, 1)
  await operation()
  // If the operation blocks right up to its end, the timer gets no turn before the await returns.
  // This last look counts that stretch too.
  look()
  clearInterval(timer)
  return { ms: performance.now() - start, delay }
}

/** The three tools in their usual size, and a year of Claude sessions. */
function furnish(place: Place) {
  const help = "printf '  exec  Run\\n--print --output-format --model\\n'"
  const models = `echo '{"models":[{"slug":"gpt-6"}]}'`
  // Each script prints the models when its arguments contain "odels" and a help text otherwise. It
  // is then stretched to 200 MiB, and the exit on its last line keeps the shell from reading on
  // into the filling.
  for (const name of ['codex', 'claude', 'cursor-agent'])
    truncateSync(place.addTool(name, `case "$*" in *odels*) ${models} ;; *) ${help} ;; esac\nexit`), TOOL_BYTES)
  const answer = JSON.stringify({ type: 'assistant', message: { model: 'claude-opus-5', content: 'x'.repeat(900) } })
  for (let project = 0; project < 50; project++) {
    const folder = path.join(place.home, '.claude', 'projects', `project-${project}`)
    mkdirSync(folder, { recursive: true })
    // 50 projects with 20 sessions make 1,000 files of 100 lines, more than 90 MB together.
    for (let session = 0; session < 20; session++)
      writeFileSync(path.join(folder, `${session}.jsonl`), `${answer}\n`.repeat(100))
  }
}

async function listing(place: Place) {
  furnish(place)
  const { computer } = place
  const registry = new LocalRunnerRegistryService({
    codex: new CodexRuntimeService({ computer }),
    claude: new ClaudeRuntimeService({ computer }),
    cursor: new CursorRuntimeService({ computer }),
  })
  const first = await measure(() => registry.models())
  // One unmeasured call comes first, so the minutes below show the steady state and not the first
  // catalog.
  await registry.hostSyncCatalog('1.0.0', {})
  const now = Date.now
  const minutes: number[] = []
  for (let minute = 1; minute <= 9; minute++) {
    // The clock is moved instead of waiting: pass 3 sees a time 183 seconds ahead. Each pass is at
    // least 61 seconds after the one before, so anything kept for a minute has run out.
    Date.now = () => now() + minute * 61_000
    const before = process.cpuUsage()
    await registry.hostSyncCatalog('1.0.0', {})
    const used = process.cpuUsage(before)
    // cpuUsage counts microseconds, and only those of this process: the time of the tools that it
    // starts is not included.
    minutes.push((used.user + used.system) / 1000)
  }
  // The real clock has to be back before the other parts run in the same process.
  Date.now = now
  return [
    { what: 'first list of models, tools of 200 MB', value: first.ms, unit: 'ms' },
    { what: 'longest delay meanwhile', value: first.delay, unit: 'ms', bar: 50 },
    // The median: the first minutes still compile the program.
    { what: 'processor for each minute at rest', value: minutes.toSorted((a, b) => a - b)[4]!, unit: 'ms', bar: 100 },
  ]
}

/**
 * The script is put in place as the arguments are built, so the tool is there before the mission
 * starts. Events are thrown away, which leaves the reading and parsing as what is measured.
 */
const mission = (place: Place, script: string, signal?: AbortSignal, onStarted?: () => void) =>
  runClaudeMission({
    executablePath: place.addTool('claude', script),
    repository: { id: 'repo_1', path: place.repository },
    mission: { id: 'm1', project: { name: 'Atlas' } },
    permissionMode: 'acceptEdits',
    signal,
    onStarted,
    onEvent() {},
  })

async function output(place: Place) {
  const line = JSON.stringify({ type: 'assistant', message: { content: [{ type: 'text', text: 'x'.repeat(200) }] } })
  const before = process.memoryUsage().rss
  // yes repeats the line without end until head has its 100,000 and closes the pipe. The line
  // stands in single quotes for the shell, so it must not contain one itself.
  const run = await measure(() => mission(place, `yes '${line}' | head -n 100000`))
  return [
    { what: '100,000 lines of output', value: run.ms, unit: 'ms' },
    { what: 'longest delay meanwhile', value: run.delay, unit: 'ms' },
    { what: 'memory that they took', value: (process.memoryUsage().rss - before) / MIB, unit: 'MB' },
  ]
}

async function stopping(place: Place) {
  const stop = async (script: string) => {
    const control = new AbortController()
    let stoppedAt = 0
    // The stop comes 300 ms after the mission reports its start, so the script has had time to get
    // going. The clock starts just before the abort and not with the mission.
    const onStarted = () =>
      void setTimeout(() => {
        stoppedAt = performance.now()
        control.abort(new Error('Stopped'))
      }, 300)
    // A mission that is aborted may reject. Only the moment at which it settles matters here, so
    // the error is dropped.
    await mission(place, script, control.signal, onStarted).catch(() => {})
    return performance.now() - stoppedAt
  }
  // Both scripts would sleep for 60 seconds, so a much shorter time shows that the tool was ended
  // and didn't run out by itself.
  return [
    { what: 'from stop to the end of the tool', value: await stop('sleep 60'), unit: 'ms' },
    {
      what: 'of one that ignores the polite signal',
      value: await stop("trap '' TERM; sleep 60"),
      unit: 'ms',
      bar: 3000,
    },
  ]
}

async function snapshot(place: Place) {
  // 500 new files of 50,000 bytes are 25 MB that the repository doesn't know yet.
  for (let file = 0; file < 500; file++) writeFileSync(path.join(place.repository, `${file}.txt`), 'x'.repeat(50_000))
  const { ms, delay } = await measure(() => snapshotRepositoryState(place.repository))
  return [
    { what: 'look at 500 changed files', value: ms, unit: 'ms' },
    { what: 'longest delay meanwhile', value: delay, unit: 'ms' },
  ]
}

export default {
  name: 'runners',
  async run() {
    const place = toolComputer()
    try {
      return [
        ...(await listing(place)),
        ...(await output(place)),
        ...(await stopping(place)),
        ...(await snapshot(place)),
      ]
    } finally {
      place.dispose()
    }
  },
} satisfies Bench
