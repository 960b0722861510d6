import type { KeyboardEvent } from 'react'
import { isContextMenuKey, isTextField, keyboardMenuAnchor } from '../../../ui/menu/keyboard.ts'

/** The menu key offers for what has the focus what a right click on it does. */
export function openMenuByKey(event: KeyboardEvent) {
  const { target } = event
  if (!isContextMenuKey(event) || !(target instanceof Element) || isTextField(target)) return
  event.preventDefault()
  const { x: clientX, y: clientY } = keyboardMenuAnchor(target)
  target.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true, clientX, clientY }))
}
