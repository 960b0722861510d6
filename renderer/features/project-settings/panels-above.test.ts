/*
 * Drives the hook through changes of the open panel: an entry above it stays while the panel is
 * the same.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { usePanelsAbove } from './panels-above.ts'

it('closes what was opened above a panel with it, also for the next time', () => {
  const { result, rerender } = renderHook((panel: string | null) => usePanelsAbove(panel), { initialProps: 'share' })
  const idsAfter = (panel: string | null) => {
    rerender(panel as string)
    return result.current[0].map(({ id }) => id)
  }
  act(() => result.current[1]([{ type: 'member-detail', id: 'ada' }]))
  expect(idsAfter('share')).toEqual(['ada'])
  // Closing empties the list, and opening share again does not bring ada back.
  expect([idsAfter(null), idsAfter('share')]).toEqual([[], []])
})
