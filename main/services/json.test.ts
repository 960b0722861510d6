/*
 * Shows that parseJsonLine returns only objects and spares JSON.parse the lines that do not open
 * with a brace.
 */
import { expect, it, vi } from 'vitest'
import { parseJsonLine } from './json.ts'

it('bothers the parser, whose refusals are slow, only with what may be an object', () => {
  const parse = vi.spyOn(JSON, 'parse')
  expect(['plain text', '[1]', '"{}"', ' {"a":1}', '{"half'].map(parseJsonLine)).toEqual([
    undefined,
    undefined,
    undefined,
    { a: 1 },
    undefined,
  ])
  // Only the last two samples open with a brace; the broken one is parsed too, and its error
  // becomes undefined.
  expect(parse).toHaveBeenCalledTimes(2)
  parse.mockRestore()
})
