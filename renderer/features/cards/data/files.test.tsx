/*
 * Checks how the files hook queues its uploads, against a mocked API and a query cache of its own.
 * Three uploads overlap: the first is held open by hand, the second has to wait behind it, and the
 * third fails without harm to the other two.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { listCardAttachments, uploadCardAttachment, type CardAttachment } from '../../../api/card-attachments.ts'
import { listMediaAssets } from '../../../api/media.ts'
import type { CardProject } from './card-context.ts'
import { useCardFiles } from './files.ts'

// Only the two calls are replaced; whatever else the module exports stays real.
vi.mock(import('../../../api/card-attachments.ts'), async (original) => ({
  ...(await original()),
  listCardAttachments: vi.fn(),
  uploadCardAttachment: vi.fn(),
}))
vi.mock(import('../../../api/media.ts'), async (original) => ({ ...(await original()), listMediaAssets: vi.fn() }))

it('stores what comes while others are on their way behind them, and says what could not be stored', async () => {
  vi.mocked(listCardAttachments).mockResolvedValue([])
  vi.mocked(listMediaAssets).mockResolvedValue([])
  // Filled in once the first upload has begun; calling it lets that upload finish.
  let arrive = () => {}
  const sent: string[] = []
  vi.mocked(uploadCardAttachment).mockImplementation(async (_o, _w, _p, _c, { name, size }) => {
    sent.push(name)
    if (name === 'first') await new Promise<void>((resolve) => (arrive = resolve))
    if (name === 'third') throw new Error('full')
    return { id: name, originalName: name, mimeType: 'image/png', size } satisfies CardAttachment
  })
  const queries = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queries}>{children}</QueryClientProvider>
  )
  const project = { orgSlug: 'o', wsSlug: 'w', projectId: 'p' } as CardProject
  const can = { edit: true, comment: true, attach: true, removeAttachments: true, runAgents: true }
  const { result } = renderHook(() => useCardFiles({ cardId: 'c', project, can, onCount: () => {} }), { wrapper })
  await waitFor(() => expect(result.current.isLoading).toBe(false))
  const upload = (name: string) => result.current.upload!([new File(['x'], name)])
  await act(async () => {
    const [first, second] = [upload('first'), upload('second')]
    // Both were asked for, yet only the first was sent: the second waits for its end.
    await waitFor(() => expect(sent).toEqual(['first']))
    arrive()
    // The third joins the queue after the first was released, and its failure comes back as false,
    // not as a rejection.
    expect(await Promise.all([first, second, upload('third')])).toEqual([true, true, false])
  })
  // Each stored file goes to the front, so the later one leads.
  expect(result.current.attachments.map(({ id }) => id)).toEqual(['second', 'first'])
  expect(result.current.isUploading).toBe(false)
  expect(result.current.error).not.toBeNull()
})
