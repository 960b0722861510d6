/*
 * Tests ContextMenu through a small host component with a trigger button, and the placement and
 * key helpers by themselves. The menu tests write selections and closings into one shared `log`,
 * so that a single comparison shows both what happened and in which order. The log outlives a
 * test, so each test that compares it empties it first, mostly through `openMenu`. Focus arrives
 * in the menu a frame after opening, which is why the tests wait for it before they press keys.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useRef, useState } from 'react'
import { describe, expect, it, vi } from 'vitest'
import { guardAgainstSlips } from '../behaviour/slips.ts'
import { ContextMenu } from './ContextMenu.tsx'
import type { MenuEntry } from './entries.ts'
import { isContextMenuKey, keyboardMenuAnchor } from './keyboard.ts'
import { placeMenu, placeSubmenu } from './placement.ts'
import { ReferenceMenuContext, type ReferenceMenu } from './reference-menu.ts'

const log: string[] = []
/**
 * The id doubles as the label, so a test finds an item by the same word that it later reads in the
 * log. `more` is spread last and can replace any of these fields.
 */
const action = (id: string, more: object = {}): MenuEntry => ({ id, label: id, onSelect: () => log.push(id), ...more })

/**
 * React events bubble along the component tree, so a click in the menu would reach `card` unless
 * something stops it on the way.
 */
function Menu({ items, card = () => {} }: { items: MenuEntry[]; card?: () => void }) {
  const trigger = useRef<HTMLButtonElement>(null)
  const [open, setOpen] = useState(false)
  return (
    <div role="presentation" onClick={card}>
      <button ref={trigger} onClick={() => setOpen(true)}>
        open
      </button>
      <ContextMenu
        open={open}
        point={{ x: 10, y: 10 }}
        items={items}
        ariaLabel="Card"
        triggerRef={trigger}
        onClose={() => {
          log.push('closed')
          setOpen(false)
        }}
      />
    </div>
  )
}

/**
 * Opens the menu with Tab and Enter, as a keyboard user would, so the trigger has the focus
 * beforehand and can get it back.
 */
const openMenu = async (items: MenuEntry[], card?: () => void) => {
  log.length = 0
  const user = userEvent.setup()
  render(<Menu items={items} {...(card && { card })} />)
  await user.tab()
  await user.keyboard('{Enter}')
  return user
}
const focused = () => document.activeElement?.textContent

describe('a menu', () => {
  it('closes before it acts, gives the focus back, and presses nothing below it', async () => {
    const card = vi.fn()
    const user = await openMenu([action('copy'), action('gone', { disabled: true }), action('delete')], card)
    // The press that opened the menu has bubbled to the card too; only what comes after it should
    // count.
    card.mockClear()
    await vi.waitFor(() => expect(focused()).toBe('copy'))
    // The disabled item is skipped, which leaves copy and delete: down to delete, down again wraps
    // to copy, up wraps back to delete.
    await user.keyboard('{ArrowDown}{ArrowDown}{ArrowUp}')
    expect(focused()).toBe('delete')
    await user.keyboard('{Enter}')
    expect(log).toEqual(['closed', 'delete'])
    expect(focused()).toBe('open')
    expect(card).not.toHaveBeenCalled()
  })

  it('takes no click of the double click that opened it, and lets none through when it closes', async () => {
    guardAgainstSlips()
    const below = vi.fn()
    log.length = 0
    render(<Menu items={[action('pin', { keepOpen: true }), action('delete')]} />)
    render(<button onClick={below}>below</button>)
    // A detail of 1 marks a click of the pointer, as a click made with a key has 0. The height
    // stands for the place that was pressed.
    const click = (name: string, clientY: number) =>
      fireEvent.click(screen.getByText(name), { detail: 1, clientX: 10, clientY })
    click('open', 10)
    // This click lands where the opening one did, at height 10, and must not reach the item that
    // has appeared there.
    click('delete', 10)
    expect(log).toEqual([])
    // Two clicks in one place both count here, because `keepOpen` leaves the menu as it was.
    click('pin', 30)
    click('pin', 30)
    click('delete', 50)
    // The click at 50 closed the menu, so the next one at 50 is held back from the button below,
    // while those at 90 get through.
    click('below', 50)
    expect(log).toEqual(['pin', 'pin', 'closed', 'delete'])
    expect(below).not.toHaveBeenCalled()
    click('below', 90)
    click('below', 90)
    expect(below).toHaveBeenCalledTimes(2)
  })

  it('goes on from where the pointer is', async () => {
    const user = await openMenu([action('copy'), action('move'), action('delete')])
    await vi.waitFor(() => expect(focused()).toBe('copy'))
    // Hovering moves the real focus, so the arrow key goes on from the second item to the third.
    await user.hover(screen.getByText('move'))
    expect(focused()).toBe('move')
    await user.keyboard('{ArrowDown}')
    expect(focused()).toBe('delete')
  })

  it('opens on the chosen one of several, and Escape reaches nothing below', async () => {
    const below = vi.fn()
    // The menu hears its keys on the root element and stops Escape there, so a listener on the
    // document, one step further out, must not get it.
    document.addEventListener('keydown', below)
    const choice = (id: string, checked = false) => action(id, { radio: true, checked })
    const user = await openMenu([choice('low'), choice('medium'), choice('high', true)])
    await vi.waitFor(() => expect(focused()).toBe('high'))
    // The keys that opened the menu have already bubbled to the document.
    below.mockClear()
    await user.keyboard('{Escape}')
    expect(focused()).toBe('open')
    expect(below).not.toHaveBeenCalled()
    document.removeEventListener('keydown', below)
  })

  it('closes its submenu first', async () => {
    const content = <button role="menuitem">Ada</button>
    const user = await openMenu([action('copy'), { id: 'assign', type: 'submenu', label: 'Assign', content }])
    await vi.waitFor(() => expect(focused()).toBe('copy'))
    await user.keyboard('{ArrowDown}{ArrowRight}')
    await vi.waitFor(() => expect(focused()).toBe('Ada'))
    // The first Escape closes the submenu only and returns to its item. The second closes the
    // menu, hence a single 'closed' in the log.
    await user.keyboard('{Escape}')
    expect(focused()).toBe('Assign')
    await user.keyboard('{Escape}')
    expect(log).toEqual(['closed'])
  })

  it('closes when the person turns elsewhere, but not for a scroll of its own', async () => {
    await openMenu([action('copy')])
    await vi.waitFor(() => expect(focused()).toBe('copy'))
    // Scroll events inside the menu leave it open; one from the page closes it.
    fireEvent.scroll(screen.getByRole('menu'))
    expect(log).toEqual([])
    fireEvent.scroll(document.body)
    expect(log).toEqual(['closed'])
    expect(document.activeElement).toBe(screen.getByRole('button', { name: 'open' }))

    fireEvent.click(screen.getByRole('button', { name: 'open' }), { detail: 1 })
    await vi.waitFor(() => expect(focused()).toBe('copy'))
    // It may be listening a frame later than it takes the focus.
    await new Promise((done) => requestAnimationFrame(done))
    fireEvent(window, new Event('resize'))
    expect(screen.queryByRole('menu')).toBeNull()
  })
})

