/*
 * Checks how the rename field ends: by a key, by losing the focus, or by being unmounted. What
 * matters is how often `onCommit` and `onEnd` are called, since one ending can set off several
 * events.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { InlineRenameInput } from './InlineRenameInput.tsx'

/**
 * Never settles, so the field stays in its saving state and `onEnd` cannot follow a commit. That
 * is why the first case expects 1 and 0.
 */
const onCommit = vi.fn(() => new Promise<boolean>(() => {}))
const onEnd = vi.fn()
// Forgets the calls but keeps the implementations, so the counts start at zero for each case.
beforeEach(() => vi.clearAllMocks())

// Key, typed text, commits, endings. 'Beta ' is committed once as 'Beta'; blanks and the unchanged
// 'Alpha' end without a commit, as Escape does.
it.each([
  ['Enter', 'Beta ', 1, 0],
  ['Escape', 'Beta', 0, 1],
  ['Enter', '  ', 0, 1],
  ['Enter', 'Alpha', 0, 1],
])('%s after %j renames %d times, also when the field is left then', (key, typed, renamed, cancelled) => {
  render(<InlineRenameInput name="Alpha" onCommit={onCommit} onEnd={onEnd} />)
  const field = screen.getByRole('textbox')
  fireEvent.change(field, { target: { value: typed } })
  fireEvent.keyDown(field, { key })
  // Comes after the key on purpose: a second ending here would raise one of the counts.
  fireEvent.blur(field)
  expect(onCommit).toHaveBeenCalledTimes(renamed)
  expect(onEnd).toHaveBeenCalledTimes(cancelled)
  if (renamed) expect(onCommit).toHaveBeenCalledWith('Beta')
})

it('keeps what was typed when it was refused, to be sent again', async () => {
  const refused = vi.fn().mockResolvedValueOnce(false).mockResolvedValueOnce(true)
  render(<InlineRenameInput name="Alpha" onCommit={refused} onEnd={onEnd} />)
  const field = screen.getByRole<HTMLInputElement>('textbox')
  fireEvent.change(field, { target: { value: 'Beta' } })
  await act(async () => fireEvent.keyDown(field, { key: 'Enter' }))
  expect([field.value, field.readOnly, onEnd.mock.calls.length]).toEqual(['Beta', false, 0])
  // Leaving the field sends the same name again, which works only if the refusal has made the
  // field ready to end once more.
  await act(async () => fireEvent.blur(field))
  expect([refused.mock.calls.length, onEnd.mock.calls.length]).toEqual([2, 1])
})

it('goes on with a name whose row went away, and puts it on the clipboard when it was refused', async () => {
  const copied = vi.fn(async () => {})
  vi.stubGlobal('navigator', { clipboard: { writeText: copied } })
  const refused = vi.fn(async () => false)
  const { unmount } = render(<InlineRenameInput name="Alpha" onCommit={refused} onEnd={onEnd} />)
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Beta' } })
  // Nothing was pressed and the field was not left: unmounting alone has to send the draft. By the
  // time of the refusal there is no field to keep it in, hence the clipboard.
  await act(async () => unmount())
  expect(refused).toHaveBeenCalledWith('Beta')
  expect(copied).toHaveBeenCalledWith('Beta')
  vi.unstubAllGlobals()
})
