/*
 * Checks which rows LongRows draws at first, on nearing and on request. A stubbed
 * IntersectionObserver lets the tests decide when a placeholder comes near, and the labels of the
 * text boxes tell which rows are drawn.
 */
import { act, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { LongRows } from './LongRows.tsx'

/**
 * One callback for each observer made, in order of creation; calling it reports that observer's
 * placeholder as near.
 */
let come: (() => void)[] = []
vi.stubGlobal(
  'IntersectionObserver',
  class {
    constructor(tell: (entries: { isIntersecting: boolean }[]) => void) {
      come.push(() => tell([{ isIntersecting: true }]))
    }
    observe() {}
    disconnect() {}
  },
)
afterEach(() => {
  come = []
})

/**
 * The first 12 rows are drawn at once; the other 88 wait behind eight placeholders.
 */
const names = Array.from({ length: 100 }, (_, at) => `row ${at}`)
const list = (items: readonly string[], wantedId?: string) => (
  <LongRows items={items} idOf={(name) => name} rowHeight={40} wantedId={wantedId}>
    {(name) => (
      <li>
        <input aria-label={name} />
      </li>
    )}
  </LongRows>
)
const drawn = () => screen.queryAllByRole('textbox').map((field) => field.ariaLabel)

it('draws rows as they come near, and keeps what is typed in them while others come and go', () => {
  const { rerender } = render(list(names))
  expect(drawn()).toEqual(names.slice(0, 12))
  // The first placeholder stands for rows 12 to 23, so 24 are drawn afterwards.
  act(() => come[0]!())
  expect(drawn()).toEqual(names.slice(0, 24))
  const field = screen.getByLabelText<HTMLInputElement>('row 12')
  field.focus()
  // Rows 0 to 2 go and an unknown one comes in front, which shifts the rest. Row 12 must keep the
  // same input element, or its focus and typed text would be lost.
  rerender(list(['new', ...names.slice(3)]))
  expect(document.activeElement).toBe(field)
  expect(drawn()).toEqual(['new', ...names.slice(3, 24)])
})

it('draws the row that somebody came for, and leaves it there afterwards', () => {
  const { rerender } = render(list(names, 'row 70'))
  rerender(list(names))
  expect(drawn()).toEqual([...names.slice(0, 12), 'row 70'])
})
