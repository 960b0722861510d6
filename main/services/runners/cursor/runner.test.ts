/*
 * Runs whole missions against a shell script that is installed as `cursor-agent` on a temporary
 * computer. The record helpers turn objects into printf commands, `run` finds the script, takes
 * its first model and carries out the mission, and the tests compare the result with the events
 * gathered on the way. `place` is shared by the tests, made anew before each and disposed of after
 * it. The last two tests skip `run` and look at the launch command and at discovery directly.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { processesWith } from '../../../../tests/support/processes.ts'
import { toolComputer } from '../../../../tests/support/tool-computer.ts'
import type { MissionEvent } from '../../../../shared/missions.ts'
import { buildCursorProcessLaunch, runCursorMission } from './runner.ts'
import { CursorRuntimeService } from './runtime.ts'

let place: ReturnType<typeof toolComputer>
beforeEach(() => {
  place = toolComputer({ CURSOR_API_KEY: 'key-of-ada' })
})
afterEach(() => place.dispose())

/**
 * Each record sits between single quotes in the script, so its text must not contain one. `%s`
 * prints the JSON untouched, so an escaped line break inside a message stays escaped and the
 * record stays on one line.
 */
const records = (...list: object[]) => list.map((record) => `printf '%s\\n' '${JSON.stringify(record)}'`).join('\n')
/**
 * The outcome is called `success` whatever the exit code, so a failing command is told by its
 * number alone.
 */
const shellCall = (command: string, exitCode: number) => ({
  type: 'tool_call',
  subtype: 'completed',
  tool_call: { shellToolCall: { args: { command }, result: { success: { exitCode } } } },
})
const says = (text: string) => ({ type: 'assistant', message: { content: [{ type: 'text', text }] } })
const contract = {
  resolutionStatus: 'done',
  objectiveMet: true,
  verification: { status: 'passed', summary: 'npm test' },
  remainingWork: [],
}
/** As the agent answers when its abilities are asked for. */
const ABILITIES = `case "$*" in
  *--help*) echo '--print --output-format <format> --model <model>'; exit ;;
  *--version*) echo 2026.01.02; exit ;;
  *models*) [ "$CURSOR_API_KEY" ] && echo 'gpt-5 - GPT-5'; exit ;;
esac`

/**
 * The abilities come first and exit, so the given script runs for the mission itself and not while
 * the agent is being discovered. The models are printed only if the key reaches the script.
 */
async function run(script: string, options: { signal?: AbortSignal; objective?: string } = {}) {
  place.addTool('cursor-agent', `${ABILITIES}\n${script}`)
  const runtime = new CursorRuntimeService({ computer: place.computer })
  const [model] = (await runtime.models()).models
  const events: MissionEvent[] = []
  const result = await runCursorMission({
    ...(await runtime.resolveExecutionTarget()),
    cursorModel: model!.value,
    repository: { id: 'repo_1', path: place.repository },
    mission: { id: 'm1', objective: options.objective ?? 'Write it', project: { name: 'Atlas' } },
    toolPlan: { args: [], env: {}, redactions: [], nativeToolIds: ['repo.read', 'terminal.exec'], gatewayToolIds: [] },
    signal: options.signal,
    onEvent: (event) => events.push(event),
  })
  return { result, events }
}

it('carries out a mission, and ends the agent as soon as it has its result', async () => {
  const started = Date.now()
  // The script copies its settings next to itself, because the mission's home is gone by the time
  // the test can look. The long sleep at the end keeps the agent alive unless the runner ends it.
  const { result, events } = await run(`
${records({ type: 'system', model: 'gpt-5' }, shellCall('npm test', 1))}
echo hello > hello.txt; cp "$CURSOR_CONFIG_DIR/cli-config.json" "$0.config"
${records(shellCall('npm test', 0), says(`Done with key-of-ada.\nQUILLON_RESULT: ${JSON.stringify(contract)}`))}
${records({ type: 'result', subtype: 'success', result: 'Bye' })}
sleep 301`)
  expect(Date.now() - started).toBeLessThan(8_000)
  // Linux keeps the arguments of a process separated by null characters. The unusual number of
  // seconds tells this sleep from others, and the empty list shows that children of the script are
  // ended too.
  expect(processesWith('sleep\u0000301')).toEqual([])
  expect(result).toMatchObject({
    runner: 'cursor-cli',
    resolutionStatus: 'done',
    summary: 'Done with [redacted-secret].',
    filesChanged: ['created hello.txt'],
  })
  // The first entry is the start event, which carries no message. The answer is therefore at index
  // 4, where the completion contract is looked up below.
  expect(events.map(({ data }) => data['message'])).toEqual([
    undefined,
    'Cursor Agent started with gpt-5.',
    'Runs npm test (failed, exit 1)',
    'Runs npm test',
    expect.stringContaining('Done with [redacted-secret].'),
    'Bye',
  ])
  expect(events[4]!.data['completionContract']).toMatchObject({ present: true, valid: true })
  // Installing an empty tool is a way to learn the folder of the tools, where `$0.config` was
  // written.
  const config = readFileSync(path.join(path.dirname(place.addTool('x', '')), 'cursor-agent.config'), 'utf8')
  expect(JSON.parse(config)).toMatchObject({ permissions: { allow: ['Read(**)', 'Shell(**)'] } })
  expect(place.leftovers()).toEqual([])
})

