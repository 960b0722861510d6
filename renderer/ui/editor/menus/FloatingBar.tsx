import type { ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { keepEventsInside, LAYERS, PORTAL } from '../../layers.ts'
import { rovingFocus } from '../toolbar/roving.ts'

export interface BarPlace {
  top: number
  left: number
}

interface Props {
  label: string
  place: BarPlace
  /** Its middle stands at `left`, not its beginning. */
  isCentred?: boolean
  children: ReactNode
}

/** Buttons that float over the text, which keeps its selection while they are pressed. */
export const FloatingBar = ({ label, place, isCentred = false, children }: Props) =>
  createPortal(
    <div
      {...PORTAL}
      {...keepEventsInside}
      role="toolbar"
      tabIndex={-1}
      aria-label={label}
      className={`quillon-dropdown fixed flex max-w-full items-center gap-0.5 p-1 ${isCentred ? '-translate-x-1/2' : ''} ${LAYERS.dropdown}`}
      style={place}
      onMouseDown={(event) => {
        event.stopPropagation()
        if (!(event.target instanceof HTMLInputElement)) event.preventDefault()
      }}
      {...rovingFocus}
    >
      {children}
    </div>,
    document.body,
  )
