/*
 * Keeps at most one submenu of a menu open. Pointer movement goes through `soon`, which waits,
 * while clicks and keys go through `now`, which acts at once. Both use one timer and cancel what
 * it was waiting for, so the latest wish wins.
 */
import {
  useEffect,
  useRef,
  useState,
  type FocusEvent,
  type KeyboardEvent,
  type MouseEvent,
  type PointerEvent,
} from 'react'
import type { MenuSubmenu } from './entries.ts'

const OPEN_MS = 90
const CLOSE_MS = 140

interface OpenSubmenu {
  id: string
  item: HTMLElement
  takesFocus: boolean
}

/** Which submenu is open, and the short waits that let the pointer cross other items on its way. */
export function useSubmenus() {
  const [open, setOpen] = useState<OpenSubmenu | null>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])

  const soon = (ms: number, next: OpenSubmenu | null) => {
    clearTimeout(timer.current)
    timer.current = setTimeout(() => setOpen(next), ms)
  }
  const now = (next: OpenSubmenu | null) => {
    clearTimeout(timer.current)
    setOpen(next)
  }

  return {
    open,
    close: () => now(null),
    closeSoon: () => {
      // With nothing open, a submenu that is still waiting to open is left alone.
      if (open) soon(CLOSE_MS, null)
    },
    // Cancels the closing that began when the pointer left the item, if it arrives within 140 ms.
    keepOpen: () => clearTimeout(timer.current),
    /** Closes the submenu before the menu, and says whether there was one. */
    closeWithKey: () => {
      // Moves the focus out before the submenu disappears with it.
      open?.item.focus()
      now(null)
      return open !== null
    },
    onFocus: (event: FocusEvent<HTMLElement>) => {
      // React also passes on focus events from portals, so `contains` checks that the target is
      // really inside this element.
      if (open && event.currentTarget.contains(event.target) && event.target !== open.item) now(null)
    },
    itemProps: (entry: MenuSubmenu) => ({
      open: open?.id === entry.id,
      // A detail of 0 means the click came from a key, and then the submenu takes the focus.
      onClick: ({ currentTarget, detail }: MouseEvent<HTMLElement>) =>
        now({ id: entry.id, item: currentTarget, takesFocus: detail === 0 }),
      onKeyDown: (event: KeyboardEvent<HTMLElement>) => {
        if (!['ArrowRight', 'Enter', ' '].includes(event.key)) return
        event.preventDefault()
        event.stopPropagation()
        now({ id: entry.id, item: event.currentTarget, takesFocus: true })
      },
      onPointerEnter: ({ currentTarget, pointerType }: PointerEvent<HTMLElement>) => {
        // Touch has no hovering; there the click opens the submenu.
        if (pointerType === 'mouse' && !entry.disabled)
          soon(OPEN_MS, { id: entry.id, item: currentTarget, takesFocus: false })
      },
      onPointerLeave: () => soon(CLOSE_MS, null),
    }),
  }
}
