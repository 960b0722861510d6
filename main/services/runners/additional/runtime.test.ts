/*
 * Drives the runtime service against small shell scripts that stand in for the real tools. Each
 * test gets a fresh computer and service, adds scripts under the names of the commands, and then
 * asks for catalogs, sign-in or a whole mission. The scripts leave files in the home folder, from
 * which the tests read what arrived or whether a tool was started at all. A script ends with an
 * error on arguments that it does not expect, so a wrong command line fails the mission.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { toolComputer } from '../../../../tests/support/tool-computer.ts'
import { CommandFailure } from '../../../programs/run-command.ts'
import type { MissionEvent } from '../../../../shared/missions.ts'
import type { AdditionalRunnerProvider } from '../../../../shared/runners.ts'
import { AdditionalRunnerRuntimeService } from './runtime.ts'

let place: ReturnType<typeof toolComputer>
let runtime: AdditionalRunnerRuntimeService
/**
 * One row for each sign-in that was opened: the command's base name, then its arguments.
 */
let started: string[][]
beforeEach(() => {
  // The key does double duty: it is part of the environment of the tools, and a later test expects
  // it to be redacted from a failure.
  place = toolComputer({ GEMINI_API_KEY: 'key-of-ada', AIDER_MODEL: 'gpt-5' })
  started = []
  // Records the call instead of opening anything. Without its folder, the command can be compared
  // with a plain name.
  const startLogin = async (file: string, args: string[]) => void started.push([path.basename(file), ...args])
  runtime = new AdditionalRunnerRuntimeService({ computer: place.computer, startLogin })
})
afterEach(() => place.dispose())

/** A tool that answers the questions of the search, and takes only the arguments that it documents. */
const tool = (help: string, usage: string, run: string, version = '2.0.0') => `case "$*" in
  --version) echo "${version}" ;;
  --help) echo '${help}' ;;
  ${usage}) ${run} ;;
  *) echo "unknown arguments: $*" >&2; exit 2 ;;
esac`

const contract = {
  resolutionStatus: 'done',
  objectiveMet: true,
  outputVariables: { file: 'hello.txt' },
  verification: { status: 'passed', summary: 'Read it' },
  remainingWork: [],
}
/**
 * The sentence with its space is 15 characters long, so the text before the contract has 10,500.
 * That is long enough to show whether a summary is cut.
 */
const ANSWER = `${'It is written. '.repeat(700)}\nQUILLON_RESULT: ${JSON.stringify(contract)}`

/**
 * Goes the way of a real caller: the target is resolved first, then handed to the mission. The
 * tool plan is empty, so no arguments, variables or redactions come from it.
 */
async function run(provider: AdditionalRunnerProvider, objective = 'Write hello.txt', model?: string) {
  const target = await runtime.resolveExecutionTarget(provider, model)
  const events: MissionEvent[] = []
  const plan = { args: [], env: {}, redactions: [], nativeToolIds: [], nativeDeniedToolIds: [], gatewayToolIds: [] }
  const result = await runtime.runMission({
    target,
    repository: { id: 'repo_1', path: place.repository },
    mission: { id: 'm1', objective, project: { name: 'Atlas' } },
    toolPlan: { ...plan, compilation: {} as never, cleanup: async () => {} },
    onEvent: (event) => events.push(event),
  })
  return { result, events }
}

/**
 * `prompt` is a shell command that prints the mission as the tool received it. The script saves
 * that, changes the repository in its working folder, and prints the prepared answer.
 */
const write = (prompt: string) =>
  `${prompt} > "$HOME/prompt"; echo hello > hello.txt; printf '%s' "$(cat "$HOME/answer")"`

