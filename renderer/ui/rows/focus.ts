/** The row that the keyboard is at, in the list inside an element. */
export const keyboardRow = (within: Element | null) =>
  within?.querySelector<HTMLElement>('.quillon-row[tabindex="0"]') ?? undefined
