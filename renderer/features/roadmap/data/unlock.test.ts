/*
 * Runs `unlockNextPhase` against a scripted cloud and a mocked tray, and checks the final state
 * and what the tray was told. The scripts cover a connection that breaks or ends early, a cloud
 * that has given up and a start that is refused.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { StreamEvent } from '../../../core/event-streams.ts'
import { text } from '../../../core/i18n.ts'
import { unlockNextPhase, unlockOf } from './unlock.ts'

const cloud = vi.hoisted(() => ({ stream: vi.fn(), status: vi.fn(), reconnect: vi.fn() }))
vi.mock('../../../api/roadmap.ts', () => ({
  streamUnlockNextPhase: cloud.stream,
  getUnlockNextPhaseStatus: cloud.status,
}))
vi.mock('../../../api/progress-streams.ts', () => ({ reconnectUnlockProgress: cloud.reconnect }))

/**
 * Throwing after the last event plays a broken connection; ending without an error plays one that
 * falls silent.
 */
async function* events(names: string[], end?: Error) {
  for (const event of names) yield { event, data: { taskTitle: event } } as StreamEvent
  if (end) throw end
}
const tray = { registerTask: vi.fn(), updateTask: vi.fn(), removeTask: vi.fn() }
/**
 * A new project for each run, because the state is kept by project and would carry over.
 */
let number = 0
async function unlock() {
  const projectId = `p${++number}`
  const running = unlockNextPhase({ orgSlug: 'o', wsSlug: 'w', projectId }, 'Build', tray)
  // Waits between connections run on the fake clock, which has to be moved before the run is
  // awaited.
  await vi.runAllTimersAsync()
  await running
  return unlockOf(projectId).get()
}
beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.resetAllMocks()
})

it('follows on what breaks off or falls silent, from the event after the last, and its progress never falls', async () => {
  cloud.stream.mockReturnValue(events(['phase_started', 'task_created'], new Error('cut')))
  // The first "completed" does not end the run: one more connection is made, and that one brings
  // the missing events.
  cloud.status.mockResolvedValueOnce({ status: 'running' }).mockResolvedValue({ status: 'completed' })
  cloud.reconnect.mockReturnValueOnce(events(['task_created'])).mockReturnValue(events(['task_created', 'complete']))
  expect(await unlock()).toMatchObject({ isRunning: false, error: '', lines: [] })
  // Two events came before the cut and one after it, hence 2 and then 3.
  expect(cloud.reconnect.mock.calls.map((call) => call[3] as number)).toEqual([2, 3])
  const patches = tray.updateTask.mock.calls.map(([, patch]) => patch as { progress: number; status?: string })
  // The start gives 10; the tasks are events 2, 3 and 4, so 10 + 8 × 2 = 26, then 34 and 42; the
  // end gives 100.
  expect(patches.map(({ progress }) => progress)).toEqual([10, 26, 34, 42, 100])
  expect(patches.at(-1)).toMatchObject({ status: 'complete', eventIndex: 5 })
})

// One event before the failure makes it an interruption, none makes it a refused start. In neither
// case may the text of the thrown error reach the person.
it.each([
  ['the cloud has given up', ['phase_started'], 'error', 'roadmapView.unlockInterrupted'],
  ['the start is refused', [], 'idle', 'roadmapView.unlockFailed'],
] as const)('says so when %s', async (_, begun, status, key) => {
  cloud.stream.mockReturnValue(events([...begun], new Error('HTTP 500 at /internal')))
  cloud.status.mockResolvedValue({ status })
  expect(await unlock()).toMatchObject({ isRunning: false, error: text(key), summary: '' })
  expect(tray.updateTask).toHaveBeenLastCalledWith(expect.any(String), expect.objectContaining({ status: 'error' }))
})
