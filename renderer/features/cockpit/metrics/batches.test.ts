import { expect, it, vi } from 'vitest'
import { createBatches } from './batches.ts'

it('asks equal questions once, in requests of a limited size, and for each workspace by itself', async () => {
  const send = vi.fn((_org: string, ws: string, specs: readonly number[]) =>
    ws === 'broken' ? Promise.reject(new Error('no')) : Promise.resolve(specs.map((spec) => spec * 10)),
  )
  const ask = createBatches(send, String, 2)
  const lost = ask('acme', 'broken', 1).catch(() => 'refused')
  const answers = await Promise.all([3, 1, 3, 2].map((spec) => ask('acme', 'web', spec)))
  expect(answers).toEqual([30, 10, 30, 20])
  expect(await lost).toBe('refused')
  expect(send.mock.calls.map(([, ws, specs]) => [ws, specs])).toEqual([
    ['broken', [1]],
    ['web', [3, 1]],
    ['web', [2]],
  ])
})
