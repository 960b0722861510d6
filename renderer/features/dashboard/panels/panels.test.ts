/*
 * Checks the functions behind the home's panels: the state and next step of a mission, sprint
 * figures, trash groups, briefing texts, the member list and the reading of ids. The builders
 * mission and event fill in a complete record, so that a test names just the fields it is about.
 * Ages are counted back in hours from the fixed NOW, which is also handed to the functions that
 * take a time, so the expected values do not move with the day of the run.
 */
import { describe, expect, it } from 'vitest'
import type { CockpitEvent, CockpitMission } from '../../../api/pilotage-records.ts'
import { briefingAsMarkdown, briefingAsText } from './dialogs/briefing-text.ts'
import { EVERY_PROJECT, groupTrash, NO_PROJECT } from './dialogs/trash-groups.ts'
import { blockedTargetOf } from './dashboard-panel.ts'
import { parseInputPreview, placesOf } from './event/facts.ts'
import { blockedSince, sprintFigures } from './insight/facts.ts'
import { memberDirectory } from './todo/member-directory.ts'
import {
  attentionOf,
  formerStatusOf,
  keyMomentsOf,
  momentumOf,
  nextActionOf,
  progressPercent,
  riskLevelOf,
  weekOf,
} from './war-room/signals.ts'

const HOUR = 3_600_000
const NOW = Date.parse('2026-12-30T12:00:00Z')
const someone = [{ id: 'ada', name: 'Ada', isAgent: false }]
/**
 * The defaults describe a quiet mission: in progress, with one assignee and nothing pending or
 * blocked, which the first table rates as low risk. fields is spread last and so overrides any
 * default.
 */
const mission = (fields: Partial<CockpitMission> = {}): CockpitMission => ({
  id: 'm',
  objective: 'Sell',
  status: 'in_progress',
  statusMode: 'manual',
  position: 0,
  assignees: someone,
  todoCount: 0,
  todoDoneCount: 0,
  pendingProposals: 0,
  openBlockersCount: 0,
  openQuestionsCount: 0,
  blockingIds: [],
  blockedByIds: [],
  blockingCount: 0,
  blockedByCount: 0,
  activeMissionRuns: [],
  createdAt: '',
  updatedAt: '',
  ...fields,
})
/**
 * The age also becomes the id, so two events of the same age share an id unless fields gives
 * another.
 */
const event = (hoursAgo: number, fields: Partial<CockpitEvent> = {}): CockpitEvent => ({
  id: `${hoursAgo}`,
  eventType: 'mission_updated',
  actorId: 'ada',
  actorIsAgent: false,
  actorType: 'human',
  targetType: 'mission',
  targetId: 'm',
  summary: '',
  metadata: {},
  createdAt: new Date(NOW - hoursAgo * HOUR).toISOString(),
  ...fields,
})

