/*
 * Checks how events become the state of a test, how the controller follows a test over a stream
 * that breaks off, and how a kept run is turned into the same events and state. The run API and
 * the event stream are mocks, while the fold and the controller are real. Events are built so that
 * their index is also their second, which lets durations and expected times be read off the
 * numbers. The controller cases use fake timers, so a wait passes only when the test advances the
 * clock.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { PipelineRun } from '../../../api/pipeline-runs.ts'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import type { StreamEvent } from '../../../core/event-streams.ts'
import { UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import type { NewToast } from '../../../core/toasts.ts'
import { reasonOf } from '../runs/reasons.ts'
import { createTestRun } from './controller.ts'
import { normalizeTestEvent, testEventPayload, type PipelineTestEvent } from './events.ts'
import { findOwnSteps } from './own-steps.ts'
import { missionProgressToAgentEvents, runToTestEvents } from '../run-page/run-events.ts'
import { buildRunTestState, pendingGateIndices } from '../run-page/run-state.ts'
import { foldTestEvents, INITIAL_TEST_RUN_STATE } from './state.ts'
import { answersFor, isAnswered } from './setup/values.ts'

/**
 * Vitest moves `vi.mock` above the imports, so what its factories hand out must be made in
 * `vi.hoisted`; a plain constant would not be initialised yet.
 */
const api = vi.hoisted(() => ({
  approvePipelineTestApproval: vi.fn(),
  cancelPipelineTestRun: vi.fn(),
  getLastPipelineTestRun: vi.fn(),
  getPipelineRun: vi.fn(),
  testRunPipeline: vi.fn(),
}))
const streams = vi.hoisted(() => ({ open: vi.fn() }))
vi.mock('../../../api/pipeline-runs.ts', () => api)
// The wrapper looks up `streams.open` at each call and passes on whatever was asked, so the cases
// can read the arguments of every connection.
vi.mock('../../../api/progress-streams.ts', () => ({
  streamPipelineTestEvents: (...asked: unknown[]) => streams.open(...asked) as unknown,
}))

/**
 * Seconds after noon UTC on 1 January 2026: `at(9)` is 12:00:09.
 */
const at = (second: number) => new Date(Date.UTC(2026, 0, 1, 12, 0, second)).toISOString()
/**
 * The index doubles as the timestamp, so events 1 and 9 lie eight seconds apart. The step index is
 * left out when there is none, instead of being present as undefined.
 */
const event = (type: string, index: number, data: object = {}, stepIndex?: number): StreamEvent => ({
  event: type,
  data: { type, index, timestamp: at(index), data, ...(stepIndex !== undefined && { stepIndex }) },
})
/**
 * Takes the events through `normalizeTestEvent` first, because the fold expects normalised events
 * and not raw stream messages.
 */
const fold = (...events: StreamEvent[]) => foldTestEvents(INITIAL_TEST_RUN_STATE, events.map(normalizeTestEvent))
/**
 * Holds two costs on purpose: the expected usage takes 0.002 from beside the tokens, not the 9
 * from inside them.
 */
const CALL = { tokens: { promptTokens: 10, totalTokens: 15, cost: 9 }, cost: 0.002 }

