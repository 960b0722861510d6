import { useLayoutEffect, type RefObject } from 'react'

const CONTROLS = ':is(a[href], button, input, select, summary, textarea):not([tabindex])'

/** The controls of a message are tab stops while it has the focus: hundreds would stand between the list and the rest. */
export function useRestingControls(message: RefObject<HTMLElement | null>, hasFocus: boolean) {
  useLayoutEffect(() => {
    for (const control of message.current!.querySelectorAll<HTMLElement>(hasFocus ? '[data-resting]' : CONTROLS)) {
      control.toggleAttribute('data-resting', !hasFocus)
      if (hasFocus) control.removeAttribute('tabindex')
      else control.tabIndex = -1
    }
  })
}
