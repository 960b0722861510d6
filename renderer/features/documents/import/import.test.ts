/*
 * Checks the import from the choice of files to the closing message, with made-up files and
 * handlers in place of a server. The table covers single files, the long test a whole batch.
 */
import { expect, it } from 'vitest'
import type { Document } from '../../../api/documents.ts'
import { text } from '../../../core/i18n.ts'
import { readImportFiles } from './files.ts'
import { importSummaryMessage, runDocumentImport } from './run.ts'

/**
 * The content is always one byte; the size is overwritten, so that the limits can be tested
 * without allocating megabytes.
 */
const file = (name: string, type = '', size = 1) => {
  const made = new File(['a'], name, { type })
  Object.defineProperty(made, 'size', { value: size })
  return made
}
const MB = 1024 * 1024

// Covers endings in capitals, files known by their type alone, both sides of the size limits, and
// an SVG that claims to be XML.
it.each([
  ['notes.MD', '', 1, 'text'],
  ['data', 'application/json', 1, 'text'],
  ['large.txt', '', 5 * MB, 'text'],
  ['larger.txt', '', 5 * MB + 1, 'tooLarge'],
  ['Contract.PDF', '', 10 * MB, 'source'],
  ['contract', 'application/msword', 10 * MB + 1, 'tooLarge'],
  ['logo.svg', 'text/xml', 1, 'unsupported'],
  ['setup.exe', '', 1, 'unsupported'],
])('%s (%s, %i bytes) is %s', async (name, type, size, expected) => {
  const { items, skipped } = await readImportFiles([file(name, type, size)])
  expect([...items.map(({ kind }) => kind), ...skipped.map(({ reason }) => reason)]).toEqual([expected])
})

it('takes fifty files, creates one after the other, and says what is missing', async () => {
  const { items, skipped, truncated } = await readImportFiles([
    file('  .md'.trimEnd(), 'text/plain'),
    file('a.exe'),
    ...Array.from({ length: 49 }, (_, at) => file(`${at}.txt`)),
  ])
  // Of 51 files the last is cut off. The other fifty are one .md, one .exe and 48 .txt files,
  // which makes 49 items and one skipped.
  expect([items.length, skipped.length, truncated]).toEqual([49, 1, true])
  let running = 0
  const { created, failures } = await runDocumentImport(
    items,
    {
      async text({ title }) {
        // Fails as soon as a second creation starts before the first has ended.
        expect(++running).toBe(1)
        await Promise.resolve()
        running--
        if (/^[0-4]\.txt$/.test(title)) throw new Error('full')
        return { title } as Document
      },
      source: () => Promise.reject(new Error('none here')),
    },
    (error) => (error as Error).message,
  )
  // The names 0.txt to 4.txt are refused, so 5 of the 49 fail and 44 are created.
  expect([created.length, failures.length]).toEqual([44, 5])
  expect(importSummaryMessage(text, { skipped, failures, truncated })).toBe(
    [
      text('documents.importUnsupportedCount', { count: 1 }),
      ...['0.txt', '1.txt', '2.txt'].map((name) => text('documents.importFileFailed', { name, reason: 'full' })),
      text('documents.importMoreFailures', { count: 2 }),
      text('documents.importTruncated', { max: 50 }),
    ].join(' '),
  )
  expect(importSummaryMessage(text, { skipped: [], failures: [], truncated: false })).toBeNull()
})
