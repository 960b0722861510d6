/**
 * React also writes what is typed into what a textarea would show after a reset. The browser takes that for a change from
 * outside, which ends the word being typed: Ctrl+Z would take back one letter at a time.
 */
export function keepWordsWhole() {
  const { prototype } = HTMLTextAreaElement
  const own = Object.getOwnPropertyDescriptor(prototype, 'defaultValue')!
  Object.defineProperty(prototype, 'defaultValue', {
    ...own,
    set(this: HTMLTextAreaElement, text: string) {
      if (document.activeElement !== this) own.set!.call(this, text)
    },
  })
}
