/*
 * Drives the run store through its public functions against a mocked API and a fake clock. Most
 * tests begin with follow, which performs the first reading, and then change what the API answers
 * before they move the clock or start an action. They pin down which of several answers wins, when
 * errors are shown, and when no request may go out. Call counts include the one request that the
 * first reading makes.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { OrchestrationPreparation, OrchestrationRun } from '../../../api/orchestration.ts'
import { UserFacingError } from '../../../core/errors.ts'
import { createOrchestration, ORCHESTRATION_POLL_MS } from './run-store.ts'

const cloud = vi.hoisted(() => ({ getOrchestrationPreparation: vi.fn(), getCurrentOrchestrationRun: vi.fn() }))
vi.mock('../../../api/orchestration.ts', () => cloud)

const run = (revision: number, fields: Partial<OrchestrationRun> = {}) =>
  ({ id: 'r', projectId: 'p', revision, createdAt: '2026-01-01', ...fields }) as OrchestrationRun
const prepared = (activeRun: OrchestrationRun | null = null) =>
  ({ team: [], cards: [], activeRun }) as OrchestrationPreparation
/**
 * With no time given it still lets settled promises run their follow-ups.
 */
const wait = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

/**
 * Starts as an empty function so that afterEach can call it even when no store was followed.
 */
let stop = () => {}
/** A project that is followed, once its first answers are here. */
async function follow(activeRun: OrchestrationRun | null, current: OrchestrationRun | null) {
  cloud.getOrchestrationPreparation.mockResolvedValue(prepared(activeRun))
  cloud.getCurrentOrchestrationRun.mockResolvedValue(current)
  const store = createOrchestration({ orgSlug: 'o', wsSlug: 'w', projectId: 'p' })
  stop = store.follow()
  await wait()
  return store
}
beforeEach(() => void vi.useFakeTimers())
// Stopping comes first, while the clock is still fake, so that the poll timer is cleared on the
// clock that made it.
afterEach(() => {
  stop()
  vi.resetAllMocks()
  vi.useRealTimers()
})

// States of one run are compared by revision, so 7 beats 5. Two different runs are compared by
// creation date, so revision 3 of the later run beats revision 5 of the earlier. A current run
// with another projectId is dropped, which leaves no snapshot.
it.each([
  ['only the preparation has it', run(1), null, 1],
  ['the preparation is newer', run(7), run(5), 7],
  ['the run of another project', null, run(5, { projectId: 'x' }), undefined],
  ['the later of two', run(3, { id: 'new', createdAt: '2026-02-01' }), run(5), 3],
])('shows the run: %s', async (_, active, current, revision) => {
  const { state } = await follow(active, current)
  expect(state.get()).toMatchObject({ loading: false, error: null })
  expect(state.get().snapshot?.revision).toBe(revision)
})

it('polls without a trace, and never goes back to an older state', async () => {
  const { state, mutate } = await follow(null, run(4))
  // Compared by identity below: a poll that brings the same revision, or fails, must leave the
  // very same state object, or everything would be drawn again.
  const before = state.get()
  await wait(ORCHESTRATION_POLL_MS)
  expect(cloud.getCurrentOrchestrationRun).toHaveBeenCalledTimes(2)
  expect(state.get()).toBe(before)
  cloud.getCurrentOrchestrationRun.mockRejectedValueOnce(new Error('offline'))
  await wait(ORCHESTRATION_POLL_MS)
  expect(state.get()).toBe(before)

  let answer = (_: OrchestrationRun) => {}
  // The promise runs its callback at once, so answer is the real resolver before the poll starts.
  cloud.getCurrentOrchestrationRun.mockReturnValueOnce(new Promise((done) => (answer = done)))
  await wait(ORCHESTRATION_POLL_MS)
  // The action begins while the poll is still waiting, which makes that poll's answer stale.
  expect(
    await mutate(
      'pause',
      () => Promise.resolve(run(5)),
      () => false,
    ),
  ).toBe(true)
  answer(run(9))
  await wait()
  // Revision 9 is higher but belongs to the overtaken poll, so 5 stays. The next poll brings
  // revision 4 again, the default answer, and is passed over as older.
  expect(state.get().snapshot?.revision).toBe(5)
  await wait(ORCHESTRATION_POLL_MS)
  expect(state.get()).toMatchObject({ snapshot: { revision: 5 }, pending: null })
})

