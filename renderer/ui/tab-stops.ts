/**
 * Finds what Tab can reach: a broad selector gathers candidates in document order, and a check
 * drops the disabled, inert and hidden ones.
 */
const CANDIDATES = 'a[href], button, input, select, textarea, [contenteditable="true"], [tabindex]'

/**
 * An editable element without a tabindex attribute counts even if its tabIndex reads as negative;
 * an explicit -1 takes it out.
 */
export const isTabStop = (element: HTMLElement) =>
  !element.matches(':disabled') &&
  !element.closest('[inert], [aria-hidden="true"]') &&
  element.checkVisibility({ visibilityProperty: true }) &&
  (element.tabIndex >= 0 || (element.isContentEditable && !element.hasAttribute('tabindex')))

/** What Tab reaches inside an element, in order. */
export const tabStops = (within: Element) => [...within.querySelectorAll<HTMLElement>(CANDIDATES)].filter(isTabStop)
