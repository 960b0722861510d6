import { isTextField } from '../../ui/menu/keyboard.ts'
import { CONTENT_ID } from './SkipLink.tsx'

const OPEN = '[aria-modal="true"], [role="menu"], [role="listbox"]'

/** Whoever writes beside the screen, or has something open above it, isn't led away by what changes below. */
const isBusyElsewhere = (element: Element) => isTextField(element) || element.closest(OPEN) !== null

/** The key that comes next is meant for the new screen, and not for the link or row that led to it. */
export function leaveOldScreen() {
  const { activeElement } = document
  const screen = document.getElementById(CONTENT_ID)
  if (!screen || !(activeElement instanceof HTMLElement) || isBusyElsewhere(activeElement)) return
  if (!screen.contains(activeElement)) activeElement.blur()
}

/** Gives the screen the focus, unless it has taken it itself or somebody has gone on meanwhile. */
export function goToScreen() {
  if (document.activeElement === document.body) document.getElementById(CONTENT_ID)?.focus({ preventScroll: true })
}
