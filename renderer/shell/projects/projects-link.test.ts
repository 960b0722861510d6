import { beforeEach, expect, it, vi } from 'vitest'
import { followProjects } from './projects-link.ts'

/** A socket that only says what it is told to. */
const socket = {
  listeners: new Map<string, (payload?: unknown) => void>(),
  answer: { ok: true } as object | undefined,
  on: (event: string, listener: () => void) => void socket.listeners.set(event, listener),
  emit: (event: string, _id: string, answered?: (answer: unknown) => void) => {
    if (event.startsWith('join')) answered?.(socket.answer)
  },
}
const hear = (event: string) => socket.listeners.get(event)!()
vi.mock('../../api/realtime.ts', () => ({
  openRealtimeLink: (_name: string, begin: (link: unknown) => void) => begin(socket),
}))

const told: string[] = []
beforeEach(() => {
  told.length = 0
  socket.answer = { ok: true }
  followProjects('w', ({ type }) => void told.push(type))
})

it('asks for the list only after a link that was lost is back', () => {
  hear('connect')
  expect(told).toEqual([])
  hear('connect_error')
  hear('connect')
  expect(told).toEqual(['missed'])
})

it('complains once a connection', () => {
  socket.answer = undefined
  hear('connect_error')
  hear('connect_error')
  expect(told).toEqual(['denied'])
  hear('connect')
  expect(told).toEqual(['denied', 'denied'])
})
