/*
 * Checks how a line printed by Claude Code becomes a message for a card, and which arguments start
 * the tool. The records pass through `read`, which writes them as JSON first, so the parser meets
 * them as it would meet real output. In the table, `extracted` tells a record's own words from a
 * note made about it.
 */
import { expect, it } from 'vitest'
import { buildClaudeExecArgs } from './runner.ts'
import { parseClaudeStreamJsonLine } from './stream.ts'

/**
 * The repository path lets the notes shorten a file's path: `/home/ada/atlas/README.md` is
 * expected as `README.md`.
 */
const read = (record: object, language?: string) =>
  parseClaudeStreamJsonLine(JSON.stringify(record), { repositoryPath: '/home/ada/atlas', language })
const assistant = (...content: object[]) => ({ type: 'assistant', message: { content } })
const toolUse = (name: string, input: object = {}) => ({ type: 'tool_use', name, input })

it.each([
  ['text blocks', assistant({ type: 'text', text: 'One' }, { type: 'text', text: 'Two' }), 'One\nTwo', true],
  ['text beside a tool', assistant({ text: 'Looking' }, toolUse('Read', { file_path: 'a' })), 'Looking', true],
  ['a result', { type: 'result', result: 'Done' }, 'Done', true],
  ['set-up', { type: 'system', text: 'model' }, '', false],
  ['what a tool answered', { type: 'user', message: { content: 'file' } }, '', false],
  [
    'two tools',
    assistant(toolUse('Read', { file_path: '/home/ada/atlas/README.md' }), toolUse('Bash', { command: 'make test' })),
    'Reads README.md · Runs make test',
    false,
  ],
  ['a gateway tool', assistant(toolUse('mcp__quillon__create_card')), 'Calls create_card (quillon)', false],
  ['an unknown tool', assistant(toolUse('Wonder')), 'Uses Wonder', false],
  [
    'an early end',
    { type: 'result', subtype: 'error_max_turns', is_error: true },
    'Claude Code stopped before finishing (error_max_turns).',
    false,
  ],
])('reads %s', (_, record, message, extracted) => {
  // A partial match: the raw type, the list of tools and the failure are not compared here.
  expect(read(record)).toMatchObject({ message, extracted })
})

it('speaks French, shows plain text and hides half a record', () => {
  // Without a subtype the sentence has no brackets, unlike the early end in the table.
  expect(read({ type: 'result', is_error: true }, 'fr').message).toBe('Claude Code s’est arrêté avant la fin.')
  const plain = (line: string) => parseClaudeStreamJsonLine(line, { repositoryPath: '/' }).message
  // Text that is no JSON is trimmed and shown, but a line that opens with a brace and cannot be
  // parsed stays silent.
  expect([plain(' Please wait '), plain('{"type":')]).toEqual(['Please wait', ''])
})

it('takes its rights from the tool plan, and keeps empty lists on the command line', () => {
  const input = {
    executablePath: 'claude',
    repository: { id: 'r', path: '/w' },
    mission: { id: 'm', project: { name: 'A' } },
    permissionMode: 'acceptEdits',
    onEvent() {},
  }
  const query = 'Execute the Quillon local mission described on stdin.'
  const head = ['-p', '--output-format', 'stream-json', '--verbose']
  expect(buildClaudeExecArgs(input)).toEqual([...head, '--permission-mode', 'acceptEdits', query])
  const toolPlan = { args: ['--tools', ''], env: {}, redactions: [], nativeToolIds: [], gatewayToolIds: [] }
  // The input still carries `acceptEdits`, yet `--permission-mode` is gone: the arguments of the
  // plan take its place. The query stays last.
  expect(buildClaudeExecArgs({ ...input, toolPlan, claudeModel: 'claude-opus-5' })).toEqual([
    ...head,
    '--tools',
    '',
    '--model',
    'claude-opus-5',
    query,
  ])
})
