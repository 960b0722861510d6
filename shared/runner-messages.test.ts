/*
 * Guards the message table against drifting from the main process's source text, test files left
 * out.
 */
import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { expect, it } from 'vitest'
import { RUNNER_MESSAGES } from './runner-messages.ts'

const main = path.join(import.meta.dirname, '..', 'main')
const sources = readdirSync(main, { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'))
  .map((file) => readFileSync(path.join(main, file), 'utf8'))
  .join('\n')

it('has every sentence as the main process words it', () => {
  // Some are put together from pieces.
  const longest = (message: string) =>
    message.split(/\{\{\w+\}\}|: |(?<=\.) /).toSorted((a, b) => b.length - a.length)[0]!
  // `Installed in Ollama. {{size}}` is looked up as `Installed in Ollama.`; a failure lists the
  // sentences not found.
  expect(Object.values(RUNNER_MESSAGES).filter((message) => !sources.includes(longest(message)))).toEqual([])
})
