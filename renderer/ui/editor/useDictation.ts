import type { Editor } from '@tiptap/core'
import { useEffect, type RefObject } from 'react'
import { VOICE_DICTATION_INSERT_EVENT } from '../voice/dictation-event.ts'

/** Takes dictated words where the cursor is. */
export function useDictation(editor: Editor, area: RefObject<HTMLElement | null>, isAllowed: boolean) {
  useEffect(() => {
    const element = area.current
    if (!isAllowed || !element) return
    const insert = (event: HTMLElementEventMap[typeof VOICE_DICTATION_INSERT_EVENT]) => {
      const { detail } = event
      if (!detail.text.trim()) return
      event.preventDefault()
      detail.handled = true
      // As it was said: nothing of it is a format.
      editor.chain().focus().insertContent({ type: 'text', text: detail.text }).run()
    }
    element.addEventListener(VOICE_DICTATION_INSERT_EVENT, insert)
    return () => element.removeEventListener(VOICE_DICTATION_INSERT_EVENT, insert)
  }, [editor, area, isAllowed])
}
