/*
 * Checks that work of one key waits its turn, even behind a failure, while another key runs ahead.
 */
import { expect, it } from 'vitest'
import { oneByOne } from './one-by-one.ts'

it('keeps the order of one key, also after a failure, and lets other keys go ahead', async () => {
  const inTurn = oneByOne()
  const done: string[] = []
  let refuse = () => {}
  const first = inTurn('a', () => new Promise((_, reject) => (refuse = () => reject(new Error('refused')))))
  const second = inTurn('a', async () => done.push('second of a'))
  // Awaiting `b` also gives the first work time to start and set `refuse`, which does nothing
  // until then.
  await inTurn('b', async () => done.push('first of b'))
  expect(done).toEqual(['first of b'])

  refuse()
  await expect(first).rejects.toThrow('refused')
  await second
  expect(done).toEqual(['first of b', 'second of a'])
})
