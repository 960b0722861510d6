/*
 * Covers the small rules that a run is made of, mostly without a real runner or cloud: how a run
 * ends, who holds a mission or folder, when guidance restarts a runner, how progress is posted,
 * and what a resume may use. Most cases call one function with plain values. Where timing matters,
 * the tests hold the promises themselves and settle them by hand, so the order of events does not
 * depend on the speed of the machine.
 */
import { describe, expect, it, vi } from 'vitest'
import type { MissionEvent } from '../../../shared/missions.ts'
import type { ToolCompilation } from '../../../shared/runners.ts'
import { CloudHttpError } from '../cloud/http.ts'
import { safeFileName } from './attachments.ts'
import { performRunningMissionGuidanceCheck } from './guidance.ts'
import { endOf, type FailureKind, LiveRuns, type RunEnd, type RunPhase, type Stop, strongerStop } from './live-run.ts'
import { progressEventPoster, summarizeLocalRunEvent } from './progress.ts'
import { SingleFlight } from './single-flight.ts'
import { compilationToClaim, missionMcpLeaseTtlSeconds } from './tool-agreement.ts'
import { WorkingFolders } from './working-folders.ts'

describe('the end of a run without a result', () => {
  const [fresh, resumed] = [false, true]
  // Each row gives phase, reason to stop, whether it is a resume, kind of failure, and the
  // expected end. The same failure means different things by phase: a conflict while claiming
  // afresh loses the mission, while on a resume it fails it. A transient failure blocks a fresh
  // claim, keeps a resumed one, and leaves a finished result undelivered. A cancel gives
  // 'cancelled' in every phase listed.
  it.each<[RunPhase, Stop | undefined, boolean, FailureKind, RunEnd]>([
    ['claiming', undefined, fresh, 'conflict', 'lost'],
    ['claiming', undefined, fresh, 'transient', 'blocked'],
    ['claiming', undefined, fresh, 'other', 'blocked'],
    ['claiming', 'stop', fresh, 'other', 'blocked'],
    ['claiming', undefined, resumed, 'conflict', 'failed'],
    ['claiming', undefined, resumed, 'other', 'failed'],
    ['claiming', undefined, resumed, 'transient', 'kept'],
    ['claiming', 'quit', resumed, 'other', 'kept'],
    ['claiming', 'stop', resumed, 'other', 'failed'],
    ['claiming', 'cancel', resumed, 'other', 'cancelled'],
    ['running', undefined, fresh, 'other', 'failed'],
    ['running', undefined, fresh, 'conflict', 'failed'],
    ['running', 'guidance', fresh, 'other', 'checkpointed'],
    ['running', 'quit', fresh, 'other', 'failed'],
    ['running', 'stop', resumed, 'other', 'failed'],
    ['running', 'cancel', fresh, 'other', 'cancelled'],
    ['delivering', undefined, fresh, 'transient', 'undelivered'],
    ['delivering', 'stop', fresh, 'other', 'undelivered'],
    ['delivering', 'cancel', fresh, 'other', 'cancelled'],
  ])('%s, stopped for %s, resumed %s, %s failure: %s', (phase, stop, isResume, failure, end) =>
    expect(endOf({ phase, stop, isResume, failure })).toBe(end),
  )

  // Guidance is weaker than a stop, and a stop weaker than a cancel. The third case shows that a
  // weaker reason arriving later does not replace a stronger one.
  it('is decided by the strongest reason to stop', () => {
    expect(strongerStop(undefined, 'guidance')).toBe('guidance')
    expect(strongerStop('guidance', 'stop')).toBe('stop')
    expect(strongerStop('stop', 'guidance')).toBe('stop')
    expect(strongerStop('stop', 'cancel')).toBe('cancel')
  })
})

