/*
 * Tests the Claude runtime service against a made-up computer on which small shell scripts stand
 * in for the program. Each test gets a fresh computer with its own home folder and adds scripts or
 * session files as it goes. Since the service remembers what it found, the tests invalidate the
 * discovery or force a refresh after they change a tool.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { toolComputer } from '../../../../tests/support/tool-computer.ts'
import { LocalRunnerLocationStore } from '../locations/location-store.ts'
import { ClaudeRuntimeService, parseClaudeAuthStatus } from './runtime.ts'

let place: ReturnType<typeof toolComputer>
beforeEach(() => {
  place = toolComputer()
})
afterEach(() => place.dispose())

/**
 * Builds a script that answers `--version` and `auth status`, and writes any other arguments to
 * the file `started` in the home folder. By default the status fails without a word.
 */
const claude = (version: string, status = 'exit 1') =>
  `case "$*" in --version) echo '${version}' ;; 'auth status') ${status} ;; *) echo "$*" > "$HOME/started" ;; esac`

it.each([
  ['Welcome!\n{"loggedIn":true}', true],
  ['{"loggedIn":false,"authMethod":"none"}', false],
  ['You are not logged in.', false],
  ['Logged in as ada', true],
  ['{"loggedIn": false', false],
  ['Hello', undefined],
])('reads the sign-in status %j', (text, loggedIn) => {
  // `undefined` means that the text says nothing either way, which is not the same as being signed
  // out.
  expect(parseClaudeAuthStatus(text)?.loggedIn).toBe(loggedIn)
})

it('prefers the file that the user located, if that is Claude Code', async () => {
  const locations = new LocalRunnerLocationStore(path.join(place.home, 'locations.json'))
  const runtime = new ClaudeRuntimeService({ computer: place.computer, locations })
  const located = place.addTool('other', claude('1.0'))
  await locations.set('claude', located)
  const refusal = 'The chosen file is not Claude Code (its --version does not mention Claude Code).'
  // The version `1.0` doesn't mention Claude Code, so the located file is refused with a reason.
  expect(await runtime.snapshot()).toMatchObject({ state: 'error', cliAvailable: false, lastError: refusal })

  const found = place.addTool('claude', claude('2.0'))
  runtime.invalidateDiscovery()
  // A file found automatically is accepted although its version names no product; the located one
  // is still refused and doesn't stand in the way.
  expect(await runtime.discoveryInfo()).toMatchObject({ executablePath: found, source: 'automatic', version: '2.0' })
  place.addTool('other', claude('2.4.1 (Claude Code)'))
  runtime.invalidateDiscovery()
  expect(await runtime.discoveryInfo()).toMatchObject({ executablePath: located, source: 'manual' })
})

it('lists the models of sessions and of the installed version, or says what is missing', async () => {
  const runtime = new ClaudeRuntimeService({ computer: place.computer })
  expect((await runtime.models()).error).toBe('Claude Code runner was not found on this machine.')
  // Without a program there is nothing to sign in to.
  expect(await runtime.needsAuthentication()).toBe(false)

  // Prints its answer and then fails, so the status has to be read from a failed command.
  place.addTool('claude', claude('2.0', `echo '{"loggedIn":false}'; exit 1`))
  runtime.invalidateDiscovery()
  expect((await runtime.models()).error).toBe(
    'Claude Code is installed, but no local Claude Code model was detected yet.',
  )
  expect(await runtime.needsAuthentication()).toBe(true)

  // The ids stand in a shell comment, which is enough because the scan reads the bytes of the
  // file.
  place.addTool('claude', `${claude('2.0')}\n# claude-haiku-4-5 claude-opus-5`)
  const sessions = path.join(place.home, '.claude', 'projects', 'atlas')
  mkdirSync(sessions, { recursive: true })
  const answer = { type: 'assistant', message: { model: 'claude-haiku-4-5-20251001' } }
  writeFileSync(path.join(sessions, 's.jsonl'), JSON.stringify(answer))
  const { models } = await runtime.models({ forceRefresh: true })
  // The dated id from the session and the undated one in the program name the same Haiku, so it
  // appears once, as a model of the sessions.
  expect(models.map(({ value, source }) => [value, source])).toEqual([
    ['claude-opus-5', 'claude-code-install'],
    ['claude-haiku-4-5-20251001', 'claude-code-sessions'],
  ])
  expect(await runtime.needsAuthentication()).toBe(false)
})
