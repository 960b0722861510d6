/*
 * Checks the model names of Claude Code from three sides: plain strings go through the functions
 * for names, a made-up program file goes through the scan for ids, and made-up session files go
 * through the choice and reading of sessions. The tests that need files write them to one
 * temporary folder, which also serves as the home folder in the last test and is removed at the
 * end. The expected lists state the order as well as the content, unless a test sorts the result
 * first.
 */
import { mkdirSync, mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { afterAll, expect, it } from 'vitest'
import { thisComputer } from '../../../programs/computer.ts'
import { readInstalledClaudeCodeModels } from './installed-models.ts'
import {
  canonicalClaudeModelId,
  claudeModelDisplayName,
  compareClaudeModelIds,
  newestClaudeGeneration,
  normalizeClaudeDetectedModel,
} from './model-ids.ts'
import { fairShares, pickClaudeModelFiles, type ScanBudget } from './session-files.ts'
import { discoverClaudeSessionModels, extractClaudeModelsFromFile } from './session-models.ts'

const folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-claude-'))
afterAll(() => rmSync(folder, { recursive: true, force: true }))

// `opus` and `best` lack the `claude-` that an id needs, and `claude-opus` is a bare family
// without a version. `claude-opus 5` fails because a space is not among the allowed characters;
// the spaces around ` OPUSPLAN ` are trimmed before that check.
it.each([
  ['sonnet-4-6', 'claude-sonnet-4-6'],
  [' OPUSPLAN ', 'opusplan'],
  ['claude-sonnet-4-6[1m]', 'claude-sonnet-4-6[1m]'],
  ['opus', undefined],
  ['best', undefined],
  ['claude-opus', undefined],
  ['claude-opus 5', undefined],
])('takes the name %j for %s', (name, id) => {
  expect(normalizeClaudeDetectedModel(name)).toBe(id)
})

it('sorts and names models, and knows the newest of each family', () => {
  const ids = [
    'claude-opus-5',
    'claude-opus-4-6',
    'claude-fable-5',
    'claude-sonnet-4-6[1m]',
    'claude-sonnet-4-6',
    'claude-sonnet-4-5',
    'claude-haiku-4-5-20251001',
    'opusplan',
  ]
  // The list above already stands in the wanted order, so reversing it first makes sure that the
  // sort does the work. Within a family the higher version comes first, and the longer
  // `claude-sonnet-4-6[1m]` comes before the same name without the suffix.
  expect(ids.toReversed().toSorted(compareClaudeModelIds)).toEqual(ids)
  expect(ids.map(claudeModelDisplayName)).toEqual([
    'Opus 5',
    'Opus 4.6',
    'Fable 5',
    'Sonnet 4.6[1m]',
    'Sonnet 4.6',
    'Sonnet 4.5',
    'Haiku 4.5',
    'Opus Plan',
  ])
  expect(canonicalClaudeModelId('claude-haiku-4-5-20251001')).toBe('claude-haiku-4-5')
  // Opus 5 pushes out both ids of Opus 4, whereas Sonnet keeps 4-5 and 4-6 because they share the
  // major version 4. The undated Sonnet 4-5 replaces the dated one and takes over its position.
  // Haiku keeps its date for want of an undated form, and `claude-next` has no family and number
  // to compare.
  expect(
    newestClaudeGeneration([
      'claude-opus-4-1-20250805',
      'claude-opus-4-6',
      'claude-opus-5',
      'claude-sonnet-4-5-20250929',
      'claude-sonnet-4-5',
      'claude-sonnet-4-6',
      'claude-haiku-4-5-20251001',
      'claude-next',
    ]),
  ).toEqual(['claude-opus-5', 'claude-sonnet-4-5', 'claude-sonnet-4-6', 'claude-haiku-4-5-20251001'])
})

it('finds the models that a program names, also across the pieces in which it is read', async () => {
  const file = path.join(folder, 'claude')
  const id = 'claude-sonnet-5-5'
  // The id has 17 characters, so it starts 15 bytes before the 1 MiB mark and ends 2 bytes after
  // it. Cut at that mark it would read `claude-sonnet-5`, which is a well-formed id too: a scan
  // that trusted the end of a piece would report a model that the file doesn't name.
  const beginning = 'x'.repeat(1024 ** 2 - id.length + 2)
  writeFileSync(file, `claude-opus-5\0${beginning.slice(14)}${id}\0${'y'.repeat(500)}claude-haiku-4-5"`)
  expect(await readInstalledClaudeCodeModels(file)).toEqual(['claude-opus-5', id, 'claude-haiku-4-5'])
  // A folder is no regular file, so the answer is an empty list and not an error.
  expect(await readInstalledClaudeCodeModels(folder)).toEqual([])
})

const answer = (model: string) => `{"parentUuid":null,"type":"assistant","message":{"model":"${model}","content":[]}}`
it.each([
  [
    'a.jsonl',
    `cut","model":"opus-1"}\n${answer('claude-opus-4-6')}\n{"type":"user","text":"\\"model\\":\\"opus-3\\""}`,
    ['claude-opus-4-6'],
  ],
  ['a.jsonl', '{"type":"assistant","a":{},"message":{"model":"sonnet-5"}}', ['claude-sonnet-5']],
  [
    'a.json',
    '{"x":[{"modelId":"sonnet-4-6"},{"model":{"model":"opus-5"}}],"note":"claude-opus-4"}',
    ['claude-sonnet-4-6', 'claude-opus-5'],
  ],
  ['a.json', 'cut,"model" : "opus-5","more', ['claude-opus-5']],
  ['a.js', 'x("sonnet-4-6[1m]","opus-4-6","opusplan")', ['claude-opus-4-6', 'opusplan']],
])('reads the models of %s: %j', (name, text, ids) => {
  // The set drops repeats, so a reader may report a model twice, but the order of first mention
  // has to match.
  expect([...new Set(extractClaudeModelsFromFile(name, text))]).toEqual(ids)
})

it('shares its budget among the places, and asks each project for its newest session first', async () => {
  // The needs are served as 0, 5 and 2000: the first two take 0 and 5 in full, and the last gets
  // the remaining 595.
  expect(fairShares([5, 0, 2000], 600)).toEqual([5, 0, 595])
  const files = (name: string) => Array.from({ length: 10 }, (_, i) => ({ path: `${name}${i}`, cost: 10, stamp: '' }))
  const folders = [files('a'), [], files('b'), files('c')]
  const pick = (share: ScanBudget) => pickClaudeModelFiles(folders, share).map((file) => file.path)
  expect(pick({ files: 4, bytes: 1000 })).toEqual(['a0', 'b0', 'c0', 'a1'])
  // Each file costs 10 bytes, so the third would bring the sum to 30, above the 25 allowed.
  expect(pick({ files: 9, bytes: 25 })).toEqual(['a0', 'b0'])

  const write = (place: string, model: string, age: number) => {
    const file = path.join(folder, place)
    mkdirSync(path.dirname(file), { recursive: true })
    writeFileSync(file, answer(model))
    // The times count in seconds, and a greater age gives an earlier time, so `old.jsonl` is older
    // than `new.jsonl`.
    utimesSync(file, 1e9 - age, 1e9 - age)
  }
  write('.claude/projects/one/old.jsonl', 'claude-opus-3', 9)
  write('.claude/projects/one/new.jsonl', 'claude-opus-5', 1)
  write('.claude/projects/two/new.jsonl', 'claude-haiku-5', 2)
  write('.config/Claude/claude-code-sessions/a/b/s.json', 'claude-fable-5', 5)
  const computer = { ...thisComputer, platform: 'linux' as const, env: {}, homeDir: folder }
  // With three files to read, the one desktop session and the newest file of each project fill the
  // budget. The older session of project `one` is left out, and `claude-opus-3` with it.
  const found = await discoverClaudeSessionModels(computer, { maxSessionFiles: 3 })
  expect(found.toSorted()).toEqual(['claude-fable-5', 'claude-haiku-5', 'claude-opus-5'])
})
