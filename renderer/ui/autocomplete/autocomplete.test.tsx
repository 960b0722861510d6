/*
 * Types into both fields against a fake cloud and compares the requests in `sent` with the grey
 * words in the page. The clock is faked too, so the tests decide when a pause in typing has
 * passed.
 */
import { act, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { answer, fakeCloud, jsonOf, sent } from '../../../tests/support/api-calls.ts'
import { AutocompleteInput } from './AutocompleteInput.tsx'
import { AutocompleteTextarea } from './AutocompleteTextarea.tsx'

fakeCloud()
// `shouldAdvanceTime` lets the fake clock run along with the real one, so that waiting code
// doesn't stand still between the jumps.
beforeEach(() => void vi.useFakeTimers({ shouldAdvanceTime: true }))
afterEach(() => void vi.useRealTimers())

/**
 * 185 characters, more than either field shows, so the words shown differ from the words taken.
 */
const LONG = ` and ${'so on '.repeat(30)}`
const setup = (Field: typeof AutocompleteInput | typeof AutocompleteTextarea) => {
  // The fields don't hold their value themselves; without a parent that stores it, typing would
  // leave them empty.
  function Form() {
    const [value, setValue] = useState('')
    return (
      <Field
        aria-label="Title"
        value={value}
        onChange={setValue}
        autocomplete={{ projectId: 'p', fieldName: 'card.title' }}
      />
    )
  }
  const { container } = render(<Form />)
  // In the single line the last child is the suggestion alone. In the text area it is the inner
  // block, which also holds the typed words, hence `toContain` there.
  const ghost = () => container.querySelector('.quillon-ghost')?.lastChild?.textContent
  return {
    field: screen.getByRole<HTMLInputElement>('textbox'),
    ghost,
    user: userEvent.setup({ advanceTimers: vi.advanceTimersByTime }),
  }
}
const pause = () => act(() => vi.advanceTimersByTimeAsync(400))

it('asks once for each pause in typing, and takes the whole suggestion with Tab', async () => {
  const { field, ghost, user } = setup(AutocompleteInput)
  answer({ body: { suggestion: LONG } })
  await user.type(field, 'Ab')
  await pause()
  // Two letters are too few to ask for; with four the request goes out.
  expect(sent).toHaveLength(0)
  await user.type(field, 'cd')
  await pause()
  expect(sent.map((request) => jsonOf(request))).toEqual([
    { projectId: 'p', fieldName: 'card.title', currentValue: 'Abcd' },
  ])
  expect(ghost()).toBe(`${LONG.slice(0, 60)}…`)
  await user.tab()
  // The first Tab is used up by the suggestion: the focus stays, and all of the text arrives, not
  // just the 60 characters shown.
  expect([field.value, document.activeElement]).toEqual([`Abcd${LONG}`, field])
  // Nothing is offered for the longer text yet: Tab goes on.
  expect(ghost()).toBeUndefined()
  await user.tab()
  expect(document.activeElement).not.toBe(field)
})

it('offers nothing away from the end of a longer text, nor after Escape', async () => {
  const { field, ghost, user } = setup(AutocompleteTextarea)
  answer({ body: { suggestion: ' and on' } })
  await user.type(field, 'Some words')
  await pause()
  expect(ghost()).toContain(' and on')
  await user.keyboard('{ArrowLeft}')
  expect(ghost()).toBeUndefined()
  // Moving the caret only hides the suggestion. Back at the end it returns without a new request,
  // as the count below confirms.
  await user.keyboard('{ArrowRight}')
  expect(ghost()).toContain(' and on')
  await user.keyboard('{Escape}')
  await pause()
  // After Escape a further pause neither brings the words back nor asks again.
  expect([ghost(), sent.length]).toEqual([undefined, 1])
})
