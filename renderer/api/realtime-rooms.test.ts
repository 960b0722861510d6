/*
 * Tests how `keepRooms` joins and leaves rooms over a socket that connects, drops and answers only
 * when a test says so. `linkTo` writes requests and callbacks into one log, `said`, so that the
 * tests can check their order against each other. Reading the log empties it, and each expectation
 * therefore covers what happened since the last reading.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { keepRooms } from './realtime-rooms.ts'
import type { Rooms } from './realtime.ts'

type Answer = (answer?: object) => void

/** A link whose service answers when the test does; `said` is what went out and what was told. */
function linkTo(rooms: Rooms) {
  const said: string[] = []
  // Kept by room id alone, so the rooms of one test need different ids. A second request for an id
  // replaces the first callback.
  const answers: Record<string, Answer> = {}
  const listeners: Record<string, () => void> = {}
  const socket = {
    connected: false,
    on: (event: string, listener: () => void) => void (listeners[event] = listener),
    emit(event: string, id: string, answer?: Answer) {
      said.push(`${event} ${id}`)
      // Only a request that waits for an answer brings a callback; an id that was never asked for
      // makes `accept` and `refuse` throw.
      if (answer) answers[id] = answer
    },
  }
  const kept = keepRooms(socket as never, rooms, {
    onState: (state) => void said.push(state),
    onMissed: () => void said.push('missed'),
    onRefused: (room, code) => void said.push(`${room}: ${code}`),
  })
  const turn = (connected: boolean) => {
    // Set before the listener runs, as a real socket does, for code that reads `connected` inside
    // it.
    socket.connected = connected
    listeners[connected ? 'connect' : 'disconnect']!()
  }
  return {
    ...kept,
    connect: () => turn(true),
    lose: () => turn(false),
    accept: (id: string) => answers[id]!({ ok: true }),
    refuse: (id: string, code?: string) => answers[id]!({ ok: false, code }),
    /** Since the last time. */
    said: () => said.splice(0),
  }
}

// The wait for an answer runs on a timer, which the test of silence moves forward by hand.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

// A room that is null is not asked for. The second `accept('s')` comes after the connection was
// lost and must not count as being in; the new connection joins both rooms again.
it('joins one room after the other at every connection, and then says that events may have been missed', () => {
  const link = linkTo({ project: 'p', scope: 's', card: null })
  link.connect()
  expect(link.said()).toEqual(['join:project p'])
  link.accept('p')
  expect(link.said()).toEqual(['join:scope s'])
  link.accept('s')
  expect(link.said()).toEqual(['joined', 'missed'])
  link.lose()
  expect(link.isIn('project', 'p')).toBe(false)
  link.accept('s')
  expect(link.said()).toEqual(['connecting'])
  link.connect()
  link.accept('p')
  link.accept('s')
  expect(link.said()).toEqual(['join:project p', 'join:scope s', 'joined', 'missed'])
})

// The change from `a` to `b` comes before the connection, so `a` is never asked for. Going from
// `c` to no conversation gives `joined` without `missed`, since no room was added.
it('leaves one room for another, and nothing else', () => {
  const link = linkTo({ 'workspace-chat': 'w', conversation: 'a' })
  link.enter({ 'workspace-chat': 'w', conversation: 'b' })
  link.connect()
  link.accept('w')
  link.accept('b')
  link.said()
  link.enter({ 'workspace-chat': 'w', conversation: 'c' })
  expect(link.said()).toEqual(['leave:conversation b', 'join:conversation c'])
  link.accept('c')
  expect(link.isIn('conversation', 'c')).toBe(true)
  expect(link.said()).toEqual(['joined', 'missed'])
  link.enter({ 'workspace-chat': 'w' })
  expect(link.said()).toEqual(['leave:conversation c', 'joined'])
})

// The answer for `b` arrives when `a` is wanted again, so `b` is left only then, while `a` stays.
it('leaves a room whose answer came late, unless somebody is in it again', () => {
  const link = linkTo({ conversation: 'a' })
  link.connect()
  link.enter({ conversation: 'b' })
  link.enter({ conversation: 'a' })
  link.said()
  link.accept('a')
  link.accept('b')
  expect(link.said()).toEqual(['joined', 'missed', 'leave:conversation b'])
  expect(link.isIn('conversation', 'a')).toBe(true)
})

// After the refusal of `p`, `s` is not asked for. Another scope is tried without asking for `p`
// again; a new connection starts over with `p`. A refusal without a code reads as `forbidden`.
it('says which room was refused, and goes no further until the next connection or another room', () => {
  const link = linkTo({ project: 'p', scope: 's' })
  link.connect()
  link.refuse('p', 'rate_limited')
  expect(link.said()).toEqual(['join:project p', 'refused', 'project: rate_limited'])
  link.enter({ project: 'p', scope: 't' })
  link.refuse('t')
  expect(link.said()).toEqual(['join:scope t', 'refused', 'scope: forbidden'])
  link.lose()
  link.connect()
  link.accept('p')
  expect(link.said()).toEqual(['connecting', 'join:project p', 'join:scope t'])
})

// Five seconds without an answer count as `timeout`, but the callback stays good.
it('takes silence for a refusal, until the answer comes after all', () => {
  const link = linkTo({ project: 'p' })
  link.connect()
  vi.advanceTimersByTime(5000)
  expect(link.said()).toEqual(['join:project p', 'refused', 'project: timeout'])
  link.accept('p')
  expect(link.said()).toEqual(['joined', 'missed'])
})

// The loop works only in this order, because accepting one room is what sends the request for the
// next.
it('is in several rooms of one name, and leaves only those that nobody wants any more', () => {
  const link = linkTo({ chat: 'w', conversation: ['a', 'b'] })
  link.connect()
  for (const id of ['w', 'a', 'b']) link.accept(id)
  expect(link.said()).toEqual(['join:chat w', 'join:conversation a', 'join:conversation b', 'joined', 'missed'])
  link.enter({ chat: 'w', conversation: ['b'] })
  expect([link.isIn('conversation', 'a'), link.isIn('conversation', 'b')]).toEqual([false, true])
  expect(link.said()).toEqual(['leave:conversation a', 'joined'])
})
