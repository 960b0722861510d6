/*
 * Runs missions with the real Codex program, while each test scripts the model's side of the talk.
 * The callback given to `run` plays the model: it answers or asks for a tool, depending on whether
 * tool results have come back. One started tool serves the whole file, and the tests then look at
 * the result, the events, the repository and the requests that were made.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { callMissionTool } from '../../../../tests/support/mission-lease.ts'
import { LONG_ANSWER, startRealTool } from '../../../../tests/support/real-tools.ts'

let codex: Awaited<ReturnType<typeof startRealTool>>
// Starting the tool may take long, hence five minutes instead of the usual limit for a hook.
beforeAll(async () => {
  codex = await startRealTool('codex')
}, 300_000)
afterAll(() => codex.dispose())

it('carries out a mission with the real Codex', async () => {
  // Without results the model asks for a command that writes the file; once results are there, it
  // gives the closing answer.
  const { result, events } = await codex.run(({ results }) =>
    results ? { answer: LONG_ANSWER } : { tool: 'exec_command', input: { cmd: "printf 'hello\\n' > hello.txt" } },
  )
  expect(readFileSync(path.join(codex.repository, 'hello.txt'), 'utf8')).toBe('hello\n')
  expect(result).toMatchObject({
    provider: 'codex',
    resolutionStatus: 'done',
    objectiveMet: true,
    filesChanged: ['created hello.txt'],
    outputVariables: { place: 'à côté' },
    usage: { promptTokens: 2400, completionTokens: 68, cachedPromptTokens: 400 },
  })
  // A hundred repeats in one piece show that the long answer was not shortened on its way.
  expect(result.summary).toContain('Écrit à la fin de l’été. '.repeat(100))
  // U+FFFD is what a decoder puts in place of broken UTF-8, so its absence shows that accented
  // letters stayed whole.
  expect(JSON.stringify(result)).not.toMatch(/token: |\uFFFD/)
  expect(events.map(({ event }) => event)).toContain('local_runner_event')
  expect(codex.leftovers()).toEqual([])
})

it('takes no result for the last word after which Codex goes on working', async () => {
  // The first turn speaks a full answer and calls a tool at once. That answer must not count,
  // since the turn after it ends differently.
  const { result } = await codex.run(({ results }) =>
    results
      ? { answer: 'I could not finish.' }
      : { say: `It says: ${LONG_ANSWER}`, tool: 'exec_command', input: { cmd: 'true' } },
  )
  expect(result).toMatchObject({ resolutionStatus: 'partial', objectiveMet: false, summary: 'I could not finish.' })
})

it('lets Codex call a tool of the mission, and shows the lease to nobody', async () => {
  const { toolExecutions, result, shown, token } = await callMissionTool(codex)
  expect(toolExecutions).toMatchObject([{ toolId: 'get_card_details', status: 'executed' }])
  expect(result.summary).toBe('I was given [redacted-secret].')
  // The token is compared as a whole with what was shown; the summary above has a placeholder in
  // its place.
  expect(shown).not.toContain(token)
})

/** What Codex keeps of a person who signed in with an account instead of a key. */
function accountSignIn() {
  const encoded = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url')
  const claims = { chatgpt_account_id: 'ada', chatgpt_plan_type: 'pro' }
  // Builds the first two parts of a JWT, header and claims; `.x` below stands in for the
  // signature. The expiry of 4e9 seconds lies in the year 2096, so the token does not run out.
  const token = [{ alg: 'none' }, { exp: 4e9, 'https://api.openai.com/auth': claims }].map(encoded).join('.')
  const tokens = { id_token: `${token}.x`, access_token: `${token}.x`, refresh_token: 'r', account_id: 'ada' }
  return JSON.stringify({ auth_mode: 'chatgpt', tokens, last_refresh: new Date().toISOString() })
}

it("keeps Codex from the apps and plugins of the user's account", async () => {
  const folder = path.join(process.env['HOME']!, '.codex')
  mkdirSync(folder, { recursive: true })
  // Must be written before the run, so that Codex starts with an account.
  writeFileSync(path.join(folder, 'auth.json'), accountSignIn())
  const { result } = await codex.run(() => ({ answer: 'OK' }))
  expect(result.summary).toBe('OK')
  const asked = codex.model.requests.map(({ url }) => url)
  // Comparing the filtered list with an empty one makes a failure print the addresses that were
  // asked.
  expect(asked.filter((url) => /plugins|mcp/.test(url))).toEqual([])
})
