/*
 * Checks the small card controls through what they render and report: the overflow counts, the
 * label search with its keys, and the arrow keys of the priorities. The keyboard tests are
 * sequences, in which each step starts from the place that the one before it left.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import type { CardPriority } from '../../api/cards.ts'
import { AvatarStack } from '../people/AvatarStack.tsx'
import { LabelDots } from './LabelDots.tsx'
import { LabelPickerMenu } from './LabelPickerMenu.tsx'
import { PriorityPicker } from './PriorityPicker.tsx'

/**
 * The id is the name, so the recorded calls read as names. Five labels are one more than the dots
 * show by default.
 */
const labels = ['Design', 'Content', 'Bug', 'Research', 'Legal'].map((name) => ({ id: name, name, color: '#123456' }))

it('counts what a stack has no room for', () => {
  const people = (count: number) =>
    Array.from({ length: count }, (_, at) => ({ userId: `${at}`, name: 'A', email: 'a@b.test', isAgent: false }))
  const textOf = (element: React.ReactNode) => render(<div>{element}</div>).container.textContent
  // Five people leave two over; thirteen leave ten, which shows as 9+.
  expect([people(0), people(3), people(5), people(13)].map((some) => textOf(<AvatarStack people={some} />))).toEqual([
    '',
    '',
    '+2',
    '9+',
  ])
  expect([labels.slice(1), labels].map((some) => textOf(<LabelDots labels={some} />))).toEqual(['', '+1'])
})

it('finds and chooses labels by keyboard, and leaves the menu the keys that it has no use for', async () => {
  const user = userEvent.setup()
  const onToggle = vi.fn()
  const onMenuKey = vi.fn((event: React.KeyboardEvent) => event.key)
  render(
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- stands for the menu around it
    <div onKeyDown={onMenuKey}>
      <LabelPickerMenu labels={labels} selectedIds={['Research']} onToggle={onToggle} />
    </div>,
  )
  const field = screen.getByRole('combobox')
  // The field may take the focus only after the first render, and keys typed before that would go
  // elsewhere.
  await vi.waitFor(() => expect(document.activeElement).toBe(field))
  const names = () => screen.getAllByRole('option').map(({ textContent }) => textContent)
  expect(names()).toEqual(['Research', 'Bug', 'Content', 'Design', 'Legal'])
  // The chosen Research stands first, so going up wraps round to Legal, and Home leads back to
  // Research.
  await user.keyboard('{ArrowUp}{Enter}{Home}{Enter}')
  expect(onToggle.mock.calls).toEqual([['Legal'], ['Research']])
  await user.keyboard('S')
  expect(names()).toEqual(['Research', 'Design'])
  // Forgets the earlier keys, so that the 0 below speaks of this Escape alone: it empties the
  // search and must not reach the menu as well.
  onMenuKey.mockClear()
  await user.keyboard('{Escape}')
  expect([names().length, onMenuKey.mock.calls.length]).toEqual([5, 0])
  await user.keyboard('{Escape}')
  expect(onMenuKey).toHaveReturnedWith('Escape')
})

it('takes a priority with each arrow key, round and round', async () => {
  const user = userEvent.setup()
  const onChange = vi.fn()
  function Picker() {
    // Holds the value as an owner would, since the picker checks only what it is given. It starts
    // undefined, which counts as none.
    const [value, setValue] = useState<CardPriority | null>()
    return (
      <PriorityPicker
        value={value}
        onChange={(next) => {
          setValue(next)
          onChange(next)
        }}
      />
    )
  }
  render(<Picker />)
  screen.getAllByRole('menuitemradio')[0]!.focus()
  // Right from none gives low, End gives high, right wraps round to none, and left wraps back to
  // high.
  await user.keyboard('{ArrowRight}{End}{ArrowRight}{ArrowLeft}')
  expect(onChange.mock.calls.flat()).toEqual(['low', 'high', null, 'high'])
  expect(screen.getByRole('menuitemradio', { checked: true })).toBe(document.activeElement)
})
