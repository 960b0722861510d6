/*
 * Checks how the events of a run become feed items, rows and states. Small helpers build the raw
 * data, with times counted in seconds from one fixed moment. The first group of cases turns a run
 * into items and those into rows, the second mixes comments, a run and history into one feed. The
 * last case hands the result of one takeEvents call to the next, so its steps must stay in order.
 */
import { describe, expect, it } from 'vitest'
import type { CardActivityItem } from '../../../api/card-activity.ts'
import type { CardComment } from '../../../api/card-comments.ts'
import type { MissionEvent, MissionRun } from '../../../api/missions.ts'
import { buildCardFeed, humanGuidanceStates, waitsForInput } from './feed-entries.ts'
import { buildMissionFeedItems } from './feed-items.ts'
import { buildMissionTimelineRow } from './feed-rows.ts'
import { takeEvents } from './followed-run.ts'

const START = Date.parse('2026-05-04T10:00:00Z')
/**
 * Takes fractions too: at(1.5) is 10:00:01.500Z, between events at 1 and 2.
 */
const at = (seconds: number) => new Date(START + seconds * 1000).toISOString()
const event = (name: string, data: object = {}, seconds = 0): MissionEvent => ({
  event: name,
  data: data as MissionEvent['data'],
  createdAt: at(seconds),
})
/**
 * Over unless `more` says otherwise: it is spread last, so its status replaces completed.
 */
const run = (progress: MissionEvent[], more: Partial<MissionRun> = {}): MissionRun => ({
  id: 'r',
  agentUserId: 'quill',
  status: 'completed',
  objective: 'Mend it',
  createdAt: at(0),
  updatedAt: at(0),
  progress,
  ...more,
})
/**
 * Written by ada, who is not the run's agent quill, unless a case names another author.
 */
const comment = (id: string, seconds: number, content = id, authorId = 'ada') =>
  ({ id, content, authorId, createdAt: at(seconds) }) as CardComment
const past = (id: string, kind: CardActivityItem['kind'], payload: object = {}): CardActivityItem => ({
  id,
  kind,
  occurredAt: at(1),
  payload: payload as CardActivityItem['payload'],
})
const rows = (...progress: MissionEvent[]) =>
  buildMissionFeedItems(run(progress)).map((item) => {
    const { title, detail, tone } = buildMissionTimelineRow(item)
    return [title, detail, tone]
  })
/**
 * The provider matters: withoutMirroredEvents drops a local_runner_event as a mirror only when its
 * provider is codex.
 */
const note = (message: string, more = {}) => event('local_runner_event', { message, provider: 'codex', ...more })

describe('what a run tells', () => {
  it('leaves out repeats, mirrors, chatter and the words of the report', () => {
    // Eight events leave four items. The second "Runs ls" repeats the one before it, the last
    // "Reads a.ts" mirrors the codex_event, and both notes about the checkout say what the summary
    // says.
    const items = buildMissionFeedItems(
      run([
        note('Codex turn started.'),
        note('Runs ls'),
        note('Runs ls'),
        event('codex_event', { message: 'Reads a.ts' }),
        note('Reads a.ts'),
        note('The checkout has three steps now.\nQUILLON_RESULT: {}'),
        note('The checkout has three steps now.'),
        event('complete', { summary: 'The checkout has three steps now. See a.ts.' }),
      ]),
    )
    // The complete event has a summary but no message, so its name stands for it.
    const told = items.map((item) =>
      item.kind === 'mission' ? (item.event.data['message'] ?? item.event.event) : item.kind,
    )
    expect(told).toEqual(['mission_internal', 'Runs ls', 'Reads a.ts', 'complete'])
  })

  it('tells fifty complaints in one row, at its place', () => {
    // The letters give 12 different complaints. The numbers don't count: "Problem a after 0 ms"
    // and "Problem a after 12 ms" share the key "problem a after # ms".
    const complaints = Array.from({ length: 48 }, (_, number) =>
      event('codex_stderr', { message: `Problem ${'abcdefghijkl'[number % 12]} after ${number} ms` }),
    )
    const [, row] = buildMissionFeedItems(run([event('planning'), ...complaints]))
    // The count covers all 48 events, while the messages stop at 8 of the 12 different ones.
    expect(row).toMatchObject({ kind: 'mission_diagnostics', count: 48, messages: { length: 8 } })
  })

  it('joins a step with its end, whatever came between', () => {
    const start = event('step_started', { stepNumber: 2, toolId: 'repo.read' })
    const [step] = rows(
      start,
      event('llm_call'),
      event('step_completed', { stepNumber: 2, success: false, error: 'No' }),
    )
    // The first row carries the error of the step's end, although llm_call lies between the two.
    expect(step!.slice(1)).toEqual(['No', 'error'])
    // The run is over: nothing goes on.
    expect(rows(start)[0]![2]).toBe('default')
    // The same lone start, but in a live run, where the step may still be going on.
    const [live] = buildMissionFeedItems(run([start], { status: 'running' }))
    expect(buildMissionTimelineRow(live!).mark).toBe('busy')
  })

  it.each([
    [{ resolutionStatus: 'done' }, {}, 'success'],
    [{ resolutionStatus: 'blocked' }, {}, 'error'],
    [{}, { resolutionStatus: 'partial' }, 'warning'],
    [{ status: 'budget_exhausted' }, {}, 'error'],
  ] as [object, Partial<MissionRun>, string][])('never calls %j %j a success without need', (data, more, tone) => {
    // The run's status is completed in all four cases, so the tone must come from the event's data
    // or the run's resolution. In the third the data is empty, and partial on the run gives
    // warning.
    const [end] = buildMissionFeedItems(run([event('complete', data)], more))
    expect(buildMissionTimelineRow(end!).tone).toBe(tone)
  })

  it('rebuilds 3,000 events without comparing each with each', () => {
    // Each message differs, so none is collapsed as a repeat and all 3,000 stay in play.
    const progress = Array.from({ length: 3000 }, (_, number) => note(`Edits src/file-${number}.ts`))
    const history = [past('a', 'attention', { title: 'A question that nobody has told yet' })]
    // The array is new each time but the events in it are the same objects, so what onceAnEvent
    // has read of them is still known in the second build.
    const build = () => buildCardFeed([], run([...progress]), history)
    build()
    // Processor time: a busy machine lets a quick function wait.
    const begin = process.cpuUsage()
    build()
    // cpuUsage counts in microseconds, so the division gives milliseconds.
    expect(process.cpuUsage(begin).user / 1000).toBeLessThan(500)
  })
})

