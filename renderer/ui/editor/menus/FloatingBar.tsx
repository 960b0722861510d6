/*
 * Draws a toolbar outside the editor's own elements, at window coordinates its caller has
 * measured. The keyboard can move the focus from the text to the buttons, and Escape brings it
 * back; a press with the mouse on a button leaves focus and selection where they are.
 */
import type { Editor } from '@tiptap/core'
import type { KeyboardEvent, ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { keepEventsInside, LAYERS, PORTAL } from '../../behaviour/layers.ts'
import { rovingFocus } from '../../behaviour/roving.ts'

export interface BarPlace {
  top: number
  left: number
}

interface Props {
  editor: Editor
  label: string
  place: BarPlace
  /** Its middle stands at `left`, not its beginning. */
  isCentred?: boolean
  children: ReactNode
}

/** Buttons that float over the text, which keeps its selection while they are pressed. */
export function FloatingBar({ editor, label, place, isCentred = false, children }: Props) {
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    rovingFocus.onKeyDown(event)
    // An Escape that was already used inside the bar, marked by `preventDefault`, must not also
    // send the focus back to the text.
    if (event.key !== 'Escape' || event.defaultPrevented) return
    event.preventDefault()
    event.stopPropagation()
    editor.commands.focus()
  }
  return createPortal(
    <div
      {...PORTAL}
      {...keepEventsInside}
      data-editor-bar
      role="toolbar"
      tabIndex={-1}
      aria-label={label}
      className={`quillon-dropdown fixed flex max-w-full items-center gap-0.5 p-1 ${isCentred ? '-translate-x-1/2' : ''} ${LAYERS.dropdown}`}
      style={place}
      onMouseDown={(event) => {
        event.stopPropagation()
        // A pressed button must not take the focus from the text; an input is excepted, as it
        // could not be clicked into otherwise.
        if (!(event.target instanceof HTMLInputElement)) event.preventDefault()
      }}
      onFocus={rovingFocus.onFocus}
      onKeyDown={onKeyDown}
    >
      {children}
    </div>,
    document.body,
  )
}
