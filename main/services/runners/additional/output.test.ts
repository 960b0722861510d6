/*
 * Feeds OutputReader line by line, as a run would, and checks the notes on the way and the last
 * word at the end. It begins with recorded output of several tools and goes on with small records
 * made here, each for one rule. The order of the lines matters in nearly all of them, because
 * later work or a later failure can undo what was said before.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { readCompletionContract } from '../mission/completion-message.ts'
import { ADDITIONAL_RUNNER_DEFINITIONS } from './definitions.ts'
import { OutputReader } from './output.ts'

/**
 * The last word is asked for after all lines, since asking closes a record that is still open and
 * turns it into text.
 */
const read = (lines: string[], printsText = false) => {
  const reader = new OutputReader({ printsText })
  const notes = lines.flatMap((line) => reader.read(line)).filter(({ message }) => message)
  return { notes, lastWord: reader.lastWord() }
}

it.each(['cline', 'copilot', 'gemini', 'opencode', 'qwen'])('finds the last word in what %s printed', (provider) => {
  const text = readFileSync(new URL(`fixtures/${provider}.txt`, import.meta.url), 'utf8')
  const definition = ADDITIONAL_RUNNER_DEFINITIONS.find((row) => row.provider === provider)!
  const { notes, lastWord } = read(text.split('\n'), definition.printsText)
  expect(readCompletionContract(lastWord)).toMatchObject({
    summary: expect.stringMatching(/^\*\*Summary\*\*\nThe file was written[^\n]*\n\n\*\*Changes/),
    fields: { outputVariables: { file: 'hello.txt' } },
  })
  // A description that repeats the one before has an empty message and is filtered out, which
  // keeps long runs of events from filling the notes.
  expect(notes.length).toBeLessThan(20)
})

const says = (text: string) => JSON.stringify({ type: 'assistant', message: { content: [{ type: 'text', text }] } })
const result = 'QUILLON_RESULT: {"resolutionStatus":"done"}'

it('takes neither a file that was read nor a word before more work for the last word', () => {
  const file = JSON.stringify({ type: 'user', message: { content: [{ type: 'tool_result', content: result }] } })
  const work = JSON.stringify({ type: 'assistant', message: { content: [{ type: 'tool_use', name: 'edit' }] } })
  // The tool use makes the first result obsolete, and the same result inside a “user” record is no
  // word of the agent.
  expect(read([says(result), work, file, says('I could not finish.')]).lastWord).toBe('I could not finish.')
})

it('takes no account of its own plan for more work, and no remark of the tool for the agent’s words', () => {
  const plan = { type: 'tool_use', name: 'todo_write', input: {} }
  const ticks = JSON.stringify({ type: 'assistant', message: { content: [plan] } })
  expect(read([says(result), ticks, says('All ticked off.')]).lastWord).toBe(result)
  const aider = new OutputReader(ADDITIONAL_RUNNER_DEFINITIONS.find(({ provider }) => provider === 'aider'))
  // The second question takes the line before it, “notes.txt”, out of the text. The first one
  // follows the result itself, which must stay.
  const remarks = ['Tokens: 2.4k sent, 23 received.', '', 'notes.txt', 'Create new file? (Y)es/(N)o [Yes]: y']
  for (const line of ['Mended.', result, 'Attempt to fix lint errors? (Y)es/(N)o [Yes]:', '', ...remarks])
    aider.read(line)
  expect(readCompletionContract(aider.lastWord())).toMatchObject({ summary: 'Mended.', afterwards: '' })
})

it('reads text and half a record as what they are', () => {
  // A lone brace opens a record. When the closing one shows that it can't be parsed, its lines are
  // handed on as text.
  expect(read(['{', '  not a record', '}', '\u001b[32mDone\u001b[0m']).lastWord).toBe('{\n  not a record\n}\nDone')
  expect(read(['{', '  "response": "Half']).lastWord).toBe('{\n  "response": "Half')
})

it('takes the end of a long output for the answer, and does not hold the program up', () => {
  const startedAt = performance.now()
  // These lines make 2.4 million characters, so the reader cuts its text once, to the last
  // million. Of that, some 30,000 characters before the result remain, less the broken line at
  // their start.
  const { lastWord } = read([...Array<string>(30_000).fill('x'.repeat(79)), 'All done.', result], true)
  expect(lastWord).toMatch(/^x{79}\n[^]*\nAll done\.\nQUILLON_RESULT: \{.*\}$/)
  expect(lastWord.length).toBeLessThan(31_000)
  expect(performance.now() - startedAt).toBeLessThan(5_000)
})

it('takes no failure for an answer, unless the tool went on or had reported its result', () => {
  const failed = JSON.stringify({ type: 'result', is_error: true, error: { message: 'Signed out' } })
  const aborted = JSON.stringify({ type: 'run_aborted', message: 'Stopped elsewhere' })
  const work = JSON.stringify({ type: 'assistant', message: { content: [{ type: 'tool_use', name: 'edit' }] } })
  const refused = says('I will look.[API Error: 429 Too many\nquestions]\nTry again later.')
  const qwen = ADDITIONAL_RUNNER_DEFINITIONS.find(({ provider }) => provider === 'qwen')
  // The second value is the failure only if no answer is left; otherwise it is false.
  const endOf = (...lines: string[]) => {
    const reader = new OutputReader(qwen)
    for (const line of lines) reader.read(line)
    return [reader.lastWord(), reader.isUnanswered && reader.failure]
  }
  expect(endOf(says('I will look.'), failed)).toEqual(['', 'Signed out'])
  expect(endOf(aborted)).toEqual(['', 'Stopped elsewhere'])
  expect(endOf(refused)).toEqual(['', '429 Too many\nquestions'])
  // A tool use after the refusal clears the failure, so the run counts as answered.
  expect(endOf(refused, work, says('It is written.'))).toEqual(['It is written.', false])
  expect(endOf(says(result), failed)).toEqual([result, false])
})
