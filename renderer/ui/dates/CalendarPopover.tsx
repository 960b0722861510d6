/*
 * Draws the frame that both floats a calendar beside its field and decides when it closes: on a
 * press outside, on tabbing out or on Escape. It is rendered into the body, so its place is worked
 * out from the anchor and the window. While closing it stays mounted but inert.
 */
import { useRef, type ReactNode, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import { useAnchored, useDropdownClass, useOutsidePress } from '../behaviour/anchored.ts'
import { useEscapeToClose } from '../behaviour/escape.ts'
import { keepEventsInside, keepPressesInside, LAYERS, PORTAL } from '../behaviour/layers.ts'
import { useTabOut } from '../behaviour/tab-out.ts'

const HEIGHT = 340
const WIDTH = 280
const MARGIN = 8
const GAP = 4

export function placeCalendar(anchor: Pick<DOMRect, 'left' | 'top' | 'bottom'>) {
  const width = Math.min(WIDTH, window.innerWidth - 2 * MARGIN)
  const below = anchor.bottom + GAP
  // Opens below if the full height fits, else above: with an anchor from 400 to 430 in a window of
  // 600, 434 + 340 is too low, so top becomes 56. Without room on either side it stops at the
  // margin.
  const top = below + HEIGHT > window.innerHeight ? Math.max(MARGIN, anchor.top - HEIGHT - GAP) : below
  return { left: Math.max(MARGIN, Math.min(anchor.left, window.innerWidth - MARGIN - width)), top }
}

interface Props {
  anchorRef: RefObject<HTMLElement | null>
  ariaLabel: string
  closing: boolean
  onClose(): void
  /** Keeps clicks from the components around the field. */
  ownClicks?: boolean
  children: ReactNode
}

/** The floating frame of a calendar. */
export function CalendarPopover({ anchorRef, ariaLabel, closing, onClose, ownClicks = false, children }: Props) {
  const popover = useRef<HTMLDivElement>(null)
  const className = useDropdownClass(closing)
  useAnchored(popover, anchorRef, placeCalendar)
  // The anchor counts as inside; otherwise pressing the trigger would close the calendar and its
  // click open it again.
  useOutsidePress([popover, anchorRef], onClose)
  useTabOut(popover, anchorRef, onClose)
  useEscapeToClose(!closing, () => {
    // Moves the focus only if it is inside, and before closing makes the popover inert.
    if (popover.current?.contains(document.activeElement)) anchorRef.current?.focus()
    onClose()
  })
  return createPortal(
    <div
      ref={popover}
      {...PORTAL}
      role="dialog"
      aria-label={ariaLabel}
      inert={closing}
      className={`quillon-calendar fixed flex flex-col justify-between p-3 ${LAYERS.dropdown} ${className}`}
      {...(ownClicks ? keepEventsInside : keepPressesInside)}
    >
      {children}
    </div>,
    document.body,
  )
}
