import { useEffect, useEffectEvent, type RefObject } from 'react'
import { isTextField } from '../../menu/keyboard.ts'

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

/** Tells the text, which keeps the focus, what the menu offers: screen readers say the entry that Enter would take. */
export function useSaysChoice(menu: RefObject<HTMLElement | null>, menuId: string, optionId: string | undefined) {
  useEffect(() => {
    const text = document.activeElement
    if (!optionId || !text || !isTextField(text) || menu.current?.contains(text)) return
    text.setAttribute('aria-controls', menuId)
    text.setAttribute('aria-activedescendant', optionId)
    return () => {
      text.removeAttribute('aria-controls')
      text.removeAttribute('aria-activedescendant')
    }
  }, [menu, menuId, optionId])
}