it('has a mission in hand once, and a folder for one runner', () => {
  const runs = new LiveRuns(() => ({ signal: new AbortController().signal, abort() {}, dispose() {} }))
  const [a, b] = [runs.reserve('a')!, runs.reserve('b')!]
  expect(runs.reserve('a')).toBeUndefined()
  // The entries run from left to right: 'a' takes '/x', 'b' is refused the same folder, then gets
  // '/y'.
  expect([runs.takeFolder(a, '/x'), runs.takeFolder(b, '/x'), runs.takeFolder(b, '/y')]).toEqual([true, false, true])
  runs.release(a)
  // One release gives back both the mission and its folder. Reserving 'a' again does not claim
  // '/x' by itself, so 'b' can take it now.
  expect([runs.reserve('a') === undefined, runs.takeFolder(b, '/x')]).toEqual([false, true])
})

it('starts a runner anew once for new guidance, also when no claim ever hands it over', async () => {
  const runs = new LiveRuns(() => ({ signal: new AbortController().signal, abort() {}, dispose() {} }))
  const run = runs.reserve('m')!
  const mission = { id: 'm', status: 'running', project: { name: 'P' } }
  // This is also what the run holds as claimed, and it carries no guidance. The cloud, however,
  // lists 'g' at every look, so the run itself has to remember that it has already stopped for it.
  const calls = {
    missions: async () => [{ ...mission, pendingGuidance: [{ guidanceId: 'g' }] }],
    postEvent: async () => {},
  }
  const cloud = { getAuthContext: async () => ({ selectedWorkspace: {}, userId: 'ada' }) }
  const services = { cloud, runs, callsTo: () => calls, onMissions() {}, reportError() {} }
  const look = async () => {
    // Puts the run back to work as a new start would, with the same claim as before.
    Object.assign(run, { phase: 'running', calls, claimed: mission })
    await performRunningMissionGuidanceCheck(services as never, new AbortController().signal)
    return run.stopped
  }
  expect(await look()).toBe('guidance')
  // Clears the reason to stop but not the memory of 'g', so the second look finds nothing new.
  run.startAgain()
  expect(await look()).toBeUndefined()
})

describe('progress', () => {
  const eventNamed = (event: string): MissionEvent => ({ event, data: {} })
  const away = () => Promise.reject(new CloudHttpError('away', 503))

  it('is retried once per outage, keeps its order and holds nobody up afterwards', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    const tried: string[] = []
    let answer: () => Promise<void> = away
    const post = progressEventPoster(
      ({ event }) => {
        tried.push(event)
        // Two delays allow two retries, so 'a' is tried three times before it is given up.
        return answer()
      },
      new AbortController().signal,
      [1, 1],
    )
    await post(eventNamed('a'))
    expect(tried).toEqual(['a', 'a', 'a'])
    // From here on the cloud never answers. If posting still waited for it after the outage, the
    // loop below would hang at its first event. Instead 'b0' is under way, and the rest stay
    // behind it, as sending them would break the order.
    answer = () => new Promise(() => {})
    for (let at = 0; at < 80; at++) await post(eventNamed(`b${at}`))
    expect(tried).toEqual(['a', 'a', 'a', 'b0'])
  })

  it('counts the cloud as back after one success', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    let calls = 0
    let answer: () => Promise<void> = away
    const post = progressEventPoster(() => (calls++, answer()), new AbortController().signal, [1])
    await post(eventNamed('a'))
    answer = async () => {}
    await post(eventNamed('b'))
    // After an outage the post returns before its request has settled, so the success has to be
    // awaited here before the cloud goes away again. The count so far is two tries for 'a' and one
    // for 'b'.
    await vi.waitFor(() => expect(calls).toBe(3))
    answer = away
    await post(eventNamed('c'))
    // Two more tries for 'c' make five. Were the cloud still counted as away, 'c' would get no
    // retry and the count would stop at four.
    expect(calls).toBe(5)
  })

  it('ends with the run when that is stopped, and raises a refusal', async () => {
    const stop = new AbortController()
    // With a delay of a minute, only the abort can end this wait in time. It has to resolve rather
    // than reject, since a stopped run is no failure of its progress.
    const waiting = progressEventPoster(away, stop.signal, [60_000])(eventNamed('a'))
    stop.abort()
    await waiting
    const refuse = vi.fn(() => Promise.reject(new CloudHttpError('no', 404)))
    await progressEventPoster(refuse, stop.signal)(eventNamed('a'))
    // A signal that has already fired keeps even the first request from going out.
    expect(refuse).not.toHaveBeenCalled()
    await expect(progressEventPoster(refuse, new AbortController().signal)(eventNamed('a'))).rejects.toThrow('no')
  })

  it('is summed up in a line', () => {
    const data = { rawType: ' tool_use ', message: ' reading files ' }
    expect(summarizeLocalRunEvent({ event: 'e', data })).toBe('e:tool_use - reading files')
    // A message of blanks alone counts as none, so no dash is left hanging after the name.
    expect(summarizeLocalRunEvent({ event: 'e', data: { message: ' ' } })).toBe('e')
    expect(summarizeLocalRunEvent({ event: 'e', data: { message: 'x'.repeat(2_000) } })).toHaveLength(1_200)
  })
})