it('adds what the frame offers for the thing below, after a line', () => {
  const getMenuItems = vi.fn(() => [{ id: 'reference-copy-context', label: 'Copy context', onSelect() {} }])
  // Only `getMenuItems` is provided, hence the cast through `unknown`.
  const frame = { getMenuItems } as unknown as ReferenceMenu
  // Without an argument the `reference` prop is left out altogether; with `false` it is passed and
  // turns the frame's items off.
  const menu = (reference?: false) => (
    <ReferenceMenuContext value={frame}>
      <ContextMenu
        open
        point={{ x: 0, y: 0 }}
        items={[action('copy-link')]}
        ariaLabel=""
        onClose={() => {}}
        {...(reference === false && { reference })}
      />
    </ReferenceMenuContext>
  )
  const { rerender } = render(menu())
  // The frame is told which ids the menu already has; the thing itself is undefined because no
  // reference was given.
  expect(getMenuItems).toHaveBeenCalledWith(undefined, ['copy-link'])
  expect(screen.getByRole('separator').nextSibling?.textContent).toBe('Copy context')
  rerender(menu(false))
  expect(screen.queryByRole('separator')).toBeNull()
})

it('stays inside the window', () => {
  vi.stubGlobal('innerWidth', 800)
  vi.stubGlobal('innerHeight', 600)
  // A margin of 8 stays free: 800 - 200 - 8 = 592 and 600 - 100 - 8 = 492. A menu taller than the
  // window starts at 8.
  expect(placeMenu({ x: 790, y: 590 }, 200, 100)).toEqual({ x: 592, y: 492 })
  expect(placeMenu({ x: 5, y: 300 }, 200, 700)).toEqual({ x: 8, y: 8 })
  const item = { left: 500, right: 700, top: 550 } as DOMRect
  // On the right, 700 + 200 would pass the edge at 800, so the submenu goes left of the item: 500
  // - 200 - 4 = 296.
  expect(placeSubmenu(item, 200, 100)).toEqual({ x: 296, y: 492 })
  const small = { getBoundingClientRect: () => ({ left: 10, right: 20, top: 10, bottom: 100 }) } as Element
  // 10 + 24 would lie beyond the right edge, so x stops at 20, while y is 10 + 24 = 34.
  expect(keyboardMenuAnchor(small)).toEqual({ x: 20, y: 34 })
  expect(isContextMenuKey({ key: 'F10', shiftKey: true })).toBe(true)
  vi.unstubAllGlobals()
})
