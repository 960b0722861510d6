import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { answer, fakeCloud } from '../../../../tests/support/api-calls.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { loadTexts } from '../../../core/i18n.ts'
import { useDocumentActions } from './actions.ts'
import type { DocumentLibrary } from './library.ts'

await loadTexts('documents')
fakeCloud()

it('takes no file of an import for another one of the same name when it did not arrive', async () => {
  const first = { id: 'first', title: 'README.md' }
  const read = async () => ({ documents: [first], folders: [] })
  const add = vi.fn<(made: readonly { id: string }[]) => void>()
  const tellLeftOut = vi.fn<(message: string) => void>()
  const library = { isLive: true, documents: [], read, add } as unknown as DocumentLibrary
  const place = { contextType: 'workspace', contextId: 'w' } as const
  const options = { orgSlug: 'acme', wsSlug: 'studio', library, place, select() {}, complain() {}, tellLeftOut }
  const { result } = renderHook(() => useDocumentActions(options), { wrapper: NotificationProvider })
  answer({ body: first }, { status: 503 })
  await act(() => result.current.importFiles(['One', 'The other'].map((text) => new File([text], 'README.md'))))
  expect(add.mock.calls[0]![0].map(({ id }) => id)).toEqual(['first'])
  expect(tellLeftOut).toHaveBeenCalledWith(expect.stringContaining('README.md'))
})
