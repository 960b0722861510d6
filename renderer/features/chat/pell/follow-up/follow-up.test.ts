/*
 * Checks how change notices are gathered and delivered, how a subject is held for one action, and
 * how a page is joined to a snapshot. The notices travel as real window events, so the tests need
 * a page environment, while their delay runs on fake timers.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { PellProactivitySnapshot } from '../../../../api/pell-follow-up.ts'
import { acquirePellFollowUpAction, listenPellFollowUpChanged, notifyPellFollowUpChanged } from './changes.ts'
import { withPage } from './snapshot.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('tells once of what comes close together, and only those whom it concerns', () => {
  const [here, there] = [
    { orgSlug: 'acme', wsSlug: 'a' },
    { orgSlug: 'acme', wsSlug: 'b' },
  ]
  const heard: string[] = []
  const listen = (name: string, scope: typeof here, id?: string) =>
    listenPellFollowUpChanged(scope, () => heard.push(name), id)
  const leave = [listen('all', here), listen('one', here, '1'), listen('two', here, '2'), listen('there', there)]
  notifyPellFollowUpChanged(here, '1')
  notifyPellFollowUpChanged(here, '1')
  // Notices are held for 40 ms, so 50 ms is enough to deliver them.
  vi.advanceTimersByTime(50)
  expect(heard.splice(0)).toEqual(['all', 'one'])
  notifyPellFollowUpChanged(here, '1')
  // A notice without an id widens the gathered one to the whole workspace, and the id that follows
  // doesn't narrow it again. That is why `two` hears it as well.
  notifyPellFollowUpChanged(here)
  notifyPellFollowUpChanged(here, '1')
  notifyPellFollowUpChanged(there, '9')
  vi.advanceTimersByTime(50)
  expect(heard).toEqual(['all', 'one', 'two', 'there'])
  for (const each of leave) each()
})

it('lets one action at a time hold a subject', () => {
  const release = acquirePellFollowUpAction('key')
  expect(acquirePellFollowUpAction('key')).toBeUndefined()
  release?.()
  expect(acquirePellFollowUpAction('key')).toBeDefined()
})

it('adds a page without showing anything twice, and forgets the mark of the last one', () => {
  // Only the fields that `withPage` reads for this list are filled in, hence the cast.
  const of = (ids: string[], next?: string) =>
    ({ initiatives: ids.map((id) => ({ id })), nextInitiativesCursor: next }) as PellProactivitySnapshot
  const whole = withPage(of(['1', '2'], 'more'), of(['2', '3']), 'initiatives')
  expect(whole.initiatives.map(({ id }) => id)).toEqual(['1', '2', '3'])
  expect(whole).not.toHaveProperty('nextInitiativesCursor')
})