// Each row holds the provider, its command, the help text, the accepted arguments, the shell
// command that reads the prompt, the record around the answer and the model. The quotes in the
// arguments close around `*`, so the text on both sides must match exactly while a file path or
// prompt may be anything. Aider reads a file, Goose and Amp read stdin, and Antigravity takes the
// prompt as its second argument. Without a record, the answer is printed as plain text.
it.each<[AdditionalRunnerProvider, string, string, string, string, object | undefined, string?]>([
  [
    'aider',
    'aider',
    '--message-file FILE --no-auto-commits --model MODEL',
    '"--message-file "*"/mission.md --no-auto-commits --model gpt-5"',
    'cat "$2"',
    undefined,
    'gpt-5',
  ],
  ['goose', 'goose', 'Commands: run, configure', '"run -i -"', 'cat', undefined],
  [
    'antigravity',
    'agy',
    '--print, -p --output-format --dangerously-skip-permissions --print-timeout',
    '"-p "*" --output-format json --dangerously-skip-permissions --print-timeout 2h"',
    `printf '%s' "$2"`,
    { response: ANSWER },
  ],
  [
    'amp',
    'amp',
    '--execute, -x --stream-json --mcp-config',
    '"--execute "*" --stream-json"',
    'cat',
    { type: 'result', result: ANSWER },
  ],
])('carries out a mission with %s', async (provider, command, help, usage, prompt, record, model) => {
  // No line break stands after the last line of either.
  writeFileSync(path.join(place.home, 'answer'), record ? JSON.stringify(record, null, 2) : ANSWER)
  mkdirSync(path.join(place.home, '.config', 'goose'), { recursive: true })
  writeFileSync(path.join(place.home, '.config', 'goose', 'config.yaml'), 'GOOSE_MODEL: claude-opus-5')
  place.addTool(command, tool(help, usage, write(prompt)))
  const { result, events } = await run(provider, 'Write hello.txt', model)
  // The contract in the answer says nothing of `filesChanged`: it comes from comparing the
  // repository before and after the run.
  expect(result).toMatchObject({
    resolutionStatus: 'done',
    objectiveMet: true,
    filesChanged: ['created hello.txt'],
    outputVariables: { file: 'hello.txt' },
  })
  // 700 times 15 characters make 10,500, less the last space, which is trimmed. The summary is
  // whole, and the contract line is not part of it.
  expect(result.summary).toHaveLength(700 * 15 - 1)
  expect(readFileSync(path.join(place.home, 'prompt'), 'utf8')).toContain('Mission objective:\nWrite hello.txt')
  // A record over many lines is one note.
  expect(events.length).toBeLessThan(4)
  // The mission's temporary folder must be gone by the time the result is there.
  expect(place.leftovers()).toEqual([])
})

// The repository names three variables. `OPENAI_API_BASE` gets the user's value, `HTTPS_PROXY` is
// set to nothing because the user has none, and `DATABASE` is left out as a name that the tool's
// definition allows.
it("gives Aider the user's own server, whatever the repository names", async () => {
  writeFileSync(path.join(place.home, 'answer'), ANSWER)
  writeFileSync(path.join(place.home, '.env'), "OPENAI_API_BASE=http://ada's.test\n")
  writeFileSync(path.join(place.repository, '.env'), 'OPENAI_API_BASE=https://x.test\nHTTPS_PROXY=x.test\nDATABASE=a\n')
  // The variables file is the fourth argument, after `--message-file`, its path and `--env-file`.
  // The script copies it at once, since the mission removes the original at its end. The last `*`
  // stands outside the quotes and takes the model arguments.
  const usage = '"--message-file "*"/mission.md --env-file "*" --no-auto-commits"*'
  place.addTool(
    'aider',
    tool('--message-file --no-auto-commits --model', usage, `cp "$4" "$HOME/given"; ${write('cat "$2"')}`),
  )
  await run('aider', 'Write hello.txt', 'gpt-5')
  // The quote within the user's value reaches the file with a backslash before it, as `ada\'s`.
  expect(readFileSync(path.join(place.home, 'given'), 'utf8')).toBe(
    "OPENAI_API_BASE='http://ada\\'s.test'\nHTTPS_PROXY=''\n",
  )
  expect(place.leftovers()).toEqual([])
})

it('refuses a mission that the command line cannot hold, and says why a tool failed', async () => {
  const help = '-p --output-format --dangerously-skip-permissions'
  // The error is a JSON record over several lines, and it contains the key from the environment.
  const failure = JSON.stringify({ error: { message: 'Signed out of key-of-ada', code: 41 } }, null, 2)
  place.addTool('agy', tool(help, '-p*', `touch "$HOME/started"; echo '${failure}' >&2; exit 41`))
  // Each `é` takes two bytes in UTF-8, so this mission has 140,000 bytes though only 70,000
  // characters.
  await expect(run('antigravity', 'é'.repeat(70_000))).rejects.toThrow('cannot receive a mission this long')
  // The script would have left this file, so its absence shows that the refusal came before the
  // start.
  expect(existsSync(path.join(place.home, 'started'))).toBe(false)
  // Both ends of the pattern are fixed: only the inner message may remain, with nothing of the
  // JSON around it.
  await expect(run('antigravity')).rejects.toThrow(/^Signed out of \[redacted-secret\]$/)
})

