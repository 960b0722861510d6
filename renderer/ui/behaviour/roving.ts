import type { FocusEvent, KeyboardEvent } from 'react'

const ACROSS: Record<string, number> = { ArrowRight: 1, ArrowLeft: -1 }
const ANY_WAY: Record<string, number> = { ...ACROSS, ArrowDown: 1, ArrowUp: -1 }

const BUTTONS = 'button:not(:disabled)'
/** What has a role, or stands in a row, belongs to a list or to tabs, which lead through it themselves. */
const PLAIN =
  ':is(button:not(:disabled, [role]), a[href]:not([role]), [role="button"], [data-handle]):not([role="row"] *)'

/** `barOf` finds the bar where its controls listen themselves. */
function rovingIn(controls: string, steps: Record<string, number>, barOf = (listener: HTMLElement) => listener) {
  const controlsOf = (bar: Element) =>
    [...bar.querySelectorAll<HTMLElement>(controls)].filter((control) => control.checkVisibility())
  const rovingFocus = {
    onFocus({ currentTarget, target }: FocusEvent<HTMLElement>) {
      const all = controlsOf(barOf(currentTarget))
      // React also hands over what has the focus in a popover of the toolbar.
      if (!all.some((control) => control === target)) return
      for (const control of all) control.tabIndex = control === target ? 0 : -1
    },
    onKeyDown(event: KeyboardEvent<HTMLElement>) {
      const all = controlsOf(barOf(event.currentTarget))
      const at = all.indexOf(event.target as HTMLElement)
      const step = steps[event.key]
      const next = step ? at + step : { Home: 0, End: -1 }[event.key]
      if (at < 0 || next === undefined || event.defaultPrevented || event.altKey) return
      event.preventDefault()
      all.at(next % all.length)?.focus()
    },
  }
  /** The same where controls come and go: none is the only way in once the keyboard has left, or once that one is gone. */
  const oneStop = {
    ...rovingFocus,
    onFocus(event: FocusEvent<HTMLElement>) {
      rovingFocus.onFocus(event)
      const bar = barOf(event.currentTarget)
      // React tells of no blur where what had the focus was taken away.
      const onNext = ({ target }: Event) => {
        const all = controlsOf(bar)
        if (bar.contains(target as Node) && all.some(({ tabIndex }) => tabIndex === 0)) return
        for (const control of all) control.tabIndex = 0
      }
      document.addEventListener('focusin', onNext, { capture: true, once: true })
    },
  }
  return { rovingFocus, oneStop }
}

/** Tab reaches a toolbar once, where it was left; the arrow keys lead through its buttons. */
export const { rovingFocus, oneStop } = rovingIn(BUTTONS, ACROSS)

/** The same for a box of buttons and links, such as a widget, among many others. */
export const { oneStop: oneStopBox } = rovingIn(PLAIN, ANY_WAY)

/** The same for chips, wherever some stand in a line. */
export const { oneStop: oneStopChip } = rovingIn(
  '[data-chip]:not(:disabled)',
  ACROSS,
  (chip) => chip.closest<HTMLElement>('[role="group"], [role="toolbar"]') ?? chip.parentElement!,
)
