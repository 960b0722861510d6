/*
 * Checks that followProjects reports an unreachable cloud as denied before the first link and
 * stays quiet after one, by driving the listener that a mocked openRooms captures.
 */
import { expect, it, vi } from 'vitest'
import type { RoomsListener } from '../../api/realtime.ts'
import { followProjects } from './projects-link.ts'

/**
 * Vitest moves vi.mock above the imports, so the object its factory writes to has to be hoisted
 * too.
 */
const cloud = vi.hoisted(() => ({ listener: {} as RoomsListener }))
vi.mock('../../api/realtime.ts', () => ({
  openRooms: (_namespace: string, _rooms: object, listener: RoomsListener) => {
    cloud.listener = listener
    return { close() {} }
  },
}))

it('complains of a cloud out of reach only as long as there was no link', () => {
  const told: string[] = []
  followProjects('w', ({ type }) => void told.push(type))
  cloud.listener.onState!('unreachable')
  expect(told).toEqual(['denied'])
  cloud.listener.onState!('joined')
  cloud.listener.onState!('unreachable')
  expect(told).toEqual(['denied'])
})