describe('the conversation', () => {
  it('puts the report behind the last event, and says it once', () => {
    const summary = 'The checkout has three steps now.'
    const progress = Array.from({ length: 2000 }, (_, number) => event('planning', { number }, 1))
    // At the same second as the report comment, so time alone can't put the report last.
    const end = event('complete', { summary }, 2)
    const feed = buildCardFeed(
      [comment('report', 2, `${summary}\n\n**Changed files**`, 'quill'), comment('between', 1.5), comment('first', 0)],
      run([...progress, end]),
      [],
    )
    // The comment at 1.5 splits the run into two groups: the planning events at 1 and the end at
    // 2.
    expect(feed.map((group) => group.kind + (group.kind === 'comment' ? ` ${group.comment.id}` : ''))).toEqual([
      'comment first',
      'mission_group',
      'comment between',
      'mission_group',
      'comment report',
    ])
    // The second group ends with the complete event, whose detail is empty because the report
    // comment already holds the summary.
    const last = feed[3] as Extract<(typeof feed)[number], { kind: 'mission_group' }>
    expect(buildMissionTimelineRow(last.items.at(-1)!).detail).toBe('')
  })

  it('leaves out of the history what the shown run tells itself', () => {
    const error = event('error', { message: 'The password of the archive is missing' }, 1)
    const history = [
      past('mission:r', 'mission'),
      past('mission:before', 'mission'),
      past('p1', 'pipeline_run', { pipelineRunId: 'p' }),
      past('a1', 'attention', { title: 'the password of the  archive is missing' }),
      past('a2', 'attention', { title: 'Which colour?' }),
    ]
    // Three entries repeat the run: mission:r has its id, p1 names the pipeline of its planning
    // event, and a1 differs from its error only in capitals and spaces.
    const feed = buildCardFeed([], run([event('planning', { pipelineRunId: 'p' }, 1), error]), history)
    expect(feed.filter(({ kind }) => kind === 'history').map(({ id }) => id)).toEqual(['a2', 'mission:before'])
  })

  it('knows what became of guidance, and whether a workflow waits', () => {
    const said = (id: string) => event('human_guidance', { guidanceId: id, commentId: `c-${id}` })
    const progress = [
      event('local_runner_started'),
      said('1'),
      said('2'),
      event('human_guidance_consumed', { guidanceId: '1' }),
    ]
    // Guidance 2 was never consumed and the run is over, so it is unread; in the running one below
    // it is still sent.
    expect([...humanGuidanceStates(run(progress)).values()].map(({ status }) => status)).toEqual(['consumed', 'unread'])
    expect([...humanGuidanceStates(run(progress, { status: 'running' })).values()]).toEqual([
      { status: 'consumed', readsAtStops: true },
      { status: 'sent', readsAtStops: true },
    ])
    const waits = [event('pipeline_waiting_input', { message: ' Which one? ' })]
    expect(waitsForInput(run(waits, { status: 'running' }))).toBe(true)
    expect(waitsForInput(run([...waits, event('pipeline_resumed')], { status: 'running' }))).toBe(false)
    // The same wait in a completed run no longer asks for anything.
    expect(waitsForInput(run(waits))).toBe(false)
  })
})

it('takes events that come twice or again only once', () => {
  const queued = run([event('planning')], { status: 'queued' })
  // From position 0 the run already has one event, so the first of the two is cut off and only
  // reviewing is added.
  const next = takeEvents(queued, 0, [event('planning'), event('reviewing')])
  expect([next.status, next.progress!.length]).toEqual(['running', 2])
  // Nothing new gives back the very same object, which toBe checks.
  expect(takeEvents(next, 1, [event('reviewing')])).toBe(next)
  // Position 5 would leave a gap after the 2 known events, so they are not taken.
  expect(takeEvents(next, 5, [event('late')])).toBe(next)
  // Its mode marks it as made up: it changes the status but is not added to the progress.
  const end = event('complete', { status: 'awaiting_approval', mode: 'desktop_polling' })
  expect(takeEvents(next, 2, [end])).toMatchObject({ status: 'awaiting_approval', progress: { length: 2 } })
})
