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

/** Where a screen's work begins: behind its bars, if it marks the place with `data-landing`. */
export function landing() {
  const screen = document.getElementById(CONTENT_ID)
  return screen?.querySelector<HTMLElement>('[data-landing]') ?? screen
}

/** Gives the screen the focus, unless it has taken it itself or somebody has gone on meanwhile. */
export function goToScreen() {
  const { activeElement } = document
  if (activeElement === document.body || activeElement?.id === CONTENT_ID) landing()?.focus({ preventScroll: true })
}

/** From the bars of a screen, or from before it, to what they have just led to; from anywhere if that is another view. */
export function passBars(isOtherView = false) {
  const { activeElement } = document
  const start = landing()
  if (!start || !activeElement || isBusyElsewhere(activeElement)) return
  const isBefore = activeElement.compareDocumentPosition(start) & Node.DOCUMENT_POSITION_FOLLOWING
  if (isOtherView || isBefore) start.focus({ preventScroll: true })
}
