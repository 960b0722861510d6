/*
 * Drives the sortable list through its handles, with simulated keys and clicks. The wrapper stores
 * a new order at once, stands inside an escape layer and has rows that react to a click, so the
 * tests can see whether a key or a press meant for the handle gets past it. Row positions are
 * faked, and each key is followed by a pause.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { i18n } from '../../core/i18n.ts'
import { useEscapeLayer } from '../behaviour/escape.ts'
import { SortableList } from './SortableList.tsx'

const onClose = vi.fn()
const onPress = vi.fn()

function Steps({ disabled = false }: { disabled?: boolean }) {
  const [items, setItems] = useState(['One', 'Two', 'Three', 'Four', 'Five'].map((id) => ({ id })))
  useEscapeLayer(true, onClose)
  return (
    <SortableList
      items={items}
      disabled={disabled}
      getLabel={({ id }) => id}
      onReorder={(ids) => setItems(ids.map((id) => ({ id })))}
      renderRow={({ id }, { grip }) => (
        // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions -- it stands for a row that opens
        <div onClick={onPress}>
          {grip}
          <span>{id}</span>
        </div>
      )}
    />
  )
}

const order = () => screen.getAllByRole('listitem').map(({ textContent }) => textContent)
/**
 * The kit finishes parts of a move in timers and renders; without the pause the next key could
 * arrive before the row is picked up or moved.
 */
const settle = () => act(() => new Promise((resolve) => setTimeout(resolve, 20)))
const press = async (grip: HTMLElement, ...codes: string[]) => {
  for (const code of codes) {
    fireEvent.keyDown(grip, { code, key: code === 'Space' ? ' ' : code })
    await settle()
  }
}

beforeEach(() => {
  onClose.mockClear()
  onPress.mockClear()
  // The page isn't laid out here: the rows stand 40 px apart.
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
    // The third row has index 2 and so a top of 80; an element without a parent gives -1, which is
    // raised to 0.
    const top = Math.max(0, [...(this.parentElement?.children ?? [])].indexOf(this)) * 40
    return new DOMRect(0, this.tagName === 'LI' ? top : 0, 300, this.tagName === 'UL' ? 200 : 40)
  })
})
afterEach(async () => {
  vi.restoreAllMocks()
  // The language is shared by the tests, and the second one looks for an English name.
  await act(() => i18n.changeLanguage('en'))
})

it('moves a row by keyboard, says so in the language of the reader, and takes Escape for itself', async () => {
  await act(() => i18n.changeLanguage('fr'))
  render(<Steps />)
  const grip = () => screen.getByRole('button', { name: 'Glisser pour réordonner «\u00a0Three\u00a0»' })
  await press(grip(), 'Space')
  expect(screen.getByRole('status').textContent).toBe('«\u00a0Three\u00a0» saisi.')
  await press(grip(), 'ArrowUp', 'ArrowUp')
  expect(screen.getByRole('status').textContent).toBe('«\u00a0Three\u00a0» à la position 1 sur 5.')
  await press(grip(), 'Space')
  expect(order()).toEqual(['Three', 'One', 'Two', 'Four', 'Five'])
  expect(screen.getByRole('status').textContent).toBe('«\u00a0Three\u00a0» déposé à la position 1 sur 5.')

  // Escape drops the move, so the step down is forgotten and the order stays.
  await press(grip(), 'Space', 'ArrowDown', 'Escape')
  expect(order()).toEqual(['Three', 'One', 'Two', 'Four', 'Five'])
  expect(screen.getByRole('status').textContent).toBe('Déplacement de «\u00a0Three\u00a0» annulé.')
  // The handle marks the key as taken during a move, which leaves the layer open; the next Escape,
  // with no row picked up, closes it.
  expect(onClose).not.toHaveBeenCalled()
  await press(grip(), 'Escape')
  expect(onClose).toHaveBeenCalledOnce()
})

it('keeps a press on the handle from the row, and has no handle where nothing may be moved', () => {
  const { rerender } = render(<Steps />)
  fireEvent.click(screen.getByRole('button', { name: 'Drag to move “One”' }))
  expect(onPress).not.toHaveBeenCalled()
  rerender(<Steps disabled />)
  expect(screen.queryAllByRole('button')).toEqual([])
})
