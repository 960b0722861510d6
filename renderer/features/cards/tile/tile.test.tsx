/*
 * Checks the tile through the rendered page: what it tells, how steps are ticked, how it opens,
 * and how its menu saves. `show` renders `CARD` with overrides and returns the surroundings, whose
 * mocked functions the tests then inspect. Both failed and unfinished saves are acted out with
 * mocks.
 */
import { render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import type { Card } from '../../../api/cards.ts'
import CardTile from './CardTile.tsx'
import type { CardSurroundings } from './surroundings.ts'

/**
 * The title doubles as the id, so titles within one checklist must differ.
 */
const step = (title: string, order: number, done = false) => ({ id: title, title, order, done })
const person = (userId: string, name: string) => ({
  userId,
  name,
  email: `${userId}@acme.test`,
  isAgent: false,
  order: 0,
})
/**
 * Holds the awkward cases on purpose of the first test: a label id the board doesn't know, a
 * person without a name, steps out of order, and one field that is 0 beside one that is empty.
 */
const CARD = {
  id: 'c1',
  projectId: 'p1',
  title: 'Shorten the checkout',
  description: '## Why\n| One | **visitor** |\n| --- | :-: |\n| in | three |\n- leaves.',
  status: 'open',
  priority: 'high',
  startDate: null,
  dueDate: '2027-03-05T10:00:00Z',
  labelIds: ['gone', 'l1'],
  assignees: [person('ada', ''), person('marc', 'Marc')],
  checklist: [step('Third', 2), step('First', 0, true), step('Fourth', 3), step('Second', 1)],
  customFields: { effort: 0, area: '' },
  subtaskCount: 0,
  subtaskDoneCount: 0,
  commentCount: 2,
  attachmentCount: 0,
  dependencyState: { isBlocked: true, blockers: [] },
  cardAttentionState: 'none',
  pendingApprovalCount: 2,
  latestAttentionSummary: null,
  activeMissionStatus: null,
} as unknown as Card

/**
 * `more` comes last, so a test can replace `updateCard` or add members; no right to archive,
 * duplicate or delete is given by default.
 */
function show(card: Partial<Card> = {}, more: Partial<CardSurroundings> = {}) {
  const around: CardSurroundings = {
    orgSlug: 'acme',
    wsSlug: 'studio',
    route: '/o/acme/w/studio/projects/p1',
    members: [],
    labels: [{ id: 'l1', name: 'Design', color: '#3b82f6' }],
    customFields: ['effort', 'area'].map((id) => ({ id, key: id, name: id, type: 'text', required: false })),
    today: '2027-03-06',
    openCard: vi.fn<CardSurroundings['openCard']>(),
    updateCard: vi.fn<NonNullable<CardSurroundings['updateCard']>>(async () => {}),
    ...more,
  }
  render(<CardTile card={{ ...CARD, ...card }} around={around} isOpen={false} hasTools={false} />)
  return { around, user: userEvent.setup() }
}

it('tells what matters of a card', () => {
  show()
  const face = screen.getByRole('button', { name: /Shorten/ })
  // `textContent` joins the parts without spaces, so "effort: 02 approvals" is the field value 0
  // followed by 2 approvals. The heading is gone from the description, the table has become words,
  // and neither the unknown label nor the empty field appears.
  expect(face.textContent).toBe(
    'Shorten the checkoutOne visitor in three leaves.Designeffort: 02 approvals to giveHighOverdue since Mar 5',
  )
  // Sorted by `order`, not as listed in the fixture; four steps less the three shown leave one
  // more.
  expect(screen.getAllByRole('listitem').map(({ textContent }) => textContent)).toEqual([
    'First',
    'Second',
    'Third',
    '1 more',
  ])
  // One of four steps done, two comments, and the first of two assignees, whose empty name falls
  // back to `ada`.
  for (const text of ['1/4', '2', 'ada +1']) expect(screen.getByText(text)).toBeTruthy()
})

it('ticks a step off without opening the card, and takes that back when it is not saved', async () => {
  // Only the first call is rejected; the later behaviour is set further down.
  const updateCard = vi.fn<NonNullable<CardSurroundings['updateCard']>>().mockRejectedValueOnce(new Error('refused'))
  const { around, user } = show({}, { updateCard })
  const box = () => screen.getByRole('checkbox', { name: 'Second' }).getAttribute('aria-checked')
  const press = user.click(screen.getByRole('checkbox', { name: 'Second' }))
  await waitFor(() => expect(updateCard).toHaveBeenCalled())
  // The second argument holds the changes. The full list is sent, in order and numbered from 0.
  const { checklist } = updateCard.mock.calls[0]![1]
  expect(checklist!.map(({ title, done, order }) => [title, done, order])).toEqual([
    ['First', true, 0],
    ['Second', true, 1],
    ['Third', false, 2],
    ['Fourth', false, 3],
  ])
  await press
  await waitFor(() => expect(box()).toBe('false'))
  // This promise never settles, so the tick expected below can only be the optimistic one.
  updateCard.mockReturnValue(new Promise(() => {}))
  screen.getByRole('checkbox', { name: 'Second' }).focus()
  await user.keyboard(' ')
  expect(box()).toBe('true')
  expect(around.openCard).not.toHaveBeenCalled()
})

it('opens by click and by key, and its menu by the other button', async () => {
  const { around, user } = show()
  // The comment count lies in the footer, outside the element with the button role, and a press
  // there opens the card too.
  await user.click(screen.getByText('2'))
  screen.getByRole('button', { name: /Shorten/ }).focus()
  // Enter and then a space, which together with the click makes three openings.
  await user.keyboard('{Enter} ')
  expect(around.openCard).toHaveBeenCalledTimes(3)
  // The label is deep inside the tile, so the event has to bubble up to the tile's own handler.
  await user.pointer({ keys: '[MouseRight]', target: screen.getByText('Design') })
  const menu = within(screen.getByRole('menu'))
  // Nobody can archive or delete here.
  expect(menu.getAllByRole('menuitem').map(({ textContent }) => textContent.slice(0, 8))).toEqual([
    'Open car',
    'Assignee',
    'DatesMar',
    'Labels',
  ])
  // The card is already `high`, so this press must not save; the one on None must.
  await user.click(menu.getByRole('menuitemradio', { name: 'High' }))
  expect(around.updateCard).not.toHaveBeenCalled()
  await user.click(menu.getByRole('menuitemradio', { name: 'None' }))
  expect(around.updateCard).toHaveBeenCalledWith('c1', { priority: null })
})

it('assigns two people one right after the other from its menu', async () => {
  // Set anew by each call of `updateCard`, so it settles the latest save that was started.
  let store = () => {}
  const updateCard = vi.fn<NonNullable<CardSurroundings['updateCard']>>(() => new Promise((done) => (store = done)))
  const members = [person('ada', 'Ada'), person('marc', 'Marc')] as never
  const { user } = show({ assignees: [] }, { updateCard, members })
  await user.pointer({ keys: '[MouseRight]', target: screen.getByText('Design') })
  await user.click(screen.getByRole('menuitem', { name: /Assignee/ }))
  await user.click(await screen.findByRole('option', { name: /Ada/ }))
  // Picked while the first save is still open. The card's own `assignees` stay empty throughout,
  // so the second list can contain `ada` only if it was built on the optimistic ids.
  await user.click(screen.getByRole('option', { name: /Marc/ }))
  store()
  await waitFor(() => expect(updateCard).toHaveBeenCalledTimes(2))
  expect(updateCard.mock.calls.map(([, changes]) => changes)).toEqual([
    { assigneeIds: ['ada'] },
    { assigneeIds: ['ada', 'marc'] },
  ])
})