it('takes a checked change for done when the agent forgets to say so, and never after a failure', async () => {
  // Neither record holds a contract, so the status has to come from the evidence: a changed file,
  // a check that passed and the result record.
  const end = records(says('Did it'), { type: 'result' })
  const good = await run(`echo 1 > a; ${records(shellCall('npm test', 0))}\n${end}`)
  expect(good.result).toMatchObject({ resolutionStatus: 'done', verification: { status: 'passed' } })
  // The push fails after the check that passed, so nothing later makes up for it.
  const bad = await run(`echo 2 > a; ${records(shellCall('npm test', 0), shellCall('git push', 1))}\n${end}`)
  expect(bad.result.resolutionStatus).toBe('partial')
})

it('takes no result for the last word after which the agent goes on working', async () => {
  // The quoted contract is valid, but a tool call follows it. The result record then repeats quote
  // and ending together, and must not bring the contract back.
  const quoted = `It says: QUILLON_RESULT: ${JSON.stringify(contract)}`
  const end = 'I could not finish.'
  // The agent ends with all that it has said.
  const { result } = await run(
    records(says(quoted), shellCall('ls', 0), says(end), { type: 'result', result: quoted + end }),
  )
  expect(result).toMatchObject({ resolutionStatus: 'partial', objectiveMet: false, summary: end })
})

it('takes nothing from workers that it cuts off behind the result', async () => {
  const answer = says(`Done.\nQUILLON_RESULT: ${JSON.stringify(contract)}`)
  // Exit code 143 is 128 plus 15, the number of SIGTERM, as a shell reports a command that was cut
  // off. Counted as a failure, it would speak against a mission that is already done.
  const { result } = await run(
    `${records(answer, { type: 'result' }, shellCall('npm run watch', 143), { type: 'tool_call' })}\nsleep 302`,
  )
  expect(result).toMatchObject({ resolutionStatus: 'done', summary: 'Done.' })
})

it('refuses a mission that the command line cannot hold, before anything starts', async () => {
  // Linux holds a single argument to 128 KiB, which is 131,072 bytes, and 140,000 letters go
  // beyond that. The missing `started` file proves that the script did not get as far as its
  // mission.
  await expect(run(`touch '${place.home}/started'`, { objective: 'x'.repeat(140_000) })).rejects.toThrow('this long')
  expect(existsSync(path.join(place.home, 'started'))).toBe(false)
})

it('lets a cancellation win over the result', async () => {
  const stop = new AbortController()
  setTimeout(() => stop.abort(new Error('Stopped by Ada')), 700)
  // The agent ignores SIGTERM and sleeps on after its result, so the abort at 700 ms arrives while
  // the run is still being ended.
  const stubborn = `trap '' TERM; ${records({ type: 'result', result: 'Done' })}\nsleep 2; sleep 2`
  await expect(run(stubborn, { signal: stop.signal })).rejects.toThrow('Stopped by Ada')
})

it('hides earlier conversations from the agent on macOS', () => {
  // The quote in the home folder checks the escaping inside the profile. Of the two `-p` arguments
  // the first belongs to sandbox-exec and the second to the agent.
  const { executable, args } = buildCursorProcessLaunch('/bin/agent', ['-p'], { platform: 'darwin', homeDir: '/a"b' })
  expect(executable).toBe('/usr/bin/sandbox-exec')
  expect(args).toEqual([
    '-p',
    '(version 1) (allow default) (deny file-read* file-write* (subpath "/a\\"b/.cursor/agent-transcripts"))',
    '/bin/agent',
    '-p',
  ])
})

it('falls back to the launcher of the editor', async () => {
  // This script prints the same two flags whatever it is asked, and the launcher named `cursor` is
  // expected in its place, with `agent` put before its arguments.
  place.addTool('cursor-agent', 'echo --print --output-format')
  const editor = place.addTool('cursor', ABILITIES)
  const runtime = new CursorRuntimeService({ computer: place.computer })
  expect(await runtime.resolveExecutionTarget()).toEqual({
    executablePath: editor,
    argsPrefix: ['agent'],
    runner: 'cursor-cli',
  })
  // The settings file names no account, so the listing still depends on the key in the
  // environment.
  mkdirSync(path.join(place.home, '.cursor'))
  writeFileSync(path.join(place.home, '.cursor', 'cli-config.json'), '{}')
  expect((await runtime.models()).models.map(({ value }) => value)).toEqual(['gpt-5'])
})