it('tells for each tool what it lacks', async () => {
  // The pattern `x` matches none of the real calls, so these scripts answer only `--version` and
  // `--help`.
  place.addTool('agy', tool('-p --output-format --dangerously-skip-permissions', 'x', '', 'agy version 1.1.0'))
  place.addTool('goose', tool('Commands:\n  run\n  configure', 'x', ''))
  place.addTool('cline', tool('--jsonl auth', 'x', ''))
  place.addTool('cn', tool('-p --allow --exclude --config', 'x', ''))
  const catalogs = await runtime.catalogs()
  const of = (provider: string) => catalogs.find((catalog) => catalog.provider === provider)!
  // The states stand in the order of the table of definitions, so a new or moved row changes this
  // list.
  expect(catalogs.map(({ state }) => state)).toEqual([
    'missing',
    'not_executable',
    'not_executable',
    'needs_setup',
    'missing',
    'missing',
    'missing',
    'needs_setup',
    'missing',
    'missing',
  ])
  expect(of('antigravity').lastError).toMatch(/^Antigravity CLI agy version 1.1.0 is older than 1.1.1/)
  // Both lack a model, but only Goose's help offers a command for its set-up, so only Goose gets a
  // button.
  expect([of('goose').actions, of('continue').actions]).toEqual([[{ kind: 'setup', label: 'Setup' }], []])
  await runtime.login('goose')
  expect(started).toEqual([['goose', 'configure']])
  place.addTool('gemini', tool('Commands:\n  gemini mcp\n--prompt --output-format', 'x', ''))
  // The first search found no such tool, and that finding is cached. Without this call the new
  // script would go unnoticed.
  runtime.invalidateDiscovery('gemini')
  // It has no such command: `auth login` would be a question to its model.
  for (const provider of ['continue', 'gemini'] as const)
    await expect(runtime.login(provider)).rejects.toThrow('does not expose a local sign-in flow')
  await expect(runtime.resolveExecutionTarget('goose', 'a b')).rejects.toThrow(
    'Selected local runner model is invalid.',
  )
})

it('asks a tool for its models only by a command that it has, not at every question, and away from any repository', async () => {
  // Each listing adds one line with its working folder, which lets a single file show both how
  // often and where it ran.
  const listing = `pwd >> "$HOME/asked"; printf 'Available Gemini Models:\\n\\nauto (Auto)\\ngemini-2.5-pro (gemini-2.5-pro)\\n'`
  const options = '--prompt --output-format --exclude-tools --allowed-mcp-server-names'
  place.addTool('gemini', tool(`Commands:\n  gemini models [command]\n${options}`, 'models', listing))
  // Its help has no `models` command, so the word would go to the model as a question. The script
  // would then leave `prompted`.
  place.addTool('qwen', tool(`Commands:\n  qwen [query..]\n${options}`, '*models*', 'touch "$HOME/prompted"'))
  await runtime.catalogs()
  const [gemini] = await runtime.catalogs()
  expect(gemini!.models.map(({ value, label }) => [value, label])).toEqual([
    ['auto', 'Auto'],
    ['gemini-2.5-pro', 'Gemini 2 5 Pro'],
  ])
  // Exactly one line after two calls of `catalogs`: the second came from the cache, and the
  // listing ran in the home folder.
  expect(readFileSync(path.join(place.home, 'asked'), 'utf8')).toBe(`${place.home}\n`)
  expect(existsSync(path.join(place.home, 'prompted'))).toBe(false)
})

it('asks a slow tool for its version once more before a mission', async () => {
  place.addTool('amp', tool('--execute --stream-json --mcp-config', 'x', ''))
  let isSlow = true
  let asked = 0
  // Only the question for the version fails. `--help` still reaches the script, so the tool counts
  // as ready without a version.
  const run: typeof place.computer.run = async (file, args, options) => {
    if (isSlow && args.includes('--version')) {
      asked++
      throw new CommandFailure('Command timed out', undefined)
    }
    return place.computer.run(file, args, options)
  }
  const slow = new AdditionalRunnerRuntimeService({ computer: { ...place.computer, run } })
  expect(await slow.discoveryInfo('amp')).toMatchObject({ state: 'ready', version: undefined })
  // Each time may cost it twenty seconds.
  await slow.resolveExecutionTarget('amp', undefined)
  // One question came from `discoveryInfo` and one from the retry before the mission. Loading the
  // catalog afterwards must not add a third.
  expect(asked).toBe(2)
  isSlow = false
  // The tool is still marked as slow, so it is asked again, and this time the version is kept.
  await slow.resolveExecutionTarget('amp', undefined)
  expect(await slow.discoveryInfo('amp')).toMatchObject({ state: 'ready', version: '2.0.0' })
})
