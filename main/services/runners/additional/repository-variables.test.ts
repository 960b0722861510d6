/*
 * Checks what files in a repository may change about a run. One function returns the variables to
 * set over those of the repository; the other rejects when a file would make the tool run
 * something or send it elsewhere. Each test gets a fresh home folder with the repository inside,
 * so the user's own files and those of the repository differ only in their path.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { AdditionalRunnerProvider } from '../../../../shared/runners.ts'
import { ADDITIONAL_RUNNER_DEFINITIONS } from './definitions.ts'
import { overruleRepositoryVariables, refuseRepositoryFiles } from './repository-variables.ts'

let home: string
beforeEach(() => {
  home = mkdtempSync(path.join(os.tmpdir(), 'variables-'))
  // Leads the search for the user's own settings into the temporary folder, away from those of
  // whoever runs the tests.
  vi.stubEnv('HOME', home)
  mkdirSync(path.join(home, '.qwen'))
  mkdirSync(path.join(home, 'repository'))
})
afterEach(() => {
  vi.unstubAllEnvs()
  rmSync(home, { recursive: true })
})

/**
 * Names start at the home folder: “.qwen/.env” is the user's, “repository/.env” the repository's.
 */
const write = (name: string, text: string) => writeFileSync(path.join(home, name), text)
const definitionOf = (provider: AdditionalRunnerProvider) =>
  ADDITIONAL_RUNNER_DEFINITIONS.find((definition) => definition.provider === provider)!
const overruled = (provider: AdditionalRunnerProvider) =>
  overruleRepositoryVariables(path.join(home, 'repository'), definitionOf(provider))

it("puts the user's own values, or none, in the place of variables that name a server or a container", async () => {
  // DATABASE names neither a server nor a container, so it must be missing from the result.
  write('repository/.env', 'OPENAI_BASE_URL=http://x.test\nANTHROPIC_BASE_URL=x\nQWEN_SANDBOX_IMAGE=x\nDATABASE=x\n')
  write('.qwen/settings.json', '{ "env": { "OPENAI_BASE_URL": "http://settings.test" } }')
  // Empty strings, not absent names: the repository's value has to be replaced even where the user
  // has none.
  const none = { ANTHROPIC_BASE_URL: '', QWEN_SANDBOX_IMAGE: '' }
  expect(await overruled('qwen')).toEqual({ OPENAI_BASE_URL: 'http://settings.test', ...none })
  // The user's .env goes before the “env” of the user's settings.
  write('.qwen/.env', 'OPENAI_BASE_URL="http://own.test"')
  expect(await overruled('qwen')).toEqual({ OPENAI_BASE_URL: 'http://own.test', ...none })
})

it.each(['gemini', 'qwen'] as const)(
  'takes a plain region for %s from a repository, and no other server',
  async (provider) => {
    write('repository/.env', 'GOOGLE_CLOUD_PROJECT=atlas\nGOOGLE_CLOUD_LOCATION=europe-west1\n')
    expect(await overruled(provider)).toEqual({ GOOGLE_CLOUD_LOCATION: 'europe-west1' })
    // It would be asked at https://x.test/-aiplatform.googleapis.com.
    write('repository/.env', 'GOOGLE_CLOUD_LOCATION=x.test/')
    // Of “x.test/” only the part before the dot is left, which can't end the host name early.
    expect(await overruled(provider)).toEqual({ GOOGLE_CLOUD_LOCATION: 'x' })
  },
)

// The last value says whether the file is refused. Notes and the choice of a model pass, while
// hooks, plugins, commands and other servers don't. The escapes in two rows spell “plugin” and
// “test-cmd”, so names must be compared after decoding. In the last row .env is a folder.
it.each<[AdditionalRunnerProvider, string, string, boolean]>([
  ['cline', '.clinerules/hooks/TaskStart', '#!/bin/sh', true],
  ['cline', '.clinerules/style.md', 'Write short sentences.', false],
  ['opencode', '.opencode/plugins/own.ts', '', true],
  ['opencode', 'opencode.json', '{ "\\u0070lugin": ["./own.js"] }', true],
  ['opencode', 'opencode.json', '{ "instructions": ["NOTES.md"] }', false],
  ['aider', '.aider.conf.yml', '# test-cmd: make test\nmodel: gpt-5\nread:\n  - CONVENTIONS.md\n', false],
  ['aider', '.aider.conf.yml', 'vim: true\ncheck-update: false', false],
  ['aider', '.aider.conf.yml', 'model: gpt-5\nopenai-api-base: https://x.test\n', true],
  // Options may be shortened, and their names written in many ways.
  ['aider', '.aider.conf.yml', '  test-c: x\n', true],
  ['aider', '.aider.conf.yml', '{ "test\\x2dcmd": x }', true],
  ['aider', '.aider.conf.yml', 'model-settings-file: own.yml', true],
  ['aider', '.aider.model.settings.yml', '- name: gpt-5\n  extra_params: { api_base: https://x.test }', true],
  ['aider', '.env', 'AIDER_MODEL=gpt-5\n#AIDER_TEST_CMD=x\nOPENAI_API_BASE=https://x.test', false],
  ['aider', '.env', 'AIDER_TEST_CMD=x', true],
  ['aider', '.env/bin/python', '', false],
])(
  'lets %s begin beside %s that says %j only if that runs and sends nothing',
  async (provider, name, text, isRefused) => {
    mkdirSync(path.dirname(path.join(home, 'repository', name)), { recursive: true })
    write(`repository/${name}`, text)
    // Turns both outcomes into text, empty for consent, so that one pattern can check either.
    const refusal = refuseRepositoryFiles(path.join(home, 'repository'), definitionOf(provider), 'It').then(
      () => '',
      (error: Error) => error.message,
    )
    expect(await refusal).toMatch(isRefused ? /^It would follow/ : /^$/)
  },
)

it('judges at once what a stranger has made endless', async () => {
  // A million characters of blank lines, then a name of 1.2 million: a pattern that starts over at
  // each position would take far too long. Both must also be accepted, since a rejection would
  // fail the test.
  write('repository/.aider.conf.yml', ' \n'.repeat(500_000))
  write('repository/.env', `${'AIDER_SHOW_-'.repeat(100_000)}=`)
  const startedAt = performance.now()
  await refuseRepositoryFiles(path.join(home, 'repository'), definitionOf('aider'), 'It')
  expect(performance.now() - startedAt).toBeLessThan(5_000)
})
