/*
 * Checks with an upload held open by hand that pictures survive leaving the composer, and that
 * later ones aren't swept away.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { usePendingImages } from './pending-images.ts'

// `URL` itself keeps working; only the two preview functions are replaced.
vi.stubGlobal('URL', Object.assign(URL, { createObjectURL: () => 'blob:1', revokeObjectURL() {} }))

/** A comment whose picture is on its way. */
function sending() {
  const hook = renderHook(usePendingImages)
  const add = (name: string) => act(() => void hook.result.current.add([new File(['.'], name, { type: 'image/png' })]))
  let store = (_: { id: string }) => {}
  add('sent.png')
  // `upload` calls this sender before its first await, so `store` is already the real resolver
  // when `sending` returns.
  const ids = hook.result.current.upload(() => new Promise((resolve) => (store = resolve)))
  return { ...hook, add, ids, store: () => store({ id: 'stored' }) }
}

it('a comment takes its pictures along though its place was left while they were uploaded', async () => {
  const { ids, store, unmount } = sending()
  // Unmounting revokes the previews but leaves the list, from which `upload` reads the ids.
  unmount()
  store()
  expect(await ids).toEqual(['stored'])
})

it('a picture that was added during the upload stays for the next comment', async () => {
  const { ids, store, add, result } = sending()
  add('next.png')
  store()
  expect(await ids).toEqual(['stored'])
  act(() => result.current.dropSent())
  expect(result.current.images.map(({ file }) => file.name)).toEqual(['next.png'])
})