describe('what a run says', () => {
  // A string counts once trimmed if it is a whole number, negative ones included. 3.5 is dropped,
  // not rounded, and `true` does not become 1.
  it.each([
    [' 3 ', 3],
    ['-1', -1],
    ['3.5', undefined],
    ['abc', undefined],
    [true, undefined],
    [2, 2],
  ])('a step told as %j is step %j', (stepIndex, expected) => {
    expect(normalizeTestEvent({ event: 'x', data: { stepIndex } }).stepIndex).toBe(expected)
  })

  it('is read from its envelope, or bare', () => {
    const inner = { reason: 'r' }
    expect(testEventPayload({ data: { type: 'x', data: inner } })).toBe(inner)
    // Without a non-empty type the data is no envelope, so the whole of it is the payload, even if
    // it has a `data` field. `toBe` demands the same object, not a copy.
    for (const data of [{ type: '', data: inner }, { data: inner }]) expect(testEventPayload({ data })).toBe(data)
  })

  it('adds up tokens, and keeps one gate a step until it is answered', () => {
    // The second call has no tokens, so its cost of 5 is not counted and the totals stay at 10, 15
    // and 0.002. Step 2 asks twice and keeps the newer message. Its gate comes before that of step
    // 5, which asked first, because gates are ordered by step.
    const state = fold(
      event('agent_llm_call', 1, CALL, 2),
      event('agent_llm_call', 2, { cost: 5 }, 2),
      event('approval_requested', 3, {}, 5),
      event('approval_requested', 4, { message: 'old' }, 2),
      event('approval_requested', 5, { message: 'new' }, 2),
    )
    const usage = { promptTokens: 10, completionTokens: 0, totalTokens: 15, cost: 0.002 }
    expect(state.tokenUsage).toEqual({ total: usage, perStep: new Map([[2, usage]]) })
    expect(state.pendingApprovals).toMatchObject([
      { stepIndex: 2, message: 'new', timeoutMs: 10_000, expiresAt: at(5) },
      { stepIndex: 5 },
    ])
    // An answer removes only the gate of its own step; the one of step 5 stays open.
    expect(foldTestEvents(state, [normalizeTestEvent(event('approval_received', 6, {}, 2))]).pendingApprovals).toEqual([
      expect.objectContaining({ stepIndex: 5 }),
    ])
  })

  // Whether a failed test counts as cancelled depends on the wording of its reason. The French
  // sentence is recognised despite the spaces around it, while the bare word 'cancelled' remains a
  // failure.
  it.each([
    ['test_failed', { reason: ' Annulé par l’utilisateur '.replace('’', "'") }, 'cancelled'],
    ['test_failed', { reason: 'cancelled' }, 'failed'],
    ['test_waiting_input', {}, 'waiting_input'],
    ['test_completed', {}, 'completed'],
  ])('%s with %j ends it: %s', (type, data, phase) => {
    // From second 1 to second 9 makes 8000 ms, also for a test that stops to wait for input.
    const state = fold(event('test_started', 1), event(type, 9, data))
    expect(state).toMatchObject({ phase, duration: 8000, pendingApprovals: [] })
  })
})

