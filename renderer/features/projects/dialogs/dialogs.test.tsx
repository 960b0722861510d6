/*
 * Tests two dialogs through what a person sees: the view form with its proposed name, repeated
 * submission and late failure, and the column deletion with cards that aren't placed yet. Buttons
 * and fields are found by their translated labels, so the texts must be loaded first. The view
 * tests share one mock for onCreate, which decides how each creation ends.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { loadTexts, text } from '../../../core/i18n.ts'
import { ProjectSlices, type ProjectData, type ScopeData } from '../page-context.ts'
import { ColumnDeletion } from './ColumnDeletion.tsx'
import { CreateViewModal } from './CreateViewModal.tsx'

await loadTexts('projects')

const onCreate = vi.fn<(view: object) => Promise<unknown>>()
/**
 * Rendering and rerendering go through the same element, so closing and reopening keeps one
 * mounted dialog.
 */
const show = (isOpen = true) => (
  <CreateViewModal draftName="test" isOpen={isOpen} onClose={() => {}} onCreate={onCreate} />
)
const field = () => screen.getByRole<HTMLInputElement>('textbox', { name: text('common.name') })
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
// The view tests use the same draft name, so both storage and mock start afresh for each.
beforeEach(() => {
  onCreate.mockReset()
  sessionStorage.clear()
})

test('a view is called as its kind until somebody writes a name', () => {
  render(show())
  press(text('view.typeCalendar'))
  expect(field().value).toBe(text('view.typeCalendar'))
  fireEvent.change(field(), { target: { value: ' Mine ' } })
  press(text('view.typeStats'))
  // A promise that never settles keeps the first submission busy, so the second submit must be
  // ignored: one call is expected, not two.
  onCreate.mockReturnValue(new Promise(() => {}))
  fireEvent.submit(field().form!)
  fireEvent.submit(field().form!)
  expect(onCreate.mock.calls).toEqual([[{ name: 'Mine', type: 'stats' }]])
})

test('what comes back after the dialog was closed does not touch the next one', async () => {
  // The executor runs at once and puts the real reject function in fail, so the test can let the
  // request fail after the dialog was closed and opened again.
  let fail = (_error: Error) => {}
  onCreate.mockReturnValue(new Promise((_done, refuse) => (fail = refuse)))
  const { rerender } = render(show())
  fireEvent.submit(field().form!)
  rerender(show(false))
  rerender(show())
  await act(async () => fail(new Error('late')))
  expect(screen.queryByRole('alert')).toBeNull()

  // Shows that the missing alert above isn't due to errors being swallowed altogether: a failure
  // of the current submission does appear.
  onCreate.mockRejectedValue(new Error('500'))
  await act(async () => fireEvent.submit(field().form!))
  expect(screen.getByRole('alert').textContent).toBe(text('common.error'))
})

test('a status is not deleted as empty while its cards are still on their way', () => {
  const columns = ['todo', 'done'].map((id, order) => ({
    id,
    name: id,
    order,
    projectId: 'p',
    scopeId: 's',
    color: null,
  }))
  // The card is in scopeTasks but not in placedCards. The radio for the other column appears only
  // if the count comes from scopeTasks, which isPartial calls for.
  const scopeTasks = [{ id: 't', taskId: 'late', columnId: 'todo', order: 0 }]
  render(
    <ProjectSlices.data value={{ isPartial: true, progressStatuses: [] } as Partial<ProjectData> as ProjectData}>
      <ProjectSlices.scope value={{ columns, scopeTasks, placedCards: [] } as Partial<ScopeData> as ScopeData}>
        <ColumnDeletion column={columns[0]!} onConfirm={() => {}} onCancel={() => {}} />
      </ProjectSlices.scope>
    </ProjectSlices.data>,
  )
  expect(screen.getByRole('radio', { name: /done/ })).toBeDefined()
})