it('carries out one action at a time, and says why one failed', async () => {
  const { state, mutate, refresh } = await follow(null, run(1))
  let refuse = (_: Error) => {}
  // Not awaited: mutate sets pending before its first wait, so the second action below meets one
  // that is under way.
  const first = mutate(
    'stop',
    () => new Promise((_, fail) => (refuse = fail)),
    () => false,
  )
  expect(state.get().pending).toBe('stop')
  expect(
    await mutate(
      'pause',
      () => Promise.resolve(run(2)),
      () => false,
    ),
  ).toBe(false)
  await refresh()
  // Still the single call from following: refresh returns at once while an action is running.
  expect(cloud.getCurrentOrchestrationRun).toHaveBeenCalledTimes(1)
  // After the refusal the store reads the run again. It finds revision 1, isIn says no, and so the
  // message of the refusal is shown.
  refuse(new UserFacingError('Not now.'))
  expect(await first).toBe(false)
  expect(state.get()).toMatchObject({ pending: null, error: 'Not now.', snapshot: { revision: 1 } })
})

it('takes an action as done when only its answer got lost', async () => {
  const { state, mutate } = await follow(null, run(1))
  const lost = () => Promise.reject(new UserFacingError('No answer.'))
  // The action itself is rejected, but the run read afterwards is paused, which is what isIn asks
  // for.
  cloud.getCurrentOrchestrationRun.mockResolvedValue(run(2, { status: 'paused' }))
  expect(await mutate('pause', lost, ({ status }) => status === 'paused')).toBe(true)
  expect(state.get()).toMatchObject({ error: null, pending: null, snapshot: { revision: 2 } })
  cloud.getCurrentOrchestrationRun.mockRejectedValue(new Error('offline'))
  expect(await mutate('resume', lost, ({ status }) => status === 'running')).toBe(false)
  // When the second look fails too, the error of the action is reported and not that of the look.
  expect(state.get()).toMatchObject({ error: 'No answer.', pending: null })
})

it('joins a poll that is on its way when somebody asks, and then says if it fails', async () => {
  const { state, refresh } = await follow(null, run(1))
  let fail = (_: Error) => {}
  cloud.getCurrentOrchestrationRun.mockReturnValueOnce(new Promise((_, no) => (fail = no)))
  await wait(ORCHESTRATION_POLL_MS)
  // Sends no request of its own but marks the waiting poll as asked for, which is why its failure
  // is now shown.
  const asked = refresh()
  expect(state.get().refreshing).toBe(true)
  fail(new UserFacingError('No answer.'))
  await asked
  expect(state.get()).toMatchObject({ refreshing: false, error: 'No answer.' })
  expect(cloud.getCurrentOrchestrationRun).toHaveBeenCalledTimes(2)
})

it('follows a run that was known before also when it can not be read again at first', async () => {
  const { state, follow: comeBack } = await follow(null, run(1))
  // Stopping keeps preparation and snapshot. Because the preparation is still known, the failed
  // reading below plans a poll all the same, and that poll brings revision 2.
  stop()
  cloud.getOrchestrationPreparation.mockRejectedValueOnce(new UserFacingError('No answer.'))
  stop = comeBack()
  await wait()
  expect(state.get()).toMatchObject({ snapshot: { revision: 1 }, loading: false, error: 'No answer.' })
  cloud.getCurrentOrchestrationRun.mockResolvedValue(run(2))
  await wait(ORCHESTRATION_POLL_MS)
  expect(state.get()).toMatchObject({ snapshot: { revision: 2 } })
})

it('reads nothing while the window is hidden, and at once when it is seen again', async () => {
  await follow(null, run(1))
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  // A hidden window makes the poll wait for visibilitychange without planning another timer, so
  // ten intervals add no request.
  await wait(10 * ORCHESTRATION_POLL_MS)
  expect(cloud.getCurrentOrchestrationRun).toHaveBeenCalledTimes(1)
  // Must change before the event, since the poll looks at document.hidden again. The request then
  // goes out synchronously, so no wait is needed.
  hidden.mockReturnValue(false)
  document.dispatchEvent(new Event('visibilitychange'))
  expect(cloud.getCurrentOrchestrationRun).toHaveBeenCalledTimes(2)
  hidden.mockRestore()
})
