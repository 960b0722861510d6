/*
 * Checks how single lines of the agent's output are read, how its shell commands are weighed and
 * how its list of models is parsed. The small builders make records in the agent's shape, and the
 * tables pair them with the expected message and kind, or with the expected proofs and failures.
 * No process is started: plain values go in and come out.
 */
import { expect, it } from 'vitest'
import { parseCursorModelCatalog, isCursorAuthenticationRequiredError } from './model-list.ts'
import { cursorLineKind, isCursorCompletionMessage, parseCursorStreamJsonLine } from './stream.ts'
import type { CursorShellExecution } from './tool-calls.ts'
import { listSuccessfulCursorVerificationCommands, summarizeUnresolvedCursorShellFailures } from './verification.ts'

/**
 * A string goes in as a raw line, which allows broken JSON and plain text to be tested. The
 * repository path is what shortens `/home/ada/atlas/a.ts` to `a.ts` in the messages.
 */
const read = (record: object | string, language?: string) =>
  parseCursorStreamJsonLine(typeof record === 'string' ? record : JSON.stringify(record), {
    repositoryPath: '/home/ada/atlas',
    language,
  })
/**
 * The key inside `tool_call` names the tool. The subtype matters as well: a call that is merely
 * announced as `started` stays silent, so it is not reported twice.
 */
const call = (tool_call: object, subtype = 'completed') => ({ type: 'tool_call', subtype, call_id: 'c1', tool_call })
const assistant = (text: string) => ({
  type: 'assistant',
  message: { role: 'assistant', content: [{ type: 'text', text }] },
})
const shell = (command: string, result: object) => call({ shellToolCall: { args: { command }, result } })

it.each([
  ['the start', { type: 'system', subtype: 'init', model: 'gpt-5' }, 'Cursor Agent started with gpt-5.', 'always'],
  ['the prompt', { type: 'user', message: { content: [{ text: 'Do it' }] } }, '', 'silent'],
  ['a thought', { type: 'thinking', subtype: 'delta', text: 'Hm' }, 'Hm', 'silent'],
  ['an answer', assistant('Done'), 'Done', 'always'],
  ['a result without text', { type: 'result', subtype: 'success' }, '', 'silent'],
  ['an announced call', call({ readToolCall: { args: { path: 'a.ts' } } }, 'started'), '', 'silent'],
  [
    'a call',
    call({ readToolCall: { args: { path: '/home/ada/atlas/a.ts' }, result: { success: {} } } }),
    'Reads a.ts',
    'tool-note',
  ],
  [
    'a failed call',
    call({ readToolCall: { args: { path: 'a.ts' }, result: { error: {} } } }),
    'Reads a.ts (failed)',
    'tool-note',
  ],
  [
    'a gateway call',
    call({ mcpToolCall: { args: { name: 'create_card', providerIdentifier: 'quillon' } } }),
    'Calls create_card (quillon)',
    'tool-note',
  ],
  ['its own plan', call({ readTodosToolCall: { args: {} } }), '', 'silent'],
  ['an unknown call', call({ function: { name: ' wonder ' } }), 'Uses wonder', 'tool-note'],
  ['a command', shell('npm test', { failure: { exitCode: 2 } }), 'Runs npm test (failed, exit 2)', 'always'],
  ['a command without an outcome', shell('npm test', { rejected: {} }), 'Runs npm test (failed)', 'tool-note'],
  ['plain text', ' Loading ', 'Loading', 'incidental'],
  ['half a record', '{"type":', '', 'silent'],
])('reads %s', (_, record, message, kind) => {
  // Both are compared because they are independent: a thought keeps its text `Hm` and is silent
  // all the same. A shell command is `always` shown when it has an exit code, and is an ordinary
  // tool note when it has none.
  const line = read(record)
  expect([line.message, cursorLineKind(line)]).toEqual([message, kind])
})

it('speaks French, and knows which messages may hold the result', () => {
  expect(read({ type: 'system', model: 'gpt-5' }, 'fr').message).toBe('Cursor Agent démarre avec gpt-5.')
  // A record of an unknown type may carry text, but that text must not be taken for the agent's
  // answer.
  expect(
    [assistant('Done'), { type: 'note', text: 'Done' }].map((record) => isCursorCompletionMessage(read(record))),
  ).toEqual([true, false])
})

/**
 * The description falls back to the command. A row sets it apart where the command alone, such as
 * `make`, does not show that tests were run.
 */
const ran = (command: string, exitCode: number, description = command): CursorShellExecution => ({
  callId: '',
  command,
  description,
  exitCode,
  succeeded: exitCode === 0,
})

// Each row lists the commands in order, then the proofs, then the failures still open. `npm  test`
// with two spaces settles the failed `npm test` and is reported as it was written. A passing check
// also settles an unrelated failure before it, but `git push` after the check stays open, and `git
// status` settles nothing.
it.each([
  ['a check that passed at last', [ran('npm test', 1), ran('npm  test', 0)], ['npm  test'], []],
  ['a failure before a later check', [ran('ls x', 1), ran('make', 0, 'Run tests')], ['Run tests'], []],
  ['a failure after the check', [ran('make', 0, 'Run tests'), ran('git push', 1)], ['Run tests'], ['git push']],
  ['a command that proves nothing', [ran('ls x', 1), ran('git status', 0)], [], ['ls x']],
  [
    'scripts of a package',
    [ran('pnpm --filter web run lint', 0), ran('npm run test:unit', 0)],
    ['pnpm --filter web run lint'],
    [],
  ],
])('weighs %s', (_, executions, proofs, failures) => {
  expect(listSuccessfulCursorVerificationCommands(executions)).toEqual(proofs)
  expect(summarizeUnresolvedCursorShellFailures(executions).map(({ description }) => description)).toEqual(failures)
})

it('reads the list of models in each of its forms', () => {
  // Sixty ids go beyond the limit for plain text, where 50 are kept, while the same sixty in JSON
  // all come through.
  const rows = Array.from({ length: 60 }, (_, i) => `gpt-5-v${i}`)
  expect(
    parseCursorModelCatalog('Usage: x\nAvailable models:\n\u001b[32m✓ gpt-5 - GPT-5 (current)\u001b[0m\no3\n'),
  ).toEqual(['gpt-5', 'o3'])
  expect(parseCursorModelCatalog(rows.join('\n'))).toHaveLength(50)
  expect(parseCursorModelCatalog(JSON.stringify({ models: rows.map((id) => ({ id, name: 'GPT 5' })) }))).toHaveLength(
    60,
  )
  // Records may stand one to a line with other text between them, and a model may be a plain
  // string or an object with a `slug`.
  expect(parseCursorModelCatalog('{"model":"auto"}\nnoise\n{"model":{"slug":"opus-5"}}')).toEqual(['auto', 'opus-5'])
  expect(
    ['Not logged in', "please run 'cursor agent login'", 'timeout', undefined].map(isCursorAuthenticationRequiredError),
  ).toEqual([true, true, false, false])
})
