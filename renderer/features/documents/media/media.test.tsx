/*
 * Checks that a picture uploaded during the first load shows up beside the older one. Both mocks
 * share `cloud`: the upload changes it at once, while a list answer arrives after a delay.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import type { MediaAsset } from '../../../api/media.ts'
import { useMedia } from './useMedia.ts'

const cloud = vi.hoisted(() => ({ ids: ['old'], delay: 50 }))
vi.mock('../../../api/media.ts', () => ({
  // The ids are read before the wait, so the first answer holds only `old`, even if `new` was
  // added meanwhile.
  async listMediaAssetsPage() {
    const items = cloud.ids.map((id) => ({ id }))
    await new Promise((done) => setTimeout(done, cloud.delay))
    return { items, total: items.length, nextAfter: null }
  },
  deleteMediaAsset: async () => {},
}))
vi.mock('./upload.ts', () => ({
  async uploadPictureOnce() {
    cloud.ids = ['new', ...cloud.ids]
    return { id: 'new' } as MediaAsset
  },
}))

it('shows all pictures after an upload that was quicker than the first load', async () => {
  const queries = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queries}>{children}</QueryClientProvider>
  )
  const { result } = renderHook(() => useMedia({ orgSlug: 'acme', wsSlug: 'main' }, ''), { wrapper })
  // Nothing waits for the first load here: the cache is still empty, so the hook resets its query
  // and the second answer brings both.
  await result.current.upload(new File([], 'New.png'))
  await vi.waitFor(() => expect(result.current.items.map(({ id }) => id)).toEqual(['new', 'old']))
})
