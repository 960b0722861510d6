export function moveCaretToEnd(element: HTMLElement) {
  const selection = getSelection()
  selection?.selectAllChildren(element)
  selection?.collapseToEnd()
}

/**
 * As the `ref` of a field that comes with a made-up name: whoever types at once writes over it. An arrow function around
 * it would be another `ref` at each drawing, and select again at each letter.
 */
export function typeOver(field: HTMLInputElement | HTMLTextAreaElement | null) {
  field?.focus()
  field?.select()
}

/** For text fields inside something that the space key picks up or presses. */
export function stopSpaceKeyPropagation(event: { key: string; stopPropagation(): void }) {
  if (event.key === ' ') event.stopPropagation()
}
