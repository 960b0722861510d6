/*
 * Checks the plain functions behind the feed: how events are gathered into rows, how they are
 * filtered by kind and period, and how statuses are cut from a stored sentence. All times count
 * back from one fixed moment, so the results don't depend on the clock.
 */
import { expect, it } from 'vitest'
import type { CockpitEvent } from '../../../api/pilotage-records.ts'
import { filterActivityEvents, readEventBuckets } from './filter.ts'
import { groupActivityEvents } from './groups.ts'
import { stripStatusArrow } from './summary.ts'

const START = Date.parse('2026-12-31T10:00:00Z')
/**
 * Larger minutes are older, so rising numbers put the newest first.
 */
const event = (eventType: string, minutes: number, actorId = 'scout') =>
  ({
    id: `${eventType} ${minutes}`,
    eventType,
    actorId,
    createdAt: new Date(START - minutes * 60_000).toISOString(),
  }) as CockpitEvent
const sizes = (...events: CockpitEvent[]) => groupActivityEvents(events).map(({ events: { length } }) => length)

it('makes one row of more than two events of a kind by one hand within ten minutes', () => {
  const done = (minutes: number, actorId?: string) => event('agent_mission_completed', minutes, actorId)
  // Both types begin with agent, and exactly ten minutes still fits.
  expect(sizes(done(0), done(6), event('agent_launched', 10))).toEqual([3])
  expect(sizes(done(0), done(6))).toEqual([1, 1])
  // The third lies eleven minutes from the first, which leaves a run of two, too short for a
  // shared row.
  expect(sizes(done(0), done(6), done(11))).toEqual([1, 1, 1])
  // Another actor ends the run, and later events by the first one don't join it again.
  expect(sizes(done(0), done(1), done(2, 'ada'), done(3))).toEqual([1, 1, 1, 1])
  expect(sizes(done(0), event('proposal_created', 1), done(2), done(3))).toEqual([1, 1, 1, 1])
})

it('keeps the events of the chosen kinds and period', () => {
  const events = [event('todo_completed', 1), event('assignee_added', 2), event('mission_created', 8 * 24 * 60)]
  const kept = (buckets: ReturnType<typeof readEventBuckets>, period: 'all' | 'week') =>
    filterActivityEvents(events, { buckets, period, now: START }).map(({ eventType }) => eventType)
  expect(kept(['mission'], 'all')).toEqual(['todo_completed', 'mission_created'])
  expect(kept(null, 'week')).toEqual(['todo_completed', 'assignee_added'])
  // An empty list wins over the older single field.
  expect(readEventBuckets({ eventBuckets: [], eventBucket: 'agent' })).toBeNull()
  expect(readEventBuckets({ eventBucket: 'agent' })).toEqual(['agent'])
})

// An accented letter is no \w, so the French sentence stays whole; the last one has no colon.
it.each([
  ['Deploy API: in_progress → done', 'Deploy API'],
  ['Deploy API : to launch → in progress', 'Deploy API'],
  ['Publier : à faire → terminé', 'Publier : à faire → terminé'],
  ['Look at a → b', 'Look at a → b'],
])('takes the statuses out of "%s" where they are shown beside it', (told, left) => {
  expect(stripStatusArrow(told)).toBe(left)
})
