/*
 * Shows its children in a dialog drawn into the document body and placed against an anchor
 * element. It has no open state: it is open as long as its owner renders it, so `onClose` must
 * make the owner stop doing that. Pressing outside, tabbing out and Escape all end in `onClose`,
 * but only Escape also moves the focus here.
 */
import { useRef, type ReactNode, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import { useAnchored, useOutsidePress } from '../behaviour/anchored.ts'
import { useEscapeToClose } from '../behaviour/escape.ts'
import { keepEventsInside, LAYERS, PORTAL } from '../behaviour/layers.ts'
import { useTabOut } from '../behaviour/tab-out.ts'
import { placeBelow, placeMenu } from './placement.ts'

interface Props {
  label: string
  anchorRef: RefObject<HTMLElement | null>
  /** Its right edge below the button's. */
  isAtEnd?: boolean
  onClose(): void
  /** Where the focus goes after Escape; to the button otherwise. */
  onLeave?(): void
  children: ReactNode
}

/**
 * Keeps what placeBelow gives and replaces `left`. A button ending at 500 and a box 200 wide give
 * 300, which placeMenu then keeps inside the window; y and height are 0 because only x is used.
 */
const placeAtEnd = (button: DOMRect, box: HTMLElement) => ({
  ...placeBelow(button, box),
  left: placeMenu({ x: button.right - box.offsetWidth, y: 0 }, box.offsetWidth, 0).x,
})

/** A small dialog below a button, which also closes it. */
export function Popover({ label, anchorRef, isAtEnd = false, onClose, onLeave, children }: Props) {
  const box = useRef<HTMLDivElement>(null)
  useAnchored(box, anchorRef, isAtEnd ? placeAtEnd : placeBelow)
  useOutsidePress([box, anchorRef], onClose)
  useTabOut(box, anchorRef, onClose)
  useEscapeToClose(true, () => {
    onClose()
    if (onLeave) onLeave()
    else anchorRef.current?.focus()
  })
  return createPortal(
    <div
      {...PORTAL}
      ref={box}
      role="dialog"
      aria-label={label}
      className={`quillon-dropdown animate-menu-in fixed p-2.5 ${LAYERS.dropdown}`}
      {...keepEventsInside}
    >
      {children}
    </div>,
    document.body,
  )
}
