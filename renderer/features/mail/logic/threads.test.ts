/*
 * Checks how pages of threads are merged, which threads a filter lets through and in what order,
 * and how a list looks after an action.
 */
import { expect, test } from 'vitest'
import type { MailThread } from '../../../api/mail-records.ts'
import { afterAction } from './actions.ts'
import { visibleThreads, withFirstPage, withNextPage, type ListFilter, type LoadedThreads } from './threads.ts'

/**
 * Without an offset this is local time, as are the dates of the threads below, so "today" holds in
 * whatever time zone the tests run.
 */
const NOW = Date.parse('2026-06-15T12:00:00')
const thread = (id: string, more: Partial<MailThread> = {}) =>
  ({ id, subject: id, participants: [], messages: [], referenceProjects: [], unreadCount: 0, ...more }) as MailThread
/**
 * One thread for each letter: 'abc' stands for three threads with the ids a, b and c.
 */
const page = (ids: string, nextCursor: string | null = 'next'): LoadedThreads => ({
  items: ids.split('').map((id) => thread(id)),
  nextCursor,
  total: 9,
  search: '',
})
const idsOf = ({ items }: Pick<LoadedThreads, 'items'>) => items.map(({ id }) => id).join('')

// In the first case c is the last loaded thread that the new page also holds, so d, e and f stay
// below it. In the second, d is the last one: e and f stay, and a is gone.
test.each([
  ['new mail joins above, and what was loaded stays', 'abcdef', 'nabc', 'nabcdef'],
  ['what left the first page is gone', 'abcdef', 'bcd', 'bcdef'],
  ['another first page begins anew', 'abc', 'xyz', 'xyz'],
])('%s', (_, loaded, first, expected) => {
  // The two cursors differ to show which one survives: 'later' where a loaded tail is kept, 'next'
  // where the page replaces everything.
  const next = withFirstPage({ ...page(loaded), nextCursor: 'later' }, page(first))
  expect([idsOf(next), next.nextCursor]).toEqual([expected, expected === first ? 'next' : 'later'])
})

test('a whole list replaces what was loaded, and a page is never listed twice', () => {
  expect(idsOf(withFirstPage(page('abcdef'), page('ab', null)))).toBe('ab')
  expect(idsOf(withNextPage(page('abc'), page('cde')))).toBe('abcde')
})

const FILTER: ListFilter = {
  scope: 'all',
  projectId: 'p',
  searchText: '',
  appliedSearch: '',
  unreadOnly: false,
  attachmentsOnly: false,
}
const here = { primaryProject: { id: 'p', name: 'P' } }
const threads = [
  thread('Today', { lastMessageAt: '2026-06-15T08:00:00', unreadCount: 1 }),
  thread('Tomorrow', { lastMessageAt: '2026-06-16T08:00:00', ...here }),
  thread('Chloé', { lastMessageAt: '2026-06-15T07:00:00', ...here }),
  thread('Undated', { referenceProjects: [{ id: 'p' }], hasAttachments: true }),
]

// Chloé precedes Today because it is filed under the project and both fall on the same day.
// Tomorrow counts as recent, since its age is negative, and Undated as older.
test.each<[string, Partial<ListFilter>, string[]]>([
  ['by date, and what is filed here first', {}, ['Chloé', 'Today', 'Tomorrow', 'Undated']],
  ['what refers to the project too', { scope: 'linked' }, ['Chloé', 'Tomorrow', 'Undated']],
  ['what is filed nowhere', { scope: 'unclassified' }, ['Today', 'Undated']],
  ['without accents', { searchText: ' CHLOE ' }, ['Chloé']],
  ['what the cloud found', { searchText: 'Chloé', appliedSearch: 'chloe' }, ['Chloé', 'Today', 'Tomorrow', 'Undated']],
  ['unread', { unreadOnly: true }, ['Today']],
  ['with files', { attachmentsOnly: true }, ['Undated']],
])('lists %s', (_, filter, expected) => {
  expect(visibleThreads(threads, { ...FILTER, ...filter }, NOW).map(({ id }) => id)).toEqual(expected)
})

test('an action shows before the cloud has answered', () => {
  const ids = new Set(['a'])
  // The thread has no messages and a count of 0, so the 1 comes from the lower bound alone.
  const [unread] = afterAction([thread('a')], 'markUnread', ids)
  expect(unread!.unreadCount).toBe(1)
  expect(afterAction([thread('a'), thread('b')], 'archive', ids).map(({ id }) => id)).toEqual(['b'])
})
