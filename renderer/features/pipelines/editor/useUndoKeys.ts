import { useEffect, useEffectEvent } from 'react'
import type { Editing } from '../state/editing.ts'

const TYPING = 'input, textarea, select, [contenteditable]:not([contenteditable="false"])'

/** Undo and redo of the workflow. Whoever types has these keys for the words, and so has a dialog over the editor. */
export function useUndoKeys({ undo, redo }: Editing, isOn: boolean) {
  const press = useEffectEvent((event: KeyboardEvent) => {
    const { target, defaultPrevented, ctrlKey, metaKey, shiftKey } = event
    const key = event.key.toLowerCase()
    if (defaultPrevented || !(ctrlKey || metaKey) || (key !== 'z' && key !== 'y')) return
    if (target instanceof Element && target.closest(`${TYPING}, [aria-modal="true"]`)) return
    event.preventDefault()
    if (key === 'y' || shiftKey) redo()
    else undo()
  })
  useEffect(() => {
    if (!isOn) return
    const listener = (event: KeyboardEvent) => press(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [isOn])
}
