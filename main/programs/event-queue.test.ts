/*
 * Checks the event queue together with the budget that limits what enters it.
 */
import { expect, it } from 'vitest'
import { createLocalRunnerEventQueue, eventBudget } from './event-queue.ts'

it('goes on after an event that could not be delivered, and tells of it at the end', async () => {
  const delivered: number[] = []
  const refusal = new Error('The cloud refused it.')
  const { emit, flush } = createLocalRunnerEventQueue(async (event: number) => {
    if (event === 3) throw refusal
    delivered.push(event)
  })
  const mayEmit = eventBudget(4)
  // The budget admits 1 to 4 and drops 5 to 9; 3 is refused, yet 4 still arrives.
  for (let event = 1; event < 10; event++) if (mayEmit()) emit(event)
  expect(await flush()).toEqual({ error: refusal })
  expect(delivered).toEqual([1, 2, 4])
})
