/*
 * Calls the `onMissed` handler that the hook passes to the mocked `openRooms`, and checks that
 * both listeners are told.
 */
import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { openRooms } from '../../../api/realtime.ts'
import { useCockpitRoom } from './room.ts'

vi.mock(import('../../../api/realtime.ts'), async (original) => ({
  ...(await original()),
  openRooms: vi.fn(() => ({ enter() {}, isIn: () => true, send() {}, close() {} })),
}))

it('reads views and figures again once it is joined: what changed before that, nobody told', () => {
  const listener = { onActivity: vi.fn(), onView: vi.fn() }
  renderHook(() => useCockpitRoom('project', listener))
  vi.mocked(openRooms).mock.calls[0]![2].onMissed!()
  // One call without arguments: no kind is named, so anything may have changed.
  expect(listener.onActivity.mock.calls).toEqual([[]])
  expect(listener.onView.mock.calls).toEqual([[]])
})
