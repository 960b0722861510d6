/*
 * Checks how Codex's output is read and how its command line is built, with literal records and
 * texts, so no test starts a program. The first tables go through readCodexLine, which picks a
 * message, an answer flag, token counts and a failure from one line. The later tests cover the
 * arguments, the capabilities and the two catalogs. Partial matches are used where a record has
 * more fields than the case is about.
 */
import { expect, it } from 'vitest'
import { buildCodexExecArgs } from './args.ts'
import { parseCodexModelCatalog, parseCodexPluginCatalog } from './catalogs.ts'
import { parseCodexCapabilities, parseCodexFeatureCapabilities } from './capabilities.ts'
import { readCodexLine } from './stream.ts'

/**
 * The item's text is read as a message only for this item type; the reasoning item below has a
 * text too and gets the general sentence.
 */
const agentMessage = (text: string) => ({ type: 'item.completed', item: { type: 'agent_message', text } })

// In the third row the blank message is passed over and the search goes down into data, where
// "Here" still counts as an answer. The error row has a message of its own, but its type keeps it
// from being taken for the result.
it.each([
  ['an answer', agentMessage(' Done. '), 'Done.', true],
  [
    'another item',
    { type: 'item.completed', item: { type: 'reasoning', text: 'Hm' } },
    'Codex completed an item.',
    false,
  ],
  ['a message behind a blank one', { message: ' ', data: { text: 'Here' } }, 'Here', true],
  ['the end of a turn', { type: 'turn.completed' }, 'Codex turn completed.', false],
  ['an unknown record', { event: 'x.y' }, 'Codex event: x.y', false],
  ['an error, which is no answer', { type: 'error', message: 'Reconnecting... 1/5' }, 'Reconnecting... 1/5', false],
  ['a nameless record', {}, 'Codex emitted a structured event.', false],
])('reads %s', (_, record, message, isAnswer) => {
  expect(readCodexLine(JSON.stringify(record))).toMatchObject({ message, isAnswer })
})

// A command is told when it starts, so its good end is an empty message, while exit code 2 is
// worth a second one. File changes go the other way: empty at the start, told when completed. The
// empty string matters, since readCodexLine falls back to a general sentence only on null or
// undefined. The French plan has a no-break space before its colon.
it.each<[string, object, string, string]>([
  ['item.started', { type: 'command_execution', command: `/bin/bash -lc 'cd /w && npm test'` }, 'Runs npm test', 'Lance npm test'], // prettier-ignore
  ['item.completed', { type: 'command_execution', command: `bash -lc "rg \\"a b\\""`, exit_code: 0 }, '', ''],
  ['item.completed', { type: 'command_execution', command: 'make', exit_code: 2 }, 'Runs make (failed, exit 2)', 'Lance make (échec, code 2)'], // prettier-ignore
  ['item.started', { type: 'file_change', changes: [{ path: '/w/a.ts', kind: 'add' }] }, '', ''],
  ['item.completed', { type: 'file_change', changes: [{ path: '/w/a.ts', kind: 'add' }, { path: '/w/b.ts', kind: 'update' }] }, 'Writes a.ts · Edits b.ts', 'Écrit a.ts · Modifie b.ts'], // prettier-ignore
  ['item.started', { type: 'mcp_tool_call', server: 'quillon', tool: 'create_card' }, 'Calls create_card (quillon)', 'Appelle create_card (quillon)'], // prettier-ignore
  ['item.updated', { type: 'todo_list', items: [{ text: 'Look', completed: true }, { text: 'Mend', completed: false }] }, 'Plan (1/2): Mend', 'Plan (1/2)\u00a0: Mend'], // prettier-ignore
])('tells of a step once: %s %j', (type, item, english, french) => {
  const line = JSON.stringify({ type, item })
  const read = (language: string) => readCodexLine(line, { repositoryPath: '/w', language })
  expect([read('en').message, read('fr').message]).toEqual([english, french])
  // A described step has no text of its own in the record, so it can't be mistaken for the answer.
  expect(read('en').isAnswer).toBe(false)
})

it('shows plain lines, and keeps the end of a long answer', () => {
  expect(readCodexLine('  plain text ')).toMatchObject({ message: 'plain text', isAnswer: false })
  const { message } = readCodexLine(JSON.stringify(agentMessage(`${'x'.repeat(20_000)}QUILLON_RESULT: {}`)))
  // The result line has 18 characters, which leaves 12,001 of the 12,019 for what stands before
  // it: the limit of 12,000 and one more.
  expect([message.length, message.endsWith('QUILLON_RESULT: {}')]).toEqual([12_019, true])
})

// Other spellings of the names are accepted, and a missing cached count becomes 0. A completion
// count of 0 is fine as long as the sum is above 0. The value 1.5 is no whole number, so the
// prompt count is missing and the whole usage is dropped.
it.each([
  [{ input_tokens: 7, output_tokens: 2, cached_input_tokens: 3 }, [7, 2, 3]],
  [{ promptTokens: 7, completionTokens: 0 }, [7, 0, 0]],
  [{ input_tokens: 0, output_tokens: 0 }, undefined],
  [{ input_tokens: 1.5, output_tokens: 2 }, undefined],
])('counts the tokens of %j', (usage, counts) => {
  const read = readCodexLine(JSON.stringify({ type: 'turn.completed', usage })).usage
  expect(read && [read.promptTokens, read.completionTokens, read.cachedPromptTokens]).toEqual(counts)
})

