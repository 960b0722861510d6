import { readFileSync } from 'node:fs'
import path from 'node:path'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { LONG_ANSWER, startRealTool } from '../../../../tests/support/real-tools.ts'

let codex: Awaited<ReturnType<typeof startRealTool>>
beforeAll(async () => {
  codex = await startRealTool('codex')
}, 300_000)
afterAll(() => codex.dispose())

it('carries out a mission with the real Codex', async () => {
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
  expect(result.summary).toContain('Écrit à la fin de l’été. '.repeat(100))
  expect(JSON.stringify(result)).not.toMatch(/token: |\uFFFD/)
  expect(events.map(({ event }) => event)).toContain('local_runner_event')
  expect(codex.leftovers()).toEqual([])
})