describe('a test that is followed', () => {
  let toasts: NewToast[]
  const begin = () => createTestRun({ orgSlug: 'o', wsSlug: 'w', pipelineId: 'p' }, (toast) => toasts.push(toast))
  /** What each connection says before it breaks off; behind the last, nothing comes. */
  const say = (...connections: StreamEvent[][]) => {
    // Each connection takes the next list off the array. Once the array is empty the generator
    // ends without yielding, which is what the controller meets as a silent connection.
    streams.open.mockImplementation(async function* () {
      yield* connections.shift() ?? []
    })
  }
  const PRESET = {
    type: 'sample',
    inputValues: [{ inputId: 'a', type: 'agent', value: 'patch', confirmed: true }],
  } as const
  // Every start gets its own deep copy, so nothing done to a preset can reach PRESET, which a
  // later expectation compares against.
  const preset = () => structuredClone(PRESET) as never

  beforeEach(() => {
    vi.useFakeTimers()
    toasts = []
    // By default there is no earlier test, a start yields run 'r', and reading a run fails.
    // `resetAllMocks` wipes these answers after each case, so they have to be set again before the
    // next.
    api.getLastPipelineTestRun.mockResolvedValue(null)
    api.testRunPipeline.mockResolvedValue({ runId: 'r' })
    api.getPipelineRun.mockRejectedValue(new Error('away'))
  })
  afterEach(() => {
    vi.useRealTimers()
    vi.resetAllMocks()
  })

  it('goes on behind what it knows, takes nothing twice, and gives up after three silent connections', async () => {
    const note = event('notification_preview', 2, { message: 'hello', severity: 'odd' }, 0)
    // The second connection repeats the note with index 2. It must count once, hence three events
    // and one toast further down.
    say([event('test_started', 1, { testInput: { title: 'A' } }), note], [note, event('agent_llm_call', 3, CALL, 0)])
    const run = begin()
    run.enter()
    await run.start(preset())
    await vi.advanceTimersByTimeAsync(10_000)
    // The second argument is the last index known. The first connection brings 1 and 2, the next
    // goes on behind 2 and brings 3, and then three connections behind 3 stay silent before the
    // controller gives up.
    expect(streams.open.mock.calls.map(([, last]) => last as number)).toEqual([0, 2, 3, 3, 3])
    // Losing the connection does not end the test: the phase stays 'running', and what was learned
    // so far is kept beside the error.
    expect(run.get().state).toMatchObject({
      phase: 'running',
      connectionLost: true,
      error: text('pipelines.testRun.connectionLost'),
      tokenUsage: { total: { totalTokens: 15 } },
    })
    expect(run.get().state.events).toHaveLength(3)
    // The unknown severity 'odd' comes out as an 'info' toast.
    expect(toasts).toEqual([{ type: 'info', message: 'hello' }])

    // `say` replaces the script of the stream, so the connection made by `reconnect` gets the
    // event that ends the test. The lost mark and its error must then be gone.
    say([event('test_completed', 4)])
    run.reconnect()
    await vi.advanceTimersByTimeAsync(100)
    expect(run.get().state).toMatchObject({ phase: 'completed', connectionLost: false, error: null })
    // The rerun takes its card from the `testInput` that `test_started` told, and its input values
    // from the first start. Nothing is awaited before the check, so the request must go out within
    // the call itself.
    run.rerun({ steps: [] })
    expect(api.testRunPipeline).toHaveBeenLastCalledWith(
      'o',
      'w',
      'p',
      expect.objectContaining({
        type: 'custom',
        customData: expect.objectContaining({ title: 'A' }),
        inputValues: PRESET.inputValues,
      }),
    )
  })

  it('takes up a test that still runs without old messages, and leaves one alone that somebody has started', async () => {
    const told = [event('test_started', 1), event('notification_preview', 2, { message: 'old' }, 0)]
    const last = {
      runId: 'before',
      status: 'test_running',
      startedAt: at(0),
      events: told.map(normalizeTestEvent),
    }
    let answer = (_: typeof last) => {}
    // The promise stays open and `answer` keeps its resolver. That way the news of the earlier
    // test arrives only after a new one was started, and must not replace run 'r'.
    api.getLastPipelineTestRun.mockReturnValue(new Promise((done) => (answer = done)))
    say([])
    const run = begin()
    run.enter()
    await run.start(preset())
    answer(last)
    await vi.advanceTimersByTimeAsync(10)
    expect(run.get().state.runId).toBe('r')

    api.getLastPipelineTestRun.mockResolvedValue(last)
    const sent = { message: 'the program tells of it', deliveredChannels: ['in_app'] }
    // The stream tells everything from the beginning again. The two stored events are known
    // already, so four remain in all. The old message raises no toast, nor does the one already
    // delivered in the app; only 'new' does.
    say([...told, event('notification_preview', 3, { message: 'new' }, 0), event('notification_preview', 4, sent, 0)])
    const other = begin()
    other.enter()
    await vi.advanceTimersByTimeAsync(100)
    // The start time is the one stored with the run, second 0, not that of the `test_started`
    // event, second 1.
    expect(other.get().state).toMatchObject({ runId: 'before', startedAt: Date.parse(at(0)) })
    expect(other.get().state.events).toHaveLength(4)
    expect(toasts.map(({ message }) => message)).toEqual(['new'])
  })

  it('answers a gate once, however often it is clicked', async () => {
    say([event('approval_requested', 1, {}, 0), event('approval_requested', 2, {}, 1)])
    const run = begin()
    run.enter()
    await run.start(preset())
    await vi.advanceTimersByTimeAsync(50)
    // Neither call is awaited, so the second comes while the first is still under way. It is
    // dropped, not queued: one request goes out, for step 0, and the gate of step 1 stays open.
    void run.resolveApproval(0, 'approved')
    void run.resolveApproval(1, 'approved')
    await vi.advanceTimersByTimeAsync(10)
    expect(api.approvePipelineTestApproval.mock.calls).toEqual([['r', 0]])
    expect(run.get().state.pendingApprovals).toMatchObject([{ stepIndex: 1 }])
  })

  // The answer is refused in each case, and the controller then reads the run to learn how the
  // gate came out. If that matches the wish there is no error, a rejection is told as such, and
  // with no decision on record the refusal itself is shown.
  it.each([
    ['approved', null],
    ['rejected', text('pipelines.testRun.rejectedBefore')],
    [undefined, 'refused'],
  ])('answers a gate that came out as %s meanwhile, or says so', async (decision, error) => {
    say([event('approval_requested', 1, {}, 0)])
    const run = begin()
    run.enter()
    await run.start(preset())
    await vi.advanceTimersByTimeAsync(50)
    api.approvePipelineTestApproval.mockRejectedValue(new UserFacingError('refused'))
    // Without a decision the run has no result for the gate at all.
    const stepResults = decision ? [{ stepIndex: 0, type: 'approval_gate', data: { decision } }] : []
    api.getPipelineRun.mockResolvedValue({ stepResults })
    await run.resolveApproval(0, 'approved')
    expect(run.get().state.error).toBe(error)
  })

  it('leaves no step at work once somebody has stopped the test', async () => {
    say([event('pipeline_step_executing', 1, {}, 0), event('approval_requested', 2, {}, 1)])
    const run = begin()
    run.enter()
    await run.start(preset())
    await vi.advanceTimersByTimeAsync(50)
    // The state before the stop is pinned down first; otherwise the check for no running step
    // could pass without any step ever having run.
    expect(run.marks.get().stepStatuses).toEqual(
      new Map([
        [0, 'running'],
        [1, 'waiting_input'],
      ]),
    )
    await run.cancel()
    expect([...run.marks.get().stepStatuses.values()]).not.toContain('running')
    expect(run.marks.get()).toMatchObject({ phase: 'cancelled' })
  })

  it('opens the last test again at once, and a newer one of somebody else when it is known', async () => {
    say([event('test_started', 1), event('test_completed', 2)])
    const run = begin()
    run.enter()
    await run.start(preset())
    await vi.advanceTimersByTimeAsync(50)
    // A reset shows an idle page but does not forget the test, which is why run 'r' can come back
    // below without a request.
    run.reset()
    expect(run.get().state.phase).toBe('idle')
    const events = [event('test_started', 1)].map(normalizeTestEvent)
    api.getLastPipelineTestRun.mockResolvedValue({ runId: 'theirs', status: 'failed', events })
    // Not awaited yet, so that the next line sees what is shown before the cloud answers. The
    // other person's run takes its place only after `await loading`.
    const loading = run.loadLastRun()
    expect(run.get().state).toMatchObject({ phase: 'completed', runId: 'r' })
    await loading
    expect(run.get().state).toMatchObject({ phase: 'failed', runId: 'theirs' })
  })

  it('says of a start that failed, and of nothing else, that it failed', async () => {
    const run = begin()
    run.enter()
    api.testRunPipeline.mockRejectedValue(new Error('no'))
    await run.start(preset())
    expect(run.get().state).toMatchObject({ phase: 'failed', runId: null, error: 'no' })

    // It has begun all the same: only the answer was lost. The cloud's clock may tell any time.
    say([])
    const last = { runId: 'begun', status: 'test_running', startedAt: at(0), events: [] }
    // The first look finds 'before' and the later ones 'begun'. A new run id after the failed
    // request shows that the test did start.
    api.getLastPipelineTestRun.mockResolvedValueOnce({ ...last, runId: 'before' }).mockResolvedValue(last)
    await run.start(preset())
    expect(run.get().state).toMatchObject({ phase: 'running', runId: 'begun' })

    // Now 'begun' is there before the request as well as after it, so nothing new has started and
    // the failure stands.
    await run.start(preset())
    expect(run.get().state).toMatchObject({ phase: 'failed', runId: null })
  })
})