it('runs once more for a caller who knows something new', async () => {
  const ends: (() => void)[] = []
  // Every start of the work adds one resolver, so the length of the list is the number of starts,
  // and calling a resolver ends that piece of work.
  const flight = new SingleFlight(() => new Promise((resolve) => ends.push(resolve)))
  const first = [flight.run(), flight.run()]
  // Both callers come while the first piece is running and share the single one that follows it:
  // four calls, two starts.
  const second = [flight.runAfresh(), flight.runAfresh()]
  ends[0]!()
  await Promise.all(first)
  // The second start happens in a later microtask, after the first has been cleared away, so its
  // resolver is not there at once.
  await vi.waitFor(() => expect(ends).toHaveLength(2))
  ends[1]!()
  await Promise.all(second)
  await flight.idle()
  expect(ends).toHaveLength(2)
})

it('resumes a mission only with the tools of its first claim', () => {
  const tools: ToolCompilation = {
    version: 3,
    policyHash: 'h',
    providerFingerprint: 'f',
    fidelity: 'partial',
    toolIds: ['a', 'b'],
    nativeToolIds: ['a', 'b'],
    gatewayToolIds: [],
    adapter: 'codex-cli',
    controls: [],
    limitations: [],
    compiledAt: '1',
  }
  const mission = { id: 'm', project: { name: 'P' } }
  // Differs from the fresh compilation only in the order of its ids and the time it was made. Both
  // are levelled out before comparing, so it counts as the same.
  const claimed = { ...mission, toolCompilation: { ...tools, toolIds: ['b', 'a'], compiledAt: '0' } }
  expect(compilationToClaim(mission, tools, false)).toBe(tools)
  // The claimed object itself comes back, not the equal fresh one, so a resume goes on with
  // exactly what was granted.
  expect(compilationToClaim(claimed, tools, true)).toBe(claimed.toolCompilation)
  expect(() => compilationToClaim(claimed, { ...tools, controls: ['x'] }, true)).toThrow('changed since this mission')
  expect(() => compilationToClaim(mission, tools, true)).toThrow('unavailable for this resume')
  expect(() => compilationToClaim(mission, { ...tools, fidelity: 'unsupported' }, false)).toThrow('cannot enforce')
})

// A minute is added and the sum is kept between 60 and 3600 seconds. Thirty minutes give 1800 + 60
// = 1860, and two hours would give 7260 but are cut to 3600.
it('gives a lease little more time than its mission', () =>
  expect([30, 10, 120, 0].map((minutes) => missionMcpLeaseTtlSeconds(minutes * 60_000))).toEqual([1860, 660, 3600, 60]))

it('removes no folder for an id that leads elsewhere', () =>
  expect(new WorkingFolders({ list: async () => [] }, '/nowhere').removeAttachments('../..')).rejects.toThrow(
    'Invalid',
  ))

// Only what follows the last slash or backslash counts. In 'ré sumé?.png' the accented letters,
// the blank and the question mark each become an underscore, and an empty name falls back to
// 'attachment'.
it('takes nothing but a plain name from an attachment', () =>
  expect(['x/y/ré sumé?.png', 'a\\..', '', '..'].map(safeFileName)).toEqual(['r__sum__.png', '..', 'attachment', '..']))
