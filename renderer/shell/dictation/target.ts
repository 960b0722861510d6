/**
 * Decides which element, if any, takes dictated text for a given element. `resolveDictationTarget`
 * checks inputs and textareas directly and leaves the rest to `editableTarget`, while
 * `isDictationTargetValid` puts an element through the same rules again and wants that very
 * element back.
 */
const EXCLUDED =
  '[data-voice-dictation-exclude="true"], [data-app-chat-popover], [data-app-chat-popover-trigger], .app-chat-composer'
const ALLOWED = '[data-voice-dictation-allow="true"]'
const EDITABLE = '[contenteditable="true"], [contenteditable="plaintext-only"]'
/** Editors know their own document: text goes into it only where they have said so. */
const EDITOR_ROOT = '.tiptap, .ProseMirror, [data-document-editor], [role="application"]'

/**
 * The word boundaries find a token among others, as in `billing cc-number`.
 */
const SENSITIVE_AUTOCOMPLETE = /\b(?:one-time-code|current-password|new-password|cc-number|cc-csc)\b/
const SENSITIVE_INPUT_MODES = new Set(['numeric', 'decimal', 'tel', 'email', 'url'])

/**
 * One sign is enough: a plain text input with `inputMode` set to `numeric` is already refused.
 */
function isSensitive(input: HTMLInputElement) {
  const mask = getComputedStyle(input).getPropertyValue('-webkit-text-security')
  return (
    SENSITIVE_AUTOCOMPLETE.test(input.autocomplete) ||
    SENSITIVE_INPUT_MODES.has(input.inputMode) ||
    (mask !== '' && mask !== 'none')
  )
}

const isWritable = (field: HTMLInputElement | HTMLTextAreaElement) =>
  !field.disabled && !field.readOnly && !field.closest(EXCLUDED)

/**
 * Inside an editable region the answer is the region, not the host around it; outside one it is
 * the allowed host, provided that it contains a region. A region within an editor root needs such
 * a host as well.
 */
function editableTarget(element: Element): HTMLElement | null {
  const host = element.closest<HTMLElement>(ALLOWED)
  const opened = host && !host.closest(EXCLUDED) && host.querySelector(EDITABLE) ? host : null
  const region = element.closest<HTMLElement>(EDITABLE)
  if (!region) return opened
  if (region.closest(EXCLUDED) || region.ariaReadOnly === 'true') return null
  return region.closest(EDITOR_ROOT) && !opened ? null : region
}

/** The field that may be dictated into when an element has the focus. */
export function resolveDictationTarget(element: Element | null): HTMLElement | null {
  if (element instanceof HTMLInputElement) {
    const type = element.getAttribute('type') ?? ''
    // An input without a type is a text input; others, such as `password` or `search`, are
    // refused.
    return (type === '' || type === 'text') && isWritable(element) && !isSensitive(element) ? element : null
  }
  if (element instanceof HTMLTextAreaElement) return isWritable(element) ? element : null
  return element ? editableTarget(element) : null
}

/**
 * Turns false once the element leaves the page or becomes disabled or read-only.
 */
export const isDictationTargetValid = (element: HTMLElement) =>
  element.isConnected && resolveDictationTarget(element) === element

/** Where the surroundings of a field want the button instead of on the field. */
export const findDictationDock = (field: Element) =>
  field
    .closest('[data-voice-dictation-host="true"]')
    ?.querySelector<HTMLElement>('[data-voice-dictation-dock="true"]') ?? null
