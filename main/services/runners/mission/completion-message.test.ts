/*
 * Checks that a fence opened just before the marker goes, while a closed pair around the agent's
 * own code stays.
 */
import { expect, it } from 'vitest'
import { textBeforeContract } from './completion-message.ts'

it.each([
  ['Done.\n\n```json\nQUILLON_RESULT: {}\n```', 'Done.'],
  ['Run this:\n\n```\nnpm start\n```\n\nQUILLON_RESULT: {}', 'Run this:\n\n```\nnpm start\n```'],
])('takes away only a code fence that was opened around the result line: %j', (text, summary) =>
  expect(textBeforeContract(text)).toBe(summary),
)
