import type { FocusEvent, KeyboardEvent } from 'react'

const ACROSS: Record<string, number> = { ArrowRight: 1, ArrowLeft: -1 }
const ANY_WAY: Record<string, number> = { ...ACROSS, ArrowDown: 1, ArrowUp: -1 }

const BUTTONS = 'button:not(:disabled)'
/** What has a role belongs to a list or a row of tabs, which lead through it themselves. */
const PLAIN = 'button:not(:disabled, [role]), a[href]:not([role]), [role="button"]'

function rovingIn(controls: string, steps: Record<string, number>) {
  const controlsOf = (bar: Element) =>
    [...bar.querySelectorAll<HTMLElement>(controls)].filter((control) => control.checkVisibility())
  const rovingFocus = {
    onFocus({ currentTarget, target }: FocusEvent<HTMLElement>) {
      const all = controlsOf(currentTarget)
      // React also hands over what has the focus in a popover of the toolbar.
      if (!all.some((control) => control === target)) return
      for (const control of all) control.tabIndex = control === target ? 0 : -1
    },
    onKeyDown(event: KeyboardEvent<HTMLElement>) {
      const all = controlsOf(event.currentTarget)
      const at = all.indexOf(event.target as HTMLElement)
      const step = steps[event.key]
      const next = step ? at + step : { Home: 0, End: -1 }[event.key]
      if (at < 0 || next === undefined || event.defaultPrevented || event.altKey) return
      event.preventDefault()
      all.at(next % all.length)?.focus()
    },
  }
  /** The same where controls come and go: none of them is the only way in once the keyboard has left. */
  const oneStop = {
    ...rovingFocus,
    onBlur({ currentTarget, relatedTarget }: FocusEvent<HTMLElement>) {
      if (currentTarget.contains(relatedTarget)) return
      for (const control of controlsOf(currentTarget)) control.tabIndex = 0
    },
  }
  return { rovingFocus, oneStop }
}

/** Tab reaches a toolbar once, where it was left; the arrow keys lead through its buttons. */
export const { rovingFocus, oneStop } = rovingIn(BUTTONS, ACROSS)

/** The same for a box of buttons and links, such as a widget, among many others. */
export const { oneStop: oneStopBox } = rovingIn(PLAIN, ANY_WAY)
