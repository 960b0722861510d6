/*
 * Tests what becomes of a change whose call failed: `changeOnce` and `patchOnce` read the state
 * anew and decide whether the wish is fulfilled, while `sendAgainIfLost` decides whether a second
 * call makes sense. Calls and reads are small functions with fixed results, so no cloud is needed.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { changeOnce, patchOnce, sendAgainIfLost } from './change-once.ts'

const refused = new Error('no')
const people = ['ada', 'lea']

/** Lea is to be removed. */
test.each<[string, () => Promise<string[]>, string | string[]]>([
  ['the answer was lost', async () => ['ada'], ['ada']],
  ['it was refused', async () => people, 'no'],
  ['somebody has promoted her meanwhile', async () => [...people, 'promoted'], 'She owns it now.'],
  ['the cloud says nothing more', async () => Promise.reject(new Error('down')), 'no'],
])('a change that came back as failed, when %s', async (_, read, message) => {
  const after = {
    read,
    isDone: (now: string[]) => !now.includes('lea'),
    overtakenBy: (now: string[]) => (now.includes('promoted') ? 'She owns it now.' : undefined),
  }
  // Turns a rejection into its message, so one table can hold both ends: a list means done, a
  // string means failed.
  const outcome = await changeOnce(async () => Promise.reject(refused), after).catch((error: Error) => error.message)
  expect(outcome).toEqual(message)
})

test('some fields of a record are changed once the record says all of them', async () => {
  const record = (name: string) => async () => ({ name, color: 'red' })
  const lost = async () => Promise.reject(refused)
  // Only the fields of the patch count: `color` is not among them and comes back as read.
  expect(await patchOnce({ name: 'New' }, lost, record('New'))).toEqual({ name: 'New', color: 'red' })
  await expect(patchOnce({ name: 'New' }, lost, record('Old'))).rejects.toBe(refused)
})

test('what the cloud has plainly refused is not done, whatever a page of a longer list says', async () => {
  const refusal = Object.assign(new Error('no right'), { status: 403 })
  const after = { read: async () => [], isDone: () => true }
  await expect(changeOnce(async () => Promise.reject(refusal), after)).rejects.toBe(refusal)
  // A 404 is no plain refusal here: what is gone may count as removed, so `isDone` is asked.
  const gone = Object.assign(new Error('gone'), { status: 404 })
  expect(await changeOnce(async () => Promise.reject(gone), after)).toEqual([])
})

test.each([
  ['a lost answer', new Error('down'), 0, 2],
  ['an answer, whatever it says', Object.assign(new Error('busy'), { status: 503 }), 0, 1],
  ['a wait in which a colleague may have undone it', new Error('down'), 3_000, 1],
])('after %s a call that may be repeated is sent as often as it makes sense', async (_, failure, waitedMs, times) => {
  // Only the date is faked, so promises run as usual while a call can pretend to have taken 3,000
  // ms.
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  let sent = 0
  const outcome = sendAgainIfLost(async () => {
    vi.setSystemTime(Date.now() + waitedMs)
    // A second call would succeed, so 'done' proves that it was made.
    return ++sent === 2 ? 'done' : Promise.reject(failure)
  })
  expect(await outcome.catch(() => 'failed')).toBe(times === 2 ? 'done' : 'failed')
  expect(sent).toBe(times)
})
