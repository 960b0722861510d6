/*
 * Runs updateDecision against a mocked cloud whose answer to each update is lost, once after the
 * change arrived and once without it.
 */
import { expect, it, vi } from 'vitest'
import { updateDecision } from './change-records.ts'

/**
 * Vitest lifts vi.mock above the imports, so the state that the mock uses must be lifted with it.
 */
const cloud = vi.hoisted(() => ({ status: 'proposed', calls: 0, isReached: true }))
vi.mock('../../../api/pilotage.ts', async (original) => ({
  ...(await original<object>()),
  getPilotageDashboard: async () => ({ decisions: [{ id: 'd', status: cloud.status }] }),
  async updatePilotageDecision(_org: string, _ws: string, _id: string, { status }: { status: string }) {
    cloud.calls++
    // The change is stored before the throw, so the dashboard read afterwards can show it.
    if (cloud.isReached) cloud.status = status
    throw new Error('lost')
  },
}))

it('tells the team of a decision once, whatever became of the answer', async () => {
  expect(await updateDecision('acme', 'main', 'd', { status: 'validated' })).toEqual({ id: 'd', status: 'validated' })
  cloud.isReached = false
  await expect(updateDecision('acme', 'main', 'd', { status: 'rejected' })).rejects.toThrow('lost')
  // One call for each update: neither was sent again.
  expect(cloud.calls).toBe(2)
})
