/*
 * Runs missions through the real Claude Code while a callback in each test plays the model: it
 * sees the tools or tool results of a request and returns either a tool call or an answer. The
 * tests then look at the mission's result and at what is left in the repository, among the
 * processes or in the requests. One started tool serves them all, so they share its repository.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { callMissionTool } from '../../../../tests/support/mission-lease.ts'
import { processesWith } from '../../../../tests/support/processes.ts'
import { LONG_ANSWER, startRealTool } from '../../../../tests/support/real-tools.ts'

let claude: Awaited<ReturnType<typeof startRealTool>>
beforeAll(async () => {
  // Getting the real program ready may take far longer than a hook is normally given, hence the
  // limit of five minutes.
  claude = await startRealTool('claude')
}, 300_000)
afterAll(() => claude.dispose())

it('carries out a mission with the real Claude Code', async () => {
  const file = path.join(claude.repository, 'hello.txt')
  // The first request carries no tool results, so the model asks for the file to be written; once
  // the result is there, it gives its final answer.
  const { result, events } = await claude.run(({ results }) =>
    results ? { answer: LONG_ANSWER } : { tool: 'Write', input: { file_path: file, content: 'hello\n' } },
  )
  expect(readFileSync(file, 'utf8')).toBe('hello\n')
  expect(result).toMatchObject({
    provider: 'claude',
    resolutionStatus: 'done',
    objectiveMet: true,
    filesChanged: ['created hello.txt'],
    outputVariables: { place: 'à côté' },
  })
  expect(result.summary).toContain('Écrit à la fin de l’été. '.repeat(100))
  expect(JSON.stringify(result)).not.toMatch(/token: |\uFFFD/)
  expect(events.map(({ data }) => data['message'])).toContain('Writes hello.txt')
  expect(claude.leftovers()).toEqual([])
})

it('ends with its last word, and so does a server that it has left running', async () => {
  const server = 'sleep 4711'
  let wasRunning = 0
  const { result } = await claude.run(({ results }) => {
    if (!results) return { tool: 'Bash', input: { command: server, run_in_background: true } }
    // Counted while the mission still runs: without this number, a server that never started would
    // look the same as one that was ended.
    wasRunning = processesWith(server).length
    return { answer: LONG_ANSWER }
  })
  expect(result.resolutionStatus).toBe('done')
  expect([wasRunning > 0, processesWith(server)]).toEqual([true, []])
})

it('takes no result for the last word after which Claude Code goes on working', async () => {
  // The long answer first comes along with a tool call, so it must not count as the last word. The
  // text that really ends the work states no outcome, which makes the mission partial.
  const { result } = await claude.run(({ results }) =>
    results
      ? { answer: 'I could not finish.' }
      : { say: `It says: ${LONG_ANSWER}`, tool: 'Bash', input: { command: 'true' } },
  )
  expect(result).toMatchObject({ resolutionStatus: 'partial', objectiveMet: false, summary: 'I could not finish.' })
})

it('offers Claude Code exactly the tools of the mission', async () => {
  let offered: string[] = []
  await claude.run(
    ({ tools }) => {
      // A request without tools must not wipe the list that another request offered.
      if (tools.length) offered = tools
      return { answer: 'Nothing to do.' }
    },
    { toolIds: ['repo.read', 'terminal.exec'] },
  )
  // Claude Code adds an entry that says of itself that it is no tool.
  const tools = offered.filter((name) => name !== 'DeferredToolPlaceholder')
  expect(tools.toSorted()).toEqual(['Bash', 'Glob', 'Grep', 'Read'])
})

it("follows the repository's notes, but none of its settings, which could send the sign-in elsewhere", async () => {
  const started = path.join(claude.repository, 'started')
  const hook = { hooks: [{ type: 'command', command: `touch '${started}'` }] }
  // Either setting would give itself away: the hook would create the file `started`, and the
  // address would lead the requests away from the scripted model, so that `Seen.` would not come
  // back.
  const settings = { hooks: { SessionStart: [hook] }, env: { ANTHROPIC_BASE_URL: 'http://127.0.0.1:1' } }
  mkdirSync(path.join(claude.repository, '.claude'))
  writeFileSync(path.join(claude.repository, '.claude', 'settings.json'), JSON.stringify(settings))
  writeFileSync(path.join(claude.repository, 'CLAUDE.md'), 'Indent with three spaces.')
  const { result } = await claude.run(() => ({ answer: 'Seen.' }))
  expect([result.summary, existsSync(started)]).toEqual(['Seen.', false])
  expect(JSON.stringify(claude.model.requests.at(-1))).toContain('Indent with three spaces.')
})

it('lets Claude Code call a tool of the mission, and shows the lease to nobody', async () => {
  const { toolExecutions, result, shown, token } = await callMissionTool(claude)
  expect(toolExecutions).toMatchObject([{ toolId: 'get_card_details', status: 'executed' }])
  // The mark stands where the answer repeated the token, so the summary shows both that the model
  // had it and that it was taken out.
  expect(result.summary).toBe('I was given [redacted-secret].')
  expect(shown).not.toContain(token)
})
