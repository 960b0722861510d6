export function moveCaretToEnd(element: HTMLElement) {
  const selection = getSelection()
  selection?.selectAllChildren(element)
  selection?.collapseToEnd()
}

/** For text fields inside something that the space key picks up or presses. */
export function stopSpaceKeyPropagation(event: { key: string; stopPropagation(): void }) {
  if (event.key === ' ') event.stopPropagation()
}
