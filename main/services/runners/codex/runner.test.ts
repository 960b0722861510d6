/*
 * Drives the Codex mission runner and the runtime service with small shell scripts in place of
 * Codex. Each test gets its own `place` with a home and a repository, and disposes of it
 * afterwards. `run` installs a script as the tool and starts a mission, gathering its events in
 * the array it is given. Missions that should start need `signIn` first, as the runner refuses to
 * work without a sign-in. The last two tests use the service alone, with scripts that answer its
 * questions.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { toolComputer } from '../../../../tests/support/tool-computer.ts'
import type { MissionEvent } from '../../../../shared/missions.ts'
import { runCodexMission } from './runner.ts'
import { CodexRuntimeService } from './runtime.ts'

let place: ReturnType<typeof toolComputer>
beforeEach(() => {
  place = toolComputer()
})
afterEach(() => place.dispose())

/**
 * Call it once per test: `mkdirSync` without `recursive` throws when the folder exists.
 */
const signIn = () => {
  mkdirSync(path.join(place.home, '.codex'))
  writeFileSync(path.join(place.home, '.codex', 'auth.json'), '{"tokens":{"access_token":"the-token"}}')
}
function run(script: string, events: MissionEvent[] = []) {
  return runCodexMission({
    executablePath: place.addTool('codex', script),
    repository: { id: 'repo_1', path: place.repository },
    mission: { id: 'm1', project: { name: 'Atlas' } },
    onEvent: (event) => events.push(event),
  })
}

/** What every run begins with. */
const HOME_WARNING =
  'WARNING: proceeding, even though we could not create PATH aliases: Cannot create Codex helper binaries because CODEX_HOME resolves to "/tmp/quillon-codex-home-x" under the system temporary directory "/tmp". Set CODEX_HOME to an existing writable directory outside the system temporary directory.'

it('fails with the reason that Codex gives among its records', async () => {
  signIn()
  const recorded = path.join(import.meta.dirname, 'fixtures', 'no-key.jsonl')
  // The recorded output goes to standard output and the noise to standard error; the anchor shows
  // that the record's reason comes first.
  await expect(run(`cat '${recorded}'; echo 'some noise' >&2; exit 1`)).rejects.toThrow(
    /^unexpected status 401 Unauthorized/,
  )
  // With no records at all, standard error has to supply the reason.
  await expect(run('echo "no such option" >&2; exit 2')).rejects.toThrow('no such option')
  expect(place.leftovers()).toEqual([])
})

it('leaves out that Codex minds its disposable home', async () => {
  signIn()
  const events: MissionEvent[] = []
  // Both anchors are needed: they prove that no part of the warning is left around the reason.
  await expect(run(`printf '%s\\n' '${HOME_WARNING}' 'no such model' >&2; exit 2`, events)).rejects.toThrow(
    /^no such model$/,
  )
  // Ends well and prints the warning alone. Both runs share the array, so the single event
  // expected below also proves that this one added none.
  await run(`echo '${HOME_WARNING}' >&2`, events)
  expect(events.filter(({ event }) => event === 'codex_stderr')).toMatchObject([{ data: { message: 'no such model' } }])
})

it('starts nothing without a sign-in', async () => {
  await expect(run(`touch '${place.home}/started'`)).rejects.toThrow('Codex authentication is unavailable')
  // Reading throws because the file was never made: the script did not run.
  expect(() => readFileSync(path.join(place.home, 'started'))).toThrow()
})

it('keeps letters whole that arrive in two pieces, and reads on after the last event', async () => {
  signIn()
  const events: MissionEvent[] = []
  // The octal bytes 303 and 251 form one `é` in UTF-8. The pause between them makes it likely that
  // they arrive apart, so decoding each piece by itself would spoil the letter.
  const { summary, resolutionStatus } = await run(
    `i=0; while [ $i -lt 100 ]; do echo "line $i"; i=$((i+1)); done
printf '{"type":"item.completed","item":{"type":"agent_message","text":"Caf\\303'; sleep 0.1; printf '\\251"}}\\n'
echo '{"type":"error","message":"Late trouble"}'`,
    events,
  )
  expect([summary, resolutionStatus]).toEqual(['Café', 'partial'])
  // Over a hundred lines were printed but 80 events are passed on. The summary still comes from a
  // line after the hundredth, so reading does not stop with the events.
  expect(events.filter(({ event }) => event === 'codex_event')).toHaveLength(80)
})

