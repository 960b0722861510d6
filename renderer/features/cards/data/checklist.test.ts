/*
 * Adds two steps whose saves fail, and checks that both titles come back to the field of a panel
 * opened later.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { useChecklist } from './checklist.ts'
import type { CardRecord } from './record.ts'

it('gives steps back that could not be stored, one after the other, also after their panel was closed', async () => {
  const change = () => Promise.reject(new Error('offline'))
  const show = () => renderHook(() => useChecklist({ card: { id: 'c' }, change } as unknown as CardRecord))
  const { result, unmount } = show()
  for (const title of ['Cut the corners', 'Sand them']) {
    act(() => result.current.setNewTitle(title))
    act(() => result.current.add())
    expect(result.current.newTitle).toBe('')
  }
  unmount()
  // Both rejections arrive only here, after the unmount, since nothing before it has waited.
  await act(async () => {})
  const { result: later } = show()
  expect(later.current.newTitle).toBe('Cut the corners')
  // Emptying the field fetches the next title that was kept.
  act(() => later.current.setNewTitle(''))
  expect(later.current.newTitle).toBe('Sand them')
})
