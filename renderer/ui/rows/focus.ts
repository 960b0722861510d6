/** The row, or the card of a board, that the keyboard is at, in the list inside an element. */
export const keyboardRow = (within: Element | null) =>
  within?.querySelector<HTMLElement>(':is(.quillon-row, [data-card] [data-drag])[tabindex="0"]') ?? undefined
