import { useEffect, useLayoutEffect, useState, type RefObject } from 'react'
import { afterScreen, focusHeirOf } from './focus-heir.ts'
import type { Presence } from './presence.ts'
import { tabStops } from './tab-stops.ts'

function keepTabInside(panel: HTMLElement, event: KeyboardEvent) {
  const stops = tabStops(panel)
  const [edge, other] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]]
  const { activeElement } = document
  if (!other || (activeElement !== edge && activeElement !== panel)) return
  event.preventDefault()
  other.focus()
}

/** A dialog on the screen. */
interface Visit {
  panel: RefObject<HTMLElement | null>
  /** What had the focus when it opened. */
  opener: HTMLElement | null
  heir: ReturnType<typeof focusHeirOf>
  /** The dialog that was there already. */
  before: Visit | undefined
}

const visits: Visit[] = []

/** What opened a dialog may have gone meanwhile, such as a dialog that led to it or a row that it deleted. */
function giveFocusBack({ opener, heir, before }: Visit) {
  if (opener?.isConnected && opener !== document.body) {
    opener.focus({ preventScroll: true })
    // It may go away only now, when what the dialog asked for is done.
    heir.watch()
  } else if (before && visits.includes(before)) before.panel.current?.focus()
  else if (before) giveFocusBack(before)
  else heir.inherit()
}

/**
 * What goes away, or is disabled while it is busy, loses the focus to nobody: the dialog takes it. A busy control gets
 * it back, for another try.
 */
export function keepFocus(dialog: HTMLElement) {
  let isOpen = true
  const freed = new MutationObserver(([change]) => {
    if (document.activeElement === dialog) (change!.target as HTMLElement).focus({ preventScroll: true })
  })
  const onLeave = (event: FocusEvent) => {
    const control = event.target as HTMLElement
    const isBusy = control.matches(':disabled')
    const take = () => {
      // While it slides out, the focus is on its way to somebody else.
      if (!isOpen || document.activeElement !== document.body) return
      dialog.focus({ preventScroll: true })
      if (!isBusy) return
      control.focus()
      freed.observe(control, { attributeFilter: ['disabled'] })
    }
    // The row that takes the place of its own goes first.
    afterScreen(take, isBusy ? 1 : 6)
  }
  dialog.addEventListener('focusout', onLeave)
  return () => {
    isOpen = false
    dialog.removeEventListener('focusout', onLeave)
    freed.disconnect()
  }
}

/** For a dialog that leads elsewhere: who gets the focus when it closes, in place of what opened it. */
export function goOnAt(next: HTMLElement | null) {
  const newest = visits.at(-1)
  if (newest && next) newest.opener = next
}

/** Moves the focus into a dialog, keeps it there, and gives it back when the dialog has left the screen. */
export function useDialogFocus(panel: RefObject<HTMLElement | null>, presence: Presence) {
  const mounted = presence !== 'absent'
  const [visit, setVisit] = useState<Visit | null>(null)
  // While rendering: an autofocused control takes the focus before any effect runs. In a function: what only depends
  // on `panel` would be worked out once, and the next opening would go back to where the first came from.
  if (mounted && !visit)
    setVisit(() => {
      const opener = document.activeElement as HTMLElement | null
      return { panel, opener, heir: focusHeirOf(opener), before: visits.at(-1) }
    })
  if (!mounted && visit) setVisit(null)
  useLayoutEffect(() => {
    if (!visit) return
    visits.push(visit)
    return () => {
      visits.splice(visits.indexOf(visit), 1)
      giveFocusBack(visit)
    }
  }, [visit])

  useEffect(() => {
    const dialog = panel.current
    if (presence !== 'open' || !dialog) return
    const focused = document.activeElement
    const frame = requestAnimationFrame(() => {
      const { activeElement } = document
      // Whoever was quick has opened a list of the dialog meanwhile, which floats beside it. A double click has taken
      // the focus from what opened the dialog, and given it to nobody.
      const isStill = activeElement === focused || activeElement === document.body
      if (isStill && !dialog.contains(activeElement)) dialog.focus()
    })
    const stop = keepFocus(dialog)
    return () => {
      cancelAnimationFrame(frame)
      stop()
    }
  }, [panel, presence])

  useEffect(() => {
    if (!mounted) return
    const onKey = (event: KeyboardEvent) => {
      if (event.key === 'Tab' && panel.current) keepTabInside(panel.current, event)
    }
    document.addEventListener('keydown', onKey)
    return () => document.removeEventListener('keydown', onKey)
  }, [panel, mounted])
}
