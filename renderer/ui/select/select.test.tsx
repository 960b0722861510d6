/*
 * Checks the select from its parts up to the whole: searching and grouping options, placing the
 * dropdown, finding an item by typed letters, then choosing in a rendered field. One set of
 * options serves the search and field tests, so a changed entry can shift the results of both. The
 * field tests keep the chosen value in a small stateful wrapper and read a shared mock to see what
 * was reported.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { findTyped, typeLetter } from './keyboard.ts'
import { filterOptions, toSections, type SelectOption } from './options.ts'
import { estimateHeight, placeDropdown } from './placement.ts'
import { SelectField } from './SelectField.tsx'

const options: SelectOption[] = [
  { value: 'todo', label: 'To do' },
  { value: 'codex', label: 'Codex', group: 'agents', groupLabel: 'Agents', description: 'Writes code' },
  { value: 'done', label: 'Done' },
  { value: 'claude', label: 'Claude', group: 'agents', badge: 'new' },
  { value: 'gone', label: 'Gone', disabled: true },
]

it('finds options by everything that they say, and keeps groups together', () => {
  const found = (search: string) => filterOptions(options, search).map(({ value }) => value)
  // Case and the blanks around a search don't count. Searching for agents finds Codex alone,
  // because Claude has only the group key and no group label.
  expect([found(' CODE '), found('agents'), found('new'), found('nothing')]).toEqual([
    ['codex'],
    ['codex'],
    ['claude'],
    [],
  ])
  expect(toSections(options).map(({ key, options: inside }) => [key, inside.length])).toEqual([
    [undefined, 3],
    ['agents', 2],
  ])
})

describe('the place of a dropdown', () => {
  afterEach(() => void vi.unstubAllGlobals())
  const at = (top: number, left = 100, width = 150) =>
    ({ top, bottom: top + 36, left, right: left + width, width, height: 36 }) as DOMRect
  const list = { count: 8, searchable: false, maxHeight: 280, minWidth: 0 }

  it('is below, or above where there is more room, and never beyond the window', () => {
    vi.stubGlobal('innerHeight', 800)
    vi.stubGlobal('innerWidth', 600)
    expect(placeDropdown(at(100), list)).toMatchObject({ top: 140, maxHeight: 280, width: 150 })
    // 52 px are left below (800 - 736 - 12) and 688 above, so it opens upwards, with its bottom at
    // 800 - 700 + 4 = 104.
    expect(placeDropdown(at(700), list)).toMatchObject({ top: undefined, bottom: 104, maxHeight: 280 })
    expect(placeDropdown(at(100, 440), { ...list, minWidth: 240 })).toMatchObject({ width: 240, left: 352 })
    vi.stubGlobal('innerHeight', 120)
    // Only 32 px are left below and 28 above; the floor of 96 wins over both.
    expect(placeDropdown(at(40), list).maxHeight).toBe(96)
  })

  it('is chosen by an estimate of the height', () => {
    // Two rows come to 98, which the lower bound lifts to 120; ten with a search box come to 512,
    // cut to 280.
    expect(estimateHeight({ ...list, count: 2 })).toBe(120)
    expect(estimateHeight({ ...list, count: 10, searchable: true })).toBe(280)
  })
})

it('finds by letters typed within a moment, from the focused item on', () => {
  const items = ['Finland', 'France', 'Fiji'].map((label) => {
    const item = document.createElement('button')
    item.dataset['selectItem'] = label
    return item
  })
  const first = typeLetter({ text: '', at: 0 }, 'F', 1_000)
  expect(findTyped(items, items[0]!, first.text)).toBe(items[1])
  // After 600 ms the letters still join into Fi, and after 700 ms a new text begins. Both calls
  // start from the same first state, which must stay unchanged.
  expect(findTyped(items, items[1]!, typeLetter(first, 'i', 1_600).text)).toBe(items[2])
  expect(typeLetter(first, 'i', 1_700).text).toBe('i')
})

describe('SelectField', () => {
  const onChange = vi.fn()
  function Field({ disabled = false, searchable = false }) {
    const [value, setValue] = useState('todo')
    const choose = (next: string) => {
      onChange(next)
      setValue(next)
    }
    return (
      <SelectField
        label="Status"
        value={value}
        options={options}
        onChange={choose}
        disabled={disabled}
        searchable={searchable}
      />
    )
  }
  const trigger = () => screen.getByRole('button', { name: /^Status/ })

  it('chooses once, gives the focus back and goes when it has faded', async () => {
    onChange.mockClear()
    const user = userEvent.setup()
    render(<Field />)
    await user.click(trigger())
    await vi.waitFor(() => expect(document.activeElement?.getAttribute('role')).toBe('option'))
    // The arrow goes from To do straight to Done: Codex stands between them in the list, but
    // belongs to the section of its group.
    await user.keyboard('{ArrowDown}{Enter}')
    expect(onChange.mock.calls).toEqual([['done']])
    expect(document.activeElement).toBe(trigger())
    // The dialog stays in the page while it fades, but inert, so that nothing in it can be
    // reached.
    expect(screen.getByRole('dialog', { hidden: true }).hasAttribute('inert')).toBe(true)
    await vi.waitFor(() => expect(screen.queryByRole('dialog', { hidden: true })).toBeNull())
  })

  it('shows what a search finds in a folded group, and goes at once when it is disabled', async () => {
    onChange.mockClear()
    const user = userEvent.setup()
    const { rerender } = render(<Field searchable />)
    await user.click(trigger())
    const search = await screen.findByRole('searchbox')
    await vi.waitFor(() => expect(document.activeElement).toBe(search))
    await user.keyboard('nobody{Enter}')
    expect(onChange).not.toHaveBeenCalled()
    await user.clear(search)
    // Going up from the search box leads to the last item, here the heading of the folded group.
    await user.keyboard('{ArrowUp}')
    expect(document.activeElement?.textContent).toMatch(/^Agents/)
    await user.click(search)
    await user.keyboard('writes{Enter}')
    expect(onChange.mock.calls).toEqual([['codex']])
    fireEvent.click(trigger())
    // Checked without waiting: disabling skips the fade that a choice goes through.
    act(() => rerender(<Field disabled />))
    expect(screen.queryByRole('dialog', { hidden: true })).toBeNull()
  })
})
