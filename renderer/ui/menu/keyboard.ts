import { useEffect, useEffectEvent, useLayoutEffect, type RefObject } from 'react'

const ITEMS = '[role="menuitem"], [role="menuitemcheckbox"], [role="menuitemradio"], [role="option"]'

export const isContextMenuKey = (event: Pick<KeyboardEvent, 'key' | 'shiftKey'>) =>
  event.key === 'ContextMenu' || (event.shiftKey && event.key === 'F10')

/** Where a menu opens that was asked for with the keyboard: just inside the focused element. */
export function keyboardMenuAnchor(element: Element) {
  const { left, top, right, bottom } = element.getBoundingClientRect()
  return { x: Math.min(left + 24, right), y: Math.min(top + 24, bottom) }
}

/** The items that the arrow keys reach. A submenu is isolated from its menu, but not from itself. */
export const navigableItems = (menu: HTMLElement) =>
  [...menu.querySelectorAll<HTMLElement>(ITEMS)].filter((item) => {
    if (item.matches(':disabled, [aria-disabled="true"]')) return false
    const isolated = item.parentElement?.closest('[data-menu-isolated]')
    return !isolated || isolated === menu || !menu.contains(isolated)
  })

const isChosen = (item: Element) =>
  item.matches('[aria-checked="true"], [aria-selected="true"], [aria-current]:not([aria-current="false"])')

/** A list of choices opens on the chosen one, a menu of actions on its first. */
const firstFocus = (items: HTMLElement[]) =>
  (items.every((item) => item.getAttribute('role') !== 'menuitem') && items.find(isChosen)) || items[0]

export const isTextField = (target: EventTarget | null) =>
  target instanceof Element &&
  target.matches('input:not([type="checkbox"], [type="radio"]), textarea, [contenteditable]')

/** Moves the focus as an arrow key, Home or End asks for. In a text field the last two belong to the text. */
export function moveInMenu(menu: HTMLElement, event: KeyboardEvent) {
  if ((event.key === 'Home' || event.key === 'End') && isTextField(event.target)) return
  const items = navigableItems(menu)
  const at = items.findIndex((item) => item === document.activeElement)
  const targets: Record<string, number> = {
    ArrowDown: (at + 1) % items.length,
    ArrowUp: at <= 0 ? items.length - 1 : at - 1,
    Home: 0,
    End: items.length - 1,
  }
  const next = Object.hasOwn(targets, event.key) ? items[targets[event.key]!] : undefined
  if (!next) return
  event.preventDefault()
  next.focus()
}

/**
 * Hears the keys pressed inside an element after its own controls, which may use a key themselves, and before the
 * Escape stack: the root element is the one place between the two.
 */
export function useLateKeys(
  active: boolean,
  inside: RefObject<HTMLElement | null>,
  onKey: (event: KeyboardEvent) => void,
) {
  const handle = useEffectEvent((event: KeyboardEvent) => {
    if (inside.current?.contains(event.target as Node) && !event.isComposing) onKey(event)
  })
  useEffect(() => {
    if (!active) return
    const listener = (event: KeyboardEvent) => handle(event)
    document.documentElement.addEventListener('keydown', listener)
    return () => document.documentElement.removeEventListener('keydown', listener)
  }, [active])
}

/** Gives a menu that has just opened the focus, and its items to the arrow keys alone. */
export function enterMenu(menu: HTMLElement | null) {
  const items = menu ? navigableItems(menu) : []
  for (const item of items) item.tabIndex = -1
  const frame = requestAnimationFrame(() => firstFocus(items)?.focus())
  return () => cancelAnimationFrame(frame)
}

interface Options {
  open: boolean
  menuRef: RefObject<HTMLElement | null>
  /** What the focus returns to when the menu closes. */
  triggerRef?: RefObject<HTMLElement | null> | undefined
  onClose(): void
  /** True when the key closed something inside the menu, and not the menu. */
  onEscape?(): boolean
}

export function useMenuKeyboardNav({ open, menuRef, triggerRef, onClose, onEscape }: Options) {
  useEffect(() => (open ? enterMenu(menuRef.current) : undefined), [open, menuRef])
  // Whatever closed the menu: a focus that was in it goes back, and is not lost.
  const giveBack = useEffectEvent((menu: HTMLElement | null) => {
    if (menu?.contains(document.activeElement)) triggerRef?.current?.focus({ preventScroll: true })
  })
  useLayoutEffect(() => {
    const menu = menuRef.current
    return open ? () => giveBack(menu) : undefined
  }, [open, menuRef])
  useLateKeys(open, menuRef, (event) => {
    if (event.key !== 'Escape' && event.key !== 'Tab') return moveInMenu(menuRef.current!, event)
    event.preventDefault()
    event.stopPropagation()
    if (event.key === 'Escape' && onEscape?.()) return
    onClose()
    triggerRef?.current?.focus()
  })
}
