import { useEffect, useLayoutEffect, useState, type RefObject } from 'react'
import type { Presence } from './presence.ts'

const FOCUSABLE =
  'a[href], button:not(:disabled), input:not(:disabled), select:not(:disabled), textarea:not(:disabled), ' +
  '[tabindex]:not([tabindex="-1"])'

function keepTabInside(panel: HTMLElement, event: KeyboardEvent) {
  const focusable = panel.querySelectorAll<HTMLElement>(FOCUSABLE)
  const [first, last] = [focusable[0], focusable[focusable.length - 1]]
  if (!first || !last) return
  const [edge, other] = event.shiftKey ? [first, last] : [last, first]
  if (document.activeElement !== edge) return
  event.preventDefault()
  other.focus()
}

/** Moves the focus into a dialog, keeps Tab in it, and gives the focus back when the dialog has left the screen. */
export function useDialogFocus(panel: RefObject<HTMLElement | null>, presence: Presence) {
  const mounted = presence !== 'absent'
  // Read while rendering: an autofocused control takes the focus before any effect runs.
  const [opener, setOpener] = useState<Element | null>(null)
  if (mounted && !opener) setOpener(document.activeElement)
  if (!mounted && opener) setOpener(null)
  useLayoutEffect(() => {
    if (!(opener instanceof HTMLElement)) return
    return () => {
      if (opener.isConnected) opener.focus()
    }
  }, [opener])

  useEffect(() => {
    if (presence !== 'open') return
    const frame = requestAnimationFrame(() => {
      if (!panel.current?.contains(document.activeElement)) panel.current?.focus()
    })
    return () => cancelAnimationFrame(frame)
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
