import type { FocusEvent, KeyboardEvent } from 'react'

const buttonsIn = (toolbar: Element) =>
  [...toolbar.querySelectorAll<HTMLButtonElement>('button:not(:disabled)')].filter((button) => button.checkVisibility())

/** Tab reaches a toolbar once, where it was left; the arrow keys lead through its buttons. */
export const rovingFocus = {
  onFocus({ currentTarget, target }: FocusEvent<HTMLElement>) {
    const buttons = buttonsIn(currentTarget)
    // React also hands over what has the focus in a popover of the toolbar.
    if (!buttons.some((button) => button === target)) return
    for (const button of buttons) button.tabIndex = button === target ? 0 : -1
  },
  onKeyDown(event: KeyboardEvent<HTMLElement>) {
    const buttons = buttonsIn(event.currentTarget)
    const at = buttons.indexOf(event.target as HTMLButtonElement)
    const targets: Record<string, number> = { ArrowRight: at + 1, ArrowLeft: at - 1, Home: 0, End: -1 }
    const next = targets[event.key]
    if (at < 0 || next === undefined) return
    event.preventDefault()
    buttons.at(next % buttons.length)?.focus()
  },
}

/** The same where buttons come and go: none of them is the only way in once the keyboard has left. */
export const oneStop = {
  ...rovingFocus,
  onBlur({ currentTarget, relatedTarget }: FocusEvent<HTMLElement>) {
    if (currentTarget.contains(relatedTarget)) return
    for (const button of buttonsIn(currentTarget)) button.tabIndex = 0
  },
}