// A known code gets its own text, and an unknown one the general text instead of the raw code. A
// plain sentence is trimmed and shown as it is, and anything but a string gets the general text.
it.each([
  ['AI_TEMPORARILY_UNAVAILABLE', text('api.error.aiTemporarilyUnavailable')],
  ['ONLY_A_NEWER_CLOUD_KNOWS_IT', text('pipelines.testRun.unknownError')],
  [' The tests fail. ', 'The tests fail.'],
  [{ code: 5 }, text('pipelines.testRun.unknownError')],
])('says of a step that failed with %j why, in words', (told, said) => {
  expect(reasonOf(told)).toBe(said)
})

describe('a run that the cloud has kept', () => {
  const steps = [{ type: 'approval_gate' }, { type: 'condition' }, { type: 'approval_gate' }] as PipelineStep[]
  // A finished run of nine seconds; the fields given are spread last and so replace these
  // defaults.
  const run = (fields: Partial<PipelineRun>) =>
    ({ id: 'r', status: 'completed', startedAt: at(0), completedAt: at(9), currentStep: 0, ...fields }) as PipelineRun
  // The result of step n starts at second n and lasts one second.
  const result = (stepIndex: number, type: string, data: object, status = 'completed') =>
    ({ stepIndex, type, status, startedAt: at(stepIndex), completedAt: at(stepIndex + 1), data }) as never
  const types = (events: readonly PipelineTestEvent[]) => events.map(({ type }) => type)

  it('tells who decided at a gate, and of one that waits nothing', () => {
    // The third event is the one that differs. Without a decision no approval event is made up,
    // and the completion of the step moves into that place.
    const decided = (data: object) =>
      types(runToTestEvents(run({ stepResults: [result(0, 'approval_gate', data)] })))[2]
    expect(decided({ decision: 'rejected' })).toBe('approval_received')
    expect(decided({ decision: 'approved', autoApproved: true })).toBe('approval_auto')
    expect(decided({})).toBe('pipeline_step_completed')
  })

  it('keeps what the agent of a step said, dated by its place where it has no time', () => {
    // The first two entries are dropped, one for its type and one for not being a record, yet they
    // keep their places: the third entry is dated 3 ms after the start of the step.
    const agentTrace = [{ type: 'odd' }, 'x', { type: 'agent_prompt', data: { text: 'a' } }]
    const events = runToTestEvents(run({ stepResults: [result(0, 'agent_execution', { agentTrace })] }))
    expect(events[2]).toEqual({
      type: 'agent_prompt',
      stepIndex: 0,
      data: { text: 'a' },
      timestamp: '2026-01-01T12:00:00.003Z',
    })
    // A live entry has a time of its own, which is kept. Its name `debug_prompt` is translated to
    // the one that the trace uses.
    const live = [{ event: 'debug_prompt', data: {}, createdAt: at(7) }]
    expect(missionProgressToAgentEvents(run({}), 4, live).at(-1)).toMatchObject({
      type: 'agent_prompt',
      timestamp: at(7),
    })
  })

  it('stands where the cloud says, above what its events tell', () => {
    const dagState = { activeSteps: [0, 1], pendingApprovalIndices: [2], waitingInputStepIndices: [0] } as never
    // Step 1 has a completed result although `activeSteps` still lists it, and the result wins. It
    // also comes first in the map, ahead of the steps known only from `dagState`.
    const stepResults = [result(1, 'condition', {})]
    const waiting = run({ status: 'waiting_approval', completedAt: null, dagState, stepResults })
    const state = buildRunTestState(runToTestEvents(waiting), waiting, [])
    expect([...state.stepStatuses]).toEqual([
      [1, 'completed'],
      [0, 'waiting_input'],
      [2, 'running'],
    ])
    expect(state).toMatchObject({ phase: 'running', duration: null })
    // Step 1 is active too but is a condition, so only the gates 0 and 2 are named. Without
    // `dagState` the place comes from `currentStep`, where 1 leads to the gate at index 0.
    expect(pendingGateIndices(waiting, steps)).toEqual([0, 2])
    expect(pendingGateIndices({ ...waiting, dagState: null, currentStep: 1 }, steps)).toEqual([0])
  })
})

