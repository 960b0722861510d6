/*
 * Checks the CSV export on one card at a time: each case changes a few fields of a plain card,
 * sends it through cardsToCsv and looks at the single data row. The file name that exportName
 * builds is tested apart from that.
 */
import { expect, test } from 'vitest'
import type { Card } from '../../../api/cards.ts'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import type { ProjectMember } from '../../../api/projects.ts'
import type { Translate } from '../../../core/i18n.ts'
import { cardsToCsv, exportName } from './csv.ts'

/**
 * Gives back the key, so expected rows hold keys such as common.no instead of translated words.
 */
const t: Translate = (key) => key
const card = (more: Partial<Card>) =>
  ({
    id: 'c',
    title: 'T',
    description: '',
    priority: null,
    assignees: [],
    checklist: [],
    archived: false,
    commentCount: 2,
    attachmentCount: 0,
    createdAt: '2026-01-02T10:00:00Z',
    updatedAt: '2026-01-03T10:00:00Z',
    ...more,
  }) as Card
/**
 * Index 1 skips the header. Splitting at line feeds works as long as no cell of the card holds
 * one.
 */
const rowOf = (more: Partial<Card>) =>
  cardsToCsv(
    {
      cards: [card(more)],
      members: [{ userId: 'ada', name: 'Ada', email: 'ada@acme.test' } as ProjectMember],
      columns: [{ id: 'todo', name: 'To do, soon' } as ScopeColumn],
      scopeTasks: [{ id: 's', taskId: 'c', columnId: 'todo', order: 0 }],
    },
    t,
  ).split('\n')[1]

test('a card is one row of the table', () => {
  const checklist = [true, false].map((done, order) => ({ id: `${order}`, title: '', done, order }))
  const assignees = [
    { userId: 'ada', name: 'Renamed since', email: '', isAgent: false, order: 0 },
    { userId: 'gone', name: '', email: 'gone@acme.test', isAgent: false, order: 1 },
  ]
  // The member list beats the name stored on the card, so "Renamed since" comes out as Ada;
  // somebody who is no member and has no name is shown by email.
  expect(rowOf({ title: 'Say "hello"', priority: 'high', dueDate: '2026-02-01', checklist, assignees })).toBe(
    '"Say ""hello""","","To do, soon",high,,2026-02-01,"Ada, gone@acme.test",1/2,2,0,common.no,2026-01-02,2026-01-03',
  )
  expect(rowOf({})).toContain(',"",0/0,')
})

test.each(['=HYPERLINK("https://evil.test")', '+1', '-1', '@SUM(A1)', '\t=1'])(
  'a spreadsheet takes %j for text',
  (title) => expect(rowOf({ title })).toMatch(/^"'/),
)

test('the name of an export suits every file system', () =>
  expect(exportName('Été: a/b_c-1', 'csv')).toMatch(/^-t---a-b_c-1-\d{4}-\d\d-\d\d\.csv$/))
