import type { Editor } from '@tiptap/core'
import { useEffect, useState, type RefObject } from 'react'
import { isInPortal } from '../behaviour/layers.ts'

const SETTLED = 100

/** Whether somebody writes here: the focus is in the text, its toolbar or one of their menus. */
export function useEditorFocus(editor: Editor, area: RefObject<HTMLElement | null>) {
  const [isFocused, setFocused] = useState(false)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const focus = () => {
      clearTimeout(timer)
      setFocused(true)
    }
    const blur = () => {
      clearTimeout(timer)
      timer = setTimeout(() => {
        const active = document.activeElement
        if (!area.current?.contains(active) && !isInPortal(active)) setFocused(false)
      }, SETTLED)
    }
    const element = area.current
    element?.addEventListener('focusin', focus)
    element?.addEventListener('focusout', blur)
    return () => {
      clearTimeout(timer)
      element?.removeEventListener('focusin', focus)
      element?.removeEventListener('focusout', blur)
    }
  }, [editor, area])
  return isFocused
}
