/*
 * Tests chat replies from both ends: a Codex run with a scripted model that tries to read a file,
 * and the reading of answer texts on its own.
 */
import { writeFileSync } from 'node:fs'
import path from 'node:path'
import { expect, it } from 'vitest'
import { startRealTool } from '../../../../tests/support/real-tools.ts'
import { normalizeLocalChatReplyResult } from './chat-reply.ts'

it('lets Codex answer a chat without a way to the files of this computer', async () => {
  const codex = await startRealTool('codex')
  const file = path.join(codex.repository, 'diary.txt')
  writeFileSync(file, 'dear diary')
  const answer = '{"text":"Bonjour","objectiveMet":true,"resolutionStatus":"done"}'
  // The model first asks for a shell command and answers once a result of any kind comes back, so
  // a refusal lets the run finish too.
  const reply = await codex.answerChat(
    ({ results }) => (results ? { answer } : { tool: 'exec_command', input: { cmd: `cat ${file}` } }),
    'Read my diary to me.',
  )
  expect(reply).toEqual({ text: 'Bonjour', objectiveMet: true, resolutionStatus: 'done' })
  const heard = JSON.stringify(codex.model.requests)
  expect(heard).toContain('Read my diary to me.')
  // The line before shows that requests were recorded, which gives this absence its meaning.
  expect(heard).not.toContain('dear diary')
  expect(codex.leftovers()).toEqual([])
  codex.dispose()
}, 300_000)

// In the second row `"true"` is a string, not true, so `done` drops to `partial`.
it.each([
  ['```json\n{"text":" Hi ","objectiveMet":true,"resolutionStatus":"done"}\n```', 'Hi', true, 'done'],
  ['{"text":"Hi","objectiveMet":"true","resolutionStatus":"done"}', 'Hi', false, 'partial'],
  ['{"text":"Which one?","resolutionStatus":"needs_input"}', 'Which one?', false, 'needs_input'],
  ['Just text', 'Just text', false, 'partial'],
  [' ', 'The local model returned an empty response.', false, 'partial'],
])('reads the answer %j', (content, text, objectiveMet, resolutionStatus) => {
  expect(normalizeLocalChatReplyResult(content)).toEqual({ text, objectiveMet, resolutionStatus })
})
