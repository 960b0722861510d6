import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { Rooms, RoomsListener } from '../api/realtime.ts'
import { useRooms } from './rooms.ts'

const links = vi.hoisted(() => [] as { rooms: Rooms; listener: RoomsListener; isClosed: boolean }[])
vi.mock('../api/realtime.ts', () => ({
  openRooms(_namespace: string, rooms: Rooms, listener: RoomsListener) {
    const link = { rooms, listener, isClosed: false }
    links.push(link)
    return { enter: (next: Rooms) => void (link.rooms = next), close: () => void (link.isClosed = true) }
  },
}))

it('keeps its link while the first room stays, and tells the latest drawing', () => {
  const heard: string[] = []
  const { result, rerender, unmount } = renderHook(
    ({ project, scope }: Record<'project' | 'scope', string | undefined>) =>
      useRooms('scope', { project, scope }, { on: { news: (what: string) => void heard.push(`${scope} ${what}`) } }),
    { initialProps: { project: undefined, scope: 'a' } as Record<'project' | 'scope', string | undefined> },
  )
  expect([result.current.state, links.length]).toEqual([null, 0])
  rerender({ project: 'p', scope: 'a' })
  rerender({ project: 'p', scope: 'b' })
  expect(links).toMatchObject([{ rooms: { project: 'p', scope: 'b' }, isClosed: false }])
  links[0]!.listener.on!['news']!('one' as never)
  expect(heard).toEqual(['b one'])

  act(() => links[0]!.listener.onState!('joined'))
  expect(result.current.state).toBe('joined')
  rerender({ project: 'q', scope: 'b' })
  expect([result.current.state, ...links.map(({ isClosed }) => isClosed)]).toEqual(['connecting', true, false])
  act(() => result.current.retry())
  unmount()
  expect(links.map(({ isClosed }) => isClosed)).toEqual([true, true, true])
})
