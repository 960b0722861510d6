import { useEffect, useEffectEvent, type RefObject } from 'react'
import { hasTabStopAhead, tabStopBeside } from '../select/keyboard.ts'

/**
 * What floats stands at the end of the page: Tab past its last control goes on from the button that opened it, and
 * closes it.
 */
export function useTabOut(
  box: RefObject<HTMLElement | null>,
  button: RefObject<HTMLElement | null>,
  onClose: () => void,
) {
  const leave = useEffectEvent((event: KeyboardEvent) => {
    const { key, target, shiftKey } = event
    if (key !== 'Tab' || event.defaultPrevented || !box.current || !(target instanceof Element)) return
    if (!box.current.contains(target) || hasTabStopAhead(box.current, target, shiftKey)) return
    event.preventDefault()
    if (button.current) tabStopBeside(button.current, box.current, shiftKey)?.focus()
    onClose()
  })
  useEffect(() => {
    const listener = (event: KeyboardEvent) => leave(event)
    document.addEventListener('keydown', listener)
    return () => document.removeEventListener('keydown', listener)
  }, [])
}
