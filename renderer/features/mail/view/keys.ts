import { useEffect, useEffectEvent } from 'react'

const BUSY =
  'input, textarea, select, button, a, [contenteditable="true"], [role="textbox"], [role="dialog"], [role="menu"]'

interface PressedKey {
  key: string
  defaultPrevented: boolean
  metaKey: boolean
  ctrlKey: boolean
  altKey: boolean
  target: EventTarget | null
  preventDefault(): void
  stopPropagation(): void
}

/**
 * J and K lead through the threads, R, A and F answer. `onKey` says whether a letter meant something. They also work on
 * a row of the list, which would take letters for itself: it hands them over before it looks.
 */
export function useMailKeys(isOff: boolean, onKey: (letter: string) => boolean) {
  const press = (event: PressedKey) => {
    if (isOff || event.defaultPrevented || event.metaKey || event.ctrlKey || event.altKey) return
    if (event.target instanceof Element && event.target.closest(BUSY)) return
    if (!onKey(event.key.toLowerCase())) return
    event.preventDefault()
    event.stopPropagation()
  }
  const hear = useEffectEvent((event: KeyboardEvent) => press(event))
  useEffect(() => {
    const listener = (event: KeyboardEvent) => hear(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [])
  return press
}
