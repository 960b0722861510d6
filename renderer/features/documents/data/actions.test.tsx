/*
 * Checks how an import tells a document it has just made from others of the same name when an
 * answer fails. The tests queue cloud answers in the order the requests go out, run the hook's
 * import through one helper, and look at the ids handed to the library along with the left-out
 * message or the number of full reads.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { answer, fakeCloud } from '../../../../tests/support/api-calls.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { loadTexts } from '../../../core/i18n.ts'
import { useDocumentActions } from './actions.ts'
import type { DocumentLibrary } from './library.ts'

await loadTexts('documents')
fakeCloud()

async function importFiles(files: File[], documents: { id: string; title: string }[], isLive = true) {
  const read = vi.fn(async () => ({ documents, folders: [] }))
  const add = vi.fn<(made: readonly { id: string }[]) => void>()
  const tellLeftOut = vi.fn<(message: string) => void>()
  // With `isLive` true, the empty `documents` counts as the known list, so nothing is read before
  // the files are sent.
  const library = { isLive, documents: [], read, add } as unknown as DocumentLibrary
  const place = { contextType: 'workspace', contextId: 'w' } as const
  const options = { orgSlug: 'acme', wsSlug: 'studio', library, place, select() {}, complain() {}, tellLeftOut }
  const { result } = renderHook(() => useDocumentActions(options), { wrapper: NotificationProvider })
  await act(() => result.current.importFiles(files))
  // Throws when `add` was never called: a test that uses this helper needs at least one file that
  // gets made.
  return { made: add.mock.calls[0]![0].map(({ id }) => id), leftOut: tellLeftOut.mock.calls[0]?.[0], read }
}

it('takes no file of an import for another one of the same name when it did not arrive', async () => {
  const first = { id: 'first', title: 'README.md' }
  // The second README.md fails while the list holds one document of that title. It belongs to the
  // first file and is already known as made, so it must not be taken for the second.
  answer({ body: first }, { status: 503 })
  const files = ['One', 'The other'].map((text) => new File([text], 'README.md'))
  const { made, leftOut } = await importFiles(files, [first])
  expect(made).toEqual(['first'])
  expect(leftOut).toContain('README.md')
})

it('imports a file beside an older document of its name also after another one as long has failed', async () => {
  const older = { id: 'older', title: 'B.md' }
  answer({ status: 503 }, { body: { id: 'newer', title: 'B.md' } })
  const files = ['A.md', 'B.md'].map((name) => new File(['as long'], name))
  const { made, read } = await importFiles(files, [older], false)
  expect(made).toEqual(['newer'])
  // Before the first one, and after the failure: the library is large.
  expect(read).toHaveBeenCalledTimes(2)
})