describe('a mission', () => {
  // Risk grows with the signals that come together: a missing assignee alone is moderate, with an
  // open blocker it is high. The third row has an assignee and still reaches critical through four
  // other signals.
  it.each([
    [{ assignees: [] }, 'moderate'],
    [{ assignees: [], openBlockersCount: 1 }, 'high'],
    [{ blockingCount: 1, blockedByCount: 1, pendingProposals: 1, openBlockersCount: 1 }, 'critical'],
    [{}, 'low'],
  ])('%o is at %s risk', (fields, level) => expect(riskLevelOf(mission(fields))).toBe(level))

  // Ages are in hours. A single event 97 hours old is too far back to count, one of 48 hours still
  // does. The last two rows compare recent events with those of about two days ago: two against
  // two is steady, two against one is accelerating.
  it.each([
    [[97], 'inactive'],
    [[48], 'slowing'],
    [[1, 2, 49, 50], 'steady'],
    [[1, 2, 49], 'accelerating'],
  ])('with events %o hours ago is %s', (ages, momentum) =>
    expect(
      momentumOf(
        ages.map((age) => event(age)),
        NOW,
      ),
    ).toBe(momentum),
  )

  // Each row holds the fields, the next step and the point of attention, undefined where none is
  // expected. The first row fixes the precedence: a blocked mission with two pending proposals is
  // to resolve the block first.
  it.each([
    [{ status: 'blocked', pendingProposals: 2 }, 'nextResolveBlock', 'attentionBlocked'],
    [{ pendingProposals: 2 }, 'nextReviewProposals', 'attentionProposals'],
    [{ assignees: [] }, 'nextAssignTeam', 'attentionUnassigned'],
    [{ progress: { doneCards: 3, totalCards: 4 } }, 'nextContinue', undefined],
    [{ status: 'to_launch' }, 'nextLaunch', undefined],
    [{ status: 'done', progress: { doneCards: 4, totalCards: 4 } }, undefined, undefined],
  ] as const)('%o wants %s', (fields, next, attention) => {
    const one = mission(fields as Partial<CockpitMission>)
    // The && leaves an undefined key undefined, where the template alone would make
    // "cockpit.warroom.undefined" of it.
    expect(nextActionOf(one)?.key).toBe(next && `cockpit.warroom.${next}`)
    expect(attentionOf(one)?.key).toBe(attention && `cockpit.warroom.${attention}`)
  })

  it('has no share of no cards, and counts an event of thirty hours ago for the day before the last', () => {
    expect(progressPercent(mission({ progress: { doneCards: 0, totalCards: 0 } }))).toBeNull()
    // Seven days, the oldest first. One hour ago falls into the last slot, thirty hours ago into
    // the one before, and 200 hours, more than eight days, into none.
    expect(weekOf([event(30), event(1), event(200)], NOW)).toEqual([0, 0, 0, 0, 0, 1, 1])
  })

  it('can go back only from the status that it has', () => {
    const metadata = { fromStatus: 'to_launch', toStatus: 'in_progress' }
    const change = event(1, { eventType: 'mission_status_changed', metadata })
    // The default mission still has in_progress, the status this event led to, so the way back is
    // to_launch. The second mission has moved on to done, and undoing the older change would be
    // wrong, hence null.
    expect(formerStatusOf(change, mission())).toBe('to_launch')
    expect(formerStatusOf(change, mission({ status: 'done' }))).toBeNull()
  })

  it('remembers what agents did by either of its names, and eight moments at most', () => {
    const types = ['agent_completed', 'todo_created', 'agent_mission_failed', ...Array<string>(8).fill('agent_started')]
    const moments = keyMomentsOf(types.map((eventType) => event(1, { eventType })))
    expect([moments.length, moments[0]?.eventType, moments[1]?.eventType]).toEqual([8, types[0], types[2]])
  })

  it('is blocked for hours, then for days', () => {
    // The age is taken from updatedAt. 23 hours give a count of 23, while 24 hours give 1, now in
    // days. Half an hour has no count yet, nor has a mission that is not blocked.
    const since = (hours: number, status: CockpitMission['status'] = 'blocked') =>
      blockedSince(mission({ status, updatedAt: new Date(NOW - hours * HOUR).toISOString() }), NOW)?.count
    expect([since(0.5), since(23), since(24), since(30, 'done')]).toEqual([undefined, 23, 1, undefined])
  })
})

it('measures a sprint without days or missions', () => {
  const sprint = { id: 's', name: 'One', dayNumber: 5, totalDays: 10 }
  const missions = ['done', 'done', 'blocked', 'to_launch', 'to_launch'].map((status, at) =>
    mission({ id: String(at), sprintId: 's', status: status as 'done' }),
  )
  // Day 5 of 10 makes a time of 50, and two done out of five missions make 40 delivered, which
  // still counts as on time. firstOpen is '2', the blocked one, as the two before it are done.
  const figures = sprintFigures({ currentSprint: sprint, missions })
  expect(figures).toMatchObject({ time: 50, delivered: 40, isOnTime: true, blocked: 1, daysLeft: 5, isFinished: false })
  expect(figures?.firstOpen?.id).toBe('2')
  // With nothing to divide by, the shares are 0 and not NaN, and an empty sprint does not count as
  // finished.
  expect(sprintFigures({ currentSprint: { ...sprint, totalDays: 0 }, missions: [] })).toMatchObject({
    time: 0,
    delivered: 0,
    daysLeft: 0,
    isFinished: false,
  })
})