it('shows no half of a secret where it cuts a text', async () => {
  signIn()
  const events: MissionEvent[] = []
  // 2,399 words of five characters fill 11,995, so the secret spans the characters up to 12,004.
  // The expected 11,994 is the text before it without the last blank.
  const text = `${'word '.repeat(2_399)}the-token`
  const answer = JSON.stringify({ type: 'item.completed', item: { type: 'agent_message', text } })
  // The plain line places the secret likewise, after 995 characters, to try the shorter limit of
  // an event.
  const { summary } = await run(`echo '${'word '.repeat(199)}the-token'; echo '${answer}'`, events)
  expect([summary.length, events.length]).toEqual([11_994, 3])
  // Searches for the first three letters, as a secret cut in half would escape a search for the
  // whole.
  expect(JSON.stringify([summary, events])).not.toContain('the')
})

/**
 * Answers by its full argument list and fails on others, such as the list of features. Each
 * question for models leaves a line in `asked`, so the calls can be counted. The two blanks before
 * the commands are what the help parser looks for.
 */
const CODEX = `case "$*" in
  --help) printf '  exec  Run\\n  plugin  Manage\\n' ;;
  --version) echo 'codex-cli 9.9.9' ;;
  'debug models') echo asked >> "$HOME/asked"; [ -e "$HOME/models" ] && cat "$HOME/models" ;;
  *) exit 1 ;;
esac`

it('knows the installed Codex, and asks it for its models only when its own list is missing or refreshed', async () => {
  const runtime = new CodexRuntimeService({ computer: place.computer })
  expect(await runtime.snapshot()).toMatchObject({
    state: 'missing',
    lastError: 'Codex CLI not found or not executable.',
  })
  await expect(runtime.resolveExecutionTarget()).rejects.toThrow('Codex CLI is not executable on this machine.')

  const file = place.addTool('codex', CODEX)
  // The snapshot above found nothing, so the service has to forget it before it can see the new
  // tool.
  runtime.invalidateDiscovery()
  expect(await runtime.snapshot()).toMatchObject({ state: 'ready', version: 'codex-cli 9.9.9', serverAvailable: false })
  expect(await runtime.resolveExecutionTarget()).toEqual({ executablePath: file, argsPrefix: [], runner: 'cli' })

  const slugs = async (forceRefresh = false) => (await runtime.models({ forceRefresh })).models.map(({ slug }) => slug)
  // Two lines of `asked` split into three pieces, less one makes 2. With no file the read throws,
  // which the test uses as proof that nobody asked.
  const asked = () => readFileSync(path.join(place.home, 'asked'), 'utf8').split('asked').length - 1
  signIn()
  writeFileSync(path.join(place.home, '.codex', 'models_cache.json'), '{"models":[{"slug":"kept"}]}')
  expect(await slugs()).toEqual(['kept'])
  expect(asked).toThrow()
  // Codex is asked now but has no list to print, so the kept one stays.
  expect(await slugs(true)).toEqual(['kept'])
  writeFileSync(path.join(place.home, 'models'), '{"models":[{"slug":"listed"}]}')
  // The forced and the plain request run at the same time and share one question. Together with
  // the fruitless one before, that makes the two counted below.
  expect(await Promise.all([slugs(true), slugs()])).toEqual([['listed'], ['listed']])
  expect(asked()).toBe(2)
})

it('asks a tool that gave no answer in time once more before it refuses a mission', async () => {
  // The first call leaves a mark and sleeps for 60 seconds, far beyond the three that `--help` is
  // given. Later calls find the mark and answer at once.
  const slowOnce = `[ -e "$HOME/woken" ] || { touch "$HOME/woken"; sleep 60; }\n${CODEX}`
  const file = place.addTool('codex', slowOnce)
  const runtime = new CodexRuntimeService({ computer: place.computer })
  expect(await runtime.snapshot()).toMatchObject({ state: 'missing' })
  // The same service finds the tool now without `invalidateDiscovery`, so the earlier miss was not
  // taken as final.
  expect(await runtime.resolveExecutionTarget()).toMatchObject({ executablePath: file })
})
