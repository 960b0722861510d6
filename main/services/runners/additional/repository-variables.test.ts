import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ADDITIONAL_RUNNER_DEFINITIONS } from './definitions.ts'
import { overruleRepositoryVariables } from './repository-variables.ts'

let home: string
beforeEach(() => {
  home = mkdtempSync(path.join(os.tmpdir(), 'variables-'))
  vi.stubEnv('HOME', home)
  mkdirSync(path.join(home, '.qwen'))
  mkdirSync(path.join(home, 'repository'))
})
afterEach(() => {
  vi.unstubAllEnvs()
  rmSync(home, { recursive: true })
})

const write = (name: string, text: string) => writeFileSync(path.join(home, name), text)
const overruled = (provider: 'gemini' | 'qwen') =>
  overruleRepositoryVariables(
    path.join(home, 'repository'),
    ADDITIONAL_RUNNER_DEFINITIONS.find((definition) => definition.provider === provider)!,
  )

it("puts the user's own values, or none, in the place of variables that name a server or a container", async () => {
  write('repository/.env', 'OPENAI_BASE_URL=http://x.test\nANTHROPIC_BASE_URL=x\nQWEN_SANDBOX_IMAGE=x\nDATABASE=x\n')
  write('.qwen/settings.json', '{ "env": { "OPENAI_BASE_URL": "http://settings.test" } }')
  const none = { ANTHROPIC_BASE_URL: '', QWEN_SANDBOX_IMAGE: '' }
  expect(await overruled('qwen')).toEqual({ OPENAI_BASE_URL: 'http://settings.test', ...none })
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
    expect(await overruled(provider)).toEqual({ GOOGLE_CLOUD_LOCATION: 'x' })
  },
)
