/*
 * Checks sections of an open card by typing, tabbing and clicking as a person would. The function
 * show mounts one section with a small made-up card context, in which spies take the place of
 * storage and the text of the new step is real state. The tests then compare the recorded calls,
 * so their number and order count as much as their arguments.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { StrictMode, useState } from 'react'
import { expect, it, vi } from 'vitest'
import type { Card } from '../../../api/cards.ts'
import { loadTexts } from '../../../core/i18n.ts'
import { CardDetailContext, type CardDetail } from '../data/card-context.ts'
import { ChecklistSection } from './ChecklistSection.tsx'
import { CustomFieldsSection } from './CustomFieldsSection.tsx'
import { PriorityRow } from './PriorityRow.tsx'

// The tests find fields and buttons by their written names, so the texts have to be loaded before
// anything is drawn.
await loadTexts('cards')

/**
 * Without a parent, PropertyCell offers no way back to an inherited value; a test that needs one
 * passes its own parentTaskId.
 */
const CARD = { id: 'c', title: 'Checkout', parentTaskId: null, customFields: { note: 'kept' }, priority: 'low' }
const checklist = {
  add: vi.fn<(title: string) => void>(),
  rename: vi.fn<CardDetail['checklist']['rename']>(),
  setDone: vi.fn<CardDetail['checklist']['setDone']>(),
  remove: vi.fn<CardDetail['checklist']['remove']>(),
}

/** An open card of which only one part is drawn. */
function show(
  Section: () => React.ReactNode,
  card: Partial<Card> = {},
  save = vi.fn<CardDetail['save']>(async () => {}),
) {
  // A component and not a plain object, because the typed title needs state: a controlled input
  // whose value never changed would drop each typed letter.
  function Panel() {
    const [newTitle, setNewTitle] = useState('')
    // Holds just a part of CardDetail, which the cast hides from the type checker: a section that
    // reads another member gets undefined at run time.
    const detail = {
      card: { ...CARD, ...card },
      can: { edit: true },
      item: null,
      save,
      project: {
        projectId: 'p',
        scopeId: null,
        customFields: [{ id: 'note', key: 'note', name: 'Note', type: 'text', required: false }],
      },
      checklist: {
        ...checklist,
        items: [{ id: 's', title: 'First step', done: false, order: 0 }],
        newTitle,
        setNewTitle,
        // Takes no title, as in the context, and passes the current text to the spy so that the
        // calls show what was added. Emptying the text afterwards keeps the same step from being
        // added again when the line is left.
        add() {
          checklist.add(newTitle)
          setNewTitle('')
        },
      },
    } as unknown as CardDetail
    return (
      <CardDetailContext value={detail}>
        <Section />
      </CardDetailContext>
    )
  }
  // The spies are shared by all tests of the file, so the calls of the test before have to go
  // first.
  for (const spy of Object.values(checklist)) spy.mockClear()
  const { unmount } = render(
    <StrictMode>
      <Panel />
    </StrictMode>,
  )
  return { user: userEvent.setup(), unmount, save }
}

// StrictMode runs effects, their cleanup and the effects again on mount, so a handler for leaving
// that fired too early or twice would show up as an extra call.
it('adds a step with Enter, when its line is left, and when the panel closes: once each', async () => {
  const { user, unmount } = show(ChecklistSection)
  await user.type(screen.getByRole('textbox'), 'One{Enter}Two')
  await user.tab()
  await user.type(screen.getByRole('textbox'), 'Three')
  unmount()
  expect(checklist.add.mock.calls).toEqual([['One'], ['Two'], ['Three']])
})

it('adds a step by mouse and stays in the line', async () => {
  const { user } = show(ChecklistSection)
  const field = screen.getByRole('textbox')
  expect(screen.queryByRole('button', { name: 'Add this step' })).toBeNull()
  await user.type(field, 'One')
  await user.click(screen.getByRole('button', { name: 'Add this step' }))
  // Types without clicking the field again, which works only if the press on the button left the
  // focus there.
  await user.keyboard('Two{Enter}')
  expect([checklist.add.mock.calls, document.activeElement]).toEqual([[['One'], ['Two']], field])
})

it('renames a step, but never to nothing', async () => {
  const { user } = show(ChecklistSection)
  const edit = () => user.click(screen.getByRole('button', { name: 'First step' }))
  const field = () => screen.getByRole('textbox', { name: 'Name of the step' })
  await edit()
  await user.clear(field())
  await user.keyboard('{Enter}')
  // The field has to be still open after the refused Enter, and Escape then throws the new text
  // away.
  await user.type(field(), 'Changed{Escape}')
  expect(checklist.rename).not.toHaveBeenCalled()
  await edit()
  await user.type(field(), ' of all{Enter}')
  expect(checklist.rename.mock.calls).toEqual([['s', 'First step of all']])
})

it('keeps the text of a field that could not be saved', async () => {
  const refused = vi.fn<CardDetail['save']>(() => Promise.reject(new Error('offline')))
  const { user } = show(CustomFieldsSection, {}, refused)
  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Note' })
  await user.click(field)
  await user.tab()
  // Visiting the field without changing it must not save anything.
  expect(refused).not.toHaveBeenCalled()
  await user.type(field, ' and more')
  await user.tab()
  expect(refused.mock.calls).toEqual([[{ customFields: { note: 'kept and more' } }]])
  // The typed text has to outlast the rejected save and not fall back to 'kept'.
  await vi.waitFor(() => expect(field.value).toBe('kept and more'))
})

it('lets a subtask with a value of its own take the one of its parent again', async () => {
  // The reset is offered only with both a parent and an override of this very field.
  const own = { overrides: { priority: true }, customFieldOverrides: {} }
  const { user, save } = show(PriorityRow, { parentTaskId: 'parent', inheritanceState: own })
  await user.click(screen.getByRole('button', { name: /parent’s value/ }))
  expect(save.mock.calls).toEqual([[{ inheritanceReset: { fields: ['priority'] } }]])
})
