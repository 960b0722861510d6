import { fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { InlineRenameInput } from './InlineRenameInput.tsx'

const onCommit = vi.fn(() => new Promise<void>(() => {}))
const onCancel = vi.fn()
beforeEach(() => vi.clearAllMocks())

it.each([
  ['Enter', 'Beta ', 1, 0],
  ['Escape', 'Beta', 0, 1],
  ['Enter', '  ', 0, 1],
  ['Enter', 'Alpha', 0, 1],
])('%s after %j renames %d times, also when the field is left then', (key, typed, renamed, cancelled) => {
  render(<InlineRenameInput name="Alpha" onCommit={onCommit} onCancel={onCancel} />)
  const field = screen.getByRole('textbox')
  fireEvent.change(field, { target: { value: typed } })
  fireEvent.keyDown(field, { key })
  fireEvent.blur(field)
  expect(onCommit).toHaveBeenCalledTimes(renamed)
  expect(onCancel).toHaveBeenCalledTimes(cancelled)
  if (renamed) expect(onCommit).toHaveBeenCalledWith('Beta')
})