it('finds the steps of a run again after others were deleted, moved, linked or edited', () => {
  const step = (label: string, more = {}) => ({ type: 'notification', label, ...more }) as PipelineStep
  const ran = ['a', 'b', 'c', 'd'].map((label) => step(label))
  // Step b is gone, c has moved from 2 to 1, and d was renamed to 'D!' but is still found at 2.
  // Links and positions do not make a step a different one, and the new step gets no partner.
  const now = [step('a', { nextSteps: [1] }), step('c', { position: { x: 1, y: 1 } }), step('D!'), step('new')]
  expect([...findOwnSteps(ran, now)]).toEqual([
    [0, 0],
    [2, 1],
    [3, 2],
  ])
})

it('keeps an answer for as long as it fits its question', () => {
  const question = { id: 'n', key: 'n', name: 'N', description: '', required: true } as const
  const number = { ...question, type: 'number', mutability: 'mutable', defaultValue: 0 } as const
  // A default of 0 is a real value and must not be mistaken for a missing one. The origin records
  // that nobody typed it.
  expect(answersFor([number], new Map())).toEqual([
    { inputId: 'n', type: 'number', value: 0, origin: 'workflow_default' },
  ])
  const said = { inputId: 'n', type: 'text', value: ' ' } as const
  const textual = { ...question, type: 'text', mutability: 'mutable' } as const
  // A blank text is kept because its type fits, though `isAnswered` does not accept it: keeping an
  // answer and being complete are separate questions.
  expect(answersFor([textual], new Map([['n', said]]))).toEqual([said])
  // Blank fails, 4001 characters are too many, and a single letter will do.
  expect(
    [said, { ...said, value: 'x'.repeat(4001) }, { ...said, value: 'x' }].map((one) => isAnswered(textual, one)),
  ).toEqual([false, false, true])
  expect(isAnswered(number, { inputId: 'n', type: 'number', value: Number.NaN })).toBe(false)
})
