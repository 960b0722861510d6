/*
 * Plays a user's keys and clicks against parts of the layout and checks what is left on the
 * screen, where the focus stands and which callbacks ran. The queries go by role and label, so
 * they also check what assistive technology is told. Small components inside the tests hold the
 * state that a screen would hold, such as the value of a search.
 */
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { text } from '../../core/i18n.ts'
import { Fold } from './Fold.tsx'
import { PaneFailed, PaneLoading } from './PaneState.tsx'
import { RetryCallout } from './RetryCallout.tsx'
import { SearchField } from './SearchField.tsx'
import { Tabs } from './Tabs.tsx'

it('keeps what was typed into a fold, and draws nothing inside before it is opened', async () => {
  const user = userEvent.setup()
  render(
    <Fold title="Notes">
      <input aria-label="note" />
    </Fold>,
  )
  expect(screen.queryByLabelText('note')).toBeNull()
  const fold = screen.getByRole('button', { name: 'Notes' })
  await user.click(fold)
  await user.type(screen.getByRole('textbox'), 'half a sentence')
  await user.click(fold)
  // The query by role skips what is hidden from assistive technology, so this holds although the
  // field is still mounted. It has to be: the input has no state in React, and its words would go
  // with its element.
  expect(screen.queryByRole('textbox')).toBeNull()
  await user.click(fold)
  expect(screen.getByRole<HTMLInputElement>('textbox').value).toBe('half a sentence')
})

it('empties a search with Escape, and only then lets the key through', async () => {
  const user = userEvent.setup()
  const escapes: boolean[] = []
  function Search() {
    const [value, setValue] = useState('')
    return <SearchField label="Search cards" value={value} onChange={setValue} />
  }
  render(<Search />)
  // React's own handlers sit on the root below the document and run first, so `defaultPrevented`
  // tells here whether the field used the key. The first Escape empties "voucher" and gives true;
  // the second finds an empty field and gives false.
  const listen = (event: KeyboardEvent) => {
    if (event.key === 'Escape') escapes.push(event.defaultPrevented)
  }
  document.addEventListener('keydown', listen)
  const field = screen.getByRole<HTMLInputElement>('searchbox')
  await user.type(field, 'voucher{Escape}')
  expect(field.value).toBe('')
  await user.keyboard('{Escape}')
  document.removeEventListener('keydown', listen)
  expect(escapes).toEqual([true, false])
})

it('has one tab stop for all tabs, also when the current one is not among them', async () => {
  const user = userEvent.setup()
  const chosen: string[] = []
  const tabs = [
    { id: 'main', label: 'Main' },
    { id: 'flow', label: 'Flow' },
  ]
  render(<Tabs label="Step" tabs={tabs} current="gone" onChange={(id) => chosen.push(id)} />)
  await user.tab()
  expect(document.activeElement).toBe(screen.getByRole('tab', { name: 'Main' }))
  // From "Main", the arrow to the left wraps round to "Flow", and Home goes back. `current` stays
  // "gone" throughout, so moving must not depend on it.
  await user.keyboard('{ArrowLeft}{Home}')
  expect(chosen).toEqual(['flow', 'main'])
  // A second tab stop in the list would catch this key; with only one, the focus leaves for the
  // body.
  await user.tab()
  expect(document.activeElement).toBe(document.body)
})

it('leaves the keyboard in a pane that is loaded again', async () => {
  const user = userEvent.setup()
  function Pane() {
    const [isLoading, setLoading] = useState(false)
    return <main>{isLoading ? <PaneLoading /> : <PaneFailed onRetry={() => setLoading(true)} />}</main>
  }
  render(<Pane />)
  await user.tab()
  await user.keyboard('{Enter}')
  await waitFor(() => expect(document.activeElement).toBe(screen.getByRole('main')))
})

it('offers to read again what failed, but not what one has no right to see', async () => {
  // Both components get nothing but these words, so the wording alone decides whether the button
  // is drawn.
  const words = text('api.error.forbidden')
  const { rerender } = render(<PaneFailed description="The line is down." onRetry={() => {}} />)
  expect(screen.getByRole('button')).toBeDefined()
  rerender(<PaneFailed description={words} onRetry={() => {}} />)
  expect(screen.queryByRole('button')).toBeNull()
  rerender(<RetryCallout onRetry={() => {}}>{words}</RetryCallout>)
  expect(screen.queryByRole('button')).toBeNull()
  // Words that were refused may be stored once the right is back.
  rerender(
    <RetryCallout isSave onRetry={() => {}}>
      {words}
    </RetryCallout>,
  )
  expect(screen.getByRole('button')).toBeDefined()
})
