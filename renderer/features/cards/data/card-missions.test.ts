/*
 * Drives a card's mission through answers of a fake cloud and fake timers, and checks what comes
 * of the mission's state, its task and its toasts. The callbacks in `around` write to the
 * variables at the top, which are set anew before each test. Answers have to be lined up before
 * the mission asks for them, in the order of its requests.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { answer, fakeCloud, jsonOf, sent } from '../../../../tests/support/api-calls.ts'
import type { Card } from '../../../api/cards.ts'
import type { AiTask } from '../../../contexts/ai-tasks/task.ts'
import { text } from '../../../core/i18n.ts'
import { runSignOutReset } from '../../../core/sign-out.ts'
import type { NewToast } from '../../../core/toasts.ts'
import { cardMissionOf } from './card-missions.ts'

const PLACE = { orgSlug: 'acme', wsSlug: 'studio' }
let count = 0
let card: Card
let task: Partial<AiTask>
let toasts: NewToast[]
let reached: number[]
const around = {
  ...PLACE,
  registerTask: (given: AiTask) => void (task = given),
  // Merges as the real task list would have to: the patches of `follow` carry only what has
  // changed, while `registerTask` replaces the whole task.
  updateTask(_id: string, patch: Partial<AiTask>) {
    task = { ...task, ...patch }
    // Patches without progress leave no trace here, so `reached` can be shorter than the number of
    // updates.
    if (patch.progress !== undefined) reached.push(patch.progress)
  },
  tell: (toast: NewToast) => void toasts.push(toast),
}

fakeCloud()
beforeEach(() => {
  vi.useFakeTimers()
  task = {}
  toasts = []
  reached = []
  // Missions are kept by card id for the whole module. With a fixed id, a test would get the
  // mission and the state that the test before it left behind.
  card = { id: `card-${++count}`, projectId: 'p', title: 'Mend it', activeMissionStatus: null, activeMissionRunId: null } as Card // prettier-ignore
})
afterEach(() => void vi.useRealTimers())

const events = (...all: [string, object?][]) => ({
  type: 'text/event-stream',
  body: all.map(([event, data = {}]) => `event: ${event}\ndata: ${JSON.stringify(data)}\n\n`).join(''),
})
const created = ['mission_created', { missionRunId: 'r' }] as [string, object]
const run = async (options = {}) => {
  const mission = cardMissionOf(card)
  // Not awaited, because the clock stands still until the next line moves it on.
  void mission.run(card, options, around)
  await vi.advanceTimersByTimeAsync(10)
  return mission
}

it('follows a run to its end', async () => {
  answer(
    events(created, ['planning'], ['step_started', { toolId: 'read' }], ['step_completed', { success: true }], ['complete', { stepsCount: 1 }]), // prettier-ignore
  )
  const { state } = await run({ retryOfMissionRunId: 'before', resolvedAttentionIds: [] })
  // The empty `resolvedAttentionIds` is not part of the request body.
  expect(jsonOf(sent[0]!)).toEqual({ cardId: card.id, projectId: 'p', retryOfMissionRunId: 'before' })
  expect(state.get()).toEqual({ status: null, runId: 'r' })
  // Five events, but `eventIndex` is 4: `mission_created` is not counted.
  expect(task).toMatchObject({
    id: 'mission-r',
    status: 'complete',
    progress: 100,
    eventIndex: 4,
    logs: [{ toolId: 'read', status: 'success' }],
  })
  expect(reached).toEqual([5, 34, 100])
})

it.each([
  ['completed', { status: 'complete', label: text('aiTasks.missionCompleted') }],
  ['budget_exhausted', { status: 'error', terminalState: 'failed' }],
  ['running', { status: 'running', phase: text('aiTasks.phasePlanning') }],
])('asks how a run stands whose events broke off: %s', async (status, expected) => {
  // The stream ends after `planning` with no closing event, so the mission has to ask about run
  // `r` itself.
  answer(events(created, ['planning']), { body: { id: 'r', status, progress: [] } })
  const mission = await run()
  expect(task).toMatchObject(expected)
  answer({ body: {} })
  // A run that is still going would be followed on into the next test. For a finished one the
  // status is null, but the runId is still there, and `cancel` looks only at that.
  await mission.cancel(around)
})

it('waits with a queued run, and lets nothing that comes late go on after a cancel', async () => {
  const running = { body: { id: 'r', status: 'running', progress: [{ event: 'planning', data: {} }] } }
  answer({ body: { status: 'queued', missionRunId: 'r' } }, { body: { id: 'r', status: 'queued' } }, running)
  const mission = await run()
  expect([mission.state.get().status, task.phase]).toEqual(['queued', text('agent.inQueue')])
  await vi.advanceTimersByTimeAsync(1600)
  expect(mission.state.get().status).toBe('running')

  await mission.cancel(around)
  // This answer has an event more than the one before. If the reading went on after the cancel, it
  // would set the status back to running.
  answer({ body: { id: 'r', status: 'running', progress: [{ event: 'planning' }, { event: 'reviewing' }] } })
  await vi.advanceTimersByTimeAsync(5000)
  expect(mission.state.get()).toEqual({ status: null, runId: null })
  expect(task).toMatchObject({ status: 'error', terminalState: 'cancelled' })
})

it('follows a run of which only the answer to its start got lost', async () => {
  const begun = { id: 'r', status: 'running', card: { id: card.id } }
  // The start fails with 503, but the list then shows a run of this card that was not known
  // before, so it counts as the one just started and no error is told.
  answer({ status: 503, body: {} }, { body: [begun] }, { body: { ...begun, progress: [] } })
  const mission = await run()
  expect([mission.state.get(), toasts]).toEqual([{ status: 'running', runId: 'r' }, []])
  answer({ body: {} })
  await mission.cancel(around)
})

it('tells the next person nothing of an agent that somebody started before signing out', async () => {
  answer({ body: { status: 'queued', missionRunId: 'r' } })
  const mission = cardMissionOf(card)
  void mission.run(card, {}, around)
  runSignOutReset()
  await vi.advanceTimersByTimeAsync(10)
  // The sign-out aborts while the start is still pending, so its answer is dropped before a task
  // is registered. The map is empty by then, and the card gets a new mission.
  expect([task, toasts, cardMissionOf(card).state.get().status]).toEqual([{}, [], null])
})

it('says why an agent can’t start, and takes what the cloud says of the card', async () => {
  answer({ status: 409, body: {} })
  const mission = await run()
  expect([mission.state.get().status, toasts]).toEqual([null, [{ type: 'error', message: text('aiTasks.missionFailed') }]]) // prettier-ignore
  mission.take({ ...card, activeMissionStatus: 'running', activeMissionRunId: 'other' })
  expect(mission.state.get()).toEqual({ status: 'running', runId: 'other' })
})
