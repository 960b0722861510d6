/*
 * Opens a small menu from a button and, after that first click, drives it with the keyboard alone.
 * `Menu` holds the open state, and its `close` serves both the menu and each entry, so picking an
 * entry unmounts the menu.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useRef, useState } from 'react'
import { expect, it, vi } from 'vitest'
import { AnchoredMenu } from './AnchoredMenu.tsx'
import { AnchoredMenuItem } from './AnchoredMenuItem.tsx'

function Menu({ entries = ['entry'], columns }: { entries?: string[]; columns?: string }) {
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const close = () => setOpen(false)
  return (
    <>
      <button ref={button} onClick={() => setOpen(!isOpen)}>
        menu
      </button>
      {isOpen && (
        <AnchoredMenu label="menu" anchorRef={button} style={{ gridTemplateColumns: columns }} onClose={close}>
          {entries.map((entry) => (
            <AnchoredMenuItem key={entry} label={entry} onPick={close} />
          ))}
        </AnchoredMenu>
      )}
    </>
  )
}

it('gives the focus back to its button when an entry closes it', async () => {
  const user = userEvent.setup()
  render(<Menu />)
  await user.click(screen.getByText('menu'))
  await vi.waitFor(() => expect(document.activeElement).toBe(screen.getByRole('menuitem')))
  await user.keyboard('{Enter}')
  expect(screen.queryByRole('menu')).toBeNull()
  expect(document.activeElement).toBe(screen.getByText('menu'))
})

// Without columns the entries form a list: Left and Right do nothing, and Up from `a` wraps to
// `d`. Two columns give the rows `a b` and `c d`, where Up from `a` wraps within its column to
// `c`.
it.each([
  [undefined, 'b b b a d'],
  ['28px 28px', 'c d c a c'],
])('leads with the arrow keys to where they point (%s)', async (columns, expected) => {
  const user = userEvent.setup()
  render(<Menu entries={['a', 'b', 'c', 'd']} {...(columns && { columns })} />)
  await user.click(screen.getByText('menu'))
  // The keys have to wait until the first entry has the focus, since the way is counted from
  // there.
  await vi.waitFor(() => expect(document.activeElement).toBe(screen.getByText('a').closest('[role=menuitem]')))
  const way: unknown[] = []
  for (const key of ['Down', 'Right', 'Left', 'Up', 'Up']) {
    await user.keyboard(`{Arrow${key}}`)
    way.push(document.activeElement?.textContent)
  }
  expect(way.join(' ')).toBe(expected)
})
