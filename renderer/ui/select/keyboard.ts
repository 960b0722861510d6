const TABBABLE = 'a[href], button, input, select, textarea, [tabindex]'
const TYPING_MS = 700

/** Group headers and options that can be chosen, as far as they are unfolded. */
export const reachable = (dropdown: HTMLElement) =>
  [...dropdown.querySelectorAll<HTMLElement>('[data-select-item]')].filter((item) => !item.closest('[inert]'))

export const isVisible = (element: Element) => element.getClientRects().length > 0

const tabStops = (within: Element) =>
  [...within.querySelectorAll<HTMLElement>(TABBABLE)].filter(
    (element) =>
      element.tabIndex >= 0 && !element.matches(':disabled') && !element.closest('[inert]') && isVisible(element),
  )

const comesAfter = (element: Node, other: Node) =>
  Boolean(other.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING)

/** Whether Tab finds another control inside the dropdown. */
export const hasTabStopAhead = (dropdown: HTMLElement, focused: Element, back: boolean) =>
  tabStops(dropdown).some((stop) => stop !== focused && (back ? comesAfter(focused, stop) : comesAfter(stop, focused)))

/** What Tab reaches from the trigger, within the dialog that holds it. */
export function tabStopBeside(trigger: HTMLElement, dropdown: HTMLElement, back: boolean) {
  const stops = tabStops(trigger.closest('[aria-modal="true"]') ?? document.body).filter(
    (stop) => stop === trigger || !dropdown.contains(stop),
  )
  const at = stops.indexOf(trigger) + (back ? -1 : 1)
  return stops.at(at % stops.length)
}

export interface TypeAhead {
  text: string
  at: number
}

/** Adds a letter to what was typed just before, or starts anew. */
export const typeLetter = (before: TypeAhead, letter: string, now: number): TypeAhead => ({
  text: (now - before.at < TYPING_MS ? before.text : '') + letter.toLowerCase(),
  at: now,
})

/** The first item after the focused one, round the end, whose label begins with the text. */
export function findTyped(items: HTMLElement[], focused: Element | null, text: string) {
  const at = items.findIndex((item) => item === focused)
  return [...items.slice(at + 1), ...items.slice(0, at + 1)].find((item) =>
    item.dataset['selectItem']!.toLowerCase().startsWith(text),
  )
}
