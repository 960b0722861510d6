/*
 * Checks the rules of the logic modules that are easiest to break: which brief survives in
 * storage, why files are refused, how entries are described, and how progress moves. Storage is
 * emptied before each test, so none depends on what another one left there.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { NEW_BUILD, takeBuildEvent } from './build-progress.ts'
import { newProjectBriefKey, readBrief, storeBrief } from './brief.ts'
import {
  CONTEXT_FILE_MAX_BYTES,
  contextDocumentTypeLabel,
  describeEntry,
  readContextFiles,
  truncateContextText,
} from './context-documents.ts'

beforeEach(() => localStorage.clear())
/**
 * Without a project the key simply ends in a slash.
 */
const KEY = newProjectBriefKey('acme', 'main', null)

it('stores a brief that is too long without its documents, in place of the older one', () => {
  const brief = { name: 'Shop', description: '', contextDocuments: ['short'] }
  storeBrief(KEY, brief)
  expect(readBrief(KEY)).toEqual(brief)
  // One character over the limit of 5,000,000 is enough, so the brief is written without its
  // documents.
  storeBrief(KEY, { ...brief, name: 'New shop', contextDocuments: ['x'.repeat(5_000_001)] })
  expect(readBrief(KEY)).toEqual({ name: 'New shop', description: '', contextDocuments: [] })
  // A name of spaces counts as no content, so the key is removed instead of keeping an empty
  // brief.
  storeBrief(KEY, { name: ' ', description: '', contextDocuments: [] })
  expect(localStorage).toHaveLength(0)
})

it('reads what it can of the chosen files, and says why not the rest', async () => {
  // An own size property hides the real one, so the limits can be tested without building files of
  // megabytes.
  const sized = (name: string, size: number) => Object.defineProperty(new File(['a'], name), 'size', { value: size })
  const unreadable = new File(['a'], 'gone.txt')
  vi.spyOn(unreadable, 'text').mockRejectedValue(new Error('gone'))
  // The name has no extension, so only the type lets this file in. Its 8001 characters are one
  // more than the limit and force the mark.
  const notes = Object.assign(new File([], 'NOTES', { type: 'text/plain' }), { text: async () => 'x'.repeat(8001) })
  const files = [notes, new File(['a'], 'a.exe'), sized('b.pdf', CONTEXT_FILE_MAX_BYTES + 1), unreadable]
  const { entries, skipped } = await readContextFiles(files, [])
  expect(entries).toEqual([`── NOTES ──\n${truncateContextText('x'.repeat(8001))}`])
  expect(skipped.map(({ reason }) => reason)).toEqual(['unsupportedFormat', 'tooLarge', 'readError'])
  // The known entry fills the 10 MB exactly, so even 1000 bytes more are refused.
  const full = await readContextFiles([sized('c.pdf', 1000)], ['x'.repeat(10 * 1024 * 1024)])
  expect(full.skipped).toEqual([{ name: 'c.pdf', reason: 'totalLimitReached' }])
})

// In the last row the header is on the second line; only a first line counts, so there is no label
// and the kind falls back to 'Text'.
it.each([
  ['── plan.docx ──\ndata:application/msword;base64,AA', 'plan.docx', 'Word', undefined],
  ['── logo.svg ──\ndata:image/svg+xml;base64,AA', 'logo.svg', 'Image', 'data:image/svg+xml;base64,AA'],
  ['Called twice.\n── no header ──\n', undefined, 'Text', undefined],
])('describes the entry %j', (entry, label, kind, image) => {
  expect(describeEntry(entry)).toMatchObject({ label, image })
  expect(contextDocumentTypeLabel(label)).toBe(kind)
})

it('counts how far a build is, and names each missing part once', () => {
  // Thirteen cards, one more than it takes to reach the cap of 80.
  const cards = Array.from({ length: 13 }, (_, at) => ['task_created', { taskTitle: `Card ${at}` }] as const)
  const events = [
    ['columns_created', { columns: [{ name: 'To do' }] }],
    ['phase_started', { phaseName: 'Find out' }],
    ...cards,
    ['relations_created', { count: 3 }],
    ['labels_created', { count: 2 }],
    ['generation_degraded', { parts: ['cards', 'sounds'] }],
    ['generation_degraded', { parts: ['cards'] }],
    ['something_new', {}],
  ] as const
  const progress: number[] = []
  let build = NEW_BUILD
  for (const [event, data] of events) {
    build = takeBuildEvent(build, event, { ...data })
    progress.push(build.progress)
  }
  expect(progress.slice(0, 4)).toEqual([15, 20, 25, 30])
  // Positions 12 to 14 are cards 11 to 13: 75, 80 and 80. Relations then give 90, and the labels
  // after them, worth 85, leave it there.
  expect(progress.slice(12, 17)).toEqual([75, 80, 80, 90, 90])
  expect(build.degraded).toEqual(['cards'])
  const roadmap = { phases: [{ name: 'Find out' }, { name: 'Build' }] }
  const done = takeBuildEvent(build, 'complete', { projectId: 'p', roadmap, degraded: ['labels'] })
  expect(done).toMatchObject({ stage: 'complete', progress: 100, degraded: ['cards', 'labels'] })
  expect(done.phases.map(({ executed }) => executed)).toEqual([true, false])
  // An empty list is not the same as a missing one: here not even the first phase counts as
  // executed.
  expect(takeBuildEvent(build, 'complete', { roadmap, executedPhases: [] }).phases[0]?.executed).toBe(false)
})
