import { useEffect, useEffectEvent } from 'react'

/**
 * Hears the keys of the whole page before the text below does. A key that the menu used (true) goes no further; while
 * a text is being composed, all keys belong to it.
 */
export function useMenuKeys(onKey: (event: KeyboardEvent) => boolean) {
  const handle = useEffectEvent((event: KeyboardEvent) => {
    if (event.isComposing || event.ctrlKey || event.metaKey || event.altKey || !onKey(event)) return
    event.preventDefault()
    event.stopPropagation()
  })
  useEffect(() => {
    const listener = (event: KeyboardEvent) => handle(event)
    document.addEventListener('keydown', listener, { capture: true })
    return () => document.removeEventListener('keydown', listener, { capture: true })
  }, [])
}
