/*
 * Checks the small functions behind the panels of a project's settings: column limits, insights,
 * automation rules, the paged archive and custom field values. They are called directly, without
 * rendering, with a few columns and members shared between the cases and cast from partial
 * objects. The texts have to be loaded before the cases run, because the described rules are
 * compared word for word.
 */
import { expect, it } from 'vitest'
import type { Card } from '../../api/cards.ts'
import type { ScopeColumn } from '../../api/project-columns.ts'
import type { ProjectAutomation } from '../../api/project-settings.ts'
import type { ProjectMember } from '../../api/projects.ts'
import { loadTexts, text } from '../../core/i18n.ts'
import { matching, nextPage, without, withPage } from './archive/listed.ts'
import { customFieldValueText, hasCustomFieldValue } from './archive/values.ts'
import { describeAutomationRule } from './automations/describe.ts'
import { FIRST_DRAFT, ruleOf, settled } from './automations/draft.ts'
import { firstLimit, readLimit, roomOf } from './columns/limit.ts'
import { withInsight } from './knowledge/knowledge.ts'

await loadTexts('project-settings')

const columns = [
  { id: 'todo', name: 'To do' },
  { id: 'review', name: 'Review' },
] as ScopeColumn[]
const members = [{ userId: 'ada', name: '', email: 'ada@acme.test' }] as ProjectMember[]

// Empty means no limit and gives null, while what can't be read gives undefined; numbers are
// rounded and held between 1 and 999.
it.each([
  ['', null],
  ['0', 1],
  ['1500', 999],
  ['4.6', 5],
  ['many', undefined],
])('reads %s as a limit of %s', (typed, limit) => expect(readLimit(typed, 'en')).toBe(limit))

it('tells how full a column is', () => {
  expect([firstLimit(1), firstLimit(4)]).toEqual([3, 5])
  // Six cards in room for four: nothing is left rather than -2, and the fill stops at 100 rather
  // than 150.
  expect(roomOf(6, 4)).toEqual({ isFull: true, left: 0, fill: 100 })
  expect(roomOf(1, 4)).toEqual({ isFull: false, left: 3, fill: 25 })
})

it('changes one insight and leaves the others as they are, with who wrote them', () => {
  const wizard = { key: 'scope', insight: 'Shop', source: 'wizard-refinement' }
  const known = [wizard, { ...wizard, key: 'team' }]
  const two = { key: 'team', insight: 'Two', source: 'manual' }
  // The last argument is the text being replaced. Where it still stands, the insight changes in
  // its place; where it doesn't, the new one is appended and the other text survives.
  expect(withInsight(known, 'team', 'Two', 'Shop')).toEqual([wizard, two])
  expect(withInsight(known, 'team', 'Two', 'Rewritten since')).toEqual([...known, two])
  expect(withInsight(known, 'risks', 'Rain').slice(0, 2)).toEqual(known)
  // Several about one subject.
  const three = { ...two, insight: 'Three' }
  expect(withInsight([two, three], 'team', 'Four', 'Three')).toEqual([two, { ...two, insight: 'Four' }])
  expect(withInsight([two, three], 'team', 'Three')).toEqual([two, three])
})

it('never sends a rule with a column or a person that is gone', () => {
  const stale = { ...FIRST_DRAFT, toColumnId: 'gone', columnId: 'gone', userId: 'gone' }
  const known = settled(stale, { columns, members })
  // The gone column gives way to the first known one in the action, and drops out of the
  // condition.
  expect(ruleOf(' Tidy ', known)).toMatchObject({ name: 'Tidy', condition: {}, action: { columnId: 'todo' } })
  expect(ruleOf('Tidy', { ...known, action: 'assign_user' })?.action).toEqual({ type: 'assign_user', userId: 'ada' })
  // With no column to move to there is no rule at all.
  expect(ruleOf('Tidy', settled(stale, { columns: [], members }))).toBeNull()
  expect(ruleOf(' ', known)).toBeNull()
})

it.each([
  [
    { trigger: 'task_moved', condition: { targetColumnId: 'review' }, action: { type: 'archive_card' } },
    'A card is moved (to “Review”) -> archive it',
  ],
  [
    { trigger: 'due_date_reached', condition: {}, action: { type: 'move_card', targetColumnId: 'other' } },
    'A due date is reached -> move it to “?”',
  ],
  [
    { trigger: 'task_created', condition: {}, action: { type: 'assign_user', userId: 'ada' } },
    'A card is created -> assign it to ada@acme.test',
  ],
  [{ trigger: 'later', condition: {}, action: { type: 'sing' } }, 'later -> {"type":"sing"}'],
])('describes a rule, also one of an older or newer program', (rule, words) => {
  expect(describeAutomationRule(rule as unknown as ProjectAutomation, { columns, members }, text)).toBe(words)
})

it('loads on where the list ends, and finds in it what the cloud has not answered yet', () => {
  const card = (at: number) =>
    ({
      id: `${at}`,
      title: `Card ${at}`,
      description: '',
      assignees: [],
      labelIds: at % 2 ? ['l'] : [],
    }) as unknown as Card
  const page = (from: number) => Array.from({ length: 50 }, (_, at) => card(from + at))
  let listed = withPage({ cards: [], total: 0 }, page(0), 120)
  for (const gone of ['1', '2', '3', '4', '5', '5']) listed = without(listed, gone)
  // The second 5 removes nothing, so 50 and 120 both fall by five. With 45 cards the first page of
  // fifty isn't full, and page 1 is asked for again.
  expect([listed.cards.length, listed.total, nextPage(listed)]).toEqual([45, 115, 1])
  // The first page reaches further now.
  listed = withPage(listed, [card(0), ...page(6)], 115)
  // Cards 50 to 55 are new and the others are known: 45 + 6 = 51.
  expect([listed.cards.length, nextPage(listed)]).toEqual([51, 2])
  expect(matching(page(0), [{ id: 'l', name: 'Odd', color: '#000000' }], ' oDD ')).toHaveLength(25)
})

it('writes the value of an own field, whatever it is', () => {
  // The first four count as empty; 0 and false are values.
  const values = ['', ' ', [], null, 0, false, ['a', 2], { days: 1 }]
  expect(values.filter(hasCustomFieldValue).map(customFieldValueText)).toEqual(['0', 'false', 'a, 2', '{"days":1}'])
})