it('groups deleted missions by the names of their projects', () => {
  // Sorting ignores case, since a plain comparison would put "Bread" before "apples". The id
  // 'gone' has no project and stands as its own name, and the mission without a project comes last
  // under null.
  const trashed = ['b', null, 'a', 'gone'].map((linkedProjectId, at) => mission({ id: String(at), linkedProjectId }))
  const projects = [
    { id: 'a', name: 'apples' },
    { id: 'b', name: 'Bread' },
  ]
  const names = (filter: string) => groupTrash(trashed, projects, filter).map(({ name }) => name)
  expect([names(EVERY_PROJECT), names(NO_PROJECT), names('a'), names('other')]).toEqual([
    ['apples', 'Bread', 'gone', null],
    [null],
    ['apples'],
    [],
  ])
})

it('writes a briefing with all its headings, also over nothing', () => {
  const briefing = {
    summary: 'Good.',
    highlights: ['One'],
    concerns: [],
    suggestedActions: ['Two'],
    generatedAt: '2026',
  }
  // concerns is empty on purpose: its heading must still be there, so the Markdown has three
  // headings although only two lists have entries.
  const lines = briefingAsText(briefing).split('\n')
  expect([lines.length, lines[0], lines[3], lines.at(-1)]).toEqual([9, 'Good.', '  - One', '  - Two'])
  expect(briefingAsMarkdown(briefing).match(/^###/gm)).toHaveLength(3)
})

it('lists a member who is an agent once, an agent without a member, and who has left but is still named', () => {
  const member = { userId: 'pell', email: 'pell@acme.test', name: ' ', isAgent: true }
  const agents = [
    { agentId: 'pell', name: 'Pell' },
    { agentId: 'x', name: 'Big Al' },
  ]
  const gone = { id: 'zoe', name: 'Zoé', isAgent: false }
  // The member's blank name gives way to 'pell' and not to the agent's 'Pell', so the member's
  // entry wins and keeps its real address. The other two get an address made from the name, in
  // lower case, with a dot for the space and the accent kept.
  const names = memberDirectory([member as never], agents, [gone]).map(({ name, email }) => [name, email])
  expect(names).toEqual([
    ['Big Al', 'big.al@agents.quillon.local'],
    ['pell', 'pell@acme.test'],
    ['Zoé', 'zoé@agents.quillon.local'],
  ])
})

it('takes ids from an event or an address only as ids', () => {
  // Both ids contain characters that mean something in an address. Encoded, the slashes and the
  // question mark stay within one path segment, and the & within the value of card, so neither
  // changes the route nor adds a parameter.
  const metadata = { projectId: '../../settings?x', cardId: 'a&b' }
  expect(placesOf(event(1, { metadata }), '/o/a/w/b').card).toBe(
    '/o/a/w/b/projects/..%2F..%2Fsettings%3Fx?card=a%26b&panel=attention',
  )
  // Only an object is returned parsed; an array comes back as the text it was, and blank text as
  // undefined.
  expect([parseInputPreview('{"a":1}'), parseInputPreview('[1]'), parseInputPreview(' ')]).toEqual([
    { a: 1 },
    '[1]',
    undefined,
  ])
  // A target needs an accepted kind and an id: the second lacks the id, and the kind of the third
  // is not accepted. Everything else gives null.
  const targets = ['blocked:todo:7', 'blocked:todo:', 'blocked:user:7', 'trash', null].map(blockedTargetOf)
  expect(targets).toEqual([{ kind: 'todo', id: '7' }, null, null, null, null])
})
