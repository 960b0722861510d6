/*
 * Shows a menu at a point of the screen, drawn into the body through a portal. `ContextMenu`
 * mounts `OpenMenu` only while `open` is true, so each opening starts with fresh state: where the
 * focus was, the place and the open submenu. The given items, with those of the reference provider
 * added, are drawn by type, and picking an action normally closes the menu before the action runs.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import { keepEventsInside, LAYERS } from '../layers.ts'
import type { MenuAction, MenuEntry } from './entries.ts'
import { useMenuKeyboardNav } from './keyboard.ts'
import { ActionItem, SubmenuItem } from './MenuItem.tsx'
import { placeMenu } from './placement.ts'
import { useReferenceMenu, type ContextReference } from './reference-menu.ts'
import { Submenu } from './Submenu.tsx'
import { useSubmenus } from './submenus.ts'

interface Props {
  open: boolean
  /**
   * The menu's corner at first; `placeMenu` then gets it together with the measured size.
   */
  point: { x: number; y: number }
  items: MenuEntry[]
  /**
   * The caller has to set `open` to false here: the menu does not hide itself.
   */
  onClose(): void
  ariaLabel: string
  /** Gets the focus back; without it, whatever had the focus when the menu opened. */
  triggerRef?: RefObject<HTMLElement | null>
  widthClassName?: string
  layerClassName?: string
  /** What the added entries copy; false for a menu without them. */
  reference?: ContextReference | false
}

/** Calls `onClose` when the person turns to something else. The gesture that opened the menu does not count. */
function useTurningAway(inside: RefObject<HTMLElement | null>[], onClose: () => void) {
  // An effect event sees the latest `inside` and `onClose`, although the effect below subscribes
  // just once.
  const leave = useEffectEvent((event: Event) => {
    if (!inside.some(({ current }) => current?.contains(event.target as Node))) onClose()
  })
  useEffect(() => {
    const listening = new AbortController()
    const frame = requestAnimationFrame(() => {
      const listener = (event: Event) => leave(event)
      // Scroll events of elements do not bubble, so the document hears of them only while
      // capturing.
      const options = { capture: true, signal: listening.signal }
      document.addEventListener('pointerdown', listener, options)
      document.addEventListener('scroll', listener, options)
      window.addEventListener('resize', listener, options)
    })
    return () => {
      // Before the frame has run there is no listener to abort; afterwards the one signal removes
      // all three.
      cancelAnimationFrame(frame)
      listening.abort()
    }
  }, [])
}

function useAddedItems(items: MenuEntry[], reference: Props['reference']): MenuEntry[] {
  const provider = useReferenceMenu()
  // An undefined `reference` still asks the provider; only false declines.
  if (!provider || reference === false) return items
  const added = provider.getMenuItems(
    reference,
    items.map(({ id }) => id),
  )
  return added.length ? [...items, { id: 'reference-divider', type: 'separator' }, ...added] : items
}

function OpenMenu({ point, items, onClose, ariaLabel, triggerRef, reference, ...look }: Omit<Props, 'open'>) {
  const { widthClassName = 'w-56', layerClassName = LAYERS.dropdown } = look
  const menu = useRef<HTMLDivElement>(null)
  const submenu = useRef<HTMLDivElement>(null)
  // Read during the first render, before the focus moves into the menu. Later renders keep this
  // element; reading it anew could give an entry of the menu itself.
  const [opener] = useState(() => ({ current: document.activeElement as HTMLElement | null }))
  const returnTo = triggerRef ?? opener
  const entries = useAddedItems(items, reference)
  const submenus = useSubmenus()
  // Looked up anew at each render, so a submenu whose entry has gone from the list is not drawn.
  const submenuEntry = entries.filter((entry) => entry.type === 'submenu').find(({ id }) => id === submenus.open?.id)

  const [place, setPlace] = useState(point)
  const { x, y } = point
  // Measured and moved before the browser paints, so the menu is not seen jumping. A new `point`
  // object with the same numbers does not measure again, but another number of entries does, as it
  // can change the height.
  useLayoutEffect(() => {
    if (menu.current) setPlace(placeMenu({ x, y }, menu.current.offsetWidth, menu.current.offsetHeight))
  }, [x, y, entries.length])

  useTurningAway([menu, submenu], onClose)
  useMenuKeyboardNav({ open: true, menuRef: menu, triggerRef: returnTo, onClose, onEscape: submenus.closeWithKey })

  const pick = (entry: MenuAction) => {
    // The order matters: the focus goes back before `onSelect` runs, so an action that moves the
    // focus, to a dialog for instance, keeps it there. With `keepOpen`, neither closing nor
    // focusing happens.
    if (!entry.keepOpen) {
      onClose()
      returnTo.current?.focus({ preventScroll: true })
    }
    entry.onSelect()
  }

  // A panel grows unless it says false. The menu then hides its own overflow and may be 36rem high
  // instead of 24: in a window of 400px, with 16px to the rem, min(576, 384) gives 384px.
  const grows = entries.some((entry) => entry.type === 'panel' && entry.grow !== false)
  return createPortal(
    <div
      ref={menu}
      role="menu"
      aria-label={ariaLabel}
      tabIndex={-1}
      className={`quillon-dropdown quillon-menu animate-menu-in ${grows ? 'flex flex-col overflow-hidden' : 'overflow-y-auto'} ${widthClassName} ${layerClassName}`}
      style={{ left: place.x, top: place.y, maxHeight: `min(${grows ? 36 : 24}rem, 100vh - 16px)` }}
      onContextMenu={(event) => {
        event.preventDefault()
        // React events bubble through a portal to the component's parents, where a right click in
        // here could open a menu again.
        event.stopPropagation()
      }}
      onFocus={submenus.onFocus}
      {...keepEventsInside}
    >
      {entries.map((entry) => {
        switch (entry.type) {
          case 'separator':
            return <hr key={entry.id} className="quillon-menu-line" />
          case 'label':
            return (
              <div key={entry.id} role="presentation" className="quillon-menu-label">
                {entry.label}
              </div>
            )
          case 'panel':
            return (
              <div
                key={entry.id}
                role="presentation"
                data-menu-isolated={entry.isolate === false ? undefined : ''}
                className={entry.grow === false ? 'shrink-0' : 'flex min-h-0 flex-1 flex-col overflow-y-auto'}
              >
                {entry.content}
              </div>
            )
          case 'submenu':
            return <SubmenuItem key={entry.id} entry={entry} {...submenus.itemProps(entry)} />
          default:
            return (
              <ActionItem key={entry.id} entry={entry} onPick={() => pick(entry)} onPointerEnter={submenus.closeSoon} />
            )
        }
      })}
      {submenus.open && submenuEntry && (
        <Submenu
          key={submenuEntry.id}
          entry={submenuEntry}
          item={submenus.open.item}
          takesFocus={submenus.open.takesFocus}
          panelRef={submenu}
          layerClassName={layerClassName}
          onClose={submenus.close}
          onPointerEnter={submenus.keepOpen}
          onPointerLeave={submenus.closeSoon}
        />
      )}
    </div>,
    document.body,
  )
}

export const ContextMenu = ({ open, ...menu }: Props) => (open ? <OpenMenu {...menu} /> : null)