it('builds the command line', () => {
  const input = {
    executablePath: 'codex',
    mission: { id: 'm', project: { name: 'A' } },
    onEvent() {},
  }
  const plan = { args: ['-c', 'mcp_servers={quillon={}}'], env: {}, redactions: [], gatewayToolIds: [] }
  // Compared as one string, so the order of the arguments is fixed too. The closing dash makes
  // Codex read the prompt from its input, which is where runCodexMission puts it.
  expect(
    buildCodexExecArgs({
      ...input,
      repository: { id: 'isolated-m', path: '/w' },
      toolPlan: { ...plan, nativeToolIds: ['repo.read'] },
    }).join(' '),
  ).toBe(
    'exec --skip-git-repo-check -c approval_policy="never" -c mcp_servers={quillon={}} --json --cd /w --sandbox read-only -',
  )
  // Without a tool plan the server table is passed as an empty one, and the sandbox lets Codex
  // write in the workspace.
  expect(
    buildCodexExecArgs({
      ...input,
      repository: { id: 'repo_1', path: '/w' },
      codexModel: 'gpt-6',
      codexReasoningEffort: 'high',
    }).join(' '),
  ).toBe(
    'exec --model gpt-6 -c approval_policy="never" -c model_reasoning_effort="high" -c mcp_servers={} --json --cd /w --sandbox workspace-write -',
  )
})

it('reads what a version of Codex can do', () => {
  // The word plugin stands deeper than exec-server here and must not be taken for a command; the
  // image option is found although it is indented further still.
  const help = 'Commands:\n  exec-server  Run\n    plugin  Manage\n      -i, --image <FILE>...'
  expect(parseCodexCapabilities(help)).toMatchObject({ exec: true, appServer: false, imageInput: true, plugins: false })
  const features =
    'image_generation  stable  FALSE\napps under-development TRUE\nplugin_sharing  under development  true'
  // FALSE and TRUE are read in capitals too. The exact comparison also shows that plugin_sharing
  // adds no key.
  expect(parseCodexFeatureCapabilities(features)).toEqual({ imageGeneration: false, apps: true })
})

it('lists models and plugins', () => {
  // Two entries must fall away, the hidden one and the slug with a space. That leaves 62, more
  // than the 50 that are kept.
  const models = [
    {
      slug: 'gpt-6',
      display_name: ' GPT  6 ',
      default_reasoning_level: 'max',
      supported_reasoning_levels: [{ effort: 'high' }],
    },
    { slug: 'hidden', visibility: 'hide' },
    { slug: 'with space' },
    { slug: 'plain', supported_reasoning_levels: [{ effort: 'minimal' }] },
    ...Array.from({ length: 60 }, (_, i) => ({ slug: `more-${i}` })),
  ]
  const read = parseCodexModelCatalog(`WARNING: x\n${JSON.stringify({ models })}\nbye`)
  expect(read).toHaveLength(50)
  expect(read[0]).toMatchObject({
    slug: 'gpt-6',
    displayName: 'GPT 6',
    supportedReasoningEfforts: [{ effort: 'high' }],
  })
  // This model names only "minimal", yet four efforts come out, so they can't be its own list.
  expect([read[1]!.slug, read[1]!.supportedReasoningEfforts.length]).toEqual(['plain', 4])
  expect(parseCodexModelCatalog('[]')).toEqual([])

  // The heading gives the marketplace for the rows below it. The row for gamma is left out as not
  // installed; delta has neither a version nor a word on being enabled, and counts as enabled.
  const list = `Marketplace \`official\`
alpha  installed, enabled   1.2.0  First
beta   installed, disabled  1.0.0  Second
gamma  not installed        1.0.0  Third
delta  installed      Fourth`
  expect(parseCodexPluginCatalog(list)).toEqual([
    { id: 'alpha', marketplace: 'official', version: '1.2.0', enabled: true },
    { id: 'beta', marketplace: 'official', version: '1.0.0', enabled: false },
    { id: 'delta', marketplace: 'official', version: undefined, enabled: true },
  ])
})

it('tells why a turn failed in words, though Codex passes on a record', () => {
  const failureOf = (message: string) =>
    readCodexLine(JSON.stringify({ type: 'turn.failed', error: { message } })).failure
  // The error's message can itself be a JSON record, and then the inner message is wanted. A
  // record without an error, such as the one with "detail", is passed on as it came.
  expect(failureOf('{"type":"error","error":{"message":"No quota"}}')).toBe('No quota')
  expect(['Signed out', '{"detail":"x"}'].map(failureOf)).toEqual(['Signed out', '{"detail":"x"}'])
})
